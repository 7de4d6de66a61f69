import { dirname, join, relative, resolve, sep } from 'node:path'

const root = resolve(import.meta.dirname, '..')
const LAYERS = ['runtime', 'core', 'navigation', 'widgets', 'features', 'sample']

/** Where a file lies; nowhere when it is no part of the app or of the sample association. */
function placeOf(file) {
  const [top, folder, ...rest] = relative(root, file).split(sep)
  if (top === 'sample') return { layer: 'sample' }
  if (top !== 'src' || !folder || folder.includes('.')) return
  const isPage = rest.slice(0, -1).includes('pages')
  // A page is a screen like any feature's, in whichever folder it lies.
  return { folder, isPage, layer: !isPage && LAYERS.includes(folder) ? folder : 'features' }
}

/** Why a file may not import that, if it may not. */
export function faultOf(file, specifier) {
  if (!/^(@\/|\.)/.test(specifier)) return
  const from = placeOf(file)
  const to = placeOf(
    specifier.startsWith('@/') ? join(root, 'src', specifier.slice(2)) : resolve(dirname(file), specifier),
  )
  if (!from || !to) return
  if (LAYERS.indexOf(to.layer) > LAYERS.indexOf(from.layer))
    return `${from.layer} may not use ${to.layer}: the layers are ${LAYERS.join(', ')}, each using only those before it.`
  if (to.isPage && to.folder !== from.folder)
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
