/*
 * Opens pictures in the photo page. A path is first loaded into a detached image, as the page is
 * handed each picture's size, which is known only after loading.
 */
import { CloseCommonWaitingTimer, ShowCommonWaitingTimer } from '@/core/network'
import { getHttpImageFullUrl } from '@/core/pictures'
import { gotoOtherView } from '@/navigation/jump'
import * as Jump from '@/navigation/jumps'
import { runtime } from '@/runtime'
import type { PhotoItem } from '@/widgets/pictures/pages'

export const openPhotos = (PhotoItems: PhotoItem[], OpenIndex = 0) =>
  gotoOtherView(Jump.photos, '', '', { PhotoItems, OpenIndex })

/** Does nothing for a picture that isn't there. */
export function openLoadedPhoto({ src, naturalWidth: w, naturalHeight: h }: HTMLImageElement) {
  if (w) void openPhotos([{ src, msrc: src, w, h, title: '' }])
}

let isLoading = false

export async function loadAndOpenPhoto(path: string) {
  // Further calls during a load are dropped, so one load opens one page.
  if (isLoading) return
  isLoading = true
  ShowCommonWaitingTimer()
  const picture = Object.assign(new Image(), { src: getHttpImageFullUrl(path) })
  // An error resolves too; otherwise the flag would stay set and later calls would do nothing.
  await new Promise((resolve) =>
    ['load', 'error'].forEach((event) => picture.addEventListener(event, resolve)),
  )
  CloseCommonWaitingTimer()
  isLoading = false
  if (picture.naturalWidth) openLoadedPhoto(picture)
  else runtime.dialogs.toast('图片加载失败')
}
