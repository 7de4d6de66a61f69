import type { PaymentChannelItem } from './payment_records'

export interface ChannelLook {
  text: string
  /** An icon of the kit with its colour, or the logo of a bank. */
  icon?: string
  color?: string
  bank_code?: string
}

export const channelLooks = {
  coins: { text: '鸽币抵扣', icon: 'gold-coin', color: '#e9a23b' },
  account: { text: '使用账户余额', icon: 'balance-list', color: 'var(--lead)' },
  wechat: { text: '微信', icon: 'wechat-pay', color: '#09b83e' },
  alipay: { text: '支付宝', icon: 'alipay', color: '#1677ff' },
  card: { text: '使用银行卡支付', icon: 'card', color: '#f08a24' },
  huabei: { text: '花呗支付', icon: 'flower-o', color: '#1677ff' },
} satisfies Record<string, ChannelLook>

const bankApps: Record<number, ChannelLook> = {
  14: { text: '工商银行', bank_code: '01020000' },
  15: { text: '招商银行', bank_code: '03080000' },
  16: { text: '农业银行', bank_code: '01030000' },
  17: { text: '建设银行', bank_code: '01050000' },
  18: { text: '中国银行', bank_code: '01040000' },
}

export function lookOf({ type, channel = 0, extra }: PaymentChannelItem): ChannelLook {
  const looks: Record<number, ChannelLook | undefined> = {
    3: channelLooks.account,
    4: channelLooks.wechat,
    5: channelLooks.alipay,
    7: { text: extra?.bank_name ?? '', bank_code: extra?.bank_code },
    8: channelLooks.card,
    9: bankApps[channel],
    10: channelLooks.huabei,
  }
  return looks[type] ?? { text: '' }
}
