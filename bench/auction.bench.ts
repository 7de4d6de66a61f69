/*
 * Scrolls a list of 500 lot cards that are counting down, and times the way from a single card to
 * the page of its lot. Both tests build their cards with listedLot from the sample's own lots.
 */
import { test } from 'vitest'
import { allLots, lotOf, statusOf } from '../sample/auction/house'
import { ADVERTISED_LOT } from '../sample/auction/lots'
import { listedLot } from '../sample/auction/records'
import { named } from '../sample/auction/sessions'
import { cycle, times } from '../sample/kit'
import { opensQuickly, scrollsWithoutDroppedFrames } from './measure'
import { startPhoneWithPhotos } from './photos'

test('lot cards count down and scroll', async () => {
  const phone = await startPhoneWithPhotos()
  const { sample } = phone
  const running = allLots(sample).filter(
    (lot) => statusOf(lot, sample.clock.now()) === 2 && lot.plan.kind === 'network',
  )
  // There may be fewer running lots than 500, so cycle starts over with the first when they run
  // out, and lots can appear more than once.
  const product = times(500, (index) => listedLot(sample, cycle(running, index)))
  const list = await phone.open('mall/sc_auction_topic_detail_sub', {
    unique_key: named.pigeons.key,
    TopicDetailData: { product },
  })
  // The index counts from 0, so this is the last of the 500 cards.
  await list.locator('.lot-card').nth(499).waitFor()
  await scrollsWithoutDroppedFrames('500 lot cards that count down', list.locator('main'))
})

test('a lot opens', async () => {
  // The 500 cards have left much behind in the other phone.
  const phone = await startPhoneWithPhotos({ isOwn: true })
  const list = await phone.mount('lot_cards', {
    lots: [listedLot(phone.sample, lotOf(phone.sample, ADVERTISED_LOT)!)],
  })
  await opensQuickly(phone, {
    kind: 'page',
    request: `auction-detail-${ADVERTISED_LOT}.html`,
    tap: list.locator('h3'),
    shows: ['mall/sc_auction_goods_detail', 'main .lot-name'],
  })
})
