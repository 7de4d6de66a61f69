import { getAccountInfoData, getLoginState } from '@/core/user_records'
import { getCommonShowMode, openFixedWindow, type PageExtras } from '@/core/windows'
import { runtime } from '@/runtime'
import { GetFromData } from '@/core/from_data'
import { openPage } from './common'

/** One window of the news reader serves every call: it is told to show the next article. */
export function onOpenReadNewsView(unique_key: string, nStatisticsType?: number, strPlusTitle?: string) {
  const news = { unique_key, StatisticsType: nStatisticsType, PlusTitle: strPlusTitle }
  const reader = runtime.windows.find('read_news')
  if (!reader) return void openFixedWindow('read_news', undefined, getCommonShowMode(news))
  reader.fire('OpenReadNewsView', news)
  const { aniShow, duration } = getCommonShowMode().show
  // The event comes in a turn of its own, in which the reader lets the old article go.
  setTimeout(() => reader.show(aniShow, duration))
}

export function OpenTopicNewsListView(unique_key: string) {
  openPage('news_topic_list', { unique_key })
}

/** The user's own column, or the application for one; nothing for a logged-out user. */
export function OpenCultureSpecial() {
  if (!getLoginState()) return
  if (getAccountInfoData().culture) openPage('culture_personal_special_main')
  else openPage('culture_apply', { FromData: GetFromData('centent') })
}

export function OpenCommonTextShowView(extras: PageExtras['vexa_common_text_show_new']) {
  openPage('vexa_common_text_show_new', extras, { id: 'vexa_common_text_show' })
}

export function OpenPhotoSwipeView(extras: PageExtras['photo_swipe_view']) {
  openPage('photo_swipe_view', extras, { aniShow: 'zoom-fade-out' })
}
