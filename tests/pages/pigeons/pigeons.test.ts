/*
 * Follows a user's pigeons from registering a ring through describing, finding, deleting and
 * recording to the appeal for a ring that another holds. Each test starts a phone as one of two
 * accounts, acts on the pages, and compares the screen with what the association was sent or now
 * holds. Through `phone.sample` a test steers the association: a reply given to `answer` stands
 * until `answer` is called without one, and `lose` drops an answer after its request has arrived.
 * Both must be set before the tap that causes the request.
 */
import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { checkCodeOf } from '../../../sample/pigeons/certificates'
import { wearerOf } from '../../../sample/pigeons/register'
import { pigeons } from '../../../sample/world'
import { eventually, startPhone } from '../phone'
import { doubleTap, holdBack, setHidden } from '../steps'
import { answerDialog } from '../wallet/paying'
import { choosePhoto, enterRing, FANCIER, pick, RIVAL } from './steps'

const RECORDED = '2026-01-0230100'
const CHECK_CODE = '请输入足环证上数字校验码'

/**
 * Moves a finger 150 pixels to the left at a constant height, which opens the row's buttons. The
 * events are made by hand, so the browser adds no click of its own that would open the pigeon.
 */
async function swipeLeft(row: Locator) {
  for (const [type, clientX] of [
    ['touchstart', 300],
    ['touchmove', 250],
    ['touchmove', 150],
    ['touchend', 150],
  ] as const)
    await row.dispatchEvent(type, { touches: [{ identifier: 0, clientX, clientY: 50 }] })
}

test('a ring is registered, its pigeon described, and found again by filter and search', async () => {
  const phone = await startPhone({ as: FANCIER })
  const main = await phone.open('my_pigeon_main')
  const list = phone.screen('my_pigeon_sub')
  // The second tap must not bring up a second menu: a click on a locator that matches two elements
  // fails.
  await doubleTap(main.getByLabel('添加信鸽'))
  await list.getByText('注册足环').click()
  const form = phone.screen('add_pigeon_ring')
  await form.getByRole('button', { name: '注册', exact: true }).click()
  await phone.toast('请选择足环年份')
  await enterRing(form, '0880001')
  await form.getByPlaceholder(CHECK_CODE).fill(checkCodeOf('2026-01-0880001'))
  // The association has the ring registered after this, though the phone only knows of a network
  // error. The next press must therefore lead on to the editor instead of ending in a refusal.
  phone.sample.lose('footring-normal.html')
  await form.getByRole('button', { name: '注册', exact: true }).click()
  await phone.toast('网络连接异常')
  // Code 630 says that the pigeon has no profile yet, so the editor opens empty. It has to be in
  // place before the press, as the editor asks for the profile when it opens.
  phone.sample.answer(/^dove-self/, { code: 630 })
  await form.getByRole('button', { name: '注册', exact: true }).click()

  const editor = phone.screen('edit_pigeon_info_sub')
  await editor.getByPlaceholder('昵称').fill('新羽')
  phone.sample.answer(/^dove-self/)
  await pick(editor, editor.getByPlaceholder('羽色'), '其他')
  // These characters separate fields in a form body; the colour must come back whole in the list,
  // as 雌-白&=-黄眼.
  await editor.getByPlaceholder('输入1~5个字符').fill('白&=')
  await choosePhoto(phone, editor.getByLabel('上传翅膀图片'))
  await editor.getByText('使用照片').click()
  await editor.locator('.picture-slot img').waitFor()
  await phone.back()
  // Leaving with unsaved content asks first, and 取消 stays in the editor with everything kept, so
  // that it can be saved next.
  await answerDialog(phone, '写好的内容不会保留', '取消')
  await editor.getByText('保存').click()
  // Saving closes the editor and also the ring form beneath it, which brings the user back to his
  // list.
  await eventually(phone.pages).not.toContain('add_pigeon_ring')
  await list.getByText('雌-白&=-黄眼').waitFor()
  expect(phone.sent('footring-normal.html')).toHaveLength(2)
  expect(wearerOf(phone.sample, '2026-01-0880001')).toMatchObject({
    wing_icon: expect.stringMatching(/jpg$/),
  })

  await main.getByText('筛选').click()
  await phone.screen('pigeon_filtrate_menu').getByText('已丢失').click()
  await phone.screen('pigeon_filtrate_menu').getByText('确定').click()
  // Several rows may carry the same tag, so the set is compared: it shrinks to one value once the
  // unfiltered rows are gone.
  await eventually(async () => new Set(await list.locator('.tag').allTextContents())).toEqual(
    new Set(['已丢失']),
  )
  expect(phone.sent('dove-search-1.html')).toEqual([{ status: '2' }])

  await list.getByText('输入搜索内容').click()
  await phone.screen('pigeon_search_list').getByRole('searchbox').fill('新羽')
  await phone.screen('pigeon_search_list').getByRole('searchbox').press('Enter')
  await phone.screen('pigeon_search_sub').getByText('2026-01-0880001').click()
  await phone.screen('look_pigeon_info_sub').getByText('暂无比赛战绩').waitFor()
})

test('a ring that the user has had for long gets no new record, also when its first refusal was lost', async () => {
  const phone = await startPhone({ as: FANCIER })
  const form = await phone.open('add_pigeon_ring')
  const { ring, name } = pigeons.find(({ owner }) => owner === FANCIER)!
  // The whole sentence goes into the field, and the form must pick the ring number out of it.
  await form.getByPlaceholder('数字足环号').fill(`足环号：${ring}，校验码见证书`)
  await form.getByPlaceholder(CHECK_CODE).fill(checkCodeOf(ring))
  phone.sample.answer('footring-normal.html', { code: 524 })
  await form.getByRole('button', { name: '注册', exact: true }).click()
  await phone.screen('personal/footring_real_name_auth').getByText('确认实名信息').last().click()
  await eventually(phone.pages).not.toContain('personal/footring_real_name_auth')
  // Takes back the demand for the name before the next press. The answer lost then is the refusal
  // that this ring is already the user's, so the press after it has to cope without having seen
  // the first.
  phone.sample.answer('footring-normal.html')
  phone.sample.lose('footring-normal.html')
  await form.getByRole('button', { name: '注册', exact: true }).click()
  await phone.toast('网络连接异常')
  await form.getByRole('button', { name: '注册', exact: true }).click()
  const editor = phone.screen('edit_pigeon_info_sub')
  // The known name shows that the editor has loaded the existing profile, and the save must go out
  // as an edit of it.
  await eventually(() => editor.getByPlaceholder('昵称').inputValue()).toBe(name)
  await editor.getByText('保存').click()
  await eventually(() => phone.sent('dove-edit.html')).toHaveLength(1)
})

test('a recorded ring keeps the description of its pigeon, also when it is registered by its number', async () => {
  const phone = await startPhone({ as: FANCIER })
  // Changes the association's own record before any page has loaded it.
  Object.assign(wearerOf(phone.sample, RECORDED)!, { name: '青云', feather: 7, eye: 2 })
  const form = await phone.open('add_pigeon_ring', { FootringNumber: RECORDED, Status: '-2' })
  await form.getByPlaceholder(CHECK_CODE).fill(checkCodeOf(RECORDED))
  // Code 108 is a failure and doesn't mean that there is no profile. The editor must offer 重试
  // here, since an empty form would overwrite the description when saved.
  phone.sample.answer(/^dove-self/, { code: 108 })
  await form.getByRole('button', { name: '注册', exact: true }).click()
  const shell = phone.screen('edit_pigeon_info')
  await shell.getByText('重试').waitFor()
  phone.sample.answer(/^dove-self/)
  await shell.getByText('重试').click()
  const editor = phone.screen('edit_pigeon_info_sub')
  await eventually(() => editor.getByPlaceholder('昵称').inputValue()).toBe('青云')
  await editor.getByText('保存').click()
  expect([phone.sent('dove-edit.html').length, phone.sent('dove-new.html').length]).toEqual([1, 0])
})

test('what is written about a pigeon without a profile outlasts a while in another app, also without network', async () => {
  // The browser's clock is replaced, which would disturb later tests, so the phone is one of its
  // own. `prepare` runs before the app starts, and thus the app's timers are under the new clock
  // from the beginning.
  const phone = await startPhone({ as: FANCIER, isOwn: true, prepare: (host) => host.clock.install() })
  phone.sample.answer(/^dove-self/, { code: 630 })
  await phone.open('edit_pigeon_info', { ChangeInfo: false, FootRing: '2026-01-0880001' })
  const name = phone.screen('edit_pigeon_info_sub').getByPlaceholder('昵称')
  await name.fill('新羽')
  await setHidden(phone, true)
  await phone.host.clock.fastForward(40_000)
  // The app has been away for 40 seconds when it is shown again, and a profile that it asks for
  // now gets no answer.
  phone.sample.lose(/^dove-self/)
  await setHidden(phone, false)
  await phone.host.clock.runFor(3000)
  // This waits in real time, unlike the clock above, so that failed requests can come back. The
  // name has stood there all along, so checking it earlier would prove nothing.
  await phone.host.waitForTimeout(500)
  expect(await name.inputValue()).toBe('新羽')
})

test('only an unregistered pigeon is deleted, and a tap beside an open row only closes it', async () => {
  const phone = await startPhone({ as: FANCIER })
  await phone.open('my_pigeon_main')
  const row = (ring: string) => phone.screen('my_pigeon_sub').locator('.PigeonListCell', { hasText: ring })
  await swipeLeft(row(pigeons[0]!.ring))
  // The tap lands on another row while the first is open; it must close that one without opening a
  // profile, which the list of pages confirms below.
  await row(pigeons[1]!.ring).tap()
  await swipeLeft(row(pigeons[0]!.ring))
  // `force` skips the checks that the target holds still and is uncovered.
  await row(pigeons[0]!.ring).getByText('删除').tap({ force: true })
  await phone.toast('不能删除已注册的信鸽')
  expect(await phone.pages()).not.toContain('look_pigeon_info')

  await swipeLeft(row(RECORDED))
  await row(RECORDED).getByText('删除').tap()
  await phone.host.getByRole('button', { name: '确认' }).click()
  await row(RECORDED).waitFor({ state: 'detached' })
  // One request for two tries: the registered pigeon was refused without asking the association.
  expect(phone.sent('dove-remove.html')).toEqual([{ foot_ring: RECORDED }])
})

test('the editors start from fresh data after a registration and after a save', async () => {
  const phone = await startPhone({ as: FANCIER })
  const shell = await phone.open('look_pigeon_info', { FootRing: RECORDED, SelfPigeon: true })
  const content = phone.screen('look_pigeon_info_sub')
  await content.getByText('前往注册').click()
  const form = phone.screen('add_pigeon_ring')
  await form.getByPlaceholder(CHECK_CODE).fill(checkCodeOf(RECORDED))
  await form.getByRole('button', { name: '注册', exact: true }).click()
  await form.getByText('恭喜您，注册成功！').click()
  await phone.back()
  await shell.getByText('编辑资料').click()
  // The profile was loaded before the registration. An editor filled from that copy wouldn't show
  // 正常 yet.
  await eventually(() => phone.screen('edit_pigeon_info_sub').getByPlaceholder('信鸽状态').inputValue()).toBe(
    '正常',
  )
  await phone.back()

  await shell.getByText('血统书').click()
  const book = phone.screen('pigeon_bloodline_book_sub')
  await book.getByPlaceholder('请输入足环号').nth(1).fill('2020-01-1')
  await book.getByText('完成').click()
  await phone.toast('血统书资料更新成功。')
  // Going back loads the profile again, and this time it fails. The pedigree can't be opened until
  // 重试 has brought fresh data, or it would start from the state before the save.
  phone.sample.answer(/^dove-self/, { code: 108 })
  await phone.back()
  await content.getByText('重试').waitFor()
  expect(await shell.getByRole('button', { name: '血统书' }).isDisabled()).toBe(true)
  phone.sample.answer(/^dove-self/)
  await content.getByText('重试').click()
  await shell.getByText('血统书').click()
  await eventually(() => book.getByPlaceholder('请输入足环号').nth(1).inputValue()).toBe('2020-01-1')

  await book.getByPlaceholder('请输入足环号').nth(1).fill('2020-01-2')
  // The association has saved 2020-01-2, but the phone saw only an error. Opening the book again
  // must show the saved value and not the earlier 2020-01-1.
  phone.sample.lose(/^dove-blood/)
  await book.getByText('完成').click()
  await phone.toast('网络连接异常')
  await phone.back()
  await shell.getByText('血统书').click()
  await eventually(() => book.getByPlaceholder('请输入足环号').nth(1).inputValue()).toBe('2020-01-2')
})

test('a profile that was left while it was saved is not edited from the old copy', async () => {
  const phone = await startPhone({ as: FANCIER })
  const shell = await phone.open('look_pigeon_info', { FootRing: pigeons[0]!.ring, SelfPigeon: true })
  const editor = phone.screen('edit_pigeon_info_sub')
  await shell.getByText('编辑资料').click()
  await editor.getByLabel('昵称').fill('追风')
  const release = holdBack(phone, 'dove-edit.html')
  await editor.getByText('保存').click()
  // The save has to be on its way before the user leaves, or going back would simply drop it.
  await eventually(() => phone.sent('dove-edit.html').length).toBe(1)
  // The first takes away the waiting dialog alone.
  await phone.back()
  await phone.back()
  await eventually(phone.pages).not.toContain('edit_pigeon_info')
  // The profile is slowed down before the save is let go, so that the editor is opened again while
  // the fresh copy is still coming. It has to wait for that copy, as the old one lacks the new
  // name.
  phone.sample.delay(/^dove-self/, 1500, 3)
  release()
  await phone.host.waitForTimeout(600)
  await shell.getByText('编辑资料').click()
  await eventually(() => editor.getByLabel('昵称').inputValue()).toBe('追风')
})

test('results come after a page of unplaced races, and another pigeon takes the whole page', async () => {
  const phone = await startPhone({ as: RIVAL })
  const { ring, name } = pigeons[0]!
  const dove = { foot_ring: ring, name, status: 1, owner_account: FANCIER }
  // Rank 0 is unplaced and isn't shown, so the first page adds no visible row and the list must
  // ask for the second by itself. The empty third page ends it. With index 0 the path ends in
  // `-1.html`, as pages count from 1.
  const pages = [[{ name: '落榜赛', rank: 0 }], [{ name: '秋赛', stage: -1, rank: 3 }], []]
  for (const [index, race] of pages.entries())
    phone.sample.answer(`dove-other-detail-${ring}-${index + 1}.html`, { code: 0, data: { dove, race } })
  const shell = await phone.open('other_pigeon_details', { FootRing: ring })
  const content = phone.screen('other_pigeon_details_sub')
  await content.getByText('秋赛【多关赛(综)】').waitFor()
  expect(await content.getByText('落榜赛').count()).toBe(0)

  await shell.getByText('鸽主信息').click()
  await phone.screen('pigeon_user_details').getByText('信鸽信息').click()
  await phone.screen('pigeon_user_pigeon_sub').getByText(RECORDED).click()
  await content.getByText(RECORDED).waitFor()
  // Nothing of the first pigeon may remain when the same page shows the second.
  expect(await content.locator('main').innerText()).not.toMatch(/云中君|秋赛|前往注册/)
  // The owner's page that led to the second pigeon is closed as well, so going back doesn't pass
  // through it.
  await eventually(phone.pages).not.toContain('pigeon_user_details')
})

test('twenty rings are recorded at once, each with its own outcome', async () => {
  const phone = await startPhone({ as: RIVAL })
  const main = await phone.open('pigeon_ring_deng_ji')
  const form = phone.screen('pigeon_ring_deng_ji_sub')
  await form.getByPlaceholder('选择数量').click()
  await phone.toast('请先输入足环号')
  await enterRing(form, '0230083')
  const year = form.getByRole('button', { name: '年份' })
  await pick(form, year, '2025年')
  await pick(form, form.getByPlaceholder('选择数量'), '20')
  // The blank is dropped, and the start moves on by one: twenty rings now run from 0230084 to
  // 0230103. This includes `RECORDED`, which ends in 0230100.
  await form.getByPlaceholder('数字足环号').fill('02300 84')
  await form.getByPlaceholder('数字足环号').blur()
  await form.getByLabel('删除2025-01-0230085').click()
  // A change of year renames the rings but keeps the gap left by the deleted 0230085.
  await pick(form, year, '2026年')
  // Waiting for a ring of the new year comes first, as the count of zero below would also hold
  // before the list has changed.
  await form.getByLabel('删除2026-01-0230084').waitFor()
  expect(await form.getByLabel('删除2026-01-0230085').count()).toBe(0)
  // The rings are recorded although the answer is lost. Sending them again must not count them
  // twice, so the result still says 15/200.
  phone.sample.lose('footring-record.html')
  await form.getByText('登记足环信息').click()
  await main.getByText('15/200').waitFor()
  await form.getByText('登记足环信息').click()

  const result = phone.screen('pigeon_ring_deng_ji_result')
  await result.getByText('15/200').waitFor()
  expect(await result.getByText('申诉找回').count()).toBe(2)
  await result.getByText('注册找回').click()
  const registration = phone.screen('add_pigeon_ring')
  await registration.getByPlaceholder(CHECK_CODE).fill(checkCodeOf(RECORDED))
  await registration.getByRole('button', { name: '注册', exact: true }).click()
  await phone.screen('edit_pigeon_info_sub').getByPlaceholder('昵称').fill('找回')
  await phone.screen('edit_pigeon_info_sub').getByText('保存').click()
  await eventually(phone.pages).not.toContain('edit_pigeon_info')
  expect(wearerOf(phone.sample, RECORDED)).toMatchObject({ owner_account: RIVAL, name: '找回' })

  await phone.back()
  await result.getByText('继续登记').click()
  await main.getByText('15/200').waitFor()
  // The number is cleared for the next batch, while the count of recorded rings stays.
  expect(await form.getByPlaceholder('数字足环号').inputValue()).toBe('')
})

test('a ring that another has registered is appealed for, and moves when the appeal has passed', async () => {
  const phone = await startPhone({ as: RIVAL })
  const { ring } = pigeons[0]!
  const form = await phone.open('add_pigeon_ring', { FootringNumber: ring, Status: '-2' })
  await form.getByPlaceholder(CHECK_CODE).fill(checkCodeOf(ring))
  await form.getByRole('button', { name: '注册', exact: true }).click()
  // The check code is right but the ring belongs to someone else, so the app offers an appeal in
  // place of the registration.
  await phone.screen('vexa_common_confirm').getByRole('button', { name: '足环申诉' }).click()

  const appeal = phone.screen('pigeon_ring_appeal_sub')
  await appeal.getByPlaceholder(CHECK_CODE).fill(checkCodeOf(ring))
  await appeal.getByText('提交').click()
  await phone.toast('请上传举证照片')
  await choosePhoto(phone, appeal.getByLabel('上传举证照片'))
  await appeal.getByText('使用照片').click()
  await appeal.locator('.picture-slot img').waitFor()
  // With code 520 the dialog leads to registering instead of appealing. That page must end up on
  // top, and going back from it must find the appeal still filled in, as it is sent again without
  // new input.
  phone.sample.answer('appeal-submit.html', { code: 520 })
  await appeal.getByText('提交').click()
  await phone.screen('vexa_common_confirm').getByRole('button', { name: '注册足环' }).click()
  await eventually(async () => (await phone.pages()).at(-1)).toBe('add_pigeon_ring')
  await phone.back()
  phone.sample.answer('appeal-submit.html')
  // The appeal has arrived although its answer is lost, and this single tap must still end in the
  // message of success.
  phone.sample.lose('appeal-submit.html')
  await appeal.getByText('提交').click()
  await phone.toast('申诉成功,请等待审核')

  // Moves the association's clock and not the phone's: the appeal is decided by the time the list
  // is opened. Only then does the ring change its owner.
  phone.sample.clock.advance(60)
  await phone.open('pigeon_ring_appeal_list_main')
  await phone.screen('pigeon_ring_appeal_list_sub').getByText('已审核').click()
  await phone.screen('pigeon_ring_appeal_result').getByText('已通过').waitFor()
  await phone.screen('pigeon_ring_appeal_result').getByText('申诉说明：无').waitFor()
  expect(wearerOf(phone.sample, ring)!.owner_account).toBe(RIVAL)
})
