import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, utimesSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'
import { findPages } from '../build/pages.ts'
import { foldersOf, testsOf } from '../scripts/features.mjs'

const builds = resolve('.cache/builds')

const filesIn = (folder: string) =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name))

/** The files, and the test helpers that they import, which may play another feature's screens. */
function withHelpers(files: string[]) {
  const all = new Set(files.filter((file) => /\.(ts|vue)$/.test(file)))
  for (const file of all)
    for (const [, path] of readFileSync(file, 'utf8').matchAll(/from '(\.[^']+)'/g)) {
      const helper = join(dirname(file), `${path}.ts`)
      if (helper.startsWith('tests') && existsSync(helper)) all.add(helper)
    }
  return [...all]
}

/** What any test may come across. */
const groundFolders = ['widgets', 'navigation', 'account/login']
const startPages = ['index', 'vexa_index', 'vexa_home']
/** Loaded in advance wherever a lot's card shows. */
const expectedPage = 'mall/sc_auction_goods_detail'

/**
 * The pages that the checks of some features need: their own, those that their code and tests name, and what
 * these name in their own folders, such as their content pages.
 */
function pagesFor(features: string[]) {
  const pages = findPages()
  const namedIn = (file: string) =>
    [...readFileSync(file, 'utf8').matchAll(/['"`]([\w/]+)(?=['"`?])/g)]
      .map(([, name]) => name!)
      .filter((name) => pages.has(name))
  const liesIn = (page: string, folder: string) => pages.get(page)!.startsWith(`/src/${folder}/`)
  const files = features.flatMap((feature) => [...foldersOf(feature).flatMap(filesIn), ...testsOf(feature)])
  const needed = new Set([
    ...[...pages.keys()].filter((page) => [...groundFolders, ...features].some((name) => liesIn(page, name))),
    ...startPages,
    expectedPage,
    ...withHelpers(files).flatMap(namedIn),
  ])
  for (const page of needed) {
    const source = pages.get(page)!
    const folder = source.slice('/src/'.length, source.indexOf('/pages/'))
    for (const other of namedIn(`.${source}`)) if (liesIn(other, folder)) needed.add(other)
  }
  return [...needed].toSorted()
}

function digestOfSources(pages: string) {
  const files = [
    ...['src', 'public', 'build'].flatMap(filesIn).filter((file) => !file.endsWith('.test.ts')),
    ...filesIn('tests/pages').filter((file) => /[\\/]fixtures[\\/]/.test(file)),
    ...readdirSync('.').filter((name) => /\.(json|html|ts)$/.test(name)),
  ]
  const hash = createHash('sha256').update(pages)
  for (const file of files) hash.update(file).update(readFileSync(file))
  return hash.digest('hex').slice(0, 16)
}

/** Before any page test: builds the app with the tests' fixtures, unless that is done for these sources. */
export default function buildApp() {
  const { FEATURES } = process.env
  const ONLY_PAGES = FEATURES ? pagesFor(FEATURES.split(',')).join() : ''
  const dist = join(builds, digestOfSources(ONLY_PAGES))
  if (!existsSync(dist)) {
    const draft = `${dist}-${process.pid}`
    const command = ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn', '--outDir', draft]
    const env = { ...process.env, NODE_ENV: 'production', FIXTURES: '1', ONLY_PAGES }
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
