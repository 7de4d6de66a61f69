/*
 * Turns a jump code into the screen it stands for. gotoView looks the code up in the actions table
 * and gives openAlsoAfterLogin a callback that runs the action found. The action gets the key as
 * text, and the extra data after read has cut it down to known fields of known types. An entry of
 * the table is either an opener named directly, which receives key and data as they are, or an
 * arrow that rearranges them first. A new field of the jump data has to be added to read before an
 * action can see it.
 */
import { PlusDeviceDial } from './dial'
import type { JumpData } from './jump'
import * as Jump from './jumps'
import {
  debugAlert,
  HTTP_VEXA_WAP_URL,
  HTTP_WAP_EXPOSITION_URL,
  HTTP_WAP_URL,
  LIVE_PLATFORM_KEYS,
} from '@/core/settings'
import { getLoginState } from '@/core/user_records'
import { getCommonShowMode, openFixedWindow } from '@/core/windows'
import { runtime, type EventName } from '@/runtime'
import { GetFromData, type FromData } from '@/core/from_data'
import { checkLogin, openAlsoAfterLogin, OpenLoginView } from '@/core/authentication'
import * as account from './openers/account'
import * as activities from './openers/activities'
import * as associations from './openers/associations'
import * as auction from './openers/auction'
import * as ceremony from './openers/ceremony'
import { onOpenNewView, openAfterLogin, openPage, popUp } from './openers/common'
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

/**
 * Takes the code as a number or as text, since both become the same table key: 15 and '15' find
 * one entry. A missing type becomes 'undefined', which is no code, and ends in the debug message.
 * A missing unique_key reaches the action as an empty string, and null plusData as undefined, so
 * actions need not tell these cases apart.
 */
export function gotoView(type?: string | number, unique_key?: string, plusData?: JumpData | null) {
  const code = `${type}`
  // Looks only at the table's own entries. A plain lookup would also find what objects inherit, so
  // a type such as 'toString' would pass for a code.
  if (Object.hasOwn(actions, code))
    return openAlsoAfterLogin(() =>
      actions[code]!(`${unique_key ?? ''}`, plusData ? read(plusData) : undefined),
    )
  else debugAlert(`没有匹配到相关的新闻跳转类型. Type:${type}   unique_key:${unique_key}`)
}

/**
 * What can travel with a jump. The link of a web page brings whatever its author likes, but only as text:
 * a record or a list is the app's own.
 */
function read(given: JumpData) {
  // Numbers become text, so 7 arrives as '7'. A boolean, list or record under a text field's name
  // counts as absent, while an empty string stays an empty string.
  const text = (name: keyof JumpData) =>
    typeof given[name] === 'string' || typeof given[name] === 'number' ? `${given[name]}` : undefined
  // Gives back the listed value itself, or undefined when the given one is not strictly equal to
  // any. That is what narrows the type to the listed literals without a cast.
  const oneOf = <Value>(name: keyof JumpData, values: Value[]) =>
    values.find((value) => value === given[name])
  // Builds a new record, so a field not listed here never reaches an action. Some fields have
  // their own rules: Classis is true for both true and 'true' and false for everything else,
  // absence included. OpenIndex falls back to 0 when it is missing or no number, so '2' gives 2
  // and 'x' gives 0. FromData may stay null, because typeof null is 'object', but text under that
  // name is dropped.
  return {
    From: text('From'),
    RefreshEvent: text('RefreshEvent') as EventName | undefined,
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
    Classis: String(given.Classis) === 'true',
    ClassisKey: text('ClassisKey'),
    ProductType: text('ProductType'),
    SelectTable: text('SelectTable'),
    FromViewId: text('FromViewId'),
    OrderCate: oneOf('OrderCate', ['normal', 'integral'] as const),
    OrderStatus: oneOf('OrderType', ['all', 'wait', 'payed', 'send'] as const),
  }
}
/**
 * Follows read by inference, so a field added or removed there changes what the actions below may
 * use.
 */
type ReadData = ReturnType<typeof read>

/**
 * The key is an empty string when the jump had none, and data is undefined when the jump brought
 * no extra data, hence the optional access throughout the table.
 */
type Action = (key: string, data?: ReadData) => unknown

/**
 * For codes that are known but open no screen. Without such an entry gotoView would report the
 * code as unmatched.
 */
const nothing: Action = () => {}
/**
 * Puts nothing between base and kind, so the base has to end with its own slash. The key is
 * encoded, so that 'a/b' becomes 'a%2Fb' and cannot add a folder or a query to the address. A
 * slash in kind is kept, which the award pages rely on.
 */
const wapPage = (base: string, kind: string, key: string) => `${base}${kind}-${encodeURIComponent(key)}.html`
/**
 * Shared by the codes for news and notices. Column 0 stands in only when the jump has no data at
 * all; data without a column is passed on unchanged.
 */
const news: Action = (key, data) =>
  web.OpenWapNewsView(wapPage(HTTP_VEXA_WAP_URL, 'news-detail', key), undefined, data ?? { column: 0 })
/** Account pages lead back to where their flow began. */
const returning = (data?: ReadData) => ({ FromData: data?.FromData })

/**
 * Maps each code to its action. An opener named directly must accept the key first and the read
 * data second; where its parameters differ, an arrow is needed. Such an opener is also looked up
 * while this table is being built, whereas an arrow looks its opener up at the time of the jump.
 * gotoView may stand above the table because it reads it only when called, after the module has
 * loaded.
 */
const actions: Record<string, Action> = {
  [Jump.none]: nothing,

  // Content
  [Jump.news]: news,
  // The arrow passes the key alone, so the jump's data does not land in a second parameter of the
  // opener.
  [Jump.race]: (key) => races.OpenMatchDetailView(key),
  [Jump.topicNews]: content.OpenTopicNewsListView,
  [Jump.exhibition]: (key) => openPage('lf_index_main', { unique_key: key }),
  // The page name has to agree with the entry for this code in the table of link_url_analysis.ts,
  // which turns such addresses back into the code and key. The same goes for the other web pages
  // opened here.
  [Jump.exhibitionInterview]: (key, data) =>
    web.OpenWapNewsView(wapPage(HTTP_WAP_EXPOSITION_URL, 'topics-detail', key), '展会专访', data),
  [Jump.exhibitionNews]: (key, data) =>
    web.OpenWapNewsView(wapPage(HTTP_WAP_EXPOSITION_URL, 'notice-detail', key), '展会资讯', data),
  [Jump.exhibitionActivity]: (key, data) =>
    web.OpenWapNewsView(wapPage(HTTP_WAP_EXPOSITION_URL, 'activity-detail', key), '现场活动', data),
  [Jump.exhibitor]: (key) =>
    openFixedWindow('lf_bussiness_main_detail', undefined, getCommonShowMode({ unique_key: key })),
  [Jump.association]: associations.OpenAssociationInfoView,
  [Jump.vote]: activities.OpenVoteActivity,
  [Jump.voteItems]: activities.onOpenVoteItems,
  [Jump.voteCandidate]: activities.onOpenVoteObject,
  // The key is the whole address to open here, not the key of a record, so it is not encoded or
  // put into a page name.
  [Jump.outsideLink]: (address, data) => web.OpenExternalLinkUrlView(address, undefined, data?.ShareTitle),
  [Jump.columnArticle]: (key) => content.onOpenReadNewsView(key, 9),
  // Takes the origin and the event apart because this opener wants them as separate arguments.
  [Jump.goods]: (key, data) => mall.OpenMallNormalGoodsDetail(key, data?.From, data?.RefreshEvent),
  // Without data the second argument stays undefined instead of becoming a record of empty fields.
  // With data only these six fields go along; others, such as ShareTitle, are left behind.
  [Jump.lot]: (key, data) =>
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
  // Needs no key; what to show comes from the data alone.
  [Jump.mall]: (_key, data) =>
    mall.OpenOnlineMallIndex(data && { SelectTable: data.SelectTable, FromViewId: data.FromViewId }),
  // The fallback to 0 matters only when there is no data, since read has already made OpenIndex a
  // number.
  [Jump.photos]: (key, data) =>
    content.OpenPhotoSwipeView({
      unique_key: key,
      PhotoItems: data?.PhotoItems,
      OpenIndex: data?.OpenIndex ?? 0,
    }),
  [Jump.loft]: associations.OpenLoftInfoView,
  [Jump.live]: live.OpenNormalVideoLiveView,
  [Jump.activity]: activities.OpenActivityDetailView,
  [Jump.ceremony]: ceremony.OpenAwardCeremonIndex,
  [Jump.prize]: ceremony.OpenCeremonyPrizeDetail,
  // The folder is part of the page name: key 'a_1' gives 'award/news-detail-a_1.html'. This keeps
  // it apart from ordinary news, which uses the same base without the folder.
  [Jump.ceremonyNews]: (key, data) =>
    web.OpenWapNewsView(wapPage(HTTP_VEXA_WAP_URL, 'award/news-detail', key), undefined, data),
  [Jump.candidateGoods]: ceremony.OpenCandidateGoodsDetail,
  [Jump.candidateLoft]: ceremony.OpenCandidateHouseDetail,
  [Jump.candidateRace]: ceremony.OpenCandidateMatchDetail,
  [Jump.candidateInnovation]: ceremony.OpenCandidateInnovateDetail,
  [Jump.candidateCompany]: ceremony.OpenCandidateCompanyDetail,
  [Jump.chinaCup]: () => openPage('china_cup_index_main'),
  // The pages of the loft ranked match serve both the autumn and the spring series. 'league'
  // selects autumn here, as 'springleague' selects spring further down.
  [Jump.autumnSeries]: () => openPage('loft_ranked_match_index_main', { Cate: 'league' }),
  [Jump.loftRaces]: () => openFixedWindow('vexa_mygp_main'),
  [Jump.clubRaces]: () => openFixedWindow('vexa_myclub_main'),
  [Jump.lofts]: () => openPage('vexa_gpnavigation_main'),
  [Jump.clubs]: () => openPage('vexa_clubnavigation_main'),
  // Always passes a record, even without data; both fields are then undefined.
  [Jump.raceLine]: (_key, data) => pigeons.OpenToolsTrackQuery({ j: data?.j, w: data?.w }),
  // Answers with a message that the feature is still to come, where the codes mapped to nothing
  // stay silent.
  [Jump.raceAnalysis]: () => runtime.dialogs.alert('敬请期待'),
  // The race clocks 天翔, 云翼, 飞讯 and 鸽迹
  [Jump.firstClock]: () => races.OpenMatchLiveListView(LIVE_PLATFORM_KEYS[Jump.firstClock]),
  // The jump code itself is the index into LIVE_PLATFORM_KEYS, so the key of the jump is ignored.
  // Each clock with a code of its own therefore needs an entry in that record under the same code.
  [Jump.secondClock]: () => races.OpenMatchLiveListView(LIVE_PLATFORM_KEYS[Jump.secondClock]),
  [Jump.thirdClock]: () => races.OpenMatchLiveListView(LIVE_PLATFORM_KEYS[Jump.thirdClock]),
  [Jump.fourthClock]: () => races.OpenMatchLiveListView(LIVE_PLATFORM_KEYS[Jump.fourthClock]),
  [Jump.club]: associations.OpenClubInfoView,
  [Jump.associationCentre]: () => openPage('vexa_assoc_center_main'),
  [Jump.loftCentre]: () => openPage('vexa_loft_center_main'),
  [Jump.clubCentre]: () => openPage('vexa_club_center_main'),
  // Uses openAfterLogin where its neighbours use openPage, as the page is meant for users who are
  // logged in.
  [Jump.ringVerification]: () => openAfterLogin('tools_footring_verify_main'),
  [Jump.raceLives]: () => openPage('vexa_live_matches_main'),
  // The first argument is null where the code for famous pigeon sessions passes 'exhibition';
  // otherwise the two calls are the same, and both hand on all the data.
  [Jump.sessions]: (_key, data) => auction.OpenAuctionTopicListView(null, data),
  [Jump.myPigeons]: () => openAfterLogin('my_pigeon_main'),
  [Jump.session]: auction.OpenAuctionTopicDetail,
  // Five codes share this opener and differ only in the second argument: 'product', 'subject',
  // 'purchase', 'auction' and 'exhibition'. The key names the seller in each case.
  [Jump.seller]: (key) => mall.OpenSellerMallIndex(key, 'product'),
  [Jump.hall]: auction.OpenAuctionTopicLive,
  [Jump.customGoods]: (key) => openPage('vexa_mall_classify_goods_list_main', { unique_key: key }),
  [Jump.lotCategories]: nothing,
  [Jump.sellers]: () => openPage('vexa_mall_seller_list_main'),
  // Goods and lots open the same page with another CateType. The separate ids keep the windows of
  // the two lists apart.
  [Jump.goodsList]: (_key, data) =>
    openPage(
      'vexa_mall_goods_list_main',
      { CateType: 'purchase', ProductType: data?.ProductType },
      { id: 'vexa_mall_goods_list_normal' },
    ),
  [Jump.lotList]: (_key, data) =>
    openPage(
      'vexa_mall_goods_list_main',
      { CateType: 'auction', ProductType: data?.ProductType },
      { id: 'vexa_mall_goods_list_auction' },
    ),
  // The product type comes from the data here, from the key under goodsOfType, and is fixed under
  // pigeonGoods, though all three start at item 0.
  [Jump.allGoods]: (_key, data) =>
    mall.OpenVexaMallGoodsListView({ ItemIndex: 0, ProductType: data?.ProductType }),
  [Jump.worldChampionship]: () => openPage('vexa_gpword_main'),
  [Jump.categories]: () => openPage('vexa_online_mall_classify_main', { CateType: 'all' }),
  [Jump.sellerSessions]: (key) => mall.OpenSellerMallIndex(key, 'subject'),
  [Jump.sellerGoods]: (key) => mall.OpenSellerMallIndex(key, 'purchase'),
  [Jump.sellerLots]: (key) => mall.OpenSellerMallIndex(key, 'auction'),
  // A user who is already logged in gets a short notice instead of the login view.
  [Jump.loginOnce]: () => (getLoginState() ? runtime.dialogs.toast('您已登录') : OpenLoginView()),
  // The first argument is the only difference from quick registration, which passes true.
  [Jump.registration]: () => account.OpenAccountRegistView(false, 'goto'),
  [Jump.topUp]: () => wallet.OpenExchangeView('goto'),
  [Jump.quickRegistration]: () => account.OpenAccountRegistView(true, 'goto'),
  [Jump.guess]: activities.OpenGuessActivityDetailView,
  [Jump.myGuesses]: activities.OpenMyGuessListView,
  // The key names a coupon and not a product, so it travels inside Coupons and the list gets no
  // ProductType.
  [Jump.couponGoods]: (key) => mall.OpenVexaMallGoodsListView({ Coupons: { unique_key: key } }),
  [Jump.ringQuery]: () => pigeons.OpenFootringQueryView(),
  [Jump.couponCentre]: () => coupons.OpenCouponsCenterView(),
  [Jump.festival]: mall.OpenShoppingView,
  [Jump.festivalTab]: mall.OpenShoppingView,
  [Jump.sharing]: () => openPage('vexa_share_navbottom'),
  [Jump.guesses]: () => openPage('guess_activity_list_main'),
  [Jump.showPigeon]: (key, data) => mall.OpenMallExhibitionPigeonDetail(key, data?.From),
  [Jump.showPigeons]: () => openPage('vexa_mall_exhibition_pigeon_main'),
  [Jump.sellerShowPigeons]: (key) => mall.OpenSellerMallIndex(key, 'exhibition'),
  // This page reads its key under the name Key, where others take unique_key. The names are part
  // of each page's contract and cannot be unified here alone.
  [Jump.sharedArticle]: (key) => openPage('vexa_share_button_main', { Key: key }),
  [Jump.pigeonGoods]: () => mall.OpenVexaMallGoodspigeonView({ ItemIndex: 0, ProductType: 7 }),
  [Jump.gpsRing]: pigeons.OpenGPSFootringView,
  [Jump.goodsOfType]: (key) => mall.OpenVexaMallGoodsListView({ ItemIndex: 0, ProductType: key }),
  [Jump.raffle]: (key) => activities.OpenRaffleView(key),
  [Jump.hallOfFame]: () => openPage('vexa_king_dove_main'),
  [Jump.famousPigeon]: nothing,
  // Where the user came from is asked for at the moment of the jump, not taken from the jump's
  // data.
  [Jump.famousPerson]: (key) => openPage('vexa_king_people_main', { Key: key, FromData: GetFromData() }),
  [Jump.autumnLofts]: () => openPage('loft_ranked_match_loft_list_main', { LoftType: 'league' }),
  // Results and rules share one page; Type chooses between them, with 'score' for results and
  // 'rule' for rules.
  [Jump.autumnResults]: () => openPage('loft_ranked_match_news_main', { Cate: 'league', Type: 'score' }),
  [Jump.autumnRules]: () => openPage('loft_ranked_match_news_main', { Cate: 'league', Type: 'rule' }),
  [Jump.autumnScoreboard]: () => openPage('loft_ranked_match_scoreboard_main', { Cate: 'league' }),
  [Jump.autumnSimulation]: () => openPage('loft_ranked_match_simulation_main', { Type: 'simulation' }),
  [Jump.training]: (key) => openPage('loft_training_result_main', { unique_key: key }),
  [Jump.candidateAuctioneer]: ceremony.OpenCandidateAuctioneerDetail,
  // A second code for the page that raceLives opens. A change to one entry probably belongs in the
  // other as well.
  [Jump.raceLivesToo]: () => openPage('vexa_live_matches_main'),
  // The platform comes from the jump itself, unlike the four clock codes above, and second_key can
  // narrow it further.
  [Jump.clockLives]: (key, data) => races.OpenMatchLiveListView(key, data?.second_key),
  // Paid and unpaid orders open the same view with the key alone, so the view is not told which of
  // the two codes was used.
  [Jump.paidOrder]: (key) => orders.OpenOrderDetailsView(key),
  [Jump.unpaidOrder]: (key) => orders.OpenOrderDetailsView(key),
  [Jump.worldCup]: () => openPage('vexa_world_cup_main'),
  [Jump.intercontinentalCup]: () =>
    openPage('intercontinental/intercontinental_cup_main', { Cate: 'intercontinentalcup' }),
  [Jump.intercontinentalLofts]: () => openPage('intercontinental/intercontinental_loft_main'),
  // The cup's name goes under Key on this page, while the loft ranked match news page takes its
  // series under Cate.
  [Jump.intercontinentalRules]: () =>
    openPage('intercontinental/intercontinental_match_news_main', {
      Key: 'intercontinentalcup',
      Type: 'rule',
    }),
  [Jump.intercontinentalResults]: () =>
    openPage('intercontinental/intercontinental_match_news_main', {
      Key: 'intercontinentalcup',
      Type: 'score',
    }),
  [Jump.intercontinentalScoreboard]: () => openPage('intercontinental/intercontinental_scoreboard_main'),
  [Jump.intercontinentalSimulation]: () =>
    openPage('loft_ranked_match_simulation_main', { Type: 'simulation' }),
  [Jump.famousPigeonMall]: mall.OpenShoppingFamousPigeon,
  [Jump.races]: () => openPage('vexa_match_list_main'),
  [Jump.liveToo]: live.OpenNormalVideoLiveView,
  [Jump.lives]: () => openPage('live_manage/vexa_live_video_paixu_main', { key: 'all' }),
  // Reuses the page of the autumn series, with 'springleague' as Cate. Unlike the autumn entry it
  // sends a LoftType as well.
  [Jump.springSeries]: () =>
    openPage('loft_ranked_match_index_main', { LoftType: 'spring', Cate: 'springleague' }),
  [Jump.springHall]: nothing,
  [Jump.springFamousPigeon]: nothing,
  [Jump.springFamousPerson]: nothing,
  [Jump.springLofts]: () => openPage('loft_ranked_match_loft_list_main', { LoftType: 'springleague' }),
  [Jump.springResults]: () =>
    openPage('loft_ranked_match_news_main', { Cate: 'springleague', Type: 'score' }),
  [Jump.springRules]: () => openPage('loft_ranked_match_news_main', { Cate: 'springleague', Type: 'rule' }),
  [Jump.springScoreboard]: () => openPage('loft_ranked_match_scoreboard_main', { Cate: 'springleague' }),
  [Jump.springSimulation]: () => openPage('loft_ranked_match_simulation_main', { Type: 'simulation' }),
  [Jump.forumEntries]: (key) => openPage('ban_jiang/activity_detail_main', { unique_key: key }),
  [Jump.dna]: dna.OpenDnaIndexView,
  [Jump.raceSignUp]: nothing,
  [Jump.raffleTickets]: activities.OpenMyRaffleTicket,
  [Jump.refereeQuestions]: () => openPage('referee/referee_questions_index'),
  [Jump.sellerLives]: () => live.OpenSellerLiveList(),
  [Jump.sellerLive]: live.OpenSellerLiveVideoView,
  // The same list as sellerLives, limited by the argument 'auth'.
  [Jump.famousSellerLives]: () => live.OpenSellerLiveList('auth'),
  [Jump.pointsMall]: () => points.OpenIntegralGoodsList('IntegralList'),
  // An empty From also falls back to 'IntegralGoods', which is why this uses || and not ??.
  [Jump.pointsGoods]: (key, data) => points.OpenIntegralGoodsDetail(key, data?.From || 'IntegralGoods'),
  [Jump.myPoints]: points.OpenMyIntegral,
  // The key is passed as DateType: it selects a group of sessions and not a single one.
  [Jump.sessionsWithoutPictures]: (key) =>
    openPage('auction_topic/topic_notimage_list_main', { DateType: key }),
  [Jump.famousPigeonSessions]: (_key, data) => auction.OpenAuctionTopicListView('exhibition', data),
  [Jump.newLoftRaces]: () => openPage('match_detail_loft/new_loft_match_list_main'),
  [Jump.myLoftRaces]: races.OpenMatchStatisMyJion,
  [Jump.ownerQuery]: () => pigeons.OpenDoveOwnerQueryView(),
  [Jump.sessionRules]: (key) => content.OpenCommonTextShowView({ Cate: 'subject-rule', unique_key: key }),
  [Jump.gift]: mall.OpenGiftGoodsDetailView,
  // The page always receives a text for second_key, empty when the jump brought none.
  [Jump.dnaAdvert]: (_key, data) => openPage('dna/dna_common_ad', { second_key: data?.second_key ?? '' }),
  [Jump.messages]: messages.OpenFollowMessageList,
  [Jump.retiredMessage]: nothing,
  [Jump.message]: messages.OpenFollowMessageDetail,
  [Jump.searchDetail]: nothing,
  [Jump.quickBrowse]: auction.OpenQuickBrowseView,
  [Jump.sessionStatistics]: auction.OpenTopicMatchStatisView,
  [Jump.ownerTrades]: (key) => pigeons.OpenOwnerTradeRecordQueryView(key),
  [Jump.certifiedReports]: mall.OpenCorvelReportListView,
  [Jump.certifiedMall]: mall.OpenCorvelTopicIndexView,
  [Jump.certifiedSeller]: mall.OpenCorvelSellerIntroView,
  [Jump.certifiedReport]: nothing,
  // Built on HTTP_WAP_URL, not on the base of ordinary news, and opened without title or data.
  [Jump.certifiedNews]: (key) => web.OpenWapNewsView(wapPage(HTTP_WAP_URL, 'gold/news-detail', key)),
  [Jump.wallet]: wallet.OpenMyWalletView,
  // The number is all that distinguishes this entry from hotLots, which passes 2.
  [Jump.hotBreeders]: () => auction.OpenAuctionHelperView(1),
  [Jump.notice]: news,
  [Jump.hotLots]: () => auction.OpenAuctionHelperView(2),

  // The personal centre and the account
  [Jump.exhibitorPictures]: (_key, data) =>
    openPage('lf_commodiy_detail', {
      title: data?.title,
      name: data?.name,
      info: data?.info,
      img: data?.img,
    }),
  // Only FromData is handed on, wrapped by returning, which gives a record even when the jump had
  // no data. The other account pages below follow the same pattern.
  [Jump.personalData]: (_key, data) => account.OpenPersonalAccountInfo(returning(data)),
  [Jump.myAssociations]: associations.OpenMyAssociationListView,
  [Jump.myHonours]: account.OpenMyHonorView,
  [Jump.myColumn]: content.OpenCultureSpecial,
  [Jump.myTools]: () => onOpenNewView('my_tools', 'my_tools', true),
  [Jump.ringAppeal]: pigeons.OpenFootringAppealView,
  [Jump.about]: () => onOpenNewView('about_list', 'about_list'),
  [Jump.settings]: () => onOpenNewView('system_set_main', 'system_set_main'),
  [Jump.myWallet]: wallet.OpenMyWalletView,
  [Jump.managedNews]: () => onOpenNewView('assoc_manager_news_main', 'assoc_manager_news_main', true),
  [Jump.managedMembers]: () =>
    onOpenNewView('assoc_manager_member_list_main', 'assoc_manager_member_list_main', true),
  [Jump.membershipApplications]: () =>
    onOpenNewView('assoc_mgr_apply_mem_list_main', 'assoc_mgr_apply_mem_list_main', true),
  [Jump.loftManager]: () => openPage('loft_manager/vexa_loft_manager_index'),
  [Jump.myCoupons]: (_key, data) => coupons.OpenMyCounponsView(data?.From, data?.RefreshEvent),
  // Without data the filter stays undefined. An OrderCate other than 'normal' or 'integral' has
  // already become undefined in read.
  [Jump.myOrders]: (_key, data) =>
    orders.OpenOrderListView(
      data && { OrderCate: data.OrderCate, OrderStatus: data.OrderStatus },
      data?.From,
      data?.RefreshEvent,
    ),
  [Jump.lotsWithMyBids]: auction.OpenPartakesAuctionView,
  [Jump.followedLots]: auction.OpenFollowAuctionView,
  // The arrow keeps the key and data of the jump from being taken for arguments of the login view.
  [Jump.login]: () => OpenLoginView(),
  // The page opens only if checkLogin gives a true result; otherwise the jump ends there.
  [Jump.bankCards]: () => checkLogin() && openPage('bank_payment/my_bank_card_list_main'),
  [Jump.balance]: wallet.OpenWalletBalanceView,
  [Jump.heldBalance]: () =>
    onOpenNewView('wallet_balance_disabled', 'wallet_balance_disabled', true, false, false),
  [Jump.payPassword]: account.OpenChangePayPasswordView,
  // Hands over FromData itself, not wrapped in a record as for the account pages, so the opener
  // may get null or undefined.
  [Jump.coins]: (_key, data) => wallet.OpenPigeonCoinBalance(data?.FromData),
  [Jump.dnaOrders]: dna.OpenDnaOrderList,
  [Jump.customerService]: () => openPage('vexa_mall_customer_service'),
  [Jump.myPrizes]: activities.OpenMyRaffleResult,
  [Jump.payments]: wallet.OpenWalletPaymentListView,
  [Jump.entryCoupons]: () => openPage('mall/game_coupon/my_game_coupon_list'),
  [Jump.accountCancellation]: (_key, data) =>
    openPage('account_security/account_cancellation', returning(data)),
  [Jump.accountSecurity]: (_key, data) => openPage('account_security/account_security_list', returning(data)),
  [Jump.addresses]: () => openPage('address/view_address'),
  [Jump.nickname]: (_key, data) => openPage('personal/change_nick_name', returning(data)),
  [Jump.loftNumber]: (_key, data) => openPage('personal/change_house_number', returning(data)),
  [Jump.loftAddress]: (_key, data) => openPage('personal/change_house_address', returning(data)),
  // The only account page opened with popUp as its window options.
  [Jump.loftPosition]: (_key, data) => openPage('personal/change_house_lnglat', returning(data), popUp),
  [Jump.loginPassword]: (_key, data) => openPage('account_security/modify_password', returning(data)),
  [Jump.phoneNumber]: (_key, data) =>
    openPage('account_security/change_bind_tel_1', returning(data), { id: 'personal_tel' }),
  [Jump.ringRegistration]: pigeons.OpenAddNewPigeonView,
  [Jump.agreements]: () => openPage('about/service_agreement_list'),
  [Jump.realNameRecord]: () => openPage('personal/personal_authentication'),
  [Jump.realName]: (_key, data) => openPage('personal/account_real_name_auth', returning(data)),
  [Jump.clubManager]: () => openPage('vexa_clubmanage_news_main'),
  [Jump.memberCard]: memberCards.OpenMemberCardView,
  [Jump.memberCardCheck]: memberCards.OpenVerifyMemberCardView,
  [Jump.refereeCard]: referees.OpenMyRefereeCardView,
  [Jump.refereeSheets]: referees.OpenLoftRefereeMatchView,
  // The opener takes the data as its first argument, so it cannot be named directly: it would
  // receive the key there.
  [Jump.racesToReferee]: (_key, data) => referees.OpenWaitRefereeMatchList(data),
  [Jump.refereeing]: referees.OpenRefereeExperienceView,
  [Jump.myLives]: live.OpenLiveVideoManage,
  // The key is that of a race and goes under the name GameID.
  [Jump.refereeJobs]: (key) => openPage('referee_card/referee_job_allocation_main', { GameID: key }),

  [Jump.phoneCall]: PlusDeviceDial,
}
