import { getAccountId, getLoginState } from '@/core/user_records'
import { closeSoftKeyboard } from '@/core/validators'
import { runtime } from '@/runtime'
import { markingOf, type ChatLine, type Marking } from '@/widgets/chat/push_message'
import { until, useEventListener } from '@vueuse/core'
import { ref, shallowRef } from 'vue'

export interface ShownLine extends ChatLine {
  id: number
  marking: Marking
}

/** The field of a chat. It is empty for the next line at once, and a line that can't be sent comes back before it. */
export function useChatField() {
  const text = ref('')
  /** What has come back, and stands in the field since. */
  let returned = ''
  let writer = getAccountId()
  runtime.on('UpdateLoginState', () => {
    if (!getLoginState() || writer !== getAccountId()) text.value = ''
    writer = getAccountId()
  })

  function takeLine() {
    const field = document.activeElement as HTMLElement | null
    // This ends a word that is still being composed, which the text lacks until then.
    closeSoftKeyboard(':focus', 0)
    // At a computer no keyboard lies over the chat, and the user types on.
    if (!('ontouchstart' in window)) field?.focus()
    const line = text.value
    text.value = returned = ''
    return line
  }

  const isComposing = ref(false)
  useEventListener(document, ['compositionstart', 'compositionend'], ({ type }) => {
    isComposing.value = type === 'compositionstart'
  })

  async function giveBack(line: string) {
    // The end of a composition would take the place of what came into the field meanwhile.
    await until(isComposing).toBe(false)
    const earlier = text.value.startsWith(returned) ? returned : ''
    const begun = text.value.slice(earlier.length).trimStart()
    returned = [earlier, line].filter(Boolean).join(' ')
    text.value = [returned, begun].filter(Boolean).join(' ')
  }

  return { text, takeLine, giveBack }
}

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
