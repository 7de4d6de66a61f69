// These functions are sent into the browser as text: they can use nothing from outside themselves.

export type Round = 'answered' | 'refused' | 'without data'

declare global {
  interface Window {
    /** In the host page: how requests to the association end, and what has become of them. */
    tour: { round: Round; asked: string[]; refusals: { path: string; code: number }[]; toasts: string[] }
    /** In every document: its timers that are worth waiting for, and the others. */
    shortTimers?: Set<number>
    longTimers?: Set<number>
  }
}

/** Runs in every document before its own scripts. */
export function watchDocument(refusal: number) {
  const isHost = window === top
  if (isHost) window.tour = { round: 'answered', asked: [], refusals: [], toasts: [] }

  // A timer that keeps setting the next one is a clock, and nothing to wait for.
  const short = (window.shortTimers = new Set())
  const long = (window.longTimers = new Set())
  const forget = (id: number) => short.delete(id) || long.delete(id)
  const { setTimeout: set, clearTimeout: clear, fetch: send } = window as Window
  let depth = 0
  window.setTimeout = ((work: (...values: unknown[]) => void, ms = 0, ...values: unknown[]) => {
    const next = depth + 1
    const id = set(() => {
      forget(id)
      depth = next
      try {
        work(...values)
      } finally {
        depth = 0
      }
    }, ms)
    const timers = ms <= (isHost ? 100 : 600) && next <= 3 ? short : long
    timers.add(id)
    return id
  }) as typeof setTimeout
  window.clearTimeout = (id) => {
    forget(id as number)
    clear(id as number)
  }

  window.fetch = async (request, options) => {
    const path = /\/api\/(.*)/.exec(String(request))?.[1]
    if (!path) return send(request, options)
    const { round, asked, refusals } = top!.tour
    asked.push(typeof options?.body === 'string' && options.body ? `${path} ${options.body}` : path)
    if (round !== 'answered') return Response.json({ code: round === 'refused' ? refusal : 0 })
    const response = await send(request, options)
    const { code } = await response
      .clone()
      .json()
      .catch(() => ({}))
    if (code) refusals.push({ path, code })
    return response
  }

  if (!isHost) return
  // A toast may be gone before anybody looks.
  new MutationObserver(() => {
    const text = document.querySelector('.van-toast')?.textContent
    if (text && !window.tour.toasts.includes(text)) window.tour.toasts.push(text)
  }).observe(document, { subtree: true, childList: true, characterData: true })
}

/** Leaves the empty first window and empty stores. Gives false where more would be left than can be cleared. */
export function tidyPhone() {
  const [first, ...others] = phone.windows.list
  if (first?.address !== 'wox_common_error' || document.querySelector('.van-popup, .waiting')) return false
  for (const window of others) window.close()
  for (const store of [phone.storage, phone.pageStorage, phone.secrets]) store.clear()
  for (const id of window.longTimers!) clearTimeout(id)
  window.tour = { round: 'answered', asked: [], refusals: [], toasts: [] }
  return document.querySelectorAll('#phone > :not(iframe, .splash)').length === 0
}

/** What one window shows. */
export interface View {
  page: string
  /** The page that was asked for, where the error page has taken its place. */
  missing?: string
  texts: string[]
  buttons: string[]
  isBlank: boolean
  isLoading: boolean
  brokenPictures: string[]
  tooWide?: string
}

export interface Look extends Omit<Window['tour'], 'round'> {
  /** What is still under way. */
  unrest?: string
  /** From the bottom to the top of the screen. */
  views: View[]
  /** The text of the phone's own dialog. */
  dialog?: string
  isWaiting: boolean
}

/** Looks at the phone after its next paint. The frames in view get their place in `views` as `data-view`. */
export async function lookAtPhone(): Promise<Look> {
  await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)))
  let unrest: string | undefined

  const all = <Found extends Element = HTMLElement>(root: Document, selector: string) => [
    ...root.querySelectorAll<Found>(selector),
  ]
  const isShown = (element: Element) => element.checkVisibility({ visibilityProperty: true })
  const isInView = (element: Element) => {
    const { innerWidth, innerHeight } = element.ownerDocument.defaultView!
    const { left, right, top, bottom, width, height } = element.getBoundingClientRect()
    return (
      isShown(element) &&
      width > 0 &&
      height > 0 &&
      right > 0 &&
      bottom > 0 &&
      left < innerWidth &&
      top < innerHeight
    )
  }
  const nameOf = (element: Element) => [element.localName, ...element.classList].join('.')

  function listenFor(page: Document, name: string) {
    if (page.defaultView!.shortTimers?.size) unrest ??= `a timer of ${name}`
    const isShort = ({ playState, effect }: Animation) =>
      playState === 'running' && Number(effect?.getComputedTiming().endTime) <= 600
    if (page.getAnimations().some(isShort)) unrest ??= `an animation of ${name}`
  }

  /** Rows and tables may scroll sideways; the page, or what scrolls as the page, may not. */
  function findTooWide(page: Document) {
    const { innerWidth, innerHeight, getComputedStyle } = page.defaultView!
    const scrollsAsPage = (element: HTMLElement) =>
      element.clientWidth >= innerWidth - 1 &&
      element.clientHeight >= innerHeight / 2 &&
      element.clientHeight <= innerHeight &&
      /auto|scroll/.test(getComputedStyle(element).overflowY) &&
      !element.closest('.slide-table, [data-sideways]')
    const wide = all(page, 'body, body *').find(
      (element) => (element === page.body || scrollsAsPage(element)) && element.scrollWidth > innerWidth + 1,
    )
    if (!wide) return
    const edge = (element: Element) => element.getBoundingClientRect().right + wide.scrollLeft
    const cause = [...wide.querySelectorAll('*')].find(
      (element) => Math.abs(edge(element) - wide.scrollWidth) < 2,
    )
    return `${nameOf(cause ?? wide)} reaches to ${wide.scrollWidth} px`
  }

  function viewOf(shown: (typeof phone.windows.list)[number]): View {
    const name = shown.address.split('?')[0]!
    const view: View = {
      page: name,
      texts: [],
      buttons: [],
      isBlank: false,
      isLoading: false,
      brokenPictures: [],
    }
    const page = shown.frame.contentDocument
    // A page of the web can't be looked into.
    if (!page?.getElementById('app')) return view

    const content: Element[] = []
    const walker = page.createTreeWalker(page.body, NodeFilter.SHOW_TEXT)
    for (let node; (node = walker.nextNode());) {
      const text = node.textContent!.trim()
      if (!text || !isShown(node.parentElement!)) continue
      view.texts.push(text)
      content.push(node.parentElement!)
    }
    for (const field of all<HTMLInputElement>(page, 'input, textarea').filter(isShown))
      view.texts.push(...[field.value, field.placeholder].filter(Boolean))
    content.push(...all(page, 'img, canvas, video, svg, input, textarea'))

    const pictures = all<HTMLImageElement>(page, 'img[src]:not([src=""])').filter(isShown)
    if (pictures.some((picture) => !picture.complete && isInView(picture))) unrest ??= `a picture of ${name}`
    const isBroken = (picture: HTMLImageElement) =>
      picture.hasAttribute('data-missing') || (picture.complete && !picture.naturalWidth)
    const isContent = (element: Element) =>
      !element.closest('.title-bar, [role=tablist]') && isInView(element)
    const isUncovered = (element: Element) => {
      const [frame, box] = [shown.frame.getBoundingClientRect(), element.getBoundingClientRect()]
      const x = frame.left + box.left + box.width / 2
      const y = Math.min(frame.top + box.top + box.height / 2, frame.bottom - 1)
      return document.elementsFromPoint(x, y).find(({ localName }) => localName === 'iframe') === shown.frame
    }
    const signs = all(page, '.van-skeleton, .van-loading, [aria-busy=true]').filter(isInView)
    const isLoading = signs.some(isUncovered)

    return {
      ...view,
      missing: shown.extras.href && shown.extras.url === shown.address ? name : undefined,
      buttons: all(page, 'button, [role=button]')
        .filter(isShown)
        .map((button) => button.textContent.trim()),
      isBlank: !signs.length && !shown.children.some((child) => child.visible) && !content.some(isContent),
      isLoading,
      brokenPictures: pictures.filter(isBroken).map((picture) => picture.getAttribute('src')!.slice(0, 120)),
      tooWide: findTooWide(page),
    }
  }

  listenFor(document, 'the phone')
  // The first window is the empty one that the tour starts from.
  const windows = phone.windows.list.slice(1)
  for (const { ready, onShow, address, frame } of windows) {
    if (!ready || onShow) unrest ??= `the start of ${address}`
    if (frame.contentDocument?.defaultView) listenFor(frame.contentDocument, address)
    delete frame.dataset.view
  }
  const inView = windows
    .filter(({ frame }) => isInView(frame))
    .toSorted((a, b) => Number(a.frame.style.zIndex) - Number(b.frame.style.zIndex))
  inView.forEach(({ frame }, index) => (frame.dataset.view = `${index}`))
  const views = inView.map(viewOf)

  const { asked, refusals, toasts } = window.tour
  const dialog = all(document, '.van-dialog, .van-action-sheet').find(isShown)?.textContent
  return { unrest, views, asked, refusals, toasts, dialog, isWaiting: all(document, '.waiting').length > 0 }
}
