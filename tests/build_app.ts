import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, utimesSync } from 'node:fs'
import { join, resolve } from 'node:path'

const builds = resolve('.cache/builds')

const filesIn = (folder: string) =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name))

function digestOfSources() {
  const files = [
    ...['src', 'public', 'build'].flatMap(filesIn).filter((file) => !file.endsWith('.test.ts')),
    ...filesIn('tests/pages').filter((file) => /[\\/]fixtures[\\/]/.test(file)),
    ...readdirSync('.').filter((name) => /\.(json|html|ts)$/.test(name)),
  ]
  const hash = createHash('sha256')
  for (const file of files) hash.update(file).update(readFileSync(file))
  return hash.digest('hex').slice(0, 16)
}

/** Before any page test: builds the app with the tests' fixtures, unless that is done for these sources. */
export default function buildApp() {
  const dist = join(builds, digestOfSources())
  if (!existsSync(dist)) {
    const draft = `${dist}-${process.pid}`
    const command = ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn', '--outDir', draft]
    const env = { ...process.env, NODE_ENV: 'production', FIXTURES: '1' }
    execFileSync(process.execPath, command, { stdio: 'inherit', env })
    if (!existsSync(dist)) renameSync(draft, dist)
  }
  utimesSync(dist, new Date(), new Date())
  const newestFirst = readdirSync(builds)
    .map((name) => join(builds, name))
    .toSorted((a, b) => statSync(b).mtimeMs - statSync(a).mtimeMs)
  for (const old of newestFirst.slice(4)) rmSync(old, { recursive: true, force: true })
  process.env.DIST = dist
}
