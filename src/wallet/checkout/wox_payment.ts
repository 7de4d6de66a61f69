import { GetFromData } from '@/core/from_data'
import type { HttpBody } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { openPage } from '@/navigation/openers/common'
import { runtime } from '@/runtime'
import { showOlderCardFailure } from '../banks/card_failure'
import { PaymentChannelId, type OrderPayState } from '../payment/payment_records'
import { NOT_INSTALLED, PaymentRun } from '../payment/payment_run'
import { endCheckout } from './end_checkout'

export const channelOfPlatform = {
  wxpay: PaymentChannelId.wechat,
  alipay: PaymentChannelId.alipay,
  adapay_wxpay: PaymentChannelId.wechatProgram,
  adapay_alipay: PaymentChannelId.alipayAddress,
  bank: PaymentChannelId.bankCard,
}
export type PaymentPlatform = keyof typeof channelOfPlatform

let run: PaymentRun | undefined

/**
 * The older way to pay through a channel: `woxPaymentRequest('wxpay', 'POST', paymentPath(key), { channel: 3 }, false,
 * onPaid)`. The user reads every failure. A bank card goes on to its own page, which opens the success page itself.
 */
export async function woxPaymentRequest(
  platform: PaymentPlatform,
  _method: 'POST',
  url: string,
  body: HttpBody,
  _waiting: false,
  onSucceed?: (order: OrderPayState) => void,
) {
  if (run?.isMasked) return
  run?.end()
  const orderKey = decodeURIComponent(/payment-([^/]+)\.html$/.exec(url)![1]!)
  const channel = channelOfPlatform[platform]
  const mine = (run = new PaymentRun(orderKey, {
    paid: (order) => (onSucceed ? onSucceed(order) : endCheckout(orderKey, order)),
    failed: (code, message) => void (code !== NOT_INSTALLED && runtime.dialogs.toast(message || '支付失败')),
  }))
  mine.cover()
  if (!(await mine.isDue())) return mine.end()
  const info = await mine.request(channel, body, {
    codes: { [Code.cardRefused]: () => showOlderCardFailure(false) },
  })
  if (!info) return
  if (platform !== 'bank') return mine.handOff(channel, info)
  // Until the card's page lies over the button.
  setTimeout(() => mine.end(), 500)
  openPage('bank_payment/bank_payment_main', {
    unique_key: orderKey,
    PayOrderData: info.result,
    FromData: GetFromData(),
  })
}
