import type { PageExtras } from '@/core/windows'
import { openPage } from '@/navigation/openers/common'

/** A slip of the finger would lose the text. */
export const openArticleForm = (extras: PageExtras['vexa_loftissue_main']) =>
  openPage('vexa_loftissue_main', extras, { styles: { popGesture: 'none' } })
