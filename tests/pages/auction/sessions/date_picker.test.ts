/*
 * Turns the drums of the date picker with the mouse and reads the dates that it tells. Each step
 * starts from the date the last one left, so the order of the turns matters.
 */
import { expect, test } from 'vitest'
import { startPhone } from '../../phone'

test('a finger turns the drums, whose days end with the month', async () => {
  const phone = await startPhone({ isOwn: true })
  // Set before the picker mounts, as it starts from today. Month 2 is March.
  await phone.host.clock.setFixedTime(new Date(2024, 2, 31))
  const frame = await phone.mount('date_picker')
  await frame.locator('.drum').first().waitFor()
  const dates = () => frame.locator('.told').allTextContents()
  expect(await dates()).toEqual(['20240331'])

  /** Pulls a drum up by so many rows. */
  const turn = async (drum: number, rows: number) => {
    const box = (await frame.locator('.drum').nth(drum).boundingBox())!
    const { mouse } = phone.host
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
    await mouse.move(x, y)
    await mouse.down()
    // A drum is three rows high, so a third of it is one row. Negative rows pull it down, to
    // earlier values.
    await mouse.move(x, y - rows * (box.height / 3), { steps: 3 })
    await mouse.up()
    return (await dates()).at(-1)
  }
  // 1.3 rows settle on one, from March to February, and day 31 becomes 29.
  expect(await turn(1, -1.3)).toBe('20240229')
  expect(await turn(0, 0.7)).toBe('20250228')
  expect(await turn(2, 4)).toBe('20250228')
  // The day stays at 28 and doesn't return to the earlier 31.
  expect(await turn(1, 1)).toBe('20250328')
  expect(await turn(2, 9)).toBe('20250331')
  // Twenty years back is beyond the drum, which stops at 2019.
  expect(await turn(0, -20)).toBe('20190331')

  await frame.getByText('date').click()
  expect(await frame.locator('.active').allTextContents()).toEqual(['2022年', '1月', '31日'])
  expect(await turn(1, 1)).toBe('20220228')
})
