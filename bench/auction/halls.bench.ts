/*
 * Measures the video hall in two ways: frames the video drops while a rival bids every second, and
 * memory that grows as 50 lots pass. Both tests enter through enterHall, which returns once the
 * video is advancing. It hands out the lot as a function, because the current lot changes during a
 * test.
 */
import { test } from 'vitest'
import { currentLot, rivalBids } from '../../sample/auction/house'
import { named } from '../../sample/auction/sessions'
import { framesAdvance, videoOf } from '../../tests/pages/live/video'
import { startPhone } from '../../tests/pages/phone'
import { leastDropped, memoryOf, report } from '../measure'

async function enterHall() {
  const phone = await startPhone({ as: '10026001' })
  await phone.open('mall/sc_auction_hall_new_main', { unique_key: named.videoHall.key })
  const hall = phone.screen('mall/sc_auction_hall_new_sub')
  await framesAdvance(videoOf(hall))
  return { phone, hall, lot: () => currentLot(phone.sample, named.videoHall)! }
}

test('the video hall plays through a poll and a bid each second', { timeout: 150000 }, async () => {
  const { phone, hall, lot } = await enterHall()
  const bidding = setInterval(() => rivalBids(phone.sample, lot()), 1000)
  const [dropped] = await leastDropped(() =>
    videoOf(hall).evaluate(async (element: HTMLVideoElement) => {
      // The browser counts dropped frames from the start of the video, so only the difference
      // belongs to these 30 seconds.
      const start = element.getVideoPlaybackQuality().droppedVideoFrames
      await new Promise((resolve) => setTimeout(resolve, 30000))
      return [element.getVideoPlaybackQuality().droppedVideoFrames - start]
    }),
  )
  clearInterval(bidding)
  report('video hall: frames dropped in half a minute', dropped!, 0)
})

test('the video hall keeps nothing of 50 lots', { timeout: 400000 }, async () => {
  const { phone, hall, lot } = await enterHall()
  async function memoryAfter(lots: number) {
    for (let count = 0; count < lots; count++) {
      // Moves the sample's clock exactly to the end of the current lot. The next line asks lot()
      // again and so waits for the name of its successor.
      phone.sample.clock.advance(lot().end - phone.sample.clock.now())
      await hall.locator('.lot-head', { hasText: lot().name }).waitFor()
    }
    return (await memoryOf(phone)).megabytes
  }
  // The first four lots pass before the baseline is taken, so that what the hall loads once does
  // not count as growth.
  const before = await memoryAfter(4)
  report('video hall: MB grown over 50 lots', (await memoryAfter(50)) - before, 1.5)
})
