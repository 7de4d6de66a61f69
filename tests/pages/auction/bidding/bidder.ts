import type { FrameLocator, Locator } from 'playwright-core'
import { offer } from '../../../../sample/auction/offers'
import type { Lot } from '../../../../sample/auction/house'
import type { TestPhone } from '../../phone'

/** Has 2680.50 yuan. */
export const as = '10026001'
export const RIVAL = '10026002'
/** The letter is accepted, and nothing asks before a bid. */
export const UNASKED = { AuctionLetter: '1', AuctionOfferConfirm: '1', AuctionProxyConfirm: '1' }

/** No bids, no strangers, and steps of 200 from 1000 at a deposit of a fifth. */
export const plain = (lot: Lot): Lot =>
  Object.assign(lot, {
    bids: [],
    rivalTimes: [],
    startPrice: 1000,
    stepType: 1,
    depositRow: 5,
    fixedPrice: undefined,
  })

export const bidBy = ({ sample }: TestPhone, account: string, lot: Lot, price: number, isProxy = false) =>
  offer(sample, sample.findUser(account)!, lot, price, isProxy)

export const press = (screen: FrameLocator | Locator, name: string | RegExp) =>
  screen.getByRole('button', { name }).last().click()

/** Nobody means a price that has just come. */
export async function proposes(screen: FrameLocator, price: number) {
  const shown = screen.getByLabel('出价金额').filter({ hasText: new RegExp(`^\\D${price}$`) })
  await shown.waitFor()
  await new Promise((resolve) => setTimeout(resolve, 550))
}
