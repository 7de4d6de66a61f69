import { PlusDeviceDial } from './dial'
import {
  debugAlert,
  HTTP_VEXA_WAP_URL,
  HTTP_WAP_EXPOSITION_URL,
  HTTP_WAP_URL,
  LIVE_PLATFORM_KEYS,
} from '@/core/settings'
import { getLoginState } from '@/core/user_records'
import { runtime, type Extras } from '@/runtime'
import { GetFromData, OpenLoginView, type FromData } from '@/core/from_data'
import * as account from './openers/account'
import * as activities from './openers/activities'
import * as associations from './openers/associations'
import * as auction from './openers/auction'
import * as ceremony from './openers/ceremony'
import { checkLogin, onOpenNewView, openAfterLogin, openPage, popUp } from './openers/common'
import * as content from './openers/content'
import * as coupons from './openers/coupons'
import * as dna from './openers/dna'
import * as live from './openers/live'
import * as mall from './openers/mall'
import * as memberCards from './openers/member_cards'
import * as messages from './openers/messages'
import * as orders from './openers/orders'
import * as pigeons from './openers/pigeons'
import * as points from './openers/points'
import * as races from './openers/races'
import * as referees from './openers/referees'
import * as wallet from './openers/wallet'
import * as web from './openers/web'

export function gotoView(type?: string | number, unique_key?: string, plusData?: Extras | null) {
  const code = `${type}`
  if (Object.hasOwn(actions, code))
    actions[code]!(`${unique_key ?? ''}`, plusData ? read(plusData) : undefined)
  else debugAlert(`没有匹配到相关的新闻跳转类型. Type:${type}   unique_key:${unique_key}`)
}

/**
 * What can travel with a jump. The link of a web page brings whatever its author likes, but only as text:
 * a record or a list is the app's own.
 */
function read(given: Extras) {
  const text = (name: string) =>
    typeof given[name] === 'string' || typeof given[name] === 'number' ? `${given[name]}` : undefined
  const oneOf = <Value>(name: string, values: Value[]) => values.find((value) => value === given[name])
  return {
    From: text('From'),
    RefreshEvent: text('RefreshEvent'),
    FromData: typeof given.FromData === 'object' ? (given.FromData as FromData | null) : undefined,
    second_key: text('second_key'),
    three_key: text('three_key'),

    Name: text('Name'),
    AssocName: text('AssocName'),
    LoftName: text('LoftName'),
    ClubName: text('ClubName'),
    j: text('j'),
    w: text('w'),

    column: given.column == null ? undefined : Number(given.column),
    ShareTitle: text('ShareTitle'),
    ShareImage: text('ShareImage'),
    PhotoItems: Array.isArray(given.PhotoItems) ? given.PhotoItems : undefined,
    OpenIndex: Number(given.OpenIndex) || 0,
    title: text('title'),
    name: text('name'),
    info: text('info'),
    img: text('img'),

    ClassifyKey: text('ClassifyKey'),
    Classis: given.Classis === true || given.Classis === 'true',
    ClassisKey: text('ClassisKey'),
    ProductType: text('ProductType'),
    SelectTable: text('SelectTable'),
    FromViewId: text('FromViewId'),
    OrderCate: oneOf('OrderCate', ['normal', 'integral'] as const),
    OrderStatus: oneOf('OrderType', ['all', 'wait', 'payed', 'send'] as const),
  }
}
type JumpData = ReturnType<typeof read>

type Action = (key: string, data?: JumpData) => unknown

const nothing: Action = () => {}
const wapPage = (base: string, kind: string, key: string) => `${base}${kind}-${encodeURIComponent(key)}.html`
const news: Action = (key, data) =>
  web.OpenWapNewsView(wapPage(HTTP_VEXA_WAP_URL, 'news-detail', key), undefined, data ?? { column: 0 })
/** Account pages lead back to where their flow began. */
const returning = (data?: JumpData) => ({ FromData: data?.FromData })

const actions: Record<string, Action> = {
  0: nothing,

  // Content
  1: news,
  2: (key) => races.OpenMatchDetailView(key),
  3: content.OpenTopicNewsListView,
  4: (key) => openPage('lf_index_main', { unique_key: key }),
  5: (key, data) =>
    web.OpenWapNewsView(wapPage(HTTP_WAP_EXPOSITION_URL, 'topics-detail', key), '展会专访', data),
  6: (key, data) =>
    web.OpenWapNewsView(wapPage(HTTP_WAP_EXPOSITION_URL, 'notice-detail', key), '展会资讯', data),
  7: (key, data) =>
    web.OpenWapNewsView(wapPage(HTTP_WAP_EXPOSITION_URL, 'activity-detail', key), '现场活动', data),
  8: (key) => openPage('lf_bussiness_main_detail', { unique_key: key }),
  9: associations.OpenAssociationInfoView,
  10: activities.OpenVoteActivity,
  11: activities.onOpenVoteItems,
  12: activities.onOpenVoteObject,
  13: (address) => web.OpenExternalLinkUrlView(address),
  14: (key) => content.onOpenReadNewsView(key, 9),
  15: (key, data) => mall.OpenMallNormalGoodsDetail(key, data?.From, data?.RefreshEvent),
  16: (key, data) =>
    auction.OpenMallAuctionGoodsDetail(
      key,
      data && {
        From: data.From,
        RefreshEvent: data.RefreshEvent,
        ClassifyKey: data.ClassifyKey,
        Classis: data.Classis,
        ClassisKey: data.ClassisKey,
        second_key: data.second_key,
      },
    ),
  17: (_key, data) =>
    mall.OpenOnlineMallIndex(data && { SelectTable: data.SelectTable, FromViewId: data.FromViewId }),
  18: (key, data) =>
    content.OpenPhotoSwipeView({
      unique_key: key,
      PhotoItems: data?.PhotoItems,
      OpenIndex: data?.OpenIndex ?? 0,
    }),
  19: associations.OpenLoftInfoView,
  20: live.OpenNormalVideoLiveView,
  22: activities.OpenActivityDetailView,
  23: ceremony.OpenAwardCeremonIndex,
  24: ceremony.OpenCeremonyPrizeDetail,
  25: (key, data) =>
    web.OpenWapNewsView(wapPage(HTTP_VEXA_WAP_URL, 'award/news-detail', key), undefined, data),
  26: ceremony.OpenCandidateGoodsDetail,
  27: ceremony.OpenCandidateHouseDetail,
  28: ceremony.OpenCandidateMatchDetail,
  29: ceremony.OpenCandidateInnovateDetail,
  31: ceremony.OpenCandidateCompanyDetail,
  32: () => openPage('china_cup_index_main'),
  33: () => openPage('loft_ranked_match_index_main', { Cate: 'league' }),
  34: () => openPage('vexa_mygp_main'),
  35: () => openPage('vexa_myclub_main'),
  36: () => openPage('vexa_gpnavigation_main'),
  37: () => openPage('vexa_clubnavigation_main'),
  38: (_key, data) => pigeons.OpenToolsTrackQuery({ j: data?.j, w: data?.w }),
  39: () => runtime.dialogs.alert('敬请期待'),
  // The race clocks 天翔, 云翼, 飞讯 and 鸽迹
  41: () => races.OpenMatchLiveListView(LIVE_PLATFORM_KEYS[41]),
  42: () => races.OpenMatchLiveListView(LIVE_PLATFORM_KEYS[42]),
  43: () => races.OpenMatchLiveListView(LIVE_PLATFORM_KEYS[43]),
  44: () => races.OpenMatchLiveListView(LIVE_PLATFORM_KEYS[44]),
  45: associations.OpenClubInfoView,
  46: () => openPage('vexa_assoc_center_main'),
  47: () => openPage('vexa_loft_center_main'),
  48: () => openPage('vexa_club_center_main'),
  49: () => openAfterLogin('tools_footring_verify_main'),
  50: () => openPage('vexa_live_matches_main'),
  51: (_key, data) => auction.OpenAuctionTopicListView(null, data),
  52: () => openAfterLogin('my_pigeon_main'),
  53: auction.OpenAuctionTopicDetail,
  54: (key) => mall.OpenSellerMallIndex(key, 'product'),
  55: auction.OpenAuctionTopicLive,
  56: (key) => openPage('vexa_mall_classify_goods_list_main', { unique_key: key }),
  57: nothing,
  58: () => openPage('vexa_mall_seller_list_main'),
  59: (_key, data) =>
    openPage(
      'vexa_mall_goods_list_main',
      { CateType: 'purchase', ProductType: data?.ProductType },
      { id: 'vexa_mall_goods_list_normal' },
    ),
  60: (_key, data) =>
    openPage(
      'vexa_mall_goods_list_main',
      { CateType: 'auction', ProductType: data?.ProductType },
      { id: 'vexa_mall_goods_list_auction' },
    ),
  61: (_key, data) => mall.OpenVexaMallGoodsListView({ ItemIndex: 0, ProductType: data?.ProductType }),
  62: () => openPage('vexa_gpword_main'),
  63: () => openPage('vexa_online_mall_classify_main', { CateType: 'all' }),
  64: (key) => mall.OpenSellerMallIndex(key, 'subject'),
  65: (key) => mall.OpenSellerMallIndex(key, 'purchase'),
  66: (key) => mall.OpenSellerMallIndex(key, 'auction'),
  67: () => (getLoginState() ? runtime.dialogs.toast('您已登录') : OpenLoginView()),
  68: () => account.OpenAccountRegistView(false, 'goto'),
  69: () => wallet.OpenExchangeView('goto'),
  70: () => account.OpenAccountRegistView(true, 'goto'),
  71: activities.OpenGuessActivityDetailView,
  72: activities.OpenMyGuessListView,
  73: (key) => mall.OpenVexaMallGoodsListView({ Coupons: { unique_key: key } }),
  74: () => pigeons.OpenFootringQueryView(),
  75: () => coupons.OpenCouponsCenterView(),
  76: mall.OpenShoppingView,
  77: mall.OpenShoppingView,
  78: () => openPage('vexa_share_navbottom'),
  79: () => openPage('guess_activity_list_main'),
  80: (key, data) => mall.OpenMallExhibitionPigeonDetail(key, data?.From),
  81: () => openPage('vexa_mall_exhibition_pigeon_main'),
  82: (key) => mall.OpenSellerMallIndex(key, 'exhibition'),
  83: (key) => openPage('vexa_share_button_main', { Key: key }),
  84: () => mall.OpenVexaMallGoodspigeonView({ ItemIndex: 0, ProductType: 7 }),
  85: pigeons.OpenGPSFootringView,
  86: (key) => mall.OpenVexaMallGoodsListView({ ItemIndex: 0, ProductType: key }),
  87: (key) => activities.OpenRaffleView(key),
  88: () => openPage('vexa_king_dove_main'),
  89: nothing,
  90: (key) => openPage('vexa_king_people_main', { Key: key, FromData: GetFromData() }),
  91: () => openPage('loft_ranked_match_loft_list_main', { LoftType: 'league' }),
  92: () => openPage('loft_ranked_match_news_main', { Cate: 'league', Type: 'score' }),
  93: () => openPage('loft_ranked_match_news_main', { Cate: 'league', Type: 'rule' }),
  94: () => openPage('loft_ranked_match_scoreboard_main', { Cate: 'league' }),
  95: () => openPage('loft_ranked_match_simulation_main', { Type: 'simulation' }),
  96: (key) => openPage('loft_training_result_main', { unique_key: key }),
  97: ceremony.OpenCandidateAuctioneerDetail,
  98: () => openPage('vexa_live_matches_main'),
  99: (key, data) => races.OpenMatchLiveListView(key, data?.second_key),
  100: (key) => orders.OpenOrderDetailsView(key),
  101: (key) => orders.OpenOrderDetailsView(key),
  102: () => openPage('vexa_world_cup_main'),
  103: () => openPage('intercontinental/intercontinental_cup_main', { Cate: 'intercontinentalcup' }),
  104: () => openPage('intercontinental/intercontinental_loft_main'),
  105: () =>
    openPage('intercontinental/intercontinental_match_news_main', {
      Key: 'intercontinentalcup',
      Type: 'rule',
    }),
  106: () =>
    openPage('intercontinental/intercontinental_match_news_main', {
      Key: 'intercontinentalcup',
      Type: 'score',
    }),
  107: () => openPage('intercontinental/intercontinental_scoreboard_main'),
  108: () => openPage('loft_ranked_match_simulation_main', { Type: 'simulation' }),
  109: mall.OpenShoppingFamousPigeon,
  110: () => openPage('vexa_match_list_main'),
  111: live.OpenNormalVideoLiveView,
  112: () => openPage('live_manage/vexa_live_video_paixu_main', { key: 'all' }),
  113: () => openPage('loft_ranked_match_index_main', { LoftType: 'spring', Cate: 'springleague' }),
  114: nothing,
  115: nothing,
  116: nothing,
  117: () => openPage('loft_ranked_match_loft_list_main', { LoftType: 'springleague' }),
  118: () => openPage('loft_ranked_match_news_main', { Cate: 'springleague', Type: 'score' }),
  119: () => openPage('loft_ranked_match_news_main', { Cate: 'springleague', Type: 'rule' }),
  120: () => openPage('loft_ranked_match_scoreboard_main', { Cate: 'springleague' }),
  121: () => openPage('loft_ranked_match_simulation_main', { Type: 'simulation' }),
  122: (key) => openPage('ban_jiang/activity_detail_main', { unique_key: key }),
  123: dna.OpenDnaIndexView,
  124: nothing,
  125: activities.OpenMyRaffleTicket,
  126: () => openPage('referee/referee_questions_index'),
  127: () => live.OpenSellerLiveList(),
  128: live.OpenSellerLiveVideoView,
  133: () => live.OpenSellerLiveList('auth'),
  134: () => points.OpenIntegralGoodsList('IntegralList'),
  135: (key, data) => points.OpenIntegralGoodsDetail(key, data?.From || 'IntegralGoods'),
  136: points.OpenMyIntegral,
  137: (key) => openPage('auction_topic/topic_notimage_list_main', { DateType: key }),
  138: (_key, data) => auction.OpenAuctionTopicListView('exhibition', data),
  139: () => openPage('match_detail_loft/new_loft_match_list_main'),
  140: races.OpenMatchStatisMyJion,
  141: () => pigeons.OpenDoveOwnerQueryView(),
  142: (key) => content.OpenCommonTextShowView({ Cate: 'subject-rule', unique_key: key }),
  143: mall.OpenGiftGoodsDetailView,
  144: (_key, data) => openPage('dna/dna_common_ad', { second_key: data?.second_key ?? '' }),
  145: messages.OpenFollowMessageList,
  146: nothing,
  147: messages.OpenFollowMessageDetail,
  148: nothing,
  149: auction.OpenQuickBrowseView,
  150: auction.OpenTopicMatchStatisView,
  151: (key) => pigeons.OpenOwnerTradeRecordQueryView(key),
  152: mall.OpenCorvelReportListView,
  153: mall.OpenCorvelTopicIndexView,
  154: mall.OpenCorvelSellerIntroView,
  155: nothing,
  156: (key) => web.OpenWapNewsView(wapPage(HTTP_WAP_URL, 'gold/news-detail', key)),
  157: wallet.OpenMyWalletView,
  158: () => auction.OpenAuctionHelperView(1),
  159: news,
  160: () => auction.OpenAuctionHelperView(2),

  // The personal centre and the account
  1001: (_key, data) =>
    openPage('lf_commodiy_detail', {
      title: data?.title,
      name: data?.name,
      info: data?.info,
      img: data?.img,
    }),
  1002: (_key, data) => account.OpenPersonalAccountInfo(returning(data)),
  1003: associations.OpenMyAssociationListView,
  1004: account.OpenMyHonorView,
  1006: content.OpenCultureSpecial,
  1007: () => onOpenNewView('my_tools', 'my_tools', true),
  1008: pigeons.OpenFootringAppealView,
  1009: () => onOpenNewView('about_list', 'about_list'),
  1010: () => onOpenNewView('system_set_main', 'system_set_main'),
  1011: wallet.OpenMyWalletView,
  1012: () => onOpenNewView('assoc_manager_news_main', 'assoc_manager_news_main', true),
  1013: () => onOpenNewView('assoc_manager_member_list_main', 'assoc_manager_member_list_main', true),
  1014: () => onOpenNewView('assoc_mgr_apply_mem_list_main', 'assoc_mgr_apply_mem_list_main', true),
  1015: () => openPage('loft_manager/vexa_loft_manager_index'),
  1016: (_key, data) => coupons.OpenMyCounponsView(data?.From, data?.RefreshEvent),
  1017: (_key, data) =>
    orders.OpenOrderListView(
      data && { OrderCate: data.OrderCate, OrderStatus: data.OrderStatus },
      data?.From,
      data?.RefreshEvent,
    ),
  1018: auction.OpenPartakesAuctionView,
  1019: auction.OpenFollowAuctionView,
  1020: () => OpenLoginView(),
  1021: () => checkLogin() && openPage('bank_payment/my_bank_card_list_main'),
  1022: wallet.OpenWalletBalanceView,
  1023: () => onOpenNewView('wallet_balance_disabled', 'wallet_balance_disabled', true, false, false),
  1024: account.OpenChangePayPasswordView,
  1025: (_key, data) => wallet.OpenPigeonCoinBalance(data?.FromData),
  1026: dna.OpenDnaOrderList,
  1027: () => openPage('vexa_mall_customer_service'),
  1028: activities.OpenMyRaffleResult,
  1029: wallet.OpenWalletPaymentListView,
  1030: () => openPage('mall/game_coupon/my_game_coupon_list'),
  1031: (_key, data) => openPage('account_security/account_cancellation', returning(data)),
  1032: (_key, data) => openPage('account_security/account_security_list', returning(data)),
  1033: () => openPage('address/view_address'),
  1034: (_key, data) => openPage('personal/change_nick_name', returning(data)),
  1035: (_key, data) => openPage('personal/change_house_number', returning(data)),
  1036: (_key, data) => openPage('personal/change_house_address', returning(data)),
  1037: (_key, data) => openPage('personal/change_house_lnglat', returning(data), popUp),
  1038: (_key, data) => openPage('account_security/modify_password', returning(data)),
  1039: (_key, data) =>
    openPage('account_security/change_bind_tel_1', returning(data), { id: 'personal_tel' }),
  1040: pigeons.OpenAddNewPigeonView,
  1048: () => openPage('about/service_agreement_list'),
  1049: () => openPage('personal/personal_authentication'),
  1050: (_key, data) => openPage('personal/account_real_name_auth', returning(data)),
  1051: () => openPage('vexa_clubmanage_news_main'),
  1052: memberCards.OpenMemberCardView,
  1053: memberCards.OpenVerifyMemberCardView,
  1054: referees.OpenMyRefereeCardView,
  1055: referees.OpenLoftRefereeMatchView,
  1056: (_key, data) => referees.OpenWaitRefereeMatchList(data),
  1057: referees.OpenRefereeExperienceView,
  1080: live.OpenLiveVideoManage,
  1090: (key) => openPage('referee_card/referee_job_allocation_main', { GameID: key }),

  10000: PlusDeviceDial,
}
