/*
 * Opens the pages for watching lives and for managing one's own. Management asks the server how
 * far the user's application has come and picks the page from that; the two players first try to
 * return to a room already open.
 */
import { checkAuthenticationState } from '@/core/authentication'
import type { PageExtras } from '@/core/windows'
import { GetFromData } from '@/core/from_data'
import * as Code from '@/core/result_codes'
import { askServer, openPage, returnToRoom } from './common'

type LiveExamine = PageExtras['live_manage/vexa_live_video_examine']['Data']

/** Leads to the management of the user's lives, or to the application for them. */
export function OpenLiveVideoManage() {
  if (!checkAuthenticationState()) return
  return askServer<LiveExamine>(
    'GET',
    'live-examine.html',
    (examine) => {
      // The answer may be null, as any content is accepted. Without a review set, the examination
      // page opens and gets the answer as it came.
      if (examine?.review) return openPage('live_manage/vexa_live_video_administration')
      openPage('live_manage/vexa_live_video_examine', { Data: examine, FromData: GetFromData('live_apply') })
    },
    {
      expect: 'any',
      codes: {
        // Not having applied is a normal outcome here, so this code opens the application instead
        // of showing an error.
        [Code.liveNotApplied]: () =>
          openPage('live_manage/live_video_apply_index', { FromData: GetFromData('live_apply') }),
      },
    },
  )
}

export function OpenNormalVideoLiveView(unique_key: string) {
  const page = 'vexa_normal_live_play_main'
  if (!returnToRoom(page, unique_key)) openPage(page, { unique_key })
}

/** The lives of all sellers, or of the certified ones ("auth"). */
export function OpenSellerLiveList(strCateType?: string) {
  openPage('seller_live/seller_live_list_main', { Cate: strCateType })
}

export function OpenSellerLiveVideoView(unique_key: string) {
  const page = 'seller_live/seller_video_live_main'
  // The id may differ from the path, because returnToRoom compares the page's address and key, not
  // the id.
  if (!returnToRoom(page, unique_key)) openPage(page, { unique_key }, { id: 'video_live_main' })
}
