/*
 * Runs the device helpers against a simulated phone, whose `calls` and `toasts` record what
 * reached it and what the user read. Failures are forced by making one call of the phone reject.
 */
import { phone, runtime } from '../../tests/phone'
import { beforeEach, expect, test, vi } from 'vitest'
import { copyToClipboard, getQueryVariable, imageObjToBase64, saveImageToGallery } from './device'

beforeEach(phone.reset)

test('tells whether copying and saving succeeded', async () => {
  await copyToClipboard('订单')
  await saveImageToGallery('data:image/png;base64,AA==', '参赛券下载完成，请前往相册查看')
  expect(phone.calls).toEqual([
    ['copyText', '订单'],
    ['saveToGallery', 'data:image/png;base64,AA==', expect.stringMatching(/^vexa_\d{13}\.jpg$/)],
  ])
  vi.spyOn(runtime.device, 'copyText').mockRejectedValueOnce(new Error())
  vi.spyOn(runtime.device, 'saveToGallery').mockRejectedValueOnce(new Error())
  vi.spyOn(console, 'log').mockReturnValueOnce()
  await copyToClipboard('订单')
  // The rejected save adds no toast: the error goes to `consoleLog`, whose line is muted above,
  // and the function returns false.
  await saveImageToGallery('')
  expect(phone.toasts).toEqual(['复制成功', '参赛券下载完成，请前往相册查看', '复制失败'])
})

test.each([
  ['?a=1&qrcode=x', 'qrcode', 'x'],
  ['https://pay.example/go?qrcode=x%3D1&b=2', 'qrcode', 'x%3D1'],
  ['?a=&b=2', 'a', ''],
  ['?a=1', 'b', false],
])('the parameter of %s named %s', (address, name, value) => {
  expect(getQueryVariable(address, name)).toBe(value)
})

test('an image shrinks into the given size', () => {
  const drawImage = vi.fn()
  const canvas = { getContext: () => ({ drawImage }), toDataURL: (type: string) => type, width: 0, height: 0 }
  vi.stubGlobal('document', { createElement: () => canvas })
  const image = { naturalWidth: 2000, naturalHeight: 1000 } as HTMLImageElement
  // The width is cut first, 2000×1000 to 1000×500; as 500 still exceeds 400, the height then takes
  // the width along to 800.
  expect(imageObjToBase64(image, 'png', 1000, 400)).toBe('image/png')
  expect([canvas.width, canvas.height]).toEqual([800, 400])
  expect(drawImage).toHaveBeenCalledWith(image, 0, 0, 800, 400)
  vi.unstubAllGlobals()
})
