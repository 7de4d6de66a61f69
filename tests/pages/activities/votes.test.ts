/*
 * Casts votes from the grid, the search results and the detail page, and checks that the other
 * open pages show them as well. Most tests open a page, wait until its list stands, vote and then
 * read the label, which turns from 投票 to 已投票 or 已投. The sample behind the phone supplies the
 * awkward moments: lost answers, answers held back and a clock that can be moved. Requests are
 * counted where a page must not send one too early.
 */
import { expect, test } from 'vitest'
import { DAY } from '../../../sample/kit'
import { fire } from '../news/steps'
import { eventually, startPhone } from '../phone'
import { holdBack } from '../steps'
import { fancier, see, tap } from '../wallet/paying'

test('votes from the grid, the search and the detail all count, in the item that was chosen last', async () => {
  const phone = await startPhone({ as: fancier })
  const home = await phone.open('tabbar_home_vote', { unique_key: 'best' })
  await tap(home, '展开全文')
  await tap(home, '收起全文')
  // Unfolding and folding the text lie within the item, yet must not count as a tap that opens it.
  expect(await phone.pages()).not.toContain('vote_main_index')
  await tap(home, '年度人气赛鸽')

  const grid = phone.screen('vote_main')
  const first = grid.locator('.vote-cell').first()
  await first.locator('.rank').waitFor()
  await tap(grid, '按编号')
  // The exact match keeps 编号:10 and the like from passing for number 1. Only once the new order
  // has arrived does the missing rank below mean anything.
  await first.getByText('编号:1', { exact: true }).waitFor()
  expect(await grid.locator('.rank').count()).toBe(0)
  // parseInt stops at the first character that is no digit, so a text such as 12票 gives 12, and
  // the cell must show 13票 after the vote.
  const votes = parseInt(await first.locator('.price').innerText())
  // Without the exact match, 投票 would also be found inside 已投票.
  await first.getByText('投票', { exact: true }).click()
  await first.getByText('已投票').waitFor()
  await first.getByText(`${votes + 1}票`).waitFor()

  // The event is sent straight to the slide, which skips the checks that a real click makes for
  // visibility and position.
  await grid.locator('.slide', { hasText: '最受信赖公棚' }).dispatchEvent('click')
  await first.getByText('北京云栖赛鸽公棚').waitFor()
  await tap(phone.screen('vote_main_index'), '输入编号和名称')
  const field = phone.screen('vote_main_search').getByRole('searchbox')
  await field.fill('北京')
  await field.press('Enter')
  const results = phone.screen('vote-search')
  await see(results, '等待投票')
  expect(await results.locator('section').count()).toBe(2)
  await tap(results, '投票')
  await see(results, '已投票')

  await field.fill('渤海')
  await field.press('Enter')
  await tap(results, '天津渤海晨曦公棚')
  await tap(phone.screen('vote_detail'), '投票')
  await see(phone.screen('vote_detail'), '已投')
  await phone.back()
  await see(results, '已投票')
  await tap(phone.screen('vote_main_search'), '取消')
  // One of the two votes was cast in the search results, the other in the detail. The first vote
  // of this test belongs to another item and must not appear, as the grid still has to show the
  // item chosen last.
  await eventually(() => grid.getByText('已投票').count()).toBe(2)
  await first.getByText('北京云栖赛鸽公棚').waitFor()

  await phone.back()
  await eventually(() => home.getByText('已投', { exact: true }).count()).toBe(2)
})

test('opened by its key alone an item takes votes, pages on, and stays under a detail without one', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('vote_main_index', { voteId: 'bird' })
  const grid = phone.screen('vote_main')
  const cells = grid.locator('.vote-cell')
  const vote = () => cells.first().getByText('投票', { exact: true }).click()
  // The answer to the vote gets lost, so the page reports a network error. The cell must show 已投票
  // all the same.
  phone.sample.lose(/candidate-voted/)
  await vote()
  await phone.toast('网络连接异常')
  await see(grid, '已投票')
  await eventually(async () => {
    await cells.last().scrollIntoViewIfNeeded()
    return cells.count()
  }).toBe(46)

  // The detail is given a candidate's key but no item. The grid beneath must keep its own item and
  // still show the vote when the detail closes.
  await see(await phone.open('vote_detail', { unique_key: 'loft1' }), '简介:')
  await phone.back()
  await see(grid, '已投票')
  expect(phone.sent('candidate-bird-1.html')).toHaveLength(3)
})

test('a vote shows also when an older answer has come while it was under way', async () => {
  const phone = await startPhone({ as: fancier })
  const page = await phone.open('vote_detail', { unique_key: 'loft1' })
  await see(page, '投票')
  const detail = 'candidate-detail-loft1.html'
  // The order of this array is the order of release: first the detail as it was before the vote,
  // then the answer to the vote.
  const answers = [holdBack(phone, detail), holdBack(phone, 'candidate-voted-loft1.html')]
  await fire(phone, 'vote_detail', 'ServerChanged')
  // The second request for the detail must be out before the tap, otherwise its answer would not
  // be older than the vote.
  await eventually(() => phone.sent(detail)).toHaveLength(2)
  await tap(page, '投票')
  for (const answer of answers) {
    // The wait is set up before the answer is released, or a quick response could pass unnoticed.
    const arrives = phone.host.waitForResponse(/candidate-/)
    answer()
    await arrives
  }
  await see(page, '已投')
})

test('who votes far down the grid stays there', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('vote_main_index', { voteId: 'bird' })
  const grid = phone.screen('vote_main')
  const cells = grid.locator('.vote-cell')
  await tap(grid, '按编号')
  await cells.first().getByText('编号:1', { exact: true }).waitFor()
  await cells.last().scrollIntoViewIfNeeded()
  // Index 30 is the 31st cell, so the scroll to the end comes first to have further cells loaded.
  const candidate = cells.nth(30)
  await candidate.scrollIntoViewIfNeeded()
  // The box is measured against the viewport, so a jump of the scroll position changes y even if
  // the cell keeps its place in the list. Rounding ignores fractions of a pixel.
  const place = async () => Math.round((await candidate.boundingBox())!.y)
  const before = await place()
  await candidate.getByText('投票', { exact: true }).click()
  await candidate.getByText('已投票').waitFor()
  expect(await place()).toBe(before)
})

test('a vote waits until its item opens, which others may have seen before', async () => {
  const phone = await startPhone({ as: fancier })
  await phone.open('vote_main_index', { voteId: 'club' })
  const grid = phone.screen('vote_main')
  const first = grid.locator('.vote-cell').first()
  // force skips Playwright's checks on whether the element can be clicked, so the tap is made even
  // on a label that only says to wait.
  const vote = () => first.getByText('等待投票').click({ force: true })
  await vote()
  await phone.toast('投票还未开始')
  expect(phone.sent('candidate-voted-club1.html')).toHaveLength(0)
  phone.sample.clock.advance(11 * DAY)
  // The page was not reopened, so its label still says 等待投票, yet the same tap must now vote.
  await vote()
  await see(grid, '已投票')
  // The selector takes the siblings after the first cell: they too must have changed to 投票, not
  // just the cell that was tapped.
  await first.locator('~ *').getByText('投票', { exact: true }).first().waitFor()
  expect(phone.sent('candidate-voted-club1.html')).toHaveLength(1)
})
