/*
 * Drives the account screens in a browser-run phone and checks them from three sides: what a
 * screen shows, which requests went out, and what the sample server's user record holds
 * afterwards. A test logs somebody in, opens a page by its path, acts on it by its visible texts,
 * and polls with eventually where a result comes late. Faults are staged on the sample: an answer
 * can be lost, held back or replaced before the step that asks for it, so the order of those calls
 * matters. Tests that begin a flow on behalf of another page listen on the start page for the
 * event the flow must send back.
 */
import { expect, test } from 'vitest'
import { addressesOf } from '../../../sample/account/personal'
import { people } from '../../../sample/world'
import type { ExpressAddress } from '../../../src/account/addresses/address_book'
import { eventually, startPhone } from '../phone'
import { doubleTap, holdBack } from '../steps'

/**
 * The cast only tells the compiler that the first two people exist. Several tests also count on
 * the fancier having exactly two addresses, the first of them the default.
 */
const [fancier, newcomer] = people as [(typeof people)[0], (typeof people)[0]]
/** The page that every phone here starts with. */
const START = 'H5zq8v2tx'

/** A phone on which somebody is logged in. */
async function startAs({ account }: { account: string }) {
  // The user is looked up in the sample by account and is the sample's own record, not a copy, so
  // a test can read from it what the server has stored since. The account must exist there, as a
  // miss is not checked.
  const phone = await startPhone({ as: account })
  const user = phone.sample.users.find(({ data }) => data.account === account)!

  return {
    ...phone,
    user,
    /** The details of an event that the start page gets. */
    async hear(event: string) {
      // The handler goes into the first window of the phone's list and replaces whatever that
      // window had for the event. What it hears is kept in one global array, so a second call on
      // the same phone would start a new list for both readers. An event without details is
      // recorded as null, so that it still counts as heard.
      await phone.host.evaluate((event) => {
        const heard: unknown[] = ((window as any).heard = [])
        window.phone.windows.list[0]!.handlers.set(event, [(detail) => void heard.push(detail ?? null)])
      }, event)
      // This reads the array afresh at every call, which lets eventually poll it until the event
      // has come.
      return () => phone.host.evaluate(() => (window as any).heard as unknown[])
    },
  }
}

type Screen = ReturnType<Awaited<ReturnType<typeof startPhone>>['screen']>

async function enter(step: Screen, keys: string) {
  // The keys are pressed strictly one after another, since their order is the password. The exact
  // name keeps a digit from matching another button that merely contains it.
  for (const key of keys) await step.getByRole('button', { name: key, exact: true }).click()
}

test('a user replaces the initial pay password and comes back to where the flow began', async () => {
  const phone = await startAs(newcomer)
  const heard = await phone.hear('RefreshAccountInfo')
  // The initial pay password is the last six characters of the identity number, so it may end in
  // X; that is why the first keypad needs such a key.
  const initial = newcomer.identityNumber.slice(-6)
  const FromData = { From: 'test', FromViewId: START, RefreshEvent: 'RefreshAccountInfo' } as const
  const first = await phone.open('account_security/change_pay_password_1', { FromData })
  const dialog = phone.screen('vexa_common_confirm')

  // Without this stored value the page must refuse with a notice and send no check at all. The
  // value is kept aside and put back below, because the rest of the flow depends on it.
  const key = await phone.stored('PasswordKV')
  await phone.host.evaluate(() => window.phone.storage.removeItem('PasswordKV'))
  await enter(first, initial)
  await phone.toast('暂时无法修改支付密码')
  expect(phone.sent('payment-password-check.html')).toEqual([])
  await phone.host.evaluate((kept) => window.phone.storage.setItem('PasswordKV', kept!), key)

  // Six keys complete an entry, so this wrong password is judged without a further tap.
  await enter(first, '00000X')
  await dialog.getByText('重试', { exact: true }).click()
  // The retry has to empty the field first. Keys pressed before the count is back at 0 could be
  // added to the old entry or get lost.
  await first.getByLabel('已输入0位').waitFor()
  await enter(first, initial)

  const second = phone.screen('account_security/change_pay_password_2')
  // Counting does not wait for anything, so the keypad must be there first; otherwise the 0 for X
  // would also be found on a screen that is still blank. A new password consists of digits only.
  await second.getByRole('button', { name: '1', exact: true }).waitFor()
  expect(await second.getByRole('button', { name: 'X' }).count()).toBe(0)
  await enter(second, '246810')
  const third = phone.screen('account_security/change_pay_password_3')
  // The repetition differs in its last digit, 246811 against 246810. The retry leads back to the
  // second step, not the third, and nothing may have been sent to the server by then.
  await enter(third, '246811')
  await dialog.getByText('重试', { exact: true }).click()
  await second.getByLabel('已输入0位').waitFor()
  expect(phone.sent('payment-password.html')).toEqual([])

  await enter(second, '246810')
  await enter(third, '246810')
  await phone.screen('account_security/change_pay_password_success').getByText('返回个人中心').click()
  // All steps of the flow have closed, so that only the start page is left, and it has heard the
  // refresh event once and without details.
  await eventually(phone.pages).toEqual(['wox_common_error'])
  await eventually(heard).toEqual([null])
  expect(phone.user.payPassword).toBe('246810')
  // The stored copy of the user must also know that a pay password is set now, not only the
  // server.
  expect(JSON.parse((await phone.stored('UserData'))!).bPayemntPwd).toBe(true)

  // The new password must not be readable in anything the phone sent, stored or put into its
  // address. Turning it all into one string makes the search cover nested values too.
  const traces = JSON.stringify([
    phone.sample.requests,
    await phone.host.evaluate(() => [localStorage, location.href]),
  ])
  expect(traces).not.toContain('246810')
})

test('whoever has forgotten the pay password proves the real name', async () => {
  const phone = await startAs(fancier)
  // This way asks for no old password: the real name together with the identity number takes its
  // place, and then the flow joins the same second and third steps.
  const form = await phone.open('account_security/forget_pay_password')
  await form.getByText('下一步').click()
  await phone.toast('请输入真实姓名')
  await form.getByLabel('姓名').fill(fancier.name)
  // The name is right and only the number is wrong, so the refusal shows that both have to match.
  await form.getByPlaceholder('请输入证件号').fill('110')
  await form.getByText('下一步').click()
  const dialog = phone.screen('vexa_common_confirm')
  await dialog.getByText('姓名或者证件号码与账号注册时所填的信息不匹配').waitFor()
  await dialog.getByText('重试', { exact: true }).click()

  await form.getByPlaceholder('请输入证件号').fill(fancier.identityNumber)
  await form.getByText('下一步').click()
  // The same six digits go into both steps, as the third repeats the second.
  for (const step of [2, 3] as const) {
    await enter(phone.screen(`account_security/change_pay_password_${step}`), '778899')
  }
  await phone.screen('account_security/change_pay_password_success').getByText('修改支付密码成功').waitFor()
  expect(phone.user.payPassword).toBe('778899')
})

test('the personal information shows at once what its editors have saved', async () => {
  const phone = await startAs(fancier)
  const centre = await phone.open('vexa_my_center_main')
  await centre.getByText(fancier.nickname).click()
  const info = phone.screen('personal/personal_account_info')
  const save = (page: Screen) => page.getByText('保存').click()

  await info.getByText('昵称').click()
  const nickname = phone.screen('personal/change_nick_name')
  const field = nickname.getByPlaceholder('请输入昵称')
  // The cases are a character outside the allowed set, once as an emoji and once as a symbol, then
  // a text of 16 characters where 15 are the limit, and last a name that somebody else has. The
  // emoji must be quoted whole in the notice, although it takes two code units in a string.
  for (const [text, fault] of [
    ['飞鸽🌏', '昵称含有非法字符“🌏”，请重新输入'],
    ['飞#鸽', '昵称含有非法字符“#”，请重新输入'],
    ['一二三四五六七八九十一二三四五六', '昵称最多可以输入15个字符'],
    [newcomer.nickname, '该昵称已被使用'],
  ] as const) {
    await field.fill(text)
    await save(nickname)
    await phone.toast(fault)
    // A refused text stays in the field, so the user can correct it instead of typing it again.
    expect(await field.inputValue()).toBe(text)
  }
  // Ten and five characters make 15, exactly the limit, so this one must pass.
  await field.fill('一二三四五六七八九十一二三四五')
  await doubleTap(nickname.getByText('保存'))
  await info.getByText('一二三四五六七八九十一二三四五').waitFor()
  // One request is for the name already in use, which only the server can know, and one for the
  // valid name. The three malformed names were stopped on the phone, and the double tap did not
  // send the valid one twice.
  expect(phone.sent('member-info-nickname.html')).toHaveLength(2)

  await info.getByText('鸽舍坐标').click()
  const position = phone.screen('personal/change_house_lnglat')
  // Only the first of the inputs is filled, and whole degrees are enough to be saved and shown.
  await position.locator('input').first().fill('117')
  await position.getByText('确定').click()
  await info.getByText('117度').waitFor()

  await info.getByText('棚号').click()
  // Saved without a change, the editor must still close and leave the information page on top.
  await save(phone.screen('personal/change_house_number'))
  await eventually(phone.pages).toEqual([
    'wox_common_error',
    'vexa_my_center_main',
    'personal/personal_account_info',
  ])
  // Both the coordinates and the untouched house number have been saved by now, yet exactly one
  // request of this kind may have gone out.
  expect(phone.sent('member-edit-house.html')).toHaveLength(1)

  await info.getByLabel('返回').click()
  // The centre lies below the information page and was opened with the old nickname. Finding the
  // new one here shows that it was refreshed as well.
  await centre.getByText('一二三四五六七八九十一二三四五').click()
  await info.getByText('退出登录').click()
  await eventually(phone.pages).toEqual(['wox_common_error', 'vexa_my_center_main'])
  // Storage holds strings, so this is the word false and not a boolean.
  expect(await phone.stored('LoginState')).toBe('false')
})

test('whoever leaves before the answer to his logout is logged out, also if he loads the app anew', async () => {
  const phone = await startAs(fancier)
  // The logout's answer is withheld until the returned function is called, which leaves time to
  // walk away in between.
  const answer = holdBack(phone, 'passport-logout.html')
  await (await phone.open('personal/personal_account_info')).getByText('退出登录').click()
  await eventually(() => phone.sent('passport-logout.html')).toHaveLength(1)
  // The login code must be gone while the answer is still outstanding. An app loaded anew at this
  // moment would otherwise find it and log the user in again.
  expect(await phone.stored('LoginCode')).toBeNull()
  await phone.back()
  await eventually(phone.pages).toEqual(['wox_common_error'])
  answer()
  // The page that asked has been closed, but its answer must still be dealt with and the state
  // written.
  await eventually(() => phone.stored('LoginState')).toBe('false')
})

test('a new portrait is cropped, uploaded and shown', async () => {
  const phone = await startAs(fancier)
  const info = await phone.open('personal/personal_account_info')
  // The wait begins before the tap that opens the chooser, as an event that fires earlier would be
  // missed. It is awaited only when the file is handed over.
  const chooser = phone.host.waitForEvent('filechooser')
  await info.getByLabel('修改头像').click()
  await phone.host.getByText('从手机相册选择').click()
  // A screenshot of the phone serves as the picture, which gives a real PNG without a file on
  // disk.
  const buffer = await phone.host.screenshot()
  await (await chooser).setFiles({ name: 'portrait.png', mimeType: 'image/png', buffer })
  await info.getByText('使用照片').click()
  await phone.toast('修改头像成功')
  // The sample's record has its new icon by the time the notice is up, and the page's picture may
  // follow a little later.
  await eventually(() => info.locator('.portrait img').getAttribute('src')).toContain(phone.user.data.icon)
})

test('the address book keeps one default, asks before it deletes, and shows why the server refuses', async () => {
  const phone = await startAs(fancier)
  const book = await phone.open('address/view_address')
  const rows = book.locator('.van-swipe-cell')
  const [first, second] = [rows.nth(0), rows.nth(1)]
  await first.getByText('默认', { exact: true }).waitFor()

  // A swipe cell keeps its buttons out of sight until it is swiped. The event is sent straight to
  // the element, because an ordinary click would need to reach it on the screen.
  await second.getByText('设为默认').dispatchEvent('click')
  await second.getByText('默认', { exact: true }).waitFor()
  // The second row has been waited for, so the first must have lost its mark: there is one default
  // at a time.
  expect(await first.getByText('默认', { exact: true }).count()).toBe(0)

  // The second address is the default by now, so the server refuses after the question has been
  // confirmed, and its reason is shown. The first is free to go, which leaves one row and one
  // stored address.
  await second.getByText('删除地址').dispatchEvent('click')
  await phone.host.getByText('确定', { exact: true }).click()
  await phone.toast('默认地址无法删除')
  await first.getByText('删除地址').dispatchEvent('click')
  await phone.host.getByText('确定', { exact: true }).click()
  await eventually(() => rows.count()).toBe(1)
  expect(addressesOf(phone.user)).toHaveLength(1)
})

test('an order never gets an address that was deleted in its form', async () => {
  const phone = await startAs(fancier)
  const heard = await phone.hear('RefreshAddressInfo')
  const FromData = { From: 'order', FromViewId: START, RefreshEvent: 'RefreshAddressInfo' } as const
  const [kept, { id }] = addressesOf(phone.user) as [ExpressAddress, ExpressAddress]
  // The picker opens with the second address marked as chosen, and it is this one that gets
  // deleted from its edit form.
  const book = await phone.open('address/select_address', { FromData, AddressID: id })
  await book
    .locator('article', { has: book.getByLabel('已选') })
    .getByLabel('编辑')
    .click()
  // The list's next reading is withheld, so the picker is left before the server has told it what
  // remains. It must know about the deletion by itself.
  const release = holdBack(phone, 'express-address.html')
  await phone.screen('address/edit_address').getByText('删除', { exact: true }).click()
  await phone.host.getByText('确定', { exact: true }).click()
  await eventually(phone.pages).not.toContain('address/edit_address')
  await phone.back()
  await eventually(phone.pages).not.toContain('address/select_address')
  // Nothing was picked, yet the order hears of an address, and it has to be the one that remains.
  await eventually(heard).toEqual([{ AddressID: kept.id }])
  release()
})

test('an order gets the address that was added and picked for it', async () => {
  const phone = await startAs(fancier)
  const heard = await phone.hear('RefreshAddressInfo')
  const FromData = { From: 'order', FromViewId: START, RefreshEvent: 'RefreshAddressInfo' } as const
  const book = await phone.open('address/select_address', { FromData })
  await book.getByText('新建收货地址').click()
  const sheet = phone.screen('address/create_new_address')
  const save = () => sheet.getByText('保存地址').click()

  await save()
  await phone.toast('请填写收货人')
  // Several fields are empty, but only the first fault is marked.
  expect(await sheet.locator('.van-field__error-message').allInnerTexts()).toEqual(['请填写收货人'])
  // The characters &, = and + have a meaning of their own in an encoded form. The name is looked
  // for unchanged in the list below, so it must survive the way to the server and back.
  await sheet.getByPlaceholder('请输入收货人').fill('林&远=翔+')
  await sheet.getByPlaceholder('请输入手机号').fill('12800001001')
  await save()
  await phone.toast('手机号格式错误')
  await sheet.getByPlaceholder('请输入手机号').fill(fancier.phone)
  // The error line above goes away, but not from under the finger.
  await sheet.getByPlaceholder('请选择所在城市').click({ position: { x: 9, y: 21 } })
  await sheet.getByRole('menuitemradio', { name: '河北省' }).click()
  // Closing the sheet after the province alone counts as no choice, and saving must still ask for
  // the city.
  await sheet.locator('.van-cascader__close-icon').click()
  await save()
  await phone.toast('请选择所在城市')
  await sheet.getByPlaceholder('请选择所在城市').click()
  // The province need not be chosen again: the sheet opens where it was left, with the cities of
  // that province.
  await sheet.getByRole('menuitemradio', { name: '石家庄市' }).click()
  await sheet.getByPlaceholder('街道、门牌、村镇').fill('样例路1号')
  await doubleTap(sheet.getByText('保存地址'))

  await book.getByText('林&远=翔+').click()
  await eventually(phone.pages).toEqual(['wox_common_error'])
  expect(phone.sent('express-address-add.html')).toHaveLength(1)
  // The new address is the last in the sample's book. The length check before this makes sure that
  // the double tap did not add it twice.
  await eventually(heard).toEqual([{ AddressID: addressesOf(phone.user).at(-1)!.id }])
})

test('an edited address keeps its city until another is chosen, and then loses the old district', async () => {
  const phone = await startAs(fancier)
  // The address is copied before it is changed, so the sample's own record keeps its values. The
  // district 77 is there to be lost later, and the landline number must be accepted and sent as it
  // is.
  const saved: ExpressAddress = { ...addressesOf(phone.user)[1]!, region: 77, tel: '010-85550123' }
  const form = await phone.open('address/edit_address', { addressData: saved })
  const region = form.getByPlaceholder('请选择所在城市')
  await region.click()
  await form.getByRole('tab', { name: '河北省' }).click()
  await form.getByRole('menuitemradio', { name: '山西省' }).click()
  // The back key takes the sheet away, not the form.
  await phone.host.evaluate(() => history.back())
  await region.click()
  // Another province was tapped but no city followed, so the field must still show the old pair.
  expect(await region.inputValue()).toBe('河北省石家庄市')
  await form.getByRole('tab', { name: '河北省' }).click()
  await form.getByRole('menuitemradio', { name: '山西省' }).click()
  await form.getByRole('menuitemradio', { name: '太原市' }).click()
  await form.getByText('保存地址').click()
  await eventually(phone.pages).toEqual(['wox_common_error'])
  const [sent] = phone.sent('express-address-edit.html')
  const { id, tel, address } = saved
  // Numbers travel as text. The district 77 belonged to the old city and is sent as 0, while the
  // number and the street, which nobody touched, stay as they were.
  expect(sent).toMatchObject({ address_id: `${id}`, tel, state: '4', region: '0', address })
})

test('an address whose last change could not be read again is read before it is edited', async () => {
  const phone = await startAs(fancier)
  const book = await phone.open('address/view_address')
  const form = phone.screen('address/edit_address')
  const street = form.getByPlaceholder('街道、门牌、村镇')
  // The text is taken before the edit and finds the row by its old street. It still matches after
  // the save, because the list could not be read again.
  const row = book.getByText(addressesOf(phone.user)[0]!.address)
  await row.click()
  await street.fill('新街77号')
  // The list has been read once already, so the loss strikes the reading that follows the save.
  // The save itself succeeds.
  phone.sample.lose('express-address.html')
  await form.getByText('保存地址').click()
  await eventually(phone.pages).not.toContain('address/edit_address')
  await phone.toast('网络连接异常')
  await row.click()
  // The row still shows the old street, but the form must have fetched the saved one before it
  // offers it for editing.
  await eventually(() => street.inputValue()).toBe('新街77号')
})

test('a screen that slides away takes no more taps', async () => {
  const phone = await startAs(fancier)
  const manager = await phone.open('mall_management_address')
  // The button's place is measured before the screen begins to move.
  const remove = (await manager.getByText('删除').last().boundingBox())!
  // A slide of a minute is surely still under way when the click falls.
  await phone.host.evaluate(() => window.phone.windows.list.at(-1)!.close('slide-out-right', 60_000))
  // A plain mouse click hits whatever lies at that point, whereas a click through the locator
  // would wait for the moving button to come to rest.
  await phone.host.mouse.click(remove.x + remove.width / 2, remove.y + remove.height / 2)
  // Loading the book gives a stray deletion time to show up before the requests are checked, and
  // both addresses must still be there.
  const book = await phone.open('address/view_address')
  await eventually(() => book.locator('.van-swipe-cell').count()).toBe(2)
  expect(phone.sent('express-address-delete.html')).toEqual([])
})

test('the picker for prizes shows the default first and hears what its manager deletes', async () => {
  const phone = await startAs(fancier)
  const [usual, other] = addressesOf(phone.user) as [ExpressAddress, ExpressAddress]
  // The roles are swapped in the sample before the page opens: the second address becomes the
  // default and must move to the top. Its association of 0 counts as not filled in, so its form
  // will ask for one.
  Object.assign(usual, { is_default: 0 })
  Object.assign(other, { is_default: 1, association: 0 })
  const heard = await phone.hear('RefreshAddressInfo')
  const picker = await phone.open('mall_select_address', {
    FromViewId: START,
    RefreshEvent: 'RefreshAddressInfo',
  })
  await eventually(() => picker.locator('h2').allInnerTexts()).toEqual([
    expect.stringContaining('默认地址'),
    expect.stringContaining(usual.addressee),
  ])

  await picker.getByText('管理').click()
  const manager = phone.screen('mall_management_address')
  // The first entry in the manager is the default, that is, the second address of the book.
  await manager.getByText('编辑').first().click()
  const form = phone.screen('shop_new_address_sub')
  await form.getByText('保存').click()
  await phone.toast('请选择所属协会')
  await form.getByPlaceholder('请选择所属协会').click()
  // The picker is confirmed as it opens, and the association it stands on is what the edit request
  // carries below.
  await form.getByText('确认').click()
  // Pasted, it comes whole.
  await form.getByPlaceholder('请填写详细地址').fill('样'.repeat(47))
  await form.getByText('保存').click()
  await phone.toast('详细地址不能多于46个字')
  await form.getByPlaceholder('请填写详细地址').fill('样例路2号&3号')
  await form.getByText('保存').click()
  await manager.getByText('样例路2号&3号').waitFor()
  expect(phone.sent('express-address-edit.html')[0]).toMatchObject({ association: '010000' })

  // The last entry is the former default. The start page hears of its deletion while the picker
  // and the manager are still open.
  await manager.getByText('删除').last().click()
  await phone.host.getByText('确定', { exact: true }).click()
  await eventually(heard).toEqual([{ Op: 'delete', address_id: `${usual.id}` }])
  await manager.getByLabel('返回').click()
  await picker.getByText('样例路2号&3号').click()
  // The earlier deletion is still in the list of what was heard, so the choice is looked for among
  // the entries rather than as the only one.
  await eventually(heard).toContainEqual({ address_id: `${other.id}` })
})

test('honours and growth records load when their tab is first shown', async () => {
  const phone = await startAs(fancier)
  const honours = await phone.open('my_honor')
  await phone.screen('my_honor_statistics').getByText('101-200名').waitFor()
  // The statistics are on screen by now, so the details have had their chance to load too early.
  expect(phone.sent('honor-1.html')).toEqual([])
  // The details are shown twice with the statistics in between, and the second showing must not
  // ask the server again.
  for (const tab of ['荣誉详情', '荣誉统计', '荣誉详情']) await honours.getByText(tab).click()
  await phone.screen('my_honor_details').getByText('【多关赛(综)】').first().waitFor()
  expect(phone.sent('honor-1.html')).toHaveLength(1)

  // An empty list is a valid answer and must lead to the notice for no entries. It is set before
  // the page opens, although it is asked for only with the tab.
  phone.sample.answer('member-level-record-1.html', { code: 0, data: [] })
  const level = await phone.open('user_vip_level')
  await level.getByText('暂无权益').waitFor()
  expect(phone.sent('member-level-record-1.html')).toEqual([])
  await level.getByText('成长明细').click()
  await level.getByText('暂无相关信息').waitFor()
})

test('of several default addresses the older pages show the last on top; the manager marks only that one', async () => {
  const phone = await startPhone({ as: fancier })
  const address = { tel: fancier.phone, state: 1, city: 0, region: 0, address: '样例路1号', is_default: 1 }
  // The index becomes the id, so 甲, 乙 and 丙 get 1, 2 and 3, and all three claim to be the default.
  const data = ['甲', '乙', '丙'].map((addressee, id) => ({ ...address, id: id + 1, addressee }))
  phone.sample.answer('express-address.html', { code: 0, data })
  const manager = await phone.open('mall_management_address')
  await manager.locator('article').first().getByText('丙').waitFor()
  await manager.locator('article').first().getByText('默认地址').waitFor()
  // The manager marks only the topmost entry, while the picker below marks all three.
  expect(await manager.getByText('默认地址').count()).toBe(1)
  const picker = await phone.open('mall_select_address')
  await picker.locator('h2').first().getByText('丙').waitFor()
  expect(await picker.getByText('默认地址').count()).toBe(3)
})
