/*
 * Follows a guess from the list of activities through its answer and settlement to the prize, and
 * checks who is turned away and what is shown before the start. The pages run against the sample
 * server, whose answers are withheld or replaced to catch the page between two states. Time has
 * two sources, the browser's clock and the sample's, and a test that moves one has to move the
 * other as well.
 */
import { expect, test } from 'vitest'
import { guessesOf } from '../../../sample/activities/guesses/guesses'
import { balanceOf } from '../../../sample/wallet/ledger'
import { eventually, startPhone } from '../phone'
import { holdBack } from '../steps'
import { answerDialog, fancier, see, tap, tapDisabled, userOf } from '../wallet/paying'

test('a fancier answers past the warning of the limit, and reads the result', async () => {
  const phone = await startPhone({ as: fancier })
  const shell = await phone.open('guess_activity_list_main')
  const list = phone.screen('guess_activity_list_sub')
  await see(list, '进行中...')
  expect((await list.locator('.tag').allInnerTexts()).join()).toBe(
    '进行中...,进行中...,暂未开始,暂未开始,等待结果,等待结果,已结束,已结束',
  )
  await list.locator('article').first().click()
  const page = phone.screen('guess_activity_detail_sub')
  await tap(page, '1200米/分以下')
  // The second choice replaces the first within the same question, so question 1 is sent with
  // answer 2 alone.
  await tap(page, '1200至1400米/分')
  await tap(page, '提交竞猜')
  await answerDialog(phone, '您还有竞猜项目未选择')
  await tap(page, '雄鸽')
  // With the answer withheld, the tap on the other choice falls while the submission is under way.
  // It must change nothing: question 2 is still sent with answer 1.
  const warn = holdBack(phone, 'guess-answer-final.html')
  await tap(page, '提交竞猜')
  await eventually(() => phone.sent('guess-answer-final.html')).toHaveLength(1)
  await tap(page, '雌鸽')
  warn()
  await see(phone.screen('vexa_common_confirm'), '竞猜1奖励限前100名领取')
  // A dialog that comes up again lets a tap through at first.
  await page.getByText('雌鸽', { exact: true }).dispatchEvent('click')
  // From here the guess cannot be read again, so the page has to show the submitted state from
  // what it knows itself.
  phone.sample.answer('guess-final.html', { code: 108 })
  await tap(phone.screen('vexa_common_confirm'), '确认')
  await tap(phone.screen('guess_submit_succeed'), '确定')
  const answers = { project_id: ['1', '2'], number: ['2', '1'] }
  // The first request only brought the warning. The second repeats the same answers and adds the
  // confirmation.
  expect(phone.sent('guess-answer-final.html')).toEqual([answers, { ...answers, confirm: 'yes' }])

  // The reload fails, and the page stands.
  await eventually(() => phone.sent('guess-final.html')).toHaveLength(2)
  await see(page, '您已提交竞猜答案')
  expect(await page.locator('[aria-pressed=true] .name').allInnerTexts()).toEqual(['1200至1400米/分', '雄鸽'])

  // Without a body the call takes the replacement away, and the sample answers by itself again.
  phone.sample.answer('guess-final.html')
  // The balance is taken before the settlement, so that only the difference counts.
  const balance = balanceOf(userOf(phone))
  phone.sample.play('settleGuesses')
  // Those of the two older guesses; this one's came too late.
  expect(balanceOf(userOf(phone)) - balance).toBe(1000)
  await phone.back()
  await tap(shell, '我的竞猜')
  await tap(phone.screen('guess_activity_my_sub'), '20元优惠券、比赛混合粮')
  expect(phone.sent('my-guess-1.html')).toHaveLength(1)
  await see(page, '竞猜1猜中啦！奖励限前100名')
  await see(page, '竞猜2猜中啦！ 获得奖励【20元优惠券】，已发放到您的【优惠券】。')
  await see(page, '全部猜中啦！')
  await tap(page, '查看我的奖品')
  await see(phone.screen('raffle/raffle_result_sub'), '比赛混合粮')
})

// The first value only names the case in the title. An undefined account means that nobody is
// logged in.
test.each([
  ['a visitor', undefined, '前往登录/注册'],
  ['the association', 'vexa010000', '协会管理员账号无法参与该活动'],
])('%s meets the gate', async (_who, as, gate) => {
  const phone = await startPhone({ as })
  await phone.open('guess_activity_detail_main', { unique_key: 'final' })
  await tap(phone.screen('guess_activity_detail_sub'), '雄鸽')
  await see(phone.screen('vexa_common_confirm'), gate)
})

test('the notice before the start counts down, and goes when the guess begins', async () => {
  // The browser's clock must be replaced before the page starts its timers, hence in the
  // preparation.
  const phone = await startPhone({ as: fancier, isOwn: true, prepare: (host) => host.clock.install() })
  // The start lies 3650 seconds ahead, one hour and 50 seconds, which the notice gives as one
  // hour.
  guessesOf(phone.sample)[2]!.start = phone.sample.clock.now() + 3650
  await phone.open('guess_activity_detail_main', { unique_key: 'next' })
  const page = phone.screen('guess_activity_detail_sub')
  await see(page, '雄鸽')
  await tapDisabled(page, '雄鸽')
  await see(phone.screen('vexa_common_confirm'), '距离开始还有：1小时')
  // This clock counts milliseconds: 3000 seconds pass, 650 remain, and 10 minutes and 50 seconds
  // are shown as 10 minutes.
  await phone.host.clock.fastForward(3000_000)
  await see(phone.screen('vexa_common_confirm'), '距离开始还有：10分')
  // The sample's clock counts seconds and reaches the start first, so that the guess has begun on
  // the server when the page's countdown runs out.
  phone.sample.clock.advance(3650)
  await phone.host.clock.fastForward(650_000)
  await see(page, '提交竞猜')
  await eventually(phone.pages).not.toContain('vexa_common_confirm')
})
