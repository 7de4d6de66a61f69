interface Bar {
  /** Of its visible frame and of the strip of items in it. */
  width: number
  stripWidth: number
  scrolled: number
}
interface BarItem {
  left: number
  width: number
}

/** Where the bar scrolls to, so that an item shows with a neighbour; nothing when it does already. */
export function placeToShow({ width, stripWidth, scrolled }: Bar, item: BarItem): number | undefined {
  const left = item.left - scrolled
  if (left < item.width) {
    const step = item.width * (left < 0 ? 2 : 1)
    return Math.max(0, Math.min(scrolled - step, item.left - item.width))
  }
  if (left + item.width * 2 > width) return Math.min(stripWidth - width, item.left + item.width * 2.5 - width)
}

/** Keeps a chosen item of a sideways-scrolling bar in view; the item is a child of the bar. */
export function woxWapperScrollTo(item?: HTMLElement | null) {
  const bar = item?.parentElement
  if (!bar) return
  const start = bar.scrollLeft
  const end = placeToShow(
    { width: bar.clientWidth, stripWidth: bar.scrollWidth, scrolled: start },
    {
      left: item.getBoundingClientRect().left - bar.getBoundingClientRect().left + start,
      width: item.offsetWidth,
    },
  )
  if (end === undefined) return
  const begin = performance.now()
  requestAnimationFrame(function step(now) {
    const part = Math.min(1, Math.max(0, now - begin) / 200)
    bar.scrollLeft = start + (end - start) * part * (2 - part)
    if (part < 1) requestAnimationFrame(step)
  })
}
