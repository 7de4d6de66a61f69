/** Runs inside a web page, as text: a mouse scrolls it by dragging, as a finger does, and sees no scroll bars. */
export function mouseAsFinger() {
  if (!matchMedia('(hover: hover) and (pointer: fine)').matches) return
  const style = document.createElement('style')
  style.textContent = '* { scrollbar-width: none; user-select: none } ::-webkit-scrollbar { display: none }'
  document.head.append(style)
  let way = 0
  addEventListener('pointerdown', () => (way = 0))
  addEventListener('pointermove', ({ buttons, movementX, movementY, target }) => {
    if (buttons !== 1) return
    way += Math.abs(movementX) + Math.abs(movementY)
    for (let area = target as Element | null; area; area = area.parentElement)
      area.scrollBy(-movementX, -movementY)
  })
  // The browser would click on what was dragged, or carry a link off.
  addEventListener('click', (event) => way > 6 && event.preventDefault(), true)
  addEventListener('dragstart', (event) => event.preventDefault())
}
