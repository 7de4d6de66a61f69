/*
 * Measures the mall on a phone with photos: two long pages are filled by replacing the sample's
 * answer before the page asks for it, then scrolled. The last test first opens some goods to learn
 * their key, then times that same tap in two ways.
 */
import { test } from 'vitest'
import { homeProject } from '../sample/mall/homes'
import { discounted, mixed, openLots } from '../sample/mall/decoration'
import { listedWare } from '../sample/mall/records'
import { cycle, times } from '../sample/kit'
import { opensQuickly, scrollsWithoutDroppedFrames } from './measure'
import { startPhoneWithPhotos } from './photos'

test('a long mall home scrolls', async () => {
  const phone = await startPhoneWithPhotos()
  const modules = homeProject({ sample: phone.sample, session: {} }).item!
  // The sample home's own modules are repeated until there are 30.
  const item = times(30, (index) => cycle(modules, index))
  phone.sample.answer('project-detail-home.html', { code: 0, data: { item } })
  const home = await phone.open('vexa_online_mall_new')
  await home.locator('.modules > section').nth(29).waitFor()
  await scrollsWithoutDroppedFrames('mall home of 30 modules', home.locator('main'))
})

test('a long goods list scrolls while it counts down', async () => {
  const phone = await startPhoneWithPhotos()
  const { sample } = phone
  // Discounts that begin later than the sample's clock are left out.
  const running = discounted(sample).filter(({ activity }) => activity!.start < sample.clock.now())
  const wares = mixed(running, openLots(sample))
  // A repeated ware would bring its unique_key along, so each card gets its own, k0 to k499.
  const product = times(500, (index) => ({
    ...listedWare(sample, cycle(wares, index)),
    unique_key: `k${index}`,
  }))
  sample.answer('market-all-1.html', { code: 0, data: { product } })
  const list = await phone.open('vexa_mall_goods_list_sub')
  // Counted from zero, 499 is the last card; it need only be in the document.
  await list.locator('article').nth(499).waitFor({ state: 'attached' })
  await scrollsWithoutDroppedFrames('list of 500 cards with count-downs', list.locator('[data-scroller]'))
})

test("goods open from a shop's list", async () => {
  const phone = await startPhoneWithPhotos()
  await phone.open('seller_online_mall_index', { unique_key: 'dp301', Table: 'purchase' })
  const tap = phone.screen('seller_online_mall_home').locator('.goods-list h3').first()
  await tap.click()
  await phone.screen('mall_details_main').locator('.offer h1').waitFor()
  // The window on top belongs to the goods just tapped. It is closed again, and its GoodsId names
  // the request that the empty frame has to wait for too.
  const key = await phone.host.evaluate(() => {
    const goods = globalThis.phone.windows.list.at(-1)!
    goods.close()
    return goods.extras.GoodsId
  })
  for (const kind of ['title bar with content page', 'next one'] as const)
    await opensQuickly(phone, {
      kind,
      request: `goods-detail-${key}.html`,
      tap,
      shows: ['mall_details_main', '.offer h1'],
    })
})
