/** The longest time between the two taps of a double tap, and how long nobody means what is new under his finger, in ms. */
export const DOUBLE_TAP = 500

/**
 * Not every phone tells that its own gallery or share sheet has closed, but then the pages are touched again. Many people
 * also tap again while one opens.
 */
export const nextTouch = (...pages: (Document | null)[]) =>
  new Promise<unknown>((resolve) => {
    const options = { capture: true, once: true }
    const listen = () => pages.forEach((page) => page?.addEventListener('pointerdown', resolve, options))
    setTimeout(listen, 2000)
  })

/** In either of them a browser lets a page start a sound. What has no listener gets no click on an iPhone. */
export const TAPS = ['click', 'touchend'] as const
