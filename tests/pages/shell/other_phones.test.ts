/*
 * Runs the app in browsers that lack something, and checks the built files that such browsers
 * depend on. The first tests change a browser by scripts or rewritten styles that act before the
 * app loads, and then use the app as a user would. The later ones need no browser: they read the
 * build from the folder that DIST names, starting from the assets that a page's HTML mentions.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { expect, test } from 'vitest'
import { supplied } from '../../../build/old_phones'
import { baseModules } from '../../../build/shared'
import { newsArticles } from '../../../sample/news/articles'
import { eventually, startPhone } from '../phone'

/** Runs in every document: as in an old browser, signals have no reason and end no listeners. */
const makeOld = `if (!globalThis.isOld) {
  ${supplied.map((name) => `delete ${name};`).join('')}
  delete AbortSignal.prototype.reason
  const { addEventListener } = EventTarget.prototype
  EventTarget.prototype.addEventListener = function (type, listener, options) {
    const known = typeof options === 'object' ? { ...options, signal: undefined } : options
    addEventListener.call(this ?? globalThis, type, listener, known)
  }
  const { supports } = CSS
  CSS.supports = (...style) => style[0] !== 'aspect-ratio' && supports(...style)
  globalThis.isOld = true
}`

test('a phone without the newer built-ins and styles starts the app and reads an article', async () => {
  const phone = await startPhone({ isOwn: true })
  const { host } = phone
  await host.addInitScript(makeOld)
  // The order matters: the fallback's condition is first turned into one that holds, then the
  // property is renamed to a custom one without effect. The other way round, the condition would
  // no longer be found.
  await host.route('**/*.css', async (route) => {
    const answer = await route.fetch()
    const styles = (await answer.text())
      .replaceAll('@supports not (aspect-ratio:1)', '@supports (height:1px)')
      .replaceAll('aspect-ratio:', '--unknown:')
    await route.fulfill({ response: answer, body: styles })
  })
  // Loads the app anew, now with the script and the altered styles.
  await host.goto(new URL(host.url()).origin)
  const article = newsArticles.find(({ writer, style }) => writer && style)!
  const cell = phone.screen('vexa_home').locator('.news-cell', { hasText: article.title })
  const heightOfPicture = async () => {
    const { width, height } = (await cell.locator('.news-picture').first().boundingBox())!
    return height / width
  }
  // Without aspect-ratio the fallback must give the picture its shape of 3 to 2; one digit of
  // precision allows a difference of 0.05.
  await eventually(heightOfPicture).toBeCloseTo(2 / 3, 1)
  await cell.click()
  await phone.screen('read_news').getByText(article.text.at(-1)!).waitFor()

  // The element's real frame is needed here, as a frame locator cannot evaluate.
  const reader = (await (await host.locator('iframe[name="read_news"]').elementHandle())!.contentFrame())!
  // Shows that the built-ins were deleted in this frame too, and so must have been supplied in it.
  expect(await reader.evaluate('isOld')).toBe(true)
  for (const name of supplied) {
    // Array.prototype.at, for example, splits at its last dot into the owner Array.prototype and
    // the member at; a name without a dot belongs to globalThis.
    const [, owner = 'globalThis', member] = /(?:(.+)\.)?(.+)/.exec(name)!
    expect(await reader.evaluate(`'${member}' in ${owner}`), name).toBe(true)
  }
  const found = await reader.evaluate(() => {
    const numbers = [1, 2, 3]
    const isSmall = (number: number) => number < 3
    const heard: string[] = []
    const controller = new AbortController()
    // The second event comes after the abort, so it is heard only if the signal fails to end the
    // listener.
    addEventListener('heard', () => heard.push('event'), { signal: controller.signal })
    dispatchEvent(new Event('heard'))
    controller.abort('stopped')
    dispatchEvent(new Event('heard'))
    return [
      numbers.at(-1),
      'ab'.at(-2),
      numbers.findLast(isSmall),
      [3].findLastIndex(isSmall),
      heard,
      controller.signal.reason,
    ]
  })
  // The last number, the letter two from the end, the last number below 3, no index in a list
  // without one, one event heard, and the reason of the abort.
  expect(found).toEqual([3, 'a', 2, -1, ['event'], 'stopped'])
})

test('before iOS 17, where what has been inert scrolls no more, a page below a picker is only out of use', async () => {
  const phone = await startPhone({
    as: '10026001',
    isOwn: true,
    prepare: (host) =>
      host.addInitScript(() => {
        // Denies contain-intrinsic-size, which Safari knows from 17 on, and leaves other questions
        // to the browser.
        const { supports } = CSS
        CSS.supports = (...style: string[]) =>
          style[0] !== 'contain-intrinsic-size' && supports(...(style as [string, string]))
      }),
  })
  await phone.open('ban_jiang/ceremony_signup_index_main', { SignupUniqueKey: 'luntan' })
  await phone.screen('ban_jiang/ceremony_signup_index_sub').getByText('我要报名').click()
  const form = phone.screen('ban_jiang/ceremony_signup_info_sub')
  await form.getByPlaceholder('请选择参加人数').click()
  await form.locator('.van-picker').waitFor()
  // The page must not become inert, since it could not scroll afterwards; the tap below shows that
  // it is out of use all the same.
  expect(await form.locator('#app').evaluate((page: HTMLElement) => page.inert)).toBe(false)
  await phone.screen('ban_jiang/ceremony_signup_info_main').getByText('确定').click()
  await phone.toast('请先完成选择')
})

test('only a browser that is too old for the app reads so, and needs no script for it', async () => {
  const { host, address } = await startPhone()
  // Without scripts the notice can depend on nothing but HTML and styles.
  const context = await host.context().browser()!.newContext({ javaScriptEnabled: false })
  const page = await context.newPage()
  const notice = page.getByText('浏览器版本太旧')
  await page.goto(address)
  await page.getByText('Vexa协会', { exact: true }).waitFor()
  expect(await notice.isVisible()).toBe(false)
  await page.route('**/*.css', async (route) => {
    const answer = await route.fetch()
    // No browser knows the new selector, so the styles' own test for support fails as in an old
    // one.
    const styles = (await answer.text()).replace('selector(:focus-visible)', 'selector(:yet-to-come)')
    await route.fulfill({ response: answer, body: styles })
  })
  await page.reload()
  // Playwright clicks what is visible only, so this also proves that the notice shows.
  await notice.click()
  await context.close()
})

test('what is kept after the browser has ended its connections outlasts a restart', async () => {
  const { host } = await startPhone({ isOwn: true })
  // Goes through the app's own SQL plugin in the first window; a statement that begins with SELECT
  // returns rows, others just a code.
  const ask = (sql: string) =>
    host.evaluate((sql) => {
      const { plugin } = phone.windows.list[0]!.frame.runtime!
      const option = { dbName: 'test', sql }
      return sql.startsWith('SELECT') ? plugin.selectSQL(option) : plugin.execSQL(option)
    }, sql)
  expect(await ask('CREATE TABLE notes (text)')).toEqual({ code: 0 })
  await host.evaluate(() => {
    // WebKit gives a document that has lost one no other.
    const refuse = () => {
      throw new DOMException('The database connection is closing.', 'InvalidStateError')
    }
    // Closes both ways to the database: a transaction on the open connection, and a new
    // connection. The reload brings the real methods back, as these belong to the document.
    IDBDatabase.prototype.transaction = IDBFactory.prototype.open = refuse
  })
  expect(await ask(`INSERT INTO notes VALUES ('kept')`)).toEqual({ code: 0 })
  await host.reload()
  await host.waitForFunction(() => phone.windows.list[0]?.ready)
  // The row was written while the database refused, and must be there after the restart.
  expect(await ask('SELECT * FROM notes')).toEqual({ code: 0, selectDataList: [{ text: 'kept' }] })
})

test('the manifest keeps the installed app upright, and its icons are there', async () => {
  const { host } = await startPhone()
  const { orientation, widths } = await host.evaluate(async () => {
    const { href } = document.querySelector<HTMLLinkElement>('link[rel=manifest]')!
    const { orientation, icons } = await (await fetch(href)).json()
    const pictures = (icons as { src: string }[]).map(({ src }) => Object.assign(new Image(), { src }))
    // decode rejects for a file that is missing or no picture, and the natural width is known only
    // after it.
    await Promise.all(pictures.map((picture) => picture.decode()))
    return { orientation, widths: pictures.map(({ naturalWidth }) => naturalWidth) }
  })
  expect(orientation).toBe('portrait')
  expect(widths).toEqual(expect.arrayContaining([192, 512]))
})

const built = (path: string) => readFileSync(`${process.env.DIST}/${path}`, 'utf8')
/**
 * The assets that a built page names, in their order in the HTML, which for styles is the order of
 * the cascade.
 */
const filesOf = (page: string) => built(`pages/${page}.html`).match(/assets\/[^"]+/g)!

test('on every page the styles of the kit come first, then the theme, then all others', () => {
  // The blank page stands for what pages have in common: its first style sheet is the kit's, its
  // second the theme.
  const [kit, base] = filesOf('blank').filter((file) => file.endsWith('.css')) as [string, string]
  // The doubled :root outweighs the kit's single one, so the theme's variables win.
  expect(built(base)).toMatch(/^:root:root\{/)
  const assets = readdirSync(`${process.env.DIST}/assets`).map((name) => `assets/${name}`)
  // Each of the kit's components begins with its variables.
  const ofKit = assets.filter((file) => file.endsWith('.css') && /:root,:host\{--van-/.test(built(file)))
  expect(ofKit).toEqual([kit])
  // Pages also lie in subfolders, hence the recursive listing.
  const pages = readdirSync(`${process.env.DIST}/pages`, { recursive: true, encoding: 'utf8' })
  for (const page of pages.filter((name) => name.endsWith('.html'))) {
    // filesOf adds the ending itself.
    const styles = filesOf(page.slice(0, -'.html'.length)).filter((file) => file.endsWith('.css'))
    expect(styles.slice(0, 2), page).toEqual([kit, base])
  }
})

test('no style stands for several with a variable in it, which the oldest phones pass over', () => {
  // Finds inset and the block and inline shorthands with var or env anywhere in the value:
  // "inset:0 var(--a)" matches, "inset:0" does not.
  const short = /[{;](inset|(margin|padding)-(block|inline)):[^;}]*\b(var|env)\([^;}]*/g
  const files = readdirSync(`${process.env.DIST}/assets`).filter((name) => name.endsWith('.css'))
  expect(files.flatMap((name) => built(`assets/${name}`).match(short) ?? [])).toEqual([])
})

test('what every page loads is there to be loaded, and leaves the home page room on a slow network', () => {
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
  // Folders are listed without the slash that they end with among the base modules, so it is
  // removed before comparing.
  expect(baseModules.filter((path) => !sources.includes(path.replace(/\/$/, '')))).toEqual([])
  // Each file is compressed by itself, as it would be sent, and the sizes are added.
  const bytes = filesOf('blank').reduce((sum, file) => sum + gzipSync(built(file)).length, 0)
  expect(bytes).toBeLessThan(120_000)
  // What serves the mouse is loaded on demand, though it lies in core/.
  expect(filesOf('blank').filter((file) => built(file).includes('dragstart'))).toEqual([])
})
