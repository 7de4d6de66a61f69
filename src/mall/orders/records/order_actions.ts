/*
 * Opens an order's page and lets the user cancel, remove or receive an order. Each action builds
 * its path, asks for consent and hands both to `act`, which sends the request and answers with an
 * object when it is done and with undefined otherwise. The actions turn that into a boolean for
 * the page. `points` chooses other paths, and `older` another dialog and queued sending.
 */
import { tellOfChange } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { OpenRaffleView } from '@/navigation/openers/activities'
import { OpenOrderDetailsView, type OrderDetailExtras } from '@/navigation/openers/orders'
import { runtime } from '@/runtime'
import { openCouponGoods } from '@/wallet/coupons/coupon_goods'
import { agrees } from '@/widgets/dialogs/agrees'
import { confirm } from '@/widgets/dialogs/confirm'
import { useSending } from '@/widgets/forms/form'
import { RAFFLE_TICKET, type ActivityReward } from '../paid/activity_reward'
import type { OrderStatus } from './mall_order'
import { isUnpaid } from './order_states'

/**
 * `extras` is spread last, so a field of the same name there wins over the two set here.
 */
export const openOrder = (orderKey: string, order: OrderStatus, extras: OrderDetailExtras) =>
  OpenOrderDetailsView(orderKey, {
    nPayType: isUnpaid(order) ? 1 : 2,
    nOrderStatus: Number(order.status),
    ...extras,
  })

/** The page stays for a second, until the one that it has opened covers it. */
export const closeSoon = () => void setTimeout(() => runtime.window.close(), 1000)

/** Each asks the user, then the server, and tells whether it has been done. */
export function useOrderActions({ points = false, older = false } = {}) {
  const { send } = useSending()

  // `done` is the reply code that also counts as success, such as `Code.orderCancelled` for an
  // order that is to be cancelled.
  async function act(isWanted: boolean, path: string, done = 0) {
    if (!isWanted) return
    const reply = await send<{ activity_receive?: ActivityReward[] } | null>(path, null, {
      expect: 'any',
      queued: older,
      codes: { [done]: () => {} },
    })
    // Callers test the result for truth, so a reply without data must still give an object.
    if (reply.ok) return reply.data ?? {}
    if (reply.code === done) return {}
    // The order has run out, or was settled elsewhere.
    if (reply.code) tellOfChange()
  }

  return {
    async cancel(orderKey: string) {
      const isWanted = await agrees('您确认要取消订单吗？')
      const path = `order-cancel-${encodeURIComponent(orderKey)}.html`
      return Boolean(await act(isWanted, path, Code.orderCancelled))
    },

    async remove(orderKey: string, order: OrderStatus) {
      const key = encodeURIComponent(orderKey)
      // Unpaid and paid orders are deleted through different paths: an unpaid order 'a' uses
      // order-waitDel-a.html, or order-point-waitDel-a.html among points orders.
      const action = isUnpaid(order) ? 'waitDel' : 'succDel'
      const path = points ? `order-point-${action}-${key}.html` : `order-${action}-${key}.html`
      const done = await act(await agrees('您确认要删除订单吗？'), path, Code.orderGone)
      if (done) runtime.dialogs.toast('删除订单成功')
      return Boolean(done)
    },

    async receive(orderKey: string) {
      const key = encodeURIComponent(orderKey)
      // This dialog answers with the number of the button, where 1 is consent; `agrees` gives the
      // boolean itself.
      const isWanted = older
        ? (await runtime.dialogs.confirm('是否确认收货', '')) === 1
        : await agrees('您是否确认收货？')
      const done = await act(
        isWanted,
        points ? `order-point-success-${key}.html` : `order-success-${key}.html`,
      )
      if (!done) return false
      // Only the first reward is offered, and none for points orders or in the older pages.
      const reward = points || older ? undefined : done.activity_receive?.[0]
      // The offer isn't awaited: the caller learns of the receipt at once, while the user may
      // still be deciding.
      if (reward) void offerReward(reward)
      else runtime.dialogs.toast('交易成功')
      return true
    },
  }
}

async function offerReward({ type, unique_key = '', coupon }: ActivityReward) {
  const isTicket = Number(type) === RAFFLE_TICKET
  const ConfirmTipText = `恭喜您获得 <b style="color: var(--price)">${isTicket ? '抽奖券1张' : '优惠券1张'}</b>，是否立即使用？`
  // Buttons count from 0, so 1 is '立即使用'; any other answer leaves the reward unused.
  if ((await confirm({ ConfirmTipText, buttons: ['取消', '立即使用'] })) !== 1) return
  if (isTicket) OpenRaffleView(unique_key, 'orderDetail')
  else if (coupon) openCouponGoods(coupon)
}
