import { fetchWhole } from '../modules'
import { digestOf } from './stores/digest'

/**
 * A version of the app lies on the phone as a whole, in a cache of its own: the deployed one is fetched after a start,
 * and a resource package replaces its pages. A service worker (`public/worker.js`) serves scripts, styles and pictures
 * from there, and the host page when the server can't be reached.
 */

/** Written into the host page by the build (`build/deployed.ts`). */
interface Deployed {
  /** The address of the list of all files, which changes with every build; it names the version's cache too. */
  list: string
  /** What the host page is to its pages, as a digest: those of a package must have been built with the same. */
  runtime: string
  /** Of the pages that every start shows. */
  documents: Record<string, string>
}
const deployedWith = (host: Document): Deployed =>
  JSON.parse(host.getElementById('deployed')?.textContent ?? '{"list":"","runtime":"","documents":{}}')
const deployed = deployedWith(document)

/** Written last, so that an interrupted installation never runs. */
const INSTALLED = 'package'
/** The last package that has given way to the deployed version. */
const FAULTY = 'faulty-package'
/** A package that is installed isn't found by a host page of another kind. */
const cacheOf = (version: string) => `package-${version}-${deployed.runtime}`

/** What this start runs. */
export const running = { version: __APP_VERSION__, cache: deployed.list }

export async function chooseVersion() {
  const version = localStorage.getItem(INSTALLED)
  if (version && version.localeCompare(__APP_VERSION__, 'en', { numeric: true }) <= 0)
    localStorage.removeItem(INSTALLED)
  // A browser may have emptied its caches, and a forced reload leaves the worker out.
  else if (version && navigator.serviceWorker?.controller && (await caches.has(cacheOf(version)))) {
    Object.assign(running, { version, cache: cacheOf(version) })
    watchStart()
  }
  // As long as this start runs, no other removes its files.
  for (const cache of new Set([running.cache, deployed.list]))
    void navigator.locks?.request(cache, { mode: 'shared' }, () => new Promise(() => {}))
}

/** The app is starting anew, and some browsers give up at once what still loads. */
let isLeft = false
addEventListener('beforeunload', () => (isLeft = true))
/** Until the splash screen begins to fade. */
const isStarting = () => !isLeft && Boolean(document.querySelector('.splash:not([style])'))

/** In s. On a dead line, a good start waits 20 for its first answer before the splash screen closes. */
const LONGEST_START = 30

function watchStart() {
  let seconds = 0
  // Counted one by one, as a phone that sleeps in between gets no further.
  const watch = setInterval(() => {
    if (!isStarting()) {
      clearInterval(watch)
      if (!isLeft) sessionStorage.removeItem(running.cache)
    } else if (++seconds === LONGEST_START) refusePackage()
  }, 1000)
}

/** The deployed version takes the place of a package that can't start. */
function refusePackage() {
  localStorage.setItem(FAULTY, running.version)
  removePackage()
  location.reload()
}

/**
 * What a start shows lies on the phone: where a page of it can't be drawn, that is no fault of the line. A phone
 * that falls asleep may lose files, too, so a package has a second try.
 */
export function startFailed() {
  if (running.cache === deployed.list || !isStarting()) return
  if (sessionStorage.getItem(running.cache)) return refusePackage()
  sessionStorage.setItem(running.cache, 'failed')
  isLeft = true
  location.reload()
}

const NEWEST = '?newest'
const hasWaited = location.search === NEWEST
if (hasWaited) history.replaceState(history.state, '', `/${location.hash}`)

/**
 * Where the server is slow to answer, a start shows the version that lies on the phone: this one waits for the server's. Gives
 * false when the running one has done so.
 */
export function startNewest() {
  if (hasWaited || !navigator.serviceWorker?.controller) return false
  isLeft = true
  location.replace(`/${NEWEST}${location.hash}`)
  return true
}

const html = (text: string) => new Response(text, { headers: { 'Content-Type': 'text/html; charset=utf-8' } })

/** Of this start's version. Where the browser keeps nothing, there is nothing. */
export async function findKept(address: string) {
  try {
    return await caches.match(address, { cacheName: running.cache })
  } catch {}
}

/** Gives the document of a page as this start's version has it. */
export async function readDocument(address: string): Promise<Response> {
  const atStart = running.cache === deployed.list && deployed.documents[address]
  if (atStart) return html(atStart)
  return (await findKept(address)) ?? fetchWhole(address, 'no-cache')
}

async function startWorker() {
  await navigator.serviceWorker.register('/worker.js')
  await navigator.serviceWorker.ready
}

/** Fetches in the background what the phone lacks of the version that the server has by now. */
export async function keepDeployed() {
  const { connection } = navigator as { connection?: { saveData?: boolean } }
  // While the app is developed, a worker that a build has left would show its pictures.
  if (import.meta.env.DEV) await (await navigator.serviceWorker?.getRegistration())?.unregister()
  if (!deployed.list) return
  // Until this start's version lies on the phone as a whole, a deployment would change its pages.
  if (!(await findKept('/pages/index.html')))
    Object.assign(deployed.documents, (await readList(deployed.list)).documents)
  if (!navigator.serviceWorker || connection?.saveData) return
  await startWorker()
  // One tab at a time.
  await navigator.locks.request('keeping', async () => {
    // Where the server was slow to answer, this start runs an older version.
    const host = await fetchWhole('/', 'no-cache')
    const text = await host.text()
    const { list } = deployedWith(new DOMParser().parseFromString(text, 'text/html'))
    if (!list) return
    const cache = await caches.open(list)
    if (!(await cache.match('/'))) await fetchMissing(list, cache)
    // The host page comes last and makes the version whole.
    await keepFile(cache, '/', new Response(text, host))
    await removeOthers(list)
  })
}

interface FileList extends Pick<Deployed, 'documents'> {
  files: string[]
  /** Of the files whose names don't change with the content. */
  digests: Record<string, string>
}

const readList = async (list: string): Promise<FileList> => (await fetchFile(list)).json()

async function fetchMissing(list: string, cache: Cache) {
  const { files, digests, documents } = await readList(list)
  const kept = new Set((await cache.keys()).map(({ url }) => new URL(url).pathname))
  const missing = files.filter((file) => !kept.has(file)).values()
  async function fetchInTurn() {
    for (const file of missing) {
      const known = await caches.match(file)
      const digest = digests[file]
      const isSame = known && (!digest || digest === (await digestOf(known.clone())))
      const answer = isSame ? known : await fetchUnlessRefused(file)
      if (answer) await keepFile(cache, file, answer)
    }
  }
  // A few at a time leave room for what the user asks for.
  await Promise.all(Array.from({ length: 4 }, fetchInTurn))
  await putAll(
    cache,
    Object.entries(documents).map(([path, text]) => [path, html(text)]),
  )
}

/**
 * The browser may still have what carries a digest in its name. All else comes from the server itself: the worker would give
 * the last version's picture.
 */
async function fetchFile(
  file: string,
  cache: RequestCache = file.startsWith('/assets/') ? 'default' : 'reload',
): Promise<Response> {
  const answer = await fetchWhole(file, cache)
  // Some servers answer with their start page instead.
  const isPage = answer.headers.get('Content-Type')?.startsWith('text/html')
  if (answer.ok && !isPage) return answer
  if (cache === 'default') return fetchFile(file, 'reload')
  throw new Error(`The server has no ${file}`)
}

/** An ad blocker refuses some names, also to the pages that want them: the phone does without those. */
async function fetchUnlessRefused(file: string) {
  try {
    return await fetchFile(file)
  } catch (error) {
    if (!(error instanceof TypeError)) throw error
    // A line that has broken off refuses everything.
    await fetchFile('/icon.svg')
    return fetchFile(file).catch(() => undefined)
  }
}

/** Left to itself, newer Chromium doesn't find an answer that varies. */
async function keepFile(cache: Cache, path: string, answer: Response) {
  const headers = new Headers(answer.headers)
  headers.delete('Vary')
  await cache.put(path, new Response(await answer.blob(), { headers }))
}

const FILES_AT_ONCE = 64

async function putAll(cache: Cache, files: [path: string, file: Response][]) {
  for (let at = 0; at < files.length; at += FILES_AT_ONCE)
    await Promise.all(files.slice(at, at + FILES_AT_ONCE).map(([path, file]) => cache.put(path, file)))
}

/** But for what is installed or run by another tab. */
async function removeOthers(list: string) {
  const used = [list, cacheOf(localStorage.getItem(INSTALLED) ?? '')]
  for (const name of await caches.keys())
    if (/^(package-|\/)/.test(name) && !used.includes(name))
      await navigator.locks.request(name, { ifAvailable: true }, async (lock) => lock && caches.delete(name))
}

export const takesPackage = (version: string, runtime?: string) =>
  runtime === deployed.runtime && localStorage.getItem(FAULTY) !== version

export const removePackage = () => localStorage.removeItem(INSTALLED)

export async function keepPackage(version: string, files: [path: string, file: Response][]) {
  const name = cacheOf(version)
  if (localStorage.getItem(INSTALLED) === version && (await caches.has(name))) return
  await navigator.locks.request(name, { mode: 'shared' }, async () => {
    await caches.delete(name)
    try {
      await putAll(await caches.open(name), files)
      await startWorker()
      localStorage.setItem(INSTALLED, version)
    } catch (error) {
      await caches.delete(name)
      throw error
    }
  })
}
