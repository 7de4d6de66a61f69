/**
 * A mouse drags what scrolls, as a finger does, and clicks on nothing by that. Web pages run this as text: it can use
 * nothing from here.
 */
export function dragByMouse(alsoDown: boolean) {
  /** In a click, a hand slips by less, in px. */
  const DRAG = 15
  /** Not a `mousedown`, which some swipers and maps keep from coming. */
  let pressed: PointerEvent | undefined
  let last = { x: 0, y: 0 }
  addEventListener('pointerdown', (event) => (last = pressed = event), true)
  addEventListener('mousemove', (event) => {
    // Windows counts `movementX` in the pixels of an enlarged screen.
    const [left, top] = [last.x - event.x, alsoDown ? last.y - event.y : 0]
    last = event
    if (event.buttons !== 1) return
    for (let area = pressed?.target as Element | null | undefined; area; area = area.parentElement)
      if (!/hidden|clip/.test(getComputedStyle(area).overflowX))
        area.scrollBy({ left, top, behavior: 'instant' })
  })
  addEventListener(
    'click',
    (event) => {
      // Keys click without a detail. What a finger drags is never clicked on.
      if (!event.detail || pressed?.pointerType !== 'mouse') return
      if (Math.hypot(event.screenX - pressed.screenX, event.screenY - pressed.screenY) <= DRAG) return
      event.preventDefault()
      event.stopPropagation()
    },
    true,
  )
  // The browser would carry a picture or a link off instead.
  addEventListener('dragstart', (event) => event.preventDefault())
}

/** The browser would show a file that is dropped in place of the app. A web page's file field takes it. */
export function refuseFiles(view: Window) {
  for (const type of ['dragover', 'drop'] as const)
    view.addEventListener(type, (event) => {
      const { dataTransfer, target } = event
      if (!dataTransfer?.types.includes('Files') || (target as HTMLInputElement).type === 'file') return
      event.preventDefault()
      dataTransfer.dropEffect = 'none'
    })
}

/** What a web page inside the phone needs at a computer. */
export const webPageByMouse = `
  <style media="(hover: hover) and (pointer: fine)">
    * { scrollbar-width: none; user-select: none }
    ::-webkit-scrollbar { display: none }
  </style>
  <script>matchMedia('(hover: hover) and (pointer: fine)').matches && (${dragByMouse})(true);(${refuseFiles})(window)</script>`
