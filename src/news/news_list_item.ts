import { gotoView, type JumpTarget } from '@/navigation/jump'
import type { Extras } from '@/runtime'
import { isType } from './vexa_common_news_item'

/** A tap in a channel: nothing of the item travels but its key, and nothing is counted. */
export function onClickNewsCell(item: JumpTarget, plusData?: Extras) {
  void gotoView(item.type, isType(item, 13) ? item.url : item.unique_key, plusData)
}
