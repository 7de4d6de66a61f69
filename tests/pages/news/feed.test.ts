import { expect, test } from 'vitest'
import { eventually, startPhone } from '../phone'

test('a feed goes past a page of known news, and its hook hears of each answer once that is drawn', async () => {
  const phone = await startPhone()
  const race = { type: 2, unique_key: 'r', title: '决赛', race_status: 4 }
  const column = {
    type: 14,
    unique_key: 'c',
    title: '随笔',
    show_author: 1,
    name: '老周',
    create_time: 86400,
  }
  const pages = { home: [race], 'next-all-2': [race], 'next-all-3': [column], 'next-all-4': [] }
  for (const [name, news] of Object.entries(pages))
    await phone.host.route(`**/home-${name}.html`, (route) =>
      route.fulfill({ json: { code: 0, data: { news } } }),
    )

  const feed = await phone.mount('feed_with_hook')
  await eventually(() => feed.locator('output').textContent()).toBe('false 1,true 1,true 2,true 2')
  await feed.getByText('直播中').waitFor()
  expect(await feed.locator('.news-info').innerText()).toBe('老周')
})
