/*
 * Drives `VexaAndroidNFC` against a simulated phone. `current` stands for the tag in reach and
 * `discovered` for the listener that the class has registered; `hold` sets the one and calls the
 * other. Fake timers make the delay before a reading pass at once.
 */
import type { NfcTag } from '@/runtime'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { phone, runtime } from '../../../tests/phone'
import { VexaAndroidNFC } from './vexa_android_nfc'

let current: NfcTag | undefined
let discovered: (() => void) | undefined

beforeEach(() => {
  phone.reset()
  vi.useFakeTimers()
  current = discovered = undefined
  Object.assign(runtime.plugin, { isSupportNfc: () => true, isNfcEnabled: () => true })
  runtime.tags.current = () => current
  // The returned function clears `discovered`, so a test can tell whether the class is still
  // listening.
  runtime.tags.listen = (_technologies, handler) => {
    discovered = handler
    return () => (discovered = undefined)
  }
})
afterEach(() => void vi.useRealTimers())

const record = (text: string) => ({
  tnf: 2,
  type: 'text/plain',
  id: '',
  payload: new TextEncoder().encode(text),
})

function hold(tag: Partial<NfcTag>) {
  current = { id: Uint8Array.of(0x04, 0xa2, 0xb3, 0xc4), messages: [], ...tag }
  discovered?.()
  // Matches the 300 ms that the class waits between discovery and reading.
  vi.advanceTimersByTime(300)
}

test('a tag is read once for each request, and only while the app is in front', () => {
  const read = vi.fn()
  const nfc = new VexaAndroidNFC()
  nfc.readNFCData(read)
  phone.page.fire('pause')
  hold({})
  expect(read).not.toHaveBeenCalled()
  phone.page.fire('resume')
  hold({ messages: [[record('鸽'), record('')], [record('b')]] })
  // Finds no listener, as the first reading has turned it off, so `read` keeps its single call.
  hold({})
  // The id's bytes are reversed to C4A2-style pairs in the order C4 B3 A2 04, which is 3300106756
  // in decimal. The empty record is dropped and the messages are flattened.
  expect(read.mock.calls).toEqual([['3300106756', ['鸽', 'b']]])

  nfc.readNFCData(read)
  // Without bytes there is no hexadecimal digit to convert, so `BigInt` throws and the toast
  // appears.
  hold({ id: new Uint8Array() })
  expect(phone.toasts.at(-1)).toBe('读取失败')
})

test.each([
  ['isSupportNfc', '设备不支持NFC！'],
  ['isNfcEnabled', '请在系统设置中先启用NFC功能！'],
])('without %s nothing is listened for', (question, toast) => {
  Object.assign(runtime.plugin, { [question]: () => false })
  new VexaAndroidNFC().readNFCData(() => {})
  expect(phone.toasts[0]).toBe(toast)
  expect(discovered).toBeUndefined()
})

const write = vi.fn(async () => {})
const fail = () => Promise.reject(new Error('lost'))

// The text takes 16 bytes: 2 for flags and type length, 1 for the payload length, 10 for
// 'text/plain' and 3 for the character in UTF-8. A failed NDEF write expects no toast because its
// error goes to `debugAlert`.
test.each<[string, Partial<NfcTag>, boolean, string?]>([
  ['just large enough', { ndef: { writable: true, maxSize: 16, write } }, true],
  ['too small', { ndef: { writable: true, maxSize: 15, write } }, false, '文件大小超出容量'],
  ['locked', { ndef: { writable: false, maxSize: 99, write } }, false, '此卡不允许写入'],
  ['pulled away', { ndef: { writable: true, maxSize: 99, write: fail } }, false],
  ['blank', { format: write }, true],
  ['blank and pulled away', { format: fail }, false, '格式化tag失败.'],
  ['of another kind', {}, false, 'Tag不支持NDEF'],
])('writing to a tag that is %s', async (_kind, tag, isWritten, toast) => {
  write.mockClear()
  const done = vi.fn()
  const nfc = new VexaAndroidNFC()
  hold(tag)
  // Holding the tag has already raised a toast, which must not count among those of the writing.
  phone.toasts = []
  await nfc.writeNFCData('鸽', done)
  expect(write.mock.calls).toEqual(isWritten ? [[[record('鸽')]]] : [])
  expect(done).toHaveBeenCalledTimes(Number(isWritten))
  expect(phone.toasts).toEqual(toast ? [toast] : [])
})
