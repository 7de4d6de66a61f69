import * as Code from '@/core/result_codes'
import { post, reportFailure } from '@/core/server'
import { runtime } from '@/runtime'
import { shallowRef, watch } from 'vue'
import { appliedCoupons, NO_COUPON } from '../editing/coupon_choice'
import { useOrderEdits, type Choices } from '../editing/order_edits'
import { transportFields } from '../editing/shipping'
import { isConfirmOrder, type ConfirmOrder } from './confirm_order'

/** The order isn't there any more, or has other goods. */
const REPLACED = [Code.orderGone, Code.goodsGone]

/** The order under confirmation, kept in step with the server, which places whatever it holds. */
export function useHeldOrder(first: ConfirmOrder) {
  const order = shallowRef(first)
  const edits = useOrderEdits()
  const defaultKey = first.product[0]?.unique_key ?? ''
  /** An answer was lost, so the server may hold something else than the page shows. */
  let isInDoubt = false

  function take(answer: ConfirmOrder, choices = edits.taken.value) {
    const address = answer.address?.id ? answer.address : order.value.address
    order.value = { ...answer, address }
    const coupon = { ...choices.coupon, ...appliedCoupons(answer.coupon) }
    return (edits.taken.value = { ...choices, address: address?.id, coupon })
  }
  take(first)

  const change = (edit: Choices, { key = defaultKey, count }: { key?: string; count?: number } = {}) =>
    edits.edit(edit, async (edited) => {
      // Which coupons go with one that is picked, the server decides.
      const choices = edit.coupon ? { ...edited, coupon: edit.coupon } : edited
      const { address, remarks = '', transport = {}, coupon } = choices
      async function send() {
        const fields = { address, remarks, transport: transportFields(transport), coupon }
        const reply = await post<ConfirmOrder>(
          `order-confirm-take-${encodeURIComponent(key)}.html`,
          // One that may have been counted already isn't sent again.
          { ...fields, count: isInDoubt ? undefined : count },
          { expect: isConfirmOrder, changes: false, reportsLater: true },
        )
        const isUnsent = !reply.ok && reply.detail === 'offline'
        if (!isUnsent && (reply.ok || reply.kind !== 'refused')) isInDoubt = !reply.ok
        return reply
      }
      let reply = await send()
      if (isInDoubt) reply = await send()
      if (reply.ok) return take(reply.data, choices)
      const isReplaced = REPLACED.includes(reply.code!)
      reportFailure(isReplaced ? { ...reply, text: '选择的商品为无效商品，请重新选择' } : reply, {
        asksForLogin: true,
      })
    })

  const gist = ({ address, product }: ConfirmOrder) => [
    address && [address.state, address.city, address.address, address.addressee, address.tel].map(String),
    product.map(({ unique_key, buy_count, gift }) => [unique_key, Number(buy_count), gift]),
  ]
  const seenNow = () => JSON.stringify([Number(order.value.total), gist(order.value)])
  // A new start of the app would lose what the user has chosen.
  watch(seenNow, () => (runtime.window.busy = true))

  return {
    order,
    choices: edits.shown,
    take,
    change,
    settled: edits.settled,
    /** Tells the order from others. A coupon doesn't: the next order no longer has it. */
    subject() {
      const { remarks = '', transport = {} } = edits.taken.value
      return JSON.stringify([gist(order.value), remarks, transport])
    },
    /** Waits for the changes, and tells whether the server holds what the user has seen. */
    async isAsShown() {
      if (!(await edits.settled())) return false
      const seen = seenNow()
      const { coupon } = edits.taken.value
      if (!(await change({ coupon: appliedCoupons(order.value.coupon, NO_COUPON) }))) return false
      // One that doesn't hold now may do so with another count.
      edits.taken.value = { ...edits.taken.value, coupon }
      if (seenNow() === seen) return true
      runtime.dialogs.toast('订单信息已更新，请确认后再提交')
      return false
    },
  }
}
