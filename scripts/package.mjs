import { zipSync } from 'fflate'
import { createHash } from 'node:crypto'
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, relative, sep } from 'node:path'

/** The built app as a resource package, which phones install by themselves. The host page isn't part of it. */
export function packApp(dist) {
  const [, deployed] = /<script id="deployed"[^>]*>(.+)<\/script>/.exec(
    readFileSync(join(dist, 'index.html'), 'utf8'),
  )
  const { runtime } = JSON.parse(deployed)
  const files = readdirSync(dist, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name))
    .map((file) => [relative(dist, file).split(sep).join('/'), readFileSync(file)])
    .filter(([path]) => path.includes('/'))
  const data = zipSync(Object.fromEntries(files), { level: 6 })
  return { data, runtime, sha256: createHash('sha256').update(data).digest('hex') }
}

if (process.argv[1] === import.meta.filename) {
  // Later deployments have at least the same version, and so take the package's place.
  const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
  const { data, ...names } = packApp('dist')
  mkdirSync('packages', { recursive: true })
  writeFileSync(`packages/${version}.wgt`, data)
  console.log(`packages/${version}.wgt\n${JSON.stringify({ version, ...names }, null, 2)}`)
}
