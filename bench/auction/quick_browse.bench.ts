import { test } from 'vitest'
import { lotsOf } from '../../sample/auction/house'
import { named } from '../../sample/auction/sessions'
import { fingersOn, inView, restsOn } from '../../tests/pages/auction/quick_browse/fingers'
import { memoryOf, report } from '../measure'
import { startPhoneWithPhotos } from '../photos'

/** As many as a page has lots, so that one turn of each run brings the next page. */
const RUN = 10

async function openFeed() {
  const phone = await startPhoneWithPhotos()
  const lots = lotsOf(phone.sample, named.large)
  await phone.open('mall/sc_quick_browse_list_main', { TableType: 'subject', second_key: named.large.key })
  return { phone, lots, feed: phone.screen('mall/sc_quick_browse_list_sub'), fingers: await fingersOn(phone) }
}

/** Runs in the page: the frames that come too late from the next touch until 300 ms after it has ended. */
async function droppedInTurn() {
  let end = Infinity
  addEventListener('pointerup', () => (end = performance.now() + 300), { once: true })
  await new Promise((resolve) => addEventListener('pointerdown', resolve, { once: true }))
  let dropped = 0
  for (let last = await new Promise<number>(requestAnimationFrame); last < end;) {
    const now = await new Promise<number>(requestAnimationFrame)
    dropped += Math.max(0, Math.round((now - last) / (1000 / 60)) - 1)
    last = now
  }
  return dropped
}

test('the feed turns without dropping a frame', async () => {
  const { phone, lots, feed, fingers } = await openFeed()
  const runs: number[][] = [[], [], []]
  for (const [index, { name }] of lots.slice(0, runs.length * RUN).entries()) {
    await restsOn(feed, name)
    // The turn that costs most leaves a lot with its detail and photos.
    await inView(feed).locator('.current-price').waitFor()
    if (lots[index]!.pictures.length) await inView(feed).locator('.lot-photos.shown').waitFor()
    const dropped = inView(feed).evaluate(droppedInTurn)
    await phone.host.waitForTimeout(300)
    await fingers.swipe(0, -200)
    runs[Math.floor(index / RUN)]!.push(await dropped)
  }
  // Other work on the machine only adds to the count.
  const best = Math.min(...runs.map((turns) => turns.reduce((sum, dropped) => sum + dropped)))
  const detail = runs.map((turns) => turns.join(' ')).join(', ')
  report(`quick browse: frames dropped in ${RUN} page turns`, best, 0, detail)
})

test('the feed turns through 300 lots', { timeout: 600000 }, async () => {
  const { phone, lots, feed, fingers } = await openFeed()
  let before = 0
  for (const [index, { name }] of lots.entries()) {
    await restsOn(feed, name)
    if (index === 10) before = (await memoryOf(phone)).megabytes
    if (index === lots.length - 1) break
    // On every tenth lot the user stays for its detail and photos.
    if (index % 10 === 0) await inView(feed).locator('.lot-photos').waitFor()
    await fingers.swipe(0, -200)
  }
  report('quick browse: MB more after 300 lots than after 10', (await memoryOf(phone)).megabytes - before, 5)
})
