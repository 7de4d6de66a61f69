/*
 * Starts the built app on phones and takes away what it could lean on: the server, the worker,
 * storage or single files. `startVersions` runs a server that gives one build under changing
 * marks. The mark stands on the `html` element of a page and in the address of the file list, so a
 * test can read off a page which version it came from. Several tests call `deploy`, bring the app
 * to look for the new version, wait with `isWhole` until that is in its cache, and then check what
 * the pages show.
 */
import { promiseTimeout } from '@vueuse/core'
import { existsSync, readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { HTML } from '../../../sample/files'
import { serveApp, startServer, withSettings } from '../../../sample/server'
import { eventually, startPhone } from '../phone'

type Phone = Awaited<ReturnType<typeof startPhone>>

const built = (path: string) => readFileSync(`${process.env.DIST}${path}`, 'utf8')
const { list } = JSON.parse(/<script id="deployed"[^>]*>(.+)<\/script>/.exec(built('/index.html'))![1]!)
const all: { digests: Record<string, string>; documents: Record<string, string> } = JSON.parse(built(list))
const PICTURE = '/images/default_head.svg'

/** The version with a few pages and what they load: the whole one takes its time on a busy machine. */
function smallVersion() {
  const pages = ['blank', 'index', 'vexa_index', 'vexa_home', 'vexa_my_center_main', 'about_list']
  const documents = Object.fromEntries(
    ['wox_common_error', ...pages].map((page) => [
      `/pages/${page}.html`,
      all.documents[`/pages/${page}.html`]!,
    ]),
  )
  // Also ends the recursion below: a file is added before it is read, so files that name each
  // other are read once.
  const files = new Set(['/icon.svg', PICTURE])
  const addNamedIn = (text: string) => {
    // Finds names with a dash and eight characters before the ending: `about-1a2b3c4d.css` becomes
    // `/assets/about-1a2b3c4d.css`. Text that merely looks like this is dropped below, as the
    // build has no such file.
    for (const [name] of text.matchAll(/[\w.-]+-[\w-]{8}\.(js|css|svg|png|woff2)/g)) {
      const file = `/assets/${name}`
      if (files.has(file) || !existsSync(process.env.DIST + file)) continue
      files.add(file)
      addNamedIn(built(file))
    }
  }
  addNamedIn(built('/index.html') + JSON.stringify(documents))
  return { files: [...files], digests: all.digests, documents }
}

/** A phone whose server has the app in versions that can be told by a mark on every page. */
async function startVersions(isInstalled = true, prepare?: (host: Page) => Promise<unknown>) {
  let mark = 'first'
  // A path in here gets the start page once: `delete` is true for the first request and takes the
  // path out, so the second gets the real file.
  let late = new Set<string>()
  const small = smallVersion()
  const asked: string[] = []
  let delay = 0
  const server = await startServer(0, async (request, response) => {
    const path = request.url!.split('?')[0]!
    asked.push(path)
    if (path === '/') await promiseTimeout(delay)
    response.setHeader('Vary', 'Origin')
    if (path === '/')
      response.setHeader('Content-Security-Policy', `frame-ancestors 'none'; frame-src 'self'`)
    // Under the mark `second`, `html lang` becomes `html data-second lang`, also in the pages
    // inside the JSON list, and the list's address becomes `/assets/second.json`. `no-cache` makes
    // the browser ask again before it uses a stored copy, so an old one can't hide a deployed
    // version.
    const send = (type: string, text: string) =>
      response
        .writeHead(200, { 'Content-Type': type, 'Cache-Control': 'no-cache' })
        .end(text.replaceAll('html lang', `html data-${mark} lang`).replaceAll(list, `/assets/${mark}.json`))
    // Some servers give their start page for a file that they don't have yet.
    if (late.delete(path) || path === '/') send(HTML, withSettings(built('/index.html'), request))
    else if (path === `/assets/${mark}.json`)
      send('application/json', JSON.stringify({ ...small, files: [...small.files, ownFile(mark)] }))
    else if (path.startsWith('/assets/own-'))
      response.writeHead(200, { 'Cache-Control': 'max-age=31536000, immutable' }).end()
    else if (path === '/icon.svg')
      send('image/svg+xml', `<svg xmlns="http://www.w3.org/2000/svg" id="${mark}" />`)
    else if (path.startsWith('/pages/')) send(HTML, built(path))
    else serveApp(request, response)
  })
  const phone = await startPhone({ start: '', beside: server, isInstalled, prepare })
  // A test could otherwise deploy the second version while the first is still being cached.
  if (isInstalled) await isWhole(phone, 'first')
  return {
    ...phone,
    timesAsked: (path: string) => asked.filter((other) => other === path).length,
    deploy: (next: string, missing = late) => void ([mark, late] = [next, missing]),
    slowDown: (ms: number) => void (delay = ms),
  }
}

/** Of one version only, with a digest in its name. */
const ownFile = (mark: string) => `/assets/own-${mark}.js`

/**
 * Each version has a cache named after its file list; the start page in it is taken as the sign
 * that the version is complete. Another tab of the same origin can stand in for `host`.
 */
const isWhole = ({ host }: Phone, mark: string) =>
  eventually(() =>
    host.evaluate(
      async (cacheName) => Boolean(await caches.match('/', { cacheName })),
      `/assets/${mark}.json`,
    ),
  ).toBe(true)

/**
 * A setter that does nothing: a frame given its document through the `srcdoc` property stays
 * without it.
 */
const withoutSrcdoc = (host: Page) =>
  host.addInitScript(() => Object.defineProperty(HTMLIFrameElement.prototype, 'srcdoc', { set() {} }))

test.each([
  ['today', undefined],
  ['whose worker serves only frames with an address', withoutSrcdoc],
])('a phone %s starts the newest version and opens its pages without the server', async (_kind, prepare) => {
  const phone = await startVersions(true, prepare)
  const comeOnline = () => phone.host.evaluate(() => void dispatchEvent(new Event('online')))
  // The first attempt gets the start page in place of the icon. The set is empty once that has
  // been served, and only then does the second event follow, which has to end in a complete
  // version.
  const late = new Set(['/icon.svg'])
  phone.deploy('second', late)
  await comeOnline()
  await eventually(() => late.size).toBe(0)
  await comeOnline()
  await isWhole(phone, 'second')
  const devtools = await phone.host.context().newCDPSession(phone.host)
  // Empties the HTTP cache but not Cache Storage, so with the server closed the pages can't come
  // from the former.
  await devtools.send('Network.clearBrowserCache')
  phone.server.close().closeAllConnections()

  // Others put marks of their own behind the address.
  await phone.host.evaluate(() => (location.hash = 'wechat_redirect'))
  await phone.host.reload()
  await phone.screen('vexa_home').locator('html[data-second]').getByText('重试').waitFor()
  expect(await phone.host.evaluate(async () => (await fetch('/icon.svg')).text())).toContain('second')
  await eventually(() => phone.host.locator('.splash').count()).toBe(0)
  await phone.screen('vexa_index').getByText('我的').click()
  await phone.screen('vexa_my_center_main').getByRole('heading', { name: '登录' }).waitFor()
  const about = await phone.open('about_list')
  await about.getByText('协会简介').waitFor()
  // The host page's policy holds for it too.
  const refused = await about.locator('body').evaluate(async (body) => {
    // Listens before the frame is added, as the violation could otherwise pass unheard.
    const refusal = new Promise<SecurityPolicyViolationEvent>((resolve) =>
      document.addEventListener('securitypolicyviolation', resolve),
    )
    body.append(Object.assign(document.createElement('iframe'), { src: 'https://elsewhere.example' }))
    return (await refusal).effectiveDirective
  })
  expect(refused).toBe('frame-src')
})

test('a phone as WeChat on iPhones, without a worker and written frames, starts the app and shows a web page', async () => {
  const phone = await startPhone({
    start: '',
    isOwn: true,
    async prepare(host) {
      await withoutSrcdoc(host)
      await host.addInitScript(() => Reflect.deleteProperty(Navigator.prototype, 'serviceWorker'))
    },
  })
  await phone.screen('vexa_home').getByRole('tab', { name: '最新' }).waitFor()
  // The same server under another host name is another origin, so the app can't look into this
  // frame as into its own pages.
  const site = phone.address.replace('localhost', '127.0.0.1')
  const viewer = await phone.open('vexa_wap_view_main', { WapUrl: `${site}/wap/about-statement.html` })
  const page = phone.host.frameLocator('iframe[title^="wap_webview_sub"]')
  await page.getByRole('heading', { name: 'Vexa协会隐私政策' }).waitFor()
  await viewer.getByRole('button', { name: '在浏览器中打开' }).waitFor()
})

test('a phone keeps the app without the files that an ad blocker refuses for their names', async () => {
  const refused = `**${ownFile('first')}`
  const phone = await startVersions(true, (host) => host.route(refused, (route) => route.abort()))
  const isKept = (path: string) =>
    phone.host.evaluate(async (path) => Boolean(await caches.match(path)), path)
  expect([await isKept(PICTURE), await isKept(ownFile('first'))]).toEqual([true, false])
})

test('a new version comes with the next start, and leaves an open tab its own', async () => {
  const phone = await startVersions()
  await phone.host.evaluate(() => caches.open('package-0.9.0'))
  phone.deploy('second')
  const tab = await phone.host.context().newPage()
  await tab.goto(phone.address)
  await tab.frameLocator('iframe[name="vexa_home"]').locator('html[data-second]').waitFor()
  await isWhole(phone, 'second')

  await (await phone.open('about_list')).getByText('协会简介').waitFor()
  await phone.screen('about_list').locator('html[data-first]').waitFor()
  const cacheNames = () => tab.evaluate(() => caches.keys())
  expect(await cacheNames()).toEqual(['/assets/first.json', '/assets/second.json'])
  // Both versions list this picture, yet the server gave it once: the second has to take it over
  // without asking.
  expect(phone.timesAsked(PICTURE)).toBe(1)
  await phone.host.close()
  // With the first tab closed, nobody uses the first version any more, and its cache has to go.
  await tab.reload()
  await eventually(cacheNames).toEqual(['/assets/second.json'])

  // A version that is taken back.
  phone.deploy('first')
  await tab.reload()
  await isWhole({ ...phone, host: tab }, 'first')
  // The first version's cache was gone, but its file was sent as `immutable` for a year, so the
  // browser can supply it without a second request.
  expect(phone.timesAsked(ownFile('first'))).toBe(1)
})

test('a tab that saves data keeps the pages of its own version', async () => {
  const phone = await startVersions(false)
  await eventually(() => phone.timesAsked('/assets/first.json')).toBe(1)
  // The request for the list doesn't tell when its answer has arrived, so the test gives it a
  // moment. Pages asked from the server after `deploy` would bear `data-second`.
  await phone.host.waitForTimeout(300)
  phone.deploy('second')
  await (await phone.open('about_list')).getByText('协会简介').waitFor()
  await phone.screen('about_list').locator('html[data-first]').waitFor()
})

test('a version that is too old gives way to that of a slow server; if that is too, the user can start it anew', async () => {
  const phone = await startVersions()
  phone.deploy('second')
  phone.slowDown(3500)
  phone.sample.answer('app-version.html', { code: 0, data: { version: '2.0.0', lowest: '2.0.0' } })
  // Set up before the reload, or the request could be over before anyone waits for it.
  const isSecondStart = phone.host.waitForRequest((request) => request.url().endsWith('?newest'))
  await phone.host.reload()
  await isSecondStart
  await phone.screen('vexa_home').locator('html[data-second]').waitFor()
  const update = phone.screen('vexa_home').getByText('立即更新')
  await update.waitFor()

  // The second version is below the lowest one allowed too, hence the button. All three changes
  // come before the tap, since it starts the app anew.
  phone.slowDown(0)
  phone.deploy('third')
  phone.sample.answer('app-version.html')
  await update.click()
  await phone.screen('vexa_home').locator('html[data-third]').getByRole('tab', { name: '最新' }).waitFor()
  expect(new URL(phone.host.url()).search).toBe('')
})

test('a version that turns out to be too old after an outage gives way once the user is back on the main pages', async () => {
  const phone = await startVersions()
  const { host } = phone
  await host.route(/app-version/, (route) => route.abort())
  await host.reload()
  await phone.screen('vexa_home').getByText('重试').waitFor()
  const about = await phone.open('about_list')
  await about.getByText('协会简介').waitFor()
  phone.sample.answer('app-version.html', { code: 0, data: { version: '2.0.0', lowest: '2.0.0' } })
  // Counted while the check is still blocked. The new answer is set before the block ends, so the
  // one further request is sure to get it.
  const checks = phone.sent('app-version.html').length
  await host.unrouteAll()
  await eventually(() => phone.sent('app-version.html')).toHaveLength(checks + 1)
  await host.waitForTimeout(1000)
  expect(await phone.pages()).toContain('about_list')
  const isSecondStart = host.waitForRequest((request) => request.url().endsWith('?newest'))
  await about.getByLabel('返回').click()
  await isSecondStart
})

test('a start that loses its first requests goes on by itself', async () => {
  const phone = await startPhone({ isOwn: true })
  for (const files of ['**/assets/index-*.js', '**/assets/wox_common_error*'])
    await phone.host.route(files, (route) => route.abort())
  await phone.host.goto(`${phone.address}/?`)
  await phone.host.waitForTimeout(500)
  await phone.host.unrouteAll()
  await phone.screen('vexa_home').getByRole('tab', { name: '最新' }).waitFor()
  await eventually(() => phone.host.locator('.splash').count()).toBe(0)
})

test.each([
  ['blocks all cookies, and so keeps nothing', true],
  ['has no storage', false],
])('a phone whose browser %s runs the app all the same', async (_how, isRefused) => {
  const phone = await startPhone({ isInstalled: true })
  // Takes effect with the next document, hence the `goto` below. The function is sent to the
  // browser as text, so the flag has to go along as an argument.
  await phone.host.addInitScript((isRefused) => {
    const refuse = (): any => {
      if (isRefused) throw new Error('The user blocks all cookies')
      return null
    }
    for (const name of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, name, { get: refuse })
    // Missing storage reads as null and leaves the rest of the browser working; blocked cookies
    // make the other stores and the worker fail as well.
    if (!isRefused) return
    IDBFactory.prototype.open = refuse
    // `async` turns the throw into a rejected promise, as callers of these methods expect; `open`
    // of IndexedDB throws at once.
    CacheStorage.prototype.match = CacheStorage.prototype.keys = async () => refuse()
    LockManager.prototype.request = ServiceWorkerContainer.prototype.register = async () => refuse()
  }, isRefused)
  await phone.host.goto(`${phone.address}/?`)
  await phone.screen('privacy_policy_main').getByText('同意', { exact: true }).click()
  await phone.screen('vexa_home').locator('.news-cell').first().waitFor()
  await eventually(() => phone.host.locator('.splash').count()).toBe(0)
  // The sample association's part of the host page has a panel that can't do without.
  const errors = phone.errors.splice(0).filter(({ stack }) => stack?.includes('/assets/'))
  expect(errors).toEqual([])
})
