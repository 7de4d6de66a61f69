/*
 * Plays applications for a member card through the phone, from the list over form and confirmation
 * to the result or the activation. The tests follow both sides: which card windows stay open, and
 * what was sent to or kept by the sample server. `submit` presses through form and confirmation in
 * that order, and `confirmRecord` is its second half for tests that start from the confirmation.
 * Several tests let an answer go missing after the server has acted, so the pages have to find out
 * from the card list what became of a request.
 */
import { expect, test } from 'vitest'
import { cardNamed } from '../../../sample/member_cards/card_stock'
import { applicationOf, CARD_HOLDER, heldBy, membershipsOf } from '../../../sample/member_cards/register'
import { personOf } from '../../../sample/world'
import type { CardList } from '../../../src/member_cards/cards/member_card'
import { eventually, startPhone, type TestPhone } from '../phone'
import { askAs } from '../associations/steps'
import { choosePhoto, pick } from '../pigeons/steps'
import { changeLogin } from '../steps'
import { showCode } from '../widgets/camera'
import { answer, touch } from './cards'

const LIST = 'member_card/member_list_main'

/**
 * Leaves out the windows that don't belong to the cards, so a test can compare the whole result
 * with `[LIST]` wherever it started from.
 */
const screens = async (phone: TestPhone) =>
  (await phone.pages()).filter((page) => page.startsWith('member_card/'))

/**
 * Needs the form to be open and complete, because the second step looks for the confirmation
 * window that the form's button opens.
 */
async function submit(phone: TestPhone) {
  await phone.screen('member_card/member_info_edit_sub').getByRole('button', { name: '下一步' }).click()
  await confirmRecord(phone)
}

async function confirmRecord(phone: TestPhone) {
  // Without `exact` the name would match as a substring, and other buttons containing these two
  // characters would fit too.
  await phone
    .screen('member_card/member_info_confirm_main')
    .getByRole('button', { name: '确认', exact: true })
    .click()
  // The final question is a window of its own, so it is answered through `answer` and not inside
  // the confirmation screen.
  await answer(phone, '会员信息一旦确认')
}

test('a fancier changes the number, applies with photos, and returns to the reloaded list', async () => {
  const phone = await startPhone({ as: '10026003' })
  // The phone is logged in as 10026003, but the expected values belong to 10026001, whose number
  // is entered below. The new names are the keys of the request body, so the later comparison can
  // use them in short form.
  const { name, identityNumber: cardid, loftNumber: house_number, phone: tel } = personOf('10026001')
  const list = await phone.open(LIST)
  await list.getByText('申请激活新卡').click()
  await phone.screen('member_card/member_binding_tel').getByText('更换手机号码').click()
  const login = phone.screen('member_card/member_login_sub')
  await login.getByPlaceholder('请输入您的个人手机号').fill(tel)
  await login.getByText('获取验证码').click()
  await phone.toast('短信验证码已发送')
  await login.getByPlaceholder('请输入短信验证码').fill('1234')
  // Has to be set before the click. The login's answer goes missing, and yet the flow is expected
  // to arrive at the list with the new account stored.
  phone.sample.lose('passport-membercard-login.html')
  await login.getByRole('button', { name: '下一步' }).click()
  // Waiting for the login windows to close comes first, since the stored account is then read just
  // once, without a retry.
  await eventually(() => screens(phone)).toEqual([LIST])
  expect(await phone.stored('Account')).toBe(tel)

  await list.getByText('申请激活新卡').click()
  await phone.screen('member_card/member_binding_tel').getByRole('button', { name: '下一步' }).click()
  const form = phone.screen('member_card/member_info_edit_sub')
  await form.getByLabel('详细地址').fill('样例路1号')
  await form.getByPlaceholder('请选择鸽棚所在的城市/区域').click()
  await form.locator('.van-picker').getByText('确认').click()
  // The next field is opened only after this picker has gone, so that two pickers never overlap.
  await form.locator('.van-picker').waitFor({ state: 'hidden' })
  await pick(form, form.getByPlaceholder('请选择申请加入的协会'), '北京市信鸽协会')
  await choosePhoto(phone, form.getByRole('button', { name: '鸽棚信息页' }))
  // The first picture must have arrived before the second is chosen; the count of 2 further down
  // then stands for the loft page plus the portrait.
  await form.locator('.pages img').waitFor()
  await choosePhoto(phone, form.getByRole('button', { name: '选择个人照片' }))
  await form.getByText('使用照片').click()
  await eventually(() => form.locator('.picture-slot img').count()).toBe(2)
  await submit(phone)

  await phone.screen('member_card/member_info_submit_result').locator('footer').getByText('返回').click()
  await list.getByText('待审核').waitFor()
  await eventually(() => screens(phone)).toEqual([LIST])
  const [sent] = phone.sent('membercard-apply-add.html')
  // Of the old card's pages only the loft page was photographed. Its key carries some string,
  // while the key of the other page must be absent and not merely empty; an old number that wasn't
  // given is sent as an empty string.
  expect(sent).toMatchObject({ association_id: '010000', old_number: '', old_hicon: expect.any(String) })
  // The test typed none of these three values, so they can only have come from the account it
  // changed to.
  expect(sent, 'as the app knows them').toMatchObject({ name, cardid, house_number })
  expect(sent).not.toHaveProperty('old_picon')
})

test('a refused application keeps its region, and loses its association with the province', async () => {
  const phone = await startPhone({ as: CARD_HOLDER })
  const list = await phone.open(LIST)
  await list.getByText('已拒绝').click()
  // `count()` doesn't wait, but the click above has already needed the loaded list, so a zero here
  // means that the entry is not offered.
  expect(await list.getByText('申请激活新卡').count()).toBe(0)
  const form = phone.screen('member_card/member_info_edit_sub')
  // Goes on without touching a field: the association on the confirmation shows that the form was
  // filled from the refused application.
  await form.getByRole('button', { name: '下一步' }).click()
  const confirmation = phone.screen('member_card/member_info_confirm_main')
  await confirmation.getByText('北京市信鸽协会').waitFor()
  await confirmation.getByText('修改').click()
  await pick(form, form.getByPlaceholder('请选择鸽棚所在的城市/区域'), '天津市')
  // The path ends in the application's own number. The answer is lost, so the result screen must
  // be reached without it.
  phone.sample.lose('membercard-apply-edit-3.html')
  await submit(phone)

  const match = phone.screen('member_card/member_info_submit_result_2')
  await match.getByText('天津市信鸽协会').waitFor()
  // Choosing another region has dropped the association, and none was picked again. The key is
  // therefore left out of the request, and the name shown above can't come from the form.
  expect(phone.sent('membercard-apply-edit-3.html')[0]).not.toHaveProperty('association_id')
  await match.getByRole('button', { name: '激活会员卡' }).click()
  await phone.screen('member_card/card_activate_index').getByRole('button', { name: '二维码激活' }).click()
  await showCode(phone, cardNamed('天津新卡').qr)
  await phone.screen('member_card/card_activate_success').getByText('查看电子会员卡').click()
  await phone.screen('member_card/my_member_card').getByText('VEXA-NO.026006').waitFor()
  await phone.back()
  await list.getByText('VEXA-NO.026006').waitFor()
  await eventually(() => screens(phone)).toEqual([LIST])
  // Looks at the sample's register too, because the list on the phone alone wouldn't prove that
  // this very card was bound.
  expect(membershipsOf(phone.sample)[2]!.card?.label).toBe('天津新卡')
})

test('the home page leads a visitor to the member login, and the automatic login to his cards', async () => {
  const phone = await startPhone({ start: 'index' })
  await phone.screen('vexa_home').getByText('会员卡', { exact: true }).click()
  await phone.screen('member_card/member_login_sub').getByText('获取验证码').waitFor()
  // The login happens apart from the member login screen, which must then give way to the list by
  // itself.
  await changeLogin(phone, '10026001')
  await phone.screen(LIST).getByText('会员卡').first().waitFor()
  await eventually(() => screens(phone)).toEqual([LIST])
})

test('a matched application is changed, moves to a province of card numbers and is activated by its chip', async () => {
  const phone = await startPhone({ as: '10026004' })
  await (await phone.open('vexa_my_center_main')).getByText('会员卡', { exact: true }).click()
  const list = phone.screen(LIST)
  await list.getByText('点击绑定').click()
  const match = phone.screen('member_card/member_info_submit_result_2')
  const form = phone.screen('member_card/member_info_edit_sub')
  // Returns the retrying assertion and not a value, so the caller adds the matcher and awaits it.
  // Windows are told apart by the end of their page name.
  const opened = (page: string) =>
    eventually(async () => (await screens(phone)).filter((other) => other.endsWith(page)))

  await match.getByRole('button', { name: '修改信息' }).click()
  await form.getByLabel('详细地址').fill('新街2号')
  await submit(phone)
  await match.getByText('新街2号').waitFor()
  await match.getByRole('button', { name: '修改信息' }).click()
  // The form from the first change is still among the open windows. Only a count of two shows that
  // the new one has come and can be filled in.
  await opened('edit_sub').toHaveLength(2)
  await pick(form, form.getByPlaceholder('请选择鸽棚所在的城市/区域'), '河北省')
  // These are the two halves of `submit`, taken apart so that the second confirmation window can
  // be awaited between them.
  await form.getByRole('button', { name: '下一步' }).click()
  await opened('confirm_main').toHaveLength(2)
  await confirmRecord(phone)

  // After the move to this province the confirmation leads straight to the activation, without the
  // match screen in between.
  await phone.screen('member_card/card_activate_index').getByRole('button', { name: 'NFC扫描' }).click()
  await touch(phone, '河北新卡一')
  await phone.screen('member_card/card_activate_nfc').getByRole('button', { name: '激活会员卡' }).click()
  await phone.screen('member_card/card_activate_success').getByText('(卡号：036001)').waitFor()
  await phone.back()
  await list.getByText('VEXA-NO.036001').waitFor()
  await eventually(() => screens(phone)).toEqual([LIST])
})

test('an application that has got through unheard is no answer to another one', async () => {
  const phone = await startPhone({ as: '10026001' })
  const page = 'member_card/member_info_confirm_main'
  const BodyData = applicationOf('10026001')
  // Reads the card list afresh for each attempt. The second attempt's `CardsBefore` therefore
  // already holds the application from 旧街1号, which keeps it from passing for the one now being
  // sent. `card` may be null for a user without cards, hence the empty array.
  async function confirmAs(address: string) {
    // As each new form reads them.
    const { card } = askAs(phone, '10026001', 'GET membercard-list.html').data as CardList
    await phone.open(page, { BodyData: { ...BodyData, address }, CardsBefore: card ?? [] })
    await phone.screen(page).getByRole('button', { name: '确认' }).click()
    await answer(phone, '无法更改')
  }
  // With the list lost as well, the page can't look up whether the first application got through,
  // and has to report the network failure.
  for (const path of ['membercard-apply-add.html', 'membercard-list.html']) phone.sample.lose(path)
  await confirmAs('旧街1号')
  await phone.toast('网络连接异常')
  await phone.back()
  // The next attempt opens the same page again, so the old window must be gone before it is looked
  // for.
  await eventually(phone.pages).not.toContain(page)
  await confirmAs('新街2号')
  await phone.host.locator('.van-dialog', { hasText: '是否再次提交' }).getByText('确定').click()
  await phone.screen('member_card/member_info_submit_result').getByText('审核中').waitFor()
  const held = heldBy(phone.sample, phone.sample.findUser('10026001'))
  // Both are held: the first was stored although its answer was lost, and the second was really
  // sent after the question.
  expect(held.map(({ application }) => application.address)).toEqual(['旧街1号', '新街2号'])
})

test('a review that comes while a correction is read through is no answer to it', async () => {
  const phone = await startPhone({ as: '10026004' })
  const page = 'member_card/member_info_confirm_main'
  const { card } = askAs(phone, '10026004', 'GET membercard-list.html').data as CardList
  const [CardSerialId, BodyData] = [card![0]!.id, applicationOf('10026004', 1)]
  await phone.open(page, { Change: true, CardSerialId, BodyData, CardsBefore: card! })
  // The status changes after the page has been given its `CardsBefore`, so the list now differs
  // from it without any correction having arrived.
  heldBy(phone.sample, phone.sample.findUser('10026004'))[0]!.status = 2
  // Aborting keeps the request from reaching the sample at all, unlike `lose`, which drops only
  // the answer. The changed status must not be taken for success, so the failure is reported.
  await phone.host.route('**/membercard-apply-edit-*', (route) => route.abort())
  await phone.screen(page).getByRole('button', { name: '确认' }).click()
  await answer(phone, '无法更改')
  await phone.toast('网络连接异常')
})
