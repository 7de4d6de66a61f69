/*
 * Tours the shops and the sub-mall, as a visitor throughout, since no entry names an account.
 * Small builders give the entry of a shop, of the sub-mall and the tap on a shop's tab; the list
 * spreads them and adds what differs.
 */
import type { TestPhone } from '../../phone'
import { tour } from '../../tour'

/**
 * The key also serves as the name, which keeps the two shops' entries apart. Entries that spread
 * this one and open another tab replace the name.
 */
const shop = (unique_key: string) =>
  ({ page: 'seller_online_mall_index', name: unique_key, extras: { unique_key } }) as const
const own = { unique_key: 'dp301' }
const subMall = { page: 'mall/corvel/genuine_subject_index' } as const
/**
 * Looks for a tab by its role and in the shop's home screen only, so the same words elsewhere
 * aren't tapped.
 */
const tab = (name: string) => (phone: TestPhone) =>
  phone.screen('seller_online_mall_home').getByRole('tab', { name }).click()

tour([
  shop('dp301'),
  shop('dp306'),
  { ...shop('dp301'), name: 'goods', taps: [tab('普通商品')] },
  { ...shop('dp301'), name: 'points', taps: [tab('积分商品')] },
  { ...shop('dp306'), name: 'show pigeons', taps: [tab('名鸽展示')] },
  { ...shop('dp306'), name: 'sessions', taps: [tab('拍卖专题')] },
  { ...shop('dp306'), name: 'lots', taps: [tab('拍卖商品')] },
  { page: 'seller_online_mall_classify', extras: own },
  { page: 'seller_classify_goods_list_main', extras: { ...own, GroupId: 1 } },
  { page: 'seller_discount_goods_list_main', extras: own, taps: ['切换为双列'] },
  { page: 'seller_mall_info_main', extras: own },
  { page: 'seller_mall_info_main', extras: own, taps: ['相册'] },
  subMall,
  { ...subMall, taps: ['名鸽优选'] },
  { ...subMall, taps: ['搜索'], shows: 'mall/corvel/genuine_subject_menu' },
  { ...subMall, taps: ['拍卖'] },
  { ...subMall, taps: ['资讯'] },
  { page: 'mall/corvel/genuine_report_list_main' },
  { page: 'mall/corvel/genuine_seller_intro', extras: { unique_key: 'dp306' } },
])
