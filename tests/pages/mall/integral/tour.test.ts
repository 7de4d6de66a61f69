/*
 * Tours the mall of points, its exchange pages and the records of an account, in the current and
 * the older form. Two small functions build the entries for a detail page, so goods and tickets
 * differ only by key and name.
 */
import { tour } from '../../tour'

const as = '10026001'
const goods = (GoodsId: string) =>
  ({ page: 'mall/integral/integral_goods_detail', as, extras: { GoodsId } }) as const
const older = (GoodsId: string) =>
  ({ page: 'integral_product_detail_main', as, extras: { GoodsId } }) as const
/**
 * Goods and entry tickets go on to this page when they are exchanged, and the entry says so; the
 * coupon's entry, with the same tap, names no further page.
 */
const confirmation = 'mall/integral/integral_exchange_confirm'

tour([
  { page: 'mall/integral/integral_mall_index' },
  { ...goods('jf4005'), name: 'goods' },
  { ...goods('jf7001'), name: 'entry ticket' },
  { ...goods('jf5001'), name: 'coupon', taps: ['立即兑换'] },
  { ...goods('jf4005'), name: 'goods', taps: ['立即兑换'], shows: confirmation },
  { ...goods('jf7001'), name: 'entry ticket', taps: ['立即兑换'], shows: confirmation },
  {
    page: 'mall/integral/integral_exchange_success',
    as,
    extras: { orderInfo: { point: 560, order_no: '17982960008006', pay_time: 1798296000 }, goodsType: 4 },
    optional: true,
  },
  { page: 'mall/integral/my_wallet_integral', as },
  { page: 'mall/integral/gain_integral_list', as },
  { page: 'mall/integral/my_integral_transaction_detail', as },
  { ...older('jf4005'), name: 'goods' },
  { ...older('jf6001'), name: 'raffle ticket' },
  { page: 'personal_integral_active', as, optional: true },
  { page: 'personal_integral_detail_main', as },
  { page: 'integral_gain_main', as },
  { page: 'personal_integral_progress_bar' },
])
