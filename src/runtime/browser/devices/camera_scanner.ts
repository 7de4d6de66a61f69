/*
 * Shows the camera's picture in a given place and reads codes from it. start(), stop() and close()
 * set the state, and follow() opens or aborts a run to suit it, the window and the page's
 * visibility. The run's signal releases stream, reader and video together. A code that is found
 * stops the reading but leaves the picture on, until start() goes on or close() ends it.
 */
import type { ScanControl, ScanEvents, ScanFailure } from '@/runtime/types'
import { CodeReader } from './code_reader'
import type { Outside } from '../outside'
import { openStore } from '../stores/storage'
import type { PhoneWindow } from '../windows'

/**
 * In ms, between the end of one reading and the next look, so readings don't overlap.
 */
const LOOK_EVERY = 150

const failures: Record<string, ScanFailure> = {
  NotAllowedError: 'denied',
  SecurityError: 'denied',
  NotFoundError: 'missing',
  NotSupportedError: 'missing',
}

export class CameraScanner implements ScanControl {
  private state: 'closed' | 'stopped' | 'scanning' = 'closed'
  private camera?: AbortController
  /** One for all: once a tap has played it, no phone asks for another. */
  private video: HTMLVideoElement

  constructor(
    private window: PhoneWindow,
    private outside: Outside,
    private place: HTMLElement,
    private events: ScanEvents,
  ) {
    this.video = place.ownerDocument.createElement('video')
    this.video.tabIndex = -1
    this.video.style.cssText = 'position:absolute;top:0;left:0;width:100%;height:100%;object-fit:cover'
    // A covered window or hidden page gives the camera up, and follow() opens it again afterwards
    // unless the state is closed.
    for (const event of ['WindowOnTop', 'WindowCovered', 'pause', 'resume'])
      window.listen(event, () => this.follow())
    window.whenClosed(() => this.close())
  }

  start() {
    this.state = 'scanning'
    this.follow()
  }

  stop() {
    // The camera stays open. A closed scanner stays closed, as a late stop() must not revive it.
    if (this.state === 'scanning') this.state = 'stopped'
  }

  close() {
    this.state = 'closed'
    this.follow()
  }

  private follow() {
    const { onTop, closed } = this.window
    if (this.state === 'closed' || closed || !onTop || document.hidden) {
      this.camera?.abort()
      this.camera = undefined
    } else if (!this.camera) {
      const { signal } = (this.camera = new AbortController())
      this.run(signal).catch((error: Error) => {
        // An abort stops the tracks, so the loop in run() can still throw over its inactive
        // stream. That is no failure to report.
        if (signal.aborted) return
        this.close()
        this.events.failed(failures[error.name] ?? 'unavailable')
      })
    }
  }

  private async run(signal: AbortSignal) {
    const stream = await (this.outside.camera?.open() ?? openCamera())
    const release = () => stream.getTracks().forEach((track) => track.stop())
    // The abort may come while the user is still being asked for consent, before the listener
    // below exists.
    if (signal.aborted) return release()

    const { video } = this
    Object.assign(video, { muted: true, playsInline: true, srcObject: stream })
    const reader = new CodeReader()
    signal.addEventListener('abort', () => {
      release()
      reader.close()
      video.remove()
    })
    this.place.append(video)
    await this.play()
    if (signal.aborted) return
    this.events.shown()

    const isScanning = () => this.state === 'scanning' && !signal.aborted
    while (!signal.aborted) {
      await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY))
      // This error's name isn't among the known failures, so it is reported as 'unavailable'.
      if (!stream.active) throw new Error('The camera has ended')
      // The width is 0 until the first picture has arrived.
      if (!isScanning() || !video.videoWidth) continue
      // Of 1920 × 1080, the middle 1080 × 1080 is read, and 420 columns at either side are left
      // out.
      const { videoWidth: width, videoHeight: height } = video
      // The frame lies in the middle.
      const side = Math.min(width, height)
      const text = await reader.read(video, { width, height }, { width: side, height: side })
      // Asked again, since stop() or an abort may have come during the reading.
      if (text === undefined || !isScanning()) continue
      // Comes before the event, so that a listener can call start() at once without having it
      // undone.
      this.stop()
      this.outside.camera?.beep()
      beep()
      this.events.read(text)
    }
  }

  private play() {
    return this.video.play().catch((error: Error) => {
      // Without a gesture the browser may refuse to play. The run then waits until the listener
      // calls the function it is given, which has to happen within a tap.
      if (error.name !== 'NotAllowedError') throw error
      return new Promise<void>((resolve, reject) => {
        const refused = () => reject(new Error('The camera has no picture'))
        this.events.needsTap(() => void this.video.play().then(resolve, refused))
      })
    })
  }
}

/** What Chromium calls the main one of an Android phone's lenses; others may be unable to focus. */
const MAIN_LENS = 'camera2 0, facing back'

async function openCamera() {
  const { mediaDevices } = navigator
  // An origin without HTTPS has no camera.
  if (!mediaDevices) throw new DOMException('No camera', 'NotFoundError')
  // New iPhones are sharp only from 20 cm on, where a code is small.
  const size = { width: 1920, height: 1080 }
  // A bare deviceId is only a wish: if that lens is gone, the browser takes another, and undefined
  // asks for none.
  const open = (deviceId?: string) =>
    mediaDevices.getUserMedia({ video: { deviceId, facingMode: 'environment', ...size } })
  const store = openStore('device:')
  const stream = await open(store.getItem('lens') ?? undefined)
  // They have names only now.
  const lenses = await mediaDevices.enumerateDevices().catch(() => [])
  const main = lenses.find(({ label }) => label === MAIN_LENS)
  const [track] = stream.getVideoTracks()
  if (!main || track!.label === MAIN_LENS) return stream
  // Let go first, as a phone may refuse to open two lenses at once.
  track!.stop()
  const better = await open(main.deviceId).catch(() => undefined)
  // Remembered only once it has opened, so that the next scan begins with it. Otherwise the
  // default lens is opened again.
  if (better) store.setItem('lens', main.deviceId)
  return better ?? open()
}

let sound: AudioContext | undefined

function beep() {
  // One context serves all beeps, as browsers limit how many there may be.
  sound ??= new AudioContext()
  const tone = new OscillatorNode(sound, { frequency: 1800 })
  tone.connect(new GainNode(sound, { gain: 0.08 })).connect(sound.destination)
  tone.start()
  tone.stop(sound.currentTime + 0.09)
}
