/*
 * Feeds a table of live-management pages to the shared tour helper, one entry for a page in a
 * given state. An entry can say who is logged in, what the page is opened with, what is tapped and
 * which page shows afterwards. Where one page is toured in several states, a name such as sent,
 * refused or used tells them apart.
 */
import { ORGANISER } from '../../../../sample/live/manage/applications'
import { LIVES } from '../../../../sample/live/lives'
import { studioOf } from '../../../../sample/live/manage/studio'
import { people } from '../../../../sample/world'
import type { TestPhone } from '../../phone'
import { enter, tour } from '../../tour'

const as = ORGANISER
const fancier = people[0]
const list = 'live_manage/match_live_list_main'
const examine = 'live_manage/vexa_live_video_examine'

/**
 * Takes the phone because the key is looked up in that phone's own sample; entries therefore pass
 * a function, not a value. The organiser must exist there and have an open live, or the lookup
 * throws.
 */
const openKey = ({ sample }: TestPhone) => studioOf(sample, sample.findUser(as)!).openLive!.live.key
/**
 * Narrows to the first article that mentions 回放 before tapping, since the bare text 编辑 would not
 * single out a replay.
 */
const editReplay = (phone: TestPhone) =>
  phone
    .screen('live_manage/match_live_list_sub')
    .locator('article', { hasText: '回放' })
    .first()
    .getByText('编辑')
    .click()

tour([
  { page: 'live_manage/live_video_apply_index' },
  { page: 'live_manage/live_video_apply_policy' },
  { page: 'live_manage/live_video_apply_info_main', as: fancier },
  { page: examine, as: fancier, name: 'sent' },
  {
    page: examine,
    as: fancier,
    name: 'refused',
    extras: { Data: { review: false, status: 2, opinion: '照片不清晰' } },
  },
  { page: 'live_manage/vexa_live_video_administration' },
  { page: list, as },
  { page: 'live_manage/personal_live_manager_intro' },
  { page: 'live_manage/vexa_live_video_create_main', as },
  { page: list, as, taps: ['编辑'], shows: 'live_manage/vexa_live_video_create_sub' },
  { page: list, as, name: 'replay', taps: [editReplay], shows: 'live_manage/vexa_live_video_edit_sub' },
  { page: 'live_manage/vexa_live_video_search_main', extras: { cata: 2 }, taps: [enter('北京')] },
  { page: 'live_manage/vexa_live_video_detail_main', as, extras: (phone) => ({ key_id: openKey(phone) }) },
  { page: 'live_manage/live_time_buy_main', as },
  { page: 'live_manage/match_live_consume_detail', as },
  {
    page: 'live_manage/match_live_consume_detail',
    as,
    name: 'used',
    taps: [(phone) => phone.screen('live_manage/match_live_consume_detail').getByRole('tab').last().click()],
  },

  { page: 'loft_live_manager_main', as },
  { page: 'loft_live_manager_details', as, extras: (phone) => ({ unique_key: openKey(phone) }) },
  { page: 'loft_live_screen_setting', taps: ['三画面'] },
  { page: 'loft_live_time_buy' },
  { page: 'loft_live_manager_intro', as },
  { page: 'personal_live_manager_sub', as },
  { page: 'personal_live_manager_details', as, extras: { unique_key: LIVES.ended } },
  { page: 'personal_live_create' },
  { page: 'personal_live_input_loft_main', taps: [enter('北京')] },
])
