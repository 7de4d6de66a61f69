/*
 * Lists the auction lot screens for the shared `tour`: an entry names a page and, where needed,
 * the extras it opens with, the user, the taps that follow and the page that shows after them.
 * Many entries open one advertised lot and differ in their taps, while others pick a lot by
 * session and index to get another state, such as coming or ended. The card entries build their
 * extras from the phone, since the lots come out of its own sample data.
 */
import { lotsOf } from '../../../../sample/auction/house'
import { ADVERTISED_LOT } from '../../../../sample/auction/lots'
import { listedLot } from '../../../../sample/auction/records'
import { lotKey, named, singleLots } from '../../../../sample/auction/sessions'
import type { TestPhone } from '../../phone'
import { tour } from '../../tour'

const page = 'mall/sc_auction_goods_detail'
const extras = { GoodsId: ADVERTISED_LOT }
/**
 * Only the reminder entry opens as this user; the others pass no `as`.
 */
const as = '10026001'

/**
 * Takes the first lot of six sessions, so that one list holds cards in different states. The offer
 * is spread in last and therefore wins over an `offer` of the listed lot: each card bears status 2
 * and price 1200.
 */
const cards = ({ sample }: TestPhone) =>
  [named.parent, named.coming, named.ended, named.onSiteLater, named.rings, named.endPending].map(
    (session) => ({
      ...listedLot(sample, lotsOf(sample, session)[0]!),
      offer: { status: 2, price: 1200 },
    }),
  )

tour([
  { page, extras },
  { page, name: 'not started', extras: { GoodsId: lotKey(named.coming, 9) } },
  { page, name: 'sold', extras: { GoodsId: lotKey(named.ended, 1) } },
  { page, name: 'for show', extras: { GoodsId: lotKey(named.pigeons, 11) } },
  { page, name: 'one by one', extras: { GoodsId: lotKey(named.oneByOneHall, 25) } },
  { page, name: 'rings', extras: { GoodsId: lotKey(singleLots, 3) } },
  { page, extras, taps: ['出价'] },
  { page, extras, taps: ['同场'] },
  { page, extras, taps: ['账户/指南'] },
  { page, extras, taps: ['更多'], shows: 'mall/auction_opt_view' },
  { page, extras, as, taps: ['提醒'], shows: 'mall/sc_subscribe_remind' },
  { page, extras, taps: ['基因认证'], shows: 'auction_topic/half_dna_prove_exhibition' },
  { page, extras, taps: ['鸽主信息：'], shows: 'mall/sc_half_dove_owner_info' },
  { page, extras, taps: ['鸽主信息：', '查看详情'], shows: 'mall/sc_half_dove_owner_game_info' },
  { page: 'mall/sc_subscribe_remind_guid', extras: { top: 14 } },
  { page: 'auction_attention_matters' },
  { page: 'auction_details', extras, taps: ['查鸽主'], shows: 'auction_topic/half_dove_owner_info' },
  {
    page: 'auction_details',
    extras,
    taps: ['查鸽主', '查看详情'],
    shows: 'auction_topic/half_dove_owner_game_info',
  },
  { page: 'fixtures/lot_cards', extras: (phone) => ({ lots: cards(phone) }) },
  {
    page: 'fixtures/lot_cards',
    name: 'in other lists',
    extras: (phone) => ({ lots: cards(phone), variants: ['bid', 'mall', 'follow', 'older-bid', 'helper'] }),
  },
  {
    page: 'fixtures/lot_cards',
    name: 'two a row',
    extras: (phone) => ({ lots: cards(phone), variants: ['mall-double'] }),
  },
])
