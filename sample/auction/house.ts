/**
 * The auction house. A lot is made when it is first asked for, and whenever it is asked for it first lives through
 * what has fallen due: rivals' bids and its close. So take lots from `lotOf`, `lotsOf` or `allLots` in every request.
 */
import type { AuctionGoodsStatus } from '../../src/auction/lots/auction_goods'
import type { TopicStatus } from '../../src/auction/lots/topic_info'
import { kept, keptForUser } from '../feature'
import { DAY, seeded, times } from '../kit'
import type { Sample } from '../sample'
import { people, type Seller } from '../world'
import { stepAt } from './prices'
import { lotKey, sessionOf, sessions, singleLots, type AuctionSession } from './sessions'
import { waresOf, type Wares } from './wares'

export interface Bid {
  price: number
  /** Unix seconds. */
  time: number
  /** Of a user; a rival has only the masked `name`. */
  account?: string
  name: string
  icon?: string
  onSite?: boolean
  proxy?: boolean
}

export interface Lot extends Wares {
  key: string
  /** Its place in its plan, from 0. */
  index: number
  plan: AuctionSession
  /** Its plan, unless it is sold on its own. */
  session?: AuctionSession
  seller: Seller
  start: number
  end: number
  /** The oldest first. */
  bids: Bid[]
  /** When rivals are still to bid, the next first. A test that wants none empties it. */
  rivalTimes: number[]
  closed: boolean
  views: number
}

/** What other parts of the association do when a bid has been taken (deposits, proxy bids) or a lot has closed. */
export const listeners = {
  bid: [] as ((sample: Sample, lot: Lot, bid: Bid, beaten?: Bid) => void)[],
  close: [] as ((sample: Sample, lot: Lot) => void)[],
}

/** `auction <lot's key>` and `subject <session's key>`, the latest last. */
export const followsOf = keptForUser(() => new Set<string>())
/** `<scene> <key>` */
export const remindersOf = keptForUser(() => new Set<string>())

/** A lot is made when it is first asked for. */
export const madeLots = kept(() => new Map<string, Lot>())
const watchedLots = kept(() => new Set<Lot>())

/** Closed lots that an endless session still lists. */
const LISTED_CLOSED = 6

export const leadingBid = (lot: Lot) => lot.bids.at(-1)
export const priceOf = (lot: Lot) => leadingBid(lot)?.price ?? lot.startPrice
/** The least that the next bid can be. */
export function nextPrice(lot: Lot) {
  const price = priceOf(lot)
  return Math.min(lot.bids.length ? price + stepAt(lot, price) : price, lot.fixedPrice ?? Infinity)
}

/** 3 unsold, 4 sold, 5 sold at its fixed price. */
export function statusOf(lot: Lot, now: number): AuctionGoodsStatus {
  if (!lot.closed) return lot.showOnly || now < lot.start ? 1 : 2
  return !lot.bids.length ? 3 : priceOf(lot) === lot.fixedPrice ? 5 : 4
}

function makeLot(plan: AuctionSession, index: number): Lot {
  const key = lotKey(plan, index)
  const chance = seeded(`${key} rivals`)
  const wares = waresOf(plan, index)
  const end = plan.firstEnd + index * plan.gap
  const start = plan.endless ? Math.max(plan.start, end - DAY) : plan.start
  const inHall = plan.endless && plan.kind !== 'network'
  // In a hall they bid while the lot is up, but too early to put off the next one.
  const [from, until] = inHall ? [end - plan.gap, end - plan.extension] : [end - 2 * plan.extension, end]
  const early = times(chance.whole(1, 4), () => chance.whole(start, Math.min(from, start + DAY / 2)))
  const middle = times(chance.whole(0, 4), () => chance.whole(start, from))
  const late = times(chance.whole(2, 4), () => chance.whole(from, until - 1))
  const isUnwanted = wares.showOnly || index % 7 === 6
  return {
    ...wares,
    key,
    index,
    plan,
    session: plan === singleLots ? undefined : plan,
    seller: plan.seller,
    start,
    end,
    bids: [],
    rivalTimes: isUnwanted ? [] : [...early, ...middle, ...late].sort((one, other) => one - other),
    closed: false,
    views: chance.whole(40, 900) + Math.round(3000 / (index + 1)),
  }
}

function lotAt(sample: Sample, plan: AuctionSession, index: number) {
  const key = lotKey(plan, index)
  const lots = madeLots(sample)
  if (!lots.has(key)) lots.set(key, makeLot(plan, index))
  return catchUp(sample, lots.get(key)!)
}

function catchUp(sample: Sample, lot: Lot) {
  const now = sample.clock.now()
  while (!lot.closed && lot.rivalTimes[0]! <= Math.min(now, lot.end)) {
    const time = lot.rivalTimes.shift()!
    // Rivals leave the fixed price to the users.
    if (nextPrice(lot) !== lot.fixedPrice) rivalBids(sample, lot, time)
  }
  if (now >= lot.end) close(sample, lot)
  return lot
}

function close(sample: Sample, lot: Lot) {
  if (lot.closed) return
  lot.closed = true
  for (const listener of listeners.close) listener(sample, lot)
}

/** What happens to a user's lot can't wait until somebody asks. */
function watchLot(sample: Sample, lot: Lot) {
  if (watchedLots(sample).has(lot)) return
  watchedLots(sample).add(lot)
  const look = () => {
    if (!catchUp(sample, lot).closed) sample.clock.at(Math.min(lot.rivalTimes[0] ?? Infinity, lot.end), look)
  }
  sample.clock.after(0, look)
}

/** Takes a bid that has been judged. A late one puts the end off; the fixed price ends the lot. */
export function addBid(sample: Sample, lot: Lot, bid: Bid) {
  const beaten = leadingBid(lot)
  const isBought = bid.price >= (lot.fixedPrice ?? Infinity)
  lot.bids.push(bid)
  if (isBought) lot.end = bid.time
  else putOff(sample, lot, bid.time + lot.plan.extension)
  for (const listener of listeners.bid) listener(sample, lot, bid, beaten)
  if (isBought) close(sample, lot)
  if (bid.account) watchLot(sample, lot)
}

/** In a hall the lots behind it wait their turn. */
function putOff(sample: Sample, lot: Lot, end: number) {
  if (end <= lot.end) return
  lot.end = end
  const { plan, index } = lot
  if (plan.endless && plan.kind !== 'network')
    putOff(sample, lotAt(sample, plan, index + 1), end + plan.gap / 2)
}

/** A stranger bids the next price. */
export function rivalBids(sample: Sample, lot: Lot, time = sample.clock.now()) {
  const chance = seeded(`${lot.key} ${lot.bids.length}`)
  const onSite = lot.plan.kind === 'on-site' && lot.end - time <= lot.plan.gap && chance.chance(0.5)
  const name = `1${chance.whole(30, 89)}****${chance.whole(1000, 9999)}`
  const icon = onSite || chance.chance(0.3) ? undefined : chance.pick(people).portrait
  addBid(sample, lot, { price: nextPrice(lot), time, name, icon, onSite })
}

/** Of the first lot that a session lists now. */
function firstIndex({ endless, firstEnd, gap }: AuctionSession, now: number) {
  return endless ? Math.max(0, Math.ceil((now - firstEnd) / gap) - LISTED_CLOSED) : 0
}

/** In the order in which they close. */
export function lotsOf(sample: Sample, session: AuctionSession): Lot[] {
  const { classifiedFrom, parent, count } = session
  const plan = classifiedFrom === undefined ? session : sessionOf(parent)!
  const first = classifiedFrom ?? firstIndex(session, sample.clock.now())
  return times(count, (index) => lotAt(sample, plan, first + index))
}

const plans = [...sessions.filter(({ classifiedFrom }) => classifiedFrom === undefined), singleLots]

/** Some 900, each once. */
export const allLots = (sample: Sample) => plans.flatMap((plan) => lotsOf(sample, plan))

/** Also one that its endless session lists no more. */
export function lotOf(sample: Sample, key = ''): Lot | undefined {
  const plan = plans.find((plan) => plan.key.slice(2) === key.slice(2, 5))
  const index = Number(key.slice(5)) - 1
  if (!plan || index < 0 || !Number.isInteger(index) || lotKey(plan, index) !== key) return
  return index < firstIndex(plan, sample.clock.now()) + plan.count ? lotAt(sample, plan, index) : undefined
}

/** The lots that a user has bid on. */
export const lotsBidOnBy = (sample: Sample, account: string) =>
  [...madeLots(sample).values()]
    .filter(({ bids }) => bids.some((bid) => bid.account === account))
    .map((lot) => catchUp(sample, lot))

/** The latest first; also those that an endless session has listed before. */
export const soldLots = (sample: Sample) =>
  [...new Set([...allLots(sample), ...madeLots(sample).values()])]
    .filter((lot) => catchUp(sample, lot).closed && lot.bids.length)
    .sort((one, other) => other.end - one.end)

/** The lot that closes next, which in a hall is the one that is up. */
export const currentLot = (sample: Sample, session: AuctionSession): Lot | undefined =>
  lotsOf(sample, session)
    .filter((lot) => statusOf(lot, sample.clock.now()) === 2)
    .sort((one, other) => one.end - other.end)[0]

/** When its last listed lot is to close. */
export const plannedEnd = (session: AuctionSession, now: number) =>
  session.firstEnd + (firstIndex(session, now) + session.count - 1) * session.gap

export function sessionStatus(sample: Sample, session: AuctionSession): TopicStatus {
  const now = sample.clock.now()
  const overdue = now - plannedEnd(session, now)
  if (now < session.start) return 2
  return overdue < 0 || (overdue < DAY && currentLot(sample, session)) ? 3 : 4
}
