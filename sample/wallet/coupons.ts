import type { Coupon } from '../../src/wallet/coupons/coupons_common_data'
import type { User } from '../account/users'
import { Failure, kept, keptForUser, type Feature } from '../feature'
import { found, times } from '../kit'
import type { Sample } from '../sample'
import { daysFromNow, people, sellers } from '../world'
import { centsOf } from './ledger'
import { placeOrder } from './order_book'

/** A coupon as it is issued. */
export interface CouponOffer extends Coupon {
  amount: number
  use_limit: number
  purchase_amount: number
  start_time: number
  end_time: number
  surplus: number
  /** For each user. */
  limit: number
}

/** A user's own copy; `usedBy` is the key of the order that has spent it. */
export interface HeldCoupon {
  record_key: string
  offer: CouponOffer
  usedBy?: string
  /** It still counts against the offer's limit. */
  isDeleted?: boolean
}

const MOST_USABLE = 50

/** One for all goods of the platform, unless `terms` say otherwise. */
export const couponOffer = (
  unique_key: string,
  amount: number,
  use_limit: number,
  terms: Partial<CouponOffer> = {},
): CouponOffer => ({
  unique_key,
  amount,
  use_limit,
  platform: 1,
  product_sale_type: 0,
  product_type: 0,
  purchase_amount: 0,
  start_time: daysFromNow(-1),
  end_time: daysFromNow(30),
  surplus: 200,
  limit: 1,
  ...terms,
})

/** What every user has had since the registration. */
export const giftCoupons = [
  couponOffer('giftcorn', 20, 100, { product_type: 2 }),
  couponOffer('giftshop', 5.5, 0),
  couponOffer('giftdna', 30, 0, { product_sale_type: 3, product_type: 32 }),
]

/** For points. */
export const pointsCoupons = [
  couponOffer('points5', 5, 50, { limit: 99 }),
  couponOffer('points25', 25, 150, { product_type: 2, limit: 99 }),
]

/** For a redemption code. */
export const codeCoupon = couponOffer('code18', 18, 88, { limit: 3 })

/** On offer in no list. */
export const unlistedCoupons = [...giftCoupons, ...pointsCoupons, codeCoupon]

/** Has 120 expired coupons. */
export const couponHoarder = people[2]!

/** What can be claimed or bought: the platform's, and a free and a priced one of every shop. */
export const couponsOf = kept((): CouponOffer[] => [
  couponOffer('all10', 10, 99),
  couponOffer('all50', 50, 300, { purchase_amount: 9.9 }),
  couponOffer('health15', 15, 120, { product_sale_type: 1, product_type: 3, limit: 2 }),
  couponOffer('auction200', 200, 3000, { product_sale_type: 2, product_type: 7, end_time: daysFromNow(2) }),
  couponOffer('dna20', 20, 200, { product_sale_type: 3, product_type: 30 }),
  couponOffer('tools30', 30, 199, { range: 1, name: '鸽具换新专享', product_type: 4, surplus: 0 }),
  ...sellers.flatMap(({ key, name }) => {
    const shop = { platform: 3, seller_key: key, entity_name: name }
    return [
      couponOffer(`${key}free`, 8, 88, shop),
      couponOffer(`${key}paid`, 40, 260, { ...shop, purchase_amount: 5 }),
    ]
  }),
])

const expiredCoupon = (index: number) =>
  couponOffer(`past${index}`, 5 + (index % 6) * 5, 50 + (index % 6) * 50, {
    product_type: index % 5,
    start_time: daysFromNow(-33 - index * 3),
    end_time: daysFromNow(-3 - index * 3),
  })

export const heldCouponsOf = keptForUser(({ data }): HeldCoupon[] =>
  [...giftCoupons, ...times(data.account === couponHoarder.account ? 120 : 0, expiredCoupon)].map(
    (offer) => ({ record_key: `own${offer.unique_key}`, offer }),
  ),
)

export const couponStateOf = (sample: Sample, { isDeleted, usedBy, offer }: HeldCoupon) =>
  isDeleted ? 'deleted' : usedBy ? 'used' : offer.end_time < sample.clock.now() ? 'invalid' : 'allow'

export const usableCouponsOf = (sample: Sample, user: User) =>
  heldCouponsOf(user).filter((held) => couponStateOf(sample, held) === 'allow')

const hasAll = (user: User, offer: CouponOffer) =>
  heldCouponsOf(user).filter((held) => held.offer === offer).length >= offer.limit

/** As the app gets an offer, for a visitor or a user. */
export function shownCoupon(offer: CouponOffer, user?: User): Coupon {
  const { limit: _limit, ...coupon } = offer
  return { ...coupon, bReceive: user ? hasAll(user, offer) : false }
}

export const shownHeldCoupon = ({ offer, record_key }: HeldCoupon): Coupon => ({
  ...shownCoupon(offer),
  record_key,
})

const copiesOf = kept(() => ({ made: 0 }))

/** For prizes and exchanges too: it asks for no stock and no limit. */
export function giveCoupon(sample: Sample, user: User, offer: CouponOffer) {
  const held: HeldCoupon = { record_key: `own${++copiesOf(sample).made}`, offer }
  heldCouponsOf(user).unshift(held)
  return held
}

/** Ends the request when the user can't have the coupon. */
export function checkClaim(sample: Sample, user: User, offer: CouponOffer) {
  if (offer.end_time < sample.clock.now()) throw new Failure(2600)
  if (sellers.some(({ key, owner }) => key === offer.seller_key && owner === user.data.account))
    throw new Failure(2604)
  if (hasAll(user, offer)) throw new Failure(2602)
  if (offer.surplus <= 0) throw new Failure(2603)
  if (usableCouponsOf(sample, user).length >= MOST_USABLE) throw new Failure(2605)
}

function claimable(sample: Sample, user: User, key: string | undefined, isPriced: boolean) {
  const offer = found(
    couponsOf(sample).find(
      ({ unique_key, purchase_amount }) => unique_key === key && purchase_amount > 0 === isPriced,
    ),
    2600,
  )
  checkClaim(sample, user, offer)
  return offer
}

function issue(sample: Sample, user: User, offer: CouponOffer) {
  offer.surplus--
  giveCoupon(sample, user, offer)
}

export default {
  records: (user, sample) => ({ coupon: { allow: usableCouponsOf(sample, user).length } }),
  routes: {
    'POST coupon-receive-{key}.html': ({ sample, user, keys }) => {
      const offer = claimable(sample, user, keys.key, false)
      issue(sample, user, offer)
      return { bReceive: Number(hasAll(user, offer)) }
    },

    'POST coupon-purchase-{key}.html': ({ sample, user, keys }) => {
      const offer = claimable(sample, user, keys.key, true)
      const { key } = placeOrder(sample, user, {
        name: `购买${offer.amount}元优惠券`,
        cents: centsOf(offer.purchase_amount),
        coinLimit: Math.floor(centsOf(offer.purchase_amount) / 2),
        beforePayment: () => checkClaim(sample, user, offer),
        onPaid: () => issue(sample, user, offer),
      })
      return { unique_key: key }
    },
  },
} satisfies Feature
