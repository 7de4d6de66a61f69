/*
 * Gives a payment row the text and the icon or bank code to show it with, looked up by its type.
 * Most looks are fixed; a bound card's comes from the row itself, and a bank app's from bankApps
 * by its channel.
 */
import { bankApps, ChannelType, type PaymentChannelItem } from './payment_records'

export interface ChannelLook {
  text: string
  /** An icon of the kit with its colour, or the logo of a bank. */
  icon?: string
  color?: string
  bank_code?: string
}

/**
 * `satisfies` checks the entries but keeps their exact keys, so a misspelt one fails to compile.
 */
export const channelLooks = {
  coins: { text: '鸽币抵扣', icon: 'gold-coin', color: '#e9a23b' },
  account: { text: '使用账户余额', icon: 'balance-list', color: 'var(--lead)' },
  wechat: { text: '微信', icon: 'wechat-pay', color: '#09b83e' },
  alipay: { text: '支付宝', icon: 'alipay', color: '#1677ff' },
  card: { text: '使用银行卡支付', icon: 'card', color: '#f08a24' },
  huabei: { text: '花呗支付', icon: 'flower-o', color: '#1677ff' },
} satisfies Record<string, ChannelLook>

export function lookOf({ type, channel = 0, extra }: PaymentChannelItem): ChannelLook {
  const looks: Record<number, ChannelLook | undefined> = {
    [ChannelType.account]: channelLooks.account,
    [ChannelType.wechat]: channelLooks.wechat,
    [ChannelType.alipay]: channelLooks.alipay,
    [ChannelType.boundCard]: { text: extra?.bank_name ?? '', bank_code: extra?.bank_code },
    [ChannelType.newCard]: channelLooks.card,
    [ChannelType.bankApp]: bankApps[channel],
    [ChannelType.huabei]: channelLooks.huabei,
  }
  // Types not mapped above, such as coins and balance, get an empty text instead of undefined.
  return looks[type] ?? { text: '' }
}
