/*
 * Answers the buyer's requests about orders: lists and counts them, shows, pays, cancels, confirms
 * and deletes them, and registers who will fetch the goods. Each request for a single order looks
 * it up among the user's own, then checks its state before anything is changed. Choices for a won
 * lot are first worked out on a copy, which the detail page shows; the pay request repeats the
 * work and writes the result into the order. The scenes move the clock or refuse an order, so that
 * the later stages can be reached without waiting.
 */
import type { User } from '../../account/users'
import { Failure, type Feature, type Form, type SampleRequest } from '../../feature'
import { found, matches, MINUTE, pageOf, seeded } from '../../kit'
import type { Sample } from '../../sample'
import { usableCouponsOf } from '../../wallet/coupons'
import { cancelOrder, isWaiting } from '../../wallet/order_book'
import { picture } from '../../world'
import { billOf, checkShipping, couponsUsedBy, withChoices } from './baskets'
import { confirmReceipt, isOver, RECEIVED_AFTER, refuse, SHIPS_AFTER, Stage } from './delivery'
import { fullOrder, isEditable, listedOrder, PICKUP_LOCK, statusOfOrder } from './order_records'
import { canBePickedUp, hold, receiptRewardsOf, type Order } from './orders'
import { myOrders } from './past'

/**
 * Each value is `pay` and `status` joined by a comma, as `inTab` builds them: a paid order at
 * stage 4 gives '2,4' and falls under `send`.
 */
const TABS: Record<string, string> = { wait: '1,1', payed: '2,1', send: '2,4' }

const inTab = (orders: Order[], tab: string) =>
  orders.filter((order) => tab === 'all' || `${Object.values(statusOfOrder(order))}` === TABS[tab])

/**
 * The tab `all` gets no counter, because the names are taken from `TABS`.
 */
function countersOf(sample: Sample, user: User) {
  const orders = myOrders(sample, user)
  return Object.fromEntries(Object.keys(TABS).map((tab) => [tab, inTab(orders, tab).length]))
}

/**
 * The search covers only this user's orders, so the key of someone else's order is not found.
 */
const asked = ({ sample, user, keys }: SampleRequest) =>
  found(
    myOrders(sample, user).find(({ payment }) => payment.key === keys.key),
    373,
  )

function paid(request: SampleRequest) {
  const order = asked(request)
  return found(order.payment.pay_time ? order : undefined, 108)
}

/** The order as it would be with the form's choices. */
function edited(sample: Sample, order: Order, form: Form): Order {
  // For an order that is no longer editable the form is ignored and the order itself, not a copy,
  // is returned.
  if (!isEditable(order)) return order
  // The bill is offered the order's own coupons besides the usable ones. They are already marked
  // as used by this order, so without them a coupon could not be kept.
  const basket = withChoices(order.basket, form)
  return {
    ...order,
    basket,
    bill: billOf(sample, basket, [...couponsUsedBy(order.bill), ...usableCouponsOf(sample, basket.user)]),
  }
}

export default {
  records: (user, sample) => ({ order: countersOf(sample, user) }),
  routes: {
    'GET order-{tab:all|wait|payed|send}-{page}.html': ({ sample, user, keys, form }) => {
      const orders = inTab(myOrders(sample, user), keys.tab!).filter(({ payment, basket }) =>
        matches(form.keyword, payment.out_trade_no, ...basket.lines.map(({ name }) => name)),
      )
      return {
        list: pageOf(orders, keys.page, 20).map((order) => listedOrder(sample, order)),
        ...countersOf(sample, user),
      }
    },

    'POST order-{state:wait|payed}-{key}.html': (request) =>
      fullOrder(request.sample, edited(request.sample, asked(request), request.form)),

    'POST order-pay-{key}.html': (request) => {
      const order = asked(request)
      // An order that is neither paid nor waiting has been cancelled or has timed out. The others
      // pass, and those with nothing left to choose end at the next line without a change.
      if (!order.payment.pay_time && !isWaiting(order.payment)) throw new Failure(406)
      if (!isEditable(order)) return
      const { basket, bill } = edited(request.sample, order, request.form)
      // '0' stands for choosing no coupon. Any other key must have made it into the new bill,
      // otherwise the buyer would pay a price without the coupon that was asked for.
      const applied = ['0', ...couponsUsedBy(bill).map(({ offer }) => offer.unique_key)]
      if (Object.values(basket.coupons).some((key) => !applied.includes(key))) throw new Failure(2600)
      checkShipping(basket)
      // All checks come before this step, so a refused request leaves the order untouched. The old
      // basket and bill must be released before `Object.assign` replaces them, since `hold` reads
      // them from the order; the new ones are then taken.
      hold(order, -1)
      hold(Object.assign(order, { basket, bill, isOpen: false }), 1)
      order.payment.cents = bill.cents
    },

    'POST order-cancel-{key}.html': (request) => {
      const { kind, payment } = asked(request)
      if (kind !== 1 || payment.pay_time) throw new Failure(108)
      cancelOrder(request.sample, payment)
    },

    'POST order-success-{key}.html': (request) => {
      // A repeated request is harmless: `confirmReceipt` accepts a completed order, and
      // `receiptRewardsOf` returns the rewards kept on the order instead of giving new ones.
      const order = paid(request)
      confirmReceipt(order)
      return { activity_receive: receiptRewardsOf(request.sample, order) }
    },

    'POST order-{action:waitDel|succDel}-{key}.html': (request) => {
      const order = asked(request)
      const { payment } = order
      // `waitDel` is for unpaid orders whose payment has ended, `succDel` for paid ones that are
      // refused, unhandled or completed.
      const mayGo =
        request.keys.action === 'waitDel'
          ? !payment.pay_time && !isWaiting(payment)
          : payment.pay_time && isOver(order)
      if (!mayGo) throw new Failure(108)
      order.isDeleted = true
    },

    'POST receive-{key}.html': (request) => {
      const order = paid(request)
      const { user_name, user_tel } = request.form
      const at = request.sample.clock.now()
      if (!canBePickedUp(order) || order.stage !== Stage.paid) throw new Failure(3704)
      if (!user_name) throw new Failure(3700)
      if (user_name.length > 20) throw new Failure(3701)
      if (!/^1\d{10}$/.test(user_tel)) throw new Failure(3703)
      // A new registration replaces the earlier one and its code, but only once the lock has run
      // out.
      if (order.pickup && at < order.pickup.at + PICKUP_LOCK) throw new Failure(3706)
      order.pickup = { user_name, user_tel, at, captcha: `${seeded(at).whole(100000, 999999)}` }
      return { captcha: order.pickup.captcha }
    },

    'GET advertisement-order.html': () => ({
      top: [
        { title: '领券中心', image: picture('banner', 33, '领券中心', '下一单更划算'), width: 750, type: 75 },
      ],
    }),
  },
  scenes: {
    商城订单: {
      ordersTimeOut: {
        label: '半小时后：未付款订单超时',
        play: (sample) => sample.clock.advance(30 * MINUTE),
      },
      sellersShip: { label: '一天后：商家发货', play: (sample) => sample.clock.advance(SHIPS_AFTER) },
      receiptsFallDue: {
        label: '十天后：自动确认收货',
        // Counted from shipping, not from payment. An order paid just now ships after one day and
        // falls due ten days later, so this jump alone does not complete it.
        play: (sample) => sample.clock.advance(RECEIVED_AFTER),
      },
      sellerRefuses: {
        label: '商家拒绝最新的待发货订单',
        // Returns the text when nobody is signed in or no paid order awaits shipping.
        play(sample, user) {
          const [order] = user ? inTab(myOrders(sample, user), 'payed') : []
          return order ? refuse(order) : '没有待发货的订单'
        },
      },
    },
  },
} satisfies Feature
