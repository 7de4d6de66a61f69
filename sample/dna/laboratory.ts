/** The orders of DNA tests, and the reports that the laboratory makes of them. */
import { DnaType } from '../../src/dna/products'
import type { DnaReport } from '../../src/dna/reports/dna_report'
import { OrderPayStatus, PaymentChannelId } from '../../src/wallet/payment/payment_records'
import type { User } from '../account/users'
import { madeLots } from '../auction/house'
import { named } from '../auction/sessions'
import { kept, type Feature } from '../feature'
import { cycle, DAY, times } from '../kit'
import { articlesOf, hasAllPapers } from '../mall/catalogue'
import { pedigreeOf } from '../pigeons/register'
import type { Sample } from '../sample'
import type { HeldCoupon } from '../wallet/coupons'
import { centsOf } from '../wallet/ledger'
import { cancelOrder, payInThePast, placeOrder, refundInThePast, type PayOrder } from '../wallet/order_book'
import { people, picture, pigeons } from '../world'
import { productOf, type Product } from './products'

/**
 * `flag` is the ring that the others are compared with. For a plain test `compare` is empty.
 */
export interface Group {
  flag: string
  compare: { flag: string; relation: number }[]
}

export interface Report extends DnaReport {
  time: number
}

/**
 * An order passes from placed to paid through its `payment`, and counts as tested once `finish`
 * has filled `reports`.
 */
export interface TestOrder {
  payment: PayOrder
  product: Product
  groups: Group[]
  /** Each once; the free ones were tested when it was placed. */
  rings: string[]
  free: string[]
  couponCents: number
  buyer: { name: string; mail?: string; remarks?: string }
  reports: Report[]
  fromAuction?: boolean
  /** Its reports are public, in the mall of certified pigeons. */
  isCertified?: boolean
  refunded?: boolean
  /** From the user's list; its reports stay. */
  deleted?: boolean
}

/**
 * The main ring comes first. A ring may return in another group, so `priceOf` removes repeats
 * before it counts.
 */
export const ringsOf = ({ flag, compare }: Group) => [flag, ...compare.map((other) => other.flag)]
export const relationName = (relation: number) => (relation === 2 ? '母鸽' : '父鸽')
/**
 * Counts all rings of an order as soon as it has any report, also when the user has deleted it.
 */
const reportedRings = (orders: TestOrder[]) =>
  orders.flatMap(({ reports, rings }) => (reports.length ? rings : []))

/** Those with a report, and those that the auction and the mall have shown with an identity card. */
export const testedRings = (sample: Sample) => [
  ...reportedRings(testOrdersOf(sample)),
  ...[...madeLots(sample).values()].flatMap(({ dna, bird }) => (dna ? [bird!.ring] : [])),
  ...articlesOf(sample).flatMap(({ key, bird }) => (bird && hasAllPapers(key) ? [bird.ring] : [])),
]

type Wish = Pick<TestOrder, 'product' | 'groups' | 'buyer'>

/**
 * Each ring is charged once, however many groups it is in, and those already tested cost nothing
 * unless the product is a flight test. For two groups, 14 with 0 and 1, and 15 with 0 and 2, there
 * are five rings; if 0, 1 and 2 have been tested, two are charged.
 */
export function priceOf(tested: string[], { product, groups }: Wish) {
  const rings = [...new Set(groups.flatMap(ringsOf))]
  const free = product.type === DnaType.flight ? [] : rings.filter((ring) => tested.includes(ring))
  return { rings, free, cents: (rings.length - free.length) * centsOf(product.price) }
}

/**
 * Without `tested`, the rings are taken from the reports in `orders` as they are at the call. The
 * purchase route passes a wider list that includes the auction and the mall.
 */
export function addOrder(
  sample: Sample,
  orders: TestOrder[],
  user: User,
  wish: Wish,
  tested = reportedRings(orders),
  coupon?: HeldCoupon,
) {
  const { rings, free, cents } = priceOf(tested, wish)
  // The coupon takes no more than the price: 50 yuan off an order of 30 counts as 30 and leaves
  // nothing to pay.
  const couponCents = Math.min(cents, centsOf(coupon?.offer.amount))
  const payment = placeOrder(sample, user, {
    name: wish.product.title,
    cents: cents - couponCents,
    coinLimit: 500,
    // Removes the mark set below, so that a closed order gives its coupon back.
    onClosed: () => coupon && delete coupon.usedBy,
  })
  // Set after `placeOrder`, because the mark is the key of the payment made there.
  if (coupon) coupon.usedBy = payment.key
  const order: TestOrder = { ...wish, payment, rings, free, couponCents, reports: [] }
  // Puts the order in front, so a caller that fills a list with past orders must start with the
  // oldest.
  orders.unshift(order)
  return order
}

/** One report for each ring of a list, or for each pair of a group. */
function finish(order: TestOrder, time: number) {
  // In a pair, `flag` is the compared bird and `compare_flag` the main ring of its group. Ring 14
  // with 0 and 1 makes two reports, for 0 and for 1, both with `compare_flag` 14. The order's
  // detail page looks up report numbers by the same pair.
  const { type, title } = order.product
  const subjects = order.groups.flatMap(
    ({ flag, compare }): Pick<Report, 'flag' | 'compare_flag' | 'relation_name'>[] =>
      compare.length
        ? compare.map((other) => ({
            flag: other.flag,
            compare_flag: flag,
            relation_name: relationName(other.relation),
          }))
        : [{ flag }],
  )
  order.reports = subjects.map((subject, index) => {
    // The digits of the payment key followed by a counter of three places: digits 4711 and the
    // third report give VX4711003. The counter keeps the reports of one order apart.
    const report_no = `VX${order.payment.key.replace(/\D/g, '')}${`${index + 1}`.padStart(3, '0')}`
    const report = { ...subject, report_no, type, title: `${title}报告`, time }
    return { ...report, image: pageOfReport(report, 0) }
  })
}

/**
 * A report on a single bird has no `compare_flag`, and the filter then leaves its ring alone
 * without a slash.
 */
const pageOfReport = ({ report_no, title, flag, compare_flag }: Report, page: number) =>
  picture('sheet', `${report_no}-${page}`, title, [compare_flag, flag].filter(Boolean).join(' / '))

export const pagesOfReport = (report: Report) =>
  times(2, (page) => ({ image: pageOfReport(report, page), width: 3508, height: 2480 }))

/** The rings of the first fancier's earlier orders; the first 16 have been tested. */
export const pastRing = (index: number) =>
  `${pigeons[0]!.ring.slice(0, 8)}${`${310001 + index}`.padStart(7, '0')}`

/** The seller of the world's pigeons has had each tested; every third lot shows its identity card. */
function certified(sample: Sample) {
  // A list of its own, so the free rings here depend on these three orders and not on those of the
  // first fancier.
  const orders: TestOrder[] = []
  const { owner, name } = named.pigeons.seller
  for (const [kind, key] of ['identity', 'family', 'flight'].entries()) {
    const groups = pigeons.flatMap(({ ring }, index): Group[] => {
      const father = { flag: `${pedigreeOf(ring, index).father_ring}`, relation: 1 }
      // Pigeons are dealt out in turn: 0, 3, 6 to identity, 1, 4, 7 to family with their father,
      // and 2, 5, 8 to flight. So each is the main ring of one group.
      return index % 3 === kind ? [{ flag: ring, compare: key === 'family' ? [father] : [] }] : []
    })
    const wish = { product: productOf(key), groups, buyer: { name } }
    const order = addOrder(sample, orders, sample.findUser(owner)!, wish)
    order.isCertified = true
    order.payment.create_time -= 20 * DAY
    payInThePast(order.payment, PaymentChannelId.alipay)
    finish(order, order.payment.create_time + 7 * DAY)
  }
  return orders
}

/** Each user's newest first. The first fancier has one in every state. */
export const testOrdersOf = kept((sample) => {
  // The purchase route adds new orders to the array that this returns, so it has to stay the same
  // one for a sample.
  const orders: TestOrder[] = []
  const { account, name } = people[0]!
  const single = (from: number, count: number) =>
    times(count, (index) => ({ flag: pastRing(from + index), compare: [] }))
  // The first of the others is the father and the second the mother: `group(14, 0, 1)` compares
  // ring 14 with 0 as father and 1 as mother.
  const group = (self: number, ...others: number[]) => ({
    flag: pastRing(self),
    compare: others.map((other, index) => ({ flag: pastRing(other), relation: cycle([1, 2], index) })),
  })
  // Places the order as if now and then moves its creation back. The calls below run from the
  // oldest, which keeps the list newest first.
  function past(
    daysAgo: number,
    key: string,
    groups: Group[],
    status: PayOrder['status'] = OrderPayStatus.paid,
  ) {
    const buyer = { name, mail: 'fancier@vexa.example' }
    const order = addOrder(sample, orders, sample.findUser(account)!, {
      product: productOf(key),
      groups,
      buyer,
    })
    order.payment.create_time -= daysAgo * DAY
    if (status === OrderPayStatus.paid) payInThePast(order.payment, PaymentChannelId.wechat)
    else order.payment.status = status
    return order
  }
  const finished = (daysAgo: number, key: string, groups: Group[]) =>
    finish(past(daysAgo, key, groups), sample.clock.now() - (daysAgo - 7) * DAY)

  // Each order is reported before the next is placed, so the sequence decides what is free: rings
  // 6 and 7 of the second order were tested in the first, and 8 to 11 are charged.
  finished(90, 'identity', single(0, 8))
  finished(70, 'sex', single(6, 6))
  finished(50, 'flight', single(0, 3))
  finished(40, 'individual', [group(3, 12, 13)])
  finished(30, 'family', [group(14, 0, 1), group(15, 0, 2)])
  // `Object.assign` marks the order itself and returns it, so the mark is on the stored order and
  // its payment goes on to the refund.
  refundInThePast(Object.assign(past(20, 'flight', single(20, 1)), { refunded: true }).payment)
  past(12, 'sex', single(21, 2), OrderPayStatus.timedOut)
  cancelOrder(sample, past(8, 'identity', single(23, 1), OrderPayStatus.waiting).payment)
  // Paid but without a report, so the scene below has something to finish. Ring 15 was tested in
  // the family order, which leaves 16 to be charged.
  past(2, 'identity', single(15, 2))
  past(0, 'identity', single(24, 1), OrderPayStatus.waiting).fromAuction = true
  past(0, 'family', [group(25, 0, 26)], OrderPayStatus.waiting)
  return [...orders, ...certified(sample)]
})

export default {
  past: testOrdersOf,
  scenes: {
    基因检测: {
      'finish-dna-tests': {
        label: '实验室完成已付款的检测',
        play(sample) {
          // Refunded orders are left out, and so are those with reports; playing the scene twice
          // does not issue new ones.
          const due = testOrdersOf(sample).filter(
            ({ payment, refunded, reports }) =>
              payment.status === OrderPayStatus.paid && !refunded && !reports.length,
          )
          for (const order of due) finish(order, sample.clock.now())
          return due.length ? `已为${due.length}笔订单出具报告` : '没有等待检测的订单'
        },
      },
    },
  },
} satisfies Feature
