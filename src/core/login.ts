import { GetFromData } from './from_data'
import { runtime, type Events } from '@/runtime'
import { passwordEncrypted } from './password'
import { HttpAjaxRequest } from './http_handlers'
import { logoutClearUserData } from './logout'
import { conclude, type FailHandler, type NetworkFailure } from './exchange'
import * as Code from './result_codes'
import { get, hasForm, reportFailure, type Failure, type RequestOptions } from './server'
import { DEBUG, HTTP_BASE_URL, VEXA_INDEX_VIEW } from './settings'
import { STATISTICS_LOGIN_COUNT, VexaStatisticsMsg } from './statistics'
import { plusStorageGetItem, plusStorageRemoveItem, plusStorageSetItem } from './storage'
import {
  getAccountInfoData,
  getLoginState,
  loginNow,
  onSaveCouponsData,
  onSaveCreditData,
  onSaveExpressData,
  onSaveHouseData,
  onSaveOrderData,
  onSaveTicketData,
  onSaveUserData,
  userRecordKeys,
  type CouponsData,
  type CreditData,
  type ExpressData,
  type HouseData,
  type OrderData,
  type TicketData,
  type UserData,
} from './user_records'
import { getCommonShowMode, VexaOpenWindow } from './windows'

interface RecordsAnswer {
  user: UserData
  house?: HouseData
  express?: ExpressData
  order?: OrderData
  coupon?: CouponsData
  credit?: CreditData
}

/** The data of a successful login. */
export interface LoginAnswer extends RecordsAnswer {
  ticket?: TicketData
  /** Stands for the password in later automatic logins. */
  login_code?: string | number
  level_control?: string | number
  /** An automatic repayment of the credit limit. */
  credit_tip?: { repayment: number; lack: number }
}

export interface UserSyncAnswer extends RecordsAnswer {
  activity?: TicketData
}

/**
 * Logs in by password or SMS code; without an account, with what the last login left on the phone.
 */
export function VexaLoginAccount(
  account?: string | null,
  password?: string | null,
  onSuccess?: ((answer: LoginAnswer) => void) | null,
  onNetworkFail?: ((kind: NetworkFailure | 'unusable') => void) | null,
  onFail?: FailHandler | null,
  bShowWaiting = false,
  captcha?: string,
) {
  // Of an automatic one: whoever logs in or out meanwhile has the last word.
  const login = account ? '' : loginNow()
  const stored = plusStorageGetItem('Password') ? 'Password' : 'LoginCode'
  if (!account) {
    account = plusStorageGetItem('Account')
    password = plusStorageGetItem(stored)
    if (!password && !captcha) return onFail?.(-1, null)
  }
  const proof =
    password != null
      ? `password=${passwordEncrypted(password)}`
      : captcha && `captcha=${encodeURIComponent(captcha)}`
  if (!account || !proof) return
  HttpAjaxRequest<LoginAnswer>(
    'POST',
    HTTP_BASE_URL + 'passport-login.html',
    `account=${encodeURIComponent(account)}&${proof}`,
    (answer) => {
      if (login && login !== loginNow()) return
      if (!hasForm<LoginAnswer>(answer, ['user'])) return onNetworkFail?.('unusable')
      LoginSucceedSaveData(answer)
      onSuccess?.(answer)
    },
    onNetworkFail,
    (code, data) => {
      // Sent at every start, a wrong one would lock the account.
      if (code === Code.wrongPassword && login === loginNow()) plusStorageRemoveItem(stored)
      return onFail?.(code, data)
    },
    { waiting_show: bShowWaiting, logsIn: !login },
  )
}

export function LoginSucceedSaveData(answer: LoginAnswer) {
  const { user } = answer
  plusStorageSetItem('LoginTime', `${Date.now()}`)
  plusStorageSetItem('UserAccountId', `${user.account}`)
  plusStorageSetItem('LoginCode', `${answer.login_code ?? ''}`)
  plusStorageSetItem('VipLevelControl', `${answer.level_control ?? 0}`)
  plusStorageSetItem('LoginState', 'true')
  saveRecords(answer, answer.ticket)
  VexaStatisticsMsg(STATISTICS_LOGIN_COUNT)
  if (user.tel && user.account) {
    runtime.windows.find(VEXA_INDEX_VIEW)?.fire('SetJpushTagsWithAlias', {
      Tags: [user.tel],
      Alias: (DEBUG ? 'd_' : '') + user.account,
    })
  }
  if (answer.credit_tip) {
    const mode = getCommonShowMode({ TipsData: answer.credit_tip, FromData: GetFromData('credit_limit') })
    mode.styles.background = 'transparent'
    mode.show.aniShow = 'zoom-fade-out'
    VexaOpenWindow('credit_limit/credit_limit_auto_repay_tip', undefined, mode)
  }
  const windows = runtime.windows
  setTimeout(
    () => windows.all().forEach((window) => window.fire('UpdateLoginState', { LoginState: true })),
    50,
  )
}

/**
 * After a lost answer the server may hold the login already: then it is taken over, with the login code that the phone
 * has of this account. Gives nothing when that can't be told.
 */
export async function resumeLogin(name: string, options?: RequestOptions) {
  const reply = await get<UserSyncAnswer>('user-sync.html', {
    ...options,
    expect: ['user'],
    codes: { [Code.loginNeeded]: () => {} },
  })
  if (!reply.ok) return reply.kind === 'refused' ? false : undefined
  const { activity: ticket, ...records } = reply.data
  const { account, tel } = records.user
  if (![account, tel].some((known) => `${known}` === name)) return false
  LoginSucceedSaveData({
    ...records,
    ticket,
    login_code: (account === getAccountInfoData().account && plusStorageGetItem('LoginCode')) || undefined,
    level_control: plusStorageGetItem('VipLevelControl') ?? 0,
  })
  return true
}

function saveRecords(answer: RecordsAnswer, ticket?: TicketData) {
  const account = answer.user?.account
  // Nothing of another user may be merged into this one's records.
  if (account && account !== getAccountInfoData().account) userRecordKeys.forEach(plusStorageRemoveItem)
  onSaveUserData(answer.user)
  onSaveHouseData(answer.house)
  onSaveExpressData(answer.express)
  onSaveOrderData(answer.order)
  onSaveCouponsData(answer.coupon)
  onSaveTicketData(ticket)
  onSaveCreditData(answer.credit)
}

/** Brings the cached user records up to date with the server. Without `onFailed` the user reads a refusal only. */
export async function rerequestAccountData(
  onSynced?: () => void,
  onFailed: (failure: Failure) => unknown = reportRefusal,
) {
  if (!getLoginState()) return
  const before = loginNow()
  const reply = await get<UserSyncAnswer>('user-sync.html', {
    expect: 'record',
    waiting: false,
    reportsLater: true,
    readsAccount: true,
  })
  if (!reply.ok) return onFailed(reply)
  if (loginNow() !== before) return
  onSyncUserDataSucceed(reply.data)
  onSynced?.()
}

let readSoon: ReturnType<typeof setTimeout> | undefined

/** The app's first window does what a page that has closed would have done: the user may have another account, or have logged out. */
export function onOutlivedPage({ answered, note }: Events['OutlivedPage']) {
  if (!conclude(note, answered, false)?.code) readAccountIn(300)
}

function readAccountIn(ms: number) {
  clearTimeout(readSoon)
  readSoon = setTimeout(() => {
    const before = loginNow()
    void rerequestAccountData(undefined, ({ kind, code }) => {
      if (kind === 'lost') readAccountIn(60_000)
      else if (code === Code.loginNeeded && loginNow() === before) logoutClearUserData()
    })
  }, ms)
}

function reportRefusal(failure: Failure) {
  if (failure.kind === 'refused') reportFailure(failure)
}

export const onSyncUserDataSucceed = (answer: UserSyncAnswer) => saveRecords(answer, answer.activity)
