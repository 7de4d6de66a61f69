/*
 * Hands the shared tour a list of coupon pages, some with the account that looks at them and with
 * taps that lead on, such as entering a code or ticking the whole list.
 */
import { enter, tour } from '../../tour'
import { couponHoarder } from '../../../../sample/wallet/coupons'

const as = '10026001'

tour([
  { page: 'mall_details_coupons_list_main', as, extras: { GoodsId: 'sp4001' } },
  { page: 'coupons_center_main' },
  { page: 'coupons_center_main', as, taps: ['通用'] },
  { page: 'coupons_center_main', taps: ['足环'] },
  { page: 'coupons_exchange_main', as },
  { page: 'coupons_exchange_main', as, name: 'redeemed', taps: [enter('VEXA1001')] },
  { page: 'my_coupons_main', as },
  { page: 'my_coupons_main', as: couponHoarder.account, taps: ['失效(99+)'] },
  { page: 'my_coupons_main', as, taps: ['管理', '全选'] },
])
