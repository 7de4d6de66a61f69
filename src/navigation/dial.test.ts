import { phone, runtime } from '../../tests/phone'
import { beforeEach, expect, test } from 'vitest'
import { PlusDeviceDial } from './dial'

beforeEach(phone.reset)

test.each([
  ['010-85550123', 1, 'authorized', [['dial', '01085550123']]],
  ['13812345678', 1, 'permanentdenied', [['settings'], ['dial', '13812345678']]],
  ['400-810-5566', 1, 'authorized', [['dial', '4008105566']]],
  ['01085550123', 1, 'authorized', [['dial', '01085550123']]],
  [13812345678, 0, 'authorized', []],
])('dials %s after choice %s, permission %s', async (number, choice, permission, calls) => {
  phone.choice = choice
  Object.assign(runtime.plugin, {
    checkPermission: () => permission,
    openSystemPermissionSet: async () => void phone.calls.push(['settings']),
  })
  await PlusDeviceDial(number)
  expect(phone.dialogs).toEqual([`${number}`.replaceAll('-', '')])
  expect(phone.calls).toEqual(calls)
})

test('refuses what is no phone number', async () => {
  await PlusDeviceDial('138-1234-5678')
  expect(phone.toasts).toEqual(['电话号码格式错误'])
  expect(phone.calls).toEqual([])
})
