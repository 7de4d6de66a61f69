/*
 * Tests the wrappers of `VexaPlugin` on a simulated phone. The helper `native` swaps one plugin
 * action for a spy with a chosen answer, and `system` sets the platform and version that the
 * wrappers see.
 */
import type { NativePlugin } from '@/runtime'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { phone, runtime } from '../../tests/phone'
import { VexaPlugin } from './plugin_vexa'

beforeEach(phone.reset)
// Fake timers and the platform are shared state; undoing them here keeps a test that fails halfway
// from disturbing the next one.
afterEach(() => {
  vi.useRealTimers()
  system('android')
})

const system = (system: 'android' | 'ios', systemVersion = '14') =>
  Object.assign(runtime.device, { system, systemVersion })
const native = <Action extends keyof NativePlugin>(action: Action, answer: NativePlugin[Action]) => {
  const spy = vi.fn(answer as () => unknown)
  // The spy is put on the existing plugin object, because `plugin_vexa.ts` takes its reference
  // once at load and would not notice a new `runtime.plugin`.
  Object.assign(runtime.plugin, { [action]: spy })
  return spy
}

// 12.0 is the boundary: up to it the storage permission is enough, above it the two media
// permissions join in.
test.each([
  ['12', 1],
  ['12.0', 1],
  ['12.1', 3],
  ['13', 3],
])('the gallery of Android %s needs %i permissions', (version, count) => {
  const check = native('checkPermission', () => 'granted')
  system('android', version)
  expect(VexaPlugin.CheckAndroidPermission('GALLERY')).toBe('granted')
  expect(check.mock.calls[0]).toEqual([expect.toSatisfy((names: string[]) => names.length === count)])
})

test('iOS has no Android permissions and no distribution channel', () => {
  const check = native('checkPermission', () => 'permanentdenied')
  const settings = native('openSystemPermissionSet', async () => '')
  const channel = native('getPlatformType', () => '')
  expect(VexaPlugin.PlatformType()).toBe('vexa')
  system('ios')
  expect(VexaPlugin.CheckAndroidPermission('CAMERA')).toBe('undetermined')
  VexaPlugin.OpenAndroidSystemPermission('CAMERA')
  expect(VexaPlugin.PlatformType()).toBe('vexa')
  // The single channel request comes from the Android call before the switch, whose empty answer
  // also gave "vexa"; iOS adds none.
  expect([check, settings, channel].map((action) => action.mock.calls.length)).toEqual([0, 0, 1])
})

test('the card answers the challenge, and a card that is not read is reported', async () => {
  const read = native('getCardAuthData', async () => ['t', 'h', 'c'])
  const answered = vi.fn()
  VexaPlugin.GetCardAuthData({ random: 'r', completeCallback: answered })
  // The callback runs in a promise handler, after `GetCardAuthData` has returned, so the test has
  // to wait for it.
  await vi.waitFor(() => expect(answered).toBeCalledWith('success', { token: 't', helper: 'h', code: 'c' }))
  expect(read).toBeCalledWith({ random: 'r', authType: '1' }, expect.anything())

  native('getCardTagUID', () => Promise.reject(new Error('已取消')))
  const failed = vi.fn()
  VexaPlugin.GetCardTagUID({ completeCallback: failed })
  await vi.waitFor(() => expect(failed).toBeCalledWith('fail', '已取消'))
  // The toast carries a prefix, while the callback gets the bare message.
  expect(phone.toasts).toEqual(['会员卡识别错误：已取消'])
})

test('iOS writes to a card only after its last scan sheet has closed', () => {
  vi.useFakeTimers()
  const write = native('writeDataToNfc', async () => '')
  const option = { data: 'code', completeCallback() {} }
  VexaPlugin.WriteDataToNfc(option)
  expect(write).toBeCalledTimes(1)
  system('ios')
  VexaPlugin.WriteDataToNfc(option)
  // The delay is 4000 ms: at 3999 the count is still 1, from the Android write, and the last
  // millisecond makes it 2.
  vi.advanceTimersByTime(3999)
  expect(write).toBeCalledTimes(1)
  vi.advanceTimersByTime(1)
  expect(write).toBeCalledTimes(2)
})

test('the user reads why the payment mini program did not open', async () => {
  native('openWXApplet', () => Promise.reject(new Error('不支持')))
  expect(await VexaPlugin.OpenWXAppletPayment('pay')).toBe(false)
  expect(phone.toasts).toEqual(['不支持'])
})
