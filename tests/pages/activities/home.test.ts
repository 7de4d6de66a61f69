/*
 * Checks two ways out of the home page, to the votes and, once the back key has returned there, to
 * a raffle's slot machine.
 */
import { test } from 'vitest'
import { startPhone } from '../phone'
import { fancier, see, tap } from '../wallet/paying'

test('the home page leads to the votes and to a raffle', async () => {
  const phone = await startPhone({ as: fancier })
  const home = await phone.open('vexa_home')
  await tap(home, '活动投票')
  await see(phone.screen('tabbar_home_vote'), '年度人气赛鸽')
  await phone.back()
  await home.getByRole('button', { name: '好运摇摇乐' }).click()
  await see(phone.screen('raffle/raffle_draw_tiger'), '剩余抽奖券数量：2')
})
