import type { FrameLocator, Locator, Page } from 'playwright-core'
import type { TestPhone } from './phone'

/** The next answer of a path waits until the returned function is called. */
export function holdBack({ sample }: TestPhone, path: string | RegExp) {
  let release!: () => void
  sample.delay(path, new Promise<void>((resolve) => (release = resolve)))
  return release
}

/** That request's answer gets lost, and so does the next one to what is then read to find out what became of it. */
export function loseBoth({ sample }: TestPhone, path: RegExp, readUp: RegExp) {
  const count = () => sample.requests.filter((request) => path.test(request.path)).length
  const before = count()
  sample.lose(path)
  sample.answer(readUp, () => {
    if (count() === before) return
    sample.answer(readUp)
    sample.lose(readUp)
  })
}

/** Whether it can be seen and tapped as it is: it lies within its window, and nothing that floats lies over it. */
export const isInSight = (target: Locator) =>
  target.evaluate((element) => {
    const { left, top, width, height } = element.getBoundingClientRect()
    return [0.2, 0.8].every((part) => {
      const hit = document.elementFromPoint(left + part * width, top + part * height)
      return hit && (hit.contains(element) || element.contains(hit))
    })
  })

export async function search(page: FrameLocator, keyword: string) {
  await page.getByRole('searchbox').fill(keyword)
  await page.getByRole('searchbox').press('Enter')
}

export const placePhone = ({ host }: TestPhone, position: string) =>
  host.evaluate((position) => localStorage.setItem('sample:position', position), position)

/** What the pages hear of a login, or without an account of a logout; the association's side stays as it is. */
export const changeLogin = ({ host }: TestPhone, account = '') =>
  host.evaluate((account) => {
    phone.storage.setItem('LoginState', `${Boolean(account)}`)
    phone.storage.setItem('UserAccountId', account)
    for (const view of phone.windows.list) view.fire('UpdateLoginState', { LoginState: Boolean(account) })
  }, account)

/** Sends the app to the background, or brings it back. */
export const setHidden = ({ host }: Pick<TestPhone, 'host'>, hidden: boolean) =>
  host.evaluate((hidden) => {
    Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, hidden)

/** Taps as close to one another as they are made, where they otherwise seem to be two seconds apart. */
export async function inHurry(host: Page, tap: () => Promise<unknown>) {
  await host.evaluate(
    () => Object.assign(top!, { hurries: true, leisure: (top!.leisure ?? 0) + 1 }) && undefined,
  )
  await tap()
  await host.evaluate(() => void (top!.hurries = false))
}

export async function doubleTap(target: Locator, delay = 0) {
  await target.click({ trial: true })
  await inHurry(target.page(), () => target.dblclick({ delay }))
}
