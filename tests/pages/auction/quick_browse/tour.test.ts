/*
 * Lists the states of the quick browsing feed and its search for the shared `tour`: lots, menu,
 * video, sessions, an empty list of follows and search results. Entries for the live session first
 * wait, through `rests`, until a photo shows.
 */
import { lotOf } from '../../../../sample/auction/house'
import { lotKey, named } from '../../../../sample/auction/sessions'
import type { TestPhone } from '../../phone'
import { tour } from '../../tour'

const page = 'mall/sc_quick_browse_list_main'
const search = 'mall/sc_quick_search_list_main'
const live = { TableType: 'subject', second_key: named.live.key }
/**
 * Stands among the taps as a function, so that later taps don't come before the lot's photo.
 */
const rests = (phone: TestPhone) =>
  phone.screen('mall/sc_quick_browse_list_sub').locator('.lot-photos.shown').waitFor()

tour([
  { page, extras: { TableType: 'hot' } },
  { page, name: 'live', extras: live, taps: [rests], optional: true },
  { page, name: 'menu', extras: live, taps: [rests, '热门'] },
  { page, name: 'video', extras: live, taps: [rests, '播放视频'] },
  { page, extras: { TableType: 'subject' }, name: 'sessions' },
  { page, name: 'nothing followed', extras: { TableType: 'follow' }, as: '10026001' },
  { page: search, storage: { QuickBrowseSearchHistory: '["雨点","冠军"]' }, optional: true },
  { page: search, taps: ['冠军'] },
  {
    page: 'mall/sc_quick_browse_search_main',
    // The feed is handed its one result here, as a search grid would do, so its extras need the
    // phone's sample.
    extras({ sample }) {
      const { key, name, pictures } = lotOf(sample, lotKey(named.parent, 1))!
      return {
        Keyword: '亚军',
        CurPage: 2,
        QuickBrowseData: [{ key, name, icon: pictures[0] }],
        ShowIndex: 0,
      }
    },
    optional: true,
  },
])
