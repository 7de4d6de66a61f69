/** What the document has, or is getting. */
const files = new Map<string, Promise<unknown>>()

function get(file: string) {
  const href = new URL(file, document.baseURI).href
  const isStyles = file.endsWith('.css')
  const links = document.querySelectorAll<HTMLLinkElement>(isStyles ? 'link[rel=stylesheet]' : 'link')
  const known = files.get(href) ?? [...links].some((link) => link.href === href)
  if (known) return known
  const got = isStyles ? addStyles(href) : fetchWhole(href)
  files.set(href, got)
  got.catch(() => files.delete(href))
  return got
}

async function fetchWhole(href: string) {
  const answer = await fetch(href)
  if (!answer.ok) throw new Error(`${href} can't be had`)
  await answer.blob()
}

function addStyles(href: string) {
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', crossOrigin: '', href })
  document.head.append(link)
  return new Promise((resolve, reject) => {
    link.onload = resolve
    link.onerror = () => {
      link.remove()
      reject(new Error(`${href} can't be had`))
    }
  })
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
