/*
 * Opens the balance page as the first of the sample people, then hands opensQuickly the tap on the
 * records and what must show after it.
 */
import { test } from 'vitest'
import { people } from '../sample/world'
import { startPhone } from '../tests/pages/phone'
import { opensQuickly } from './measure'

test('the records of the deposit open', async () => {
  const phone = await startPhone({ as: people[0] })
  const deposit = await phone.open('wallet_balance')
  await opensQuickly(phone, {
    kind: 'tabs with first list',
    tap: deposit.getByText('收支明细'),
    shows: ['wallet/wallet_trade_list', '.van-cell'],
  })
})
