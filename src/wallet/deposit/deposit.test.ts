/*
 * Checks the form and the limits of a top-up: both lists are filtered together, so a wrong verdict
 * either way fails the test.
 */
import { expect, test } from 'vitest'
import { isTopUpAmount } from './deposit'

test('a top-up is a plain amount from a cent to a million', () => {
  const accepted = ['1', '0.01', '100.5', '99.99', '1000000', '1000000.00']
  const refused = [
    '',
    '0',
    '0.00',
    '01',
    '.5',
    '10.',
    '1.234',
    '0.001',
    '1000000.01',
    '1,000',
    '-5',
    '1e3',
    ' 1',
  ]
  expect([...accepted, ...refused].filter(isTopUpAmount)).toEqual(accepted)
})
