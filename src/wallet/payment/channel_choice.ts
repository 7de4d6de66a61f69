/*
 * Turns the server's channel info for an order into the rows to show, a first choice and the
 * selection to pay with. payableHere first adapts the info to a device without payment apps; the
 * row helpers then drop unknown ways at each reading. firstChoice or sameChoice gives the Choice,
 * deductionsOf splits the sum due by it, and selectionOf builds the result from that split.
 * Nothing is kept between calls, and the info passed in isn't changed.
 */
import { addMoney, subtractMoney, toCents } from '@/core/money'
import { runtime } from '@/runtime'
import {
  bankApps,
  ChannelType,
  PaymentChannelId,
  type ChannelSelection,
  type OrderChannelInfo,
  type PaymentChannelItem,
} from './payment_records'

/** What the user has chosen on the channel sheet. */
export interface Choice {
  coins: boolean
  balance: boolean
  row?: PaymentChannelItem
}

/** A newer server may list ways to pay that this version can't name, or would refuse once the balance has paid its part. */
function isKnown({ type, channel }: PaymentChannelItem) {
  const { coins, balance, newCard, bankApp, ...others } = ChannelType
  const way = Number(type)
  // These three pass whatever their channel is; the types left in `others` also need a channel
  // listed in PaymentChannelId.
  if ([coins, balance, newCard].includes(way)) return true
  if (way === bankApp) return Number(channel) in bankApps
  return (
    Object.values(others).includes(way) && Object.values<number>(PaymentChannelId).includes(Number(channel))
  )
}

const rowsOf = ({ list }: OrderChannelInfo) => (list ?? []).filter(isKnown)
const ofType = (info: OrderChannelInfo, test: (type: number) => boolean) =>
  rowsOf(info).filter(({ type }) => test(Number(type)))
const has = (info: OrderChannelInfo, type: number) => ofType(info, (other) => other === type).length > 0

/** Without payment apps the account pays, or a bank card, which comes first where the balance is too low. */
export function payableHere(info: OrderChannelInfo): OrderChannelInfo {
  if (runtime.payment) return info
  const { coins, balance, account, boundCard, newCard } = ChannelType
  const rows = [...rowsOf(info)]
  // What may take a part from the balance may take it all.
  if (has(info, balance) && !has(info, account))
    rows.push({ type: account, channel: PaymentChannelId.account })
  // With nothing ticked, the whole sum due is compared with what is held: 50 against 80 puts the
  // bound cards before the account.
  const { isBalanceEnough } = deductionsOf(info, { coins: false, balance: false })
  const ways = isBalanceEnough ? [account, boundCard] : [boundCard, account]
  // This sets the order and also drops each type not named here, such as WeChat, Alipay and the
  // bank apps.
  const list = [coins, balance, ...ways, newCard].flatMap((way) =>
    ofType({ list: rows }, (type) => type === way),
  )
  // Were `alipayd` kept, firstRows would show only its favoured channels from this new list.
  return { ...info, alipayd: false, list }
}

export const normalChannelList = (info: OrderChannelInfo) =>
  ofType(info, (type) => ![ChannelType.coins, ChannelType.balance, ChannelType.bankApp].includes(type))
export const appChannelList = (info: OrderChannelInfo) => ofType(info, (type) => type === ChannelType.bankApp)

export const costsMoney = (info: OrderChannelInfo) => toCents(info.pay_amount) > 0
/**
 * A surplus above 0 wins: 75 left of 80 gives 75. A missing or zero surplus falls back to the full
 * price.
 */
export const amountDue = (info: OrderChannelInfo) =>
  (toCents(info.surplus_amount) > 0 ? info.surplus_amount : info.pay_amount) ?? 0

/** Coins are used at most once for an order. */
export const isUseDcoin = (info: OrderChannelInfo) =>
  has(info, ChannelType.coins) &&
  Number(info.dcoin_amount) > 0 &&
  toCents(info.dcoin_discount) <= 0 &&
  costsMoney(info)
export const isUseBalance = (info: OrderChannelInfo) => has(info, ChannelType.balance) && costsMoney(info)

export function firstChoice(info: OrderChannelInfo): Choice {
  const rows = normalChannelList(info)
  // The row stays undefined if there are normal rows but none has a channel; a bank app is taken
  // only when there are no normal rows.
  const row = rows.length ? rows.find(({ channel }) => Number(channel)) : appChannelList(info)[0]
  return { coins: false, balance: has(info, ChannelType.balance), row }
}

/** The same choice from a newer answer for the order. */
export function sameChoice(info: OrderChannelInfo, { coins, balance, row }: Choice): Choice {
  // A newer answer brings new objects, so rows are matched by their fields; `token_no` tells apart
  // bound cards of the same type and channel.
  const isSame = ({ type, channel, extra }: PaymentChannelItem) =>
    type === row?.type && channel === row.channel && extra?.token_no === row.extra?.token_no
  return {
    coins: coins && isUseDcoin(info),
    balance: balance && isUseBalance(info),
    row: rowsOf(info).find(isSame) ?? firstChoice(info).row,
  }
}

/** The card that the user has bound since an older answer, to pay with. */
export const boundSince = (before: OrderChannelInfo, info: OrderChannelInfo) =>
  ofType(info, (type) => type === ChannelType.boundCard).find(
    ({ extra }) => !rowsOf(before).some((row) => row.extra?.token_no === extra?.token_no),
  )

/**
 * Coins come off first, then the balance, and neither takes the remainder below 0. For 80 due, 3.5
 * in coins and 50 held, 76.5 is needed, the balance gives 50 and `rest` is 26.5. `isBalanceEnough`
 * ignores whether the balance is ticked, since the account can also be chosen as a row.
 */
export function deductionsOf(info: OrderChannelInfo, choice: Choice) {
  const coins = choice.coins ? addMoney(info.dcoin_can_discount) : 0
  const needed = Math.max(0, subtractMoney(amountDue(info), coins))
  const held = Math.max(0, addMoney(info.left_amount))
  const balance = choice.balance ? Math.min(needed, held) : 0
  return { coins, balance, rest: subtractMoney(needed, balance), isBalanceEnough: held >= needed }
}

/** The rows that show before "选择其他支付方式" is tapped. */
export function firstRows(info: OrderChannelInfo) {
  const rows = normalChannelList(info)
  const { alipay, alipayAddress, account } = PaymentChannelId
  const favoured: number[] = [alipay, alipayAddress, account]
  return info.alipayd ? rows.filter(({ channel }) => favoured.includes(Number(channel))) : rows.slice(0, 4)
}

export const hasMoreRows = (info: OrderChannelInfo) =>
  costsMoney(info) &&
  (Boolean(info.alipayd) || normalChannelList(info).length > 4 || appChannelList(info).length > 0)

/**
 * Gives a selection, or a text with the reason why there is none, which callers must tell apart.
 * With the account as channel `surplusPayAmount` is 0, as no outside channel has to pay the rest.
 */
export function selectionOf(
  orderKey: string,
  info: OrderChannelInfo,
  choice: Choice,
): ChannelSelection | 'no channel' | 'too little' {
  const { coins, balance, rest, isBalanceEnough } = deductionsOf(info, choice)
  const { account } = PaymentChannelId
  // A free order goes through the account, and so does one that coins and balance cover without a
  // chosen channel; -1 marks money left over with no channel to pay it.
  const nChannelId = costsMoney(info) ? Number(choice.row?.channel ?? (rest > 0 ? -1 : account)) : account
  if (nChannelId < 0) return 'no channel'
  if (nChannelId === account && !isBalanceEnough) return 'too little'
  return {
    orderKey,
    totalPayAmount: addMoney(info.pay_amount),
    duePayAmount: addMoney(amountDue(info)),
    bSelectDcoin: coins > 0,
    dcoinPayAmount: coins,
    bSelectBalance: balance > 0,
    balancePayAmount: balance,
    surplusPayAmount: nChannelId === account ? 0 : rest,
    nChannelId,
    channelPayExtend: choice.row?.extend,
    token_no: choice.row?.extra?.token_no ?? '',
  }
}
