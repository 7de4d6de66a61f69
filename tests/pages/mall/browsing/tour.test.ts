/*
 * Gives `tour` the mall's pages for browsing, with the lists that need extras opened once for each
 * kind they can show. Small builders make the entries that differ in a key alone.
 */
import { FESTIVAL } from '../../../../sample/mall/festival'
import type { TestPhone } from '../../phone'
import { enter, tour } from '../../tour'

const festival = { page: 'vexa_shopping_main', extras: { unique_key: FESTIVAL } } as const
/**
 * The key doubles as the entry's name, which tells apart the entries of one page.
 */
const famousList = (unique_key: string) =>
  ({ page: 'vexa_shopping_famous_list_main', name: unique_key, extras: { unique_key } }) as const
const collection = (unique_key: string) =>
  ({ page: 'vexa_mall_classify_goods_list_main', name: unique_key, extras: { unique_key } }) as const

tour([
  { page: 'vexa_online_mall_index' },
  {
    page: 'vexa_online_mall_index',
    name: 'older',
    // Switches the sample to the older home before this entry opens, so the same page is toured
    // with both homes.
    before: ({ sample }: TestPhone) => sample.play('olderMallHome'),
  },
  { page: 'vexa_online_mall_classify_main' },
  { page: 'vexa_mall_customer_service' },
  {
    page: 'vexa_mall_goods_list_index',
    extras: { Coupons: { unique_key: 'all10', use_limit: 99, amount: 10 } },
  },
  { page: 'vexa_mall_goods_list_main', extras: { CateType: 'purchase' }, taps: ['切换为双列'] },
  { page: 'vexa_mall_goods_list_main', name: 'lots', extras: { CateType: 'auction' }, taps: ['切换为双列'] },
  { page: 'vexa_mall_goods_list_search_main', name: 'before a search', extras: { CateType: 'all' } },
  { page: 'vexa_mall_goods_list_search_main', extras: { CateType: 'all' }, taps: [enter('足环')] },
  collection('breeding'),
  collection('champions'),
  { page: 'vexa_mall_exhibition_pigeon_main' },
  { page: 'vexa_mall_seller_list_main' },
  { page: 'vexa_shopping_famous_pigeon_mall' },
  famousList('auction'),
  famousList('purchase'),
  famousList('seller'),
  festival,
  { ...festival, taps: ['名鸽会场'] },
])
