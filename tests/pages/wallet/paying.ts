/*
 * Lets the wallet tests act for one user of the sample: it places his orders, gives him cards and
 * taps through the pages that take his money. Orders and cards go straight into the sample, while
 * taps work on the frame of a page. Outside payers and dialogs belong to the host around those
 * frames, so their helpers take the phone.
 */
import type { FrameLocator } from 'playwright-core'
import { expect } from 'vitest'
import { cardsOf, makeCard } from '../../../sample/wallet/bank_cards'
import { placeOrder, type OrderTerms } from '../../../sample/wallet/order_book'
import { people } from '../../../sample/world'
import type { TestPhone } from '../phone'

/** Has 2680.50 yuan and 1200 coins. */
export const fancier = people[0]!
export const PAY_PASSWORD = '135790'
export const OFFLINE = '网络连接异常，请检查网络。'

export const userOf = ({ sample }: TestPhone) => sample.findUser(fancier.account)!

/**
 * The terms are spread last, so they override the ¥100 order; amounts are in cents.
 */
export const order = (phone: TestPhone, terms?: Partial<OrderTerms>) =>
  placeOrder(phone.sample, userOf(phone), { name: '赛鸽饲料', cents: 10000, ...terms })

/**
 * Type 1 makes a debit card, 2 a credit card.
 */
export function giveCard(phone: TestPhone, number = '6222020200001234', type = 1) {
  cardsOf(userOf(phone)).push(makeCard(userOf(phone), number, type))
}

/**
 * Playwright refuses to click when several elements match, hence the last.
 */
export const tap = (screen: FrameLocator, text: string) =>
  screen.getByText(text, { exact: true }).last().click()
/** For a button that only says that it is disabled, which a tap would wait for. */
export const tapDisabled = (screen: FrameLocator, text: string) =>
  screen.getByText(text, { exact: true }).last().click({ force: true })
export const see = (screen: FrameLocator, text: string | RegExp) => screen.getByText(text).first().waitFor()

export async function typeKeys(screen: FrameLocator, keys: string) {
  for (const key of keys) await screen.locator('.number-keyboard').getByText(key).click()
}

/** Answers the app that has taken the payment over, which must ask for that amount. */
export async function answerPayer({ host }: TestPhone, amount: string, button = '确认支付') {
  // Skips a payer that is still on its way out after an earlier payment.
  const payer = host.locator('.outside.payment:not(.leaving)')
  expect(await payer.locator('strong').textContent()).toBe(`¥${amount}`)
  await payer.getByText(button).click()
}

export const answerDialog = ({ host }: TestPhone, text: string, button = '确定') =>
  host.locator('.van-dialog', { hasText: text }).getByRole('button', { name: button }).click()

/**
 * Needs the dialog about the low balance to be open, and adds ¥100 through an outside payer.
 */
export async function topUpAsOffered(phone: TestPhone) {
  await answerDialog(phone, '账户余额不足')
  await tap(phone.screen('wallet/exchange_money_index'), '￥100')
  await tap(phone.screen('wallet/exchange_money_index'), '交纳拍卖保证金')
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  await answerPayer(phone, '100.00')
  await tap(phone.screen('wallet/exchange_money_suc'), '返回')
}
