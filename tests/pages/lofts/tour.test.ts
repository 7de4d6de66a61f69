/*
 * Hands `tour` one list of loft and club pages, from the public centres to the manager's ticket
 * scanning. An entry names a page and, where needed, the extras it opens with, the account in
 * `as`, the `taps` to do in order and the page that `shows` afterwards. The constants above the
 * list take their keys from the first loft and club of the sample, so the entries agree on whose
 * data they open.
 */
import { ticketKey, ticketText } from '../../../sample/lofts/ticket_codes'
import { racePlans } from '../../../sample/races/plans'
import { clubs, lofts, people } from '../../../sample/world'
import { enter, tour } from '../tour'
import { scanCode } from '../widgets/camera'

const [loft, club] = [lofts[0]!, clubs[0]!]
const as = people[0]!.account
const LoftNumber = loft.key
/**
 * Spread into several entries below, which differ in their taps; `as const` keeps the page a
 * literal type through the spread.
 */
const portal = { page: 'vexa_gpfollow_main', extras: { LoftNumber } } as const
const flight = { page: 'loft_training_result_main', extras: { unique_key: `${LoftNumber}x0` } } as const
const records = { page: 'loft_manager/game_coupon_barcode_record', as: loft.manager } as const
/**
 * Some race has to be organised by the first loft: the visit details below build their `VisitId`
 * from its key, and without one the module fails while loading.
 */
const race = racePlans.find(({ organiser }) => organiser === LoftNumber)!

tour([
  { page: 'vexa_loft_center_main' },
  { page: 'vexa_loft_center_main', as, taps: ['关注信息'], code: 802 },
  { page: 'vexa_club_center_main' },
  { page: 'vexa_club_center_main', taps: ['请输入要查找的内容'], shows: 'vexa_loftclub_suggest_main' },
  portal,
  { ...portal, taps: ['赛事'] },
  { ...portal, taps: ['训放'] },
  { ...portal, taps: ['简介'] },
  { page: 'vexa_clubfollow_main', extras: { ClubNumber: club.key, ClubName: club.name } },

  flight,
  { ...flight, taps: ['搜索', enter('林远翔')], shows: 'loft_training_result_search_main' },
  { page: 'loft_training_plan', extras: { LoftNumber } },

  { page: 'vexa_mygp_main' },
  { page: 'vexa_mygp_main', taps: ['地区'], shows: 'vexa_gpregion_main' },
  { page: 'vexa_myclub_main', taps: ['参赛费'] },
  { page: 'vexa_gpnavigation_main' },
  { page: 'vexa_clubnavigation_main' },
  { page: 'vexa_loftclub_search_main', extras: { Cate: 'club' } },
  { page: 'vexa_loftclub_search_main', extras: { Cate: 'gp' }, taps: [enter('赛鸽')] },
  { page: 'loft_club_list', extras: { Type: 'gp', Cate: 'league' } },

  { page: 'loft_manager/vexa_loft_manager_index', as: loft.manager, optional: true },
  { page: 'vexa_gpinformation_main', as: loft.manager },
  { page: 'vexa_gpinformation_main', as: loft.manager, taps: ['添加'], shows: 'vexa_loftissue_main' },
  {
    page: 'vexa_clubmanage_news_main',
    as: club.manager,
    taps: ['资讯管理'],
    shows: 'vexa_clubinformation_main',
  },
  {
    page: 'loft_manager/game_coupon_barcode_verify',
    as: loft.manager,
    taps: [
      async (phone) => {
        // `scanCode` gives back a step that still has to be run with the phone, hence the second
        // call.
        await scanCode(ticketText(ticketKey(1)))(phone)
        // The step ends once the scanned ticket has led to a list item, not right after the scan.
        await phone.screen('loft_manager/game_coupon_barcode_verify').getByRole('listitem').waitFor()
      },
    ],
    // What each failure says is a line of its own, which the journeys check.
    optional: true,
  },
  records,
  { ...records, taps: ['扫描记录'] },
  {
    ...records,
    name: 'an entrant',
    taps: [(phone) => phone.screen(records.page).locator('button.ticket-row').first().click()],
    shows: 'loft_manager/barcode_record_detail',
  },

  { page: 'loft_info_visit', extras: { LoftNumber } },
  { page: 'loft_visit_search_main', extras: { LoftNumber }, taps: [enter('林远翔')] },
  { page: 'loft_visit_details_main', extras: { VisitId: `${race.key}v1` } },
])
