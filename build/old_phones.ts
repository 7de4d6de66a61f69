import type { CompatData, Identifier } from '@mdn/browser-compat-data'
import { createRequire } from 'node:module'
import type { Plugin } from 'vite'

/** The oldest phones that the app runs on. */
const oldest = { safari_ios: 15.4, chrome_android: 100 } as const

/** By `src/runtime/built_ins.ts`. */
export const supplied = ['AbortSignal.any', 'AbortSignal.timeout', 'URL.canParse']

/** Whose methods are told by their names alone; the names of others are too common. */
const owners = /^(Array|String|Set|Iterator|Document|Element|HTML(|Form|Input|Select|Dialog)Element)$/
const globals: Record<string, string> = { Navigator: 'navigator', Crypto: 'crypto', Screen: 'screen' }
/** Also the names of the app's own methods, or of older built-ins. */
const commonNames = ['drop', 'take', 'toArray', 'includes', 'join', 'chunks', 'windows', 'when', 'close']

function isThere({ __compat }: Identifier) {
  return Object.entries(oldest).every(([browser, version]) =>
    [__compat?.support[browser as keyof typeof oldest] ?? []]
      .flat()
      .some(
        ({ version_added, prefix, alternative_name, flags }) =>
          !prefix &&
          !alternative_name &&
          !flags &&
          parseFloat(`${version_added}`.replace('≤', '')) <= version,
      ),
  )
}

/** As they are written: `Promise.try`, `navigator.wakeLock`, `.showPopover(`, `requestIdleCallback(`. */
function listLacking() {
  const { api, javascript }: CompatData = createRequire(import.meta.url)('@mdn/browser-compat-data')
  const lacking = new Set<string>()
  const there = new Set(commonNames.map((name) => `.${name}(`))
  const members = (owner: Identifier) =>
    Object.entries(owner).filter(([name]) => name !== '__compat') as [string, Identifier][]
  const intl = members(javascript.builtins!.Intl!).map(([name, data]) => [`Intl.${name}`, data] as const)

  for (const [owner, data] of [...members(api), ...members(javascript.builtins!), ...intl]) {
    if (!isThere(data)) lacking.add(`${owner}(`)
    for (const [key, member] of members(data)) {
      const name = key.replace(/_static$/, '')
      if (isThere(member) || supplied.includes(`${owner}.${name}`))
        there.add(`.${name}(`).add(`${owner}.${name}`)
      else if (owner === 'Window') lacking.add(`${name}(`).add(`window.${name}`)
      else if (owners.test(owner)) lacking.add(`.${name}(`).add(`${owner}.${name}`)
      else lacking.add(`${globals[owner] ?? owner}.${name}`)
    }
  }
  for (const name of there) lacking.delete(name)
  return lacking
}

let lacking: Set<string> | undefined

/** What a script uses that the oldest phones lack, unless it asks first: `'x' in y`, `if (y.x`, `typeof x`, `x?.`. */
export function tooNew(code: string): string[] {
  lacking ??= listLacking()
  const uses = [
    /(?<![\w$.])[A-Za-z]+\.\w+/g,
    /\.\w+\(/g,
    /(?<![\w$.])\w+\(/g,
    /(?<![\w$.])Intl\.\w+\(/g,
  ].flatMap((pattern) => code.match(pattern) ?? [])
  const found = [...new Set(uses)].filter((use) => {
    if (!lacking!.has(use)) return false
    const name = /(\w+)\(?$/.exec(use)![1]
    const asks = `['"]${name}['"] in |(if \\(|typeof |!)[\\w.]*\\b${name}\\b(?!\\()|\\b${name}(\\?\\.| &&| \\?)`
    const isOwn = `(function|class|const|let) ${name}\\b|import [^'"]*\\b${name}\\b`
    return !new RegExp(`${asks}|${isOwn}`).test(code)
  })
  // The one piece of syntax that can't be rewritten.
  return /\(\?<[=!]/.test(code) ? [...found, 'a look-behind in a regular expression'] : found
}

/** Rewrites syntax and styles for the oldest phones, and refuses built-ins that they lack. */
export function oldPhones(): Plugin {
  const { safari_ios, chrome_android } = oldest
  const target = [`ios${safari_ios}`, `safari${safari_ios}`, `chrome${chrome_android}`]
  let src = ''
  return {
    name: 'old-phones',
    apply: 'build',
    enforce: 'pre',
    config: () => ({ build: { target } }),
    configResolved: ({ root }) => void (src = `${root}/src/`),
    transform: {
      filter: { id: /\/src\/.*\.(ts|vue|css)$/ },
      handler(code, id) {
        if (!id.startsWith(src) || id.includes('?')) return
        const phones = `iOS ${safari_ios} or Chromium ${chrome_android}`
        const style = /:has\(|color-mix\(|@container|\d[dsl]vh\b/.exec(code.replace(/@supports[^]*?\n}/g, ''))
        if (style)
          this.warn(`${id}: ${phones} ignores "${style[0]}"; where it is only polish, put it in @supports`)
        const found = id.endsWith('.css') ? [] : tooNew(code.replace(/<style[^]*/, ''))
        if (found.length)
          this.error(
            `${phones} lacks ${found.join(', ')}: ask for it first, or add it to runtime/built_ins.ts`,
          )
      },
    },
  }
}
