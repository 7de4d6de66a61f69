/*
 * Plays the sharing of articles in a browser page, from the tap on the share button to the
 * payment, and checks the screens, the requests sent and the sample's ledger. The browser's share
 * and clipboard functions are replaced inside the page, so the outgoing link can be read back
 * through an exposed function or the document title. Steps within a test build on one another: the
 * visits need the captured link, and the payout needs the visits. The tests share no phone, so
 * what one of them replaces in its page does not reach the next.
 */
import { expect, test } from 'vitest'
import { DAY } from '../../../sample/kit'
import { balanceOf } from '../../../sample/wallet/ledger'
import { logIn } from '../news/steps'
import { eventually, startPhone } from '../phone'
import { fancier, see, tap, userOf } from '../wallet/paying'

test('a shared link brings points, a place in the ranking and in the end money', async () => {
  const phone = await startPhone({ as: fancier, userAgent: 'Mozilla/5.0 (Linux; Android 15; Pixel 9)' })
  const shared: string[] = []
  const texts: string[] = []
  // The page calls takeLink, but its body runs in the test's own process and fills these arrays
  // some time after the tap. That is why the number of links is polled below; the text is pushed
  // in the same call and can then be read at once.
  await phone.host.exposeFunction('takeLink', (link: string, text: string) => {
    shared.push(link)
    texts.push(text)
  })
  // All that Android hands to a chat.
  await phone.host.evaluate('navigator.share = async ({ url, text }) => takeLink(url, text)')
  const shell = await phone.open('vexa_share_navbottom')
  await tap(phone.screen('vexa_share_courtesy_sub'), '冬季鸽舍管理的六个要点')
  await tap(phone.screen('vexa_share_button_main'), '(总奖金 500)')
  await eventually(() => shared).toHaveLength(1)
  expect(texts[0]).toContain('冬季鸽舍管理的六个要点')
  // Twenty visits come from only fifteen friends: 0 to 14 are new, and 15 to 19 wrap round to 0 to
  // 4. The ranking must therefore show 15 and not 20.
  for (let friend = 0; friend < 20; friend++) await fetch(`${shared[0]}?friend=${friend % 15}`)

  await tap(phone.screen('vexa_share_button_sub'), '排行榜')
  const ranking = phone.screen('vexa_share_rankinglist_sub')
  // Polling scrolls to the last row again and again, because the list grows as its end comes into
  // view.
  await eventually(async () => {
    await ranking.locator('.rank-row').last().scrollIntoViewIfNeeded()
    return ranking.locator('.rank-row.number').count()
  }).toBe(25)
  expect(await ranking.locator('.own > span').allTextContents()).toEqual(['1', '您', '15', '-'])

  // Read before the settling, so that only the difference counts, whatever the account held
  // already.
  const balance = balanceOf(userOf(phone))
  phone.sample.play('settleShares')
  expect(balanceOf(userOf(phone)) - balance).toBeGreaterThanOrEqual(10000)
  await phone.back()
  // Sooner, the same again is a double tap.
  await phone.host.waitForTimeout(500)
  await tap(phone.screen('vexa_share_button_main'), '(总奖金 500)')
  await see(phone.screen('vexa_common_confirm'), '本次活动已结束，感谢您的关注。')
  await tap(phone.screen('vexa_common_confirm'), '确定')
  await phone.screen('vexa_share_button_main').getByLabel('返回').click()
  await tap(shell, '我的分享')
  const mine = phone.screen('vexa_sharing_activities_sub')
  await tap(mine, '总收益')
  await mine.locator('.income', { hasText: '冬季鸽舍' }).getByText('100.00').waitFor()
  await phone.screen('vexa_sharing_activities_main').getByLabel('返回').click()
  // One tap on 返回 in the inner page has to take the surrounding shell away too.
  await eventually(phone.pages).not.toContain('vexa_share_navbottom')
})

test('a login on the rules reaches the article too', async () => {
  const phone = await startPhone()
  const article = await phone.open('vexa_share_button_main', { Key: 'winter' })
  await tap(phone.screen('vexa_share_button_sub'), '活动详情')
  await tap(phone.screen('vexa_share_details_main'), '登录')
  await phone.screen('account_login_sub').getByText('密码登录').waitFor()
  await logIn(phone, fancier.account)
  // Counts all requests since the phone was started, those before the login included. Waiting here
  // makes sure that the reload has been asked for before the step back.
  await eventually(() => phone.sent('share-winter.html')).toHaveLength(4)
  await phone.back()
  await see(article, '(总奖金 500)')

  // After a slow answer, the tap no longer counts.
  await phone.host
    .evaluate(`Object.defineProperty(navigator, 'userActivation', { value: { isActive: false } })
  navigator.share = async () => {
    navigator.share = async ({ url }) => (document.title = url)
    throw new DOMException('', 'NotAllowedError')
  }`)
  // This tap reaches the first navigator.share, which puts a working one in its place and then
  // rejects with NotAllowedError. The page has to offer a 分享 button, whose fresh click calls the
  // second one and leaves the link in the title.
  await tap(article, '(总奖金 500)')
  await phone.host.getByRole('button', { name: '分享', exact: true }).click()
  await eventually(() => phone.host.title()).toContain('winter')

  // Where the browser shares nothing, it copies the link as late.
  await phone.host.evaluate(`navigator.share = undefined
  navigator.clipboard.writeText = async () => {
    navigator.clipboard.writeText = async (text) => (document.title = 'copied ' + text)
    throw new DOMException('', 'NotAllowedError')
  }
  document.execCommand = () => false`)
  await tap(await phone.open('vexa_share_details_main', { Key: 'winter' }), '(总奖金 500)')
  await phone.host.getByRole('button', { name: '复制', exact: true }).click()
  await phone.toast('链接已复制')
  // The title already held a link with "winter" from the sharing above, so only the prefix proves
  // that the clipboard was written.
  expect(await phone.host.title()).toMatch(/^copied .*winter/)
})

test('the association is refused, and nobody joins before the start', async () => {
  const phone = await startPhone({ as: 'vexa010000' })
  await tap(await phone.open('vexa_share_details_main', { Key: 'winter' }), '(总奖金 500)')
  await phone.toast('协会管理员不能参加此活动')
  await tap(
    await phone.open('vexa_share_button_main', { Key: 'spring', time: 1900000000 }),
    '分享此文参与活动',
  )
  // Read as Unix seconds, 1900000000 is 17 March 2030 in UTC but already the 18th in China; the
  // pattern accepts both.
  await see(phone.screen('vexa_common_confirm'), /\(2030-03-1\d开启\)/)
  await tap(phone.screen('vexa_common_confirm'), '确定')
  // Checked after the dialog is confirmed, so neither the tap nor the 确定 may have sent a join.
  expect(phone.sent('share-join-spring.html')).toEqual([])
  phone.sample.clock.advance(10 * DAY)
  await tap(phone.screen('vexa_share_button_main'), '分享此文参与活动')
  await eventually(() => phone.sent('share-join-spring.html')).toHaveLength(1)
})
