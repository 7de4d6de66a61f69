import type { Animation, WebPageEvents, WindowStyle } from '../types'
import { DOUBLE_TAP } from '../taps'
import { webPageByMouse } from '../dragging'
import { isBackKey } from './devices/keyboard'
import { PhoneWindow, type Windows } from './windows'

export const isWebAddress = (address: string) =>
  URL.canParse(address) && /^https?:$/.test(new URL(address).protocol)

/**
 * A page of the web in a window. Its site is asked for it once: some refuse whoever asks often. A frame of another site
 * hides its markup and links, so a page of which they are wanted is fetched, and shown as a document that reports them;
 * it is as far from the app as any other site.
 */
export class WebWindow extends PhoneWindow {
  private pageTitle = ''
  /** Of the page that it shows. */
  private loading = new AbortController()

  constructor(
    phone: Windows,
    address: string,
    id: string,
    style: WindowStyle,
    private events: WebPageEvents,
  ) {
    super(phone, address, id, style)
    this.ready = true
    this.frame.title = id
    this.frame.allow = 'fullscreen; autoplay'
    this.whenClosed(() => this.loading.abort())
    phone.add(this)
    // The caller has the window before its first event comes.
    const { signal } = this.loading
    setTimeout(() => signal.aborted || void this.fetchPage(signal))
  }

  override get title() {
    return this.pageTitle
  }

  /** Nothing is heard of the taps in it: a shield takes the second one of a double tap. */
  override show(animation?: Animation, ms?: number) {
    super.show(animation, ms)
    const shield = Object.assign(document.createElement('div'), { className: 'shield' })
    this.frame.parentElement!.append(shield)
    setTimeout(() => shield.remove(), DOUBLE_TAP)
  }

  load(address: string, events: WebPageEvents) {
    if (this.closed) return
    this.events = events
    this.loading.abort()
    this.loading = new AbortController()
    this.address = address
    this.emptyFrame()
    void this.fetchPage(this.loading.signal)
  }

  /** A frame that is put in again is empty, and its next page adds no step to the browser's history. */
  private emptyFrame() {
    for (const name of ['src', 'srcdoc', 'sandbox']) this.frame.removeAttribute(name)
    this.frame.parentElement!.append(this.frame)
  }

  private async fetchPage(signal: AbortSignal) {
    const { events } = this
    if (!isWebAddress(this.address)) return events.failed('missing')
    // An app that came by HTTPS may show no page that didn't.
    const address = location.protocol === 'https:' ? this.address.replace(/^http:/, 'https:') : this.address
    const isRead = events.link || events.read
    if (!isRead) this.showSite(address, 'hidden')
    try {
      // Before a header of its own, the browser asks for leave: a site that gives none isn't asked for its page twice.
      const headers = events.link ? undefined : { 'X-Requested-With': 'XMLHttpRequest' }
      const answer = isRead && (await fetch(address, { signal, headers }).catch(() => undefined))
      // Many sites let no other ask them anything: then the app's own server tells that there is a network.
      const probes = [new URL('/robots.txt', address), '/']
      if (!answer)
        await Promise.any(
          probes.map((probe) => fetch(probe, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal })),
        )
      if (!isRead) return
      const type = answer?.headers.get('Content-Type') ?? ''
      const page = answer && type.startsWith('text/html') && (await answer.text())
      if (signal.aborted) return
      if (page) events.read?.(page)
      if (answer && !answer.ok) events.failed(answer.status < 500 ? 'missing' : 'unreachable')
      else if (page) this.showDocument(page, answer.url)
      else if (/^(text|image|audio|video|$)/.test(type)) this.showSite(address, answer ? 'seen' : 'hidden')
      else {
        // A frame shows no other files.
        this.setTitle(new URL(address).host)
        events.loaded('hidden')
      }
    } catch {
      if (!signal.aborted) events.failed('unreachable')
    }
  }

  private setTitle(title: string) {
    if (title === this.pageTitle) return
    this.pageTitle = title
    this.events.title?.(title)
  }

  /** The site itself, as in any browser, with its name for a title. */
  private showSite(address: string, page: 'seen' | 'hidden') {
    const { frame, events } = this
    const { origin, host } = new URL(address)
    this.setTitle(host)
    const stranger = origin !== location.origin
    frame.sandbox.add('allow-scripts', 'allow-forms', 'allow-popups', 'allow-popups-to-escape-sandbox')
    if (stranger) frame.sandbox.add('allow-same-origin')
    const onLoad = () => {
      events.progress?.(100)
      events.loaded(page)
    }
    frame.addEventListener('load', onLoad, { signal: this.loading.signal })
    frame.src = address
    // A site without HTTPS may leave the phone waiting.
    if (address !== this.address) onLoad()
  }

  private showDocument(page: string, address: string) {
    const { frame, events, loading } = this
    // Not every browser runs such a document.
    const silence = setTimeout(() => {
      if (loading.signal.aborted) return
      this.emptyFrame()
      this.showSite(address, 'hidden')
    }, 5000)
    const listen = ({ source, data }: MessageEvent<Partial<Report> | null>) => {
      if (source !== frame.contentWindow || !data) return
      clearTimeout(silence)
      if (typeof data.title === 'string') this.setTitle(data.title)
      if (typeof data.link === 'string') {
        this.phone.onTap?.()
        if (events.link) events.link(data.link)
        else this.load(data.link, events)
      }
      if (data.refused) events.forms?.refused()
      // Only a key that the user presses there is his.
      if (data.back && document.activeElement === frame) this.phone.back()
      if (typeof data.progress !== 'number') return
      events.progress?.(data.progress)
      if (data.progress === 100) events.loaded('seen')
    }
    addEventListener('message', listen, { signal: loading.signal })
    frame.sandbox.add('allow-scripts', 'allow-forms', 'allow-popups')
    const base = document.createElement('base')
    // Only the first one counts.
    const own = new DOMParser().parseFromString(page, 'text/html').querySelector('base[href]')
    const href = own?.getAttribute('href') ?? ''
    base.href = URL.canParse(href, address) ? new URL(href, address).href : address
    const given = JSON.stringify([location.origin, address, events.forms?.hosts])
    frame.srcdoc = `<!doctype html>${base.outerHTML}${webPageByMouse}
      <script>(${reporter})(${isBackKey}, ...${given})</script>${page}`
  }
}

interface Report {
  progress: number
  title: string
  link: string
  /** A form that may not be sent where it would go. */
  refused: boolean
  back: boolean
}

/** Runs inside the shown document, as text: it can use nothing from here. */
function reporter(isBack: typeof isBackKey, app: string, address: string, hosts: string[] | null) {
  const report = (message: Partial<Report>) => parent.postMessage(message, app)
  report({ progress: 20 })
  addEventListener('DOMContentLoaded', () => report({ progress: 60, title: document.title }))
  addEventListener('load', () => report({ progress: 100, title: document.title }))
  addEventListener('keydown', (event) => isBack(event) && report({ back: true }), true)
  addEventListener('click', (event) => {
    // Also those in drawings and on parts of a picture.
    const place = (event.target as Element).closest('a[*|href], area[href]')
    if (!place || event.defaultPrevented) return
    const href = place.getAttribute('href') ?? place.getAttribute('xlink:href')!
    const link = Object.assign(document.createElement('a'), { href })
    if (link.protocol === 'javascript:') return
    event.preventDefault()
    const [page, anchor] = link.href.split('#')
    if (anchor === undefined || page !== document.baseURI.split('#')[0]) return report({ link: link.href })
    document.getElementById(decodeURIComponent(anchor))?.scrollIntoView()
  })

  /** Whether the browser sends the form by itself. One that only asks is a link with a question. */
  function isSent(form: HTMLFormElement, button?: HTMLButtonElement | null) {
    const read = (name: string) => button?.getAttribute(`form${name}`) ?? form.getAttribute(name) ?? ''
    const link = Object.assign(document.createElement('a'), { href: read('action') || address })
    const method = read('method').toLowerCase()
    if (method === 'dialog' || !/^https?:$/.test(link.protocol)) return true
    if (hosts && !hosts.includes(link.host)) {
      report({ refused: true })
      return false
    }
    if (method === 'post') {
      // To the browser, this document has no address.
      if (!read('action')) form.setAttribute('action', address)
      return true
    }
    const fields = [...new FormData(form)] as [string, string][]
    if (button?.name) fields.push([button.name, button.value])
    link.search = `${new URLSearchParams(fields)}`
    report({ link: link.href })
    return false
  }
  addEventListener('submit', (event) => {
    if (event.defaultPrevented) return
    if (!isSent(event.target as HTMLFormElement, event.submitter as HTMLButtonElement | null))
      event.preventDefault()
  })
  // Scripts send forms without an event.
  const { submit } = HTMLFormElement.prototype
  HTMLFormElement.prototype.submit = function () {
    if (isSent(this)) submit.call(this)
  }
}
