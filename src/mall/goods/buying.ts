/*
 * Puts goods into the cart or takes them straight to an order, in both cases only once the
 * authentication check has passed. Buying asks the server first, then opens the order, the user's
 * own unpaid order of the same goods, or a toast with the refusal. `sending` belongs to the
 * requests of `buyNow`; `addToCart` posts on its own under `oncePerTap`.
 */
import { checkAuthenticationState } from '@/core/authentication'
import type { FromData } from '@/core/from_data'
import type { Figure } from '@/core/format'
import { post } from '@/core/server'
import { isHere } from '@/navigation/openers/common'
import { OpenMakeOrderView, OpenWaitPaymentOrder } from '@/navigation/openers/orders'
import { runtime } from '@/runtime'
import { oncePerTap, useSending } from '@/widgets/forms/form'
import { SHOW_CART } from '../orders/cart/cart'
import type { ConfirmOrder } from '../orders/confirm/confirm_order'
import { mayHaveLostOrder, unpaidOrders } from '../orders/confirm/lost_order'
import { refusalText } from './goods_details'

/** What the buttons of goods at a fixed price do. */
export function useBuying() {
  const { send, sending } = useSending()

  /** Gives the cart's new number of entries, where it is known. */
  const addToCart = oncePerTap(async (key: string) => {
    if (!checkAuthenticationState()) return
    const body = { key: [key], count: 1 }
    const options = { expect: 'any', tells: SHOW_CART } as const
    // The answer may be null, so a success can give undefined just as a failure does.
    const reply = await post<{ count?: Figure } | null>('cart-take-y.html', body, options)
    if (!reply.ok) return
    runtime.dialogs.toast('添加成功，请到购物车查看')
    return reply.data?.count
  })

  async function buyNow(key: string, ...from: [strFrom: string, strRefreshEvent?: FromData['RefreshEvent']]) {
    if (!checkAuthenticationState()) return
    const body = { product: [key], count: 1 }
    const reply = await send<ConfirmOrder>('buy.html', body, { expect: ['product'], changes: false })
    if (!reply.ok || !isHere()) return
    // Status 0 gives an empty text and leads to the order, 5 gives "超过限购数量", and a missing status
    // gives the general error text, so it isn't ordered.
    const refusal = refusalText(reply.data.product[0]?.status)
    if (!refusal) return OpenMakeOrderView(reply.data, true, false, ...from)
    const isFor = ({ product }: { product?: { unique_key: string }[] | null }) =>
      product?.some(({ unique_key }) => unique_key === key)
    // It may be the user's own order that holds the last one.
    const own = mayHaveLostOrder() && (await unpaidOrders({ silent: true }))?.find(isFor)
    // Looking up unpaid orders takes time as well, so the page is checked a second time.
    if (!isHere()) return
    if (own) OpenWaitPaymentOrder(own.unique_key)
    else runtime.dialogs.toast(refusal)
  }

  return { addToCart, buyNow, sending }
}
