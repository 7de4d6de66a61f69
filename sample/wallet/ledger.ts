import { FROZEN_BY_DISPUTE } from '../../src/wallet/deposit/deposit'
import type { User } from '../account/users'
import { Failure, keptForUser } from '../feature'
import { DAY, enterPast, times } from '../kit'
import type { Sample } from '../sample'
import { daysFromNow } from '../world'

/** One movement, in whole cents or whole coins; negative for an expense. */
export interface Entry {
  name: string
  amount: number
  /** What is held after it. */
  left: number
  time: number
  out_trade_no: string
}

export interface Frozen {
  name: string
  cents: number
  until: number
  out_trade_no: string
}

export const centsOf = (yuan: unknown) => Math.round(Number(yuan ?? 0) * 100)
export const yuanOf = (cents: number) => cents / 100
export const yuanText = (cents: number) => (cents / 100).toFixed(2)

const heldIn = (entries: Entry[]) => entries.at(-1)?.left ?? 0

/** A past that ends at the amount with which the user was made; the oldest entry is first. */
function history(held: number, count: number, income: string, expense: string, step: number): Entry[] {
  if (!held) return []
  const later = times(count, (index) =>
    index % 3 === 2
      ? { name: income, amount: step * 10 }
      : { name: expense, amount: -step * (3 + ((index * 7) % 9)) },
  )
  const first = { name: income, amount: held - later.reduce((sum, { amount }) => sum + amount, 0) }
  let left = 0
  return [first, ...later].map((entry, index) => ({
    ...entry,
    left: (left += entry.amount),
    time: daysFromNow((index - count - 1) * 11.37),
    out_trade_no: `${2609000000000 + held + index * 731}`,
  }))
}

/** All the money and coins of a user. Balances and records follow from it; only the functions below change it. */
export const ledgerOf = keptForUser(({ data }) => {
  const frozen = (name: string, cents: number, until: number): Frozen => ({
    name,
    cents,
    until,
    out_trade_no: `${2612000000000 + cents}`,
  })
  const sales = [
    frozen('出售赛鸽专用玉米 25kg', 128000, daysFromNow(0.6)),
    frozen('出售铝合金放飞笼', 56000, FROZEN_BY_DISPUTE),
  ]
  const other = data.freeze_amount ? [frozen('交易款项', centsOf(data.freeze_amount), FROZEN_BY_DISPUTE)] : []
  return {
    deposit: history(centsOf(data.left_amount), 8, '交纳保证金', '退还保证金', 1250),
    coins: history(data.dcoin_amount ?? 0, 8, '鸽币充值', '订单抵扣', 50),
    frozen: data.bSeller ? [...sales, ...other] : other,
  }
})

/** In cents. */
export const balanceOf = (user: User) => heldIn(ledgerOf(user).deposit)
export const coinsOf = (user: User) => heldIn(ledgerOf(user).coins)

function enter(entries: Entry[], entry: Omit<Entry, 'left'>, tooLittle: number) {
  if (!Number.isInteger(entry.amount)) throw new Error(`${entry.amount} is no whole amount`)
  const left = heldIn(entries) + entry.amount
  if (left < 0) throw new Failure(tooLittle)
  if (entry.amount) entries.push({ ...entry, left })
}

/** Pays into the deposit, or out of it with a negative amount; ends the request with 359 when there is too little. */
export function book(sample: Sample, user: User, cents: number, name: string, out_trade_no = '') {
  enter(ledgerOf(user).deposit, { name, amount: cents, time: sample.clock.now(), out_trade_no }, 359)
}

/** Enters what was paid before the start; the balance stays. */
export function bookPast(user: User, time: number, cents: number, name: string, out_trade_no = '') {
  enterPast(ledgerOf(user).deposit, { name, amount: cents, left: 0, time, out_trade_no })
}

export function bookCoins(sample: Sample, user: User, coins: number, name: string, out_trade_no = '') {
  enter(ledgerOf(user).coins, { name, amount: coins, time: sample.clock.now(), out_trade_no }, 408)
}

/** A seller's proceeds, which become usable after a day. */
export function holdProceeds(
  sample: Sample,
  seller: User,
  cents: number,
  name: string,
  out_trade_no: string,
) {
  ledgerOf(seller).frozen.unshift({ name, cents, out_trade_no, until: sample.clock.now() + DAY })
}

/** What is still frozen; what has fallen due goes into the deposit. */
export function frozenOf(sample: Sample, user: User) {
  const ledger = ledgerOf(user)
  const isDue = ({ until }: Frozen) => until <= sample.clock.now()
  for (const { cents, name, out_trade_no } of ledger.frozen.filter(isDue))
    book(sample, user, cents, name, out_trade_no)
  return (ledger.frozen = ledger.frozen.filter((held) => !isDue(held)))
}
