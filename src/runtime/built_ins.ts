// What the oldest phones lack (`build/old_phones.ts`). Every document runs this before anything else.

/** As the browser's own are: `for … in` leaves them out. */
function supply(list: object, members: Record<string, (this: any, ...given: any) => unknown>) {
  for (const [name, value] of Object.entries(members))
    if (!(name in list)) Object.defineProperty(list, name, { value, writable: true, configurable: true })
}

/**
 * A negative index counts from the end: -2 in a list of five reads place 3, while -6 comes to -1,
 * where nothing lies, and gives undefined.
 */
function at(this: ArrayLike<unknown>, index: number) {
  return this[index < 0 ? this.length + index : index]
}
supply(String.prototype, { at })
supply(Array.prototype, {
  at,
  findLast(test) {
    return this[this.findLastIndex(test)]
  },
  findLastIndex(test) {
    let index = this.length
    // `index--` compares before it lowers, so a list of two tests 1, then 0, and without a hit
    // ends at -1, which `findLast` turns into undefined.
    while (index-- && !test(this[index], index, this));
    return index
  },
})

Object.hasOwn ??= (owner, name) => Object.prototype.hasOwnProperty.call(owner, name)

URL.canParse ??= (address, base) => {
  try {
    return Boolean(new URL(address, base))
  } catch {
    return false
  }
}

globalThis.reportError ??= (error) =>
  void setTimeout(() => {
    // Thrown from a timer, it reaches the window's `error` event as uncaught, and the caller goes
    // on.
    throw error
  })

// Older signals don't tell why they abort, and end no listeners.
if (!('reason' in AbortSignal.prototype)) {
  const { abort } = AbortController.prototype
  AbortController.prototype.abort = function (reason = new DOMException('Aborted', 'AbortError')) {
    // Set before the real `abort`, whose listeners run at once and may read it. A second call
    // leaves the first reason.
    if (!this.signal.aborted) Object.assign(this.signal, { reason })
    abort.call(this)
  }
  const { addEventListener } = EventTarget.prototype
  EventTarget.prototype.addEventListener = function (type, listener, options) {
    const target = this ?? globalThis
    // `options` may be a boolean or absent; `Object` makes of either something without a signal.
    const { signal } = Object(options) as AddEventListenerOptions
    if (signal?.aborted) return
    addEventListener.call(target, type, listener, options)
    // Removal needs the same `options`: a capturing listener is found only with its capture flag.
    signal?.addEventListener('abort', () => target.removeEventListener(type, listener, options))
  }
}

AbortSignal.timeout ??= (ms) => {
  const controller = new AbortController()
  setTimeout(() => controller.abort(new DOMException('The time is up', 'TimeoutError')), ms)
  return controller.signal
}

AbortSignal.any ??= (signals) => {
  const controller = new AbortController()
  for (const signal of signals) {
    const abort = () => controller.abort(signal.reason)
    // Once one signal has aborted, the joint one takes the listeners off the rest, and a later
    // abort can't change the reason.
    if (signal.aborted) abort()
    else signal.addEventListener('abort', abort, { signal: controller.signal })
  }
  return controller.signal
}

function addStyle(textContent: string) {
  document.head.append(Object.assign(document.createElement('style'), { textContent }))
}

// A tap on what has only just come could bid for it.
if (!('inert' in HTMLElement.prototype)) {
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    configurable: true,
    get(this: HTMLElement) {
      return this.hasAttribute('inert')
    },
    set(this: HTMLElement, isInert: boolean) {
      this.toggleAttribute('inert', isInert)
    },
  })
  // `!important`, as an element inside may set `pointer-events` of its own.
  addStyle('[inert],[inert] *{pointer-events:none!important}')
}

// There, whatever has an `aspect-ratio` starts an animation, and its styles reckon its height from its width.
if (!CSS.supports('aspect-ratio', '1')) {
  const boxes = new ResizeObserver((changed) => {
    for (const { target } of changed)
      if (target instanceof HTMLElement) target.style.setProperty('--own-width', `${target.offsetWidth}px`)
  })
  // Even without frames it fires `animationstart`, which tells of an element once it is rendered.
  addStyle('@keyframes has-ratio{}')
  document.addEventListener('animationstart', ({ animationName, target }) => {
    if (animationName === 'has-ratio') boxes.observe(target as Element)
  })
}
