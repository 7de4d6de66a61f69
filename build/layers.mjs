import { dirname, join, relative, resolve, sep } from 'node:path'

const root = resolve(import.meta.dirname, '..')
/** A folder of src/ uses only those in the lines before its own. `pages` are the screens in the folders before it. */
const order = [
  ['runtime'],
  ['core'],
  ['navigation'],
  ['widgets'],
  ['pages'],
  ['wallet'],
  ['news', 'maps', 'loft_races'],
  ['account', 'pigeons', 'auction', 'dna', 'ceremony'],
  ['races', 'mall', 'activities', 'member_cards'],
  ['associations', 'live', 'referees'],
  ['follow'],
  ['lofts', 'shell'],
  ['cups'],
  ['search'],
]
const lineOf = (folder) => order.findIndex((line) => line.includes(folder))

/** Where a file lies; nowhere when it is no part of the app or of the sample association. */
function placeOf(file) {
  const [top, folder, ...rest] = relative(root, file).split(sep)
  if (top === 'sample') return { folder: top, line: order.length }
  if (top !== 'src' || !folder || folder.includes('.')) return
  const isPage = rest.slice(0, -1).includes('pages')
  return { folder, isPage, line: isPage ? Math.max(lineOf(folder), lineOf('pages')) : lineOf(folder) }
}

/** Why a file may not import that, if it may not. */
export function faultOf(file, specifier) {
  if (!/^(@\/|\.)/.test(specifier)) return
  const from = placeOf(file)
  const to = placeOf(
    specifier.startsWith('@/') ? join(root, 'src', specifier.slice(2)) : resolve(dirname(file), specifier),
  )
  if (!from || !to) return
  const isOwn = from.folder === to.folder
  if (from.line < 0) return `${from.folder} has no place yet in the order of build/layers.mjs.`
  if (to.line > from.line || (to.line === from.line && !isOwn))
    return `${from.folder} may not use ${to.folder}: see the order in build/layers.mjs.`
  if (to.isPage && !isOwn)
    return `The pages of ${to.folder} are its own: move what is shared into a module beside them.`
}

/** The linter's rule `layers/imports`. */
export default {
  meta: { name: 'layers' },
  rules: {
    imports: {
      create(context) {
        const check = ({ source }) => {
          const message = typeof source?.value === 'string' && faultOf(context.filename, source.value)
          if (message) context.report({ node: source, message })
        }
        return {
          ImportDeclaration: check,
          ImportExpression: check,
          ExportAllDeclaration: check,
          ExportNamedDeclaration: check,
        }
      },
    },
  },
}
