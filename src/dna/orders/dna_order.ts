/*
 * Derives what is shown of an order from its raw fields: the texts and colour of its state,
 * whether it can be deleted, its deductions and the blocks of its rings. The state functions build
 * on the two predicates for unpaid and paid, which convert `pay` first, so '1' and 1 count alike.
 * An order that is neither has a blank text, is grey and can't be deleted.
 */
import type { Amount } from '@/core/money'
import { DnaType, numbered, type SampleAddress } from '../products'

export type OrderTab = 'all' | 'wait' | 'payed'

interface OrderState {
  /** 1 unpaid, 2 paid. */
  pay: number | string
  /** Unpaid: 1 waiting, 2 cancelled, 3 timed out. Paid: 2 refunded. */
  status: number | string
}

interface OrderCommon extends OrderState {
  unique_key: string
  out_trade_no: string
  product_name: string
  product_image?: string
  product_price: Amount
  buy_count: number | string
}

export interface DnaOrder extends OrderCommon {
  /** 2 from an auction. */
  sale_type?: number | string
  pay_amount: Amount
  /** For rings that were tested before. */
  discount_amount?: Amount
}

interface ComparedRing {
  flag: string
  relation_name?: string
  is_testing?: boolean
  compare_no?: string
}

export interface RingEntry {
  flag: string
  is_testing?: boolean
  report_no?: string
  compare?: ComparedRing[]
}

export interface DnaOrderDetail extends OrderCommon, SampleAddress {
  create_time: number
  /** Seconds that are left to pay. */
  interval_times?: number | string
  total: Amount
  user_amount?: Amount
  product_key: string
  product_type: number | string
  need_amount: Amount
  discount?: Amount
  coupon_discount?: Amount
  dcoin_discount?: Amount
  flag_info?: RingEntry[]
  buyer_name?: string
  buyer_mail?: string
  buyer_notes?: string
}

/**
 * Means this only while `pay` is 1: in a paid order the same status 2 stands for a refund, so
 * `pay` has to be looked at first.
 */
export const CANCELLED = 2
const isUnpaid = ({ pay }: OrderState) => Number(pay) === 1
const isPaid = ({ pay }: OrderState) => Number(pay) === 2
export const awaitsPayment = (order: OrderState) => isUnpaid(order) && Number(order.status) === 1
/**
 * A paid order can go whatever its status. An unpaid one can go unless it still waits: status 2, 3
 * or an unlisted 9 gives true, status 1 gives false.
 */
export const canDelete = (order: OrderState) => isPaid(order) || (isUnpaid(order) && !awaitsPayment(order))

export function statusText(order: OrderState): string {
  const status = Number(order.status)
  if (isPaid(order)) return status === 2 ? '已退单' : '交易成功'
  // The blank at index 0 lets the statuses 1 to 3 serve as indexes. A status outside the array,
  // such as 9 or NaN, reads undefined, which the last `||` turns into ''.
  return (isUnpaid(order) && ['', '等待付款', '订单已取消', '支付超时'][status]) || ''
}

export const listStatusText = (order: OrderState & Pick<DnaOrder, 'sale_type'>) =>
  awaitsPayment(order) && Number(order.sale_type) === 2 ? '竞拍成功，等待付款' : statusText(order)

export const statusColour = (order: OrderState) =>
  awaitsPayment(order) ? 'orange' : isPaid(order) && Number(order.status) !== 2 ? 'green' : 'grey'

/**
 * A missing amount becomes NaN, and NaN > 0 is false, so it drops out just as a zero does. For a
 * flight order the first amount is forced to 0, which removes that line even if the order has a
 * discount.
 */
export function deductionsOf(order: DnaOrderDetail) {
  return [
    { label: '扣除已检测', amount: Number(order.product_type) === DnaType.flight ? 0 : order.discount },
    { label: '平台优惠', amount: order.coupon_discount },
    { label: '鸽币抵扣', amount: order.dcoin_discount },
  ].filter(({ amount }) => Number(amount) > 0)
}

export interface RingBlock {
  title: string
  rows: { text: string; isFree?: boolean; report?: { label: string; number: string } }[]
}

type Rings = OrderState & Pick<DnaOrderDetail, 'product_type' | 'product_name' | 'flag_info'>

export function ringBlocksOf(order: Rings): RingBlock[] {
  const type = Number(order.product_type)
  const entries = order.flag_info ?? []
  const reportOf = (label: string, number?: string) =>
    isPaid(order) && number ? { label, number } : undefined

  if (type === DnaType.identity || type === DnaType.sex || type === DnaType.flight) {
    const rows = entries.map(({ flag, is_testing, report_no }, index) => {
      const report = reportOf('报告编号', report_no)
      // A tested ring counts as free here until its report shows, so in a paid order one without a
      // number stays free. The pairs further down differ: there the mark goes as soon as the order
      // is paid.
      const isFree = is_testing && !report && type !== DnaType.flight
      return { text: `${numbered('足环号', index, entries.length)}：${flag}`, isFree, report }
    })
    return [{ title: order.product_name, rows }]
  }

  // Any other type, NaN included, yields no blocks, whereas the types above yield one block even
  // without rings.
  if (type !== DnaType.parentChild && type !== DnaType.individual) return []
  const isFamily = type === DnaType.parentChild
  return entries.map((entry, index) => ({
    title: numbered(order.product_name, index, entries.length, '-'),
    rows: [
      { text: `${isFamily ? '子代' : '本鸽'}：${entry.flag}`, isFree: isUnpaid(order) && entry.is_testing },
      ...(entry.compare ?? []).map(({ flag, relation_name, is_testing, compare_no }, place, all) => ({
        text: `${isFamily ? (relation_name ?? '') : numbered('比对鸽', place, all.length)}：${flag}`,
        isFree: isUnpaid(order) && is_testing,
        report: reportOf('比对报告编号', compare_no),
      })),
    ],
  }))
}
