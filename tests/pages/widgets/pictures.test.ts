/*
 * These tests drive the app's picture pages and its slide table in a browser page that stands in
 * for a phone. Most start a phone, prepare answers, routes or browser functions on its host page,
 * open a page by name, and then check what is shown or sent. Preparation comes before the step
 * that uses it, since a worker script, a picture or a share call can't be changed afterwards.
 * Results arrive late, so checks poll or wait for a text. The camera picture is made here byte by
 * byte, so that its colours reveal how it was turned and cropped.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { eventually, startPhone } from '../phone'

/** What a phone held upright takes: a picture that lies on its side, with a mark that says how to turn it. */
async function cameraPicture(host: Page): Promise<Buffer> {
  // The browser draws and encodes the picture, as Node has no canvas. It comes back as base64
  // text, because an evaluate call can only return what can be serialised.
  const data = await host.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 1200, height: 900 })
    const context = canvas.getContext('2d')!
    context.fillStyle = 'blue'
    context.fillRect(0, 0, 1200, 900)
    context.fillStyle = 'red'
    context.fillRect(0, 0, 600, 900) // the left half is on top once the picture has been turned
    return canvas.toDataURL('image/jpeg').split(',')[1]!
  })
  const picture = Buffer.from(data, 'base64')
  const turnRight = [0x12, 1, 3, 0, 1, 0, 0, 0, 6, 0, 0, 0]
  const mark = Buffer.from([...Buffer.from('Exif\0\0II*\0'), 8, 0, 0, 0, 1, 0, ...turnRight, 0, 0, 0, 0])
  // A JPEG segment's length counts its own two bytes: the mark has 10 + 6 + 12 + 4 = 32 bytes, so
  // 34 is written. The high byte is fixed at 0, so the mark may not grow beyond 253 bytes.
  const head = Buffer.from([0xff, 0xe1, 0, mark.length + 2])
  // The segment goes right behind the two bytes that open every JPEG; the rest of the picture
  // follows unchanged.
  return Buffer.concat([picture.subarray(0, 2), head, mark, picture.subarray(2)])
}

// The second run puts a line before the worker's own script that removes OffscreenCanvas, so the
// same result has to come about without it.
test.each([
  ['', (script: string) => script],
  [' by an older phone too', (script: string) => `delete self.OffscreenCanvas;${script}`],
])('a camera picture is uploaded upright and cropped to the size asked for%s', async (_phone, workerOf) => {
  const phone = await startPhone()
  // This must be in place before the page loads its worker. The real script is fetched and only
  // its body is replaced.
  await phone.host.route('**/picture_worker*', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: workerOf(await response.text()) })
  })
  await phone.host.evaluate(() => {
    window.phone.storage.setItem('LoginState', 'true')
    window.phone.secrets.setItem('UserData', '{"account":"10001","nickname":"老周"}')
  })
  phone.sample.answer('upload-portrait.html', { code: 0, data: { url: '/person/1.svg' } })
  const { host } = phone
  const page = await phone.open('personal/personal_account_info')
  const choose = async (buffer: Buffer) => {
    await page.getByLabel('修改头像').click()
    // The wait begins before the click and is awaited after it; otherwise the chooser could open
    // unnoticed.
    const chooser = host.waitForEvent('filechooser')
    await host.getByText('从手机相册选择').click()
    await (await chooser).setFiles({ name: 'picture.jpg', mimeType: 'image/jpeg', buffer })
  }

  await choose(Buffer.from('no picture at all'))
  await phone.toast('读取文件错误：这张图片无法打开，请换一张')
  // Name and type claim a JPEG in each case, so this message can only come from the bytes
  // themselves.
  await choose(Buffer.from('\0\0\0\x18ftypheic'))
  await phone.toast('照片为HEIC格式')

  await choose(await cameraPicture(host))
  // Pulled down as far as it goes, the picture shows its upper end, also once the phone is turned.
  await page.locator('.cropper-face').hover()
  // The button is released before the phone is turned, so the position has to survive a change of
  // the window's size.
  await host.mouse.down()
  await host.mouse.move(190, 800, { steps: 5 })
  await host.mouse.up()
  await host.setViewportSize({ width: 812, height: 375 })
  await page.getByText('使用照片').click()
  await host.setViewportSize({ width: 375, height: 812 })
  await eventually(() => phone.sent('upload-portrait.html')).toHaveLength(1)
  const seen = await host.evaluate(async (address) => {
    const image = Object.assign(new Image(), { src: address })
    await image.decode()
    // A canvas without a size is 300 by 150, and the picture is drawn unscaled. Points to be
    // sampled must therefore stay above y = 150, although the picture is 160 high.
    const context = document.createElement('canvas').getContext('2d')!
    context.drawImage(image, 0, 0)
    // Comparing two channels instead of exact values leaves room for what compression does to a
    // colour.
    const colour = (x: number, y: number) => {
      const [red, , blue] = context.getImageData(x, y, 1, 1).data
      return red! > blue! ? 'red' : 'blue'
    }
    return { size: [image.width, image.height], colours: [colour(80, 20), colour(80, 95), colour(140, 140)] }
  }, phone.sent('upload-portrait.html')[0]!.myfile!)
  // Turned upright, the picture is 900 by 1200 with the upper 600 red. A square of 900 from the
  // top is red for two thirds, down to about 107 of 160, so 95 is red and 140 blue. A square from
  // the middle would be red only down to 80, and the point at 95 would give it away.
  expect(seen).toEqual({ size: [160, 160], colours: ['red', 'red', 'blue'] })
})

test('an iPad, too, keeps a picture from its share sheet, which may need another tap', async () => {
  // It calls itself a Mac.
  const phone = await startPhone({
    userAgent: 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15',
    // An init script runs before the page's own scripts, so they find the touch points from their
    // first look on.
    prepare: (host) =>
      host.addInitScript(() => Object.defineProperty(navigator, 'maxTouchPoints', { value: 5 })),
  })
  // The copy that the viewer leaves in the cache allows no other site to read it.
  const pictures = createServer(({ headers: { origin } }, response) => {
    // A plain image request sends no Origin and gets no such header, while a fetch from another
    // site does. With ten minutes of max-age, the first copy stays fresh for the whole test.
    if (origin) response.setHeader('Access-Control-Allow-Origin', origin)
    response.writeHead(200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=600' })
    response.end('<svg xmlns="http://www.w3.org/2000/svg" width="70" height="70" />')
  }).listen(0)
  // Closing alone would wait for connections that the browser keeps alive.
  onTestFinished(() => void pictures.close().closeAllConnections())
  // One answer is used up by each share: the first is refused, the second, after another tap, goes
  // through, and the third is cancelled.
  const answers = ['NotAllowedError', '', 'AbortError']
  const shared: string[] = []
  // The list of answers lives in Node, so the replaced share function in the browser has to call
  // back here.
  await phone.host.exposeFunction('answerShare', (file: string) => {
    shared.push(file)
    return answers.shift()
  })
  await phone.host.evaluate(() => {
    navigator.canShare = () => true
    navigator.share = async (content) => {
      const { name, type } = content!.files![0]!
      const refusal = await (window as any).answerShare(`${name} ${type}`)
      if (refusal) throw new DOMException('', refusal)
    }
  })
  const album = await phone.open('photo_swipe_view', {
    PhotoItems: [
      { src: `http://localhost:${(pictures.address() as AddressInfo).port}/1.svg`, w: 70, h: 70, title: ' ' },
    ],
  })
  // Saving starts only after the viewer has loaded the picture, and so after its copy could reach
  // the cache.
  await eventually(() =>
    album.locator('.pswp__img').evaluate((image: HTMLImageElement) => image.naturalWidth),
  ).toBe(70)
  await album.getByText('保存').click()
  await phone.host.getByRole('button', { name: '保存图片' }).click()
  await phone.toast('图片存储成功')
  await album.getByText('保存').click()
  await phone.toast('保存图片失败')
  expect(shared).toEqual(Array(3).fill('1.svg image/svg+xml'))

  // iOS 15 doesn't tell that the picture is saved.
  await phone.host.evaluate('navigator.share = () => new Promise(() => {})')
  await album.getByText('保存').click()
  // The share never settles, so there is nothing to wait for but time; the toast follows the tap
  // on the picture.
  await phone.host.waitForTimeout(2100)
  await album.locator('.pswp__img').click()
  await phone.toast('图片存储成功')
})

test('a picture that a weak line has broken off again and again comes once an outage is over', async () => {
  // The clock is replaced before the page starts, so that its timers can be moved on by hand.
  const phone = await startPhone({ isOwn: true, prepare: (host) => host.clock.install() })
  const { host } = phone
  const pictures = /\.svg/
  await host.route(pictures, (route) => route.abort())
  const page = await phone.open('vote_detail', { unique_key: 'loft1' })
  const missing = page.locator('img[data-missing]')
  await missing.first().waitFor()
  // Each picture counts by itself.
  const hopeful = page.locator('img:is([data-missing="1"], [data-missing="2"], [data-missing="3"])')
  // Time is moved on in every round, because a retry's timer can only be set once the attempt
  // before it has failed. The loop ends when no picture is left at a count from 1 to 3.
  await eventually(async () => {
    await host.clock.fastForward(60_000)
    return hopeful.count()
  }).toBe(0)
  await host.unroute(pictures)
  // Phones say that they are online a little before they are.
  await host.route(pictures, (route) => route.abort(), { times: await missing.count() })
  // Going offline and back makes the browser report that it is online. As many requests as there
  // are missing pictures still fail after that, so a single attempt on this signal doesn't
  // suffice.
  await host.context().setOffline(true)
  await host.context().setOffline(false)
  await eventually(async () => {
    await host.clock.fastForward(60_000)
    return missing.count()
  }).toBe(0)
})

test('the photo viewer shows an album, or given pictures from the chosen one on', async () => {
  const phone = await startPhone()
  const album = await phone.open('photo_swipe_view', { unique_key: 'spring' })
  await album.getByText('1/6').waitFor()
  await album.getByText('Vexa协会摄影组').waitFor()

  // Every item claims to be square, which would show as 1.0; the 1.3 expected below must come from
  // the pictures themselves.
  const PhotoItems = [1, 2, 3, 4].map((seed) => ({
    src: `/static/pigeon/${seed}.svg`,
    w: 700,
    h: 700,
    title: ' ',
  }))
  const given = await phone.open('photo_swipe_view', { PhotoItems, OpenIndex: '0' })
  // The opener's sizes were guesses; each picture keeps its own shape, also one that has come before its slide.
  const shown = () =>
    given
      .locator('.pswp__item[aria-hidden=false] img:not(.pswp__img--placeholder)')
      .evaluateAll((images) => images.map((image) => (image.clientWidth / image.clientHeight).toFixed(1)))
  for (const place of [1, 2, 3, 4]) {
    if (place > 1) await phone.host.keyboard.press('ArrowRight')
    await given.getByText(`${place}/4`).waitFor()
    await eventually(shown).toEqual(['1.3'])
  }
  await given.locator('.pswp__item[aria-hidden=false] img').click()
  await phone.back()
  // Two viewers were open, one above the other, and going back has closed only the upper one.
  await eventually(phone.pages).toEqual(['wox_common_error', 'photo_swipe_view'])
  await phone.back()

  phone.sample.answer('album-detail-empty.html', { code: 0, data: { list: [], album: { title: '' } } })
  await phone.open('photo_swipe_view', { unique_key: 'empty' })
  // An album without pictures leaves no viewer behind.
  await eventually(phone.pages).toEqual(['wox_common_error'])
})

test('a slide table draws the rows in view; its header and first columns stay', async () => {
  const phone = await startPhone()
  const page = await phone.open('slide_table')
  const place = async (text: string) => (await page.getByText(text, { exact: true }).boundingBox())!
  const corner = await place('鸽主姓名')
  const head = await place('飞行速度(米/分)')
  // This goes 200 to the side and 1500 rows of 52 down in one step, so rows far from the start
  // have to be drawn at once.
  await page.locator('.slide-table').evaluate((table) => table.scrollTo(200, 52 * 1500))
  await page.getByRole('cell', { name: '鸽主1505' }).waitFor()
  expect(await page.locator('.slide-row').count()).toBeLessThan(100)
  expect(await place('鸽主姓名')).toEqual(corner)
  // The header of a later column moves sideways with its cells but not up with the rows, while the
  // corner above stays in both directions.
  expect(await place('飞行速度(米/分)')).toEqual({ ...head, x: head.x - 200 })
  expect((await page.getByRole('cell', { name: '鸽主1505' }).boundingBox())!.x).toBe(corner.x)
})

test('where texts alone are enlarged, the rows of a slide table grow with them and none is missing; the one on top stays when the phone is turned', async () => {
  const phone = await startPhone({ isOwn: true })
  const { host } = phone
  const devtools = await host.context().newCDPSession(host)
  const turn = (width: number, height: number) =>
    devtools.send('Emulation.setDeviceMetricsOverride', { width, height, deviceScaleFactor: 1, mobile: true })
  await turn(390, 844)
  const page = await phone.open('slide_table')
  const table = page.locator('.slide-table')
  await table.evaluate((table) => {
    document.documentElement.style.setProperty('text-size-adjust', '130%')
    // A row is 52 high at a width of 375, so 54.08 at 390; this goes 1500 rows of that height
    // down.
    table.scrollTo(0, (52 / 375) * 390 * 1500)
  })
  /** Of what stands below the header, and at the window's foot. */
  const rows = () =>
    table.evaluate(() =>
      [80, innerHeight - 20].map((y) =>
        document.elementFromPoint(30, y)?.closest('.slide-row')?.getAttribute('aria-rowindex'),
      ),
    )
  // The lower point follows the window: y is 824 upright and 370 on its side. A gap between rows
  // would give undefined instead of a number.
  await eventually(rows).toEqual(['1502', '1512'])
  await turn(844, 390)
  await eventually(rows).toEqual(['1502', '1506'])
})
