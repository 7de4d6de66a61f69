import type { Amount } from '@/core/money'
import type { FormFields } from '@/core/exchange'

export const PaymentChannelId = {
  account: 2,
  wechat: 3,
  alipay: 4,
  bankCard: 10,
  alipayAddress: 11,
  wechatProgram: 13,
} as const

/** The channels that are apps of banks. */
export const bankApps: Record<number, { text: string; bank_code: string } | undefined> = {
  14: { text: '工商银行', bank_code: '01020000' },
  15: { text: '招商银行', bank_code: '03080000' },
  16: { text: '农业银行', bank_code: '01030000' },
  17: { text: '建设银行', bank_code: '01050000' },
  18: { text: '中国银行', bank_code: '01040000' },
}

/** The first two allow a deduction, the others are rows to choose from. */
export const ChannelType = {
  coins: 1,
  balance: 2,
  account: 3,
  wechat: 4,
  alipay: 5,
  boundCard: 7,
  newCard: 8,
  bankApp: 9,
  huabei: 10,
}

export interface PaymentChannelItem {
  /** A `ChannelType`. */
  type: number
  channel?: number
  /** Goes back as it came. */
  extend?: FormFields[string]
  extra?: { bank_code?: string; bank_name?: string; token_no?: string }
  marketing?: string
}

export interface OrderChannelInfo {
  pay_amount?: Amount
  /** What an earlier part payment has left; nothing or 0 when there was none. */
  surplus_amount?: Amount
  left_amount?: Amount
  /** The user's coins, of which 100 make a yuan. */
  dcoin_amount?: number | string
  /** The yuan that coins may cover, and those that they have covered. */
  dcoin_can_discount?: Amount
  dcoin_discount?: Amount
  tel?: string
  /** A frequent user of Alipay. */
  alipayd?: boolean
  list?: PaymentChannelItem[] | null
}

export interface ChannelSelection {
  orderKey: string
  totalPayAmount: number
  /** Of the total, what earlier part payments have left. */
  duePayAmount: number
  bSelectDcoin: boolean
  dcoinPayAmount: number
  bSelectBalance: boolean
  balancePayAmount: number
  /** What the deductions leave for a payer. */
  surplusPayAmount: number
  nChannelId: number
  channelPayExtend?: PaymentChannelItem['extend']
  token_no: string
}

export interface PaymentInfo {
  /** What the channel's payer takes; after a deduction, what is left to pay. */
  result?: any
  unique_key?: string
}

export const OrderPayStatus = { waiting: 1, cancelled: 2, paid: 3, timedOut: 4 } as const

export interface OrderPayState {
  status?: number | string
  order_key?: string
  unique_key?: string
  out_trade_no?: string
  pay_time?: number | string
  /** The deposit after the payment. */
  left_amount?: Amount
  total_amount?: Amount
}

export interface PayResultData {
  /** The key that it was paid under. */
  unique_key: string
  orderKey: string
  showLeftAmount: boolean
  orderInfo: OrderPayState
  paymentInfo: PaymentInfo
}

export const orderChannelPath = (orderKey: string) => `order-channel-${encodeURIComponent(orderKey)}.html`
export const paymentPath = (orderKey: string) => `payment-${encodeURIComponent(orderKey)}.html`
export const paymentSmsPath = (orderKey: string) => `payment-${encodeURIComponent(orderKey)}-sms.html`
export const orderStatePath = (orderKey: string) => `order-${encodeURIComponent(orderKey)}.html`
