import type { Outside } from '../../src/runtime/browser/outside'
import { ask, escape } from './sheet'

/** The amount, in whichever member the order has it. */
function amountOf(order: object) {
  const amount = Object.entries(order).find(([name]) => /amount|amt|money|price/i.test(name))?.[1]
  return amount === undefined ? '' : `<strong>¥${escape(amount)}</strong>`
}

const counter = (title: string, detail: string) =>
  ask(
    'payment',
    `<div class="outside-panel">
      <h2>${title}</h2>
      <p>Vexa协会</p>${detail}
      <button class="outside-lead" value="pay">确认支付</button>
      <button class="outside-plain" value="cancel">取消支付</button>
    </div>`,
  )

export const payment: Outside['payment'] = {
  async pay(order) {
    if ((await counter('银行支付', amountOf(order))) === 'pay') return { code: 0, message: '支付成功' }
    throw { code: -2, message: '用户取消支付' }
  },
  async openMiniProgram(path) {
    const paid = (await counter('微信支付', `<small>${escape(path)}</small>`)) === 'pay'
    if (paid) await fetch('/outside/paid', { method: 'POST', body: path })
  },
}
