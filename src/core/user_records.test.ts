/*
 * Checks the cached user records together with the storage beneath them. Records are saved through
 * `onSaveUserData` or written as raw text, then read back through the getters, which depend on the
 * login state in the same storage. The phone is reset before each test, so every case begins from
 * its own data.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { phone } from '../../tests/phone'
import {
  clearStorageCache,
  onPlusStorageSize,
  plusStorageGetItem,
  plusStorageSetItem,
  plusStorageSize,
} from './storage'
import {
  getAccountId,
  getAccountInfoData,
  getHouseData,
  getLoginState,
  getSigninDay,
  getWalletBalance,
  isApplyAssociation,
  isFollowAssociation,
  isJoinAssociation,
  loginNow,
  onSaveUserData,
} from './user_records'

beforeEach(phone.reset)

describe('cached user records', () => {
  it('merge member by member, and start anew from an empty one', () => {
    // Two characters of text count as an empty record, so the array never becomes the target of a
    // merge.
    plusStorageSetItem('UserData', '[]')
    onSaveUserData({ account: '1001', level: { level: 2, title: '黄金会员' } })
    // Only `title` is replaced; `level: 2` survives because nested records are merged, too. Saving
    // null afterwards changes nothing.
    onSaveUserData({ nickname: '远翔', level: { title: '金牌会员' } })
    onSaveUserData(null)
    expect(getAccountInfoData()).toEqual({
      account: '1001',
      nickname: '远翔',
      level: { level: 2, title: '金牌会员' },
    })
    expect(getAccountId()).toBe('1001')
  })

  // `JSON.parse` creates an own member named `__proto__`, unlike an object literal. `merge` has to
  // skip it at each depth, here at the top and inside `level`.
  it('let no answer of a server reach the prototype of all records', () => {
    onSaveUserData(
      JSON.parse('{"account":"1","__proto__":{"ass_manager":true},"level":{"__proto__":{"polluted":1}}}'),
    )
    expect({}).not.toHaveProperty('ass_manager')
    expect({}).not.toHaveProperty('polluted')
    expect(getAccountInfoData().ass_manager).toBeUndefined()
  })

  it.each(['{}', '[]'])('read a stored %s as an empty record', (text) => {
    plusStorageSetItem('HouseData', text)
    expect(getHouseData()).toEqual({})
  })

  // Absent records differ by getter: the house gives null, the account an empty record, and the
  // account number and sign-in days 0.
  it('answer with nothing while there is none', () => {
    expect([getHouseData(), getAccountInfoData(), getAccountId(), getSigninDay()]).toEqual([null, {}, 0, 0])
  })
})

it('shows the balance of a logged-in user only', () => {
  onSaveUserData({ left_amount: 12.5, signin_days: 3, bSignin: true })
  expect(getWalletBalance()).toBe('0.00')
  // Only the exact text "true" is a login; "TRUE" and "1" are not.
  for (const [stored, loggedIn] of Object.entries({ true: true, TRUE: false, 1: false })) {
    plusStorageSetItem('LoginState', stored)
    expect(getLoginState()).toBe(loggedIn)
  }
  plusStorageSetItem('LoginState', 'true')
  expect(getWalletBalance()).toBe('12.50')
  // Three stored days plus today, as `bSignin` is set.
  expect(getSigninDay()).toBe(4)
})

it('reads the bits of a membership', () => {
  // 5 is 1 + 4: joined and followed, while the bit 2 for an application is missing.
  expect([isJoinAssociation(5), isApplyAssociation(5), isFollowAssociation(5)]).toEqual([true, false, true])
})

it('counts and clears the cache, but keeps the login and what exists nowhere else', () => {
  plusStorageSetItem('UserData', '{"account":"1"}')
  plusStorageSetItem('LoginTime', '1')
  plusStorageSetItem('ToolsTrackHistory', '[{}]')
  const login = loginNow()
  plusStorageSetItem('SearchHistory', '信鸽ab')
  // Only the search history counts: two Chinese characters of three bytes each and two letters
  // make 8.
  expect(plusStorageSize()).toBe(8)
  clearStorageCache()
  expect(plusStorageSize()).toBe(0)
  expect(plusStorageGetItem('UserData')).toBe('{"account":"1"}')
  expect([loginNow(), plusStorageGetItem('ToolsTrackHistory')]).toEqual([login, '[{}]'])
  expect(['abc', '鸽', '😀'].map((text) => onPlusStorageSize(text))).toEqual([3, 3, 4])
  expect(onPlusStorageSize('abc', 'UTF16')).toBe(6)
})

it('keeps secrets out of the plain storage', () => {
  plusStorageSetItem('Password', 'secret')
  plusStorageSetItem('LoginCode', 'code')
  expect(plusStorageGetItem('Password')).toBe('secret')
  // `plusStorageSize` looks through the plain storage only, where these two keys are never
  // written.
  expect(plusStorageSize()).toBe(0)
})
