import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { people } from '../../../sample/world'
import { eventually, startPhone } from '../phone'

const followsMouse = (element: Locator) => element.evaluate(() => 'createTouch' in document)

async function drag({ mouse }: Page, element: Locator, right: number, down: number) {
  await eventually(() => followsMouse(element)).toBe(true)
  await element.hover()
  const box = (await element.boundingBox())!
  await mouse.down()
  await mouse.move(box.x + box.width / 2 + right, box.y + box.height / 2 + down, { steps: 8 })
  await mouse.up()
}

test('a mouse pulls a list down and swipes a row aside, and opens nothing by that', async () => {
  const phone = await startPhone({ as: people[0]!, isDesktop: true })
  const api = `${new URL(phone.host.url()).origin}/api/`
  const feed = await phone.open('tabbar_home_news_common', {
    HomeReqUrl: `${api}home-home.html`,
    PrevReqUrl: `${api}home-prev-all-@PAGE.html`,
    NextReqUrl: `${api}home-next-all-@PAGE.html`,
    NewsDataType: 'recommend',
  })
  await drag(phone.host, feed.locator('.news-cell img').first(), 0, 70)
  await eventually(() => phone.sample.requests.some(({ path }) => path.startsWith('home-prev'))).toBe(true)
  expect(await phone.pages()).not.toContain('read_news')

  const book = await phone.open('address/view_address')
  await drag(phone.host, book.locator('article').first(), -140, 0)
  await book.getByText('删除地址').first().click()
  await phone.host.getByText('您确定要删除地址吗？').waitFor()
})

test('at a computer no scroll bar takes room; what a finger turns and moves, wheel and mouse do, too', async () => {
  const phone = await startPhone({ as: people[0]!, isDesktop: true, start: '' })
  const home = phone.screen('vexa_home')
  const tabs = home.getByRole('tablist')
  await drag(phone.host, tabs.getByRole('tab').nth(2), -150, 0)
  expect(await tabs.evaluate(({ scrollLeft }) => scrollLeft)).toBeGreaterThan(50)
  const widthLost = () =>
    Math.max(
      ...[...document.querySelectorAll<HTMLElement>('*')].map((area) =>
        /auto|scroll/.test(getComputedStyle(area).overflowY) ? area.offsetWidth - area.clientWidth : 0,
      ),
    )
  expect(await home.locator('body').evaluate(widthLost)).toBe(0)
})

test.each([true, false])('only a desktop loads the script for the mouse: %s', async (isDesktop) => {
  const phone = await startPhone({ isDesktop })
  const asked: string[] = []
  phone.host.on('request', (request) => asked.push(request.url()))
  await phone.open('about_list')
  // The page reports itself two seconds after it would have asked for the script.
  await eventually(() => asked.some((address) => /r\.php.*about_list/.test(address))).toBe(true)
  expect(asked.some((address) => address.includes('mouse_as_finger'))).toBe(isDesktop)
})
