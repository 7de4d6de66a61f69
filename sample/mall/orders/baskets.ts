/** What is being ordered, and what it costs. All amounts are cents. */
import type { ExpressAddress } from '../../../src/account/addresses/address_book'
import { woxGetAddressText } from '../../../src/widgets/places/region_tables'
import { addressesOf } from '../../account/personal'
import type { User } from '../../account/users'
import type { Lot } from '../../auction/house'
import { Failure, type Form } from '../../feature'
import { found } from '../../kit'
import type { Sample } from '../../sample'
import { usableCouponsOf, type HeldCoupon } from '../../wallet/coupons'
import { centsOf } from '../../wallet/ledger'
import type { Seller } from '../../world'
import { couponCovers, GOODS_TYPES, priceNow, type Article } from '../catalogue'
import { expressPostage, premisesOf, transportsOf, type Transport } from '../terms'

/**
 * One row of an order. Price, name and transports are copied in when the row is made, so the
 * amounts that follow rest on the row and not on the ware's current price.
 */
export interface Line {
  key: string
  name: string
  icon?: string
  seller: Seller
  type: number
  /** 1 an article, 2 a lot. */
  saleType: 1 | 2
  /** Of one, as it was when the ordering began. */
  cents: number
  count: number
  postage: number
  transports: Transport[]
  transport?: Transport
  /** Once the buyer has chosen. */
  gifts?: { article: Article; count: number }[]
  /** The seller couldn't send it. */
  isLacking?: boolean
  /** Of an order that holds stock. */
  article?: Article
  /**
   * lotLine leaves this out. A purchase at the fixed price adds it, and placing the order then
   * buys the lot.
   */
  lot?: Lot
}

export interface Basket {
  user: User
  lines: Line[]
  address?: ExpressAddress
  /** By seller key, "0" for the platform; the key "0" is no coupon. */
  coupons: Record<string, string>
  remarks: string
  /** What a bidder's deposit has covered. */
  deposit: number
}

export const PLATFORM = '0'
const PICKED_UP = 4
/** Nothing goes there at the seller's rate. */
const REMOTE = /^(新疆|西藏)/

/**
 * An empty list gives 0.
 */
export const sum = <Item>(items: Item[], amount: (item: Item) => number) =>
  items.reduce((all, item) => all + amount(item), 0)

export function articleLine(sample: Sample, article: Article, count: number): Line {
  const { key, name, pictures, seller, type, postage } = article
  const cents = centsOf(priceNow(sample, article))
  return {
    key,
    name,
    icon: pictures[0],
    seller,
    type,
    saleType: 1,
    cents,
    count,
    postage,
    transports: transportsOf(article),
    article,
  }
}

/**
 * The price is handed in by the caller, in yuan. A bird can travel in three ways and has postage
 * 3; any other lot has no transports and postage 2, for which postageOf charges nothing. The
 * transport prices stay in yuan until postageOf converts them.
 */
export function lotLine(lot: Lot, price: number): Line {
  const { key, name, pictures, seller, bird } = lot
  const transports = [
    { type: 1, price: 60 },
    { type: 3, price: 180 },
    { type: PICKED_UP, price: 0, ...premisesOf(seller) },
  ]
  const terms = bird
    ? { type: GOODS_TYPES.pigeon, postage: 3, transports }
    : { type: 1, postage: 2, transports: [] }
  return { key, name, icon: pictures[0], seller, saleType: 2, cents: centsOf(price), count: 1, ...terms }
}

export function basketOf(user: User, lines: Line[], deposit = 0): Basket {
  // The mark goes through Number because it may be text, and the text "0" would otherwise count as
  // true.
  const address = addressesOf(user).find(({ is_default }) => Number(is_default))
  // The address is copied, so a later change of its fields in the address book doesn't reach an
  // order under way.
  return { user, lines, address: address && { ...address }, coupons: {}, remarks: '', deposit }
}

/** A copy with the form's choices; what the form leaves out stays. */
export function withChoices(basket: Basket, form: Form): Basket {
  // An address id that isn't the user's own ends the request with 388. Since all changes go into
  // copies, a refusal here leaves the basket passed in as it was.
  const chosen =
    form.address &&
    found(
      addressesOf(basket.user).find(({ id }) => `${id}` === form.address),
      388,
    )
  const lines = basket.lines.map((line) => {
    // With no choice for this line the number is NaN, which counts as false below, and the line
    // keeps its earlier transport. A type that the line doesn't offer ends the request with 403.
    const type = Number(form.transport?.[line.key])
    return {
      ...line,
      transport: type
        ? found(
            line.transports.find((one) => one.type === type),
            403,
          )
        : line.transport,
    }
  })
  // Merged by seller key, so a choice for one seller keeps the choices made for the others.
  const coupons = { ...basket.coupons, ...form.coupon }
  return {
    ...basket,
    lines,
    coupons,
    address: chosen ? { ...chosen } : basket.address,
    remarks: form.remarks ?? basket.remarks,
  }
}

/**
 * A line whose transport hasn't been chosen yet counts as sent.
 */
export const isSent = ({ postage, transport }: Line) => postage !== 5 && transport?.type !== PICKED_UP

export const isUndeliverable = ({ address }: Basket, line: Line) =>
  line.postage === 3 && isSent(line) && REMOTE.test(woxGetAddressText(null, address?.state))

/**
 * Only postage 3 is charged to the buyer. A chosen transport costs its price once, whatever the
 * count, so a bird sent at 180 adds 180 yuan; without transports the express rate is worked out
 * from the count.
 */
export function postageOf({ postage, transports, transport, count }: Line) {
  if (postage !== 3) return 0
  return centsOf(transports.length ? transport?.price : expressPostage(count))
}

/** Ends the request unless every line can reach the buyer. */
export function checkShipping(basket: Basket) {
  const { lines, address } = basket
  // Transports are checked first because the next two tests depend on them: a line that is picked
  // up needs no address and can't be undeliverable.
  if (lines.some(({ transports, transport }) => transports.length && !transport)) throw new Failure(403)
  if (lines.some(isSent) && !address) throw new Failure(388)
  if (lines.some((line) => isUndeliverable(basket, line))) throw new Failure(407)
}

export interface Discount {
  usable: HeldCoupon[]
  held?: HeldCoupon
  cents: number
}

export interface Bill {
  groups: { seller: Seller; lines: Line[]; postage: number; discount: Discount; cents: number }[]
  discount: Discount
  cents: number
}

const amountOf = (lines: Line[]) => sum(lines, ({ cents, count }) => cents * count)

/** Where the buyer hasn't chosen, the best coupon holds. None covers postage or what is already paid. */
export function billOf(sample: Sample, basket: Basket, coupons = usableCouponsOf(sample, basket.user)): Bill {
  // Finds the coupons of one seller, or of the platform, that fit these lines. The last argument
  // is what is still to be paid for goods, which a coupon may not exceed.
  function discountOf(category: string, lines: Line[], most: number): Discount {
    // A user may hold the same offer several times; only the first is kept, so it is listed once.
    const usable = coupons
      .filter(
        ({ offer }, index) =>
          coupons.findIndex((other) => other.offer.unique_key === offer.unique_key) === index,
      )
      .filter(({ offer }) => {
        const covered = amountOf(lines.filter((line) => couponCovers(offer, line, line.saleType)))
        // The limit is compared with the full price of the covered lines, but the amount must also
        // fit into what is still open. A coupon of 50 from 200 fails on 250 yuan of goods when a
        // deposit leaves only 40 to pay.
        const isReached =
          covered >= centsOf(offer.use_limit) && Math.min(covered, most) >= centsOf(offer.amount)
        return (offer.seller_key ?? PLATFORM) === category && isReached
      })
      .sort((one, other) => other.offer.amount - one.offer.amount)
    const key = basket.coupons[category]
    // The key "0" is text and so counts as true, but it matches no offer, which gives no coupon. A
    // chosen coupon that is no longer usable also gives none; the largest one steps in only where
    // nothing was chosen.
    const held = key ? usable.find(({ offer }) => offer.unique_key === key) : usable[0]
    return { usable, held, cents: centsOf(held?.offer.amount) }
  }

  const groups = [...new Set(basket.lines.map(({ seller }) => seller))].map((seller) => {
    const lines = basket.lines.filter((line) => line.seller === seller)
    // The deposit comes off before the coupons are tried, so no coupon pays for what it has
    // already covered.
    const open = amountOf(lines) - basket.deposit
    const discount = discountOf(seller.key, lines, open)
    const postage = sum(lines, postageOf)
    return { seller, lines, postage, discount, cents: open - discount.cents + postage }
  })
  // The platform's coupon comes after the sellers' own and is capped by the goods alone. With
  // goods of 300, a seller's coupon of 50 and postage of 12, the group costs 262 but the cap is
  // 250.
  const discount = discountOf(
    PLATFORM,
    basket.lines,
    sum(groups, ({ cents, postage }) => cents - postage),
  )
  return { groups, discount, cents: sum(groups, ({ cents }) => cents) - discount.cents }
}

/**
 * The platform's discount stands first, then the sellers' in the order of the groups.
 */
export const discountsOf = ({ groups, discount }: Bill) => [
  discount,
  ...groups.map((group) => group.discount),
]
/**
 * A discount without a coupon adds an empty list, which flatMap drops, so the result holds real
 * coupons only.
 */
export const couponsUsedBy = (bill: Bill) => discountsOf(bill).flatMap(({ held }) => held ?? [])
