/*
 * Checks on a small screen that the controls a bidder needs are within sight on six bidding pages.
 * One test body runs over a table that gives the page, its extras, the window with the controls
 * and their names.
 */
import { test } from 'vitest'
import { lotsOf } from '../../../sample/auction/house'
import { ADVERTISED_LOT } from '../../../sample/auction/lots'
import { lotKey, named } from '../../../sample/auction/sessions'
import type { PageExtras } from '../../../src/core/windows'
import { eventually, startPhone } from '../phone'
import { isInSight } from '../steps'
import { as, UNASKED } from './bidding/bidder'

const rewarded = { GoodsId: lotKey(named.live, 4) }

test.each<[page: keyof PageExtras, extras: object, shown: string, needed: string[]]>([
  [
    'auction_topic/auction_hall_onebyone_main',
    { unique_key: named.oneByOneHall.key },
    'auction_topic/auction_hall_onebyone_sub',
    ['减价', '加价', '我要出价'],
  ],
  [
    'auction_hall_main',
    { unique_key: named.videoHall.key },
    'auction_hall_sub',
    ['减价', '加价', '我要出价'],
  ],
  [
    'mall/sc_auction_hall_new_main',
    { unique_key: named.videoHall.key },
    'mall/sc_auction_hall_new_sub',
    ['切换镜头', '基因', '血统', '确认出价'],
  ],
  [
    'mall/sc_auction_goods_detail',
    { GoodsId: ADVERTISED_LOT },
    'mall/sc_auction_goods_detail',
    ['进入查看', '当前出价￥', '关注', '提醒', '我要竞拍'],
  ],
  ['auction_details', rewarded, 'auction_details', ['当前价', '+关注', '红包奖励', '一口价购买', '我要竞拍']],
  ['auction_place_bid_page', rewarded, 'auction_place_bid_page_sub', ['当前价', '减价', '加价', '出价竞拍']],
])('on a short phone %s shows what a bidder needs', async (page, extras, shown, needed) => {
  const phone = await startPhone({ as, storage: UNASKED, isOwn: true })
  // Fills in a picture just for lots that have none, before the page is opened, so that whichever
  // lot comes up has genes to show.
  for (const lot of lotsOf(phone.sample, named.videoHall)) lot.dna ??= '/dna.png'
  await phone.host.setViewportSize({ width: 375, height: 553 })
  // The table mixes pages with different extras, which the types can't pair up; the casts have no
  // effect at run time.
  await phone.open(page as 'auction_details', extras as PageExtras['auction_details'])
  const screen = phone.screen(shown as 'auction_details')
  for (const name of needed) {
    // A control may be named by its label or by its text, and several may match, so the first one
    // counts.
    const found = screen.getByLabel(name, { exact: true }).or(screen.getByText(name, { exact: true }))
    await eventually(() => isInSight(found.first())).toBe(true)
  }
})
