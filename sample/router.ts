const PART = /\{(\w+)(?::([^}]+))?\}/g
const KEY = '[^/-]+'
const KINDS: Record<string, string> = { number: '\\d+', any: '.+' }

const ruleOf = (name: string, kind = name === 'page' ? 'number' : KEY) => KINDS[kind] ?? kind
const escaped = (text: string) => text.replace(/[.?+*^$()[\]|\\]/g, '\\$&')

function compile(route: string) {
  const pieces = route.split(/(\{[^}]+\})/)
  const rules = [...route.matchAll(PART)].map(([, name, kind]) => ruleOf(name, kind))
  const source = pieces.map((piece, index) =>
    index % 2
      ? piece.replace(PART, (_all, name, kind) => `(?<${name}>${ruleOf(name, kind)})`)
      : escaped(piece),
  )
  return {
    pattern: new RegExp(`^${source.join('')}$`),
    fixedSigns: rules.length ? route.replace(PART, '').length : Number.MAX_SAFE_INTEGER,
    looseness: rules.reduce((sum, rule) => sum + (rule === KINDS.any ? 2 : rule === KEY ? 1 : 0), 0),
  }
}

/**
 * Finds the handler of a path. The parts of a route in braces become its keys:
 * `{key}` is anything without a dash or a slash, `{page}` and `{id:number}` are digits, `{ring:any}` is anything,
 * and `{action:follow|cancel}` is what that regular expression matches.
 * A fixed route wins, then the one with more fixed signs, then the one with the stricter parts.
 */
export function createRouter<Handler>(tables: (Record<string, Handler> | undefined)[]) {
  const known = new Set<string>()
  const routes = tables
    .flatMap((table) => Object.entries(table ?? {}))
    .map(([route, handler]) => {
      const compiled = compile(route)
      const shape = compiled.pattern.source.replace(/\?<\w+>/g, '')
      if (known.has(shape)) console.warn(`Two features of the sample association answer ${route}`)
      known.add(shape)
      return { ...compiled, handler }
    })
    .sort((one, other) => other.fixedSigns - one.fixedSigns || one.looseness - other.looseness)

  return (path: string) => {
    const route = routes.find(({ pattern }) => pattern.test(path))
    return route && { handler: route.handler, keys: { ...route.pattern.exec(path)!.groups } }
  }
}
