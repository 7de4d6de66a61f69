/*
 * Plays a live stream and starts it again when it breaks. `subscribe` leads to `pull`, whose
 * errors, end of loading and silences all meet in `onBroken`, which pulls again after a while or
 * reports `PULL_LOST`. `release` ends a pull and raises `turn`, by which late callbacks find that
 * they are outdated. The box stays hidden until the picture moves or a tap is needed.
 */
import type Mpegts from 'mpegts.js'
import type { PullClient, PullReports, VideoStyles } from '@/runtime/types'
import { streamLoaderOf } from './stream_loader'
import { createSurface } from './surface'

const PULL_LOST = 10410
const RETRIES = 5
const RETRY_AFTER = 2000
/** A picture that stands for so many ms counts as a broken pull. */
const SILENCE = 5000
/** What has played for so many ms has recovered from its failures. */
const STEADY = 30000

const load = async () => (await import('mpegts.js')).default

export function createPullClient(area: HTMLElement, styles: VideoStyles, reports: PullReports): PullClient {
  const surface = createSurface(area, styles, awaitTap)
  const { box, video } = surface
  let player: Mpegts.Player | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  /** Counts the ends of pulls: what belongs to an earlier one is dropped. */
  let turn = 0
  let url = ''
  let failures = 0

  function show() {
    if (!box.hidden) return
    box.hidden = false
    reports.play()
  }

  /** The tap finds the live as far on as it is by then. */
  function awaitTap() {
    release()
    surface.empty()
    show()
    // Set after `release`, which clears it. The handler releases first as well, so that the play
    // event of the new pull doesn't start yet another.
    video.onplay = () => {
      release()
      void pull()
    }
  }

  async function pull() {
    const asked = turn
    // Waits until the player's own event is over, because `onBroken` destroys the player. Two
    // failures of one pull count once: the first raises `turn`.
    const fail = () => queueMicrotask(() => asked === turn && onBroken())
    const watch = () => {
      clearTimeout(timer)
      timer = setTimeout(fail, SILENCE)
    }
    const mpegts = await load().catch(fail)
    if (!mpegts || asked !== turn) return
    mpegts.LoggingControl.enableAll = false
    player = mpegts.createPlayer(
      { type: 'mpegts', isLive: true, url },
      {
        customLoader: /^wss?:/.test(url) ? undefined : streamLoaderOf(mpegts),
        enableStashBuffer: false,
        liveSync: true,
        lazyLoad: false,
        autoCleanupSourceBuffer: true,
        autoCleanupMaxBackwardDuration: 30,
        autoCleanupMinBackwardDuration: 10,
      },
    )
    player.on(mpegts.Events.ERROR, fail)
    player.on(mpegts.Events.LOADING_COMPLETE, fail)
    player.attachMediaElement(video)
    player.load()
    let playingSince: number | undefined
    video.ontimeupdate = () => {
      if (video.paused || video.readyState < video.HAVE_FUTURE_DATA) return
      watch()
      playingSince ??= performance.now()
      // `playingSince` belongs to this pull, so a stream that breaks after every 10 s of playing
      // never resets the count and runs out of retries.
      if (performance.now() - playingSince > STEADY) failures = 0
      show()
    }
    watch()
    surface.play()
  }

  function release() {
    turn++
    clearTimeout(timer)
    video.ontimeupdate = video.onplay = null
    player?.destroy()
    player = undefined
  }

  function onBroken() {
    release()
    // With `RETRIES` at 5, counts 0 to 4 each lead to a new pull, and the sixth break reports the
    // error.
    if (failures++ < RETRIES) timer = setTimeout(pull, RETRY_AFTER)
    else reports.error(PULL_LOST)
  }

  function unsubscribe() {
    release()
    box.hidden = true
  }

  return {
    isSupported: () =>
      load().then(
        (mpegts) => mpegts.getFeatureList().mseLivePlayback,
        () => false,
      ),
    subscribe(address) {
      unsubscribe()
      url = address
      failures = 0
      void pull()
    },
    unsubscribe,
    close() {
      unsubscribe()
      box.remove()
    },
  }
}
