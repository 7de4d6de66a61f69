/*
 * Tests the lists of followed units and lots, and the search for units. The tests read and change
 * the follows in the sample directly, to compare them with the page or to act as another phone.
 * Between the steps answers are replaced, held back or cut off, and a test restores the network
 * before it goes on.
 */
import { expect, test } from 'vitest'
import { followsOf } from '../../../sample/associations/units'
import { followsOf as auctionFollowsOf } from '../../../sample/auction/house'
import { lotKey, named } from '../../../sample/auction/sessions'
import { registerOf } from '../../../sample/lofts/register'
import { closed, fire } from '../news/steps'
import { eventually, startPhone } from '../phone'
import { holdBack } from '../steps'
import { longPress } from '../widgets/long_press'
import { OTHER as as } from './steps'

const LISTS = 'follow-follow-company.html'

test('a visited loft is recommended, followed, opened, and unfollowed by a long press', async () => {
  // Three lofts were visited, but the request expected below asks about the first two.
  const visited = registerOf.gp.slice(20, 23)
  const loft = visited[0]!
  const LoftHistory = JSON.stringify(visited.map(({ number }) => ({ LoftNumber: number })))
  const phone = await startPhone({ as, storage: { LoftHistory } })
  const follows = followsOf(phone.sample.findUser(as)!).gp
  const tabs = (await phone.open('follow/vexa_follow_main')).getByRole('tab')
  await tabs.last().waitFor()
  // The tap back to the messages comes too soon.
  await tabs.evaluateAll((all: HTMLElement[]) => all.reverse().forEach((tab) => tab.click()))
  const page = phone.screen('follow/vexa_follow_company')
  // The same loft stands in one of two places: among the recommended units, or in a pressable row
  // once it is followed.
  const recommended = page.locator('.recommended', { hasText: loft.name })
  const followed = page.locator('.pressable', { hasText: loft.name })

  await recommended.getByText('关注').click()
  await phone.toast(`您关注了${loft.name}`)
  expect(phone.sent(LISTS)[0]).toEqual({ shack: [loft.number, visited[1]!.number] })
  await followed.click()
  await phone.screen('vexa_gpfollow_sub').getByRole('button', { name: '取消关注' }).click()
  // The loft's page still lies over the list, so the row has to exist but need not be visible.
  await recommended.waitFor({ state: 'attached' })
  await phone.back()
  await closed(phone, 'vexa_gpfollow_main')
  // Sooner, the same again is a double tap.
  await phone.host.waitForTimeout(500)

  for (const by of ['finger', 'mouse'] as const) {
    await recommended.getByText('关注').click()
    await longPress(phone, followed, by)
    // The long press only brings up the button; the loft stays followed until that is tapped.
    expect([...follows]).toEqual([loft.number])
    await followed.getByText('取消关注').click()
    await recommended.waitFor()
    expect([follows.size, await followed.count()]).toEqual([0, 0])
  }
  await phone.toast('取消关注成功')

  // Another phone was faster.
  follows.add(loft.number)
  // Code 801 answers a follow that already exists, and 802 below the end of one that is already
  // gone. Both leave things as the user wanted, so the row moves as after a success.
  phone.sample.answer(/^follow-gp/, { code: 801 })
  await recommended.getByText('关注').click()
  await longPress(phone, followed, 'mouse')
  follows.clear()
  phone.sample.answer(/^follow-gp/, { code: 802 })
  await followed.getByText('取消关注').click()
  await recommended.waitFor()
})

test('a refusal leaves the units and their mask; without a network they give way to a retry', async () => {
  const phone = await startPhone({ as })
  const page = await phone.open('follow/vexa_follow_company')
  const own = page.locator('.pressable')
  const refresh = () => fire(phone, 'follow/vexa_follow_company', 'RefreshFollowInfo')
  // This refusal concerns the unit itself, so the row and its open mask stay for another try.
  phone.sample.answer(/^follow-association/, { code: 804 })
  await longPress(phone, own, 'finger')
  await own.getByText('取消关注').tap()
  await phone.toast('您已经参加比赛')
  expect(await page.locator('.press-mask').count()).toBe(1)

  phone.sample.answer(LISTS, { code: 108 })
  await refresh()
  await phone.toast('操作失败')
  // A refused refresh keeps the units it had but closes the mask.
  expect([await own.count(), await page.locator('.press-mask').count()]).toEqual([1, 0])

  await phone.offline()
  await refresh()
  await page.getByText('无法连接到网络').waitFor()
  // Without a network the old units are not kept, unlike after a refusal.
  expect(await page.locator('.unit-row').count()).toBe(0)
  await phone.offline(false)
  phone.sample.answer(LISTS, { code: 0, data: {} })
  // Held back so that the time between the retry and the answer can be seen.
  const answer = holdBack(phone, LISTS)
  await page.getByRole('button', { name: '重试' }).click()
  // Until the answer nothing says that the user follows no unit.
  await page.locator('.van-skeleton').first().waitFor()
  answer()
  await page.getByText('您还未关注任何单位').click()
  await eventually(phone.pages).toContain('vexa_search_global_main')
  expect(await page.getByText('您可能感兴趣的单位').count()).toBe(0)
})

test('the last followed lot leaves a link to the sessions', async () => {
  const phone = await startPhone({ as })
  // The key joins the kind and the lot. It is the only followed lot, so unfollowing it empties the
  // list.
  auctionFollowsOf(phone.sample.findUser(as)!).add(`auction ${lotKey(named.parent, 0)}`)
  const page = await phone.open('follow/vexa_follow_goods')
  await longPress(phone, page.locator('.pressable'), 'mouse')
  await page.getByText('取消关注').click()
  await page.getByText('您还未关注任何拍卖商品').click()
  await eventually(phone.pages).toContain('mall/sc_auction_topic_list_main')
})

test('the search for units sends its keyword whole, and shows only the hits of the last', async () => {
  const phone = await startPhone()
  const field = (await phone.open('follow/vexa_follow_search_main')).getByRole('searchbox')
  const hits = phone.screen('follow/vexa_follow_search_sub').locator('.unit-row')
  const search = (keyword: string) => field.fill(keyword).then(() => field.press('Enter'))
  await search('北京')
  await hits.first().getByText('北京市信鸽协会').waitFor()
  // These characters have a meaning in a query or a form body, and would cut or change the keyword
  // if sent without encoding.
  await search('a&b+c')
  await phone.screen('wox_common_empty_view').getByText('没有相关信息').waitFor()
  expect(phone.sent('club-1.html').at(-1)).toEqual({ keyword: 'a&b+c' })
  await search(registerOf.club[0]!.name)
  // A click needs exactly one match, so it would fail if hits of an earlier search were still
  // there.
  await hits.click()
  await eventually(phone.pages).toContain('vexa_clubfollow_main')
})
