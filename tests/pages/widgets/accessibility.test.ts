/*
 * Audits a few screens with axe, then checks that focus rings, a picker and cards answer to the
 * keyboard as well as to a pointer. The repeated tests take their rows from tables. A test starts
 * its own phone, opens a page and works through the locators of that page's frame, while
 * `phone.pages` tells what is open. The card test notes that list first, so that going back can be
 * compared with it.
 */
import axe from 'axe-core'
import { expect, test } from 'vitest'
import { newsArticles } from '../../../sample/news/articles'
import { people } from '../../../sample/world'
import type { PagePath } from '../../../src/core/windows'
import { eventually, startPhone } from '../phone'

/**
 * Were no article to name a writer, `article.key` below would throw while the file loads, before a
 * test runs.
 */
const article = newsArticles.find(({ writer }) => writer)!

/** Between them these screens show the theme's colours and the common widgets; each with a sign that it is drawn. */
const screens: [page: string, drawn: string, extras?: object][] = [
  ['fixtures/form', '.picture-tiles'],
  ['vexa_home', '[role=tab]'],
  ['read_news', '.news-article img', { unique_key: article.key }],
  ['address/view_address', 'article'],
  ['address/create_new_address', '[role=switch]'],
  ['account_login_sub', 'input'],
  ['slide_table', '.slide-body'],
]

test.each(screens)('%s can be read and used with assistive tools', async (name, drawn, extras) => {
  const phone = await startPhone({ as: people[0]! })
  const page = await phone.open(name as PagePath, extras as never)
  const sign = await page.locator(drawn).first().elementHandle()
  // The audit sees only the document it runs in, so axe's source is evaluated in the frame that
  // drew the sign and leaves its global `axe` there.
  const frame = (await sign!.ownerFrame())!
  await frame.evaluate(axe.source)
  const faults = await frame.evaluate(async () => {
    // What fades in has no contrast yet.
    const fading = document
      .getAnimations()
      .filter(({ effect }) => effect?.getTiming().iterations !== Infinity)
    // `finish()` throws on an animation that repeats for ever, which is why those were filtered
    // out.
    for (const animation of fading) animation.finish()
    const runOnly = ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa']
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run({
      iframes: false,
      runOnly,
    })
    // One string for each faulty element, so that a failed comparison with the empty list prints
    // the rule and the markup.
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
  })
  expect(faults).toEqual([])
})

test.each([
  ['a finger', 'none'],
  ['a mouse and keys', 'solid'],
])('for %s the ring around a field in use is %s', async (hand, ring) => {
  const phone = await startPhone({ isDesktop: hand !== 'a finger' })
  const field = (await phone.open('account_login_sub')).getByPlaceholder('手机号')
  await field.click()
  expect(await field.evaluate((field) => getComputedStyle(field).outlineStyle)).toBe(ring)
})

test('a picker that the mouse has opened opens again by a key', async () => {
  const phone = await startPhone({ isDesktop: true })
  const page = await phone.mount('form')
  const sheet = page.getByRole('dialog', { name: '请选择地点' })
  await page.getByPlaceholder('请选择地点').click()
  await sheet.waitFor()
  // Nothing here focuses the field again: Enter reopens the picker only if closing it gave the
  // focus back.
  await phone.host.keyboard.press('Escape')
  await sheet.waitFor({ state: 'hidden' })
  await phone.host.keyboard.press('Enter')
  await sheet.waitFor()
})

/** A page, the page in it that draws the cards, and what the first of them opens. */
const cards: [page: PagePath, list: PagePath, opened: PagePath, extras?: object][] = [
  ['vexa_home', 'vexa_home', 'vexa_wap_view_main'],
  ['vexa_my_center_main', 'vexa_my_center_main', 'account_login'],
  ['vexa_mall_goods_list_main', 'vexa_mall_goods_list_sub', 'mall_details_main', { CateType: 'purchase' }],
  [
    'vexa_mall_goods_list_main',
    'vexa_mall_goods_list_sub',
    'mall/sc_auction_goods_detail',
    { CateType: 'auction' },
  ],
  ['mall/order/order_list_main', 'mall/order/order_list_normal', 'mall/order/wait_payment_order'],
]

test.each(cards)(
  'a card of %s (%s) opens %s by key, and once by a tap on its title',
  async (name, list, opened, extras) => {
    // Only the row of the order list is opened by somebody signed in.
    const phone = await startPhone({ as: name.includes('order') ? people[0]! : undefined })
    await phone.open(name, extras as never)
    const title = phone.screen(list).locator('span[role=link]').first()
    await title.waitFor()
    const before = await phone.pages()
    for (const open of [() => title.press('Enter'), () => title.click()]) {
      await open()
      await eventually(phone.pages).toContain(opened)
      // A tap handled by both the title and the card around it would open the page twice.
      expect((await phone.pages()).filter((page) => page === opened)).toHaveLength(1)
      await phone.back()
      await eventually(phone.pages).toEqual(before)
    }
  },
)
