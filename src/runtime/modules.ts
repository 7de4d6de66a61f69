/** In s. However slow a line is, it brings something in that time: one that doesn't has broken off without a word. */
const LONGEST_SILENCE = 30

/** For how long each of the app's files has brought nothing, in the order in which they were asked for. */
const silences = new Map<object, number>()

/** `work` tells whenever something comes. Where nothing does for so long, `instead` takes its place. */
export async function unlessSilent<Result>(
  work: (heard: () => void) => Promise<Result>,
  instead: () => Promise<Result>,
): Promise<Result> {
  const own = {}
  silences.set(own, 0)
  const working = work(function heard() {
    // What was asked for later may have had to wait for this.
    let isLater = false
    for (const file of silences.keys()) if ((isLater ||= file === own)) silences.set(file, 0)
  })
  let watch: ReturnType<typeof setInterval>
  const silent = new Promise<true>((resolve) => {
    // Counted one by one, as a phone that sleeps in between hears nothing.
    watch = setInterval(() => {
      silences.set(own, silences.get(own)! + 1)
      if (silences.get(own)! > LONGEST_SILENCE) resolve(true)
    }, 1000)
  })
  const ended = () => false
  const isSilent = await Promise.race([working.then(ended, ended), silent])
  clearInterval(watch!)
  silences.delete(own)
  return isSilent ? instead() : working
}

/**
 * `fetch` for the app's own files, which come whole or not at all. Seeing their bytes costs a phone time, so only one that hasn't
 * come whole for so long is asked for in that way.
 */
export function fetchWhole(address: string, cache?: RequestCache, isLate = false): Promise<Response> {
  const flight = new AbortController()
  async function get(heard: () => void) {
    const answer = await fetch(address, { cache, signal: flight.signal })
    heard()
    const file = await (isLate ? tellingOfBytes(answer, heard) : answer).blob()
    heard()
    return new Response(file, answer)
  }
  return unlessSilent(get, async () => {
    flight.abort()
    if (isLate) throw new TypeError(`${address} has broken off`)
    return fetchWhole(address, cache, true)
  })
}

function tellingOfBytes({ body }: Response, heard: () => void) {
  const counter = new TransformStream<Uint8Array, Uint8Array>({
    transform(part, controller) {
      heard()
      controller.enqueue(part)
    },
  })
  return new Response(body?.pipeThrough(counter))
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

/** By the phone, which knows what other pages wait for. */
async function fetchIntoCache(href: string) {
  const { runtime } = (window.frameElement ?? {}) as Partial<HTMLIFrameElement>
  const answer = await (runtime?.fetchWhole ?? fetchWhole)(href)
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
