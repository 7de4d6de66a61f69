/*
 * Maps an order's pay and status numbers to a named state, and derives its words, its permitted
 * actions and its tips from that. `stateNameOf` is the one place where the numbers are read as a
 * state; the other lookups and `refundTip` go through it. The rest turns seconds into countdown
 * texts, both kinds built on `unitsOf`.
 */
import { add_zero } from '@/core/format'
import type { MallOrder, OrderStatus } from './mall_order'

export type OrderAction = 'pay' | 'cancel' | 'delete' | 'pickup' | 'receive'

export interface OrderState {
  /** Its words in the lists, on the detail pages and in the older search. */
  list: string
  /**
   * Missing for the states where only the list has words, so readers must allow for undefined.
   */
  detail?: string
  older?: string
  icon?: string
  /** Auction orders can't be cancelled, and only orders with a pickup record are picked up. */
  actions: OrderAction[]
}

/**
 * Shared by `refused` and `unhandled`, which differ only in their older wording.
 */
const refused: OrderState = { list: '商家拒单', detail: '商家拒单', icon: 'warning-o', actions: ['delete'] }

/**
 * `satisfies` checks each entry but keeps the exact keys, from which `StateName` is made.
 */
export const orderStates = {
  waiting: { list: '待付款', older: '等待付款', actions: ['pay', 'cancel'] },
  cancelled: {
    list: '订单已取消',
    detail: '订单已取消',
    older: '订单已取消',
    icon: 'close',
    actions: ['delete'],
  },
  timedOut: { list: '支付超时', detail: '支付超时', older: '支付超时', icon: 'clock-o', actions: ['delete'] },
  paid: {
    list: '已支付，待发货',
    detail: '已支付，待发货',
    older: '已付款，等待发货',
    icon: 'paid',
    actions: ['pickup'],
  },
  refused: { ...refused, older: '卖家拒单' },
  unhandled: { ...refused, older: '卖家处理超时' },
  shipped: {
    list: '待收货',
    detail: '商家已发货，等待确认',
    older: '已发货，等待确认',
    icon: 'logistics',
    actions: ['receive'],
  },
  completed: { list: '交易成功', detail: '交易成功', older: '交易成功', icon: 'passed', actions: ['delete'] },
  otherUnpaid: { list: '支付超时', actions: ['delete'] },
  otherPaid: { list: '交易成功', actions: [] },
} satisfies Record<string, OrderState>

type StateName = keyof typeof orderStates
/**
 * The position in these two lists is the status less one, so their order must not change: a paid
 * order with status 4 is 'shipped'.
 */
const unpaidNames: StateName[] = ['waiting', 'cancelled', 'timedOut']
const paidNames: StateName[] = ['paid', 'refused', 'unhandled', 'shipped', 'completed']

export const CANCELLED = { pay: 1, status: 2 }

export const COMPLETED = { pay: 2, status: 5 }

/**
 * Any `pay` other than 1 counts as paid, a missing one too.
 */
export const isUnpaid = ({ pay }: OrderStatus) => Number(pay) === 1

export function stateNameOf(order: OrderStatus): StateName {
  // Status 0, a missing one or one past the end finds no name and takes the fallback: paid with
  // status 9 is 'otherPaid'.
  const index = Number(order.status) - 1
  return isUnpaid(order) ? (unpaidNames[index] ?? 'otherUnpaid') : (paidNames[index] ?? 'otherPaid')
}

export const stateOf = (order: OrderStatus): OrderState => orderStates[stateNameOf(order)]
export const isIn = (order: OrderStatus, ...names: StateName[]) => names.includes(stateNameOf(order))
export const offers = (order: OrderStatus, action: OrderAction) => stateOf(order).actions.includes(action)

const REFUND = '货款将在7个工作日内原路退还到支付账户'

/** What goes back to the buyer of a refused or a completed order. */
export function refundTip(order: MallOrder): string {
  // These two come first because the whole payment goes back, whatever the goods and the discount.
  if (isIn(order, 'refused', 'unhandled')) return REFUND
  if (!isIn(order, 'completed', 'otherPaid')) return ''
  const goods = order.seller.flatMap(({ product }) => product)
  // Anything but 1 counts as lacking, including goods without a status.
  const lacking = goods.filter(({ status }) => Number(status) !== 1).length
  const hasDiscount = Boolean(Number(order.discount_amount))
  // This also catches an order without goods, which would otherwise pass the next test as 0 of 0.
  if (!lacking) return hasDiscount ? '商家运费优惠款项将在确认收货后，7个工作日之内原路退还到支付账户。' : ''
  if (lacking === goods.length)
    return hasDiscount ? '无货商品款项、商家运费优惠款项将在7个工作日内原路退还到支付账户。' : REFUND
  return hasDiscount
    ? '无货商品款项、商家运费优惠款项将在确认收货后，7个工作日内原路退还到支付账户。'
    : '无货商品款项将在确认收货后，7个工作日内原路退还到支付账户'
}

/**
 * 86707 seconds give 1 day, 0 hours, 5 minutes and 7 seconds.
 */
const unitsOf = (seconds: number) =>
  [seconds / 86400, (seconds / 3600) % 24, (seconds / 60) % 60, seconds % 60].map(Math.floor)

export function receiptTip(seconds: number) {
  const units = unitsOf(seconds)
  // Only leading zero units are dropped: 86707 keeps its '00时' after the day, and 9 shows the
  // seconds alone. The seconds stay even at 0.
  const first = units.findIndex((value, index) => value > 0 || index === 3)
  const time = units.map((value, index) => add_zero(value) + '天时分秒'[index]).slice(first)
  return `还剩${time.join('')}自动确认收货`
}

/** The pattern follows what was `given` to pay in; its first unit takes all that is above it. */
export function timeToPay(seconds: number, given: number) {
  const [days, hours, minutes, rest] = unitsOf(seconds) as [number, number, number, number]
  const clock = (...values: number[]) => values.map(add_zero).join('：')
  // The choice rests on `given`, not on what is left, so the pattern stays the same throughout the
  // countdown.
  if (given > 86400) return `${add_zero(days)} 天 ${clock(hours, minutes, rest)}`
  // Both limits are exclusive: exactly 86400 given reads 24：00：00, and exactly 3600 reads 60：00.
  return given > 3600 ? clock(days * 24 + hours, minutes, rest) : clock(hours * 60 + minutes, rest)
}
