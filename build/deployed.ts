import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'
import settings from '../settings.json' with { type: 'json' }

/** The pages of every start, and the spare frames' own. */
const startPages = ['blank', 'index', 'vexa_index', 'vexa_home']

/**
 * A digest of what the host page is to its pages. An update package brings pages only: built with another runtime, they
 * would ask the host page for what it doesn't have.
 */
function digestOfRuntime(root: string) {
  const folder = `${root}/src/runtime`
  const hash = createHash('sha256').update(Object.keys(settings).toSorted().join())
  for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' }).toSorted())
    if (/(?<!\.test)\.ts$/.test(name)) hash.update(readFileSync(`${folder}/${name}`))
  return hash.digest('hex').slice(0, 16)
}

/**
 * Writes into the host page the address of a list of all that a phone keeps of this version, and what the start will
 * ask for: left to find that out step by step, a phone on a slow network waits for one file after the other.
 */
export function deployedVersion(): Plugin {
  let publicDir = ''
  let runtime = ''
  return {
    name: 'deployed-version',
    apply: 'build',
    configResolved(config) {
      publicDir = config.publicDir
      runtime = digestOfRuntime(config.root)
    },
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        const host = bundle['index.html']
        if (host?.type !== 'asset') return this.error('There is no host page')
        const documents: Record<string, string> = {}
        const pictures = readdirSync(`${publicDir}/images`, { recursive: true, encoding: 'utf8' })
          .filter((name) => /\.\w+$/.test(name))
          .map((name) => `/images/${name.replaceAll('\\', '/')}`)
        // Their names don't change with the content.
        const digests = Object.fromEntries(
          ['/icon.svg', ...pictures].map((file) => [
            file,
            createHash('sha256')
              .update(readFileSync(publicDir + file))
              .digest('hex'),
          ]),
        )
        const files = Object.keys(digests)
        for (const [name, file] of Object.entries(bundle)) {
          if (name.startsWith('assets/')) files.push(`/${name}`)
          else if (file.type === 'asset' && name.startsWith('pages/'))
            documents[`/${name}`] = `${file.source}`
        }
        // A change of the host page alone, such as its settings, makes a new version too.
        const source = JSON.stringify({ files, digests, documents, host: host.source })
        const list = this.emitFile({ type: 'asset', name: 'files.json', source })

        const first = Object.fromEntries(
          startPages.map((page) => [`/pages/${page}.html`, documents[`/pages/${page}.html`]!]),
        )
        const deployed = JSON.stringify({ list: `/${this.getFileName(list)}`, runtime, documents: first })
        const html = `${host.source}`
        const asked = new Set(JSON.stringify(first).match(/\/assets\/[\w.-]+/g))
        const preloads = [...asked]
          .filter((file) => !html.includes(file))
          .map((file) => ({ file, kind: file.endsWith('.css') ? 'style' : 'script' }))
          .map(({ file, kind }) => `<link rel="preload" as="${kind}" crossorigin href="${file}">`)
        const added = [
          ...preloads,
          `<script id="deployed" type="application/json">${deployed.replaceAll('<', '\\u003c')}</script>`,
        ]
        host.source = html
          .replace('</head>', () => `${added.join('\n')}\n</head>`)
          // Without its script, the host page can do nothing but try again.
          .replace('<script type="module"', '$& onerror="setTimeout(() => location.reload(), 3000)"')
      },
    },
  }
}
