/*
 * Drives the viewers' live room in a browser and checks that it follows what happens on the sample
 * side. Tests change a live, its stream, the broker or an answer in the sample, then wait for the
 * page to catch up. The browser's clock and the sample's clock are moved separately: the first
 * sets off the page's timers, the second decides which results exist. Answers whose order matters
 * are held back and let go by hand.
 */
import { expect, test } from 'vitest'
import { SAMPLE_PASSWORD } from '../../../sample/account/users'
import { listenersOf, loseBroker } from '../../../sample/live/broker'
import { chatRoomOf, say, withdraw } from '../../../sample/live/chat_rooms'
import { liveOf, LIVES } from '../../../sample/live/lives'
import { SELLER_LIVES } from '../../../sample/live/seller_lives'
import { planOf } from '../../../sample/races/plans'
import { resultsOf } from '../../../sample/races/results'
import { people } from '../../../sample/world'
import { eventually, startPhone, type TestPhone } from '../phone'
import { changeLogin, holdBack, isInSight, setHidden } from '../steps'
import { ROOM as SELLERS_ROOM } from './seller/viewer'
import { framesAdvance, isPaused, refuseSound, videoOf } from './video'

const ROOM = 'vexa_normal_live_play_main'

/**
 * These are only ways to find the screens, so they can be taken early and remain usable when the
 * room is closed and another one opened, as the replay test does.
 */
const partsOf = (phone: TestPhone) => ({
  frame: phone.screen(ROOM),
  view: phone.screen('vexa_normal_live_play_video'),
  chat: phone.screen('vexa_normal_live_play_chat'),
})

/**
 * Empties the room's stored talk before the page opens, so that counts of lines rest on what the
 * test itself says. The listeners come as a function because the number has to be read afresh at
 * each poll.
 */
async function enterRoom(phone: TestPhone, unique_key: string) {
  const room = Object.assign(chatRoomOf(phone.sample, unique_key), { talk: [] })
  await phone.open(ROOM, { unique_key })
  return { ...partsOf(phone), room, listeners: () => listenersOf(phone.sample, room.liveTopic) }
}

test('a guest finds a live, watches, logs in through the mask and writes; another viewer reads it', async () => {
  const phone = await startPhone({ start: 'vexa_home' })
  const { sample } = phone
  await phone.screen('vexa_home').getByText('视频直播', { exact: true }).click()
  await phone.screen('live_manage/vexa_live_video_paixu_main').getByText('请输入要查找的内容').click()
  const field = phone.screen('live_manage/vexa_live_video_paixu_search').getByRole('searchbox')
  await field.fill('归巢直播')
  await field.press('Enter')
  await phone.screen('live_manage/vexa_live_video_paixu_search_sub').getByText('直播中').click()
  const { view, chat } = partsOf(phone)
  await framesAdvance(videoOf(view))

  // The second viewer has a phone of their own, at the same association.
  const context = await phone.host
    .context()
    .browser()!
    .newContext({ viewport: { width: 375, height: 812 } })
  const other = await context.newPage()
  // Same origin as the first phone, so both viewers reach the same sample. The room can be opened
  // by script only once the first window is ready.
  await other.goto(`${new URL(phone.host.url()).origin}/#wox_common_error`)
  await other.waitForFunction(() => window.phone?.windows.list[0]?.ready)
  await other.evaluate(
    ([page, unique_key]) => window.phone.windows.create(page!, page!, {}, { unique_key }).show(),
    [ROOM, LIVES.onAir],
  )
  const room = chatRoomOf(sample, LIVES.onAir)
  // One listener for each viewer. Both must be subscribed before the line is written, or the other
  // viewer could miss it.
  await eventually(() => listenersOf(sample, room.liveTopic)).toBe(2)

  await chat.getByLabel('登录后参与聊天').click()
  const login = phone.screen('account_login_sub')
  await login.getByText('密码登录').click()
  await login.locator('.van-checkbox__icon').click()
  await login.getByPlaceholder('手机号').fill(people[0]!.account)
  await login.getByPlaceholder('密码').fill(SAMPLE_PASSWORD)
  await login.getByPlaceholder('密码').press('Enter')
  await chat.getByLabel('登录后参与聊天').waitFor({ state: 'detached' })
  await framesAdvance(videoOf(view))

  // The markup characters must come out as plain text: the waits below look for the literal line
  // over the picture, in the writer's chat and in the other viewer's.
  const line = '<b>好鸽</b> & 好运'
  await chat.getByPlaceholder('我来说两句').fill(line)
  await chat.getByPlaceholder('我来说两句').press('Enter')
  await view.locator('.video-comments').getByText(line).waitFor()
  await chat.locator('.own', { hasText: line }).waitFor()
  await eventually(() => chat.getByPlaceholder('我来说两句').inputValue()).toBe('')
  await other
    .frameLocator('iframe[name="vexa_normal_live_play_chat"]')
    .locator('.plain', { hasText: line })
    .waitFor()
  await context.close()

  // The second viewer's listener went with the closed context, so leaving the room takes the last
  // one and the count falls from 2 to 0.
  await view.getByLabel('返回').click()
  await eventually(() => listenersOf(sample, room.liveTopic)).toBe(0)
})

test('both tabs share one connection, which comes back after the broker was lost', async () => {
  const phone = await startPhone({ as: people[0] })
  const { sample } = phone
  liveOf(sample, LIVES.announced).race = 'ss2601'
  const { frame, chat, room, listeners } = await enterRoom(phone, LIVES.announced)
  await frame.getByRole('tab', { name: '直播' }).click()
  const textLive = phone.screen('vexa_normal_live_play_system')
  await eventually(listeners).toBe(1)

  // Of 53 lines the one at index 51 is withdrawn. The text live keeps the rest, 53 - 1 = 52. The
  // chat shows 49, which is a limit of 50 less the withdrawn line, so no older line moves up to
  // fill the place.
  const keys = Array.from({ length: 53 }, (_, index) => say(sample, room, `第${index}条`))
  withdraw(sample, room, keys[51]!)
  await eventually(() => textLive.locator('.system').count()).toBe(52)
  await eventually(() => chat.locator('.system').count()).toBe(49)

  await frame.getByRole('tab', { name: '聊天' }).click()
  const field = chat.getByPlaceholder('我来说两句')
  await field.fill('还在吗')
  // Long enough that the connection cannot return before the refused sending; the call with 0
  // further down ends the loss.
  loseBroker(sample, 3600)
  await eventually(listeners).toBe(0)
  await chat.getByText('发送').click()
  await phone.toast('网络连接异常，请检查网络。')
  loseBroker(sample, 0)
  await eventually(listeners).toBe(1)
  // Half a second after the refusal, it is no double tap.
  await phone.host.locator('.van-toast').waitFor({ state: 'hidden' })
  // The field is not filled again, so this tap can only send the text that the refused attempt
  // left in place.
  await chat.getByText('发送').click()
  await chat.locator('.own', { hasText: '还在吗' }).waitFor()
  // The other tab draws nothing until it shows again.
  expect(await textLive.getByText('还在吗').count()).toBe(0)
  await frame.getByRole('tab', { name: '直播' }).click()
  await textLive.getByText('还在吗').waitFor()
  await frame.getByRole('tab', { name: '聊天' }).click()
  const log = chat.getByRole('log')
  // Pixels of the log below its visible part. Less than 2 counts as the end, because scrollTop can
  // be fractional while the two heights are rounded.
  const hiddenBelow = () => log.evaluate((log) => log.scrollHeight - log.clientHeight - log.scrollTop)
  await eventually(hiddenBelow).toBeLessThan(2)
  // What a small phone's browser and the keyboard leave.
  const height = await log.evaluate((log) => log.clientHeight)
  await phone.host.setViewportSize({ width: 375, height: 280 })
  // The log is what has to give way in the low window: it loses more than 300 pixels, while the
  // field stays in sight and the log stays at its newest line.
  await eventually(() => log.evaluate((log) => log.clientHeight)).toBeLessThan(height - 300)
  await eventually(() => isInSight(field)).toBe(true)
  await eventually(hiddenBelow).toBeLessThan(2)
  await phone.host.setViewportSize({ width: 375, height: 812 })
})

test.each([
  [ROOM, LIVES.onAir, 'vexa_normal_live_play_chat'],
  [SELLERS_ROOM, SELLER_LIVES.onAir, 'seller_live/seller_video_live_info'],
] as const)(
  'in %s a line takes its last word along, and the next one is its own',
  async (page, key, chatPage) => {
    // Both kinds of room go through the same steps; they differ in the page that is opened and in
    // the page that holds the input.
    const phone = await startPhone({ as: people[0] })
    const room = Object.assign(chatRoomOf(phone.sample, key), { talk: [] })
    await phone.open(page, { unique_key: key })
    await eventually(() => listenersOf(phone.sample, room.chatTopic)).toBe(1)
    const chat = phone.screen(chatPage)
    const field = chat.getByLabel('聊天内容')
    const send = chat.getByRole('button', { name: '发送' })

    // The keyboard still offers words for what has been typed.
    const keyboard = await phone.host.context().newCDPSession(phone.host)
    await field.click()
    // Leaves ok as a word still being composed, which fill could not do. Sending has to take the
    // unfinished word along and still leave the field empty.
    await keyboard.send('Input.imeSetComposition', { text: 'ok', selectionStart: 2, selectionEnd: 2 })
    // Keeps back the first line's request so that the second line, sent later, shows first. The
    // patterns below end in $ and begin at the colon, so a merged okay-and-加油 line would match
    // neither.
    const arrive = holdBack(phone, /^chatroom-publish/)
    await send.click()
    await eventually(() => field.inputValue()).toBe('')
    await field.fill('加油')
    await send.click()
    await chat.locator('p', { hasText: /：加油$/ }).waitFor()
    arrive()
    await chat.locator('p', { hasText: /：ok$/ }).waitFor()

    // From here on, publishing is answered with a refusal, and what was refused has to find its
    // way back into the field.
    phone.sample.answer(/^chatroom-publish/, { code: 3504 })
    const refusals = []
    // Both lines are sent before either is refused. Each has a hold of its own, so the refusals
    // can be let in one at a time and in the order of sending.
    for (const line of ['好鸽', '快']) {
      refusals.push(holdBack(phone, /^chatroom-publish/))
      await field.fill(line)
      await send.click()
    }
    await field.fill('归巢')
    // The refusals arrive in the middle of a word: le is still being composed when the refused
    // lines are put back, and the composition must survive that.
    await keyboard.send('Input.imeSetComposition', { text: 'le', selectionStart: 2, selectionEnd: 2 })
    for (const refuse of refusals) {
      refuse()
      await phone.host.locator('.van-toast').waitFor()
      await phone.host.waitForTimeout(100)
    }
    await keyboard.send('Input.insertText', { text: '了' })
    // 好鸽 and 快 come back in the order in which they were sent, each followed by a space; then
    // stands what was typed since, 归巢, with le replaced by the inserted 了.
    await eventually(() => field.inputValue()).toBe('好鸽 快 归巢了')
    // Unsent words belong to the user who typed them, so a change of login empties the field.
    await changeLogin(phone, people[1]!.account)
    await eventually(() => field.inputValue()).toBe('')
  },
)

test('at a computer, whoever has sent a line types the next one at once', async () => {
  const phone = await startPhone({ as: people[0], isDesktop: true })
  const { chat, room } = await enterRoom(phone, LIVES.onAir)
  await eventually(() => listenersOf(phone.sample, room.chatTopic)).toBe(1)
  // The one click into the field. After it the text goes to whatever has the focus, so a second
  // and third line arrive only if the focus is in the field again, after the Enter key as well as
  // after a click on the button.
  await chat.getByLabel('聊天内容').click()
  const enter = () => phone.host.keyboard.press('Enter')
  const click = () => chat.getByRole('button', { name: '发送' }).click()
  for (const [line, send] of Object.entries({ one: enter, two: click, three: enter })) {
    await phone.host.keyboard.type(line)
    await send()
    await chat.locator('.own', { hasText: line }).waitFor()
  }
})

test('the picture follows the permission, a stalled stream and a ban', async () => {
  const phone = await startPhone({ isOwn: true })
  const { sample, host } = phone
  // Installed before the room opens, so that the timers the page starts there already run on this
  // clock.
  await host.clock.install()
  const { view } = await enterRoom(phone, LIVES.onAir)
  const live = liveOf(sample, LIVES.onAir)
  const icon = view.getByLabel('暂无直播')
  /** Moves the phone's clock on, from one status request to the next. */
  const until = (isReached: () => Promise<boolean>) =>
    eventually(async () => (await isReached()) || (await host.clock.fastForward(2000), false)).toBe(true)
  const plays = () => framesAdvance(videoOf(view))

  await plays()
  // The page learns of this only through its next status request. The helper above brings that on:
  // after each look without success it moves the clock by 2000 ms and looks again.
  live.isLocked = true
  await until(() => icon.isVisible())
  live.isLocked = false
  await until(() => icon.isHidden())
  await plays()

  sample.play('live stalled')
  // Below 3 the video has nothing to play beyond the present frame. Waiting for it makes sure that
  // the stall has reached the player before the clock is moved on.
  await eventually(() => videoOf(view).evaluate((video: HTMLVideoElement) => video.readyState)).toBeLessThan(
    3,
  )
  await until(() => icon.isVisible())
  await phone.toast('直播超时')
  sample.play('live on air')
  // After the timeout the icon doubles as the way to try again, and the stream is already back
  // when it is tapped.
  await icon.click()
  await plays()

  live.status = 4
  await until(() => view.getByText('(直播中)').isHidden())
  // With the live taken off, the same tap must bring back neither a video nor the control for
  // comments over the picture.
  await icon.click()
  expect(await videoOf(view).count()).toBe(0)
  expect(await view.getByLabel('弹幕').count()).toBe(0)
})

test('the results of a championship recover from a failure, are searched, and grow', async () => {
  const phone = await startPhone()
  const { sample } = phone
  // The pattern also fits the requests for the strip and for the rows. Calling answer without a
  // result restores the normal answer, so afterwards the strip alone can be made to fail while the
  // rows arrive.
  sample.answer(/^live-matches-zhibo/, { code: 108 })
  const { listeners } = await enterRoom(phone, LIVES.championship)
  const results = phone.screen('vexa_word_achievement_main')
  await results.getByText('重试', { exact: true }).waitFor()
  sample.answer(/^live-matches-zhibo/)
  sample.answer(/^live-matches-zhibo-top/, { code: 108 })
  await results.getByText('显示全部').click()
  await results.locator('.row').first().waitFor()
  await results.locator('.strip-failure').waitFor()
  sample.answer(/^live-matches-zhibo-top/)
  await results.locator('.strip-failure').click()
  await results.locator('.strip img').first().waitFor()

  async function search(words: string) {
    await results.getByRole('searchbox').fill(words)
    await results.getByRole('button', { name: '搜索' }).click()
  }
  await phone.host.setViewportSize({ width: 375, height: 553 })
  // Sent unescaped, these words would turn into a second parameter, page=9. The request has to
  // carry them whole and ask for page 1. The low window checks that the notice of an empty result
  // is in view there too.
  await search('a&page=9')
  await eventually(() => isInSight(results.getByText('暂无信息'))).toBe(true)
  await phone.host.setViewportSize({ width: 375, height: 812 })
  expect(phone.sent('live-matches-zhibo-data-sjb2026.html').at(-1)).toEqual({
    keywords: 'a&page=9',
    page: '1',
  })
  await search('Morita')
  await results.locator('.row').first().waitFor()
  const before = await results.locator('.row').count()
  // More results exist 600 seconds later, so the same words must bring more rows; a kept answer
  // would show the old number.
  sample.clock.advance(600)
  await search('Morita')
  await eventually(() => results.locator('.row').count()).toBeGreaterThan(before)
  // The failed strip and its repetition make two requests, so the searches did not ask for it
  // again. The 0 says that this room holds no chat connection.
  expect([phone.sent('live-matches-zhibo-top-sjb2026.html').length, listeners()]).toEqual([2, 0])
})

test('however far a reader of the results has come, only what he sees is asked for again', async () => {
  const phone = await startPhone({ isOwn: true, prepare: (host) => host.clock.install() })
  const { sample, host } = phone
  const asked = () => phone.sent('live-matches-zhibo-data-sjb2026.html').map(({ page }) => Number(page))
  await enterRoom(phone, LIVES.championship)
  const results = phone.screen('vexa_word_achievement_main')
  const rows = results.locator('.row')
  const end = results.getByText('没有更多了')
  // Looks up the last row again at each poll, because a page that has loaded in between makes
  // another row the last.
  const readUntil = (isThere: () => Promise<boolean>) =>
    eventually(async () => {
      await rows.last().scrollIntoViewIfNeeded()
      return isThere()
    }).toBe(true)
  const readTo = (count: number) => readUntil(async () => (await rows.count()) >= count)
  await readTo(40)
  // A page that the next one goes on from was full.
  expect(asked()).toEqual([...new Set(asked())])
  // One page fails in the middle of reading. Once answers are normal again, the clock alone,
  // without a tap on the retry line, must make the rows grow.
  sample.answer(/^live-matches-zhibo-data/, { code: 108 })
  await readUntil(() => results.getByText('点击重试').isVisible())
  sample.answer(/^live-matches-zhibo-data/)
  const soFar = await rows.count()
  await host.clock.fastForward(30000)
  await eventually(() => rows.count()).toBeGreaterThan(soFar)
  await readTo(80)
  // Back a little, where nothing more loads by itself.
  await rows.nth(50).scrollIntoViewIfNeeded()
  // Real time, for any loading that the scrolling set off to finish. Only then is the number of
  // requests taken, so that later ones can be put down to the clock or to reading on.
  await host.waitForTimeout(500)
  const before = asked().length
  // Keeps a refresh on its way while the reader goes on to 100 rows, so that its answer meets a
  // list longer than the one it was asked for.
  const arrive = holdBack(phone, /^live-matches-zhibo-data/)
  await host.clock.fastForward(30000)
  await eventually(() => asked().length).toBeGreaterThan(before)
  await readTo(100)
  arrive()
  await readUntil(() => end.isVisible())
  await end.scrollIntoViewIfNeeded()
  const home = await rows.count()
  // From the refresh on, page 1 was not asked for again: the reader is far below it.
  expect(Math.min(...asked().slice(before))).toBeGreaterThan(1)

  sample.clock.advance(3600)
  await host.clock.fastForward(30000)
  await readTo(home + 50)
  const ranks = await rows.locator('.rank').allTextContents()
  // The rows come from pages read at different times, so the ranks are compared with their
  // positions: 1名, 2名, 3名 and so on, with no gap and no double.
  expect(ranks).toEqual(ranks.map((_, index) => `${index + 1}名`))
})

/**
 * Opens the results when exactly 16 birds are home. The complete list tells when each bird
 * arrives, so setHome(36) moves the sample's clock to the time at index 35. Callers go upwards,
 * from 16 to 36 to 43. The page notices only when it asks again, by reading on or after the
 * browser's clock has moved.
 */
async function openResultsEarly() {
  const phone = await startPhone({ isOwn: true, prepare: (host) => host.clock.install() })
  const { sample } = phone
  const home = resultsOf(planOf('sjb2026')!.stages.at(-1)!, Infinity)
  const setHome = (count: number) => sample.clock.advance(home[count - 1]!.time - sample.clock.now())
  setHome(16)
  await enterRoom(phone, LIVES.championship)
  const results = phone.screen('vexa_word_achievement_main')
  const ranks = () => results.locator('.rank').allTextContents()
  const first = (count: number) => home.slice(0, count).map(({ rank }) => `${rank}名`)
  await eventually(ranks).toEqual(first(16))
  const readOn = () => results.locator('.row').last().scrollIntoViewIfNeeded()
  return { phone, results, ranks, first, setHome, readOn }
}

test('whoever opens the results early and reads on later misses no bird', async () => {
  const { phone, results, ranks, first, setHome, readOn } = await openResultsEarly()
  const { host } = phone
  setHome(36)
  let isLost = false
  await host.route(/live-matches-zhibo-data/, (route) => {
    // Breaks off the first request for page 1 and lets the others through. Comparing the end of
    // the body keeps page=11 from counting as page 1.
    if (isLost || !route.request().postData()!.endsWith('page=1')) return route.fallback()
    isLost = true
    return route.abort()
  })
  await readOn()
  // Only the last rank is asked for here, since rows of the lost page may still be absent. The
  // refresh after 30 seconds has to fill them in.
  await eventually(ranks).toContain('36名')
  await host.clock.fastForward(30000)
  await eventually(ranks).toEqual(first(36))
  await readOn()
  await results.getByText('没有更多了').scrollIntoViewIfNeeded()
  // Seven more birds arrive while the reader is at the very end, and they must appear without
  // further scrolling.
  setHome(43)
  await host.clock.fastForward(30000)
  await eventually(ranks).toEqual(first(43))
})

test('the results miss no bird either when an older answer overtakes a newer one', async () => {
  const { phone, ranks, first, setHome, readOn } = await openResultsEarly()
  const pages = /live-matches-zhibo-data/
  const asked = () => phone.sample.requests.filter(({ path }) => pages.test(path)).length
  const before = asked()
  setHome(17)
  // Holds the refresh that is asked for with 17 birds home.
  const older = holdBack(phone, pages)
  await phone.host.clock.fastForward(30000)
  await eventually(asked).toBe(before + 1)

  setHome(36)
  phone.sample.delay(pages, 0)
  const newer = holdBack(phone, pages)
  await readOn()
  // One request came from the refresh and two more from reading on. All three are out before a
  // held answer is let go.
  await eventually(asked).toBe(before + 3)
  // The 17-bird answer gets in while one asked for with 36 birds home is still held. Once both are
  // in, the list must run from 1 to 36 whole.
  older()
  await eventually(ranks).toContain('17名')
  newer()
  await eventually(ranks).toEqual(first(36))
})

test('a replay plays its recording; a room without chat has no input; a refused sound is offered', async () => {
  const phone = await startPhone()
  const { view, chat } = await enterRoom(phone, LIVES.replay)
  await view.getByText('(回放中)').waitFor()
  await videoOf(view).evaluate((video: HTMLVideoElement) => video.play())
  // Whether it is heard from the background is the browser's choice.
  await setHidden(phone, true)
  await framesAdvance(videoOf(view))
  await setHidden(phone, false)
  // Being covered by another page pauses the replay, and the return sets it going without a tap.
  await phone.open('wox_common_empty_view', {})
  await eventually(() => isPaused(videoOf(view))).toBe(true)
  await phone.back()
  await framesAdvance(videoOf(view))
  await phone.back()

  // With the stream cut, the room is open but nothing plays yet, so the refusal is in place before
  // the first attempt to play.
  phone.sample.play('live cut')
  await enterRoom(phone, LIVES.onAir)
  await view.getByLabel('暂无直播').waitFor()
  await refuseSound(view)
  phone.sample.play('live on air')
  await view.getByLabel('暂无直播').click()
  await framesAdvance(videoOf(view))
  await view.getByText('点击开启声音').click()
  expect(await videoOf(view).evaluate((video: HTMLVideoElement) => video.muted)).toBe(false)
  // As an iPhone does that leaves the full screen.
  await videoOf(view).evaluate((video: HTMLVideoElement) => {
    video.pause()
    // The event marks the pause as a side effect of leaving the full screen, not as the user's
    // wish, so the picture has to go on.
    video.dispatchEvent(new Event('webkitendfullscreen'))
  })
  await framesAdvance(videoOf(view))
  await phone.back()

  const { room, listeners } = await enterRoom(phone, LIVES.withoutChat)
  await eventually(listeners).toBe(1)
  say(phone.sample, room, '七点整开笼')
  await chat.getByText('七点整开笼').waitFor()
  // Lines still arrive in such a room. The button is counted after one has been seen, when the
  // chat is sure to be drawn.
  expect(await chat.getByText('发送').count()).toBe(0)
})

test('the player of another site can fill the screen with a replay', async () => {
  const phone = await startPhone()
  // For the browser this is another origin than localhost, so the embedded page may use the full
  // screen only if the room's frame grants it.
  const address = phone.address.replace('localhost', 'weather.localhost')
  const embed = `<iframe src="${address}/outside/weather.html"></iframe>`
  Object.assign(liveOf(phone.sample, LIVES.replay)!, { embed })
  const { view } = await enterRoom(phone, LIVES.replay)
  const player = view.frameLocator('iframe').locator('html')
  expect(await player.evaluate(() => document.fullscreenEnabled)).toBe(true)
})

test('a live that a phone refuses to start, to save power, waits for a tap', async () => {
  const phone = await startPhone({ isOwn: true })
  await phone.host.clock.install()
  phone.sample.play('live cut')
  const { view } = await enterRoom(phone, LIVES.onAir)
  await view.getByLabel('暂无直播').waitFor()
  // Unlike the refusal of sound alone in the replay test, no frame is expected to advance here
  // before the tap.
  await refuseSound(view, true)
  phone.sample.play('live on air')
  await view.getByLabel('暂无直播').click()
  await view.getByText('点击开启声音').waitFor()
  // In steps, so that the stream's requests are answered in time.
  for (let second = 0; second < 16; second++) await phone.host.clock.fastForward(1000)
  await view.getByText('点击开启声音').click()
  await framesAdvance(videoOf(view))
  expect(await videoOf(view).evaluate((video: HTMLVideoElement) => video.muted)).toBe(false)

  // What the user pauses in the player with which an iPhone fills its screen stays paused.
  await videoOf(view).evaluate((video: HTMLVideoElement) => {
    // The flag has to be set before the pause, since it is what makes the pause the user's own.
    // The 40 seconds that follow give the page time to restart the video, which it must not do.
    Object.assign(video, { webkitDisplayingFullscreen: true }).pause()
  })
  for (let second = 0; second < 40; second++) await phone.host.clock.fastForward(1000)
  expect(await isPaused(videoOf(view))).toBe(true)
})
