/*
 * Checks that amounts are exact in cents, that absent or unreadable ones count as 0, and that
 * typed text is cut.
 */
import { expect, test } from 'vitest'
import { addMoney, moneyText, multiplyMoney, subtractMoney, toCents, typedMoney } from './money'

test('sums are exact to the cent', () => {
  expect(addMoney(0.1, '0.2', null, '')).toBe(0.3)
  expect(subtractMoney('100.10', 99.9, 0.2)).toBe(0)
  expect(subtractMoney(1, 1.1)).toBe(-0.1)
  expect(multiplyMoney('19.90', 3)).toBe(59.7)
  expect(multiplyMoney(1000, 1 / 3)).toBe(333.33)
  expect(toCents(1.15)).toBe(115)
})

// Plain toFixed(2) would turn 1.005 into 1.00 and -0.001 into -0.00, so moneyText rounds to whole
// cents first.
test.each([
  [1.005, '1.01'],
  [-1.005, '-1.01'],
  [-0.001, '0.00'],
  ['1234.5', '1234.50'],
  [98765432.1, '98765432.10'],
  [undefined, '0.00'],
  ['面议', '0.00'],
  [1 / 0, '0.00'],
])('%s is shown as %s', (amount, text) => expect(moneyText(amount)).toBe(text))

test('a typed amount keeps its first number with at most two decimals', () => {
  expect(['12.345', '1.2.3', 'a7', '5.', '.'].map(typedMoney)).toEqual(['12.34', '1.2', '7', '5.', ''])
})
