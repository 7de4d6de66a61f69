/*
 * Fails with the sources of pages that have no table. `FEATURES` narrows the check to folders
 * named with commas between; unset or empty, it covers all.
 */
import { expect, test } from 'vitest'
import { pagesWithTables } from './pages/tour/tables'

test('every folder of pages has a tour: tests/pages/<feature>/tour.test.ts', () => {
  const features = process.env.FEATURES?.split(',') ?? ['']
  const isAsked = (source: string) => features.some((name) => !name || source.startsWith(`/src/${name}/`))
  const alone = pagesWithTables().filter(({ source, table }) => !table && isAsked(source))
  expect(alone.map(({ source }) => source)).toEqual([])
})
