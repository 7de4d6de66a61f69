import type { FrameLocator } from 'playwright-core'
import type { TestPhone } from './phone'

/** The next answer of a path waits until the returned function is called. */
export function holdBack({ sample }: TestPhone, path: string | RegExp) {
  let release!: () => void
  sample.delay(path, new Promise<void>((resolve) => (release = resolve)))
  return release
}

export async function search(page: FrameLocator, keyword: string) {
  await page.getByRole('searchbox').fill(keyword)
  await page.getByRole('searchbox').press('Enter')
}

export const placePhone = ({ host }: TestPhone, position: string) =>
  host.evaluate((position) => localStorage.setItem('sample:position', position), position)
