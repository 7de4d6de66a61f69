import type { FrameLocator, Locator } from 'playwright-core'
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

/** What the pages hear of a login, or without an account of a logout; the association's side stays as it is. */
export const changeLogin = ({ host }: TestPhone, account = '') =>
  host.evaluate((account) => {
    phone.storage.setItem('LoginState', `${Boolean(account)}`)
    phone.storage.setItem('UserAccountId', account)
    for (const view of phone.windows.list) view.fire('UpdateLoginState', { LoginState: Boolean(account) })
  }, account)

/** Sends the app to the background, or brings it back. */
export const setHidden = ({ host }: TestPhone, hidden: boolean) =>
  host.evaluate((hidden) => {
    Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, hidden)

/** A window that the first tap opens waits at the screen's edge, so that the second can't land on it. */
export async function doubleTap(target: Locator, delay = 0) {
  const host = target.page()
  await target.click({ trial: true })
  await host.evaluate(() => document.body.setAttribute('data-double-tap', ''))
  await target.dblclick({ delay })
  await host.evaluate(() => {
    document.body.removeAttribute('data-double-tap')
    for (const frame of document.querySelectorAll('iframe'))
      for (const slide of frame.getAnimations()) if (slide.playState === 'paused') slide.finish()
  })
}
