/*
 * Follows a user from the feed into the reader and through likes, follows, swipes, pictures and
 * downloads, on the sample's own articles. `startWithFeed` begins at the feed, while the other
 * tests open the reader directly with the extras that `reader` makes from an article. Small
 * functions run in the host page to reach its windows and storage; what the app has sent is read
 * from the sample. Several tests hold an answer back or change a route halfway, so the order of
 * their steps is part of what they check.
 */
import { expect, test } from 'vitest'
import { newsArticles } from '../../../sample/news/articles'
import { people } from '../../../sample/world'
import { eventually, startPhone } from '../phone'
import { holdBack } from '../steps'
import { logIn } from './steps'

/**
 * Takes the first article whose title contains the text. The `!` checks nothing at run time: if
 * the sample loses that title, `reader` fails on undefined.
 */
const articleWith = (text: string) => newsArticles.find(({ title }) => title.includes(text))!
/**
 * The tests that follow an author need a `writer`, and two such articles must exist for `first`
 * and `second`.
 */
const columns = newsArticles.filter(({ writer, style }) => writer && style)
const [first, second] = columns as [(typeof columns)[0], (typeof columns)[0]]
const reader = ({ key }: { key: string }) => ({ unique_key: key, StatisticsType: 9 })

/**
 * Without `api` the three addresses lie on the phone's own origin; a test can pass another base to
 * see what the feed makes of it.
 */
async function startWithFeed(api?: string) {
  const phone = await startPhone()
  const base = api ?? `${new URL(phone.host.url()).origin}/api/`
  const feed = await phone.open('tabbar_home_news_common', {
    HomeReqUrl: `${base}home-home.html`,
    PrevReqUrl: `${base}home-prev-all-@PAGE.html`,
    NextReqUrl: `${base}home-next-all-@PAGE.html`,
    NewsDataType: 'recommend',
  })
  return { phone, feed }
}

// These run in the host page.
const keep = (values: Record<string, string>) =>
  Object.entries(values).forEach(([key, value]) => phone.storage.setItem(key, value))
/**
 * `evaluate` sends a function over as source text, so it can use its argument and the page's
 * globals but nothing from this module. `phone` is the page's global here, not the variable of a
 * test.
 */
const tellReader = ({ event, detail }: { event: string; detail?: object }) =>
  phone.windows.find('read_news')!.fire(event, detail)
const isReaderShown = () => phone.windows.find('read_news')!.shown
const showReader = () => phone.windows.find('read_news')!.show()
const extrasOfViewer = () => phone.windows.find('photo_swipe_view')!.extras

/**
 * Logs in without the form: the sample's session gets the account, and the phone's storage gets
 * the token of that same session. The two must match for the sample to know the user.
 */
async function login({ sample, host }: Awaited<ReturnType<typeof startPhone>>, account: string) {
  const session = sample.session()
  session.account = account
  await host.evaluate(keep, { HttpToken: session.token, LoginState: 'true', UserAccountId: account })
}

test('a feed goes on as the user scrolls, and a tap opens the article in the reader', async () => {
  const { phone, feed } = await startWithFeed()
  await feed.getByText('置顶').waitFor()
  await feed.locator('.news-cell').nth(19).scrollIntoViewIfNeeded()
  await eventually(() => feed.locator('.news-cell').count()).toBe(41)
  await feed.locator('.news-cell', { hasText: first.title }).click()

  const news = phone.screen('read_news')
  await news.getByRole('heading', { name: first.title }).waitFor()
  await news.getByText(first.text.at(-1)!).waitFor()
  await news.getByLabel('返回').click()
  await feed.locator('.news-cell', { hasText: second.title }).click()
  await news.getByRole('heading', { name: second.title }).waitFor()
  // The second tap must reuse the reader's window, not stack another one on it.
  expect((await phone.pages()).filter((page) => page === 'read_news')).toHaveLength(1)
})

test('a feed asks only the association, whatever addresses it is given', async () => {
  const asked: string[] = []
  const { phone, feed } = await startWithFeed('https://elsewhere.example/')
  // Listening starts after the feed has opened, so the list holds what the tap on the retry text
  // brings about.
  phone.host.on('request', (request) => asked.push(new URL(request.url()).host))
  await feed.getByText('网络不给力，点击屏幕重试').click()
  await eventually(() => asked.length).toBeGreaterThan(0)
  expect(asked).not.toContain('elsewhere.example')
})

test('of two articles opened in a row, likes and follows go to the one that shows', async () => {
  const phone = await startPhone()
  await login(phone, people[0]!.account)
  let answerFirst: (() => void) | undefined
  // Keeps the first article's answer waiting until the test calls `answerFirst`, so that it
  // arrives after the second article's.
  await phone.host.route(`**/news-detail-${first.key}.html`, async (route) => {
    await new Promise<void>((resolve) => (answerFirst = resolve))
    await route.continue()
  })
  const news = await phone.open('read_news', reader(first))
  // The first request must have reached the route before the second article is opened, or there
  // would be no late answer to test.
  await eventually(() => answerFirst).toBeDefined()
  await phone.host.evaluate(tellReader, { event: 'OpenReadNewsView', detail: reader(second) })
  await news.getByRole('heading', { name: second.title }).waitFor()
  // The wait is set up before the answer is let go; the other way round the response could pass
  // unseen.
  const late = phone.host.waitForResponse(`**/news-detail-${first.key}.html`)
  answerFirst!()
  await late

  const likes = news.locator('.reader-like')
  const before = Number(await likes.textContent())
  await likes.click()
  await eventually(async () => Number(await likes.textContent())).toBe(before + 1)
  await news.getByText('关注').click()
  await news.getByText('取消').waitFor()
  // Exactly one like, with the second article's key. The 9 given as `StatisticsType` comes back as
  // `browse_type`, a string by then.
  expect(phone.sent('data-praise.html')).toEqual([{ browse_type: '9', type_id: second.key }])
  expect(phone.sent(`follow-author-${second.writer}-follow.html`)).toHaveLength(1)
  await likes.click()
  await phone.toast('您已经点过赞了')

  // The server's count replaces the one the reader has raised itself: a count of 7 goes to 8 with
  // the like and to 16 with this answer.
  const data = { title: second.title, name: '作者', praise: before + 9, self_praise: true }
  phone.sample.answer(`news-detail-${second.key}.html`, { code: 0, data })
  await phone.host.evaluate(tellReader, { event: 'ServerChanged' })
  await eventually(async () => Number(await likes.textContent())).toBe(before + 9)
})

test('whoever has left the article does not wait for what he has sent there', async () => {
  const phone = await startPhone({ as: people[0] })
  const news = await phone.open('read_news', reader(first))
  const waiting = phone.host.getByRole('status').filter({ hasText: '正在加载中' })
  const answerLike = holdBack(phone, 'data-praise.html')
  await news.locator('.reader-like').click()
  // The message must have appeared first, since waiting for it to go would succeed at once if it
  // had not come yet.
  await waiting.waitFor()
  await phone.back()
  await waiting.waitFor({ state: 'detached' })
  answerLike()

  // Going back hides the reader but keeps its window, so it can be shown again with the same
  // article.
  await phone.host.evaluate(showReader)
  const answerFollow = holdBack(phone, /^follow-author/)
  await news.getByText('关注').click()
  await phone.back()
  // Gives a late message time to appear; a count taken right after leaving would be 0 in any case.
  await new Promise((resolve) => setTimeout(resolve, 1200))
  expect(await waiting.count()).toBe(0)
  answerFollow()
})

test('after a login from the follow button the article shows what the user follows', async () => {
  const phone = await startPhone()
  const news = await phone.open('read_news', reader(first))
  await news.getByText('关注').click()
  await logIn(phone, people[0]!.account)
  // One request from the opening and one after the login, as the first answer was given to a guest
  // and cannot say whom the user follows.
  await eventually(() => phone.sent(`news-detail-${first.key}.html`).length).toBe(2)
  await news.getByText('关注').click()
  await news.getByText('取消').waitFor()
})

test('a swipe to the right leaves the reader, but not an enlarged article nor one with a table', async () => {
  const phone = await startPhone()
  const news = await phone.open('read_news', reader(first))
  await news.locator('.news-article img').first().waitFor()
  // Sends just the start and end of a touch, 100 pixels to the right and `down` pixels lower. At
  // that width 60 down is too steep to leave the reader and 50 is not, which brackets the limit.
  const swipe = (down: number) =>
    news.locator('main').evaluate((main, down) => {
      const touch = (clientX: number, clientY: number) =>
        new Touch({ identifier: 1, target: main, clientX, clientY })
      main.dispatchEvent(new TouchEvent('touchstart', { changedTouches: [touch(100, 100)] }))
      main.dispatchEvent(new TouchEvent('touchend', { changedTouches: [touch(200, 100 + down)] }))
    }, down)
  await swipe(60)
  // An own property covers the browser's getter on the prototype, so the page reads a scale of 2.
  // Deleting it later uncovers the real value.
  await phone.host.evaluate(() =>
    Object.defineProperty(visualViewport, 'scale', { value: 2, configurable: true }),
  )
  await swipe(50)
  expect(await phone.host.evaluate(isReaderShown)).toBe(true)
  await phone.host.evaluate(() => Reflect.deleteProperty(visualViewport!, 'scale'))
  await swipe(50)
  expect(await phone.host.evaluate(isReaderShown)).toBe(false)

  await phone.host.evaluate(tellReader, { event: 'OpenReadNewsView', detail: reader(articleWith('宽表')) })
  await phone.host.evaluate(showReader)
  await news.locator('table').waitFor()
  // Perfectly level, so that nothing but the table can keep the reader open.
  await swipe(0)
  expect(await phone.host.evaluate(isReaderShown)).toBe(true)
})

test('pictures open in the viewer with all others of the article', async () => {
  const phone = await startPhone()
  const news = await phone.open('read_news', reader(articleWith('巨幅航拍')))
  await news.locator('.news-article img').nth(1).click()
  await eventually(phone.pages).toContain('photo_swipe_view')
  const extras = await phone.host.evaluate(extrasOfViewer)
  // The second picture was tapped, hence index 1. `toMatchObject` compares the length of arrays,
  // so `{}` stands for exactly one further picture, whatever it holds.
  expect(extras).toMatchObject({ OpenIndex: 1, PhotoItems: [{ src: expect.stringMatching(/race/) }, {}] })
})

test('pictures that were missing come with the network', async () => {
  const phone = await startPhone()
  await phone.host.route('**/static/**', (route) => route.abort())
  const news = await phone.open('read_news', reader(first))
  const missing = news.locator('.news-article [data-missing]')
  await missing.first().waitFor()
  await phone.host.unrouteAll()
  // Lifting the routes tells the page nothing. Going offline and back gives it the sign to try the
  // pictures again.
  await phone.offline()
  await phone.offline(false)
  await news.locator('.news-article img.loaded').first().waitFor()
  expect(await missing.count()).toBe(0)
})

test('a hostile article neither runs anything nor leads anywhere', async () => {
  const phone = await startPhone()
  const news = await phone.open('read_news', reader(articleWith('十个陷阱')))
  for (const text of ['点此领取奖金', '领奖页面', '查看名单']) await news.getByText(text).click()
  await news.getByText('为准').waitFor()
  expect(await news.locator('.news-article').locator('script, iframe, form, input, style').count()).toBe(0)
  // `name` is the window's own name, as this runs inside the reader's document. Title and name are
  // the two places where a script from the article would leave its mark.
  expect(await news.locator('html').evaluate(() => document.title + name)).not.toContain('stolen')
  expect(await phone.pages()).toHaveLength(2)
})

test('within WeChat, which saves nothing, a spreadsheet asks for another browser', async () => {
  // `MicroMessenger` in the user agent is how WeChat's browser makes itself known.
  const userAgent =
    'Mozilla/5.0 (Linux; Android 13; V2148A; wv) Version/4.0 Chrome/116.0 Mobile MicroMessenger/8.0.47'
  const phone = await startPhone({ userAgent })
  const news = await phone.open('read_news', reader(articleWith('宽表')))
  await news.getByText('xlsx').click()
  await phone.toast('此处无法下载文件，请在手机浏览器中打开本应用')
})

test('a spreadsheet opens in the program of the phone or computer', async () => {
  const phone = await startPhone({ isOwn: true })
  const news = await phone.open('read_news', reader(articleWith('宽表')))
  await phone.host.route('**/schedule-2026.xlsx', (route) => route.abort())
  await news.getByText('xlsx').click()
  const refusal = '请至官网（www.vexa.example）下载此文件'
  await phone.toast(refusal)

  const headers = { 'Access-Control-Allow-Origin': '*' }
  // The next step expects the same words, so the first toast must be gone or it would be taken for
  // the second.
  await phone.host.locator('.van-toast', { hasText: refusal }).waitFor({ state: 'hidden' })
  // Playwright tries the route added last first, so this one takes over without the aborting one
  // being removed. The redirect ends at a web page, which must be refused although the request
  // itself succeeds.
  await phone.host.route('**/schedule-2026.xlsx', (route) =>
    route.fulfill({ status: 302, headers: { ...headers, Location: '/wap/about-us.html' } }),
  )
  await news.getByText('xlsx').click()
  await phone.toast(refusal)

  await phone.host.route('**/schedule-2026.xlsx', (route) => route.fulfill({ body: 'table', headers }))
  const download = phone.host.waitForEvent('download')
  await news.getByText('xlsx').click()
  expect((await download).suggestedFilename()).toBe('schedule-2026.xlsx')
})
