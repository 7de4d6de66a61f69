import { running } from './packages'

/** The stamp in a page's address names one opening; the document is the same for all. */
export const documentOf = (address: string) =>
  `${running.pages}${address.split('?')[0]!.replace(/\.html$/, '')}.html`

/** Every document is read once: what has been open before opens without the network too. */
const texts = new Map<string, Promise<string>>()

function read(address: string): Promise<string> {
  const known = texts.get(address) ?? ask(address)
  texts.set(address, known)
  known.catch(() => texts.delete(address))
  return known
}

async function ask(address: string) {
  const answer = await fetch(address)
  const text = await answer.text()
  // Some servers answer with their start page instead.
  if (!answer.ok || !text.includes('id="app"')) throw new Error(`There is no page ${address}`)
  return text
}

const hasPage = (page?: Document | null) => Boolean(page?.getElementById('app'))

/** Loads into a frame what all pages share. */
export async function prepare(frame: HTMLIFrameElement) {
  write(frame, await read(documentOf('blank')))
}

export const isPrepared = ({ contentDocument: page }: HTMLIFrameElement) =>
  hasPage(page) && page!.readyState === 'complete'

/**
 * Makes a frame a page. A prepared one needs only what is the page's own. Gives false when there is no such
 * page, or when what it needs doesn't come.
 */
export async function becomePage(frame: HTMLIFrameElement, address: string): Promise<boolean> {
  // While the app is developed, every page loads by itself.
  if (import.meta.env.DEV) {
    frame.src = address
    await loaded(frame)
    return hasPage(frame.contentDocument)
  }
  const text = await read(address).catch(() => undefined)
  const page = frame.contentDocument
  if (!text || !page) return !page
  if (hasPage(page)) await extend(page, text)
  else {
    write(frame, text)
    await loaded(frame)
  }
  const isDrawn = page.getElementById('app')!.hasChildNodes()
  // A newer version of the app may have taken its place.
  if (!isDrawn) texts.delete(address)
  return isDrawn
}

const loaded = (element: HTMLElement) =>
  new Promise((resolve) => {
    element.addEventListener('load', resolve, { once: true })
    element.addEventListener('error', resolve, { once: true })
  })

function write({ contentDocument: page }: HTMLIFrameElement, text: string) {
  page?.open()
  page?.write(text)
  page?.close()
}

async function extend(page: Document, text: string) {
  const { head } = new DOMParser().parseFromString(text, 'text/html')
  const add = (tag: 'link' | 'script', attributes: object) => {
    const element = Object.assign(page.createElement(tag), attributes, { crossOrigin: '' })
    page.head.append(element)
    return loaded(element)
  }
  const scripts = [...head.querySelectorAll<HTMLScriptElement>('script[src]')].map(({ src }) => src)
  for (const href of scripts) void add('link', { rel: 'modulepreload', href })
  const styles: Promise<unknown>[] = []
  for (const link of head.querySelectorAll('link')) {
    if (page.querySelector(`link[href="${link.getAttribute('href')}"]`)) continue
    const added = add('link', { rel: link.rel, href: link.href })
    if (link.rel === 'stylesheet') styles.push(added)
  }
  await Promise.all(styles)
  await Promise.all(scripts.map((src) => add('script', { type: 'module', src })))
}

/** Gets everything that a page needs into the browser's cache. */
export async function fetchPage(page: string) {
  const { head } = new DOMParser().parseFromString(await read(documentOf(page)), 'text/html')
  const files = [...head.querySelectorAll('[src], [href]')]
  await Promise.all(
    files.map(async (file) => (await fetch(file.getAttribute('src') ?? file.getAttribute('href')!)).blob()),
  )
}
