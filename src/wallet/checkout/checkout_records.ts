import type { FromData } from '@/core/from_data'
import { addMoney, subtractMoney, type Amount } from '@/core/money'

export interface PaymentData {
  unique_key: string
  pay_amount?: Amount
  left_amount?: Amount
  /** The yuan that coins may cover, and those that they have covered. */
  dcoin_can_discount?: Amount
  dcoin_discount?: Amount
  tel?: string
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
