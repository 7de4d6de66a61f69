/*
 * Scrolls the full collection table of the largest race, and checks the memory that a one-loft
 * race gives back after its four tabs have been visited. Both tests open their page with the key
 * of that same race.
 */
import { test } from 'vitest'
import { largestRace, matchedFancier } from '../sample/loft_races/model'
import { startPhone } from '../tests/pages/phone'
import { givesItsMemoryBack, scrollsWithoutDroppedFrames } from './measure'

const unique_key = largestRace.key

test('the collection table scrolls', async () => {
  const phone = await startPhone()
  await phone.open('match_statis/collect_data_table_main', { unique_key })
  const page = phone.screen('match_statis/collect_data_table_sub')
  const table = page.locator('.slide-table')
  // The number of entries as a text of its own marks the last row. Without an exact match, a
  // longer text that contains it would end the loading early.
  const last = page.getByText(`${largestRace.entries}`, { exact: true })
  while (!(await last.count())) await table.evaluate((box) => box.scrollTo(0, box.scrollHeight))
  await scrollsWithoutDroppedFrames(`collection of ${largestRace.entries} birds`, table)
})

test('a one-loft race with all its tabs gives its memory back', async () => {
  const phone = await startPhone({ as: matchedFancier })
  await givesItsMemoryBack(phone, 'one-loft race with four tabs', async () => {
    const frame = await phone.open('match_detail_loft/loft_match_detail_main', { unique_key })
    for (const [label, page, text] of [
      ['比赛数据', 'path', '第一关'],
      ['赛事规程', 'rule', '主办与执裁'],
      ['获奖照片', 'dove', '第1名'],
      ['成绩单', 'report', matchedFancier.name],
    ] as const) {
      // The page part completes the screen's name, so path stands for loft_match_path_sub. Each
      // tab must show its text before the next is tapped, or its content might never load and the
      // memory figure would miss it.
      await frame.getByText(label).click()
      await phone.screen(`match_detail_loft/loft_match_${page}_sub`).getByText(text).waitFor()
    }
  })
})
