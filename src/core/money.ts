/**
 * Amounts are yuan, as numbers or as texts; what is absent or no number counts as 0. Every sum is reckoned in whole
 * cents, so that results can be compared with === and <.
 */
export type Amount = number | string | null | undefined

/** Halves go away from zero, also those that binary fractions hold as 100.49999999999999. */
const round = (value: number) => Math.sign(value) * Math.round(Number(Math.abs(value).toPrecision(15))) || 0

const toNumber = (amount: Amount) => (Number.isFinite(Number(amount)) ? Number(amount) : 0)

export const toCents = (amount: Amount) => round(toNumber(amount) * 100)

export const addMoney = (...amounts: Amount[]) =>
  amounts.reduce<number>((cents, amount) => cents + toCents(amount), 0) / 100

export const subtractMoney = (from: Amount, ...amounts: Amount[]) => addMoney(from, -addMoney(...amounts))

/** A price times a count or a rate, rounded to the cent. */
export const multiplyMoney = (amount: Amount, factor: Amount) =>
  toCents(toNumber(amount) * toNumber(factor)) / 100

/** With two decimals and no sign of the currency: "1234.50". */
export const moneyText = (amount: Amount) => (toCents(amount) / 100).toFixed(2)

/** What counts of a typed amount: its first digits, a point and two decimals. A `formatter` for a field. */
export const typedMoney = (text: string) => /\d+(\.\d{0,2})?/.exec(text)?.[0] ?? ''
