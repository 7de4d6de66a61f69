/*
 * Tours the cart, the order pages and the pages around them, nearly all as the fancier. Entries
 * that need more than a fixed order key prepare the sample first, through a function given as
 * extras or before, and some go on with taps once the page is open. Where a page occurs more than
 * once, the name, the taps or the extras tell its entries apart.
 */
import type { TestPhone } from '../../phone'
import { tour } from '../../tour'
import { fancier } from '../../wallet/paying'
import { ask, buy, fillCart, withGifts } from './ordering'

const as = fancier.account

function settled(phone: TestPhone) {
  // Four articles lie in the cart, but only the first three are confirmed; the last is the one
  // picked by key instead of by search. The association's answer is what the page gets as its
  // order.
  const product = fillCart(phone)
    .slice(0, 3)
    .map(({ key }) => key)
  return { OrderData: ask(phone, 'order-confirm.html', { product }) }
}

function gifts(phone: TestPhone) {
  // Bought as the fancier, the same account under which the gift pages are then opened.
  buy(phone, withGifts(phone))
  return { GoodsId: withGifts(phone).key }
}

/**
 * Stands among the taps as a function, because filling a field and pressing a key can't be given
 * as a text to tap.
 */
async function search(phone: TestPhone) {
  const field = phone.screen('order_myorder_search').getByPlaceholder('请输入关键字')
  await field.fill('鸽')
  await field.press('Enter')
}

/**
 * The const assertion keeps the page's name as a literal type; as a plain string it would no
 * longer say which page is meant.
 */
const detail = (name: string, orderKey: string) =>
  ({ page: 'mall/order/order_detail_by_finish', as, name, extras: { orderKey } }) as const

// The first entry shows the cart as it is, the second after fillCart has put its four articles in.
tour([
  { page: 'shopping_cart', as, name: 'empty' },
  { page: 'shopping_cart', as, before: fillCart },
  { page: 'mall/order/order_submit_by_normal', as, extras: settled, optional: true },
  { page: 'mall/order/order_submit_by_normal', as, extras: settled, taps: ['平台优惠券'] },
  { page: 'mall/order/order_submit_by_normal', as, extras: settled, taps: ['订单备注'] },
  { page: 'mall/order/half_order_select_gift', as, extras: gifts },
  { page: 'half_select_gift_list', as, extras: gifts },
  { page: 'mall/order/wait_payment_order', as, name: 'goods', extras: { orderKey: 'dd9001' } },
  { page: 'mall/order/wait_payment_order', as, name: 'won lot', extras: { orderKey: 'dd9002' } },
  detail('pickup', 'dd9006'),
  detail('shipped', 'dd9007'),
  detail('picked up', 'dd9010'),
  detail('partly lacking', 'dd9013'),
  detail('refused', 'dd9014'),
  { page: 'mall/order/order_list_main', as },
  { page: 'mall/order/order_list_main', as, taps: ['待发货(3)'] },
  {
    page: 'mall/order/order_list_main',
    as,
    taps: [
      (phone) => phone.screen('mall/order/order_list_normal').locator('.several button').first().click(),
    ],
    name: 'goods of an order',
  },
  { page: 'mall/order/order_list_main', as, name: 'points', extras: { OrderCate: 'integral' } },
  { page: 'mall/order/order_detail_by_integral', as, extras: { orderKey: 'jf8004' } },
  { page: 'mall/order/order_site_fetch', as, extras: { orderKey: 'dd9006' } },
  { page: 'auction_scene_receive_main', as, extras: { OrderId: 'dd9006' } },
  { page: 'mall/sc_my_center_main', name: 'visitor' },
  { page: 'mall/sc_my_center_main', as },
  { page: 'order_myorder_search', as, taps: [search] },
  { page: 'kdniao' },
])
