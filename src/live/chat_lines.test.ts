/*
 * Checks which lines a chat limited to three keeps.
 */
import { expect, test } from 'vitest'
import { useChatLines } from './chat_lines'

test('withdrawn lines count among those kept; lines without a key stay', () => {
  const { lines, onAddNewChatMsg, onDeleteChatMsg } = useChatLines(3)
  const add = (key: string) => onAddNewChatMsg({ key, role: 1, nickname: '', content: key || 'keyless' })
  for (const key of ['', 'a', 'b', 'c']) add(key)
  for (const key of ['c', 'unknown', '']) onDeleteChatMsg(key)
  // The keys a, b, c and d make four, so a goes, although c was withdrawn before.
  add('d')
  expect(lines.value.map(({ content }) => content)).toEqual(['keyless', 'b', 'd'])
})
