/*
 * Shows a video or an HLS playlist in a page's element and passes on what happens to it.
 * `setSource` only stores the address; `play` loads it, through hls.js for a playlist where that
 * is supported and otherwise through the video itself. `pause` keeps the picture and `stop` also
 * releases it, and both raise `turn`, so that a `play` still waiting for the library gives up.
 */
import type Hls from 'hls.js'
import type { VideoReports, VideoStyles, VideoView } from '@/runtime/types'
import { createComments } from './comments'
import { createSurface, type Surface } from './surface'

const isPlaylist = (address: string) => /\.m3u8($|[?#])/i.test(address)

export function createView(area: HTMLElement, styles: VideoStyles, reports: VideoReports): VideoView {
  const surface = createSurface(area, styles, confirmStart)
  const { box, video } = surface
  const comments = styles['enable-danmu']
    ? createComments(surface.add('div', { className: 'video-comments', ariaHidden: 'true' }))
    : undefined
  if (styles.controls && styles['show-fullscreen-btn']) addFullScreen(surface, reports)

  let source = ''
  let hls: Hls | undefined
  /** Counts the stops: what was begun before one is dropped. */
  let turn = 0

  const showWaiting = (waits: boolean) =>
    box.classList.toggle('video-waits', waits && !!styles['show-loading'])
  showWaiting(true)
  video.onwaiting = video.onemptied = () => showWaiting(true)
  video.onplaying = confirmStart
  video.ontimeupdate =
    video.onplay =
    video.onpause =
      () => reports.progress(video.paused ? NaN : video.currentTime || NaN)
  video.onended = () => reports.ended()
  video.onerror = () => reports.error()

  function confirmStart() {
    showWaiting(false)
    reports.play()
  }

  async function play() {
    // It is still asking for the picture.
    if (surface.isWanted()) return surface.goOn()
    const asked = ++turn
    // Where the import fails or the browser lacks support, the playlist goes to `video.src` like
    // any other address.
    const library = isPlaylist(source) ? await import('hls.js/light').catch(() => {}) : undefined
    // `surface.isWanted()` is still false during the import, so a second `play` gets this far too.
    // With turns 1 and 2, the first finds 1 !== 2 and leaves the start to the second.
    if (asked !== turn) return
    release()
    if (!source) return reports.error()
    if (library?.default.isSupported()) {
      const { Events } = library.default
      hls = new library.default({ enableWorker: false, backBufferLength: 10, maxLiveSyncPlaybackRate: 1.1 })
      hls.on(Events.ERROR, (_event, { fatal }) => {
        // The report may end the player, which can't be done in the midst of its own event.
        if (fatal) queueMicrotask(() => asked === turn && reports.error())
      })
      hls.loadSource(source)
      hls.attachMedia(video)
    } else video.src = source
    surface.play()
  }

  function release() {
    hls?.destroy()
    hls = undefined
    if (video.getAttribute('src')) surface.empty()
  }

  function pause() {
    // Also silences errors that the player has queued. The next `play` releases that player and
    // loads the source anew.
    turn++
    surface.pause()
    hls?.stopLoad()
    comments?.clear()
  }

  function stop() {
    pause()
    release()
  }

  return {
    setSource(address) {
      // Comes before the new address: a `play` still importing would otherwise go on with it,
      // having chosen the library by the old one.
      stop()
      source = address
    },
    play: () => void play(),
    pause,
    stop,
    show: () => void (box.hidden = false),
    hide() {
      if (box.ownerDocument.fullscreenElement === box) box.ownerDocument.exitFullscreen?.().catch(() => {})
      box.hidden = true
    },
    sendDanmu: (comment) => void (video.paused || comments?.send(comment)),
    close() {
      stop()
      box.remove()
    },
  }
}

function addFullScreen({ box, video, add, goOn }: Surface, reports: VideoReports) {
  const page = box.ownerDocument
  function onclick() {
    if (page.fullscreenElement) page.exitFullscreen?.().catch(() => {})
    else if (page.fullscreenEnabled) box.requestFullscreen?.().catch(() => {})
    // An iPhone lets only the video itself fill the screen.
    else (video as { webkitEnterFullscreen?(): void }).webkitEnterFullscreen?.()
  }
  add('button', { className: 'video-full-screen', onclick }).setAttribute('aria-label', '全屏')
  // It pauses the video when that leaves the full screen.
  video.addEventListener('webkitendfullscreen', goOn)
  // On leaving, `fullscreenElement` is null, which makes the report false.
  box.onfullscreenchange = () => reports.fullscreenchange(page.fullscreenElement === box)
}
