import { plusStorageGetItem, plusStorageSetItem } from './storage'

/** The user's account record. A flag counts as set for every value but false, 0, empty text and null. */
export interface UserData {
  account?: string
  encode_account?: string
  tel?: string
  nickname?: string
  icon?: string
  name?: string
  gender?: string
  /** Year, month and day joined by "-". */
  birthday?: string
  /** The identity number as displayed; its presence makes the user real-name authenticated. */
  cardid?: string
  origin_cardid?: string
  entry_no?: string
  level?: { level?: number; title?: string }
  integral?: number
  dcoin_amount?: number
  left_amount?: number
  freeze_amount?: number
  /** Membership applications that wait for an association manager. */
  member?: number
  culture?: Flag
  ass_manager?: Flag
  shack_manager?: Flag
  club_manager?: Flag
  bSeller?: Flag
  bPayemntPwd?: Flag
  bAuctionCommit?: Flag
  bSignin?: Flag
  signin_days?: number
  bVerifyCard?: Flag
  bRaceAppoint?: Flag
  address?: string
  mail?: string
  haveAssociation?: string
}
export type Flag = boolean | number | string | null

export interface HouseData {
  number?: string
  dovepos?: string
  longitude_degree?: string | number
  longitude_minute?: string | number
  longitude_second?: string | number
  latitude_degree?: string | number
  latitude_minute?: string | number
  latitude_second?: string | number
}
export type ExpressData = Record<string, unknown>
export interface OrderData {
  wait?: number
  payed?: number
  send?: number
}
export interface CouponsData {
  allow?: number
}
export interface TicketData {
  ticket?: number
  prize?: number
}
export interface CreditData {
  credit?: number
  repayment?: number
  count?: number
}

/** The cached user records under their storage keys. */
export interface UserRecords {
  UserData: UserData
  HouseData: HouseData
  ExpressData: ExpressData
  OrderData: OrderData
  CouponsData: CouponsData
  TicketData: TicketData
  CreditData: CreditData
}

export const userRecordKeys = [
  'UserData',
  'HouseData',
  'ExpressData',
  'OrderData',
  'CouponsData',
  'TicketData',
  'CreditData',
] as const satisfies (keyof UserRecords)[]

/** Only an absent key is no record. An empty one is stored as "[]" or "{}" by older versions and the server. */
function read<Key extends keyof UserRecords>(key: Key): UserRecords[Key] | null {
  const text = plusStorageGetItem(key)
  return text === null ? null : JSON.parse(text.length > 2 ? text : '{}')
}

function save<Key extends keyof UserRecords>(key: Key, changes?: UserRecords[Key] | null) {
  const merged: UserRecords[Key] = merge(read(key) ?? {}, changes ?? {})
  // The same one written again would pass for a new login in other tabs.
  if (key === 'UserData' && 'account' in merged && `${merged.account}` !== getAccountId())
    plusStorageSetItem('UserAccountId', `${merged.account}`)
  plusStorageSetItem(key, JSON.stringify(merged))
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Records merge member by member; any other new value takes the old one's place. */
export function merge<Target extends object>(target: Target, changes: object): Target {
  const result = { ...target } as Record<string, unknown>
  for (const [name, value] of Object.entries(changes)) {
    if (name === '__proto__') continue
    const old = Object.hasOwn(result, name) ? result[name] : undefined
    result[name] = isRecord(value) ? merge(isRecord(old) ? old : {}, value) : value
  }
  return result as Target
}

export const onSaveUserData = (record?: UserData | null) => save('UserData', record)
export const onSaveHouseData = (record?: HouseData | null) => save('HouseData', record)
export const onSaveExpressData = (record?: ExpressData | null) => save('ExpressData', record)
export const onSaveOrderData = (record?: OrderData | null) => save('OrderData', record)
export const onSaveCouponsData = (record?: CouponsData | null) => save('CouponsData', record)
export const onSaveTicketData = (record?: TicketData | null) => save('TicketData', record)
export const onSaveCreditData = (record?: CreditData | null) => save('CreditData', record)

export const changeAccountHeadImage = (icon: string) => onSaveUserData({ icon })
export const changeAccountNickname = (nickname: string) => onSaveUserData({ nickname })
export const accountRealNameAuthentication = (name: string, gender: string, cardid: string) =>
  onSaveUserData({ name, gender, cardid })
export const changeAccountAddress = (address: string) => onSaveUserData({ address })
export const changeAccountEmail = (mail: string) => onSaveUserData({ mail })
export const changeHouseData = (record: HouseData) => onSaveHouseData(record)

export const getAccountInfoData = (): UserData => read('UserData') ?? {}
export const getHouseData = () => read('HouseData')
export const getExpressData = () => read('ExpressData')
export const getOrderData = (): OrderData => read('OrderData') ?? {}
export const getAccountCouponsData = () => read('CouponsData')
export const getAccountTicketData = () => read('TicketData')
export const getAccountCreditData = () => read('CreditData')
export const getAccountId = () => plusStorageGetItem('UserAccountId') ?? 0
export const getMqttClientId = () => ''

export const getLoginState = () => plusStorageGetItem('LoginState') === 'true'
/** To the privacy policy. Until then the start logs nobody in, and nothing goes to the statistics. */
export const hasAgreed = () => plusStorageGetItem('PrivacyPolicy') === 'true'
/** Tells whether somebody has logged in or out since: an answer may come too late for the login that it belongs to. */
export const loginNow = () =>
  ['LoginState', 'UserAccountId', 'LoginTime'].map((key) => plusStorageGetItem(key)).join()
const userHas = (flag: keyof UserData) => getLoginState() && Boolean(getAccountInfoData()[flag])
export const isAssocManagerAccount = () => userHas('ass_manager')
export const isLoftManagerAccount = () => userHas('shack_manager')
export const isClubManagerAccount = () => userHas('club_manager')
export const isSellerAccount = () => userHas('bSeller')
export const isChangPayPassword = () => userHas('bPayemntPwd')

const amount = (member: 'left_amount' | 'freeze_amount') =>
  (getLoginState() ? Number(getAccountInfoData()[member] ?? 0) : 0).toFixed(2)
export const getWalletBalance = () => amount('left_amount')
export const getWalletFreezeBalance = () => amount('freeze_amount')
export const getPigeonCoinBalance = () => (getLoginState() && getAccountInfoData().dcoin_amount) || 0

export const getPersonalIntegral = () => getAccountInfoData().integral ?? 0
export const isSignin = () => Boolean(getAccountInfoData().bSignin)
/** The stored days don't count today. */
export const getSigninDay = () => Number(getAccountInfoData().signin_days ?? 0) + (isSignin() ? 1 : 0)
export const isAuctionCommit = () =>
  Boolean(getAccountInfoData().bAuctionCommit) || plusStorageGetItem('AuctionLetter') === '1'

/** The bits of an association's `AssocStatus`. */
export const isJoinAssociation = (status: number) => (status & 1) !== 0
export const isApplyAssociation = (status: number) => (status & 2) !== 0
export const isFollowAssociation = (status: number) => (status & 4) !== 0
