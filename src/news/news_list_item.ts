import { gotoView, type JumpData, type JumpTarget } from '@/navigation/jump'
import * as Jump from '@/navigation/jumps'
import { isType } from './vexa_common_news_item'

/** A tap in a channel: nothing of the item travels but its key, and nothing is counted. */
export function onClickNewsCell(item: JumpTarget, plusData?: JumpData) {
  void gotoView(item.type, isType(item, Jump.outsideLink) ? item.url : item.unique_key, plusData)
}
