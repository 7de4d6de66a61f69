import { shallowRef } from 'vue'
import { isSystemLine, type ChatLine } from './push_message'

export type Marking = 'system' | 'own' | 'plain'

export interface ShownLine extends ChatLine {
  id: number
  marking: Marking
}

/** `viewer` is the `encode_account` of who is logged in. */
export function markingOf(line: ChatLine, viewer?: string): Marking {
  if (isSystemLine(line)) return 'system'
  return Number(line.role) === 1 && viewer && line.account === viewer ? 'own' : 'plain'
}

/** What stands in the field once a line has been sent: the user may have begun the next one. */
export const typedSince = (sent: string, text: string) =>
  text.startsWith(sent) ? text.slice(sent.length) : text

/** The lines of a chat. Of those with a key only the latest `most` stay, withdrawn ones counted. */
export function useChatLines(most = Infinity) {
  const lines = shallowRef<ShownLine[]>([])
  const keys: string[] = []
  let id = 0

  function onDeleteChatMsg(key?: string) {
    if (key) lines.value = lines.value.filter((line) => `${line.key}` !== `${key}`)
  }

  function onAddNewChatMsg(line: ChatLine, marking = markingOf(line)) {
    if (line.key && keys.push(line.key) > most) onDeleteChatMsg(keys.shift())
    lines.value = [...lines.value, { ...line, id: ++id, marking }]
  }

  return { lines, onAddNewChatMsg, onDeleteChatMsg }
}
