/*
 * Builds a fixture component into a script and a stylesheet held in memory, and lets the phone
 * open it like a page of the app. `openFixture` takes the files from a cache or starts the build,
 * answers the requests for them and for the HTML through routes, and only then opens the page,
 * because the routes must stand before the first request.
 */
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import { resolve } from 'node:path'
import components from 'unplugin-vue-components/vite'
import { build, type Rolldown } from 'vite'
import type { PagePath } from '../../../src/core/windows'
import type { startPhone } from '../phone'

/**
 * Holds promises, not files, so that calls which come while a fixture is still being built share
 * that build.
 */
const built = new Map<string, Promise<Record<string, string | Uint8Array>>>()

async function buildFixture(name: string) {
  const entry = `
    import Page from ${JSON.stringify(resolve(import.meta.dirname, `fixtures/${name}.vue`))}
    import { startPage } from '@/core/page'
    startPage(Page)`
  // The names `page.js` and `style.css` are fixed because the HTML in `openFixture` asks for them;
  // without CSS splitting, all styles end up in the one sheet.
  const { output } = (await build({
    configFile: false,
    logLevel: 'error',
    base: '/fixture/',
    plugins: [
      vue(),
      components({ dirs: [], dts: false, resolvers: [VantResolver()] }),
      {
        name: 'entry',
        resolveId: (id) => (id === 'entry' ? id : undefined),
        load: (id) => (id === 'entry' ? entry : undefined),
      },
    ],
    resolve: { alias: { '@': resolve('src') } },
    define: { __APP_VERSION__: '"test"' },
    build: {
      write: false,
      cssCodeSplit: false,
      rolldownOptions: {
        input: 'entry',
        output: { entryFileNames: 'page.js', assetFileNames: '[name][extname]' },
      },
    },
  })) as Rolldown.RolldownOutput
  return Object.fromEntries(
    output.map((file) => [file.fileName, file.type === 'chunk' ? file.code : file.source]),
  )
}

/** Opens a file of `fixtures/` as a page, for widgets that no screen has yet. */
export async function openFixture(phone: Awaited<ReturnType<typeof startPhone>>, name: string) {
  if (!built.has(name)) built.set(name, buildFixture(name))
  const files = await built.get(name)!
  await phone.host.route('**/fixture/**', (route) => {
    // `/fixture/page.js` becomes `page.js`, the key under which the build returned the file.
    const file = new URL(route.request().url()).pathname.replace('/fixture/', '')
    const contentType = file.endsWith('.css') ? 'text/css' : 'text/javascript'
    return route.fulfill({ body: Buffer.from(files[file]!), contentType })
  })
  // The star after `.html` lets the address carry a query.
  await phone.host.route(`**/pages/${name}.html*`, (route) =>
    route.fulfill({
      contentType: 'text/html; charset=utf-8',
      body: `<!doctype html><html lang="zh-CN"><head><link rel="stylesheet" href="/fixture/style.css">
        <script type="module" src="/fixture/page.js"></script></head><body><div id="app"></div></body></html>`,
    }),
  )
  return phone.open(name as PagePath)
}
