/*
 * Follows coupons from the centre to the user's own list: claiming, buying, redeeming a code,
 * using and deleting them. `buy` is shared by the centre and the sheet of a goods page, as both
 * show the same cards and payment pages. The later tests hold back, lose or replace single answers
 * to see that counts and choices stay right when something else happens meanwhile. The deletions
 * depend on their order, since each count expected follows from the ones before.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { couponHoarder, usableCouponsOf } from '../../../../sample/wallet/coupons'
import { swipe } from '../../associations/steps'
import { fire, logIn } from '../../news/steps'
import { eventually, startPhone, type TestPhone } from '../../phone'
import { doubleTap, holdBack } from '../../steps'
import { fancier, PAY_PASSWORD, see, tap, typeKeys, userOf } from '../../wallet/paying'
import { extrasOf } from '../windows'

/**
 * The text around the limit keeps 300 from matching a card for 3000.
 */
const card = (screen: FrameLocator, limit: number) =>
  screen.locator('.coupon-card', { hasText: `满${limit}可用` })
const answer = (phone: TestPhone, button: string) => tap(phone.screen('vexa_common_confirm'), button)

/**
 * Needs a logged-in user and a list showing the coupon at 300. It checks the result twice: in the
 * sample, where the new coupon has to come first among the usable ones, and on the card, which
 * must offer its goods instead of the purchase.
 */
async function buy(phone: TestPhone, list: FrameLocator) {
  await card(list, 300).getByText('立即抢购').click()
  await tap(phone.screen('wallet/payment_channel_list'), '确认支付')
  const verify = phone.screen('wallet/payment_password_verify')
  await tap(verify, '密码支付')
  await typeKeys(verify, PAY_PASSWORD)
  await tap(phone.screen('wallet/common_payment_success'), '返回')
  await eventually(() => usableCouponsOf(phone.sample, userOf(phone))[0]!.offer.unique_key).toBe('all50')
  await card(list, 300).getByText('可用商品').waitFor()
}

test('a visitor logs in at the centre, claims, buys and redeems; all three are among his coupons', async () => {
  const phone = await startPhone()
  const centre = await phone.open('coupons_center_main')
  const recommended = phone.screen('coupons_center_recommend')
  await card(recommended, 99).getByText('点击领取').click()
  await logIn(phone, fancier.account)
  // The centre is asked for again after the login. The first tap only led there, so the claim
  // needs a second one.
  await eventually(() => phone.sent('market-coupon-home.html')).toHaveLength(2)
  await card(recommended, 99).getByText('点击领取').click()
  await card(recommended, 99).getByText('可用商品').waitFor()
  await buy(phone, recommended)

  await recommended.locator('h2', { hasText: '鸽具好券' }).getByText('更多').click()
  await see(phone.screen('coupons_center_sub'), '已抢光')
  // The shell's selected tab has to follow the list that was opened from inside another tab.
  expect(await centre.getByRole('tab', { selected: true }).innerText()).toBe('鸽具')

  await tap(centre, '我的优惠券')
  const mine = phone.screen('my_coupons_main')
  await see(mine, '可用(5)')
  await tap(mine, '兑换优惠券')
  const form = phone.screen('coupons_exchange_sub')
  await tap(form, '兑换')
  await phone.toast('请输入兑换码')
  await form.getByRole('textbox').fill('VEXA1001')
  await tap(form, '兑换')
  await card(form, 88).getByText('可用商品').waitFor()
  await tap(form, '继续兑换')
  await eventually(() => form.getByRole('textbox').inputValue()).toBe('')
  await form.getByRole('textbox').fill('VEXA1001')
  // Taps until a second request has gone out, since a single tap may come too early to count. The
  // code is used up by then, so the answer is a refusal.
  await eventually(async () => {
    await tap(form, '兑换')
    return phone.sent('coupon-code-recevie.html').length
  }).toBeGreaterThan(1)
  await phone.toast('兑换码不存在')
  await phone.back()

  // The code added one to the 5 seen before; the refused second try added none.
  await see(mine, '可用(6)')
  await card(phone.screen('my_coupons_sub'), 88).getByText('立即使用').click()
  await eventually(() => extrasOf(phone, 'vexa_mall_goods_list_index')).toEqual({
    Coupons: { unique_key: 'code18', use_limit: 88, amount: 18 },
  })
})

test('a wrong code redeems nothing, also when its first refusal was lost', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('coupons_exchange_main')
  const form = phone.screen('coupons_exchange_sub')
  await form.getByRole('textbox').waitFor()
  // What comes on another page meanwhile isn't the code's.
  await phone.open('coupons_center_main')
  const other = card(phone.screen('coupons_center_recommend'), 99)
  await other.getByText('点击领取').click()
  await other.getByText('可用商品').waitFor()
  await phone.back()
  await form.getByRole('textbox').fill('VEXA')
  phone.sample.lose('coupon-code-recevie.html')
  await tap(form, '兑换')
  await phone.toast('网络连接异常')
  await tap(form, '兑换')
  await phone.toast('兑换码不存在')
  // The old message has to be gone, or the next wait for one could be met by it.
  await phone.host.locator('.van-toast').waitFor({ state: 'hidden' })

  await form.getByRole('textbox').fill('VEXA1001')
  // This time the right code goes out and its answer is lost, so the form can't know whether it
  // was redeemed.
  phone.sample.lose('coupon-code-recevie.html')
  await tap(form, '兑换')
  await phone.toast('网络连接异常')
  await form.getByRole('textbox').fill('VEXA')
  // The coupon of the other code comes only now.
  const none = [{ code: 0, data: { list: [] } }]
  // The first request pops the empty list and later ones find nothing left to pop, so the coupon
  // of the lost answer can turn up only after that.
  phone.sample.answer('my-coupon-allow-1.html', () => none.pop())
  await tap(form, '兑换')
  await phone.toast('兑换码不存在')
  // The wrong code must not be taken for redeemed because of a coupon that belongs to the code
  // before it.
  expect(await form.getByText('继续兑换').count()).toBe(0)
})

test('a coupon for gene tests leads to them', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('coupons_center_main')
  const list = phone.screen('coupons_center_recommend')
  await card(list, 200).getByText('点击领取').click()
  await card(list, 200).getByText('可用商品').click()
  await eventually(phone.pages).toContain('dna/dna_index')
})

test('the sheet of a goods page no longer offers a coupon that has been bought', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('mall_details_coupons_list_main', { GoodsId: 'sp4001' })
  // The check is in the last step of `buy`, which waits for the card in the sheet to change.
  await buy(phone, phone.screen('mall_details_coupons_list_sub'))
})

test.each(['my_coupons_main', 'coupons_center_main', 'coupons_exchange_main'] as const)(
  'going back from %s tells the page that has opened it',
  async (page) => {
    const phone = await startPhone({ as: fancier, start: 'my_wallet' })
    const synced = () => phone.sent('user-sync.html').length
    // The wallet syncs the user once on opening. That has to be over before the coupon page opens,
    // so the second sync can be put down to going back.
    await eventually(synced).toBe(1)
    const FromData = {
      From: 'wallet',
      FromViewId: 'H5zq8v2tx',
      RefreshEvent: 'RefreshWalletBalance',
    } as const
    await (await phone.open(page, { FromData })).getByLabel('返回').click()
    await eventually(synced).toBe(2)
  },
)

test('a deleted coupon is counted out also when the user has gone on to another tab', async () => {
  const phone = await startPhone({ as: couponHoarder })
  const frame = await phone.open('my_coupons_main')
  const first = phone.screen('my_coupons_sub').locator('.van-swipe-cell').first()
  await see(frame, '可用(3)')
  let release = () => {}
  const isFree = new Promise<void>((resolve) => (release = resolve))
  // The request itself is held, so the sample still has the coupon until the release, and the
  // count rightly stays at 3.
  await phone.host.route(/coupon-del/, (route) => isFree.then(() => route.continue()))
  await swipe(first)
  await first.getByText('删除').click()
  await answer(phone, '确定')
  await frame.getByText('已使用(').click()
  await eventually(() => phone.sent('my-coupon-used-1.html')).toHaveLength(1)
  await phone.screen('my_coupons_sub').getByText('暂无相关优惠券').waitFor()
  await see(frame, '可用(3)')
  // Loses the next answer for the used list, so the count has to come down to 2 without its help.
  phone.sample.lose('my-coupon-used-1.html')
  release()
  await see(frame, '可用(2)')
})

test('only what the user has chosen is deleted, and the counts follow', async () => {
  const phone = await startPhone({ as: couponHoarder })
  const frame = await phone.open('my_coupons_main')
  const list = phone.screen('my_coupons_sub')
  const rows = list.locator('.coupon-card')
  const all = frame.getByRole('checkbox')
  // Scrolls to the last row again and again, as each batch of rows that loads puts a new one at
  // the end.
  async function scrollTo(count: number) {
    await eventually(async () => {
      await rows.last().scrollIntoViewIfNeeded()
      return rows.count()
    }).toBeGreaterThanOrEqual(count)
  }

  await see(frame, '可用(3)')
  const first = list.locator('.van-swipe-cell').first()
  await swipe(first)
  // The first deletion is refused, after which the coupon must still be there for the second try.
  phone.sample.answer('coupon-del.html', { code: 2600 })
  await first.getByText('删除').click()
  await answer(phone, '确定')
  await phone.toast('优惠券不存在')
  phone.sample.answer('coupon-del.html')
  // Sooner, it would be a double tap's second one.
  await phone.host.waitForTimeout(500)
  await swipe(first)
  // Holds the answer until `deleted` is called, so the list can hear of the change first.
  const deleted = holdBack(phone, 'coupon-del.html')
  await first.getByText('删除').click()
  await answer(phone, '确定')
  await eventually(() => phone.sent('coupon-del.html')).toHaveLength(2)
  // The list hears of it before the answer.
  await fire(phone, 'my_coupons_sub', 'ServerChanged')
  await see(frame, '可用(2)')
  deleted()
  await phone.toast('删除优惠券成功')
  // The coupon was already counted out when the list heard of it; the answer must not take off
  // another one.
  await see(frame, '可用(2)')

  await tap(frame, '管理')
  await all.click()
  await see(frame, '批量删除(2)')
  await tap(frame, '失效(99+)')
  await scrollTo(20)
  // Changing the tab has dropped the two that were chosen, so there is nothing to delete and the
  // page says so.
  await tap(frame, '批量删除(0)')
  await phone.toast('未选择优惠券')
  expect(await all.isChecked()).toBe(false)

  await all.click()
  // Rows that load after everything was chosen have to be chosen as well, which the count of
  // unchecked boxes shows.
  await scrollTo(40)
  await list.locator('[data-scroller]').evaluate((scroller) => scroller.scrollTo(0, 0))
  await eventually(() => list.getByRole('checkbox', { checked: false }).count()).toBe(0)
  // Two quick taps have to count as one. The first row ends up unchosen, and with it the box for
  // all.
  await doubleTap(rows.first())
  await eventually(() => all.isChecked()).toBe(false)
  // Read from the page, because how many rows have loaded isn't fixed. With 40 loaded it would be
  // 39.
  const chosen = parseInt((await frame.getByText('批量删除').innerText()).split('(')[1]!)
  // One more than `chosen` had loaded, so this brings in further rows, which must stay out of the
  // deletion.
  await scrollTo(chosen + 2)
  await tap(frame, `批量删除(${chosen})`)
  await answer(phone, '确定')
  await see(frame, `失效(${120 - chosen})`)
  // The keys start at `ownpast1`, as the first row was taken out. With 39 chosen they run to
  // `ownpast39`, and 81 of the 120 remain.
  expect(phone.sent('coupon-del.html').at(-1)!.key).toEqual(
    Array.from({ length: chosen }, (_, index) => `ownpast${index + 1}`),
  )
  await see(frame, '批量删除(0)')

  await rows.first().click()
  const answerLate = holdBack(phone, 'coupon-del.html')
  await tap(frame, '批量删除(1)')
  await answer(phone, '确定')
  await see(frame, '批量删除(0)')
  // A new choice while the deletion is under way counts from 0 again, without the coupon being
  // deleted.
  await rows.nth(1).click()
  await see(frame, '批量删除(1)')
  await tap(frame, '可用(2)')
  await rows.first().click()
  answerLate()
  await see(frame, `失效(${119 - chosen})`)
  // The late answer lowers the count of the tab the user has left, and must not clear what he has
  // chosen on this one.
  await see(frame, '批量删除(1)')
})
