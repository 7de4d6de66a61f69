/*
 * Holds the accounts and the gestures that the tests of associations and lofts share. The gestures
 * work on the phone's host page or on a row handed in, while askAs goes to the sample directly and
 * leaves the phone's pages unaware of the change.
 */
import type { Locator } from 'playwright-core'
import type { TestPhone } from '../phone'
import { PAY_PASSWORD, tap, typeKeys } from '../wallet/paying'

export const FANCIER = '10026001'
/** Belongs to no association. */
export const LONER = '10026009'
export const LOFT_MANAGER = '10026003'
export const BIG_OFFICE = 'vexa010000'
export const EMPTY_OFFICE = 'vexa050000'

/** A request of another account, beside the phone's; gives the answer. */
export const askAs = ({ sample }: Pick<TestPhone, 'sample'>, account: string, path: string, form = {}) => {
  // The path carries the method in front, as in "POST ass-manager-news-1.html". The cast below
  // only satisfies the types, and POST passes through it as well.
  const [method, address] = path.split(' ')
  return sample.handle(method as 'GET', address!, form, Object.assign(sample.session(), { account }))!
}

export const swipe = (row: Locator) =>
  row.evaluate((cell) => {
    // A drag of 150 pixels to the left at a constant height, which uncovers the buttons behind the
    // row's right edge.
    for (const [type, clientX] of [
      ['touchstart', 300],
      ['touchmove', 150],
      ['touchend', 150],
    ] as const) {
      const touches = [new Touch({ identifier: 1, target: cell, clientX, clientY: 30 })]
      cell.dispatchEvent(
        new TouchEvent(type, { touches, changedTouches: touches, bubbles: true, cancelable: true }),
      )
    }
  })

export const chooseFromSheet = ({ host }: TestPhone, choice: string) =>
  host.locator('.van-action-sheet').getByText(choice).click()

export const answer = ({ host }: TestPhone, question: string, name = '确定') =>
  host.locator('.van-dialog', { hasText: question }).getByRole('button', { name }).click()

export async function givePayPassword(phone: TestPhone) {
  const sheet = phone.screen('payment/pay_password_verify_sub')
  await tap(sheet, '使用支付密码')
  await typeKeys(sheet, PAY_PASSWORD)
}
