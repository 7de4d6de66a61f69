/*
 * Files complaints from the tab of the home page and checks what comes of them: refusals in the
 * form, the list, the later reply and the daily limit. Both tests share startTab, which leaves
 * opening the tab to them, since the second has to prepare earlier complaints first.
 */
import { expect, test } from 'vitest'
import { REPLY_TIME } from '../../../../sample/news/complaints/complaints'
import { eventually, startPhone } from '../../phone'
import { choosePicture, closed } from '../steps'

async function startTab() {
  const phone = await startPhone({ as: '10026001', start: 'vexa_home' })
  const home = phone.screen('vexa_home')
  return { phone, home, openTab: () => home.getByRole('tab', { name: '投诉' }).click() }
}

test('a complaint with a picture is listed at once, and answered later', async () => {
  const { phone, home, openTab } = await startTab()
  await openTab()
  await home.getByText('我要投诉').click()
  const form = phone.screen('complain_write_sub')
  const submit = () => phone.screen('complain_write_main').getByText('提交').click()
  await form.getByPlaceholder('请输入投诉或建议对象').fill('鸽'.repeat(51))
  // Both fields are wrong here, and the missing content is reported first. The length of 51 is
  // refused on the next try, and 50 is the longest that passes.
  await submit()
  await phone.toast('请输入投诉或建议内容')
  await form.getByPlaceholder('请输入投诉或建议内容').fill('缺斤 & 少两')
  await submit()
  await phone.toast('投诉或建议对象只能输入50个字')
  await form.getByPlaceholder('请输入投诉或建议对象').fill('鸽'.repeat(50))
  await form.getByText('添加图片').click()
  await choosePicture(phone)
  await form.locator('img').waitFor()
  // The form has to close in spite of this, after a single post.
  phone.sample.lose('proposal-add.html')
  await submit()
  await closed(phone, 'complain_write_main')
  expect(phone.sent('proposal-add.html')).toHaveLength(1)

  // The reply depends on the sample's clock, so it is there when the detail is opened.
  phone.sample.clock.advance(REPLY_TIME)
  await home.getByText('鸽'.repeat(50)).click()
  const detail = phone.screen('complain_detail_main')
  await detail.getByText('缺斤 & 少两').waitFor()
  await detail.getByText('已转交有关单位核实').waitFor()
  await detail.locator('.pictures img.loaded').click()
  await eventually(phone.pages).toContain('photo_swipe_view')
})

test('the third complaint of a day has to wait for the next', async () => {
  const { phone, home, openTab } = await startTab()
  const { sample } = phone
  // The complaints go straight to the sample under the account of the phone, so they count for its
  // user. Two pass with code 0 and the third is refused.
  const session = Object.assign(sample.session(), { account: '10026001' })
  const codes = ['甲', '乙', '丙'].map(
    (title) => sample.handle('POST', 'proposal-add.html', { title, content: '无' }, session)!.code,
  )
  expect(codes).toEqual([0, 0, 2335])
  await openTab()
  await home.getByText('我要投诉').click()
  await phone.toast('每日最多可投诉2次，您今天投诉次数已经达到上限')

  // The tab isn't opened again, so the next tap has to ask for the number anew instead of keeping
  // the old refusal.
  sample.answer('proposal-1.html', { code: 0, data: { haved: 0, list: [] } })
  await home.getByText('我要投诉').click()
  await eventually(phone.pages).toContain('complain_write_main')
})
