/*
 * Turns a checkout's market information into the rows to pick from, and a picked row into a
 * payment. A row ties a platform to its channel number, and payByRow sends that number on with the
 * card's token, if there is one. The account's row is the exception: payByRow does nothing with
 * it, so its caller has to handle it.
 */
import { GetFromData } from '@/core/from_data'
import type { Amount } from '@/core/money'
import { HTTP_BASE_URL } from '@/core/settings'
import { openPage } from '@/navigation/openers/common'
import { runtime } from '@/runtime'
import { cardText, type BoundBankCard, type SupportBank } from '../banks/bank_pay_data'
import { channelLooks, type ChannelLook } from '../payment/channel_looks'
import { PaymentChannelId, paymentPath, type OrderPayState } from '../payment/payment_records'
import { channelOfPlatform, woxPaymentRequest, type PaymentPlatform } from './wox_payment'

export interface MarketInfo {
  bank_list?: SupportBank[]
  /** The channels that go through the aggregator. */
  control?: Partial<Record<'adapay_wxa' | 'adapay_alipay' | 'adapay_bank', number | string | boolean>> | null
  bind_card?: BoundBankCard[] | null
  /** The credit that the user may receive now. */
  credit_amount?: Amount
}

export interface CheckoutRow {
  platform: PaymentPlatform | 'self'
  channel: number
  token_no?: string
  look: ChannelLook
}

const row = (platform: PaymentPlatform, look: ChannelLook, token_no?: string): CheckoutRow => ({
  platform,
  channel: channelOfPlatform[platform],
  look,
  token_no,
})

/** Without market information: the account, and WeChat and Alipay where the phone can open them. */
export function checkoutRows({ control, bind_card }: MarketInfo, withAccount: boolean): CheckoutRow[] {
  const cards = bind_card ?? []
  const account: CheckoutRow = {
    platform: 'self',
    channel: PaymentChannelId.account,
    look: { ...channelLooks.account, text: '我的账户' },
  }
  // Two bound cards give three rows. The last has no token, which is how payByRow knows that a new
  // card is wanted.
  const banks = [
    ...cards.map((card) => row('bank', { text: cardText(card), bank_code: card.bank_code }, card.token_no)),
    row('bank', { ...channelLooks.card, text: cards.length ? '使用新卡支付' : '银行卡' }),
  ]
  // Number() makes 0, '0', false, null and a missing entry alike choose the direct platform.
  const apps = [
    row(Number(control?.adapay_wxa) ? 'adapay_wxpay' : 'wxpay', channelLooks.wechat),
    row(Number(control?.adapay_alipay) ? 'adapay_alipay' : 'alipay', channelLooks.alipay),
  ]
  // Banks need exactly 1, so '1' and true pass too; they don't depend on runtime.payment.
  return [
    ...(withAccount ? [account] : []),
    ...(runtime.payment ? apps : []),
    ...(Number(control?.adapay_bank) === 1 ? banks : []),
  ]
}

/** Pays by any row but the account's. */
export function payByRow(
  { platform, channel, token_no }: CheckoutRow,
  orderKey: string,
  BankList: SupportBank[],
  onPaid: (order: OrderPayState) => void,
) {
  if (platform === 'self') return
  // woxPaymentRequest reads the order's key back out of this address.
  const url = HTTP_BASE_URL + paymentPath(orderKey)
  // The form gets the return record instead of onPaid, which isn't called on this way.
  if (platform === 'bank' && !token_no) {
    const extras = { FromData: GetFromData(), url, platform, bodyData: { channel }, BankList }
    return void openPage('bank_payment/bind_bank_card_main', extras)
  }
  void woxPaymentRequest(platform, 'POST', url, { channel, token_no }, false, onPaid)
}
