/*
 * Carries title and share details from a page to the window above it: `tellTitle` fires an event
 * at the parent, where `useTitleInfo` must listen for the same one. Each message replaces the last
 * as a whole, so a member that it leaves out is cleared.
 */
import { getHttpImageFullUrl } from '@/core/pictures'
import { runtime, type ShareContent } from '@/runtime'
import { computed, shallowRef } from 'vue'

/** What a content page tells the title bar above it. */
interface TitleInfo {
  Title?: string
  ShareTitle?: string
  ShareContent?: string
  ShareUrl?: string
  ShareImage?: string | null
  AwardStep?: number
}
type TitleEvent = 'RefreshTitle' | 'UpdateTitleInfo' | 'UpdateShareInfo'

/** `image` is a path on the image server. */
export function tellTitle(event: TitleEvent, info: TitleInfo, image?: string) {
  // `ShareImage` comes last and so overrides one in `info`.
  runtime.window.parent?.fireUnchecked(event, { ...info, ShareImage: getHttpImageFullUrl(image) || null })
}

export function useTitleInfo(event: TitleEvent) {
  const info = shallowRef<TitleInfo>({})
  runtime.onUnchecked<TitleInfo>(event, (told) => (info.value = told))
  const share = computed((): ShareContent => {
    const { ShareUrl = '', ShareTitle = '', ShareImage, ShareContent } = info.value
    return { link: ShareUrl, title: ShareTitle, image: ShareImage, description: ShareContent }
  })
  return { title: computed(() => info.value.Title), share }
}
