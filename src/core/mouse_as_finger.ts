// Pulling, swiping and the pickers' drums listen to touches only.
import '@vant/touch-emulator'

/** A mouse that has moved further has dragged, in px. */
const SLACK = 6

let pressed = { x: 0, y: 0 }
addEventListener('mousedown', ({ screenX, screenY }) => (pressed = { x: screenX, y: screenY }), true)

// Unlike a finger, a mouse clicks on what it has dragged.
addEventListener(
  'click',
  (event) => {
    if (!event.detail || Math.hypot(event.screenX - pressed.x, event.screenY - pressed.y) <= SLACK) return
    event.preventDefault()
    event.stopPropagation()
  },
  true,
)

// The browser would carry a picture or a link off instead.
addEventListener('dragstart', (event) => event.preventDefault())
