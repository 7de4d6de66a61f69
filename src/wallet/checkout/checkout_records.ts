import type { FromData } from '@/core/from_data'
import { addMoney, moneyText, subtractMoney, type Amount } from '@/core/money'
import { post } from '@/core/server'
import { isHere } from '@/navigation/openers/common'
import { amountDue, isUseDcoin } from '../payment/channel_choice'
import { orderFor } from '../payment/last_orders'
import { orderChannelPath, type OrderChannelInfo } from '../payment/payment_records'

export interface PaymentData {
  unique_key: string
  pay_amount?: Amount
  left_amount?: Amount
  /** The yuan that coins may cover, and those that they have covered. */
  dcoin_can_discount?: Amount
  dcoin_discount?: Amount
  tel?: string
}

interface Checkout {
  /** Gives nothing when it has failed, or there is nothing to pay. */
  place(): Promise<PaymentData | undefined>
  pay(order: PaymentData): unknown
  onPaid(orderKey: string): unknown
}

/** Leads to the older checkout with the order for a purchase. */
export async function checkOut(purchase: string, { place, pay, onPaid }: Checkout) {
  const order = await orderFor(purchase, place)
  if (!order) return
  if (order.paid) return onPaid(order.orderKey)
  const due = order.placed ?? (await readPaymentData(order.orderKey))
  if (due && isHere()) pay(due)
}

async function readPaymentData(unique_key: string): Promise<PaymentData | undefined> {
  const reply = await post<OrderChannelInfo>(orderChannelPath(unique_key), null, {
    expect: 'record',
    changes: false,
  })
  if (!reply.ok) return undefined
  const { left_amount, dcoin_can_discount, tel } = reply.data
  return {
    unique_key,
    pay_amount: moneyText(amountDue(reply.data)),
    left_amount,
    dcoin_can_discount: isUseDcoin(reply.data) ? dcoin_can_discount : 0,
    tel,
  }
}

export interface AccountPayRequest {
  PayData: PaymentData
  PigeonCoinPay?: number | boolean
  /** The balance pays. */
  AccounPay?: boolean
  /** The channel that pays the rest; by default the account. */
  Channel?: number | string
  FromData?: FromData | null
}

/** What a code or password is about to take from the account. */
export function payAmountTip({ PayData, PigeonCoinPay, AccounPay }: AccountPayRequest) {
  const rest = subtractMoney(
    PayData.pay_amount,
    PigeonCoinPay ? PayData.dcoin_can_discount : PayData.dcoin_discount,
  )
  const coins = PigeonCoinPay ? `【鸽币 】抵扣支付￥${PayData.dcoin_can_discount},` : ''
  const balance =
    AccounPay && rest > 0 ? `【账户余额 】抵扣支付￥${Math.min(addMoney(PayData.left_amount), rest)},` : ''
  return coins || balance ? `当前正在使用${coins}${balance}` : ''
}
