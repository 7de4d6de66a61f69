/*
 * Drives the app in a browser against a sample association and follows messages from there to the
 * screen. A test sends or plays messages on the sample's side; the receiver, which lives in the
 * home page, stores them, and the badge and the conversations show what is stored. As delivery
 * runs by itself, the tests poll for its effects, or wait with `received` until nothing waits at
 * the association. Reloads, a second tab, another account and failing writes then check that the
 * stored messages hold.
 */
import { expect, test } from 'vitest'
import { inboxOf, senders, sendMessages, sendPopup } from '../../../sample/follow/messages'
import { times } from '../../../sample/kit'
import { loseBroker } from '../../../sample/live/broker'
import { swipe } from '../associations/steps'
import { closed, logIn, pullDown } from '../news/steps'
import { eventually, startPhone, type TestPhone } from '../phone'
import { FANCIER, OTHER, received, startReceiver } from './steps'

const DETAIL = 'follow/vexa_follow_message_detail'
const followTab = (phone: TestPhone) => phone.screen('vexa_index').getByRole('button', { name: '关注' })
/**
 * Polls the texts of the badges inside the tab, so `[]` stands for no badge at all and `['99+']`
 * for a capped count.
 */
const badge = (phone: TestPhone) => eventually(() => followTab(phone).locator('.van-badge').allTextContents())
const rows = (phone: TestPhone) => phone.screen('follow/vexa_follow_message').locator('.van-swipe-cell')

test('messages raise the badge, are read and deleted, outlast a restart and stay with their account', async () => {
  const phone = await startPhone({ start: '', isOwn: true })
  const { sample, host } = phone
  await followTab(phone).click()
  const loaded = () =>
    host.evaluate(() =>
      performance
        .getEntriesByType('resource')
        .map(({ name }) => name)
        .join(),
    )
  await phone.screen('account_login_sub').getByText('密码登录').waitFor()
  // The host loads its WebAssembly after the login, not with the start page; the list read here is
  // that of the host document alone.
  expect(await loaded()).not.toContain('.wasm')
  await logIn(phone, FANCIER)
  await badge(phone).toEqual(['99+'])
  expect(await loaded()).toContain('.wasm')

  const races = rows(phone).filter({ hasText: senders.races.name })
  await races.getByText('99+').click()
  await phone.screen(DETAIL).getByText('第120站开笼播报').waitFor()
  // Opening the conversation marks its messages as read, so what is left are the 6 of the other
  // senders. The batch then makes it 8, without a new badge for the races.
  await badge(phone).toEqual(['6'])
  await phone.back()
  await closed(phone, DETAIL)
  sample.play('message batch', FANCIER)
  await badge(phone).toEqual(['8'])
  await rows(phone).first().getByText('集鸽完成').waitFor()
  expect(await races.locator('.van-badge').count()).toBe(0)

  // The pop-up that comes with the batch leads to its conversation.
  await host.locator('.notice').getByText('您有两条新消息').click()
  await phone.screen(DETAIL).getByRole('heading', { name: senders.loft.name }).waitFor()
  await badge(phone).toEqual(['3'])
  await phone.screen(DETAIL).getByRole('button', { name: '进入公棚' }).last().click()
  await phone.screen('vexa_gpfollow_sub').getByText('粉丝').waitFor()

  // The reload drops what was in memory, so the 3 has to come back from the store. Deleting the
  // mall's conversation then takes its one unread message along: 3 becomes 2.
  await host.reload()
  await badge(phone).toEqual(['3'])
  await followTab(phone).click()
  const mall = rows(phone).filter({ hasText: senders.mall.name })
  await swipe(mall)
  await mall.getByText('删除').click()
  await badge(phone).toEqual(['2'])
  await eventually(() => rows(phone).count()).toBe(3)

  // This answer ends the session: the badge empties, and the next login on the same phone is
  // another account, which must see none of these conversations.
  sample.answer('follow-follow-company.html', { code: 302 })
  await phone.screen('follow/vexa_follow_main').getByRole('tab', { name: '关注' }).click()
  await badge(phone).toEqual([])
  await phone.screen('login_ended').getByText('去登录').click()
  await logIn(phone, OTHER)
  await phone.screen('follow/vexa_follow_message').getByText('暂无相关消息').waitFor()
  expect(await rows(phone).count()).toBe(0)
})

test('older messages come above the place that the user is at, and none comes twice', async () => {
  const phone = await startPhone({ as: OTHER })
  const user = phone.sample.findUser(OTHER)!
  const bodies = times(23, (index) => ({ title: `第${index + 1}条`, content: '<p>一</p><p>二</p>' }))
  sendMessages(phone.sample, user, senders.office, ...bodies)
  await startReceiver(phone, OTHER)
  const page = await phone.open(DETAIL, { BodyType: '1_1', Title: '协会通知' })
  const cells = page.locator('.message-cell')
  const scroller = page.locator('main')
  // The distance from the lower edge of the view to the end of the content. With a height of 2000,
  // a view of 600 and a scroll position of 1400 it is 0: the user is at the newest message.
  const fromEnd = () =>
    scroller.evaluate((main) => Math.round(main.scrollHeight - main.scrollTop - main.clientHeight))
  await cells.last().getByText('二', { exact: true }).waitFor()
  await eventually(fromEnd).toBeLessThan(3)

  // A message that arrives while the page is open moves the older ones one place further from the
  // newest. Pages counted by place alone would then bring one message twice, which the comparison
  // of the titles would show.
  sendMessages(phone.sample, user, senders.office, { title: '新来的' })
  await received(phone, OTHER)
  for (const count of [20, 23]) {
    // At the top the scroll position is 0, so this is the user's distance from the end while
    // pulling. Older cells that come above must leave it as it is, give or take rounding.
    const place = await scroller.evaluate((main) => main.scrollHeight - main.clientHeight)
    await pullDown(page)
    await eventually(() => cells.count()).toBe(count)
    await cells.first().getByText('二', { exact: true }).waitFor()
    await eventually(async () => Math.abs((await fromEnd()) - place)).toBeLessThan(3)
    // Vant's pull-to-refresh takes no new pull while it is loading, so the next round has to wait
    // for this.
    await page.locator('.van-pull-refresh__loading').waitFor({ state: 'detached' })
  }
  const titles = await cells.locator('h2').allTextContents()
  expect(titles.map((title) => title.trim().split(':')[0])).toEqual(bodies.map(({ title }) => title))
})

test("two tabs of a browser keep each other's messages", async () => {
  const phone = await startPhone({ isOwn: true })
  // A page of the same context shares its storage with the first one.
  const tab = await phone.host.context().newPage()
  await tab.goto(phone.host.url())
  await tab.waitForFunction(() => window.phone?.windows.list[0]?.ready)
  const ask = (page: typeof tab, sql: string) =>
    page.evaluate(async (sql) => {
      const { plugin } = window.phone.windows.list[0]!.frame.runtime!
      const option = { dbName: 'shared.db', sql }
      return sql.startsWith('SELECT') ? plugin.selectSQL(option) : plugin.execSQL(option)
    }, sql)
  await ask(phone.host, 'CREATE TABLE notes (id)')
  await ask(tab, 'INSERT INTO notes VALUES (1)')
  // The row with 1 is there before these four overlap, so any order of them ends with 2, 3 and 4.
  // A tab that wrote back a stale copy of its own would lose a row of the other.
  await Promise.all([
    ask(phone.host, 'INSERT INTO notes VALUES (2)'),
    ask(tab, 'INSERT INTO notes VALUES (3)'),
    ask(phone.host, 'INSERT INTO notes VALUES (4)'),
    ask(tab, 'DELETE FROM notes WHERE id = 1'),
  ])
  expect(await ask(phone.host, 'SELECT id FROM notes ORDER BY id')).toEqual({
    code: 0,
    selectDataList: [{ id: 2 }, { id: 3 }, { id: 4 }],
  })
})

test('a conversation that can not be deleted stays; what is not stored comes again with the next connection', async () => {
  const phone = await startPhone({ as: FANCIER, isOwn: true })
  const { sample, host } = phone
  const user = sample.findUser(FANCIER)!
  await startReceiver(phone)
  sendPopup(sample, { title: '提醒', desc: '查看消息', jump_info: { type: 145 } })
  await host.locator('.notice').getByText('查看消息').click()
  await eventually(() => rows(phone).count()).toBe(4)
  sample.play('message batch', FANCIER)
  await rows(phone).first().getByText('集鸽完成').waitFor()

  // As a full store does: the request succeeds, and its transaction doesn't.
  await host.evaluate(() => {
    const { put } = IDBObjectStore.prototype
    IDBObjectStore.prototype.put = function (...given) {
      const request = put.apply(this, given)
      if (this.name === 'files' && !sessionStorage.hasRoom) {
        request.addEventListener('success', () => this.transaction.abort())
        // Session storage holds text, so the count is turned into a number for the sum and
        // compared as `'4'` later.
        sessionStorage.refused = Number(sessionStorage.refused ?? 0) + 1
      }
      return request
    }
  })
  await swipe(rows(phone).first())
  await rows(phone).first().getByText('删除').click()
  await phone.toast('删除失败')
  expect(await rows(phone).count()).toBe(4)

  // The failed deletion has made two puts and this message makes two more, which gives the 4. The
  // association keeps the message waiting, as the phone couldn't store it.
  sendMessages(sample, user, senders.mall, { title: '已发货' })
  // Each write puts the file and its stamp.
  await eventually(() => host.evaluate(() => sessionStorage.refused)).toBe('4')
  await host.evaluate(() => (sessionStorage.hasRoom = true))
  expect(inboxOf(user).waiting.size).toBe(1)
  loseBroker(sample, 0)
  await received(phone)
  expect(phone.sent('message-receive.html')).toHaveLength(3)
})
