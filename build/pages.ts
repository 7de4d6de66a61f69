/*
 * Turns the screens found under src/ into HTML documents, for the build and for the development
 * server. findPages maps each page's path to its source, and the plugin gives each document a
 * virtual module that imports this source and starts it. A build uses the map made in config; the
 * server makes a new one for each page request, so a new file is served without a restart.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join, relative, resolve, sep } from 'node:path'
import type { Plugin } from 'vite'

const root = resolve(import.meta.dirname, '..')
const template = join(root, 'src/page.html')

/** The document of a frame that is to become a page: it holds what all pages share. */
const BLANK = 'blank'

/**
 * Every pages/<path>.vue in a folder of src/ is a screen of its own, served as pages/<path>.html.
 * ONLY_PAGES names the few that one feature's tests need.
 */
export function findPages(): Map<string, string> {
  const folders = readdirSync(join(root, 'src'), { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isDirectory() && entry.name === 'pages')
    .map((entry) => join(entry.parentPath, entry.name))

  const pages = new Map<string, string>()
  for (const folder of folders) {
    for (const file of vueFiles(folder)) {
      const path = relative(folder, file).split(sep).join('/').slice(0, -'.vue'.length)
      const source = '/' + relative(root, file).split(sep).join('/')
      // The folder above pages/ is no part of the path: src/news/pages/a.vue and
      // src/mall/pages/a.vue would both be the page `a`.
      if (pages.has(path)) throw new Error(`Two files for the page ${path}: ${pages.get(path)} and ${source}`)
      pages.set(path, source)
    }
  }
  const only = process.env.ONLY_PAGES?.split(',').filter(Boolean)
  for (const path of pages.keys()) if (only?.length && !only.includes(path)) pages.delete(path)
  // Added after the selection, so ONLY_PAGES doesn't remove fixtures.
  if (process.env.FIXTURES) addFixtures(pages)
  return pages
}

/** For page tests only: tests/pages/<feature>/fixtures/<name>.vue is the page fixtures/<name>. */
function addFixtures(pages: Map<string, string>) {
  for (const file of vueFiles(join(root, 'tests/pages'))) {
    const source = '/' + relative(root, file).split(sep).join('/')
    const path = /fixtures\/.+(?=\.vue$)/.exec(source)?.[0]
    if (path && pages.has(path)) throw new Error(`Two files for ${path}: ${pages.get(path)} and ${source}`)
    if (path) pages.set(path, source)
  }
}

/**
 * A capital at the start of a file's or folder's name marks a part of a page: order/OrderCard.vue
 * is left out. A folder that can't be read counts as empty.
 */
function vueFiles(folder: string): string[] {
  try {
    return readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((name) => name.endsWith('.vue') && !/(^|[\\/])[A-Z]/.test(name))
      .map((name) => join(folder, name))
  } catch {
    return []
  }
}

export function pageDocuments(): Plugin {
  const entry = 'virtual:page/'
  const html = (path: string) => readFileSync(template, 'utf8').replaceAll('%PAGE%', `${entry}${path}`)
  let pages = new Map<string, string>()
  // Takes addresses as well as paths on disk. The root is cut off first, since a folder above the
  // project may be called pages too.
  const pathOf = (address: string) =>
    /\/pages\/(.+)\.html$/.exec(address.replace(root, '').replaceAll('\\', '/'))?.[1]

  return {
    name: 'page-documents',
    config() {
      pages = findPages()
      const documents = [BLANK, ...pages.keys()].map((path) => join(root, 'pages', `${path}.html`))
      return { build: { rolldownOptions: { input: [...documents, join(root, 'index.html')] } } }
    },
    resolveId(id) {
      // By Rollup's convention, the leading `\0` keeps other plugins from taking the id for a
      // file; load() below cuts it off again.
      if (id.startsWith(entry)) return `\0${id}`
      // These documents don't exist on disk, so the id is claimed here and load() fills the
      // template for it.
      if (pathOf(id)) return id
    },
    load(id) {
      if (id.startsWith(`\0${entry}`)) {
        const path = id.slice(entry.length + 1)
        // In this order: the theme comes before the styles of any component.
        const shared = `import '@/runtime/built_ins'\nimport '@/core/mouse'\nimport { startPage } from '@/core/page'`
        if (path === BLANK) return `${shared}\nimport '@/widgets/warm_up'`
        const source = pages.get(path)
        const failure = `import Failure from '@/widgets/answers/PageFailure.vue'`
        return source && `${shared}\n${failure}\nimport Page from '${source}'\nstartPage(Page, Failure)`
      }
      const path = pathOf(id)
      if (path) return html(path)
    },
    transformIndexHtml: (page) =>
      page.replace('%SETTINGS%', readFileSync(join(root, 'settings.json'), 'utf8')),
    configureServer(server) {
      server.middlewares.use(async (request, response, next) => {
        const address = (request.originalUrl ?? request.url ?? '').split('?')[0]!
        const path = pathOf(address)
        if (!path) return next()
        pages = findPages()
        if (!pages.has(path)) {
          response.statusCode = 404
          return response.end()
        }
        const served = html(path).replace(`"${entry}`, `"/@id/${entry}`)
        response.setHeader('Content-Type', 'text/html; charset=utf-8')
        response.end(await server.transformIndexHtml(address, served))
      })
    },
  }
}
