import type { Outside } from '../../src/runtime/browser/outside'
import { ask, escape } from './sheet'

/** The amount, in whichever member the order has it. */
function amountOf(order: object) {
  const amount = Object.entries(order).find(([name]) => /amount|amt|money|price/i.test(name))?.[1]
  return amount === undefined ? '' : `<strong>¥${escape(amount)}</strong>`
}

/** Asks for the money; the association hears of it when it is paid, not the app. */
async function charge(title: string, detail: string, order: string) {
  const answer = await ask(
    'payment',
    `<div class="outside-panel">
      <h2>${title}</h2>
      <p>收款方：Vexa协会</p>${detail}
      <button class="outside-lead" value="pay">确认支付</button>
      <button class="outside-plain" value="cancel">取消支付</button>
    </div>`,
  )
  if (answer === 'pay')
    await fetch('/api/outside-payment.html', { method: 'POST', body: new URLSearchParams({ order }) })
  return answer === 'pay'
}

export const payment: Outside['payment'] = {
  async pay(order) {
    if (await charge('银行卡支付', amountOf(order), JSON.stringify(order)))
      return { code: 0, message: '支付成功' }
    throw { code: -2, message: '用户取消支付' }
  },
  openMiniProgram: (path) => void charge('微信支付', `<small>${escape(path)}</small>`, path),
}
