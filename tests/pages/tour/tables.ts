import { existsSync } from 'node:fs'
import { posix } from 'node:path'
import { findPages } from '../../../build/pages.ts'

/** The table that must reach a page file: that of the file's folder, else of the nearest folder above. */
function tableOf(source: string): string | undefined {
  let feature = source.slice('/src/'.length, source.indexOf('/pages/'))
  for (; feature !== '.'; feature = posix.dirname(feature)) {
    const table = `tests/pages/${feature}/tour.test.ts`
    if (existsSync(table)) return table
  }
}

export const pagesWithTables = () =>
  [...findPages()].map(([page, source]) => ({ page, source, table: tableOf(source) }))
