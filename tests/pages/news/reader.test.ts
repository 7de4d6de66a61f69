/*
 * Feeds the reader articles with difficult markup, answers and gestures, and checks what is drawn,
 * stored, requested or opened. Most tests go through `read`, which sets the answer for one fixed
 * article and then opens it; those that need routes, storage or listeners in place beforehand
 * start the phone themselves. The article is drawn in a frame, so checks on the text go through
 * `news` and checks on windows and storage through the host page. Waits of a fixed length stand
 * before checks that something has not happened.
 */
import { expect, test } from 'vitest'
import { fingersOn } from '../auction/quick_browse/fingers'
import { eventually, startPhone } from '../phone'

const ANDROID =
  'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 Chrome/130.0 Mobile Safari/537.36'
const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148'
const PATH = 'news-detail-7.html'

/**
 * The answer must be set before the window opens, since opening sends the request. The key 7 is
 * the one in `PATH`, and a `title` left out is missing from the answer too.
 */
async function read(content: string, userAgent?: string, title?: string) {
  const phone = await startPhone({ userAgent })
  phone.sample.answer(PATH, { code: 0, data: { title, content } })
  return { phone, news: await phone.open('read_news', { unique_key: '7' }) }
}

// Each element here is another way to leave the page: an image map, a refresh, a base address,
// links within SVG and MathML, and a link aimed at the top window.
test('nothing in a text takes the window to another page', async () => {
  const href = 'https://bad.example/login'
  const { phone, news } = await read(`
    <img src="/icon.svg" usemap="#prize"><map name="prize"><area shape="default" href="${href}"></map>
    <meta http-equiv="refresh" content="0;url=${href}"><base href="${href}">
    <svg><a href="${href}"><text y="20">图形</text></a></svg><math><mi href="${href}">公式</mi></math>
    <p><a href="/icon.svg" target="_top">站内文件</a></p>`)
  await news.getByText('站内文件').click()
  const article = news.locator('.news-article')
  expect(await article.innerHTML()).not.toContain('bad.example')
  // The picture has the image map on it, yet a tap must open the viewer as for any other picture.
  await article.locator('img.loaded').click()
  // The exact list matters: had the link with `_top` replaced the host page, the reader would not
  // be in it.
  await eventually(phone.pages).toEqual(['wox_common_error', 'read_news', 'photo_swipe_view'])
})

test('a frameset is an empty text', async () => {
  // A frameset at the start takes the place of the body when a browser parses it, so code that
  // counts on a body finds none.
  const { news } = await read(
    '<frameset><frame src="https://bad.example/"></frameset>',
    undefined,
    '秋赛公告',
  )
  await news.getByRole('heading', { name: '秋赛公告' }).waitFor()
  // The article is empty before it loads too. The heading and the vanished skeleton show that the
  // check below sees the final state.
  await news.locator('.van-skeleton').waitFor({ state: 'detached' })
  expect(await news.locator('.news-article').textContent()).toBe('')
})

test('a title is text, with every character reference read and no markup', async () => {
  // Tags go first and references are read after, so `<b>` disappears while `&lt;i&gt;` stays as
  // the visible text `<i>`. `&copy` counts even without its semicolon, as in HTML.
  const { news } = await read('', undefined, '<b>&ldquo;秋赛&rdquo;</b>&hellip;&lt;i&gt;&#039;26 &copy')
  await eventually(() => news.locator('main h1').textContent()).toBe("“秋赛”…<i>'26 ©")
})

test('hairlines are thickened, on the screen and in what is stored', async () => {
  const { phone, news } = await read('<table><tr><td style="border: 0.5pt solid">名次</td></tr></table>')
  expect(await news.getByText('名次').getAttribute('style')).toBe('border: 1pt solid')
  // The stored copy is checked as well, because the reader can draw from it without the server.
  expect(await phone.stored('NewsDetail_7')).toContain('border: 1pt solid')
})

test('keys reach a wide table, also in a browser that passes over what only scrolls', async () => {
  const { phone, news } = await read(`<table><tr>${'<td>足环号码</td>'.repeat(20)}</tr></table>`)
  await news.getByText('足环号码').first().waitFor()
  await phone.host.keyboard.press('Tab')
  // The box around the table needs a tabindex of its own, since some browsers give no focus to a
  // box merely because it scrolls.
  await news.locator('[tabindex="0"] > table').waitFor()
})

test('what was copied from an office program can be read, also its first column and the end of a low box', async () => {
  // Two cells of 54pt hold longer words that may not wrap, and the negative margin pulls the first
  // column out to the left. The boxes below allow one or two lines for 80 characters.
  const cell = (text: string) => `<td style="width:54pt;white-space:nowrap">${text}</td>`
  const box = (style: string, text: string) => `<div style="${style};overflow:hidden"><p>${text}</p></div>`
  const { news } = await read(`
    <table style="table-layout:fixed;width:108pt;margin-left:-24pt"><col style="width:54pt"><tr>
      ${cell('北京天翔翼鸽舍与张三丰李四光')}${cell('2024-01-1234567')}</tr></table>
    <p style="margin:0 -30pt">各位鸽友</p>
    ${box('height:20px', '集鸽时间'.repeat(20))}${box('max-height:2em', '司放时间'.repeat(20))}`)
  await news.getByText('各位鸽友').waitFor()
  const clipped = await news.locator('.rich-text').evaluate((text) =>
    [...text.querySelectorAll('td, p')]
      .filter((place) => {
        // A range measures the words themselves, where the element's rectangle would leave out
        // what spills over its edge. The words are compared with the cell, or with the surrounding
        // box for a paragraph.
        const words = document.createRange()
        words.selectNodeContents(place)
        const { left, right, bottom } = words.getBoundingClientRect()
        const room = (place.closest('td') ?? place.parentElement!).getBoundingClientRect()
        return left < text.getBoundingClientRect().left || right > room.right || bottom > room.bottom
      })
      .map(({ textContent }) => textContent),
  )
  expect(clipped).toEqual([])
  // Less than 40 pixels high means that the number has not been broken into a stack of short
  // lines.
  expect((await news.getByText('2024-01-1234567').boundingBox())!.height).toBeLessThan(40)
})

test('pictures, posters and players copied from WeChat come, though its server refuses pages that name themselves', async () => {
  const phone = await startPhone()
  // Another host name for the same server, which makes the pictures and the player foreign to the
  // page.
  const other = phone.address.replace('localhost', 'weather.localhost')
  // Plays a server that refuses requests with a referrer, so the pictures load only if the reader
  // sends none.
  await phone.host.route(`${other}/static/**`, (route) =>
    route.request().headers().referer ? route.abort() : route.continue(),
  )
  const content = `
    <img data-src="${other}/static/race/1.svg" src="data:image/gif;base64,R0lGODlhAQABAAAAACw=">
    <svg viewBox="0 0 9 5" style="background-image:url(&quot;${other}/static/race/2.svg&quot;)"><g></g></svg>
    <svg viewBox="0 0 90 50"><text y="20">秋赛海报</text></svg>
    <iframe data-src="${other}/outside/weather.html" style="display:none"></iframe>`
  phone.sample.answer(PATH, { code: 0, data: { title: '', content } })
  const news = await phone.open('read_news', { unique_key: '7' })
  await news.getByText('秋赛海报').waitFor()
  await news.frameLocator('iframe').getByText('河南安阳').waitFor()
  // The second loaded picture was the background of an empty SVG; that it can be tapped shows it
  // has become a picture of its own.
  await news.locator('img.loaded').nth(1).click()
  const photo = phone.screen('photo_swipe_view').locator('img.pswp__img[src*="race/2"]')
  // An `img` element exists even when its file fails, but its natural width is above 0 only once
  // the file has been read.
  await eventually(() => photo.evaluate((picture: HTMLImageElement) => picture.naturalWidth > 0)).toBe(true)
})

test('a drawing with markup in it is read like any text, whole and in its order, and as safe', async () => {
  // The outer sections set height and font size to 0, and the inner one is 1 pixel wide and 900
  // high, so sizes copied from the drawing would hide or stretch the text. The input named
  // `matches` covers the form's method of that name, which breaks code calling it on the form.
  const { phone, news } = await read(`
    <section style="font-size:x-large"><section style="height:0;line-height:0;font-size:0">
    <svg viewBox="0 0 1080 600" style="background-image:url(&quot;/icon.svg?1&quot;)"><style>p { color: red }</style>
      <text fill="#fff">秋季<tspan>特比</tspan><tspan x="0" dy="1em">报名&lt;img src=x onerror=parent.hit=1&gt;</tspan></text>
      <switch><foreignObject><section style="color:#fff;width:1px;height:900px"><p>集鸽</p><img src="/icon.svg?3" style="background-image:url(/icon.svg?2)" onload="parent.hit=2"></section>
        <section style="background-image:url(/icon.svg?4)"><form><input name="matches"></form>验棚
          <svg viewBox="0 0 9 9"><text>司放</text><image xlink:href="/icon.svg?5"/></svg></section></foreignObject>
        <text>此处无法显示</text></switch>
      <text>归巢</text></svg></section></section><p>完</p>`)
  await news.getByText('归巢').waitFor()
  const article = news.locator('.news-article')
  // The first `tspan` continues its line, while the one with its own `x` and `dy` starts a new
  // one. Escaped markup stays text, and the fallback in the `switch` is left out because the part
  // before it is shown.
  expect((await article.innerText()).split(/\s*\n\s*/)).toEqual([
    '秋季特比',
    '报名<img src=x onerror=parent.hit=1>',
    '集鸽',
    '验棚',
    '司放',
    '归巢',
    '完',
  ])
  const pictures = await article
    .locator('img')
    .evaluateAll((all) => all.map((img) => img.getAttribute('src')))
  // The numbers give the expected order, with a background before the content of its element: 2 is
  // the background of picture 3.
  expect(pictures).toEqual([1, 2, 3, 4, 5].map((number) => `/icon.svg?${number}`))
  await eventually(() => article.locator('img.loaded').count()).toBeGreaterThan(0)
  // Both handlers in the text would set `hit` on the parent of the frame, which is the host
  // window.
  expect(await phone.host.evaluate(() => 'hit' in window)).toBe(false)
  // Compares line heights: text from the drawing keeps the larger font of the outer section, also
  // inside the narrow one, and ends above the paragraph that follows in spite of the height of 0.
  const [end, next] = [await news.getByText('归巢').boundingBox(), await news.getByText('完').boundingBox()]
  expect(end!.height).toBeGreaterThan(next!.height)
  expect(await news.getByText('集鸽').boundingBox()).toMatchObject({ height: end!.height })
  expect(end!.y + end!.height).toBeLessThanOrEqual(next!.y)
})

test('a drawing that holds data of its drawing program is shown as drawn', async () => {
  // The `foreignObject` asks for an extension that browsers do not have, so `switch` passes on to
  // the group with the path. Taking the first child for the content would lose the drawing.
  const { news } = await read(`<svg viewBox="0 0 90 50"><switch>
    <foreignObject requiredExtensions="&ns_ai;" width="1" height="1"><i:pgfRef></i:pgfRef></foreignObject>
    <g><path d="M0 0h90v50z"/><text y="40">会徽</text></g></switch></svg>`)
  await news.getByText('会徽').waitFor()
  // A visible path shows that the SVG has been kept as a drawing and not turned into text.
  expect(await news.locator('path').isVisible()).toBe(true)
})

test('an embedded player loads when the reader comes near it', async () => {
  const phone = await startPhone()
  const address = `${phone.address.replace('localhost', 'weather.localhost')}/outside/weather.html`
  // The tall block puts the player far below the screen, so it is not near until the test scrolls.
  const content = `<p>秋赛</p><div style="height:9000px"></div><iframe src="${address}"></iframe>`
  phone.sample.answer(PATH, { code: 0, data: { title: '', content } })
  const asked: string[] = []
  phone.host.on('request', (request) => asked.push(request.url()))
  const news = await phone.open('read_news', { unique_key: '7' })
  await news.getByText('秋赛').waitFor()
  // Gives a frame that loads too early the time to send its request.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(asked).not.toContain(address)
  await news.locator('iframe').scrollIntoViewIfNeeded()
  await news.frameLocator('iframe').getByText('河南安阳').waitFor()
})

test('a link to a place in the article leads there', async () => {
  const phone = await startPhone()
  const body = '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="900"/>'
  await phone.host.route('**/high/*', (route) => route.fulfill({ contentType: 'image/svg+xml', body }))
  const pictures = Array.from({ length: 20 }, (_, index) => `<p><img src="/high/${index}"></p>`).join('')
  // The link has the name percent-encoded and the target has it in plain characters, so the reader
  // must decode it to find the place.
  const content = `<a href="#%E5%A5%96%E9%87%91">奖金</a>${pictures}<a name="奖金"></a><p>奖金总额</p>${pictures}`
  phone.sample.answer(PATH, { code: 0, data: { title: '', content } })
  const news = await phone.open('read_news', { unique_key: '7' })
  await news.getByText('奖金', { exact: true }).click()
  // Pictures without a stated size grow as they load. Those above the target push it down after
  // the jump, so the place has to be kept and not just scrolled to once.
  await eventually(() => news.locator('img.loaded').count()).toBeGreaterThan(3)
  await eventually(async () => (await news.getByText('奖金总额').boundingBox())!.y).toBeLessThan(200)
  expect(await phone.pages()).toHaveLength(2)
})

test('neither a swipe in a row of pictures nor one that marks words leaves an article', async () => {
  const { phone, news } = await read(`
    <p>各位鸽友</p><p>完</p><div style="display:flex;overflow-x:auto">
    <p style="flex:none;width:90%">甲乙</p><p style="flex:none;width:90%">丙丁</p></div>`)
  const fingers = await fingersOn(phone)
  // Draws one finger 130 pixels to the right, from 20 to 150, and tells whether the reader has
  // closed. With `mark` the words are selected while the finger is down.
  async function leaves(text: string, mark = false) {
    const place = news.getByText(text)
    const { x, y } = (await place.boundingBox())!
    await fingers.down([x + 20, y + 15])
    // No desktop browser marks words at a long press.
    if (mark) await place.evaluate((words) => getSelection()!.selectAllChildren(words))
    for (const right of [60, 100, 150]) await fingers.move([x + right, y + 15])
    await fingers.up()
    await new Promise((resolve) => setTimeout(resolve, 300))
    return !(await phone.host.evaluate(() => globalThis.phone.windows.find('read_news')!.shown))
  }
  expect(await leaves('甲乙')).toBe(false)
  expect(await leaves('各位鸽友', true)).toBe(false)
  // This must come last, as it closes the reader. It also shows that the same movement does leave
  // an article when nothing speaks against it.
  expect(await leaves('完')).toBe(true)
})

test.each([
  [ANDROID, ['landscape-primary', 'portrait-primary']],
  [IPHONE, ['any', 'portrait-primary']],
])('the screen turns for a video that fills it: %s', async (userAgent, expected) => {
  const { phone, news } = await read('<video></video>', userAgent)
  // Desktop browsers refuse to lock the screen, so the method is replaced by one that notes each
  // call. The handle keeps the array in the page, and `jsonValue` reads its state anew each time.
  const locks = await phone.host.evaluateHandle(() => {
    const locks: string[] = []
    screen.orientation.lock = async (orientation) => void locks.push(orientation)
    return locks
  })
  const video = news.locator('video')
  // Gives both signs of a full screen, the standard one and that of Safari on an iPhone. The exact
  // list shows that together they lead to a single lock.
  await video.evaluate(async (video) => {
    await video.requestFullscreen()
    video.dispatchEvent(new Event('webkitbeginfullscreen'))
  })
  await eventually(() => locks.jsonValue()).toEqual([expected[0]])
  await video.evaluate(async (video) => {
    await document.exitFullscreen()
    video.dispatchEvent(new Event('webkitendfullscreen'))
  })
  await eventually(() => locks.jsonValue()).toEqual(expected)
})

test.each([
  ['a refusal', { code: 202 }],
  ['no data', { code: 0 }],
  ['a list', { code: 0, data: [] }],
])('after %s the reader shows no stored article, and asks again when told to', async (_name, answer) => {
  // A stored copy of the article exists from the start, so the reader has something it could
  // wrongly fall back on.
  const phone = await startPhone({ storage: { NewsDetail_7: JSON.stringify({ title: '撤回的公告' }) } })
  phone.sample.answer(PATH, answer)
  const news = await phone.open('read_news', { unique_key: '7' })
  const retry = news.getByRole('button', { name: '重试' })
  await retry.waitFor()
  expect(await news.getByText('撤回的公告').count()).toBe(0)
  phone.sample.answer(PATH, { code: 0, data: { title: '秋赛公告' } })
  await retry.click()
  await news.getByRole('heading', { name: '秋赛公告' }).waitFor()
})

test('the same article is asked for again only after a failure', async () => {
  const phone = await startPhone()
  // Sends the open reader the same key with another `PlusTitle`, so that a changed title shows the
  // event has been handled even when no request follows.
  const openAgain = (title: string) =>
    phone.host.evaluate(
      (PlusTitle) =>
        globalThis.phone.windows.find('read_news')!.fire('OpenReadNewsView', { unique_key: '7', PlusTitle }),
      title,
    )
  phone.sample.answer(PATH, { code: 202 })
  const news = await phone.open('read_news', { unique_key: '7' })
  await news.getByRole('button', { name: '重试' }).waitFor()
  phone.sample.answer(PATH, { code: 0, data: { title: '秋赛公告' } })
  await openAgain('再读')
  await news.getByRole('heading', { name: '秋赛公告' }).waitFor()
  await openAgain('三读')
  // Waits for the new title before counting, or a third request might still be on its way.
  await news.getByText('三读').waitFor()
  // The failed opening and the repeat after it; the third opening found the article loaded.
  expect(phone.sent(PATH)).toHaveLength(2)
})

test('the follow button does what it says, also after a login that the article has not heard of', async () => {
  const phone = await startPhone()
  // The answer says `follow: true`, but a guest is still offered the follow button.
  phone.sample.answer(PATH, {
    code: 0,
    data: { content: '秋赛', name: '老周', account: 'zhou', follow: true },
  })
  phone.sample.answer(/^follow-author-/, { code: 0 })
  const news = await phone.open('read_news', { unique_key: '7' })
  const follow = news.getByRole('button', { name: '关注' })
  await follow.waitFor()
  // Writes the login straight into storage without any event, so the article goes on showing its
  // state for a guest.
  await phone.host.evaluate(() => globalThis.phone.storage.setItem('LoginState', 'true'))
  await follow.click()
  await news.getByRole('button', { name: '取消' }).waitFor()
  // The request must follow the label on the button. Reversing the `follow: true` of the answer
  // would send the opposite.
  expect(phone.sent('follow-author-zhou-follow.html')).toHaveLength(1)
})
