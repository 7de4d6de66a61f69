import { TAPS } from '@/runtime/taps'
import type { VideoStyles } from '@/runtime/types'
import css from './surface.css?inline'

/** In ms: the app may be on its way to the background, or the picture on its way out of the full screen. */
const SETTLED = 300

export type Surface = ReturnType<typeof createSurface>

/** The picture of a stream in a page's element. `onRefused` hears that it starts only with a tap on its button. */
export function createSurface(
  area: HTMLElement,
  { objectFit = 'contain', muted = false }: VideoStyles,
  onRefused: () => void,
) {
  const page = area.ownerDocument
  const box = Object.assign(page.createElement('div'), { className: 'video-surface', hidden: true })
  const add = <Tag extends keyof HTMLElementTagNameMap>(
    tag: Tag,
    fields: Partial<HTMLElementTagNameMap[Tag]>,
  ) => box.appendChild(Object.assign(page.createElement(tag), fields))

  add('style', { textContent: css })
  const video = add('video', { playsInline: true, muted, tabIndex: -1 })
  video.style.objectFit = objectFit
  const sound = add('button', {
    className: 'video-sound',
    textContent: '点击开启声音',
    hidden: true,
    onclick: turnOnSound,
  })
  area.append(box)
  let awaitingTap: AbortController | undefined
  /** From `play` to `pause`, whatever the browser or a tap does to the video meanwhile. */
  let isWanted = false
  video.addEventListener('pause', () => setTimeout(goOnSilently, SETTLED))

  /** Headphones were pulled out, or a call has come: the browser has paused, and nothing may be heard aloud. */
  function goOnSilently() {
    const isOver = video.ended || !video.readyState
    // An iPhone fills the screen with a player of its own, which the user can pause.
    const { webkitDisplayingFullscreen: isOwnPlayer } = video as { webkitDisplayingFullscreen?: boolean }
    if (!isWanted || !video.paused || isOver || isOwnPlayer || document.hidden) return
    setSilent(true)
    start()
  }

  function setSilent(isSilent: boolean) {
    awaitingTap?.abort()
    video.muted = isSilent
    sound.hidden = !isSilent
  }

  function turnOnSound() {
    setSilent(false)
    goOn()
  }

  /** Of what isn't wanted, a tap would start the rest. */
  function goOn() {
    if (isWanted && video.paused) start()
  }

  /** A window over the picture, as in a seller's live room, keeps taps from the button: any tap in it will do. */
  function awaitTapAbove() {
    awaitingTap?.abort()
    const { signal } = (awaitingTap = new AbortController())
    const own = page.defaultView!.frameElement!
    const [frame, picture] = [own.getBoundingClientRect(), area.getBoundingClientRect()]
    const [x, y] = [picture.x + picture.width / 2, picture.y + picture.height / 2]
    for (const above of document.elementsFromPoint(frame.x + x, frame.y + y)) {
      if (above === own) return
      if (!(above instanceof HTMLIFrameElement)) continue
      for (const tap of TAPS)
        above.contentDocument?.addEventListener(tap, turnOnSound, { capture: true, signal })
    }
  }

  function play() {
    isWanted = true
    start()
  }

  /** Without a tap a browser may allow only a silent start. Other failures are the stream's, which tells of them. */
  function start() {
    if (!sound.hidden) awaitTapAbove()
    video.play().catch((error: Error) => {
      if (error.name !== 'NotAllowedError' || !isWanted) return
      // A phone that saves power refuses that too.
      if (video.muted) return onRefused()
      setSilent(true)
      start()
    })
  }

  function pause() {
    isWanted = false
    video.pause()
  }

  /** Frees the decoder. */
  function empty() {
    video.removeAttribute('src')
    video.load()
  }

  return { box, video, add, play, goOn, pause, empty, isWanted: () => isWanted }
}
