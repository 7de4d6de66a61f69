/*
 * These tests type, tap and scroll in pages with a search field and check three things: the
 * requests sent, the words kept in storage and what is on the screen. Words still being composed
 * can't be made by filling in a field, so they are sent through a DevTools session. The last test
 * is about a title bar that follows the scroll position of its page.
 */
import { expect, test } from 'vitest'
import { eventually, startPhone } from '../phone'
import { search } from '../steps'

test('a hot word is searched and kept, and its hits fill the rows of a grid', async () => {
  const phone = await startPhone({ storage: { Searched: '["雨点"]' } })
  const page = await phone.mount('search_grid')
  await page.getByText('雨点').waitFor()
  await page.getByRole('button', { name: '赛', exact: true }).click()
  // A fourth card is awaited so that a second row exists; the three equal tops below then mean
  // three columns, not just three hits.
  await page.locator('article').nth(3).waitFor()
  const tops = await page
    .locator('article')
    .evaluateAll((all) => all.map((card) => card.getBoundingClientRect().top))
  expect(tops.filter((top) => top === tops[0])).toHaveLength(3)
  expect(await page.getByRole('searchbox').inputValue()).toBe('赛')
  // The new word is put behind the one that was already kept.
  expect(await phone.stored('Searched')).toBe('["雨点","赛"]')
})

test('on a low phone a new search begins at the top, and a tap at the bottom asks again after a failure', async () => {
  const phone = await startPhone({ isOwn: true })
  await phone.host.setViewportSize({ width: 375, height: 400 })
  const page = await phone.mount('search_grid')
  const scroller = page.locator('[data-scroller]')
  await search(page, '赛')
  await page.locator('article').nth(12).waitFor()
  await scroller.evaluate((scroller) => scroller.scrollTo(0, 300))
  await search(page, '公棚')
  // The old hits may still be on the screen, so the second request is awaited before looking at
  // the first card. Exactly two also means that scrolling to 300 asked for nothing more.
  await eventually(() => phone.sent('home-search-1.html')).toHaveLength(2)
  await page.locator('article').first().waitFor()
  expect(await scroller.evaluate((scroller) => scroller.scrollTop)).toBe(0)

  await phone.host.setViewportSize({ width: 375, height: 812 })
  phone.sample.lose('home-search-1.html')
  await search(page, '信鸽')
  await page.getByText('点击屏幕重试').waitFor()
  // At 800 of 812 this is far below the message, so the whole screen has to take the tap.
  await phone.host.mouse.click(180, 800)
  await page.locator('article').first().waitFor()
})

test('what an input method is composing is searched neither by its Enter nor in a pause', async () => {
  const phone = await startPhone()
  const page = await phone.mount('search_grid')
  const field = page.getByRole('searchbox')
  await field.click()
  const keyboard = await phone.host.context().newCDPSession(phone.host)
  await keyboard.send('Input.imeSetComposition', { text: 'gong', selectionStart: 4, selectionEnd: 4 })
  // Browsers mark a key that belongs to the input method in two ways, by isComposing or by the key
  // code 229; both must be ignored.
  await field.dispatchEvent('keydown', { key: 'Enter', isComposing: true })
  await field.dispatchEvent('keydown', { key: 'Enter', keyCode: 229 })
  await phone.host.waitForTimeout(600)
  await keyboard.send('Input.insertText', { text: '公棚' })
  // A single request proves that neither the two Enters nor the pause searched for "gong".
  await eventually(() => phone.sent('home-search-1.html')).toEqual([{ keyword: '公棚' }])
  // A search that starts by itself after typing isn't kept, unlike the hot word tapped in the
  // first test.
  expect(await phone.stored('Searched')).toBeNull()
})

test('a search starts by the key of a keyboard that still composes the last word', async () => {
  const phone = await startPhone()
  const page = await phone.open('news_search_main')
  const keyboard = await phone.host.context().newCDPSession(phone.host)
  for (const text of ['申诉 ', '138 0000 1001']) {
    await page.getByRole('searchbox').fill('')
    await keyboard.send('Input.imeSetComposition', { text, selectionStart: 0, selectionEnd: text.length })
    await phone.host.keyboard.press('Enter')
  }
  // Spaces are gone from both words, at the end and within the number, and each Enter has sent
  // exactly one request.
  await eventually(() => phone.sent('home-search-1.html').map(({ keyword }) => keyword)).toEqual([
    '申诉',
    '13800001001',
  ])
})

test('a title bar fades in as its page scrolls, not a box within it', async () => {
  const phone = await startPhone()
  const page = await phone.mount('fading_bar')
  const scroll = (what: string, top: number) =>
    page.locator(what).evaluate(
      (box, top) =>
        new Promise((resolve) => {
          // The timer lets the page's own listeners for this event finish before the test looks. A
          // box that is already at the given place fires no event, and the promise would stay
          // open, so each call needs a new position.
          box.addEventListener('scroll', () => setTimeout(resolve))
          box.scrollTop = top
        }),
      top,
    )
  // The ground is a pseudo-element, which no locator can reach; only its computed style can be
  // read.
  const ground = () => page.locator('.title-bar').evaluate((bar) => getComputedStyle(bar, '::before').opacity)
  await scroll('aside', 400)
  expect(await ground()).toBe('0')
  await scroll('main', 66)
  expect(await ground()).toBe('0.5')
  await scroll('main', 500)
  expect(await ground()).toBe('1')
})
