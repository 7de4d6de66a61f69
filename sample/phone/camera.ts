/*
 * Plays a camera by filming a canvas on which QR cards appear one at a time. Cards queue in one
 * shared list; an open stream repaints from the head of that list every 200 ms, and a beep drops
 * the head and repaints the streams at once. A flag in localStorage turns the filming off in
 * favour of the real camera.
 */
import encodeQR from 'qr'
import type { Outside } from '../../src/runtime/browser/outside'

const REAL = 'sample:real-camera'
const [WIDTH, HEIGHT] = [480, 720]

/** What waits to be read, the uppermost first. */
const pile: { text: string; caption: string }[] = []
/**
 * The repaint function of each filmed stream, so that a beep shows the next card without waiting
 * for the timer. An entry goes at the first tick after its stream has become inactive.
 */
const views = new Map<MediaStream, () => void>()

/** Holds a card with that QR code before the camera, or below those that are there, until the scanner has beeped. */
export function holdBeforeCamera(text: string, caption = '') {
  pile.push({ text, caption })
  return localStorage.getItem(REAL) ? '现在用的是真实摄像头' : `已放到镜头前 ${caption}`
}

export function useRealCamera(real: boolean) {
  if (real) localStorage.setItem(REAL, '1')
  else localStorage.removeItem(REAL)
  return '下次打开扫码页时生效'
}

/** With its quiet zone, around the origin. */
export function drawCode(context: CanvasRenderingContext2D, text: string, side: number) {
  const rows = encodeQR(text, 'raw', { border: 3 })
  // Whole pixels per module keep the squares free of seams, so the code may come out smaller than
  // asked: 31 rows in 270 give dots of 8 and a width of 248.
  const dot = Math.floor(side / rows.length)
  const start = -Math.round((dot * rows.length) / 2)
  for (const [y, row] of rows.entries()) {
    for (const [x, dark] of row.entries()) {
      context.fillStyle = dark ? '#14181f' : '#fff'
      context.fillRect(start + x * dot, start + y * dot, dot, dot)
    }
  }
}

/** As a download, from where the gallery can pick it. */
export function savePicture(
  name: string,
  width: number,
  height: number,
  draw: (context: CanvasRenderingContext2D) => void,
) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  draw(context)
  Object.assign(document.createElement('a'), {
    href: canvas.toDataURL('image/jpeg', 0.97),
    download: name,
  }).click()
  return `已保存 ${name}`
}

function paint(context: CanvasRenderingContext2D) {
  const table = context.createLinearGradient(0, 0, WIDTH, HEIGHT)
  table.addColorStop(0, '#6b5a48')
  table.addColorStop(1, '#33291f')
  context.fillStyle = table
  context.fillRect(0, 0, WIDTH, HEIGHT)
  if (!pile[0]) return
  context.save()
  context.translate(WIDTH / 2, HEIGHT / 2)
  context.rotate(-0.04)
  context.fillStyle = '#fff'
  context.fillRect(-150, -145, 300, 310)
  drawCode(context, pile[0].text, 270)
  // The code reaches at most 135 below the centre (half of 270), so a caption at 150 stays clear
  // of it.
  Object.assign(context, { fillStyle: '#14181f', font: '16px sans-serif', textAlign: 'center' })
  context.fillText(pile[0].caption, 0, 150, 280)
  context.restore()
}

async function film() {
  // The same key that the permission service writes for a permission ending in CAMERA. Thrown in
  // an async function, it reaches the caller as a rejected promise.
  if (localStorage.getItem('sample:CAMERA') === 'denied') throw new DOMException('Refused', 'NotAllowedError')
  const canvas = Object.assign(document.createElement('canvas'), { width: WIDTH, height: HEIGHT })
  const context = canvas.getContext('2d')!
  const stream = canvas.captureStream()
  const repaint = () => paint(context)
  const timer = setInterval(() => {
    if (stream.active) return repaint()
    clearInterval(timer)
    views.delete(stream)
  }, 200)
  views.set(stream, repaint)
  repaint()
  return stream
}

export const camera = {
  open: () => (localStorage.getItem(REAL) ? undefined : film()),
  beep() {
    pile.shift()
    for (const repaint of views.values()) repaint()
  },
  hold: holdBeforeCamera,
  isHolding: () => pile.length > 0,
  isOn: () => [...views.keys()].some(({ active }) => active),
} satisfies Outside['camera'] & Record<string, unknown>
