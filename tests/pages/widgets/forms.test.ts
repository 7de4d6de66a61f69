import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { fingersOn } from '../auction/quick_browse/fingers'
import { eventually, startPhone } from '../phone'
import { doubleTap } from '../steps'

async function openForm() {
  const phone = await startPhone()
  const page = await phone.mount('form')
  const submits: URLSearchParams[] = []
  await phone.host.route('**/fixture-submit.html', (route) => {
    submits.push(new URLSearchParams(route.request().postData()!))
    return route.fulfill({ json: { code: 0 } })
  })

  /** Taps what opens the chooser and picks so many pictures from the gallery. */
  async function choose(opener: string | RegExp, count = 1) {
    const buffer = await phone.host.screenshot({ clip: { x: 0, y: 0, width: 300, height: 300 } })
    await page.getByRole('button', { name: opener }).click()
    const chooser = phone.host.waitForEvent('filechooser')
    await phone.host.getByText('从手机相册选择').click()
    await (await chooser).setFiles(Array(count).fill({ name: 'picture.png', mimeType: 'image/png', buffer }))
  }

  async function submit() {
    await page.getByText('确认提交').click()
    await eventually(() => submits).toHaveLength(1)
    return submits[0]!
  }
  return { phone, page, choose, submit, submits }
}

const listOf = (form: URLSearchParams, name: string) =>
  [...form].filter(([key]) => key.startsWith(`${name}[`)).map(([, value]) => value)

const turnTo = (page: FrameLocator, text: string) =>
  page.getByRole('button', { name: text, exact: true }).last().dispatchEvent('click')

async function closeSheet(page: FrameLocator, button: '确认' | '取消') {
  await page.getByRole('button', { name: button, exact: true }).click()
  await page.locator('.van-picker').waitFor({ state: 'detached' })
}

test('pickers link their columns, keep days within the month and forget what was cancelled', async () => {
  const { phone, page, submit } = await openForm()
  await page.getByPlaceholder('请选择裁判').click()
  await phone.toast('暂无裁判')

  await page.getByText('2026年').click()
  await turnTo(page, '2025年')
  await closeSheet(page, '确认')

  const place = page.getByPlaceholder('请选择地点')
  await place.click()
  await turnTo(page, '河北省')
  await turnTo(page, '唐山市')
  await closeSheet(page, '确认')
  const picked = await place.inputValue()
  expect(picked).toMatch(/^河北省唐山市.+/)
  await place.click()
  await turnTo(page, '山西省')
  await closeSheet(page, '取消')
  await place.click()
  await closeSheet(page, '确认')
  expect(await place.inputValue()).toBe(picked)

  const time = page.getByPlaceholder('请选择司放时间')
  await time.click()
  await turnTo(page, '2023年')
  await closeSheet(page, '取消')
  expect(await time.inputValue()).toBe('2024-03-31 07:30:15')
  await time.click()
  await turnTo(page, '02月')
  await closeSheet(page, '确认')

  const sent = await submit()
  expect([sent.get('year'), sent.get('time')]).toEqual(['2025', '2024-02-29 07:30'])
  expect(listOf(sent, 'place')).toHaveLength(3)
})

test('tiles upload at once, up to their number, and hold the submit back while they do, also without their dialog', async () => {
  const { phone, page, choose, submit, submits } = await openForm()
  let answer!: () => void
  const answered = new Promise<void>((resolve) => (answer = resolve))
  let count = 1
  await phone.host.route('**/fixture-upload.html', async (route) => {
    await answered
    count++
    await route.fulfill({
      json: { code: 0, data: { url: `/kept/${count}.jpg`, share: `/pigeon/${count}.svg` } },
    })
  })

  await choose('1/3', 3)
  await eventually(() => page.locator('.picture-tiles .van-loading').count()).toBe(2)
  await phone.back()
  await page.getByText('确认提交').click()
  await phone.toast('图片上传中')
  answer()
  await eventually(() => page.getByLabel('删除图片').count()).toBe(3)
  expect(submits).toEqual([])
  expect(await page.locator('.picture-tiles .add').count()).toBe(0)
  expect(await page.locator('.picture-tiles img').last().getAttribute('src')).toMatch(/pigeon\/3.svg$/)

  await doubleTap(page.getByLabel('删除图片').nth(1))
  await page.getByText('2/3').waitFor()
  expect(listOf(await submit(), 'icon')).toEqual(['/pigeon/1.svg', '/kept/3.jpg'])
})

test('a slot keeps its picture when the next upload fails', async () => {
  const { phone, page, choose, submit } = await openForm()
  const answers = [{ code: 0, data: { url: '/pigeon/2.svg' } }, { code: 210 }, { code: 0 }]
  await phone.host.route('**/fixture-upload.html', (route) => route.fulfill({ json: answers.shift() }))
  let cropped = ''
  await phone.host.route('**/fixture-photo.html', (route) => {
    cropped = new URLSearchParams(route.request().postData()!).get('myfile')!
    return route.fulfill({ json: { code: 0, data: { url: '/person/1.svg' } } })
  })

  await choose('选择个人照片')
  await page.getByText('使用照片').click()
  await page.getByLabel('选择个人照片').locator('img').waitFor()
  expect(cropped).toMatch(/^data:image\/jpeg/)

  await choose('选择证书')
  await page.getByLabel('选择证书').locator('img').waitFor()
  await choose('选择证书')
  await phone.toast('文章图片上传失败')
  await choose('选择证书')
  await eventually(() => phone.host.getByText('上传失败，请重新上传', { exact: true }).count()).toBe(1)

  const sent = await submit()
  expect([sent.get('photo'), sent.get('licence')]).toEqual(['/person/1.svg', '/pigeon/2.svg'])
})

test('the keypad takes both keys of two thumbs that overlap', async () => {
  const phone = await startPhone({ as: '10026001' })
  const page = await phone.open('account_security/change_pay_password_2')
  const { down, up } = await fingersOn(phone)
  const places: [number, number][] = []
  for (const name of ['1', '9']) {
    const { x, y } = (await page.getByRole('button', { name, exact: true }).boundingBox())!
    places.push([x + 20, y + 20])
    await down(...places)
  }
  await up()
  await page.getByLabel('已输入2位').waitFor()
})
