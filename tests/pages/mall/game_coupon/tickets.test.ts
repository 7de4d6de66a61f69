/*
 * Drives phones through the life of an entry ticket, which is exchanged for points, named, saved
 * as a picture, verified by a loft's manager and found among the used ones. The first test joins
 * two phones: what the manager verifies on the second changes the list on the first. The other
 * tests search the organisers and open a ticket in a browser that can't save it. A ticket's key is
 * read straight from the sample's data, as the later steps need it for an address or an answer.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { ticketsOf } from '../../../../sample/lofts/tickets'
import { lofts } from '../../../../sample/world'
import { eventually, startPhone } from '../../phone'
import { fancier, see, tap } from '../../wallet/paying'

const LIST = 'mall/game_coupon/my_game_coupon_list'

test('an entry ticket is exchanged, named and saved; a loft verifies that picture, and the ticket is used', async () => {
  const phone = await startPhone({ as: fancier })
  await tap(await phone.open('mall/integral/integral_goods_detail', { GoodsId: 'jf7001' }), '立即兑换')
  const confirmation = phone.screen('mall/integral/integral_exchange_confirm')
  await see(confirmation, '兑换后一年内有效')
  // An entry ticket is sent nowhere and exchanged singly, so the confirmation has neither an
  // address nor a count.
  expect(await confirmation.locator('.address-block, .count-control, h2').count()).toBe(0)
  await tap(confirmation, '立即兑换')
  await tap(phone.screen('vexa_common_confirm'), '确定')
  await tap(phone.screen('mall/integral/integral_exchange_success'), '去查看')

  // The code comes from an image server of another origin.
  const { key } = ticketsOf(phone.sample).at(-1)!
  const qr = `${phone.address.replace('localhost', '127.0.0.1')}/static/entry_tickets/${key}.gif`
  const race_name = '远翔鸽舍-林远翔'
  phone.sample.answer(`my-entry-ticket-${key}.html`, { code: 0, data: { key, price: '100', race_name, qr } })

  const list = phone.screen(LIST)
  await list
    .locator('.ticket-card', { hasText: /^100元/ })
    .getByText('立即使用')
    .click()
  // Confirmed with the name still empty, which is refused; the field stays for the next step.
  await tap(list, '确定')
  await phone.toast('请输入参赛名称')
  await list.getByRole('textbox').fill(race_name)
  await tap(list, '确定')
  const ticket = phone.screen('mall/game_coupon/use_game_coupon')
  // The width is above 0 only once the image has loaded, so a broken code doesn't pass.
  await eventually(() =>
    ticket.getByAltText('参赛券二维码').evaluate((image: HTMLImageElement) => image.naturalWidth),
  ).toBeGreaterThan(0)

  // Aborts a single request: the first download fails, and the second gets through.
  await phone.host.route(qr, (route) => route.abort(), { times: 1 })
  await tap(ticket, '下载参赛券')
  await phone.toast('参赛券下载失败')
  // The wait starts before the tap, or a quick download could be missed.
  const [download] = await Promise.all([phone.host.waitForEvent('download'), tap(ticket, '下载参赛券')])
  await phone.toast('参赛券下载完成，请前往相册查看')
  const buffer = await readFile(await download.path())

  const manager = await startPhone({ as: lofts[0]!.manager, beside: phone })
  const scanner = await manager.open('loft_manager/game_coupon_barcode_verify')
  const [chooser] = await Promise.all([manager.host.waitForEvent('filechooser'), tap(scanner, '相册')])
  await chooser.setFiles({ name: download.suggestedFilename(), mimeType: 'image/jpeg', buffer })
  await see(scanner, `验证成功！${race_name} ${fancier.phone} ￥100`)

  await phone.back()
  // The verification on the other phone takes the ticket out of the usable ones here.
  await list.locator('.ticket-card', { hasText: /^100元/ }).waitFor({ state: 'detached' })
  await list.getByRole('tab', { name: '已使用' }).click()
  await list
    .locator('.ticket-card', { hasText: /^100元/ })
    .getByText('使用详情')
    .click()
  await eventually(() => list.locator('.facts').innerText()).toMatch(
    new RegExp(`${lofts[0]!.name}.*￥100.*${race_name}`, 's'),
  )
})

test('the organisers of a ticket are searched, and "全部" brings all back', async () => {
  const phone = await startPhone({ as: fancier })
  const list = await phone.open(LIST)
  await list.getByText('查看支持办赛单位').first().click()
  const page = phone.screen('mall/game_coupon/support_company_list')
  await page.getByRole('searchbox').fill('云栖')
  await tap(page, '搜索')
  await eventually(() => page.locator('.van-cell').allInnerTexts()).toEqual([lofts[0]!.name])
  await tap(page, '全部')
  await eventually(() => page.locator('.van-cell').count()).toBe(lofts.length - 1)
  expect(await page.getByRole('searchbox').inputValue()).toBe('')
})

test('within WeChat, which saves nothing, the ticket shows as a picture to press', async () => {
  const userAgent =
    'Mozilla/5.0 (Phone; OpenHarmony 5.0) AppleWebKit/537.36 Chrome/114.0 ArkWeb/4.1 Mobile MicroMessenger/8.0'
  const phone = await startPhone({ as: fancier, userAgent })
  const { key: coupon_key } = ticketsOf(phone.sample)[0]!
  await tap(await phone.open('mall/game_coupon/use_game_coupon', { coupon_key }), '下载参赛券')
  const shown = phone.host.getByRole('dialog', { name: '长按图片，保存到相册' })
  const width = () => shown.locator('img').evaluate((image: HTMLImageElement) => image.naturalWidth)
  await eventually(width).toBe(600)
  // With the phone on its side, 375 high, the picture has to shrink until its lower edge lies
  // above the button.
  await phone.host.setViewportSize({ width: 667, height: 375 })
  const [picture, button] = [shown.locator('img'), shown.getByRole('button', { name: '完成' })]
  await eventually(async () => {
    const { y, height } = (await picture.boundingBox())!
    return y + height < (await button.boundingBox())!.y
  }).toBe(true)
  await button.click()
  // Gives a late toast time to appear before its absence is checked.
  await phone.host.waitForTimeout(300)
  expect(await phone.host.locator('.van-toast').count()).toBe(0)
})
