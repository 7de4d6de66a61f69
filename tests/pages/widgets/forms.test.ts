/*
 * Drives forms as a user would, and checks both what the fields show and what reaches the server.
 * `openForm` mounts the fixture form and returns helpers that share one list of submitted bodies;
 * the tests of pickers and pictures build on it, while the later ones open real pages and read the
 * sent requests through `phone.sent`. Routes for uploads are set before a picture is chosen, and
 * their counters or queued answers decide the fate of each upload by its order of arrival. Going
 * back serves as the test of whether a form thinks it holds unsaved work.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import type { PagePath } from '../../../src/core/windows'
import { fingersOn } from '../auction/quick_browse/fingers'
import { eventually, startPhone, type TestPhone } from '../phone'
import { doubleTap } from '../steps'
import { answerDialog } from '../wallet/paying'

async function openForm() {
  const phone = await startPhone()
  const page = await phone.mount('form')
  const submits: URLSearchParams[] = []
  // The body is stored before the answer goes out, so `submits` also shows a form that is still
  // waiting.
  await phone.host.route('**/fixture-submit.html', (route) => {
    submits.push(new URLSearchParams(route.request().postData()!))
    return route.fulfill({ json: { code: 0 } })
  })

  /** Taps what opens the chooser and picks so many pictures from the gallery. */
  async function choose(opener: string | RegExp, count = 1) {
    // A piece of the screen serves as a real PNG, so no picture file is needed.
    const buffer = await phone.host.screenshot({ clip: { x: 0, y: 0, width: 300, height: 300 } })
    await page.getByRole('button', { name: opener }).click()
    // The wait begins before the tap that opens the gallery, or the event could pass unheard.
    const chooser = phone.host.waitForEvent('filechooser')
    await phone.host.getByText('从手机相册选择').click()
    await (await chooser).setFiles(Array(count).fill({ name: 'picture.png', mimeType: 'image/png', buffer }))
  }

  // Good for one submission per form: it waits until the list holds exactly one body, and a second
  // would make two.
  async function submit() {
    await page.getByText('确认提交').click()
    await eventually(() => submits).toHaveLength(1)
    // Until it is answered, whoever goes back is asked.
    await page.locator('.van-button--loading').waitFor({ state: 'detached' })
    return submits[0]!
  }
  return { phone, page, choose, submit, submits }
}

/**
 * Gathers the values of a list field in the order they were sent: `icon[0]=a` and `icon[1]=b` give
 * `['a', 'b']` for `icon`, while a plain `icon` is left out.
 */
const listOf = (form: URLSearchParams, name: string) =>
  [...form].filter(([key]) => key.startsWith(`${name}[`)).map(([, value]) => value)

/**
 * Sends the click straight to the option, without the checks for sight and position that `click()`
 * makes, so rows outside the visible part of a drum can be chosen. Where the text occurs more than
 * once, the last one in the document is taken.
 */
const turnTo = (page: FrameLocator, text: string) =>
  page.getByRole('button', { name: text, exact: true }).last().dispatchEvent('click')

/**
 * Waits until the sheet is gone, so that the next step cannot find its drums or buttons.
 */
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
  // The cancelled province must not linger: opening again and confirming without a turn has to
  // give the old place.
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
  // February of 2024 cuts day 31 to 29. Had the cancelled 2023 been kept, it would be 28. The form
  // sends the time without its seconds.
  await turnTo(page, '02月')
  await closeSheet(page, '确认')

  const sent = await submit()
  expect([sent.get('year'), sent.get('time')]).toEqual(['2025', '2024-02-29 07:30'])
  // Province, city and district go out as separate entries.
  expect(listOf(sent, 'place')).toHaveLength(3)
})

test('tiles upload at once, up to their number, hold the submit back while they do, and are left only after a question', async () => {
  const { phone, page, choose, submit, submits } = await openForm()
  // The uploads hang on this promise until the test calls `answer`, which leaves time to try
  // submitting and going back meanwhile.
  let answer!: () => void
  const answered = new Promise<void>((resolve) => (answer = resolve))
  // Counted up before each answer, so the uploads become numbers 2 and 3 beside the picture that
  // the form starts with.
  let count = 1
  await phone.host.route('**/fixture-upload.html', async (route) => {
    await answered
    count++
    await route.fulfill({
      json: { code: 0, data: { url: `/kept/${count}.jpg`, share: `/pigeon/${count}.svg` } },
    })
  })

  await choose('1/3', 3)
  // Three were chosen, but beside the one already there only two have room.
  await eventually(() => page.locator('.picture-tiles .van-loading').count()).toBe(2)
  await phone.back()
  await page.getByText('确认提交').click()
  await phone.toast('图片上传中')
  await phone.back()
  await answerDialog(phone, '写好的内容不会保留', '取消')
  answer()
  await eventually(() => page.getByLabel('删除图片').count()).toBe(3)
  await phone.back()
  await answerDialog(phone, '写好的内容不会保留', '取消')
  expect(submits).toEqual([])
  expect(await page.locator('.picture-tiles .add').count()).toBe(0)
  // The tile shows the `share` address of the answer, whereas the form sends its `url`, as the
  // list of icons below shows.
  expect(await page.locator('.picture-tiles img').last().getAttribute('src')).toMatch(/pigeon\/3.svg$/)

  // The second tap of the pair must not delete the picture that moves up into the gap, so two of
  // three remain.
  await doubleTap(page.getByLabel('删除图片').nth(1))
  await page.getByText('2/3').waitFor()
  expect(listOf(await submit(), 'icon')).toEqual(['/pigeon/1.svg', '/kept/3.jpg'])
  // Once the form has been accepted, going back asks nothing.
  await phone.back()
  await eventually(phone.pages).not.toContain('fixtures/form')
})

test('a picture that the server refuses, or a weak line loses, keeps none of the others back, nor takes their place', async () => {
  const { phone, page, choose, submit } = await openForm()
  let count = 0
  // The first upload is refused as too large and the second loses its connection. Only the lost
  // one is offered again, and as the third request it succeeds.
  await phone.host.route('**/fixture-upload.html', (route) => {
    if (++count === 1) return route.fulfill({ status: 413 })
    if (count === 2) return route.abort()
    return route.fulfill({ json: { code: 0, data: { url: `/kept/${count}.jpg` } } })
  })
  await choose('1/3', 2)
  await answerDialog(phone, '还有1个文件未上传，是否重新上传')
  await answerDialog(phone, '有1个文件未能上传：上传文件大小超出限制')
  await page.getByText('2/3').waitFor()
  await choose('2/3')
  await eventually(() => page.locator('.picture-tiles .add').count()).toBe(0)
  const tiles = page.locator('.picture-tiles li')
  // Three pictures and the refused one: its tile stays to show the reason, but does not count
  // toward the limit of three.
  expect(await tiles.count()).toBe(4)
  await tiles.nth(1).filter({ hasText: '上传文件大小超出限制' }).getByLabel('删除图片').click()
  await eventually(() => tiles.count()).toBe(3)
  expect(listOf(await submit(), 'icon')).toEqual(['/pigeon/1.svg', '/kept/3.jpg', '/kept/4.jpg'])
})

test('a picture that is out of reach, as in a cloud, is told, and another can be chosen', async () => {
  const { phone, page, choose } = await openForm()
  // No blob stands behind this address, so the picture cannot be loaded. The second try shows that
  // the first failure leaves the chooser usable.
  await phone.host.evaluate(() => void (URL.createObjectURL = () => 'blob:gone'))
  for (let tries = 0; tries < 2; tries++) {
    await choose('1/3')
    await phone.toast('这张图片无法打开，请换一张')
  }
  expect(await page.locator('.picture-tiles img').count()).toBe(1)
})

test('a slot keeps its picture when the next upload fails', async () => {
  const { phone, page, choose, submit } = await openForm()
  // Used up in order by the certificate slot: a success, a refusal, a success without an address,
  // and a last refusal after the form has been sent.
  const answers = [{ code: 0, data: { url: '/pigeon/2.svg' } }, { code: 210 }, { code: 0 }, { code: 210 }]
  await phone.host.route('**/fixture-upload.html', (route) => route.fulfill({ json: answers.shift() }))
  let cropped = ''
  await phone.host.route('**/fixture-photo.html', (route) => {
    cropped = new URLSearchParams(route.request().postData()!).get('myfile')!
    return route.fulfill({ json: { code: 0, data: { url: '/person/1.svg' } } })
  })

  await choose('选择个人照片')
  await page.getByText('使用照片').click()
  await page.getByLabel('选择个人照片').locator('img').waitFor()
  // The photo slot sends its picture as a data URL in a form field, after the cropping step has
  // been confirmed.
  expect(cropped).toMatch(/^data:image\/jpeg/)

  await choose('选择证书')
  await page.getByLabel('选择证书').locator('img').waitFor()
  await choose('选择证书')
  await answerDialog(phone, '文章图片上传失败')
  await choose('选择证书')
  await answerDialog(phone, '数据异常')

  const sent = await submit()
  // Two failures later, the certificate is still the one from the first upload.
  expect([sent.get('photo'), sent.get('licence')]).toEqual(['/person/1.svg', '/pigeon/2.svg'])

  // What was refused is nothing that could be lost.
  await choose('选择证书')
  await answerDialog(phone, '文章图片上传失败')
  await phone.back()
  await eventually(phone.pages).not.toContain('fixtures/form')
})

test('the keypad takes both keys of two thumbs that overlap', async () => {
  const phone = await startPhone({ as: '10026001' })
  const page = await phone.open('account_security/change_pay_password_2')
  const { down, up } = await fingersOn(phone)
  const places: [number, number][] = []
  for (const name of ['1', '9']) {
    const { x, y } = (await page.getByRole('button', { name, exact: true }).boundingBox())!
    places.push([x + 20, y + 20])
    // The list grows from one point to two, so 9 goes down while 1 is still held, and `up` follows
    // only after both.
    await down(...places)
  }
  await up()
  await page.getByLabel('已输入2位').waitFor()
})

test('a code goes when another one comes, and with its refusal', async () => {
  const phone = await startPhone({ as: '10026001' })
  const form = await phone.open('account_security/change_bind_tel_2')
  const code = form.getByPlaceholder('请输入验证码')
  await form.getByPlaceholder('请输入新的手机号码').fill('13900009999')
  // This stale code must vanish when a new one is requested. The next one, 9999, is refused and
  // must vanish as well.
  await code.fill('99')
  await form.getByText('获取验证码').click()
  await eventually(() => code.inputValue()).toBe('')
  await code.fill('9999')
  await form.getByRole('button', { name: '确定' }).click()
  await eventually(() => code.inputValue()).toBe('')
  // Clearing the refused code must not lead to a second request.
  expect(phone.sent('user-bindtel.html')).toHaveLength(1)
})

/**
 * True as soon as one open window is marked busy, so a page left open by an earlier step would
 * count too.
 */
const isBusy = (phone: TestPhone) =>
  phone.host.evaluate(() => window.phone.windows.list.some(({ busy }) => busy))

test('a form of many short fields is left only after a question; a search and passwords are no work', async () => {
  const phone = await startPhone({ as: '10026001' })
  const page = await phone.open('wallet/bind_new_bank_card')
  await page.getByPlaceholder('请输入银行卡号').fill('6222021234567890128')
  await page.getByPlaceholder('输入银行预留手机号').fill('13800001001')
  await phone.back()
  await answerDialog(phone, '写好的内容不会保留', '取消')
  await phone.back()
  // The first question was answered with staying; this one is accepted, and the page goes.
  await answerDialog(phone, '写好的内容不会保留')
  await eventually(phone.pages).not.toContain('wallet/bind_new_bank_card')

  const passwords = await phone.open('account_security/modify_password')
  for (const field of await passwords.locator('input').all()) await field.fill('vexa2026vexa2026')
  await phone.back()
  // No question is answered here: if one came up, the page would stay open and this wait would
  // fail.
  await eventually(phone.pages).not.toContain('account_security/modify_password')

  await phone.open('loft_ranked_match_simulation_main')
  const points = phone.screen('loft_ranked_match_simulation_sub')
  // `all()` takes what is there at that moment and does not wait, so without this the loop might
  // fill nothing.
  await points.locator('input').first().waitFor()
  for (const field of await points.locator('input').all()) await field.fill('512.5')
  await points.getByText('计算积分').click()
  await phone.back()
  await eventually(phone.pages).not.toContain('loft_ranked_match_simulation_main')
})

test('the app does not start anew over what was chosen by taps alone', async () => {
  const phone = await startPhone({ as: '10026001' })
  await phone.open('guess_activity_detail_main', { unique_key: 'final' })
  const option = phone.screen('guess_activity_detail_sub').locator('[aria-pressed]').first()
  await option.waitFor()
  // Checked before the tap as well, so that the change can come only from the choice.
  expect(await isBusy(phone)).toBe(false)
  await option.click()
  await eventually(() => isBusy(phone)).toBe(true)

  await phone.back()
  // The activity has to be gone before the next check, since its busy window would make `isBusy`
  // true for the goods. It closes without a question although a choice was made.
  await eventually(phone.pages).not.toContain('guess_activity_detail_main')
  const goods = await phone.open('mall/integral/integral_goods_detail', { GoodsId: 'jf4005' })
  await goods.getByText('立即兑换').click()
  const exchange = phone.screen('mall/integral/integral_exchange_confirm')
  await exchange.getByLabel('增加').waitFor()
  expect(await isBusy(phone)).toBe(false)
  await exchange.getByLabel('增加').click()
  await eventually(() => isBusy(phone)).toBe(true)
})

test('a message told again stays for its whole time', async () => {
  const phone = await startPhone({ as: '10026001' })
  const page = await phone.open('personal/change_house_number')
  const field = page.getByPlaceholder('请输入鸽舍棚号')
  const save = page.getByRole('button', { name: '保存' })
  await field.fill('123456789')
  // The message is told again after 1.5 seconds and looked for 1.3 seconds later. If its time
  // still ran from the first telling, it would by then be 2.8 seconds old.
  for (const ms of [1500, 1300]) {
    await save.click()
    await phone.toast('鸽舍棚号位数错误')
    await phone.host.waitForTimeout(ms)
  }
  expect(await phone.host.locator('.van-toast:visible').count()).toBe(1)
})

test.each<[PagePath, string, string, string | undefined, string, Record<string, string>]>([
  [
    'coupons_exchange_sub',
    '请输入兑换码',
    ' ab12 CD34 ',
    '兑换',
    'coupon-code-recevie.html',
    { code: 'ab12CD34' },
  ],
  [
    'tools/footring_score_query_main',
    '足环号',
    '0999 01\t',
    '查足环',
    'footring-search.html',
    { keyword: '099901' },
  ],
  [
    'tools/owner_score_query_main',
    '鸽主',
    ' 周 远　',
    '查成绩',
    'dove-user-search.html',
    { keyword: '周 远' },
  ],
  [
    'tools/owner_score_query_main',
    '鸽主',
    '138 0000 1001',
    '查成绩',
    'dove-user-search.html',
    { keyword: '13800001001' },
  ],
  [
    'tools/owner_score_query_main',
    '鸽主',
    '19 01 0230083',
    '查成绩',
    'dove-user-search.html',
    { keyword: '2019-01-0230083' },
  ],
  ['association_search', '内容', '北京 ', undefined, 'association-search.html', { keyword: '北京' }],
  ['personal/personal_email', '邮箱', ' a@b.cn ', '保存', 'member-info-mail.html', { mail: 'a@b.cn' }],
])('on %s, %s typed as %j is sent without the blanks', async (path, field, typed, button, request, sent) => {
  const phone = await startPhone({ as: '10026001' })
  const page = await phone.open(path)
  const input = page.getByPlaceholder(field)
  await input.fill(typed)
  if (button) await page.getByRole('button', { name: button }).click()
  else await input.press('Enter')
  await eventually(() => phone.sent(request)[0]).toMatchObject(sent)
})

test('a code or an identity number loses its blanks before it is cut or checked', async () => {
  const phone = await startPhone({ as: '10026004' })
  const login = await phone.open('account_login')
  const code = phone.screen('account_login_sub').getByPlaceholder('验证码')
  // If the blank counted toward a length of four, only 123 would be left.
  await code.fill(' 1234')
  expect(await code.inputValue()).toBe('1234')
  // Wide digits, as Chinese keyboards type them, must reach the server as plain ones.
  await phone.screen('account_login_sub').getByPlaceholder('手机号').fill('１３８００００１００１')
  await phone.screen('account_login_sub').getByText('点击获取').click()
  await eventually(() => phone.sent('login-sms.html')).toEqual([{ tel: '13800001001' }])
  // Browsers keep no entry of that name.
  expect(await code.getAttribute('name')).toBe('captcha')
  await login.getByLabel('返回').click()
  const page = await phone.open('account_security/forget_pay_password')
  await page.getByPlaceholder('真实姓名').fill('周远 ')
  // Besides losing its blanks, the number gets its final x as a capital.
  await page.getByPlaceholder('证件号').fill('110101 19900307 002x')
  await page.getByRole('button', { name: '下一步' }).click()
  await eventually(() => phone.sent('self-check.html')).toEqual([
    { real_name: '周远', cardid: '11010119900307002X' },
  ])
})

test('a code that an iPhone puts in twice is one, and of a pasted message it is what stays; wide digits are digits', async () => {
  const phone = await startPhone({ as: '10026001' })
  const binding = await phone.open('wallet/bind_new_bank_card')
  const code = binding.getByPlaceholder('验证码', { exact: true })
  // The message holds three runs of digits, 1001, 123456 and 5; only the code may stay.
  await code.fill('【银行】尾号１００１的卡正在签约，验证码123456，5分钟内有效')
  expect(await code.inputValue()).toBe('123456')
  await binding.getByPlaceholder('银行卡号').fill('６２２２ 0200')
  expect(await binding.getByPlaceholder('银行卡号').inputValue()).toBe('62220200')

  await phone.open('account_security/change_bind_tel_2')
  const proof = phone.screen('account_security/change_bind_tel_2').getByPlaceholder('请输入验证码')
  await proof.focus()
  // Two insertions in a row imitate the double entry, which would otherwise leave 12341234.
  for (const part of ['1234', '1234']) await phone.host.keyboard.insertText(part)
  expect(await proof.inputValue()).toBe('1234')

  const converter = await phone.open('tools_lnglat_conversion')
  await converter.getByText('北京市').waitFor()
  await converter.getByLabel('经度（度）').fill('')
  // `fill` sets a value without composing it. The browser's own protocol can start a composition
  // and then commit it, as an input method does.
  const keyboard = await phone.host.context().newCDPSession(phone.host)
  await keyboard.send('Input.imeSetComposition', { text: '１０４', selectionStart: 3, selectionEnd: 3 })
  await keyboard.send('Input.insertText', { text: '１０４' })
  await converter.getByRole('button', { name: '转换', exact: true }).click()
  await converter.locator('.result').getByText('104°').waitFor()
})
