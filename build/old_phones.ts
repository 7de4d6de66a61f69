/*
 * Keeps the built app within what the oldest phones can run. A set of missing built-ins is made
 * once from the browser data, and tooNew searches the text of a source for them, without knowing
 * any types. The plugin passes the scripts and components of src/ through that search and stops
 * the build on a find, while styles that are too new only bring a warning. It also sets the
 * build's target and adds a PostCSS step that writes older forms of some properties.
 */
import type { CompatData, Identifier } from '@mdn/browser-compat-data'
import { createRequire } from 'node:module'
import type { CSSOptions, Plugin } from 'vite'

/** The oldest phones that the app runs on. */
const oldest = { safari_ios: 15.4, chrome_android: 86 } as const

/** By `src/runtime/built_ins.ts`. */
export const supplied = [
  'AbortSignal.any',
  'AbortSignal.timeout',
  'Array.prototype.at',
  'Array.prototype.findLast',
  'Array.prototype.findLastIndex',
  'HTMLElement.prototype.inert',
  'Object.hasOwn',
  'reportError',
  'String.prototype.at',
  'URL.canParse',
]

/** Whose methods are told by their names alone; the names of others are too common. */
const owners = /^(Array|String|Set|Iterator|Document|Element|HTML(|Form|Input|Select|Dialog)Element)$/
/**
 * Scripts use the instance, not the interface: `wakeLock` of Navigator is listed as
 * `navigator.wakeLock`. An owner without an entry here keeps its own name.
 */
const globals: Record<string, string> = { Navigator: 'navigator', Crypto: 'crypto', Screen: 'screen' }
/** Also the names of the app's own methods, or of older built-ins. */
const commonNames = ['drop', 'take', 'toArray', 'includes', 'join', 'chunks', 'windows', 'when', 'close']

/**
 * Both browsers need one entry without prefix, other name or flag. `≤13` is read as 13 and passes
 * for 15.4; missing data gives an empty list and a version of `false` becomes NaN, so both count
 * as lacking.
 */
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
  // Collects names that at least one owner has on the oldest phones. A search by name alone can't
  // tell the owner, so one such owner clears the name for all.
  const there = new Set(commonNames.map((name) => `.${name}(`))
  const members = (owner: Identifier) =>
    Object.entries(owner).filter(([name]) => name !== '__compat') as [string, Identifier][]
  // The constructors in Intl lie one level deeper than other built-ins, so they are added as
  // owners of their own.
  const intl = members(javascript.builtins!.Intl!).map(([name, data]) => [`Intl.${name}`, data] as const)

  for (const [owner, data] of [...members(api), ...members(javascript.builtins!), ...intl]) {
    if (!isThere(data) && !supplied.includes(owner)) lacking.add(`${owner}(`)
    for (const [key, member] of members(data)) {
      // The data marks static members of web APIs with a suffix that no code contains:
      // `timeout_static` has to become `timeout`.
      const name = key.replace(/_static$/, '')
      const isSupplied = [`${owner}.${name}`, `${owner}.prototype.${name}`].some((path) =>
        supplied.includes(path),
      )
      // Members of Window are also written bare, those of the common owners follow any value, as
      // in `.toSorted(`, and the rest count only with their owner in front.
      if (isThere(member) || isSupplied) there.add(`.${name}(`).add(`${owner}.${name}`)
      else if (owner === 'Window') lacking.add(`${name}(`).add(`window.${name}`)
      else if (owners.test(owner)) lacking.add(`.${name}(`).add(`${owner}.${name}`)
      else lacking.add(`${globals[owner] ?? owner}.${name}`)
    }
  }
  // This has to come last: an owner that has the name may be met after one that lacks it.
  for (const name of there) lacking.delete(name)
  return lacking
}

let lacking: Set<string> | undefined

/** What a script uses that the oldest phones lack, unless it asks first: `'x' in y`, `if (y.x`, `typeof x`, `x?.`. */
export function tooNew(code: string): string[] {
  lacking ??= listLacking()
  // One pattern for each way in which names are listed. The look-behinds let a match begin only at
  // the start of a chain: `a.b.c` gives `a.b`, not `b.c`. Intl has its own pattern because the
  // first one leaves out the bracket.
  const uses = [
    /(?<![\w$.])[A-Za-z]+\.\w+/g,
    /\.\w+\(/g,
    /(?<![\w$.])\w+\(/g,
    /(?<![\w$.])Intl\.\w+\(/g,
  ].flatMap((pattern) => code.match(pattern) ?? [])
  const found = [...new Set(uses)].filter((use) => {
    if (!lacking!.has(use)) return false
    const name = /(\w+)\(?$/.exec(use)![1]
    // Asking once anywhere in the source clears every use of the name in it. A call right after
    // `if (` is itself a use and doesn't count as asking, hence the `(?!\\()`.
    const asks = `['"]${name}['"] in |(if \\(|typeof |!)[\\w.]*\\b${name}\\b(?!\\()|\\b${name}(\\?\\.| &&| \\?)`
    // A name that the source declares or imports itself isn't the built-in.
    const isOwn = `(function|class|const|let) ${name}\\b|import [^'"]*\\b${name}\\b`
    return !new RegExp(`${asks}|${isOwn}`).test(code)
  })
  // What can't be rewritten.
  if (/\(\?<[=!]/.test(code)) found.push('a look-behind in a regular expression')
  const style = /:(is|where|has)\(|:not\([^()]*[ ,]|\binset:/.exec(code)
  if (style) found.push(`"${style[0]}" in a script`)
  return found
}

/** Also lists of selectors with a blank in one of them. */
const tooNewStyle = /:(has|where)\(|:(is|not)\([^()]*[^\s,(] [^()]*\)|color-mix\(|@container|\d[dsl]vh\b/

/** Of what stands for several. */
const sides = {
  inset: ['top', 'right', 'bottom', 'left'],
  'margin-block': ['margin-top', 'margin-bottom'],
  'margin-inline': ['margin-left', 'margin-right'],
  'padding-block': ['padding-top', 'padding-bottom'],
  'padding-inline': ['padding-left', 'padding-right'],
}

/** Vite itself rewrites styles that have no variable in them, and need only other words for the same. */
const css: CSSOptions = {
  postcss: {
    plugins: [
      {
        postcssPlugin: 'old-phones',
        Once(root, { list, AtRule }) {
          root.walkDecls((style) => {
            const { prop, value, parent } = style
            // The copy of the rule comes right after the original with the same selector, so it
            // wins where the feature is missing. The walk goes on into this copy: its declarations
            // must not match a branch below again, as `visible` doesn't match `auto`.
            const without = (feature: string, styles: Record<string, string>) => {
              const rule = parent!.clone().removeAll()
              for (const [prop, value] of Object.entries(styles)) rule.append(style.clone({ prop, value }))
              parent!.after(new AtRule({ name: 'supports', params: `not (${feature})`, nodes: [rule] }))
            }
            if (prop in sides && /\b(var|env)\(/.test(value)) {
              const given = list.space(value)
              // A missing value is taken from two places before, or else from the first: `inset: 0
              // var(--a)` gives top 0, right var(--a), bottom 0 and left var(--a).
              for (const [place, side] of sides[prop as keyof typeof sides].entries())
                style.cloneBefore({ prop: side, value: given[place] ?? given[place - 2] ?? given[0]! })
              style.remove()
            } else if (prop === 'aspect-ratio' && !value.startsWith('auto')) {
              // `runtime/built_ins.ts` hears of the animation, and measures the width.
              const height = `calc(var(--own-width) / (${value}))`
              // The inner brackets keep the ratio whole: a width of 320px with `16 / 9` gives
              // 180px, where 320 / 16 / 9 would give about 2.
              without('aspect-ratio: 1', { height, animation: 'has-ratio 1ms' })
            } else if (prop === 'content-visibility' && value === 'auto')
              without('contain-intrinsic-size: auto 1px', { 'content-visibility': 'visible' })
          })
        },
      },
    ],
  },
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
    config: () => ({ build: { target }, css }),
    configResolved: ({ root }) => void (src = `${root}/src/`),
    transform: {
      filter: { id: /\/src\/.*\.(ts|vue|css)$/ },
      handler(code, id) {
        // The filter also matches a src/ folder elsewhere. An id with a query stands for a part of
        // a file, such as a component's style block, and the file itself is searched whole.
        if (!id.startsWith(src) || id.includes('?')) return
        const phones = `iOS ${safari_ios} or Chromium ${chrome_android}`
        const style = tooNewStyle.exec(code.replace(/@supports[^]*?\n}/g, ''))
        if (style)
          this.warn(`${id}: ${phones} ignores "${style[0]}"; where it is only polish, put it in @supports`)
        // Of a component, everything before its first style block is searched, the template
        // included.
        const found = id.endsWith('.css') ? [] : tooNew(code.replace(/<style[^]*/, ''))
        if (found.length)
          this.error(
            `${phones} lacks ${found.join(', ')}: ask for it first, or add it to runtime/built_ins.ts`,
          )
      },
    },
  }
}
