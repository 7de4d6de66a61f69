/*
 * Turns a table of lines into vitest tests. Each line gets a test that runs `checkLine` and notes
 * the pages it reached in a map the tests share; a closing test compares that map with the pages
 * this table answers for, so it must be registered last. With `SCREENS` set, the same lines write
 * pictures and JSON files instead.
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import type { TestPhone } from '../phone'
import { pagesWithTables } from './tables'
import { checkLine, visit, type Line } from './visit'

export type { Line }

/** A step: types into the uppermost window's first field, and presses the keyboard's search or done key. */
export const enter = (text: string) => async (phone: TestPhone) => {
  // A higher index lies further up, so three views are tried as 2, 1, 0. Views without a visible
  // field are passed over.
  for (let view = await phone.host.locator('[data-view]').count(); view--;) {
    const field = phone.host
      .frameLocator(`[data-view="${view}"]`)
      .locator('input, textarea')
      .filter({ visible: true })
      .first()
    if (await field.count()) return field.fill(text).then(() => field.press('Enter'))
  }
  throw new Error(`There is no field for "${text}"`)
}

function nameOf({ page, name, taps = [] }: Line) {
  const way = [page, ...taps.filter((step) => typeof step === 'string')].join(' › ')
  return name ? `${way} (${name})` : way
}

/** Makes a test of every line, and one that the lines reach all pages of the feature. */
export function tour(lines: Line[]) {
  if (process.env.SCREENS) return takePictures(lines, JSON.parse(process.env.SCREENS))
  const reachedBy = new Map<Line, string[]>()

  for (const line of lines) {
    test(nameOf(line), async () => {
      const { reached, faults } = await checkLine(line)
      // Stands before the throw so that a line with faults still counts as gone; if `checkLine`
      // itself throws, the line is missing here and the closing test is skipped.
      reachedBy.set(line, [line.page, ...reached])
      if (faults.length) throw Object.assign(new Error(faults.join('\n')), { stack: '' })
    })
  }

  test('every page of the feature is reached', { retry: 0 }, ({ task, skip }) => {
    skip(reachedBy.size < lines.length, 'not all lines have been gone')
    const reached = [...reachedBy.values()].flat()
    const own = pagesWithTables().filter(({ table }) => table === task.file.name)
    expect(own.map(({ page }) => page).filter((page) => !reached.includes(page))).toEqual([])
  })
}

/** What `npm run screens` asks for. */
interface Screens {
  folder: string
  width: number
  height: number
  fontSize?: string
  refused?: boolean
}

function takePictures(lines: Line[], { folder, refused, ...options }: Screens) {
  for (const [index, line] of lines.entries()) {
    test(nameOf(line), async ({ task }) => {
      const file = join(folder, `${task.file.name.replaceAll('/', '-')}-${String(index).padStart(3, '0')}`)
      const onScreen = ({ host }: TestPhone) => host.screenshot({ path: `${file}.png` })
      // When the refused screen is wanted, this round gets no `onScreen`: it only supplies the
      // look that the second visit is compared with.
      let seen = await visit(line, 'answered', undefined, { ...options, ...(!refused && { onScreen }) })
      if (refused && !seen.look.asked.length) return
      if (refused) seen = await visit(line, 'refused', seen.look, { ...options, onScreen })
      writeFileSync(`${file}.json`, JSON.stringify({ name: task.name, faults: seen.faults }))
    })
  }
}
