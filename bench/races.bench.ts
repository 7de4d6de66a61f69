/*
 * Measures a race's pages: scrolling 5,000 results, the memory left after repeated visits, and
 * opening from the race list. The tests share the key of one sample race, which is looked up once
 * as the module loads.
 */
import { test } from 'vitest'
import { racePlans } from '../sample/races/plans'
import { people } from '../sample/world'
import { startPhone } from '../tests/pages/phone'
import { givesItsMemoryBack, opensQuickly, scrollsWithoutDroppedFrames } from './measure'
import { startPhoneWithPhotos } from './photos'

/**
 * If no race had 5,000 birds homed in its first stage, the destructuring would throw and no test
 * here would run.
 */
const { key } = racePlans.find(({ stages }) => stages[0]?.homed === 5000)!
const DETAIL = 'match_detail/match_details_main'

test('5,000 results scroll both ways', async () => {
  const phone = await startPhone()
  await (await phone.open(DETAIL, { unique_key: key })).getByText('比赛结果').click()
  const page = phone.screen('match_detail/match_result_sub')
  const table = page.locator('.slide-table')
  const end = page.getByText('没有更多了')
  while (!(await end.count())) await table.evaluate((box) => box.scrollTo(0, box.scrollHeight))
  await page.getByRole('cell', { name: '5000', exact: true }).waitFor()
  await scrollsWithoutDroppedFrames('5,000 results', table)
  // The table is loaded to its end by now, so this run differs from the one before only in the
  // sideways movement.
  await scrollsWithoutDroppedFrames('5,000 results, sideways too', table, { sideways: true })
})

test('a race with all its tabs gives its memory back', async () => {
  const phone = await startPhone({ as: people[0] })
  // The visit leaves the race open on purpose: the caller closes it after each of its 15 visits.
  await givesItsMemoryBack(phone, 'race with five tabs', async () => {
    const frame = await phone.open(DETAIL, { unique_key: key })
    await phone.screen('match_detail/match_introduce_main').getByText('比赛章程').waitFor()
    for (const [label, table] of [
      ['报名信息', 'signup'],
      ['集鸽信息', 'collect'],
      ['比赛结果', 'result'],
      ['我的成绩', 'result'],
    ] as const) {
      await frame.getByRole('button', { name: label }).click()
      await frame.getByRole('heading', { name: label }).waitFor()
      // The last two labels share the frame name with "result", so the selector takes only what is
      // on show.
      const shown = phone.host.frameLocator(`iframe[name="match_detail/match_${table}_sub"]:visible`)
      await shown.getByRole('cell').first().waitFor()
    }
  })
})

test('races open one after another', async () => {
  const phone = await startPhoneWithPhotos()
  await phone.open('vexa_match_list_main')
  await opensQuickly(phone, {
    kind: 'next one',
    tap: phone.screen('vexa_match_list_sub').locator('.race-cell').first(),
    request: `race-detail-${key}.html`,
    shows: ['match_detail/match_introduce_main', 'h1'],
  })
})
