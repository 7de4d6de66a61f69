/*
 * Sells DNA tests and lets users list, open, pay, cancel and remove their orders. A purchase is
 * checked by `groupsOf`, priced against the rings already tested, matched with a usable coupon and
 * stored by `addOrder` in the list that `testOrdersOf` returns. The routes for an existing order
 * find it through `ownOrders`, so an order that is deleted or belongs to another user is not
 * found; paying and cancelling also pass `unpaid`. For the answer, `listed` makes the short form
 * and `detailed` builds on it.
 */
import type { DnaOrder, DnaOrderDetail } from '../../src/dna/orders/dna_order'
import { DnaType } from '../../src/dna/products'
import { OrderPayStatus } from '../../src/wallet/payment/payment_records'
import { Failure, type Feature, type Form, type SampleRequest } from '../feature'
import { found, pageOf } from '../kit'
import { shownHeldCoupon, usableCouponsOf, type CouponOffer } from '../wallet/coupons'
import { centsOf, yuanOf, yuanText } from '../wallet/ledger'
import { cancelOrder, isWaiting } from '../wallet/order_book'
import { picture } from '../world'
import {
  addOrder,
  priceOf,
  relationName,
  ringsOf,
  testedRings,
  testOrdersOf,
  type Group,
  type TestOrder,
} from './laboratory'
import { laboratory, productOf, type Product } from './products'

/** The `product_type` of a coupon for all tests. */
const ANY_TEST = 30

/**
 * A coupon with `sale` 3 must name all tests or the product's own `couponType`. One without `sale`
 * must have no `kind` either, and then covers every product; any other `sale` covers none.
 */
const covers = (
  { platform, range, product_sale_type: sale, product_type: kind }: CouponOffer,
  product: Product,
) =>
  platform === 1 && !range && (sale === 3 ? kind === ANY_TEST || kind === product.couponType : !sale && !kind)

/** The best first, and one copy of each. */
const couponsFor = ({ sample, user }: SampleRequest, product: Product, cents: number) =>
  usableCouponsOf(sample, user)
    .filter(({ offer }) => cents > 0 && cents >= centsOf(offer.use_limit) && covers(offer, product))
    .filter(({ offer }, index, all) => all.findIndex((held) => held.offer === offer) === index)
    .sort((one, other) => other.offer.amount - one.offer.amount)

/**
 * Pair tests expect objects with a ring and its `compare` list, the others a plain list of rings,
 * from which repeats are dropped silently.
 */
function groupsOf({ type }: Product, data: unknown): Group[] {
  if (!Array.isArray(data) || !data.length) throw new Failure(3901)
  // Counted before repeats are dropped, so eleven entries are refused even if two are equal.
  if (data.length > 10) throw new Failure(3902)
  const isFamily = type === DnaType.parentChild
  function groupOf({ flag, compare }: Form): Group {
    if (!Array.isArray(compare)) throw new Failure(isFamily ? 3912 : 3914)
    if (compare.length > 10) throw new Failure(isFamily ? 3913 : 3915)
    // The form sends relations as text, so the number 1 is refused. After this check,
    // `relationName` can take anything but 2 as the father.
    if (compare.some(({ relation }) => relation !== '1' && relation !== '2')) throw new Failure(3908)
    return { flag, compare: compare.map((other) => ({ flag: other.flag, relation: Number(other.relation) })) }
  }
  const groups =
    isFamily || type === DnaType.individual
      ? data.map(groupOf)
      : [...new Set(data)].map((flag) => ({ flag, compare: [] }))
  for (const rings of groups.map(ringsOf)) {
    if (rings.some((ring) => typeof ring !== 'string' || !ring.trim())) throw new Failure(3905)
    // Within one group a ring may stand once, as no bird is compared with itself. Different groups
    // may share a ring, such as the same father.
    if (new Set(rings).size < rings.length) throw new Failure(3917)
  }
  return groups
}

const ownOrders = ({ sample, user }: SampleRequest) =>
  testOrdersOf(sample).filter(({ payment, deleted }) => payment.user === user && !deleted)
const ownOrder = (request: SampleRequest) =>
  found(
    ownOrders(request).find(({ payment }) => payment.key === request.keys.key),
    373,
  )

/**
 * Returns the payment while it waits. Otherwise the code tells why it cannot be paid or cancelled:
 * 405 for cancelled, 406 for timed out and 394 for the remaining cases, such as paid.
 */
function unpaid(request: SampleRequest) {
  const { payment } = ownOrder(request)
  const { cancelled, timedOut } = OrderPayStatus
  if (isWaiting(payment)) return payment
  throw new Failure(payment.status === cancelled ? 405 : payment.status === timedOut ? 406 : 394)
}

/**
 * `status` has its meaning only together with `pay`: 1 is waiting under `pay` 1 but paid under
 * `pay` 2.
 */
const states = {
  [OrderPayStatus.waiting]: { pay: 1, status: 1 },
  [OrderPayStatus.cancelled]: { pay: 1, status: 2 },
  [OrderPayStatus.timedOut]: { pay: 1, status: 3 },
  [OrderPayStatus.paid]: { pay: 2, status: 1 },
}

/**
 * The refund is spread after the state and replaces its `status`, so a refunded order has `pay` 2
 * and `status` 2. `discount_amount` holds the free rings alone, without coupon or coins.
 */
const listed = ({ payment, product, rings, free, refunded, fromAuction }: TestOrder): DnaOrder => ({
  unique_key: payment.key,
  out_trade_no: payment.out_trade_no,
  ...states[payment.status],
  ...(refunded && { status: 2 }),
  sale_type: fromAuction ? 2 : 1,
  product_name: product.title,
  product_image: picture('menu', 'dna'),
  product_price: product.price,
  buy_count: rings.length,
  pay_amount: yuanOf(payment.cents - payment.coins),
  discount_amount: yuanOf(free.length * centsOf(product.price)),
})

/**
 * The amounts add up. Four rings at 60 yuan need 240; one free ring takes off 60, a coupon 20 and
 * coins 10, which leaves a total of 150.
 */
function detailed(order: TestOrder, now: number): DnaOrderDetail {
  const { payment, product, groups, rings, free, reports, buyer } = order
  const { pay_amount, discount_amount, ...common } = listed(order)
  // Searches by the pair that `finish` wrote. Without `self` it finds the report of a single ring,
  // so the main ring of a pair test has no number of its own. Until the reports exist it gives
  // undefined.
  const numberOf = (flag: string, self?: string) =>
    reports.find((report) => report.flag === flag && report.compare_flag === self)?.report_no
  return {
    ...common,
    ...laboratory,
    create_time: payment.create_time,
    interval_times: isWaiting(payment) ? payment.expires - now : 0,
    total: yuanText(centsOf(pay_amount)),
    user_amount: yuanOf(payment.parts.reduce((sum, { cents }) => sum + cents, 0)),
    product_key: product.unique_key,
    product_type: product.type,
    need_amount: yuanText(rings.length * centsOf(product.price)),
    discount: yuanText(centsOf(discount_amount)),
    coupon_discount: yuanText(order.couponCents),
    dcoin_discount: yuanText(payment.coins),
    flag_info: groups.map(({ flag, compare }) => ({
      flag,
      is_testing: free.includes(flag),
      report_no: numberOf(flag),
      compare: compare.map((other) => ({
        flag: other.flag,
        relation_name: product.type === DnaType.parentChild ? relationName(other.relation) : undefined,
        is_testing: free.includes(other.flag),
        compare_no: numberOf(other.flag, flag),
      })),
    })),
    buyer_name: buyer.name,
    buyer_mail: buyer.mail,
    buyer_notes: buyer.remarks,
  }
}

/**
 * A tab that is not named here has no status, and the list then shows all of the user's orders.
 */
const statusOfTab: Record<string, number> = { wait: OrderPayStatus.waiting, payed: OrderPayStatus.paid }

export default {
  routes: {
    'POST genetesting-product-coupon-{key}.html': (request) =>
      couponsFor(request, productOf(request.keys.key), centsOf(request.form.amount)).map(shownHeldCoupon),

    'POST genetesting-product-buy-{key}.html': (request) => {
      const { sample, user, keys, form } = request
      const product = productOf(keys.key)
      if (product.type === DnaType.enquiry) throw new Failure(3904)
      if (!user.data.cardid && !user.data.ass_manager) throw new Failure(214)
      if (!form.name) throw new Failure(3901)
      // Taken once and used both for the coupon offers and in `addOrder`, so the price that a
      // coupon is checked against is the one charged.
      const tested = testedRings(sample)
      const buyer = { name: form.name, mail: form.mail, remarks: form.remarks }
      const wish = { product, groups: groupsOf(product, form.data), buyer }
      // The coupon is looked up among those offered for this product and price. One that is used,
      // unsuited or below its minimum amount ends in 2600.
      const offered = couponsFor(request, product, priceOf(tested, wish).cents)
      const coupon = form.coupon
        ? found(
            offered.find(({ offer }) => offer.unique_key === form.coupon),
            2600,
          )
        : undefined
      return { unique_key: addOrder(sample, testOrdersOf(sample), user, wish, tested, coupon).payment.key }
    },

    'GET genetesting-order-detail-{key}.html': (request) =>
      detailed(ownOrder(request), request.sample.clock.now()),

    'GET genetesting-order-{tab}-{page}.html': (request) => {
      const status = statusOfTab[request.keys.tab!]
      const orders = ownOrders(request).filter(({ payment }) => !status || payment.status === status)
      return pageOf(orders, request.keys.page).map(listed)
    },

    'POST genetesting-order-pay-{key}.html': (request) => ({ unique_key: unpaid(request).key }),

    'POST genetesting-order-cancel-{key}.html': (request) => cancelOrder(request.sample, unpaid(request)),

    'POST genetesting-order-del-{key}.html': (request) => {
      // Does not go through `unpaid`, so an order in any state can be removed. The mark hides it
      // from `ownOrders`, but it stays in the stored list, and its rings still count as tested.
      const order = ownOrder(request)
      cancelOrder(request.sample, order.payment)
      order.deleted = true
    },
  },
} satisfies Feature
