import { test } from 'vitest'
import { lotsOf } from '../../sample/auction/house'
import { named } from '../../sample/auction/sessions'
import { fingersOn, inView, restsOn } from '../../tests/pages/auction/quick_browse/fingers'
import { median, memoryOf, report } from '../measure'
import { startPhoneWithPhotos } from '../photos'

/** Runs in the page: the frames that come too late in the 300 ms after the next touch has ended. */
async function droppedInTurn() {
  await new Promise((resolve) => addEventListener('pointerup', resolve, { once: true }))
  let dropped = 0
  let last = await new Promise<number>(requestAnimationFrame)
  for (const end = last + 300; last < end;) {
    const now = await new Promise<number>(requestAnimationFrame)
    dropped += Math.max(0, Math.round((now - last) / (1000 / 60)) - 1)
    last = now
  }
  return dropped
}

test('the feed turns through 300 lots', { timeout: 600000 }, async () => {
  const phone = await startPhoneWithPhotos()
  const lots = lotsOf(phone.sample, named.large)
  await phone.open('mall/sc_quick_browse_list_main', { TableType: 'subject', second_key: named.large.key })
  const feed = phone.screen('mall/sc_quick_browse_list_sub')
  const fingers = await fingersOn(phone)
  const turns: number[] = []
  let before = 0

  for (const [index, { name }] of lots.entries()) {
    await restsOn(feed, name)
    if (index === 10) before = (await memoryOf(phone)).megabytes
    if (index === lots.length - 1) break
    // On every tenth lot the user stays for its detail and photos.
    const stays = index % 10 === 0
    if (stays) await inView(feed).locator('.lot-photos').waitFor()
    const dropped = stays && inView(feed).evaluate(droppedInTurn)
    if (stays) await phone.host.waitForTimeout(200)
    await fingers.swipe(0, -200)
    if (dropped) turns.push(await dropped)
  }
  report('quick browse: MB more after 300 lots than after 10', (await memoryOf(phone)).megabytes - before, 5)
  report('quick browse: frames dropped in a page turn', median(turns), 0, turns.join(' '))
})
