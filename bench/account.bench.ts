/*
 * Opens the login and the honours page, each by a tap on vexa_my_center_main, and hands
 * opensQuickly the tap together with the screen and selector it awaits. The login is also measured
 * for the memory it gives back.
 */
import { test } from 'vitest'
import { people } from '../sample/world'
import { startPhone } from '../tests/pages/phone'
import { givesItsMemoryBack, opensQuickly } from './measure'

test('the login opens', async () => {
  const phone = await startPhone()
  const center = await phone.open('vexa_my_center_main')
  const tap = center.getByText('登录/注册')
  await opensQuickly(phone, {
    kind: 'title bar with content page',
    tap,
    shows: ['account_login_sub', 'input'],
  })
  // The tap locator is used a second time here, so the centre page must still show its button
  // after the first measurement.
  await givesItsMemoryBack(phone, 'account_login', async () => {
    await tap.click()
    await phone.screen('account_login_sub').getByPlaceholder('手机号').fill('138')
  })
})

test('the honours open', async () => {
  const phone = await startPhone({ as: people[0] })
  const center = await phone.open('vexa_my_center_main')
  await opensQuickly(phone, {
    kind: 'tabs with first list',
    tap: center.getByText('我的荣誉'),
    shows: ['my_honor_statistics', 'tbody tr:nth-child(4)'],
  })
})
