/*
 * Plays the reading of member cards by chip and by code, for activating, replacing and verifying
 * them, and the use of a plain tag. The user agent selects the platform's way of reading, and the
 * account decides how much of a record is shown. Disturbances such as a card pulled away, a lost
 * answer or a missing network are arranged before the reading they should hit. Each error dialog
 * is answered before the card is held to the phone again.
 */
import { expect, test } from 'vitest'
import { cardNamed } from '../../../sample/member_cards/card_stock'
import { CARD_HOLDER } from '../../../sample/member_cards/register'
import { eventually, startPhone, type TestPhone } from '../phone'
import { showCode } from '../widgets/camera'
import { answer, OFFICE, pullAwayAt, reader, touch } from './cards'

const ANDROID = 'Mozilla/5.0 (Linux; Android 15; Pixel 9)'
const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X)'

/**
 * Gives what has been written to a sample card, or null if nothing has. The label is passed as an
 * argument because the callback runs in the browser and can't see the test's variables.
 */
const written = ({ host }: TestPhone, label: string) =>
  host.evaluate((label) => localStorage.getItem(`sample:card:${label}`), label)

test('on Android the chip is read again after each failure, and a failed write is repeated', async () => {
  const phone = await startPhone({ as: '10026006', userAgent: ANDROID })
  const page = await phone.open('member_card/card_activate_nfc', { CardSerialId: 7, EnrollType: '3' })
  await touch(phone, '伪造的卡')
  await answer(phone, 'puf认证错误')
  // Armed before the touch and good for one reading: the next touch gets as far as the network.
  await pullAwayAt(phone, 'read')
  await touch(phone, '河北新卡一')
  await answer(phone, '读取卡片失败')
  // The chip can still be read now, but its data can't be checked with the server, which gives a
  // different message.
  await phone.offline()
  await touch(phone, '河北新卡一')
  await answer(phone, '网络连接异常')
  await phone.offline(false)

  // Also armed early, but it strikes only at the write. The reading in between succeeds and shows
  // the association.
  await pullAwayAt(phone, 'write')
  await touch(phone, '河北新卡一')
  await page.getByText('河北省信鸽协会').waitFor()
  await page.getByRole('button', { name: '激活会员卡' }).click()
  await answer(phone, '会员卡写入失败', '重新写入')
  // The failed write must have left nothing on the card; otherwise the value found after the
  // repetition would prove nothing.
  expect(await written(phone, '河北新卡一')).toBeNull()
  await touch(phone, '河北新卡一', '二次验证')
  await phone.screen('member_card/card_activate_success').getByText('(卡号：036001)').waitFor()
  expect(await written(phone, '河北新卡一')).toBeTruthy()
  // Writing again repeats only the work on the chip. The activation itself has reached the server
  // once.
  expect(phone.sent('membercard-activate-card-7.html')).toHaveLength(1)
  await eventually(() => phone.pages()).not.toContain('member_card/card_activate_nfc')
})

test('on iOS the card is asked for three times, and its own association gets the full record', async () => {
  const phone = await startPhone({ as: OFFICE, userAgent: IPHONE })
  await phone.open('member_card/card_verify_nfc')
  // Each step brings a scan sheet with its own text, and `touch` waits for that text, so the loop
  // also fixes the order of the three.
  for (const hint of ['读取会员卡', '激活会员卡', '二次验证']) await touch(phone, '已使用的卡', hint)
  const detail = phone.screen('member_card/member_card_detail_info')
  await detail.getByText('证件号码').waitFor()
  // The status line belongs to the limited record. The wait above makes sure that the record has
  // loaded before its absence is counted.
  expect(await detail.getByText('当前状态').count()).toBe(0)
  await detail.getByText('原会员证照').click()
  await phone.screen('photo_swipe_view').getByText('原会员证鸽棚信息页').waitFor()
  await phone.back()

  // Opens the detail screen from given data, without reading a card; a name and an icon are enough
  // to enlarge the portrait.
  const DetailData = { info: { name: '苏晴岚', icon: '/icon.svg' } }
  await phone.open('member_card/member_card_detail_info', { DetailData })
  await detail.getByAltText('会员个人照片').click()
  await eventually(phone.pages).toContain('photo_swipe_view')
})

test('the reader closes on back, and stays off for a card that is activated by its code', async () => {
  const phone = await startPhone({ as: OFFICE })
  const sheet = phone.host.locator('.outside.nfc')
  await phone.open('member_card/card_verify_nfc')
  await sheet.waitFor()
  await phone.back()
  // `detached` demands that the sheet leaves the document, not just that it can't be seen.
  await sheet.waitFor({ state: 'detached' })

  await phone.open('member_card/card_activate_nfc', { CardSerialId: 6, EnrollType: 2 })
  await answer(phone, '扫描会员卡二维码激活')
  await eventually(() => phone.pages()).not.toContain('member_card/card_activate_nfc')
  // The page has turned away because of its `EnrollType`, before asking the server anything about
  // the activation.
  expect(phone.sent('membercard-activate-before-card-6.html')).toEqual([])
})

test('a lost card is replaced only by one of its association, and once although the answer gets lost', async () => {
  const phone = await startPhone({ as: CARD_HOLDER })
  const extras = { CardSerialId: 4, EnrollType: '3' }
  await phone.open('member_card/card_activate_qrcode', extras)
  await showCode(phone, cardNamed('山东协会的卡').qr)
  await answer(phone, '请使用【河北省信鸽协会】所发会员卡进行补卡', '退出激活')
  // The refusal closes the page, so it is opened anew for the right card once the old window has
  // gone.
  await eventually(() => phone.pages()).not.toContain('member_card/card_activate_qrcode')

  const page = await phone.open('member_card/card_activate_qrcode', extras)
  // Replaces the server's answer with an error until the call without a second argument takes that
  // back. The page stays open, and the same card can be shown again.
  phone.sample.answer('membercard-activate-qr-4.html', { code: 4325, data: null })
  await showCode(phone, cardNamed('河北新卡二').qr)
  await page.getByRole('button', { name: '激活会员卡' }).click()
  await answer(phone, '扫描出错了')
  phone.sample.answer('membercard-activate-qr-4.html')
  // Losing both means that the activation takes place, but the phone can neither hear of it nor
  // look it up.
  for (const path of ['membercard-activate-qr-4.html', 'membercard-list.html']) phone.sample.lose(path)
  await showCode(phone, cardNamed('河北新卡二').qr)
  await page.getByRole('button', { name: '激活会员卡' }).click()
  await answer(phone, '网络连接异常')
  // Now the reading alone leads to the success screen. The button isn't pressed again, as the card
  // is already activated.
  await showCode(phone, cardNamed('河北新卡二').qr)
  await phone.screen('member_card/card_activate_success').getByText('(卡号：036002)').waitFor()
})

test('another association gets the limited record of an electronic card', async () => {
  const phone = await startPhone({ as: 'vexa020000' })
  await phone.open('member_card/card_verify_qrcode')
  await showCode(phone, cardNamed('作废的卡').qr)
  await answer(phone, '此卡已作废')
  // Fetched by the test itself, not by the phone: the sample hands out the code of the electronic
  // card that was shown last.
  await showCode(phone, await (await fetch(`${phone.address}/member-cards/last-shown`)).text())
  const detail = phone.screen('member_card/member_card_detail_info')
  await detail.getByText('当前状态正常').waitFor()
  expect(await detail.getByText(/证件号码|鸽舍坐标|原会员证照/).count()).toBe(0)
})

test('a manager comes from the personal centre, and learns that NFC is off or missing', async () => {
  const phone = await startPhone({ as: OFFICE, userAgent: ANDROID })
  await reader(phone, 'turn', false)
  await (await phone.open('vexa_my_center_main')).getByText('核验会员卡').click()
  const byChip = phone.screen('member_card/card_verify_index').getByRole('button', { name: 'NFC扫描' })
  await byChip.click()
  await phone.screen('member_card/card_verify_nfc').getByText('【其他网络与连接】').waitFor()
  // With the reader switched off the screen opens and explains where to switch it on, but no scan
  // sheet may appear.
  expect(await phone.host.locator('.outside.nfc').count()).toBe(0)
  await phone.back()
  await eventually(phone.pages).not.toContain('member_card/card_verify_nfc')

  // Passed as a string, so it runs in the page without type checks. With no reader at all, the
  // button must answer with a dialog and open no screen.
  await phone.host.evaluate('delete phone.outside.nfc')
  await byChip.click()
  await answer(phone, '暂不支持NFC功能')
  expect(await phone.pages()).not.toContain('member_card/card_verify_nfc')
})

test('a plain tag gives its number, and the text that was written to it', async () => {
  const phone = await startPhone({ userAgent: ANDROID })
  const page = await phone.mount('plain_tag')
  await page.getByText('读卡').click()
  await reader(phone, 'hold', '河北新卡一')
  // The page prints the tag's number, a colon and then its text.
  await page.getByText('36151234167744260:').waitFor()
  await page.getByText('写卡').click()
  // The tag isn't held again for writing; the text goes to the one from the reading before.
  await page.getByText('已写入').waitFor()
  await page.getByText('读卡').click()
  await reader(phone, 'hold', '河北新卡一')
  await page.getByText(':信鸽').waitFor()
})
