import { test } from 'vitest'
import { eventually, startPhone } from '../phone'
import { cameraIsOn, pickCode, showCode } from './camera'

test('one code is read at a start, and the camera is on only while its page is seen', async () => {
  const phone = await startPhone()
  const page = await phone.mount('scanner')
  const read = () => page.locator('output').textContent()
  await showCode(phone, '第一\n张', 'second')
  await eventually(read).toBe('第一张')

  await phone.open('about_list')
  await eventually(() => cameraIsOn(phone)).toBe(false)
  await phone.back()
  await eventually(() => cameraIsOn(phone)).toBe(true)
  await pickCode(phone, () => page.getByText('相册').click(), 'picture')
  await eventually(read).toBe('第一张 picture')
  await page.getByText('继续').click()
  await eventually(read).toBe('第一张 picture second')

  await pickCode(phone, () => page.getByText('相册').click())
  await phone.host.getByText('无法识别此图片').waitFor()
  await phone.host.getByRole('button', { name: '确定' }).click()
  await phone.host.getByText('无法识别此图片').waitFor({ state: 'hidden' })
  await phone.back()
  await eventually(() => cameraIsOn(phone)).toBe(false)
})

test('a refused camera and a missing one are told apart, and can be tried again', async () => {
  const phone = await startPhone()
  await phone.host.waitForFunction(() => window.phone.outside.camera)
  await phone.host.evaluate(() => {
    localStorage['sample:real-camera'] = '1'
    const names = ['NotAllowedError', 'NotFoundError']
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', names.shift()))
  })
  const page = await phone.mount('scanner')
  await page.getByText('没有相机权限').waitFor()
  await page.getByText('重试').click()
  await page.getByText('没有找到可用的相机').waitFor()
  await phone.host.evaluate(() => localStorage.removeItem('sample:real-camera'))
  await page.getByText('重试').click()
  await page.locator('.scanning').waitFor()
})
