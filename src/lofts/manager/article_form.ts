import { getCommonShowMode, openFixedWindow, type PageExtras } from '@/core/windows'

export function openArticleForm(extras: PageExtras['vexa_loftissue_main']) {
  const mode = getCommonShowMode(extras)
  // A slip of the finger would lose the text.
  mode.styles.popGesture = 'none'
  openFixedWindow('vexa_loftissue_main', undefined, mode)
}
