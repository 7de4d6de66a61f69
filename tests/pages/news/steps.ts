/*
 * Holds the steps that tests share for logging in, choosing a picture, firing window events and
 * moving lists by touch or scrolling. They act on a phone that already shows the page in question.
 * Those that wait do so through `eventually`, which asks again until the expected value comes.
 */
import type { FrameLocator } from 'playwright-core'
import type { PagePath } from '../../../src/core/windows'
import { SAMPLE_PASSWORD } from '../../../sample/account/users'
import { eventually, type TestPhone } from '../phone'

export async function logIn(phone: TestPhone, account: string) {
  const form = phone.screen('account_login_sub')
  await form.getByText('密码登录').click()
  await form.locator('.van-checkbox__icon').click()
  await form.getByPlaceholder('手机号').fill(account)
  await form.getByPlaceholder('密码').fill(SAMPLE_PASSWORD)
  await form.getByPlaceholder('密码').press('Enter')
  // The form lies in `account_login_sub`, but the login is over only when `account_login` has left
  // the list of pages.
  await closed(phone, 'account_login')
}

export const closed = (phone: TestPhone, page: PagePath) => eventually(phone.pages).not.toContain(page)

/** Answers the sheet that asks where a picture comes from. */
export async function choosePicture({ host }: TestPhone) {
  const buffer = await host.screenshot({ type: 'jpeg', clip: { x: 0, y: 0, width: 200, height: 200 } })
  // Listening starts before the click, or the event could pass unheard.
  const chooser = host.waitForEvent('filechooser')
  await host.getByText('从手机相册选择').click()
  await (await chooser).setFiles({ name: 'picture.jpg', mimeType: 'image/jpeg', buffer })
}

/**
 * Picks the newest window of that page, whatever query its address has; without one it throws.
 */
export const fire = ({ host }: TestPhone, page: PagePath, event: string, detail?: unknown) =>
  host.evaluate(
    ([page, event, detail]) =>
      phone.windows.list.findLast(({ address }) => address.split('?')[0] === page)!.fire(event, detail),
    [page, event, detail] as const,
  )

export const pullDown = (page: FrameLocator) =>
  page.locator('.van-pull-refresh__track').evaluate((track) => {
    // Pulling refreshes only from the very top.
    track.closest('[data-scroller]')!.scrollTop = 0
    for (const [type, clientY] of [
      ['touchstart', 10],
      ['touchmove', 300],
      ['touchend', 300],
    ] as const) {
      const touches = [new Touch({ identifier: 1, target: track, clientX: 50, clientY })]
      track.dispatchEvent(
        new TouchEvent(type, { touches, changedTouches: touches, bubbles: true, cancelable: true }),
      )
    }
  })

/** Scrolls until the list has so many. */
export const scrollTo = (page: FrameLocator, selector: string, count: number) =>
  eventually(async () => {
    // New rows push the end further down, so each round scrolls again. The count must be met
    // exactly.
    await page
      .locator('.van-list__placeholder')
      .last()
      .evaluate((end) => end.scrollIntoView())
    return page.locator(selector).count()
  }).toBe(count)
