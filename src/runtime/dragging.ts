/**
 * A mouse drags what scrolls, as a finger does, and clicks on nothing by that. Web pages run this as text: it can use
 * nothing from here.
 */
export function dragByMouse(alsoDown: boolean) {
  let pressed: MouseEvent | undefined
  addEventListener('mousedown', (event) => (pressed = event), true)
  addEventListener('mousemove', ({ buttons, movementX, movementY }) => {
    if (buttons !== 1) return
    for (let area = pressed?.target as Element | null | undefined; area; area = area.parentElement)
      if (!/hidden|clip/.test(getComputedStyle(area).overflowX))
        area.scrollBy({ left: -movementX, top: alsoDown ? -movementY : 0, behavior: 'instant' })
  })
  addEventListener(
    'click',
    (event) => {
      // Keys click without a detail.
      if (!event.detail || !pressed) return
      if (Math.hypot(event.screenX - pressed.screenX, event.screenY - pressed.screenY) <= 6) return
      event.preventDefault()
      event.stopPropagation()
    },
    true,
  )
  // The browser would carry a picture or a link off instead.
  addEventListener('dragstart', (event) => event.preventDefault())
}

/** What a web page inside the phone needs at a computer. */
export const webPageByMouse = `
  <style media="(hover: hover) and (pointer: fine)">
    * { scrollbar-width: none; user-select: none }
    ::-webkit-scrollbar { display: none }
  </style>
  <script>matchMedia('(hover: hover) and (pointer: fine)').matches && (${dragByMouse})(true)</script>`
