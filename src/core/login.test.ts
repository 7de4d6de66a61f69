import { createDecipheriv } from 'node:crypto'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { phone, runtime } from '../../tests/phone'
import { isAuthentication } from './authentication'
import {
  LoginSucceedSaveData,
  onOutlivedPage,
  onSyncUserDataSucceed,
  rerequestAccountData,
  resumeLogin,
  VexaLoginAccount,
} from './login'
import { logoutClearUserData } from './logout'
import { passwordEncrypted } from './password'
import { exchange, NO_ANSWER } from './exchange'
import { plusStorageGetItem, plusStorageSetItem } from './storage'
import { getAccountInfoData, getLoginState, loginNow } from './user_records'

vi.mock('./exchange', async (original) => ({ ...(await original()), exchange: vi.fn() }))
const sent = vi.mocked(exchange)
let answers: ((data: object) => void)[] = []
const settled = () => new Promise((resolve) => setTimeout(resolve))

beforeEach(() => {
  phone.reset()
  answers = []
  sent.mockReset().mockImplementation(async () => {
    const data = await new Promise<object>((answer) => answers.push(answer))
    return { code: 0, data }
  })
})

describe('a password on its way', () => {
  const [key, iv] = ['0123456789abcdef', 'fedcba9876543210'] as const

  it.each(['', 'sixteen-letters!', '密码 with & and +'])(
    'can be read by the server alone: %j',
    (password) => {
      plusStorageSetItem('PasswordKV', JSON.stringify({ key, iv }))
      const sealed = Buffer.from(decodeURIComponent(passwordEncrypted(password)), 'base64')
      const decipher = createDecipheriv('aes-128-cbc', key, iv).setAutoPadding(false)
      const text = Buffer.concat([decipher.update(sealed), decipher.final()]).toString()
      expect(text.replace(/\0+$/, '')).toBe(password)
      expect(sealed.length).toBe(Math.ceil(Buffer.byteLength(password) / 16) * 16)
    },
  )

  it('breaks no form before there is a key', () => {
    expect(passwordEncrypted('a&b=c')).toBe('a%26b%3Dc')
  })
})

it('logs out whoever has left his logout, also when the account can only be read later', async () => {
  vi.useFakeTimers()
  plusStorageSetItem('LoginState', 'true')
  const replies = [
    { code: NO_ANSWER, data: 'error' },
    { code: 300, data: null },
  ]
  sent.mockImplementation(async () => replies.shift()!)
  onOutlivedPage({ note: { login: loginNow(), change: { path: 'passport-logout.html', content: '' } } })
  await vi.advanceTimersByTimeAsync(1000)
  expect([getLoginState(), replies.length]).toEqual([true, 1])
  await vi.advanceTimersByTimeAsync(60_000)
  expect(getLoginState()).toBe(false)
  vi.useRealTimers()
})

describe('the automatic login', () => {
  const bodyOf = () => sent.mock.lastCall?.[1]?.body

  it('prefers the password of the last login to its login code', () => {
    plusStorageSetItem('Account', '10026001')
    plusStorageSetItem('LoginCode', 'code')
    VexaLoginAccount()
    expect(bodyOf()).toBe('account=10026001&password=code')
    plusStorageSetItem('Password', 'secret')
    VexaLoginAccount()
    expect(bodyOf()).toBe('account=10026001&password=secret')
  })

  it('sends nothing without a login to repeat', () => {
    const onFail = vi.fn()
    VexaLoginAccount(null, null, null, null, onFail)
    expect(onFail).toHaveBeenCalledWith(-1, null)
    expect(sent).not.toHaveBeenCalled()
  })

  it.each([
    ['nobody', () => {}, '1'],
    ['another login', () => LoginSucceedSaveData({ user: { account: '2' } }), '2'],
    ['a logout', () => logoutClearUserData(), undefined],
  ])('leaves the last word to whoever has logged in or out meanwhile: %s', async (_, meanwhile, account) => {
    plusStorageSetItem('Account', '1')
    plusStorageSetItem('LoginCode', 'code')
    VexaLoginAccount()
    meanwhile()
    answers[0]!({ user: { account: '1', cardid: '11**' } })
    await settled()
    expect(getAccountInfoData().account).toBe(account)
    expect(isAuthentication()).toBe(account === '1')
  })
})

it.each([
  ['10026001', 'code'],
  ['10026002', ''],
])('takes a lost login over with the login code of its own account alone: after %s', async (last, code) => {
  LoginSucceedSaveData({ user: { account: last }, login_code: 'code' })
  const resumed = resumeLogin('13800001001')
  answers[0]!({ user: { account: '10026001', tel: '13800001001' } })
  expect(await resumed).toBe(true)
  expect(plusStorageGetItem('LoginCode')).toBe(code)
})

it.each([
  ['login', LoginSucceedSaveData],
  ['synchronisation', onSyncUserDataSucceed],
])('keeps nothing of the last user after the %s of another one', (_, take) => {
  LoginSucceedSaveData({
    user: { account: '1', name: '林远翔', cardid: '11**' },
    house: { number: '011208' },
  })
  expect(isAuthentication()).toBe(true)
  take({ user: { account: '2', nickname: '晴空' } })
  expect(getAccountInfoData()).toEqual({ account: '2', nickname: '晴空' })
  expect(plusStorageGetItem('HouseData')).toBe('{}')
  expect(isAuthentication()).toBe(false)
})

it('has push messages sent to whoever is logged in', () => {
  runtime.windows.create('vexa_index', 'vexa_index', {})
  LoginSucceedSaveData({ user: { account: '1', tel: '13800001001' } })
  logoutClearUserData()
  const told = phone.fired.filter(({ event }) => event === 'SetJpushTagsWithAlias')
  expect(told.map(({ detail }) => detail)).toMatchObject([{ Tags: ['13800001001'] }, { Tags: [], Alias: '' }])
})

it('drops a user sync that arrives after the logout, and calls every waiting page otherwise', async () => {
  LoginSucceedSaveData({ user: { account: '1' } })
  const synced = [vi.fn(), vi.fn(), vi.fn()] as const
  synced.forEach((callback) => rerequestAccountData(callback))
  answers[0]!({ user: { account: '1', nickname: 'a' } })
  answers[1]!({ user: { account: '1', nickname: 'b' } })
  await settled()
  logoutClearUserData()
  answers[2]!({ user: { account: '1', nickname: 'c' } })
  await settled()
  expect(synced.map(({ mock }) => mock.calls.length)).toEqual([1, 1, 0])
  expect(plusStorageGetItem('UserData')).toBeNull()
})
