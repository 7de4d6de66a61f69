/*
 * Opens the follow message list through `openAfterLogin`, and a single message directly.
 */
import { openAfterLogin, openPage } from './common'

export function OpenFollowMessageList() {
  openAfterLogin('follow/vexa_follow_message_list')
}

export function OpenFollowMessageDetail(mesId: string) {
  openPage('follow/vexa_follow_message_detail', { MessageID: mesId })
}
