/*
 * Passes the share details of a list from its content window to the window around it.
 * `reportShare` fires them at the parent, where `useReportedShare` keeps the latest as ready share
 * content.
 */
import { getHttpImageFullUrl } from '@/core/pictures'
import { runtime, type ShareContent } from '@/runtime'
import { shallowRef } from 'vue'
import type { TopicInfo } from '@/auction/lots/topic_info'

export interface SessionListData {
  subject?: TopicInfo[] | null
  list?: TopicInfo[] | null
  share_title?: string
  share_url?: string
  share_image?: string
}

export function reportShare({
  share_title,
  share_url,
  share_image,
}: Omit<SessionListData, 'subject' | 'list'>) {
  // Without a link nothing is fired, so what was reported earlier stays in force.
  if (!share_url) return
  runtime.window.parent?.fire('UpdateShareInfo', {
    ShareTitle: share_title,
    ShareUrl: share_url,
    ShareImage: getHttpImageFullUrl(share_image) || null,
  })
}

/** What the content page has reported; nothing until it has a link. */
export function useReportedShare() {
  const share = shallowRef<ShareContent>()
  runtime.on('UpdateShareInfo', ({ ShareTitle, ShareUrl, ShareImage }) => {
    // The link can be asserted because `reportShare` fires only with one; a missing or empty title
    // gets the general one.
    share.value = { link: ShareUrl!, title: ShareTitle || '拍卖专题-Vexa协会', image: ShareImage }
  })
  return share
}
