import type { PagePath } from '../../../src/core/windows'
import type { TestPhone } from '../phone'

/** What the newest window of a page was opened with. */
export const extrasOf = ({ host }: TestPhone, page: PagePath) =>
  host.evaluate(
    (page) => phone.windows.list.findLast(({ address }) => address.startsWith(page))?.extras,
    page,
  )
