/*
 * Drives the choice between the password sheet and the top-up page with a stubbed server. Prices
 * and balances come as text, which must be compared as numbers: as strings, '9.00' would cover
 * '100.00'.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import { plusStorageSetItem } from '@/core/storage'
import { onSaveUserData } from '@/core/user_records'
import { OpenVexaAccountPaymentView } from './account_payment'

vi.mock('../payment/payment_mask', () => ({}))
afterEach(() => vi.unstubAllGlobals())

const SHEET = 'payment/pay_password_verify_main'

test.each([
  ['100.00', '9.00', '99.99', 'wallet/exchange_money_index'],
  ['100.00', '9.00', '109.00', SHEET],
  ['9.00', '100.00', '', SHEET],
  [100, 100, '', SHEET],
  [0, 0, '', SHEET],
])(
  'a price of %s with a balance of %s, which is %s by now, leads to %s',
  async (price, balance, now, page) => {
    phone.reset()
    plusStorageSetItem('LoginState', 'true')
    onSaveUserData({ cardid: '1101' })
    // Each request gets this same answer; its balance counts only where the first one falls short,
    // as 99.99 still does against 100.
    vi.stubGlobal('fetch', async () => Response.json({ code: 0, data: { user: { left_amount: now } } }))
    await OpenVexaAccountPaymentView({ PayData: { unique_key: 'k' } }, price, balance)
    await vi.waitFor(() => expect(phone.windows.slice(1)).toHaveLength(1))
    expect(phone.windows[1]!.address.split('?')[0]).toBe(page)
  },
)
