import type { Animation, AppWindow, Extras, Runtime, ShowMode, WindowStyle } from '../types'
import { becomePage, documentOf, isPrepared, prepare } from './documents'
import { setOrientation } from './devices/orientation'
import { fitSoon, isBackKey } from './devices/keyboard'
import { keepScreenOn } from './devices/wake_lock'
import { refuseFiles } from '../dragging'
import { startFailed } from './versions'
import { CONTROL, drop, lookUnderFinger, stopSecondTaps } from './second_taps'

type Handler = (detail: any) => void

export interface WaitingView {
  element: HTMLElement
  close(): void
}

type Box = Record<'left' | 'top' | 'width' | 'height', number>

const copy = <Value>(value: Value): Value => (value === undefined ? value : JSON.parse(JSON.stringify(value)))

/**
 * A window of the app: a frame of its own in the phone. All frames are siblings, since a frame that moves
 * in the document loads again; who belongs to whom is data.
 */
export class PhoneWindow implements AppWindow {
  readonly __v_skip = true // no page's reactivity wraps a window
  readonly frame = document.createElement('iframe')
  extras: Extras
  parent: PhoneWindow | null = null
  children: PhoneWindow[] = []
  shown = false
  ready = false
  closed = false
  /** Has slid in: the page below can't be tapped any more. */
  arrived = false
  unreachable = false
  busy = false
  onTop = false
  /** Lies over the whole phone and can't be seen through. */
  covering = false
  handlers = new Map<string, Handler[]>()
  backHandlers: (() => boolean | void)[] = []
  closeHandlers: (() => void)[] = []
  waitingViews = new Set<WaitingView>()
  /** The end of the last request that outlives the page. */
  carrying: Promise<unknown> = Promise.resolve()
  /** What had the focus when another window took it. */
  focused?: Element | null
  /** As its frame was last placed. */
  box?: Box
  css = ''
  onShow?: () => void
  onReady?: () => void
  /** Of a page that is loaded in advance: whether all has come, and what then draws it. */
  inAdvance?: Promise<boolean>
  start?: () => void
  reloads = 0
  private inbox: [string, unknown][] = []

  constructor(
    protected phone: Windows,
    public address: string,
    public id: string,
    public style: WindowStyle,
    extras: Extras = {},
  ) {
    this.extras = copy(extras)
  }

  get title() {
    return this.frame.contentDocument?.title ?? ''
  }

  get root(): PhoneWindow {
    return this.parent?.root ?? this
  }

  /** The window with everything in it, bottom first. */
  get family(): PhoneWindow[] {
    return [this, ...this.children.flatMap((child) => child.family)]
  }

  get visible(): boolean {
    return this.shown && (this.parent?.visible ?? true)
  }

  show(animation: Animation = 'none', ms = 0) {
    if (this.closed) return
    if (this.unreachable && !this.onShow) this.reload()
    if (this.shown) return this.phone.raise(this) && this.phone.arrange()
    const appear = () => {
      this.onShow = undefined
      this.shown = true
      this.phone.raise(this)
      this.phone.animate(this, animation, ms)
    }
    if (this.ready || animation === 'none') return appear()
    // Not before there is something to see, but not much later either.
    if (!this.onShow) setTimeout(() => this.closed || this.onShow?.(), 2000)
    this.onShow = appear
  }

  hide(animation: Animation = 'none', ms = 0) {
    this.onShow = undefined
    if (!this.shown) return
    if (this.visible) void this.phone.slideAway(this, animation, ms)
    this.shown = false
    this.phone.arrange()
    lookUnderFinger()
  }

  close(animation: Animation = 'none', ms = 0) {
    if (this.closed) return
    const family = this.family
    for (const member of family) {
      member.closed = true
      member.frame.inert = true
      member.frame.name = ''
      // A page that still loads would start without its runtime.
      if (!member.ready) member.frame.remove()
      keepScreenOn(member, false)
      for (const handler of member.closeHandlers) guarded(handler)
      for (const view of member.waitingViews) view.close()
    }
    if (this.parent) this.parent.children = this.parent.children.filter((child) => child !== this)
    this.phone.forget(family)
    const remove = () => family.forEach((member) => member.frame.remove())
    if (this.visible && animation !== 'none' && ms)
      void this.phone.slideAway(this, animation, ms).then(remove)
    else remove()
    for (const member of family) {
      member.onTop = false
      member.handlers.clear()
      member.backHandlers = member.closeHandlers = []
      member.frame.runtime = undefined
    }
  }

  append(child: AppWindow) {
    const window = child as PhoneWindow
    if (window.closed || this.closed) return
    window.parent = this
    this.children.push(window)
    this.phone.leaveTop(window)
    window.show()
  }

  setStyle(style: WindowStyle) {
    const names = Object.keys(style) as (keyof WindowStyle)[]
    if (names.every((name) => style[name] === this.style[name])) return
    this.style = { ...this.style, ...style }
    this.phone.arrange()
  }

  reload() {
    if (this.closed) return
    for (const child of this.children) child.close()
    for (const handler of this.closeHandlers.splice(0)) guarded(handler)
    for (const view of this.waitingViews) view.close()
    this.handlers.clear()
    this.backHandlers = []
    this.ready = this.busy = this.unreachable = false
    this.reloads++
    // A frame that is put in again has a new document.
    this.frame.removeAttribute('srcdoc')
    this.phone.screen.append(this.frame)
    void this.phone.load(this)
  }

  /** A page that slides away still runs: what it begins then ends at once. */
  whenClosed(handler: () => void) {
    if (this.closed) guarded(handler)
    else this.closeHandlers.push(handler)
  }

  listen(event: string, handler: Handler) {
    const handlers = () => this.handlers.get(event) ?? []
    this.handlers.set(event, [...handlers(), handler])
    return () =>
      void this.handlers.set(
        event,
        handlers().filter((other) => other !== handler),
      )
  }

  fire(event: string, detail?: unknown) {
    if (this.closed) return
    if (this.ready && !this.unreachable) this.deliver(event, copy(detail))
    else this.inbox.push([event, copy(detail)])
  }

  fireUnchecked = this.fire

  becomeReady() {
    if (this.ready || this.closed) return
    this.ready = true
    const view = this.frame.contentDocument?.defaultView
    if (view) this.phone.listenToUser(view)
    this.closeWhenLeft()
    this.askForChoice()
    this.phone.keepSparesSoon()
    this.onShow?.()
    if (document.activeElement === document.body) this.phone.moveFocus()
    this.onReady?.()
    if (this.unreachable) return
    for (const [event, detail] of this.inbox.splice(0)) this.deliver(event, detail)
    if (document.hidden) this.deliver('pause', undefined)
  }

  /** Whatever takes a page's place could pass for the app, and need never finish loading. */
  private closeWhenLeft() {
    const { frame, reloads } = this
    frame.contentDocument?.defaultView?.addEventListener('pagehide', ({ persisted }) => {
      if (persisted || reloads !== this.reloads) return
      // They can't run without their page.
      this.closeHandlers = []
      // The turn never comes when it is the whole phone that goes.
      setTimeout(() => {
        const isReloading = import.meta.env.DEV && frame.contentDocument
        if (!isReloading) this.close()
      })
    })
  }

  /** While a picker or a question is open in a page, the frame around it only leads back, which closes that. */
  private askForChoice() {
    const isAsked = ({ visible, frame }: PhoneWindow) =>
      visible && frame.contentDocument?.querySelector('#app[inert], #app[aria-hidden]')
    const onClick = (event: Event) => {
      const control = (event.target as Element).closest(CONTROL)
      if (!control || control.matches('.title-bar-button') || !this.family.slice(1).some(isAsked)) return
      drop(event)
      this.frame.runtime!.dialogs.toast('请先完成选择')
    }
    this.frame.contentDocument?.addEventListener('click', onClick, true)
  }

  private deliver(event: string, detail: unknown) {
    // In a turn of its own, as between real windows.
    setTimeout(() => {
      for (const handler of this.handlers.get(event) ?? []) guarded(() => handler(detail))
    })
  }
}

/** A fault in one page's handler must not stop the others. */
function guarded<Result>(work: () => Result): Result | undefined {
  try {
    return work()
  } catch (error) {
    reportError(error)
  }
}

export class Windows {
  /** In order of creation. */
  list: PhoneWindow[] = []
  /** What every page but the first relies on. */
  prepared: Promise<unknown> = Promise.resolve()
  onOpen?: () => void
  onTap?: () => void
  /** What the back key does first. Gives false when there is nothing to close. */
  dismissDialog = () => false
  /** The last Back has found nothing to do. */
  mayLeave = false
  private spares: PhoneWindow[] = []
  private keepsSpares = false
  /** The pages that wait loaded for the next tap. */
  private expected: string[] = []
  /** Where a page lay last on this size of screen: the next one of its kind waits there, and is laid out in advance. */
  private places = new Map<string, { box: Box; style: WindowStyle }>()
  private spareTimer?: ReturnType<typeof setTimeout>
  private hasSlid = false
  /** The top-level windows from the bottom to the top of the screen. */
  private stack: PhoneWindow[] = []
  /** Those that neither a window nor a question lies over. */
  private usable: PhoneWindow[] = []
  private questions = 0
  /** Measured once for each size: measuring makes the browser lay the phone out. */
  private area?: Box
  private heldOrientation?: WindowStyle['orientation']

  constructor(
    readonly screen: HTMLElement,
    private runtimeFor: (window: PhoneWindow) => Runtime,
  ) {
    this.listenToUser(window)
    new ResizeObserver(() => {
      this.area = undefined
      this.places.clear()
      this.arrange()
    }).observe(screen)
  }

  listenToUser(view: Window) {
    view.addEventListener('click', () => this.onTap?.(), true)
    stopSecondTaps(view, () => this.list.some(({ onShow, shown, arrived }) => onShow || (shown && !arrived)))
    // Before the page: a dialog that had closed itself would hold the page no more.
    view.addEventListener('keydown', (event) => isBackKey(event) && this.back(), true)
    view.addEventListener('focusout', fitSoon)
    refuseFiles(view)
  }

  create(address: string, id: string, given: WindowStyle | (() => WindowStyle), extras: Extras = {}) {
    const page = address.split('?')[0]!
    const style = typeof given === 'function' ? (this.places.get(page)?.style ?? given()) : given
    const spare =
      this.spares.find((window) => window.address === page && window.start) ??
      this.spares.find((window) => !window.address && isPrepared(window.frame)) ??
      this.spares.find((window) => window.address === page)
    this.spares = this.spares.filter((window) => window !== spare)
    const window = spare ?? this.newWindow()
    Object.assign(window, { address, id, style, extras: copy(extras) })
    window.frame.title = id
    window.frame.name = page
    this.add(window)
    const isFirst = this.list.length === 1
    void (isFirst ? Promise.resolve() : this.prepared).then(() => this.load(window))
    return window
  }

  private newWindow() {
    const window = new PhoneWindow(this, '', '', {})
    const { frame } = window
    frame.runtime = this.runtimeFor(window)
    frame.allow = 'camera; geolocation; clipboard-write; fullscreen; autoplay'
    return window
  }

  /** A window whose page can't be had gets the error page, which says why. */
  async load(window: PhoneWindow) {
    if (window.inAdvance) {
      const hasCome = await window.inAdvance
      window.inAdvance = undefined
      if (!hasCome || !window.start) return window.reload()
      return window.closed || window.start()
    }
    const address = documentOf(window.address)
    const { reloads } = window
    const outcome = await becomePage(window.frame, address)
    if (outcome === 'drawn') return window.becomeReady()
    startFailed()
    window.unreachable = outcome === 'unreachable'
    if (window.unreachable) window.frame.runtime?.network.lost()
    else Object.assign(window.extras, { url: window.address, href: new URL(address, location.href).href })
    const toldWhy = await becomePage(window.frame, documentOf('wox_common_error'))
    // It loads again already.
    if (reloads !== window.reloads) return
    // Without even that page, there is nothing to tap: it comes when the line works again.
    if (toldWhy !== 'drawn') return void (window.unreachable = true)
    window.becomeReady()
    window.frame.runtime?.app.closeSplash()
  }

  /**
   * Most of opening a page is loading what all pages share: a few frames have done that in advance. While the
   * app is developed, every page loads by itself.
   */
  keepSpares() {
    if (import.meta.env.DEV) return
    this.keepsSpares = true
    const count = (page: string) => this.spares.filter(({ address }) => address === page).length
    while (count('') < 2) this.addSpare('', prepare)
    for (const page of this.expected.filter((page) => !count(page)))
      this.addSpare(page, (frame) => prepare(frame).then(() => prepare(frame, page)))
  }

  /** The pages of a start load side by side, and the spare frames' own work waits. */
  startWith(pages: string[]) {
    if (import.meta.env.DEV) return
    for (const page of pages) this.addSpare(page, (frame) => prepare(frame, page))
  }

  private addSpare(page: string, fill: (frame: HTMLIFrameElement) => Promise<unknown>) {
    const window = Object.assign(this.newWindow(), { address: page })
    window.frame.style.cssText = `${placed(this.places.get(page)?.box ?? this.area!)};${HIDDEN}`
    this.screen.append(window.frame)
    this.spares.push(window)
    const filled = fill(window.frame).then(
      () => true,
      () => {
        if (this.spares.includes(window)) this.dropSpare(window)
        this.expected = this.expected.filter((other) => other !== page)
        return false
      },
    )
    if (page) window.inAdvance = filled
  }

  expect(...pages: string[]) {
    this.expected = [...new Set([...pages.filter(Boolean), ...this.expected])].slice(0, 3)
    for (const spare of this.spares)
      if (spare.address && !this.expected.includes(spare.address)) this.dropSpare(spare)
    this.keepSparesSoon()
  }

  whenOpened(window: PhoneWindow, start: () => void) {
    if (window.inAdvance) window.start = start
    else start()
  }

  private dropSpare(spare: PhoneWindow) {
    this.spares = this.spares.filter((window) => window !== spare)
    spare.frame.remove()
  }

  /** Nothing is left of the app. */
  closeAll() {
    clearTimeout(this.spareTimer)
    for (const window of this.list) window.close()
    for (const spare of this.spares) this.dropSpare(spare)
  }

  /** Not while pages still start. */
  keepSparesSoon() {
    if (!this.keepsSpares) return
    clearTimeout(this.spareTimer)
    this.spareTimer = setTimeout(() => this.keepSpares(), 300)
  }

  add(window: PhoneWindow) {
    this.list.push(window)
    this.stack.push(window)
    this.arrange()
    if (!window.frame.isConnected) this.screen.append(window.frame)
  }

  open(address: string, id: string, mode: ShowMode) {
    // The stamp may have changed between the two taps of a double tap.
    const isSame = (window: PhoneWindow) =>
      window.id === id || (!window.arrived && withoutStamp(window.id) === withoutStamp(id))
    const same = this.list.find((window) => !window.parent && !window.closed && isSame(window))
    if (same && JSON.stringify(same.extras) === JSON.stringify(mode.extras ?? {})) {
      // One that is still loading shows itself.
      if (!same.onShow) same.show()
      return same
    }
    // An id without stamp names one window only.
    if (same && !hasStamp(id)) same.close()
    const window = this.create(address, id, mode.styles, mode.extras)
    this.onOpen?.()
    if (mode.show.autoShow) window.show(mode.show.aniShow, mode.show.duration)
    if (mode.waiting.autoShow) this.waitFor(window, mode.waiting.title)
    return window
  }

  /** A page that takes long to load says so. */
  private waitFor(window: PhoneWindow, text: string) {
    setTimeout(() => {
      if (window.ready || window.closed) return
      const view = window.frame.runtime!.dialogs.waiting(text)
      window.onReady = () => view.close()
    }, 500)
  }

  find(id: string, asker?: PhoneWindow) {
    const matches = (window: PhoneWindow) => window.id === id
    const named = (window: PhoneWindow) => withoutStamp(window.id) === id
    const relatives = asker?.root.family ?? []
    const newestFirst = [...this.list].reverse()
    return (
      relatives.find(matches) ?? newestFirst.find(matches) ?? relatives.find(named) ?? newestFirst.find(named)
    )
  }

  /** The device's back key, or a swipe, for which the browser may already have slid the page away. */
  back(hasSlid = false) {
    if (this.dismissDialog()) return
    this.hasSlid = hasSlid
    this.leaveTopWindow()
    this.hasSlid = false
  }

  private leaveTopWindow() {
    // The user doesn't wait for a page that is still loading.
    const coming = this.stack.findLast((window) => window.onShow)
    if (coming) return coming.close()
    const top = this.topWindow()
    if (top && !this.endWaiting(top)) this.leave(top)
  }

  /** What the user has typed isn't left for the sake of a waiting dialog: what it waits for goes on. */
  private endWaiting({ family }: PhoneWindow) {
    const views = family.flatMap(({ busy, waitingViews }) => (busy ? [...waitingViews] : []))
    const shown = views.filter(({ element }) => element.isConnected)
    for (const view of shown) view.close()
    return shown.length > 0
  }

  /** The window's own handlers come first: its newest child's, then its own; else it closes. */
  leave(window: PhoneWindow) {
    for (const member of window.family.filter((other) => other.visible).reverse()) {
      for (const handler of [...member.backHandlers].reverse()) if (guarded(handler) === true) return
    }
    if (this.stack.filter((other) => other.shown).length < 2) return void (this.mayLeave = true)
    // Whoever comes back from a page often opens the next one of its kind.
    // A web page has no name.
    const seen = window.family.filter(({ visible, frame }) => visible && frame.name)
    // An object of another page's would keep that page in memory.
    for (const { frame, box, style } of seen) this.places.set(frame.name, { box: box!, style: { ...style } })
    this.expect(...seen.map(({ frame }) => frame.name))
    window.close('slide-out-right', 150)
  }

  /** Top-level windows that the user sees or waits for, or comes back to. */
  get inUse() {
    return this.stack.filter(({ shown, onShow }) => shown || onShow)
  }

  topWindow() {
    return this.stack.findLast((window) => window.shown)
  }

  /** Gives whether others lay over the window. */
  raise(window: PhoneWindow) {
    const siblings = window.parent ? window.parent.children : this.stack
    if (siblings.at(-1) === window) return false
    siblings.push(...siblings.splice(siblings.indexOf(window), 1))
    return true
  }

  leaveTop(window: PhoneWindow) {
    this.stack = this.stack.filter((other) => other !== window)
  }

  forget(family: PhoneWindow[]) {
    this.list = this.list.filter((window) => !family.includes(window))
    this.stack = this.stack.filter((window) => !family.includes(window))
    this.arrange()
  }

  async slideAway(window: PhoneWindow, animation: Animation, ms: number) {
    if (animation === 'none' || !ms || this.hasSlid) return
    // A tap meanwhile is meant for what comes to light.
    await this.animate(window, animation, ms, { visibility: 'visible', opacity: 1, pointerEvents: 'none' })
  }

  /** `held` keeps a window that hides seen until it has left. Without it the browser moves it off the pages' thread. */
  async animate(window: PhoneWindow, animation: Animation, ms: number, held?: Keyframe) {
    const steps = movements[animation]
    if (!steps || !ms || window.style.orientation) return this.uncover(window)
    window.covering = false
    this.arrange()
    const options = { duration: ms, easing: 'cubic-bezier(0.25, 0.8, 0.4, 1)', fill: 'both' } as const
    const seen = steps.map((step) => ({ ...held, ...step }))
    const runs = window.family
      .filter((member) => member.visible)
      .map((member) => member.frame.animate(seen, options))
    await Promise.allSettled(runs.map(({ finished }) => finished))
    for (const run of runs) run.cancel()
    this.uncover(window)
  }

  /** What lies wholly below a full window need not be painted. */
  private uncover(window: PhoneWindow) {
    window.arrived = true
    const { background = '#ffffff', top = '0px', height } = window.style
    window.covering = !window.parent && background !== 'transparent' && parseFloat(top) === 0 && !height
    this.arrange()
    lookUnderFinger()
  }

  /** Places every frame; hidden ones keep their layout, since pages measure themselves while hidden. */
  arrange() {
    const screen = (this.area ??= {
      left: 0,
      top: 0,
      width: this.screen.clientWidth,
      height: this.screen.clientHeight,
    })
    const lowest = this.stack.findLastIndex((window) => window.shown && window.covering)
    // Where the browser hasn't turned the screen, a window that asks for that is turned itself.
    const isTurned = ({ root }: PhoneWindow) => root.style.orientation && screen.width < screen.height
    const turned = { ...screen, width: screen.height, height: screen.width }
    const seen: PhoneWindow[] = []
    let level = 0
    const place = (window: PhoneWindow, area: Box, above: boolean) => {
      const { style, frame } = window
      const size = (value: string | undefined, whole: number) =>
        !value ? undefined : value.endsWith('%') ? (parseFloat(value) * whole) / 100 : parseFloat(value)
      const width = size(style.width, area.width)
      const height = size(style.height, area.height)
      const right = size(style.right, area.width) ?? 0
      const bottom = size(style.bottom, area.height) ?? 0
      const left =
        size(style.left, area.width) ?? (width === undefined || !style.right ? 0 : area.width - width - right)
      const top = size(style.top, area.height) ?? (height === undefined ? 0 : area.height - height - bottom)
      const box = (window.box = {
        left: area.left + left,
        top: area.top + top,
        width: width ?? area.width - left - right,
        height: height ?? area.height - top - bottom,
      })
      const visible = above && window.shown
      if (visible) seen.push(window)
      const turn = isTurned(window)
        ? `;transform-origin:${-box.left}px ${-box.top}px;transform:translateX(${screen.width}px) rotate(90deg)`
        : ''
      const css = `${placed(box)};z-index:${++level};background:${style.background ?? '#ffffff'};${visible ? 'visibility:visible' : HIDDEN}${turn}`
      if (css !== window.css) {
        frame.style.cssText = window.css = css
        // The frames lie in the document in any order.
        frame.tabIndex = level
      }
      for (const child of window.children) place(child, box, visible)
    }
    this.stack.forEach((window, index) => place(window, isTurned(window) ? turned : screen, index >= lowest))
    this.shutCovered(seen)
    this.holdOrientation()
    this.tellTop()
  }

  private holdOrientation() {
    const wanted = this.topWindow()?.style.orientation
    if (wanted !== this.heldOrientation) setOrientation(wanted ? 'landscape-primary' : 'portrait-primary')
    this.heldOrientation = wanted
  }

  private tellTop() {
    const top = this.topWindow()
    for (const window of this.list) {
      const { root } = window
      // Whoever has gone on to another page doesn't wait for this one.
      for (const { element } of window.waitingViews) element.hidden = root !== top && !root.onShow
      const onTop = root === top && window.visible
      if (onTop === window.onTop) continue
      window.onTop = onTop
      window.fire(onTop ? 'WindowOnTop' : 'WindowCovered')
    }
  }

  /** Keys and screen readers reach what a finger can; `seen` has the visible windows, bottom first. */
  private shutCovered(seen: PhoneWindow[]) {
    const liesOver = (box: Box, over: Box) =>
      over.left <= box.left &&
      over.top <= box.top &&
      over.left + over.width >= box.left + box.width &&
      over.top + over.height >= box.top + box.height
    this.usable = seen.filter(
      ({ box }, index) =>
        !this.questions && !seen.slice(index + 1).some((other) => liesOver(box!, other.box!)),
    )
    const changed = this.list.filter((window) => window.frame.inert === this.usable.includes(window))
    if (!changed.length) return
    const left = this.focusedWindow()
    // One that is covered already waits for `moveFocus`, and its frame has given up its element.
    if (left && changed.includes(left) && !this.usable.includes(left))
      left.focused = left.frame.contentDocument?.activeElement
    for (const { frame } of changed) frame.inert = !frame.inert
    // It makes the browser lay out the page: the user sees one that opens first.
    if (left) requestAnimationFrame(() => setTimeout(() => this.moveFocus()))
    else this.moveFocus()
  }

  private focusedWindow = () => this.list.find(({ frame }) => frame === document.activeElement)

  /** Gives the focus to what the user sees: where it was before, but not to a field, whose keyboard would come up. */
  moveFocus() {
    const now = this.focusedWindow()
    if (now && this.usable.includes(now)) return void (now.focused = undefined)
    const window = this.usable.find(({ focused }) => focused) ?? this.usable[0]
    // A page that is still to come would lose the keys.
    const target = window?.ready ? window.frame.contentWindow! : globalThis
    target.focus()
    const focused = window?.focused as HTMLElement | undefined
    if (focused?.matches(':not(:read-write)')) focused.focus({ preventScroll: true })
    if (window) window.focused = undefined
  }

  /** The question lies over all windows. */
  async ask<Answer>(question: () => Promise<Answer>) {
    this.questions++
    this.arrange()
    try {
      const answer = question()
      setTimeout(lookUnderFinger)
      return await answer
    } finally {
      this.questions--
      this.arrange()
    }
  }
}

const movements: Partial<Record<Animation, Keyframe[]>> = {
  'slide-in-right': [{ transform: 'translateX(100%)' }, { transform: 'none' }],
  'slide-out-right': [{ transform: 'none' }, { transform: 'translateX(100%)' }],
  'slide-in-bottom': [{ transform: 'translateY(100%)' }, { transform: 'none' }],
  'slide-out-bottom': [{ transform: 'none' }, { transform: 'translateY(100%)' }],
  'zoom-fade-out': [
    { transform: 'scale(0.92)', opacity: 0 },
    { transform: 'none', opacity: 1 },
  ],
  'zoom-fade-in': [
    { transform: 'none', opacity: 1 },
    { transform: 'scale(0.92)', opacity: 0 },
  ],
  'fade-in': [{ opacity: 0 }, { opacity: 1 }],
  'fade-out': [{ opacity: 1 }, { opacity: 0 }],
}

/** Before iOS 17 or so, `visibility` alone may leave a frame in sight. Off the screen, Safari would stop its timers. */
const HIDDEN = 'visibility:hidden;opacity:0'

const placed = ({ left, top, width, height }: Box) =>
  `left:${left}px;top:${top}px;width:${width}px;height:${height}px`

const hasStamp = (id: string) => /_\d{10}$/.test(id)
const withoutStamp = (id: string) => id.replace(/_\d{10}$/, '')
