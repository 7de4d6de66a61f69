import { addMoney, subtractMoney } from '@/core/money'

/** What decides the prices that a lot takes. */
export interface PriceTerms {
  /** The current price. */
  price: number
  hasBids: boolean
  /** The server's `add_price`. */
  addPrice: number
  /** 2 bands, 3 the 258 ladder, from 1000 the lot's own `ladder`; all else is a fixed step. */
  type: number
  ladder: number[]
  /** 0 for none. */
  fixedPrice: number
}

export interface Correction {
  price: number
  text?: string
}

const TENTHS = [10, 12, 15, 18, 20, 22, 25, 28, 30, 35, 40, 45, 50, 60, 70, 80, 90]

export const offer258LadderData = [
  200,
  500,
  800,
  ...[1e2, 1e3, 1e4, 1e5, 1e6].flatMap((tenth) => TENTHS.map((count) => count * tenth)),
  1e8,
]

const BELOW_CURRENT = '出价必须大于等于当前价'

/** The only prices that the lot takes; none where it goes by steps. */
export const ladderOf = ({ type, ladder }: PriceTerms) =>
  type >= 1000 ? ladder : type === 3 ? offer258LadderData : undefined

export function onGetAddPrice(terms: PriceTerms) {
  const rung = ladderOf(terms)?.find((rung) => rung > terms.price)
  return rung ? subtractMoney(rung, terms.price) : terms.addPrice
}

export function onGetNextPrice(terms: PriceTerms, from: number) {
  const ladder = ladderOf(terms)
  return ladder ? (ladder.find((rung) => rung > from) ?? ladder.at(-1) ?? 0) : addMoney(from, terms.addPrice)
}

/** The first bid may be the current price. The fixed price buys the lot, however close it is. */
export function leastPrice(terms: PriceTerms) {
  const { price, hasBids, fixedPrice } = terms
  if (!hasBids && price > 0) return price
  return Math.min(addMoney(price, onGetAddPrice(terms)), fixedPrice || Infinity)
}

/** By steps it ends at the least price. On a lot's own ladder the price stays where the rung below can't be bid. */
export function onGetPerPrice(terms: PriceTerms, from: number): Correction {
  const ladder = ladderOf(terms)
  if (!ladder) return { price: Math.max(subtractMoney(from, terms.addPrice), leastPrice(terms)) }
  const price = ladder.findLast((rung) => rung < from) ?? 0
  if (terms.type < 1000) return { price }
  if (!price) return { price: from }
  if (terms.hasBids && price <= terms.price) return { price: from, text: '出价必须大于当前价' }
  return price < terms.price ? { price: from, text: BELOW_CURRENT } : { price }
}

/** Nothing for a price that can be bid. */
export function onCheckAuctionOffer(terms: PriceTerms, price: number): Correction | undefined {
  const least = leastPrice(terms)
  const odd = subtractMoney(price, terms.price) % 100
  if (terms.hasBids && price < least) return { price: least, text: '每次加价不能小于加价幅度' }
  if (!terms.hasBids && price < terms.price) return { price: terms.price, text: BELOW_CURRENT }
  if (terms.type === 2 && odd && price !== terms.fixedPrice)
    return { price: addMoney(price, 100 - odd), text: '每次加价不能小于加价幅度,并且必须是100的倍数' }
  if (terms.fixedPrice && price > terms.fixedPrice)
    return { price: terms.fixedPrice, text: '出价不能大于一口价' }
}

export const onFormatPrice = (price: number, limit = 10000) =>
  price >= limit ? `${(price / limit).toFixed(2)}万` : `${price}`
