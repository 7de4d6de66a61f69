/*
 * These tests run the scanner against a sample camera, against camera functions that fail, and
 * against a set of made-up lenses. What was read is taken from the page's output element, where
 * each further code is added behind the earlier ones. Sample codes come from the camera helpers,
 * while playLenses replaces the browser's own functions and records which lens is asked for. Such
 * replacements have to be made before the scanner opens, because it asks for its camera when it
 * starts.
 */
import type { Page } from 'playwright-core'
import encodeQR from 'qr'
import { expect, test } from 'vitest'
import { eventually, startPhone, type TestPhone } from '../phone'
import { cameraIsOn, codeAslant, pickCode, showCode } from './camera'

test('one code is read at a start, and the camera is on only while its page is seen', async () => {
  const phone = await startPhone()
  const page = await phone.mount('scanner')
  const read = () => page.locator('output').textContent()
  await showCode(phone, '第一\n张', 'second')
  // The line break within the code is gone from the output, and the second code isn't read
  // although it was shown too.
  await eventually(read).toBe('第一张')

  await phone.open('about_list')
  await eventually(() => cameraIsOn(phone)).toBe(false)
  await phone.back()
  await eventually(() => cameraIsOn(phone)).toBe(true)
  await pickCode(phone, () => page.getByText('相册').click(), 'picture')
  await eventually(read).toBe('第一张 picture')
  await page.getByText('继续').click()
  // Only now is the second code read; the picture from the album didn't set the camera reading
  // again.
  await eventually(read).toBe('第一张 picture second')
  const ticket = 'https://www.vexa.example/t?code=K7F3A1B2C3D4E5F6'
  await pickCode(phone, () => page.getByText('相册').click(), codeAslant(ticket))
  await eventually(read).toContain(ticket)

  // Without a code to put in it, the picked picture leads to the message instead of a further
  // reading.
  await pickCode(phone, () => page.getByText('相册').click())
  await phone.host.getByText('无法识别此图片').waitFor()
  await phone.host.getByRole('button', { name: '确定' }).click()
  await phone.host.getByText('无法识别此图片').waitFor({ state: 'hidden' })
  await phone.back()
  await eventually(() => cameraIsOn(phone)).toBe(false)
})

test('a refused camera and a missing one are told apart, and can be tried again, also on a phone on its side', async () => {
  const phone = await startPhone({ isOwn: true })
  await phone.host.setViewportSize({ width: 667, height: 331 })
  await phone.host.waitForFunction(() => window.phone.outside.camera)
  await phone.host.evaluate(() => {
    // With this entry set, the page asks the browser for a camera; once it is removed below, a
    // retry gets the sample camera again.
    localStorage['sample:real-camera'] = '1'
    const names = ['NotAllowedError', 'NotFoundError']
    // Each request takes the next name, so the first start is refused and the first retry finds no
    // camera.
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', names.shift()))
  })
  await phone.open('tools_barcode_verify')
  const page = phone.screen('tools_barcode_verify_sub')
  const reason = page.getByText('没有相机权限')
  await reason.waitFor()
  // On a screen only 331 high, the reason must not be pushed out above the frame.
  expect((await reason.boundingBox())!.y).toBeGreaterThan((await page.locator('.frame').boundingBox())!.y)
  await page.getByText('重试').click()
  await page.getByText('没有找到可用的相机').waitFor()
  await phone.host.evaluate(() => localStorage.removeItem('sample:real-camera'))
  await page.getByText('重试').click()
  await page.locator('.scanning').waitFor()
})

test('a phone that saves power shows its camera after a tap, and takes the main one of several lenses', async () => {
  const prepare = (host: Page) =>
    host.addInitScript(() => {
      const { play } = HTMLVideoElement.prototype
      HTMLVideoElement.prototype.play = function () {
        // The window's current event is a click only while its handler runs, so a play call made
        // later, after waiting for something, doesn't count as tapped. The video's own window is
        // asked, as it may belong to a frame.
        const isTapped = this.ownerDocument.defaultView!.event?.type === 'click'
        // The mark stays on the element, so once tapped, the same video may be played again
        // without another tap.
        if (isTapped) this.dataset.tapped = ''
        return 'tapped' in this.dataset
          ? play.call(this)
          : Promise.reject(new DOMException('', 'NotAllowedError'))
      }
    })
  const phone = await startPhone({ isOwn: true, prepare })
  const opened = await playLenses(phone, encodeQR('远处的码', 'raw', { border: 3 }))
  const page = await phone.mount('scanner')
  await page.getByRole('button', { name: '打开相机' }).click()
  await eventually(() => page.locator('output').textContent()).toBe('远处的码')
  // The first request names no lens and gets the second of the list. Only then are there labels to
  // choose by, and the main lens is opened instead.
  expect(await opened()).toEqual(['camera2 2, facing back', 'camera2 0, facing back'])

  await phone.open('about_list')
  await phone.host.evaluate(() => {
    // When the scanner comes back it can't list the lenses. A request without a name would open
    // "camera2 2", so "camera2 0" as the third entry shows that the choice was remembered.
    navigator.mediaDevices.enumerateDevices = () => Promise.reject(new DOMException('', 'AbortError'))
  })
  await phone.back()
  await eventually(opened).toHaveLength(3)
  await page.getByText('继续').click()
  await eventually(() => page.locator('output').textContent()).toBe('远处的码 远处的码')
  expect((await opened())[2]).toBe('camera2 0, facing back')
})

/**
 * The browser's own cameras: those of an Android phone, before which a small code lies. Gives the lenses that were opened.
 */
async function playLenses({ host }: TestPhone, code: boolean[][]) {
  await host.waitForFunction(() => window.phone.outside.camera)
  await host.evaluate((code) => {
    localStorage['sample:real-camera'] = '1'
    // The window and the functions below share this one array, so a later call can read what has
    // been added since.
    const opened: string[] = ((window as { opened?: string[] }).opened = [])
    const lenses = ['camera2 1, facing front', 'camera2 2, facing back', 'camera2 0, facing back']
    // As in browsers, labels stay blank until a camera has been opened.
    const nameOf = (lens: string) => (opened.length ? lens : '')
    navigator.mediaDevices.enumerateDevices = async () =>
      lenses.map((lens) => ({ deviceId: lens, label: nameOf(lens) }) as MediaDeviceInfo)
    navigator.mediaDevices.getUserMedia = async (asked) => {
      const { deviceId, width } = asked!.video as { deviceId?: string; width: number }
      const label = deviceId ?? lenses[1]!
      opened.push(label)
      // The phone is held upright.
      const canvas = Object.assign(document.createElement('canvas'), {
        width: (width * 9) / 16,
        height: width,
      })
      const context = canvas.getContext('2d')!
      // The code's dots are 2.2 pixels wide at a width of 1920 and shrink with it, to about 1.5 at
      // 1280, so a request for a small picture makes the code harder to read.
      const dot = (2.2 * width) / 1920
      // Half the code's size to the left and above the middle: 27 rows at 2.2 would begin 29.7
      // before it.
      const start = (dot * code.length) / -2
      const paint = () => {
        context.fillStyle = '#fff'
        context.fillRect(0, 0, canvas.width, canvas.height)
        context.fillStyle = '#000'
        for (const [y, row] of code.entries())
          for (const [x, dark] of row.entries())
            if (dark)
              context.fillRect(
                canvas.width / 2 + start + x * dot,
                canvas.height / 2 + start + y * dot,
                dot,
                dot,
              )
      }
      // A captured canvas gives new frames only when it is painted, so a still code is painted
      // again and again.
      setInterval(paint, 100)
      const stream = canvas.captureStream()
      // An own property hides the track's built-in label, so the page sees the lens's name.
      Object.defineProperty(stream.getVideoTracks()[0], 'label', { value: label })
      return stream
    }
  }, code)
  return () => host.evaluate(() => (window as { opened?: string[] }).opened!)
}
