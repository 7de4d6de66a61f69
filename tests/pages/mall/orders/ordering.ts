/*
 * Shared steps for the order tests. Some go straight to the sample association: they ask it as the
 * fancier, pick articles by what they offer and fill a cart, all without a screen. The others work
 * through the phone's own screens, up to the message that a payment has succeeded. What a pick
 * finds depends on the sample's state at that moment, since an article that the user can't order
 * is passed over.
 */
import type { FrameLocator } from 'playwright-core'
import { articleOf, articlesOf, cartOf, type Article } from '../../../../sample/mall/catalogue'
import { myOrders } from '../../../../sample/mall/orders/past'
import { giftCountOf, orderStatusOf } from '../../../../sample/mall/terms'
import type { Form } from '../../../../sample/feature'
import type { TestPhone } from '../../phone'
import { fancier, PAY_PASSWORD, see, tap, typeKeys, userOf } from '../../wallet/paying'

export const ordersOf = (phone: TestPhone) => myOrders(phone.sample, userOf(phone))

/** Asks the association as the fancier. */
export function ask({ sample }: TestPhone, path: string, form: Form = {}) {
  // The account is set on the session itself, so the request counts as the fancier's whoever is
  // logged in on the phone.
  const session = Object.assign(sample.session(), { account: fancier.account })
  const { data } = sample.handle('POST', path, form, session)!
  // Takes this request off the record again, so that a test which counts requests sees only those
  // of the pages.
  sample.requests.pop()
  return data as object
}

/**
 * An article with an activity is passed over, as is one for which orderStatusOf gives a status.
 * That is asked for one bird, but for five of other goods, so a match can also be ordered in some
 * number.
 */
const find = (phone: TestPhone, test: (article: Article) => unknown) =>
  articlesOf(phone.sample).find(
    (one) => test(one) && !one.activity && !orderStatusOf(userOf(phone), one, one.bird ? 1 : 5),
  )!

export const plain = (phone: TestPhone) => find(phone, (one) => !giftCountOf(one) && one.postage === 2)
export const withGifts = (phone: TestPhone) => find(phone, (one) => giftCountOf(one) === 1)
export const pigeon = (phone: TestPhone) => find(phone, (one) => one.bird && one.postage === 3)

export const buy = (phone: TestPhone, { key }: { key: string }) =>
  ask(phone, 'buy.html', { product: [key], count: '1' })

export function fillCart(phone: TestPhone) {
  const offSale = articleOf(phone.sample, 'sp4034')!
  // The order counts: the tour of the orders settles the first three and so leaves out the article
  // that was fetched by its key.
  const articles = [withGifts(phone), pigeon(phone), plain(phone), offSale]
  for (const { key } of articles) cartOf(userOf(phone)).set(key, 1)
  return articles as [Article, Article, Article, Article]
}

/** The first of the modes. */
export async function pickMode(page: FrameLocator, mode: string) {
  await page.locator('.bill-row', { hasText: '运输方式' }).click()
  // The picker is confirmed without being turned, so the mode has to be the one it opens on.
  await see(page, mode)
  await page.locator('.van-picker__confirm').click()
  // Until the picker has left the page it could still lie over what is tapped next.
  await page.locator('.van-picker').waitFor({ state: 'detached' })
}

export async function payFromDeposit(phone: TestPhone) {
  const verify = phone.screen('wallet/payment_password_verify')
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  await tap(verify, '密码支付')
  await typeKeys(verify, PAY_PASSWORD)
  await see(phone.screen('mall/order/order_payment_success'), '恭喜您，支付成功')
}
