/*
 * Reads an unpaid order together with what the buyer has chosen on its page. `withOrdersOwn`
 * merges the two, and its result is what `editFields` turns into request fields and what
 * `lacksMode` and `needsAddress` can judge by its `transport`. The functions change neither the
 * order nor the choices.
 */
import { PostageType, TransportType } from '@/mall/goods/postage'
import { moneyText } from '@/core/money'
import { transportFields, type TransportChoices } from '../editing/shipping'
import type { Choices } from '../editing/order_edits'
import type { MallOrder, OrderGoods } from '../records/mall_order'

const goodsOf = ({ seller }: MallOrder) => seller.flatMap(({ product }) => product)

/**
 * Only here does the buyer have a mode to choose. `modesOf` relies on this test, as it takes
 * `transport` to be there.
 */
export const offersModes = ({ postage_type, transport }: OrderGoods) =>
  Number(postage_type) === PostageType.bySeller && Boolean(transport?.length)

/** With the place of the pick-up, which the order names beside them. */
export const modesOf = ({ transport, transport_tel: tel, transport_address: address }: OrderGoods) =>
  transport!.map((mode) => ({ tel, address, ...mode }))

/** What the order has, for all that the buyer hasn't chosen yet. */
export function withOrdersOwn(order: MallOrder, choices: Choices): Choices {
  // A `transport_type` of 0 or none means that no mode is set yet, so those goods are left out and
  // `lacksMode` still finds them.
  const own = goodsOf(order)
    .filter((goods) => offersModes(goods) && Number(goods.transport_type))
    .map((goods) => [goods.unique_key, { type: goods.transport_type, price: goods.transport_price }])
  // An address that the order already has goes before the one in `choices`, which counts only
  // while the order has no addressee.
  const address = order.addressee ? order.address_id : choices.address
  // The buyer's modes are spread last and win: if the order has type 1 for an item and the buyer
  // has picked 2, the result is 2.
  return { ...choices, address, transport: { ...Object.fromEntries(own), ...choices.transport } }
}

/**
 * An address id of 0 or an empty one becomes undefined. Remarks aren't among the fields.
 */
export const editFields = ({ address, transport = {}, coupon }: Choices) => ({
  address: address || undefined,
  transport: transportFields(transport),
  coupon,
})

export const lacksMode = (order: MallOrder, chosen: TransportChoices) =>
  goodsOf(order).some((goods) => offersModes(goods) && !chosen[goods.unique_key])

export function needsAddress(order: MallOrder, chosen: TransportChoices) {
  const type = Number(goodsOf(order).at(-1)?.postage_type)
  if (type !== PostageType.bySeller) return type !== PostageType.pickUp
  const modes = Object.values(chosen)
  // Without any mode chosen an address is needed, and one mode other than pick-up among several is
  // enough to need it.
  return !modes.length || modes.some(({ type }) => Number(type) !== TransportType.pickUp)
}

/** Nothing while nothing has been paid. */
export function partPaymentText({ total, user_amount, dcoin_discount }: MallOrder) {
  // An amount that is missing or 0 gives false and is filtered out, so each part appears only when
  // something was paid that way.
  const parts = [
    Number(user_amount) > 0 && `，账户余额已支付¥${moneyText(user_amount)}`,
    Number(dcoin_discount) > 0 && `，鸽币已抵扣支付¥${moneyText(dcoin_discount)}`,
  ].filter(Boolean)
  return parts.length ? `订单总额¥${moneyText(total)}${parts.join('')}` : ''
}
