/*
 * Opens web pages in the app's viewers and checks what links, forms, failures and unreadable
 * content lead to, and, at the end, the plugin's database. The web site is the phone's own server
 * under another host name, so the browser treats it as a foreign origin. Tests put routes in place
 * before the page that needs them is opened, and lift them before a retry. Results show in the
 * viewer's title bar, inside its web frame and in the list of open pages.
 */
import { expect, test } from 'vitest'
import type { NativePlugin } from '../../../src/runtime/types'
import { closed } from '../news/steps'
import { eventually, startPhone } from '../phone'

/**
 * Everything from `/#` on gives way to `/wap/`, so the host's address must have its hash; without
 * one, no `/wap/` would be put in.
 */
const webSite = (address: string) => address.replace('localhost', '127.0.0.1').replace(/\/#.*/, '/wap/')

test('an article of the web site: title and share data from the server, links as screens', async () => {
  const app = await startPhone()
  const site = webSite(app.host.url())
  const viewer = await app.open('vexa_wap_view_main', { WapUrl: `${site}news-detail-6701.html` })
  await viewer.getByRole('heading', { name: '公告' }).waitFor()
  await viewer.getByRole('button', { name: '分享' }).waitFor()

  const article = app.host.frameLocator('iframe[title^="wap_webview_sub"]').last()
  await article.getByRole('link', { name: '千里云霄' }).click()
  // A viewer adds two entries, itself and the web address that it shows. The tapped link has
  // therefore opened a second viewer and left the first one's address as it was.
  await eventually(app.pages).toEqual([
    'wox_common_error',
    'vexa_wap_view_main',
    `${site}news-detail-6701.html`,
    'vexa_wap_view_main',
    `${site}news-detail-6702.html`,
  ])
  // The browser's back button has a step for each.
  await app.host.waitForFunction(() => history.state === 3)
})

test('a link to the same page loads it again, and its links are still caught', async () => {
  const app = await startPhone()
  const site = webSite(app.host.url())
  await app.open('vexa_wap_view_main', { WapUrl: `${site}about-statement.html`, PlusTitle: '隐私政策' })
  const page = app.host.frameLocator('iframe[title^="wap_webview_sub"]').last()
  // Replaces the heading by a link whose address differs from the page's own in the query alone.
  // That the old heading comes back further down shows that the page was loaded anew.
  await page.locator('h1').evaluate((title) => (title.innerHTML = '<a href="?part=2">第二页</a>'))
  await page.getByRole('link', { name: '第二页' }).click()
  await page.getByRole('heading', { name: 'Vexa协会隐私政策' }).waitFor()
  await page.getByRole('link', { name: '用户协议' }).click()
  // One viewer stands for the first page, so `?part=2` was loaded in place; the link tapped after
  // that reload got a viewer of its own.
  await eventually(app.pages).toEqual([
    'wox_common_error',
    'vexa_wap_view_main',
    `${site}about-statement.html`,
    'vexa_wap_view_main',
    `${site}about-service-6617736b175a8.html`,
  ])
})

test('whatever leads from an article to another site opens it under its own name; no form is sent there', async () => {
  const app = await startPhone()
  const site = webSite(app.host.url())
  const other = site.replace('127.0.0.1', 'other.localhost')
  // The `base` sends relative addresses to the other site: `area.html`, `svg.html` and
  // `search.html` all lead there. A form without an `action` ignores it and goes to the document's
  // own address. `form.submit()` fires no submit event, so listening for that event would not be
  // enough to catch the second form.
  const body = `<base href="${other}"><img src="/icon.svg" width="40" height="40" usemap="#map" alt="">
    <map name="map"><area shape="default" href="area.html" alt="地图"></map>
    <svg width="90" height="40"><a xlink:href="svg.html"><text y="20">图形</text></a></svg>
    <form action="${other}" method="post"><button>报名</button></form>
    <form action="search.html"><button onclick="this.form.submit(); return false">查询</button></form>
    <form><button name="part" value="2">下一页</button></form>
    <form action="${site}about-us.html" method="post"><button>提交</button></form>`
  // The article has another origin than the app, whose scripts could not read the answer without
  // this header.
  const headers = { 'Access-Control-Allow-Origin': '*' }
  await app.host.route(`${site}article.html*`, (route) =>
    route.fulfill({ contentType: 'text/html', headers, body }),
  )
  // Until 2023, browsers left out the button.
  await app.host.addInitScript('FormData = class extends FormData { constructor(form) { super(form) } }')
  const viewer = await app.open('vexa_wap_view_main', { WapUrl: `${site}article.html` })
  const article = app.host.frameLocator('iframe[title^="wap_webview_sub"]')
  // The first form names the other site itself, the second gets there through the `base`. Both
  // must be stopped, since a navigation would take away the buttons and links used below.
  for (const name of ['报名', '查询']) await article.getByRole('button', { name }).click()
  await app.toast('此表单要发往其他网站，无法从这里提交')
  // The map's `default` area covers the whole picture, so a click in its middle follows
  // `area.html`.
  for (const [link, address] of [
    [article.locator('img'), `${other}area.html`],
    [article.getByText('图形'), `${other}svg.html`],
  ] as const) {
    await link.click()
    await app
      .screen('external_links_main')
      .getByRole('heading', { name: new URL(other).host })
      .waitFor()
    expect((await app.pages()).at(-1)).toBe(address)
    // The outside page has to be gone before the next round, as it would lie over the article's
    // next link.
    await app.back()
    await closed(app, 'external_links_main')
  }
  // The replaced `FormData` drops the submitter, so `part=2` gets into the address only if the
  // button's name and value are added separately. `startsWith` leaves room for further parameters.
  const asked = app.host.waitForRequest((request) => request.url().startsWith(`${site}article.html?part=2`))
  await article.getByRole('button', { name: '下一页' }).click()
  await asked
  // A form to the article's own site does go out, and its answer takes the article's place. The
  // locator has no `last()` and would fail if a second web frame had been opened instead.
  await article.getByRole('button', { name: '提交' }).click()
  await article.getByRole('heading', { name: '协会简介' }).waitFor()
  await viewer.getByLabel('分享').waitFor()
})

test('at a computer, an article is dragged like any page, and Escape leaves it', async () => {
  const app = await startPhone({ isDesktop: true })
  const { mouse, keyboard } = app.host
  await app.open('vexa_wap_view_main', { WapUrl: `${webSite(app.host.url())}about-statement.html` })
  const page = app.host.frameLocator('iframe[title^="wap_webview_sub"]')
  const link = page.getByRole('link', { name: '用户协议' })
  // Dragging down by 100 pixels can move the page that far only if it has been scrolled at least
  // as much before.
  await link.scrollIntoViewIfNeeded()
  const place = async () => (await link.boundingBox())!
  const { x, y } = await place()
  // Its window may still be on its way.
  await link.hover({ position: { x: 9, y: 9 } })
  await mouse.down()
  // The button goes down 9 pixels inside the link, at y + 9, and comes up at y + 109, so the link
  // has to end 100 pixels lower. The steps between give the page a movement to follow instead of
  // one jump.
  await mouse.move(x + 9, y + 109, { steps: 5 })
  await mouse.up()
  await eventually(async () => (await place()).y).toBe(y + 100)
  await keyboard.press('Escape')
  await eventually(app.pages).toEqual(['wox_common_error'])
})

test('only a page that is missing counts as one, whatever its address says', async () => {
  const app = await startPhone()
  const site = webSite(app.host.url())
  // The word `error` in the address must not matter: this page exists and shows its title.
  const found = await app.open('vexa_wap_view_main', { WapUrl: `${site}about-us.html?error=1` })
  await found.getByRole('heading', { name: '协会简介' }).waitFor()
  await app.host.route(`${site}gone.html*`, (route) => route.fulfill({ status: 404 }))
  // The first page gets its 404 from the route above. No route matches the second, so its answer
  // is the server's own, and an article has its own title and text for it.
  for (const [page, title, text] of [
    ['gone', '错误', '该地址不存在'],
    ['news-detail-gone', '新闻', '未找到文章'],
  ]) {
    const missing = await app.open('vexa_wap_view_main', { WapUrl: `${site}${page}.html` })
    await missing.getByRole('heading', { name: title }).waitFor()
    await app.screen('wox_common_empty_view').getByText(text!).waitFor()
  }
})

test('a page whose server has a failure can be asked for again', async () => {
  const app = await startPhone()
  const address = `${webSite(app.host.url())}about-us.html`
  await app.host.route(`${address}*`, (route) => route.fulfill({ status: 502 }))
  const viewer = await app.open('vexa_wap_view_main', { WapUrl: address })
  const retry = app.screen('vexa_network_error').getByText('点击屏幕重试')
  await retry.waitFor()
  // The route has to go before the tap, which asks the server again at once.
  await app.host.unrouteAll()
  await retry.click()
  await viewer.getByRole('heading', { name: '协会简介' }).waitFor()
  await retry.waitFor({ state: 'hidden' })
})

test('what the app cannot show or read can be opened in the browser', async () => {
  const app = await startPhone()
  const site = webSite(app.host.url())
  const headers = { 'Access-Control-Allow-Origin': '*' }
  // This file may be read, but it is no web page, so the viewer has no title to take from it.
  await app.host.route(`${site}rules.pdf*`, (route) =>
    route.fulfill({ contentType: 'application/pdf', body: '%PDF-1.4', headers }),
  )
  // As a browser does where only the site itself may ask for its pages.
  await app.host.route(`${site}about-us.html*`, (route) =>
    route.request().isNavigationRequest() ? route.continue() : route.abort(),
  )
  // Two reasons with one outcome: the first has a type that is not shown, the second can be loaded
  // into a frame but not be read by script. For both, the host name stands in for the title.
  for (const name of ['rules.pdf', 'about-us.html']) {
    const viewer = await app.open('vexa_wap_view_main', { WapUrl: site + name })
    await viewer.getByRole('button', { name: '在浏览器中打开' }).waitFor()
    await viewer.getByRole('heading', { name: new URL(site).host }).waitFor()
  }
  // The last frame belongs to `about-us.html`: its navigation was let through, so its content is
  // there although the app could not read it.
  await app.host
    .frameLocator('iframe[title^="wap_webview_sub"]')
    .last()
    .getByRole('heading')
    .first()
    .waitFor()
})

test('only without a network an outside site counts as one that cannot be reached', async () => {
  const app = await startPhone()
  // Names under `.invalid` never resolve, so the outside page fails either way. Blocking the app's
  // own root as well is what makes the failure count as a lost network.
  await app.host.route(`${app.address}/`, (route) => route.abort())
  // Five times 13 letters and the 14 of `nobody.invalid` make a host name of 79, which is long for
  // a phone's title bar.
  const page = await app.open('external_links_main', {
    linkUrl: `http://${'vexa.example.'.repeat(5)}nobody.invalid/`,
  })
  await page.getByRole('heading', { name: '错误' }).waitFor()
  await page.getByRole('button', { name: '在浏览器中打开' }).waitFor()
  await app.host.unrouteAll()
  await app.screen('network_connection').getByText('点击屏幕重试').click()
  const title = page.getByRole('heading', { name: /nobody\.invalid$/ })
  // Measures the last letter alone. If the title were cut off at the right or at the bottom, that
  // letter's box would reach beyond the heading's.
  const end = await title.evaluate((title) => {
    const range = document.createRange()
    range.setStart(title.firstChild!, title.textContent.length - 1)
    range.setEndAfter(title.firstChild!)
    const [{ right, bottom }, box] = [range.getBoundingClientRect(), title.getBoundingClientRect()]
    return right <= box.right && bottom <= box.bottom
  })
  expect(end).toBe(true)
  await page.getByLabel('分享').waitFor()
})

test('a database recovers from a lost network, outlives the app, takes values as they are and keeps a list of changes whole', async () => {
  const { host } = await startPhone()
  // The function travels as source text, so it cannot use variables from around it. That is why
  // the statements below define `dbName` inside and repeat the text that `text` holds.
  const plugin = (work: (plugin: NativePlugin) => unknown) =>
    host.evaluate(`(${work})(phone.windows.list[0].frame.runtime.plugin)`)
  const engine = /\.wasm$/
  await host.route(engine, (route) => route.abort())
  // Without its engine the database answers with a code instead of rejecting, and the failed
  // loading must not be kept: the same plugin has to work once the route is lifted.
  expect(await plugin((plugin) => plugin.selectSQL({ dbName: 'notes.db', sql: 'SELECT 1' }))).toMatchObject({
    code: 1,
  })
  await host.unroute(engine)
  const text = `x'); DROP TABLE notes;--`
  await plugin(async (plugin) => {
    const dbName = 'notes.db'
    const createSql = 'CREATE TABLE notes (id INTEGER PRIMARY KEY, text TEXT)'
    const insert = 'INSERT INTO notes VALUES (?, ?)'
    await plugin.createDatabaseTable({ dbName, tableName: 'notes', createSql })
    await plugin.execSQL({ dbName, sql: insert, params: [1, `x'); DROP TABLE notes;--`] })
    // The last entry is no statement, so the whole list has to fail and the `DELETE` before it
    // must be undone; otherwise row 1 would be missing below. The failure may not reject either,
    // as nothing here catches it.
    await plugin.execSQL({
      dbName,
      sqlList: [{ sql: 'DELETE FROM notes' }, { sql: insert, params: [1] }, { sql: '?' }],
    })
  })
  // The reload ends the app's memory, so the row found afterwards must come from storage.
  await host.reload()
  await host.waitForFunction(() => phone.windows.list[0]?.ready)
  expect(
    await plugin((plugin) =>
      plugin.selectSQL({ dbName: 'notes.db', sql: 'SELECT id, text AS note FROM notes' }),
    ),
  ).toEqual({ code: 0, selectDataList: [{ id: 1, note: text }] })
})
