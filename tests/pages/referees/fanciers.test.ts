/*
 * Drives a phone through what a fancier or visitor does around referees: binding a card,
 * registering as a referee, practising questions and searching the directory. Each test starts its
 * own phone, opens a page by name and works on it by visible texts and labels, then checks the
 * next screen or the requests that phone.sent recorded. Frames are kept as locators, so one
 * obtained early still serves after its page was closed and opened again. Tests also steer the
 * sample behind the phone by losing answers, moving its clock or adding questions.
 */
import { expect, test } from 'vitest'
import { cardNamed } from '../../../sample/member_cards/card_stock'
import { questionsOf } from '../../../sample/referees/questions'
import { REVIEW_SECONDS } from '../../../sample/referees/register'
import { personOf } from '../../../sample/world'
import { touch } from '../member_cards/cards'
import { eventually, startPhone } from '../phone'
import { doubleTap } from '../steps'
import { showCode } from '../widgets/camera'
import { answer, choosePhoto, fill, pick } from './steps'

const fancier = personOf('10026001')
const userAgent = 'Mozilla/5.0 (Linux; Android 15; Pixel 9)'

test.each(['card', 'qr'] as const)('a card is bound by its %s, after one that is taken', async (type) => {
  const phone = await startPhone({ as: fancier, userAgent })
  const card = await phone.open('referee_card/my_referee_card_main')
  await card.getByText('绑定我的裁判员卡').click()
  const ways = phone.screen('referee_card/referee_card_bind_mode')
  if (type === 'qr') {
    // Without this entry the NFC way can only end in the message answered below, and the same
    // screen must still offer the QR way.
    await phone.host.evaluate('delete phone.outside.nfc')
    await ways.getByText('NFC扫描').click()
    await answer(phone, '暂不支持NFC功能')
  }
  await ways.getByText(type === 'card' ? 'NFC扫描' : '扫描裁判员卡二维码绑定').click()
  const present = (label: string) =>
    type === 'card' ? touch(phone, label) : showCode(phone, cardNamed(label).qr)
  // The taken card comes first and nothing is reopened after its refusal, so the page has to go on
  // waiting for the next card.
  await present('已绑定的裁判卡')
  await answer(phone, '您的裁判员卡已被绑定')
  await present('裁判员卡')

  const form = phone.screen('referee_card/referee_info_edit_sub')
  await fill(form, { 请输入您的姓名: '林远翔', 请输入您的证件号码: '1', 请输入详细地址: '样例路' })
  await form.getByPlaceholder('请选择家庭地址').click()
  await pick(form)
  await choosePhoto(phone, form)
  await form.getByText('下一步').click()
  await phone.screen('referee_card/referee_card_bind_success').getByText('查看电子裁判员卡').click()
  await card.getByText(`NO.${cardNamed('裁判员卡').no}`).click()

  // The way of binding is part of the path, and puf_auth goes along only with a touched card. The
  // test types no phone number, so tel must come from the signed-in fancier.
  const [sent] = phone.sent(`referee-card-bind-submit-${type}.html`)
  expect([sent!.tel, 'puf_auth' in sent!]).toEqual([fancier.phone, type === 'card'])
})

test('a registration is refused, corrected with its old photo, and passes both reviews', async () => {
  const phone = await startPhone({ as: fancier })
  const about = await phone.open('about_list')
  await about.getByText('裁判登记').click()
  const form = phone.screen('about_referee_register_sub')
  const submit = () => phone.screen('about_referee_register_main').getByText('提交').click()
  await choosePhoto(phone, form)
  // all() returns locators by position. They stay right because a field keeps its placeholder
  // attribute once it has a value, and pick waits until one picker is gone before the next row is
  // tapped.
  for (const row of await form.getByPlaceholder('请选择').all()) await row.click().then(() => pick(form))
  for (const end of ['起始时间', '结束时间'])
    await form
      .getByRole('button', { name: end })
      .click()
      .then(() => pick(form))
  // In a URL-encoded body this text would fall apart unless escaped: & ends a field, + turns into
  // a space and a lone % is no valid escape. Readonly inputs are left out because they open
  // pickers; the next step overwrites the fields that need a real format.
  for (const input of await form.locator('textarea, input:not([readonly])').all())
    await input.fill('a&b=1+2%')
  await fill(form, {
    身份证号: fancier.identityNumber,
    手机号码: fancier.phone,
    电子邮件: 'lin@vexa.example',
  })
  // A double tap may add just one entry: the later tap on 删除 fails if it matches two elements. The
  // added entry stays empty, which is why the first submission is refused.
  await doubleTap(form.getByText('添加', { exact: true }))
  await submit()
  await phone.toast('工作经历填写不完整')
  await form.getByText('删除').click()
  // A loss is arranged for the submission, yet the single tap that follows has to lead to the
  // success view.
  phone.sample.lose('referee-verify.html')
  await submit()
  await form.getByText('查看登记结果').waitFor()
  await phone.screen('about_referee_register_main').getByText('提交').waitFor({ state: 'detached' })
  await form.getByText('查看登记结果').click()
  const result = phone.screen('about_referee_register_result_sub')
  await result.getByText('审核中......').waitFor()
  expect(phone.sent('referee-verify.html')).toContainEqual(
    expect.objectContaining({ intro: 'a&b=1+2%', resume_intro: ['a&b=1+2%'] }),
  )

  // Leaves the registration completely before entering again, so that the result is loaded afresh.
  // The clock is moved in between, and it is the sample's, which decides how far the review has
  // come.
  async function lookAgain(seconds: number, text: string) {
    await phone.back()
    await eventually(async () => (await phone.pages()).filter((page) => page.includes('referee'))).toEqual([])
    phone.sample.clock.advance(seconds)
    await about.getByText('裁判登记').click()
    await result.getByText(text).waitFor()
  }
  await lookAgain(REVIEW_SECONDS, '个人简历过于简单')
  const again = phone.screen('about_referee_register_result_main').getByText('重新登记')
  await again.click()
  // No photo is chosen this time, so the slot must already hold the earlier one.
  await form.locator('.picture-slot img').waitFor()
  await fill(form, { 请输入个人简历: '养鸽二十年，多次担任省级赛事的集鸽裁判和报到裁判。' })
  await submit()
  await form.getByText('返回').click()
  await result.getByText('审核中......').waitFor()
  expect(await again.count()).toBe(0)
  // lookAgain goes back only once and then expects no referee page, so the form has to be gone by
  // itself before that.
  await eventually(phone.pages).not.toContain('about_referee_register_main')
  await lookAgain(2 * REVIEW_SECONDS, '有效时间：')
})

test('whoever has registered from his card comes back to it', async () => {
  const phone = await startPhone({ as: fancier })
  const RegisterData = { record: null }
  await phone.open('referee_card/my_referee_card_main')
  await phone.open('about_referee_register_main', { RegisterData })
  const result = await phone.open('about_referee_register_result_main', { RegisterData, From: 'register' })
  await result.getByText('裁判登记').waitFor()
  await phone.back()
  // The comparison is exact: one step back from the result must also remove the registration page
  // beneath it.
  await eventually(phone.pages).toEqual(['wox_common_error', 'referee_card/my_referee_card_main'])
})

test('a practice grades once, moves on by itself when told to, and jumps from its answer sheet', async () => {
  const phone = await startPhone()
  // Put in front, these become questions 1 and 2 of the 102 counted below. In the first, answer 1
  // means 对; in the second, answers are positions from zero, so [2, 0] is C、丙 and A、甲.
  questionsOf(phone.sample).unshift(
    { name: '判断', type: 1, option: ['对', '错'], answer: 1 },
    { name: '多选', type: 2, style: 2, option: ['甲', '乙', '丙'], answer: [2, 0] },
  )
  await (await phone.open('referee/referee_questions_index')).getByText('顺序练习').click()
  const page = phone.screen('referee/questions_practise_sub')
  // The first choice is graded and the second must not change it: the answer sheet later shows
  // question 1 as wrong.
  for (const option of ['错', '对']) await page.getByRole('radio', { name: option }).click()
  await page.getByText('标准答案：正确').waitFor()

  await phone.screen('referee/questions_practise_main').getByLabel('更多').click()
  await page.getByText('设置').click()
  await phone.screen('referee/questions_practise_set').getByRole('switch').click()
  await phone.back()
  await doubleTap(page.getByText('下一题'))
  await page.getByText('C、丙').click()
  await page.getByText('确定，我选好了').click()
  await phone.toast('多选题请至少选择2个答案')
  await page.getByText('A、甲').click()
  await page.getByText('确定，我选好了').click()
  // Nobody tapped 下一题 after the right answer, so the counter reaches 3 only through the switch set
  // before. Tapping it opens the answer sheet.
  await page.getByText('3/102').click()

  const sheet = phone.screen('referee/questions_practise_record')
  await sheet.locator('button.wrong', { hasText: '1' }).waitFor()
  await sheet.locator('button.right', { hasText: '2' }).click()
  await page.getByText('恭喜您，回答正确！').waitFor()
  expect(await page.getByRole('checkbox', { checked: true }).count()).toBe(2)
  expect(phone.sent('referee-exercises-question-2.html')).toHaveLength(1)
})

test('the directory is filtered, and searched apart from its filter', async () => {
  const phone = await startPhone()
  const frame = await phone.open('about_referee_team_main')
  const list = phone.screen('about_referee_team_sub')
  await list.getByText('苏晴岚').waitFor()
  await frame.getByText('筛选').click()
  const filter = phone.screen('about_referee_filtrate')
  await filter.getByText('国家级').click()
  await filter.getByText('所属地区').click()
  await pick(filter)
  await filter.getByText('确定').click()
  await eventually(() => phone.sent('about-referee-list-1.html').at(-1)).toEqual({ state: '0', level: '1' })

  await frame.getByLabel('搜索').click()
  const search = phone.screen('about_referee_search_main')
  for (const [keyword, found] of [
    ['没有这个人', '暂无相关裁判员'],
    ['晴岚', '苏晴岚'],
  ]) {
    await fill(search, { 请输入关键字: keyword! })
    await search.getByRole('button', { name: '搜索' }).click()
    await list.getByText(found!).waitFor()
  }
  // toEqual compares the whole request, so a state or level left over from the filter would fail
  // here.
  expect(phone.sent('about-referee-list-1.html').at(-1)).toEqual({ keyword: '晴岚' })
  // However short a page is, another may follow.
  await eventually(() => phone.sent('about-referee-list-2.html').at(-1)).toEqual({ keyword: '晴岚' })
})
