/*
 * Checks that a zero limit gives way to its other name, so '0' beside 9999 reads 9999, and nothing
 * reads as ''.
 */
import { expect, test } from 'vitest'
import { GetBankLimitText } from './bank_pay_data'

test.each([
  [{ singleLimit: 50000, dayLimit: 200000, amountConversion: true }, '单笔限额5万，单日限额20万'],
  [{ singleLimit: '0', single: 9999, month: '15000', conversion: 1 }, '单笔限额9999，单月限额1.5万'],
  [{ day: 50000 }, '单日限额50000'],
  [{ single: 0 }, ''],
  [null, ''],
])('the limits of %j read "%s"', (bank, text) => expect(GetBankLimitText(bank)).toBe(text))
