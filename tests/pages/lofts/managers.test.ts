/*
 * Plays the manager of a loft or club: publishing and deleting news, verifying tickets by camera
 * or picture, and looking through the ticket records. The phone logs in as a manager from the
 * sample world, and codes are fed to a simulated camera or file chooser. Several tests replace one
 * answer of the server, or lose it, to see how the scanner reports it. Tickets are used up in the
 * sample as they are verified, so the order of the scans decides each result.
 */
import { expect, test } from 'vitest'
import { EXPIRED_LOFT } from '../../../sample/associations/units'
import { ticketKey, ticketText } from '../../../sample/lofts/ticket_codes'
import { LOFT_WITHOUT_TICKETS } from '../../../sample/lofts/tickets'
import { clubs, lofts, people } from '../../../sample/world'
import { choosePicture, closed } from '../news/steps'
import { eventually, startPhone } from '../phone'
import { pick } from '../pigeons/steps'
import { tap } from '../wallet/paying'
import { cameraIsOn, pickCode, showCode } from '../widgets/camera'

/**
 * Turns a serial number into the text its code holds. The same number gives the same ticket, which
 * lets a test show one twice.
 */
const ticket = (serial: number) => ticketText(ticketKey(serial))
const SCANNER = 'loft_manager/game_coupon_barcode_verify'

test.each([
  ['gp', lofts[0]!, '公棚管理', 'loft_manager/vexa_loft_manager_index'],
  ['club', clubs[0]!, '俱乐部管理', 'vexa_clubmanage_news_main'],
] as const)(
  'the manager of a %s publishes, finds the article in the portal and deletes it',
  async (kind, unit, entry, menu) => {
    const phone = await startPhone({ as: unit.manager })
    await tap(await phone.open('vexa_my_center_main'), entry)
    await tap(phone.screen(menu), '资讯管理')
    await phone.screen(`vexa_${kind}information_main`).getByLabel('添加').click()
    const form = phone.screen('vexa_loftissue_sub')
    const publish = () => phone.screen('vexa_loftissue_main').getByText('发布').click()
    // Exactly at the limit. With 子 added it has 21 characters and is refused, and with 20 it
    // passes.
    const title = '鸽'.repeat(20)
    await form.getByText('规程').click()
    await form.getByPlaceholder('请输入标题').fill(`${title}子`)
    await form.getByPlaceholder('请输入内容').fill('见图')
    await publish()
    await phone.toast('标题只能输入20个字')
    await form.getByPlaceholder('请输入标题').fill(title)
    await form.getByText('添加图片').click()
    await choosePicture(phone)
    // The picture must be in the form before publishing, or the article could go out without it.
    await form.locator('img').waitFor()
    await publish()
    await closed(phone, 'vexa_loftissue_main')

    // Both numbers are passed, so that one call serves either kind of portal.
    await phone.open(`vexa_${kind}follow_main`, { LoftNumber: unit.key, ClubNumber: unit.key })
    const portal = phone.screen(`vexa_${kind}follow_sub`)
    await portal.getByRole('tab', { name: '规程' }).click()
    await portal
      .locator('.slide-list')
      .nth(1)
      .locator('.news-cell', { hasText: title })
      .locator('img.shown')
      .waitFor()
    await portal.getByLabel('返回').click()
    await closed(phone, `vexa_${kind}follow_main`)

    const row = phone.screen(`vexa_${kind}information_sub`).locator('.van-swipe-cell', { hasText: title })
    // The delete button lies outside the cell until it is swiped, so the event is sent to it
    // directly. The confirmation then appears in the host page, not in this screen.
    await row.getByText('删除').dispatchEvent('click')
    await phone.host.getByRole('button', { name: /确[定认]/ }).click()
    await row.waitFor({ state: 'detached' })
  },
)

test('tickets are verified once, from the camera and from a picture, and stand in the records', async () => {
  const phone = await startPhone({ as: lofts[2]!.manager })
  await (await phone.open('loft_manager/vexa_loft_manager_index')).getByText('参赛券管理').click()
  const scanner = phone.screen(SCANNER)
  await showCode(phone, ticket(1))
  await scanner.getByText(`验证成功！远翔鸽舍 ${people[0]!.phone} ￥500`).waitFor()
  // The code in the picture has quotation marks around the ticket's text, and must be accepted all
  // the same.
  await pickCode(phone, () => scanner.getByText('相册').click(), `"${ticket(2)}"`)
  await scanner.getByText('验证成功！晴岚鸽苑').waitFor()
  // An older iPhone doesn't tell that nothing was picked.
  await Promise.all([phone.host.waitForEvent('filechooser'), scanner.getByText('相册').click()])
  await showCode(phone, ticket(3))
  // The chooser was opened and never answered, so the scanner has had no result from it. The wait
  // runs in real time before the tap that sets it scanning again.
  await phone.host.waitForTimeout(2100)
  await scanner.getByText('自动扫描').click()
  await eventually(() => scanner.getByText('验证成功').count()).toBe(3)

  await scanner.getByText('记录').click()
  const records = phone.screen('loft_manager/game_coupon_barcode_record')
  await records.getByText('参赛人合计总额：1700元').waitFor()
  // Leaving for the records must release the camera, not just cover it.
  await eventually(() => cameraIsOn(phone)).toBe(false)
  await records.getByRole('searchbox').fill('晴岚')
  await records.getByText('搜索').click()
  const names = () => records.locator('.ticket-row:not(.head) > :first-child').allInnerTexts()
  await eventually(names).toEqual(['晴岚鸽苑'])
  await records.getByText('扫描记录').click()
  // All three scans are listed, so the keyword 晴岚 from the other tab doesn't filter this one.
  await eventually(names).toHaveLength(3)

  await records.getByLabel('扫描', { exact: true }).click()
  await showCode(phone, ticket(1))
  // Ticket 1 was used at the start, so it now fails. The first list item is checked, as the newest
  // result stands on top.
  await scanner.getByRole('listitem').first().getByText('验证失败！参赛券不存在或已使用').waitFor()
})

test('no lost answer, other refusal or unreadable picture calls a ticket false or stops the scanner', async () => {
  const phone = await startPhone({ as: lofts[0]!.manager })
  const scanner = await phone.open(SCANNER)
  // Without a text the chosen picture holds no code to read. The message has to be confirmed
  // before scanning goes on.
  await pickCode(phone, () => scanner.getByText('相册').click())
  await phone.host.getByRole('button', { name: /确[定认]/ }).click()

  const BIND = '**/my-entry-ticket-bind.html'
  // This answer never reaches the sample, so ticket 1 remains unused, and the message must name
  // the fee instead of calling the ticket false.
  await phone.host.route(BIND, (route) => route.fulfill({ json: { code: 1603 } }), { times: 1 })
  await showCode(phone, ticket(1))
  await scanner.getByText('验证失败！服务费已到期').waitFor()
  // The request is carried out and only its answer is lost, so the ticket is used while the phone
  // can't know. The second showing goes through and is refused as used, which must be reported as
  // a possible earlier success.
  await phone.host.route(BIND, (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await showCode(phone, ticket(1), ticket(1))
  await scanner.getByText('验证结果未知').waitFor()
  await scanner.getByText('刚才的验证可能已成功').waitFor()
})

test('the scanner goes on after a gallery whose older browser tells nothing of its end', async () => {
  const phone = await startPhone({ as: lofts[0]!.manager, isOwn: true })
  const scanner = await phone.open(SCANNER)
  const setFocus = (isHere: boolean) =>
    phone.host.evaluate((isHere) => void (document.hasFocus = () => isHere), isHere)
  // Without this method the browser passes for an older one.
  await phone.host.evaluate(() => Reflect.deleteProperty(Headers.prototype, 'getSetCookie'))
  // From here `runFor` fires the timers due within the given time, without waiting that long.
  await phone.host.clock.install()
  await scanner.locator('.scanning').waitFor()
  await Promise.all([phone.host.waitForEvent('filechooser'), scanner.getByText('相册').click()])
  await phone.host.clock.runFor(3000)
  // Stands for the gallery covering the page. Scanning must have stopped by the end of this
  // stretch, and starts again once the focus is back.
  await setFocus(false)
  await phone.host.clock.runFor(3000)
  await scanner.locator('.scanning').waitFor({ state: 'detached' })
  await setFocus(true)
  await phone.host.clock.runFor(3000)
  await scanner.locator('.scanning').waitFor()
})

test('another year of the records begins without the keyword, and keeps to its pages', async () => {
  const phone = await startPhone({ as: lofts[0]!.manager })
  const records = await phone.open('loft_manager/game_coupon_barcode_record')
  await records.getByText('扫描记录').click()
  await records.getByRole('searchbox').fill('无此人')
  await records.getByRole('searchbox').press('Enter')
  await records.getByText('暂无相关信息').waitFor()
  // `parseInt` stops at the first character that is no digit, so a label such as 2026年 gives 2026,
  // and the year before it is picked.
  const year = parseInt(await records.locator('.year').innerText()) - 1
  await pick(records, records.locator('.year'), `${year}年`)
  // Scrolling to the twentieth record brings the list to load its second page, which must keep the
  // year and have an empty keyword.
  await records
    .locator('time', { hasText: `${year}-` })
    .nth(19)
    .scrollIntoViewIfNeeded()
  await eventually(() => phone.sent('my-entry-ticket-record-list.html')).toContainEqual({
    page: '2',
    keyword: '',
    year: `${year}`,
  })
})

test('a manager without the right has no tickets; an expired fee closes the news', async () => {
  const phone = await startPhone({ as: LOFT_WITHOUT_TICKETS.manager })
  // Set up before the page opens, or the answer could arrive unnoticed.
  const answered = phone.host.waitForResponse('**/my-entry-ticket-auth.html')
  const menu = await phone.open('loft_manager/vexa_loft_manager_index')
  await answered
  // Puts another account behind the token the phone already holds, so the manager changes without
  // a new login and the menu stays open.
  phone.sample.session((await phone.stored('HttpToken'))!).account = EXPIRED_LOFT.manager
  await menu.getByText('资讯管理').click()
  await phone.toast('服务费已到期')
  await closed(phone, 'vexa_gpinformation_main')
  // `count` doesn't wait. The zero means something because the answer about the right came long
  // before.
  expect(await menu.getByText('参赛券管理').count()).toBe(0)
})
