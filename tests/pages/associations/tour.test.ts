/*
 * Gives tour a table of the association and text message pages. Each entry says which account
 * opens the page, what extras it receives and which taps bring it to the state wanted. Entries
 * without an account are opened with no user named.
 */
import { placeFeeOrder } from '../../../sample/associations/membership'
import { associations } from '../../../sample/world'
import type { TestPhone } from '../phone'
import { enter, tour } from '../tour'
import { BIG_OFFICE, EMPTY_OFFICE, FANCIER, LOFT_MANAGER } from './steps'

/**
 * Shared by the pages that need no more than the association's number. Pages that need more spread
 * it into their own extras.
 */
const extras = { AssocNumber: '010000' }
/**
 * Returns the tap instead of making it, because the phone exists only once the tour runs the
 * entry.
 */
const tab = (name: string) => (phone: TestPhone) =>
  phone.screen('vexa_assoc_info_sub').getByRole('tab', { name }).click()

// The tabs share one page, so each entry carries the name of its tab to be told apart. The page
// name is marked const because map would otherwise widen it to a plain string.
tour([
  { page: 'vexa_assoc_center_main', as: FANCIER },
  { page: 'vexa_assoc_info_main', extras: { AssocNumber: '030000' } },
  ...['赛事', '相册', '视频', '信箱'].map((name) => ({
    page: 'vexa_assoc_info_main' as const,
    name,
    as: FANCIER,
    extras,
    taps: [tab(name)],
  })),
  { page: 'vexa_assoc_info_detail_main', extras },
  { page: 'vexa_assoc_search_main', extras: { RecommendAssoc: associations.slice(0, 3) } },
  { page: 'association_search', as: FANCIER, taps: [enter('北')] },
  { page: 'association_region_menu' },
  { page: 'my_association', as: FANCIER },
  { page: 'set_pige_info', as: FANCIER, extras: { ...extras, AssocName: '北京市信鸽协会' } },
  {
    page: 'association_cost',
    as: FANCIER,
    // The page shows an order that must exist in the sample, so the extras are a function that
    // places it once the phone is there.
    extras: ({ sample }) => ({ CostData: placeFeeOrder(sample, sample.findUser(FANCIER)!, '010000') }),
    optional: true,
  },

  { page: 'assoc_mail_list', as: FANCIER, extras },
  { page: 'assoc_mail_detail', extras: { MailKey: 'xj01101' } },
  { page: 'assoc_write_mail', as: FANCIER, extras },
  { page: 'association_info_news_main', extras },
  { page: 'tabbar_sub_assoc_news', extras: { AssocNumber: '050000' } },

  { page: 'assoc_manager_member_list_main', as: BIG_OFFICE },
  { page: 'assoc_manager_member_list_main', name: 'no members', as: EMPTY_OFFICE },
  { page: 'assoc_mgr_mem_search_main', as: BIG_OFFICE, taps: [enter('林')] },
  { page: 'assoc_manager_member_details', as: BIG_OFFICE, extras: { AccountId: FANCIER } },
  { page: 'assoc_mgr_apply_mem_list_main', as: BIG_OFFICE },
  { page: 'assoc_mgr_apply_mem_details', as: BIG_OFFICE, extras: { AccountId: '20103000' } },
  { page: 'assoc_manager_news_main', as: BIG_OFFICE },
  { page: 'assoc_mgr_release_news_main', as: BIG_OFFICE },

  { page: 'messaging_list_main', as: BIG_OFFICE },
  { page: 'messaging_number_buy', as: BIG_OFFICE },
  { page: 'messaging_number_payment', as: LOFT_MANAGER, extras: { Cate: 'gp', BuyId: 1 } },
  {
    page: 'messaging_send_main',
    as: BIG_OFFICE,
    extras: { MesSign: '【北京市信鸽协会】', MessagingCount: 30 },
    taps: ['定时发送'],
  },
  { page: 'messaging_select_member_main', as: LOFT_MANAGER, extras: { MemberType: 3, MessagingCount: 30 } },
  { page: 'messaging_result', as: BIG_OFFICE, extras: { MesID: '22' } },
])
