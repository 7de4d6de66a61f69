/*
 * Tours goods in several states, among them goods with an activity, with gifts and for pick-up, as
 * well as the pages of gifts, exhibition pigeons and lots. The names keep apart the entries that
 * share one page.
 */
import { lotKey, named } from '../../../../sample/auction/sessions'
import { tour } from '../../tour'

const article = (name: string, GoodsId: string) =>
  ({ page: 'mall_details_main', name, extras: { GoodsId } }) as const

tour([
  article('in an activity', 'sp4002'),
  article('rings before an activity', 'sp4004'),
  article('a pigeon to pick up', 'sp4503'),
  { ...article('gifts', 'sp4001'), taps: ['每购买1件商品可领取1件赠品'], shows: 'half_exhibition_gift_list' },
  { page: 'goods/gift_goods_details', extras: { GoodsId: 'sp4010' } },
  { page: 'mall_exhibition_pigeon_detail', extras: { GoodsId: 'zs7001' } },
  { page: 'mall_goods_detail_reminder' },
  { page: 'auction_details', extras: { GoodsId: lotKey(named.live, 4) } },
])
