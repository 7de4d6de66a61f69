import { running } from './packages'

/** The stamp in a page's address names one opening; the document is the same for all, and comes from the cache. */
export const documentOf = (address: string) =>
  `${running.pages}${address.split('?')[0]!.replace(/\.html$/, '')}.html`

/** What the document of a page loads; nothing when there is no such page. */
const heads = new Map<string, Promise<HTMLLinkElement[] | undefined>>()

async function readHead(address: string) {
  const answer = await fetch(address)
  if (!answer.ok) return undefined
  const page = new DOMParser().parseFromString(await answer.text(), 'text/html')
  const scripts = [...page.querySelectorAll<HTMLScriptElement>('script[type=module][src]')]
  return [
    ...page.querySelectorAll<HTMLLinkElement>('link'),
    ...scripts.map(({ src }) => Object.assign(page.createElement('link'), { rel: 'module', href: src })),
  ]
}

/**
 * Turns a frame that has already loaded what all pages share into a page: only what is the page's own is
 * still to come. Gives false when there is no such page.
 */
export async function becomePage(frame: HTMLIFrameElement, address: string): Promise<boolean> {
  const known = heads.get(address) ?? readHead(address)
  heads.set(address, known)
  const links = await known.catch(() => undefined)
  if (!links) heads.delete(address)
  const page = frame.contentDocument
  if (!links || !page) return !page

  const styles: Promise<unknown>[] = []
  for (const { rel, href } of links) {
    if (
      rel === 'module' ||
      page.querySelector(`link[href="${href}"], link[href="${new URL(href).pathname}"]`)
    )
      continue
    const link = Object.assign(page.createElement('link'), { rel, href, crossOrigin: '' })
    if (rel === 'stylesheet') styles.push(new Promise((resolve) => (link.onload = link.onerror = resolve)))
    page.head.append(link)
  }
  await Promise.all(styles)
  for (const { rel, href } of links) {
    if (rel !== 'module') continue
    page.head.append(
      Object.assign(page.createElement('script'), { type: 'module', src: href, crossOrigin: '' }),
    )
  }
  return true
}
