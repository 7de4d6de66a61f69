/** Judges the users' bids, bids for their proxies, holds their deposits, and makes an order of every lot that they win. */
import { GetNeedDeposit } from '../../src/auction/lots/deposit'
import type { User } from '../account/users'
import { Failure, kept, keptForUser } from '../feature'
import { DAY } from '../kit'
import type { Sample } from '../sample'
import { balanceOf, book, centsOf } from '../wallet/ledger'
import { placeOrder, settle, type PayOrder } from '../wallet/order_book'
import { addBid, leadingBid, listeners, nextPrice, priceOf, statusOf, type Lot } from './house'
import { ladderOf, stepAt } from './prices'

export interface Win {
  lot: Lot
  /** In cents; it counts towards the price, and is lost with an order that stays unpaid. */
  deposit: number
  /** For the rest of the price. */
  order: PayOrder
}

/** The latest last. */
export const winsOf = keptForUser(() => [] as Win[])

/** A proxy that has been passed is gone, so only the leader can have one. */
const proxies = kept(() => new Map<Lot, { user: User; price: number }>())
const deposits = kept(() => new Map<Lot, { user: User; cents: number }>())

/** The highest price up to which the house bids for that account. */
export function proxyPriceOf(sample: Sample, lot: Lot, account?: string) {
  const proxy = proxies(sample).get(lot)
  return proxy && proxy.user.data.account === account ? proxy.price : undefined
}

const depositFor = (lot: Lot, price: number) => centsOf(GetNeedDeposit(price, lot.depositRow))
const leads = (lot: Lot, { data }: User) => leadingBid(lot)?.account === data.account

/** Who stands in the record of a user's bid. */
export const bidderOf = ({ data: { tel, account, icon } }: User) => ({
  name: `${tel}`.replace(/^(\d{3})\d{4}/, '$1****'),
  account,
  icon,
})

function bidAs(sample: Sample, lot: Lot, user: User, price: number, proxy: boolean, time: number) {
  addBid(sample, lot, { price, time, proxy, ...bidderOf(user) })
}

/** Ends the request with the code of the first rule that the bid breaks. Gives the price that counts. */
function judge(sample: Sample, user: User, lot: Lot, amount: unknown, isProxy: boolean) {
  const refuse = (isBroken: unknown, code: number) => {
    if (isBroken) throw new Failure(code, standingOf(lot, user))
  }
  const price = Math.min(Number(amount), lot.fixedPrice ?? Infinity)
  const held = deposits(sample).get(lot)
  const ladder = ladderOf(lot)
  refuse(user.data.ass_manager, 1117)
  refuse(user.data.account === lot.seller.owner, 1129)
  refuse(statusOf(lot, sample.clock.now()) === 1, 1121)
  refuse(lot.closed, 1122)
  refuse(!amount, 1108)
  refuse(!Number.isInteger(price), 1111)
  refuse(!isProxy && leads(lot, user), 1112)
  refuse(price <= (proxyPriceOf(sample, lot, user.data.account) ?? -Infinity), 1133)
  refuse(lot.bids.length ? price <= priceOf(lot) : price < lot.startPrice, isProxy ? 1132 : 1104)
  refuse(price < nextPrice(lot) || (ladder && price > lot.startPrice && !ladder.includes(price)), 1109)
  refuse(lot.stepType === 2 && (price - priceOf(lot)) % 100, 1110)
  refuse(depositFor(lot, price) > balanceOf(user) + (held?.user === user ? held.cents : 0), 359)
  return price
}

const standingOf = (lot: Lot, user: User) => ({
  current_price: priceOf(lot),
  add_price: stepAt(lot, priceOf(lot)),
  current_user: leadingBid(lot)?.name ?? '',
  self_top: leads(lot, user),
})

/** A user's bid or proxy bid. One that another's proxy answers at once is recorded, and still ends in a `Failure`. */
export function offer(sample: Sample, user: User, lot: Lot, amount: unknown, isProxy = false) {
  const price = judge(sample, user, lot, amount, isProxy)
  const now = sample.clock.now()
  const rival = leads(lot, user) ? undefined : proxies(sample).get(lot)

  if (rival && rival.price >= price) {
    bidAs(sample, lot, user, price, isProxy, now)
    const [tied, lower] = isProxy ? [1135, 1134] : [1136, 1138]
    throw new Failure(rival.price === price ? tied : lower, standingOf(lot, user))
  }
  if (rival && rival.price > priceOf(lot)) bidAs(sample, lot, rival.user, rival.price, true, now)
  if (isProxy) proxies(sample).set(lot, { user, price })
  if (!leads(lot, user))
    bidAs(sample, lot, user, isProxy ? Math.min(price, nextPrice(lot)) : price, isProxy, now)
}

/** Gives back what was held, and takes from the leader what the leading bid needs. */
function holdDeposit(sample: Sample, lot: Lot) {
  const { account, price } = leadingBid(lot)!
  const user = sample.findUser(account)
  const needed = depositFor(lot, price)
  const held = deposits(sample).get(lot)
  if (lot.closed || (held && held.user === user && held.cents === needed)) return
  if (held) book(sample, held.user, held.cents, `退还竞拍保证金：${lot.name}`)
  deposits(sample).delete(lot)
  if (!user) return
  const cents = Math.min(needed, balanceOf(user))
  book(sample, user, -cents, `竞拍保证金：${lot.name}`)
  deposits(sample).set(lot, { user, cents })
}

listeners.bid.push((sample, lot, { account, price, time }) => {
  const proxy = proxies(sample).get(lot)
  if (proxy && proxy.user.data.account !== account) {
    if (proxy.price < price) proxies(sample).delete(lot)
    else bidAs(sample, lot, proxy.user, Math.min(proxy.price, nextPrice(lot)), true, time)
  }
  holdDeposit(sample, lot)
})

listeners.close.push((sample, lot) => {
  proxies(sample).delete(lot)
  const held = deposits(sample).get(lot)
  if (!held) return
  const { user, cents: deposit } = held
  const order = placeOrder(sample, user, {
    key: `dd${lot.key}`,
    name: `拍卖成交付款：${lot.name}`,
    cents: centsOf(priceOf(lot)) - deposit,
    seconds: 3 * DAY,
  })
  winsOf(user).push({ lot, deposit, order })
  settle(sample, order)
})
