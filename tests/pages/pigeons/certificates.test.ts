/*
 * Checks how certificates and ring numbers are registered and verified, by camera, from a picture,
 * by hand and through a sharpened photo. Codes go in through `showCode` or `pickCode`, and the
 * verdicts are read from `.scan-result` rows or a tip. Faults are set up before the code is shown,
 * as the request follows at once.
 */
import { expect, test } from 'vitest'
import { checkCodeOf, qrTextOf } from '../../../sample/pigeons/certificates'
import { eventually, startPhone } from '../phone'
import { pickCode, showCode } from '../widgets/camera'
import { certificatePhoto, choosePhoto, FANCIER, pick } from './steps'

const RING = '2026-01-0880001'

test('a pile of certificates is registered, and a lost answer calls no ring false', async () => {
  const phone = await startPhone({ as: FANCIER })
  await phone.open('pigeon_barcode_register_main')
  const page = phone.screen('pigeon_barcode_register_sub')
  // This request never reaches the association, so the first of the three equal codes registers
  // nothing and leaves no row. The second registers the ring, the third finds it registered, and
  // the fourth is no ring code.
  await phone.host.route('**/footring-scan.html', (route) => route.abort(), { times: 1 })
  await showCode(phone, qrTextOf(RING), qrTextOf(RING), qrTextOf(RING), 'no certificate')
  await phone.toast('网络连接异常')
  // The newest result stands first, so this is the reverse of the order of scanning.
  const results = ['注册失败，足环号不存在或校验码错误。', '您已注册该足环号', `注册成功，足环号${RING}。`]
  await eventually(() => page.locator('.scan-result').allTextContents()).toEqual(results)

  await page.getByText('您已注册该足环号').click()
  await eventually(() =>
    phone.screen('pigeon_barcode_register_history').locator('.scan-result').allTextContents(),
  ).toEqual(results)
  await phone.back()
  // Here the request arrives and only its answer is lost. The second scan then finds the ring
  // registered, which must count as a success, with the checked icon.
  phone.sample.lose('footring-scan.html')
  await showCode(phone, qrTextOf('2019-088005'), qrTextOf('2019-088005'))
  const newest = page.locator('.scan-result').first()
  await newest.filter({ hasText: '您已注册该足环号', has: page.locator('.van-icon-checked') }).waitFor()
})

test('whoever leaves the confirmation of his name is not led back by the certificate before the camera', async () => {
  const phone = await startPhone({ as: FANCIER })
  await phone.open('pigeon_barcode_register_main')
  // Code 524 asks the user to confirm his name. Both codes get it, so the second could open the
  // confirmation again after the user has gone back.
  phone.sample.answer('footring-scan.html', { code: 524 })
  await showCode(phone, qrTextOf(RING), qrTextOf(RING))
  await phone.screen('personal/footring_real_name_auth').getByText('确认实名信息').last().waitFor()
  await phone.back()
  const results = phone.screen('pigeon_barcode_register_sub').locator('.scan-result')
  await eventually(() => results.allTextContents()).toEqual(['实名信息未确认', '实名信息未确认'])
  expect(await phone.pages()).not.toContain('personal/footring_real_name_auth')
})

test('a verified code holds the scanner until its tip is closed; only ring codes are a verdict', async () => {
  const phone = await startPhone()
  const main = await phone.open('tools_barcode_verify')
  const page = phone.screen('tools_barcode_verify_sub')
  const tip = phone.screen('tools_barcode_verify_tip')
  // The quotation marks around the code must not keep the ring from being read.
  await pickCode(phone, () => main.getByText('相册').click(), `"${qrTextOf(RING)}"`)
  await tip.getByText(RING).waitFor()
  await showCode(phone, qrTextOf(RING), 'a?forged')
  // The exact name leaves out a label that still counts down, such as 关闭（3）秒. By then the scanner
  // has had time to send the codes shown meanwhile, yet only the first request is there.
  await tip.getByRole('button', { name: '关闭', exact: true }).waitFor()
  expect(phone.sent('footring-auth.html')).toHaveLength(1)

  // Code 108 is a failed request and no verdict: it ends in a toast and adds no row, so the list
  // holds one pass and one failure.
  await phone.host.route('**/footring-auth.html', (route) => route.fulfill({ json: { code: 108 } }), {
    times: 1,
  })
  await tip.getByRole('button').click()
  await phone.toast('操作失败')
  await eventually(() => page.locator('.scan-result').allTextContents()).toEqual([
    '认证失败，足环号不存在或校验码错误。',
    `认证通过，足环号${RING}。`,
  ])
  await showCode(phone, qrTextOf('2019-088005'))
  await tip.getByText('2019-088005').waitFor()
  await tip.getByText(/关闭（\d）秒/).waitFor()
})

test('a ring is verified by its number', async () => {
  const phone = await startPhone({ as: FANCIER })
  const page = await phone.open('tools_footring_verify_main')
  async function verify(code: string) {
    await page.getByPlaceholder('校验码').fill(code)
    await page.getByText('开始验证').click()
  }
  await pick(page, page.getByPlaceholder('请选择足环类型'), '30周年纪念环')
  await page.getByPlaceholder('数字足环号').fill('12345')
  await verify('1')
  await page.getByText('足环号1984-2014-12345验证失败').waitFor()
  await phone.host.route('**/footring-verify.html', (route) => route.abort(), { times: 1 })
  await verify('2')
  await phone.toast('网络连接异常')
  // The verdict on the first code must be gone too, or it would seem to belong to the second.
  expect(await page.getByRole('status').count()).toBe(0)
  await verify(checkCodeOf('1984-2014-12345'))
  await page.getByText('足环验证成功！').click()
  expect(phone.sent('footring-verify.html')[0]).toEqual({
    type: '3',
    year: '',
    batch: '',
    number: '12345',
    captcha: '1',
  })
  // Long dashes, a year of two digits and trailing letters are all accepted: 24–01–0880001 BC is
  // read as 2024-01-0880001, in spite of the ring type chosen before.
  await page.getByPlaceholder('数字足环号').fill('24–01–0880001 BC')
  await verify('1')
  await page.getByText('足环号2024-01-0880001验证失败').waitFor()
})

test('the copy mark of a photo comes out when it is sharpened, more so with a wider radius', async () => {
  const phone = await startPhone({ as: FANCIER })
  const form = await phone.open('tools_footring_verify_main')
  const photo = await certificatePhoto(phone, 1800, 1200)
  await choosePhoto(phone, form.getByText('点击图片扫描验证'), photo.buffer)
  const page = phone.screen('tools_footring_image_verify_main')

  /** How far the light spreads where "COPY" stands. */
  const contrastOf = (src: string) =>
    phone.host.evaluate(async (src) => {
      const image = Object.assign(new Image(), { src })
      await image.decode()
      const context = document.createElement('canvas').getContext('2d')!
      // Photo and screenshot are drawn at the same small size, so the same rectangle covers the
      // mark in both.
      context.drawImage(image, 0, 0, 150, 100)
      // Pixels come as red, green, blue and alpha; index 1 of each four is the green. The result
      // is the mean distance from the mean: greens of 100, 100, 140 and 140 have the mean 120 and
      // give 20.
      const greens = context.getImageData(40, 55, 70, 18).data.filter((_value, index) => index % 4 === 1)
      const mean = greens.reduce((sum, value) => sum + value, 0) / greens.length
      return greens.reduce((sum, value) => sum + Math.abs(value - mean), 0) / greens.length
    }, src)
  const shown = async () =>
    contrastOf(`data:image/png;base64,${(await page.locator('canvas').screenshot()).toString('base64')}`)

  expect(await contrastOf(photo.address)).toBeLessThan(3)
  const sharpened = await shown()
  expect(sharpened).toBeGreaterThan(20)
  await page.getByText('普通锐化').click()
  // The page starts with the stronger sharpening. The ordinary one must lose over a fifth of the
  // contrast: from 30 it has to fall below 24.
  await eventually(shown).toBeLessThan(sharpened * 0.8)
})
