/** In s. However slow a line is, it brings something in that time: one that doesn't has broken off without a word. */
const LONGEST_SILENCE = 30

const phone = (globalThis.frameElement?.ownerDocument.defaultView ?? globalThis) as { received?: number[] }
/** How often each of the app's files has brought something: those of all pages, in the order in which they were asked for. */
const received = (phone.received ??= [])

/** `work` tells whenever something comes for it. Where nothing does for so long, `instead` takes its place. */
export async function unlessSilent<Result>(
  work: (hear: () => void) => Promise<Result>,
  instead: () => Promise<Result>,
) {
  const place = received.push(0) - 1
  const working = work(() => void received[place]!++)
  // It may have to wait for those before it. A later one may come although this one has broken off.
  const count = () => received.slice(0, place + 1).reduce((sum, times) => sum + times)
  let [silence, heard] = [0, count()]
  let watch: ReturnType<typeof setInterval>
  const silent = new Promise<true>((resolve) => {
    // Counted one by one, as a phone that sleeps in between hears nothing.
    watch = setInterval(() => {
      const now = count()
      silence = heard === now ? silence + 1 : 0
      heard = now
      if (silence === LONGEST_SILENCE) resolve(true)
    }, 1000)
  })
  const ended = () => false
  const isSilent = await Promise.race([working.then(ended, ended), silent])
  clearInterval(watch!)
  return isSilent ? instead() : working
}

/** `fetch` for the app's own files, which come whole or not at all. One that breaks off has a second try. */
export function fetchWhole(address: string, cache?: RequestCache, isLast = false): Promise<Response> {
  const flight = new AbortController()
  async function get(hear: () => void) {
    const answer = await fetch(address, { cache, signal: flight.signal })
    const parts: Uint8Array<ArrayBuffer>[] = []
    const reader = answer.body?.getReader()
    for (let part; reader && !(part = await reader.read()).done; hear()) parts.push(part.value)
    return new Response(new Blob(parts), answer)
  }
  return unlessSilent(get, async () => {
    flight.abort()
    if (isLast) throw new TypeError(`${address} has broken off`)
    return fetchWhole(address, cache, true)
  })
}

/** What the document has, or is getting. */
const files = new Map<string, Promise<unknown>>()

function get(file: string) {
  const href = new URL(file, document.baseURI).href
  const isStyles = file.endsWith('.css')
  const links = document.querySelectorAll<HTMLLinkElement>(isStyles ? 'link[rel=stylesheet]' : 'link')
  const known = files.get(href) ?? [...links].some((link) => link.href === href)
  if (known) return known
  const got = isStyles ? addStyles(href) : fetchIntoCache(href)
  files.set(href, got)
  got.catch(() => files.delete(href))
  return got
}

async function fetchIntoCache(href: string) {
  const answer = await fetchWhole(href)
  if (!answer.ok) throw new Error(`${href} can't be had`)
}

function addStyles(href: string): Promise<unknown> {
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', crossOrigin: '', href })
  document.head.append(link)
  const added = new Promise<unknown>((resolve, reject) => {
    link.onload = resolve
    link.onerror = () => {
      link.remove()
      reject(new Error(`${href} can't be had`))
    }
  })
  return unlessSilent(
    () => added,
    () => {
      link.remove()
      return fetchIntoCache(href).then(() => addStyles(href))
    },
  )
}

/** When each module was last asked for. */
const turns = new Map<string, Promise<unknown>>()

/**
 * What `import()` becomes when the app is built. Most browsers remember for as long as the document lives that a module
 * could not be had, so they are asked for it only once its files lie in their cache. Asked twice while it is still to come,
 * they can answer the second time first, and an older message would take the place of the newest: so in turn.
 */
export function importModule<Module>(load: () => Promise<Module>, needed: string[] = []): Promise<Module> {
  const file = needed[0] ?? ''
  const loaded = Promise.all([...needed.map((name) => get(`/${name}`)), turns.get(file)]).then(load)
  turns.set(
    file,
    loaded.catch(() => {}),
  )
  return loaded
}
