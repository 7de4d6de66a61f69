/*
 * Taps through the activity screens on a test phone that gets its answers from sample data,
 * covering plain sign-ups and reports of birds per station. Each test starts its own phone, finds
 * controls by their visible texts and checks toasts, screens or the bodies that were sent. Answers
 * set on phone.sample affect the requests that follow, so their place between the taps is part of
 * the test.
 */
import { expect, test } from 'vitest'
import { eventually, startPhone } from '../../phone'
import { closed, logIn } from '../steps'

const as = '10026001'

test('a guest logs in from an activity of the home page, signs up and comes back to its new state', async () => {
  const phone = await startPhone({ start: 'vexa_home' })
  const home = phone.screen('vexa_home')
  await home.getByRole('tab', { name: '活动' }).click()
  await home.getByText('名家讲堂：冬季配对与作育').click()
  const detail = phone.screen('activity_detail')
  await detail.getByText('我要报名').click()
  await logIn(phone, as)
  // Waits for a third request of the detail, so that the next tap meets the page as renewed after
  // the login and not as the guest saw it.
  await eventually(() => phone.sent('activity-detail-hd1.html').length).toBeGreaterThan(2)

  await detail.getByText('我要报名').click()
  const form = phone.screen('activity_apply')
  // The field comes filled in, as the next test shows by sending without typing, so it has to be
  // emptied to reach the refusal.
  await form.getByPlaceholder('请输入姓名').fill('')
  await form.getByRole('button', { name: '报名' }).click()
  await phone.toast('请输入姓名')
  await form.getByPlaceholder('请输入姓名').fill('林&远=翔+')
  await form.getByRole('button', { name: '报名' }).click()
  await form.getByText('请保持电话畅通').waitFor()
  await form.getByText('返回活动详情').click()
  await detail.getByText('已报名').waitFor()
  // Unencoded, the characters & = + would split or change a form body. The number was never typed,
  // so the form has to supply it.
  expect(phone.sent('activity-signup-hd1.html')).toEqual([{ name: '林&远=翔+', tel: '13800001001' }])
  await phone.back()
  await home.getByText('已报名').waitFor()
})

test('whoever comes back from his sign-up reads why the activity offers no button', async () => {
  const phone = await startPhone({ as })
  const detail = await phone.open('activity_detail', { unique_key: 'hd1' })
  await detail.getByText('我要报名').click()
  const form = phone.screen('activity_apply')
  await form.getByRole('button', { name: '报名' }).click()
  // Set after the sign-up is sent and before the way back, so the failure meets the renewal of the
  // detail and not its first load.
  phone.sample.answer('activity-detail-hd1.html', { code: 108 })
  await form.getByText('返回活动详情').click()
  await phone.toast('操作失败')
})

test('birds are reported station by station, and the report is found among the own sign-ups', async () => {
  const phone = await startPhone({ as })
  const detail = await phone.open('signup_activity/signup_pigeon_detail', { unique_key: 'hd2' })
  await detail.getByRole('button', { name: '登记交鸽' }).click()
  const form = phone.screen('signup_activity/signup_pigeon_sub')
  async function refused(text: string) {
    await form.getByText('我要报名').click()
    await phone.toast(text)
  }
  await refused('请输入参赛名称')
  await form.getByPlaceholder('需与您在公棚').fill('远翔&鸽舍')
  await refused('报名羽数不能为0')
  // nth counts from 0, so this is the fourth input, posted below under 104. 1000 is one above the
  // limit of 999.
  const typed = form.locator('.station input').nth(3)
  await typed.fill('1000')
  await refused('交鸽数量最大999羽')
  await typed.fill('25')
  // Three taps add three and one takes one away: 0 + 3 - 1 gives the '2' posted under 101.
  await form.getByLabel('加一羽').first().click({ clickCount: 3 })
  await form.getByLabel('减一羽').first().click()
  await form.getByText('我要报名').click()

  const check = phone.screen('signup_activity/signup_pigeon_confirm_sub')
  await check.getByText('未填写交鸽信息').waitFor()
  // The success page has to appear in spite of this, and the list below admits a single post, so
  // sending the report twice would fail.
  phone.sample.lose('activity-cross-hd2.html')
  await check.getByRole('button', { name: '提交' }).click()
  await phone.screen('signup_activity/signup_success').getByText('成功提交报名申请').waitFor()
  expect(phone.sent('activity-cross-hd2.html')).toEqual([
    {
      user_name: '林远翔',
      user_tel: '13800001001',
      name: '远翔&鸽舍',
      other: '',
      number: { 101: '2', 104: '25' },
    },
  ])
  await phone.back()
  await closed(phone, 'signup_activity/signup_pigeon_main')

  await detail.getByText('查看已报名信息').click()
  const mine = phone.screen('signup_activity/signup_pigeon_look_sub')
  await mine.getByText('25羽').waitFor()
  await mine.getByText('继续报名').click()
  await form.getByText('我要报名').waitFor()
})

test('the real name, the start and the limit each keep a user from reporting', async () => {
  const phone = await startPhone({ as })
  const detail = await phone.open('signup_activity/signup_pigeon_detail', { unique_key: 'hd5' })
  await detail.getByText('我要报名').click()
  const notice = phone.screen('vexa_common_confirm')
  await notice.getByText('活动尚未开始').waitFor()
  await notice.getByText('确定').click()

  const data = { type: 4, status: 3, signup_num: 1, signup_times_limit: 1 }
  phone.sample.answer('activity-detail-hd5.html', { code: 0, data })
  const user = (await phone.stored('UserData'))!
  // The inner function runs in the page and can't see the variables of the test, so the record is
  // passed as an argument.
  const store = (record: string) =>
    phone.host.evaluate((record) => window.phone.secrets.setItem('UserData', record), record)
  // Without a real name in the record the tap leads to the real-name page. Once the old record is
  // back, signup_num 1 meets signup_times_limit 1 and the limit's toast follows.
  await store('{}')
  await detail.getByText('我要报名').click()
  await phone.screen('personal/account_real_name_auth').getByLabel('返回').click()
  await store(user)
  await detail.getByText('继续报名').click()
  await phone.toast('报名次数达到上限')
})
