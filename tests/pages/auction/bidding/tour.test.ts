/*
 * Hands the shared tour a table of auction pages to open, most of them about one advertised lot,
 * with the extras each page gets and, where one is given, the account in use. A page that is
 * opened more than once carries a name to tell the cases apart. Where a page should have a proxy
 * bid to show, a step places it beforehand.
 */
import { lotOf } from '../../../../sample/auction/house'
import { ADVERTISED_LOT } from '../../../../sample/auction/lots'
import { listedLot, topicInfo } from '../../../../sample/auction/records'
import { lotKey, named } from '../../../../sample/auction/sessions'
import type { TestPhone } from '../../phone'
import { tour } from '../../tour'
import { as, bidBy } from './bidder'

const extras = { GoodsId: ADVERTISED_LOT }
const rewarded = { GoodsId: lotKey(named.live, 4) }
const setProxy = (phone: TestPhone) => bidBy(phone, as, lotOf(phone.sample, ADVERTISED_LOT)!, 8000, true)

tour([
  { page: 'mall/sc_auction_offer_bid_page', extras, as },
  { page: 'mall/sc_auction_offer_bid_page', name: 'with a proxy', extras, as, before: setProxy },
  { page: 'auction_offer_price_confirm', extras: { ConfirmTipText: '您是否出价 600 元？' } },
  { page: 'auction_letter_commitment' },
  { page: 'auction_ladder_price_info', name: 'bands', extras: { AddPriceType: 2 } },
  { page: 'auction_ladder_price_info', name: '258', extras: { AddPriceType: 3 } },
  { page: 'auction_ladder_price_info', extras: { AddPriceType: '1000', unique_key: 'jt1' } },
  { page: 'mall/sc_proxy_offer_agreement', extras },
  { page: 'mall/sc_auction_proxy_bid_main', extras, as, before: setProxy },
  { page: 'mall/sc_offer_record_main', extras, as, before: setProxy },
  { page: 'mall/sc_offer_record_main', name: 'no bids', extras: { GoodsId: lotKey(named.coming, 0) } },
  { page: 'auction_place_bid_page', extras: rewarded, as },
  { page: 'auction_details', extras: rewarded, taps: ['红包奖励'], shows: 'half_offer_target_reward' },
  { page: 'auction_offer_record', extras },
  {
    page: 'fixtures/older_rows',
    // This is a function because the lot and the topic are built from the tour's own sample, which
    // doesn't exist yet when the table is written. The empty session keeps the topic free of any
    // account.
    extras: ({ sample }) => ({
      goods: listedLot(sample, lotOf(sample, ADVERTISED_LOT)!),
      topic: topicInfo({ sample, session: {} }, named.parent),
    }),
  },
])
