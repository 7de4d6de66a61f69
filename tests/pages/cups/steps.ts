/*
 * Small helpers for the cup pages: a check for a visible window, a choice in a picker and the user
 * agent of an iPhone.
 */
import type { FrameLocator } from 'playwright-core'
import type { PagePath } from '../../../src/core/windows'
import { eventually, type TestPhone } from '../phone'

export const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X)'

/**
 * The query is cut off, so an address 'a?b=1' counts as page 'a', and a hidden window does not
 * count.
 */
export const isShown = ({ host }: TestPhone, page: PagePath) =>
  host.evaluate(
    (page) => phone.windows.list.some(({ address, visible }) => visible && address.split('?')[0] === page),
    page,
  )

/** Turns the open picker to an option, and confirms. */
export async function pick(screen: FrameLocator, text: string) {
  // The column takes time to turn, so the confirmation waits until the option is the selected one.
  await screen.locator('.van-picker-column__item', { hasText: text }).click()
  await eventually(() => screen.locator('.van-picker-column__item--selected').textContent()).toBe(text)
  await screen.getByRole('button', { name: '确认' }).click()
}
