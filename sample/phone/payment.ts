/*
 * Plays the payment apps with one sheet that asks to pay or cancel. The ways to pay differ in how
 * they get the charge, as an object or out of a query string, and in whether the caller waits for
 * the answer. All of them depend on one stored flag for installed apps, except `request`, which
 * doesn't look at it.
 */
import type { Outside } from '../../src/runtime/browser/outside'
import { bankApps } from '../../src/wallet/payment/payment_records'
import { ask, escape } from './sheet'

const REMOVED = 'sample:no-payment-apps'

export const hasPaymentApps = () => !localStorage.getItem(REMOVED)
/**
 * Installing stores an empty string, which counts as not removed, just like a missing entry.
 */
export const installPaymentApps = (installed: boolean) => localStorage.setItem(REMOVED, installed ? '' : '1')

type Charge = { charge?: string; amount?: string; bank?: string }

/**
 * Takes what follows the last question mark, or the whole text without one:
 * `pay?charge=7&amount=20` gives charge 7 and amount 20.
 */
const chargeIn = (text: string): Charge => Object.fromEntries(new URLSearchParams(text.split('?').at(-1)))
const cancelled = { code: -2, message: '用户取消支付' }

/** Asks for the money; the association hears of it when it is paid, not the app. */
async function take(payer: string, { charge = '', amount }: Charge) {
  const answer = await ask(
    'payment',
    `<div class="outside-panel">
      <h2>${escape(payer)}</h2>
      <p>收款方：Vexa协会</p>
      <strong>¥${escape(amount)}</strong>
      <button class="outside-lead" value="pay">确认支付</button>
      <button class="outside-plain" value="cancel">取消支付</button>
    </div>`,
  )
  // Awaited before the answer is returned, so the charge has been posted by the time a payment
  // resolves.
  if (answer === 'pay')
    await fetch('/api/outside-payment.html', { method: 'POST', body: new URLSearchParams({ charge }) })
  return answer === 'pay'
}

export const payment: Outside['payment'] = {
  channels: async () =>
    ['wxpay', 'alipay', ...Object.keys(bankApps)].map((id) => ({ id, serviceReady: hasPaymentApps() })),

  async request(channel, orderText) {
    if (!(await take(channel === 'wxpay' ? '微信支付' : '支付宝', chargeIn(orderText)))) throw cancelled
  },

  async pay(order: Charge) {
    if (!hasPaymentApps()) throw { code: -10000, message: `您未安装${order.bank}App` }
    if (!(await take(`${order.bank}App`, order))) throw cancelled
    return { code: 0, message: '支付成功' }
  },

  async openApp(address) {
    if (!hasPaymentApps()) throw new Error('没有应用可以打开此地址')
    // Not awaited: the caller learns that the app has opened, not whether anything was paid.
    void take('支付宝', chargeIn(address))
  },

  openMiniProgram(path) {
    if (!hasPaymentApps()) throw new Error('您未安装微信')
    void take('微信小程序支付', chargeIn(path))
  },
}
