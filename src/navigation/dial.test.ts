/*
 * Checks `PlusDeviceDial` on a simulated phone, through the number shown for confirmation and the
 * calls that follow. The first table covers choice and permission, the second how a number is
 * picked out of free text.
 */
import { phone, runtime } from '../../tests/phone'
import { beforeEach, expect, test } from 'vitest'
import { PlusDeviceDial } from './dial'

beforeEach(phone.reset)

// Choice 1 confirms and 0 does not. A permanently denied permission opens the settings, and the
// number is still dialled afterwards.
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

// An extension has at most six digits, with no digit or dash after it. So '-801' becomes ',801',
// while the 400 of a following hotline is left out.
test.each([
  ['0512-65123456、13812345678', '051265123456'],
  ['010－85550123/010-85550124', '01085550123'],
  ['0512-65123456,0512-65123457', '051265123456'],
  ['010-85550123-400-810-5566', '01085550123'],
  ['QQ 123456789，010-85550123', '01085550123'],
  ['010-85550123-801', '01085550123,801'],
  ['010-85550123 转 801', '01085550123,801'],
  ['010-8555-0123-8', '01085550123,8'],
  ['05126512-3456', '051265123456'],
  ['0512-6512-3456-801', '051265123456,801'],
  ['0755-123-4567-8', '07551234567,8'],
  ['4008-105-566转2', '4008105566,2'],
  ['0755-1234567,13812345678', '07551234567'],
  ['+86 - 13812345678', '+8613812345678'],
  ['+852-23456789', '+85223456789'],
  ['00852-23456789', '0085223456789'],
])('of %s, the first number is dialled, and its extension', async (text, number) => {
  // Declining is enough here, since only the number in the dialog is compared.
  phone.choice = 0
  await PlusDeviceDial(text)
  expect(phone.dialogs).toEqual([number])
})

// A mobile number must have its eleven digits unbroken, and these groups are too short for a
// landline.
test('refuses what is no phone number', async () => {
  await PlusDeviceDial('138-1234-5678')
  expect(phone.toasts).toEqual(['电话号码格式错误'])
  expect(phone.calls).toEqual([])
})
