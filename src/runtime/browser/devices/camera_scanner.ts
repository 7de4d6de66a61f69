import type { ScanControl, ScanEvents, ScanFailure } from '@/runtime/types'
import { CodeReader } from './code_reader'
import type { Outside } from '../outside'
import type { PhoneWindow } from '../windows'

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

  constructor(
    private window: PhoneWindow,
    private outside: Outside,
    private place: HTMLElement,
    private events: ScanEvents,
  ) {
    for (const event of ['WindowOnTop', 'WindowCovered', 'pause', 'resume'])
      window.listen(event, () => this.follow())
    window.whenClosed(() => this.close())
  }

  start() {
    this.state = 'scanning'
    this.follow()
  }

  stop() {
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
        if (signal.aborted) return
        this.close()
        this.events.failed(failures[error.name] ?? 'unavailable')
      })
    }
  }

  private async run(signal: AbortSignal) {
    const stream = await (this.outside.camera?.open() ?? openCamera())
    const release = () => stream.getTracks().forEach((track) => track.stop())
    if (signal.aborted) return release()

    const video = this.place.ownerDocument.createElement('video')
    Object.assign(video, { muted: true, playsInline: true, srcObject: stream })
    video.style.cssText = 'position:absolute;top:0;left:0;width:100%;height:100%;object-fit:cover'
    const reader = new CodeReader()
    signal.addEventListener('abort', () => {
      release()
      reader.close()
      video.remove()
    })
    this.place.append(video)
    await video.play()
    this.events.shown()

    const isScanning = () => this.state === 'scanning' && !signal.aborted
    while (!signal.aborted) {
      await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY))
      if (!stream.active) throw new Error('The camera has ended')
      if (!isScanning() || !video.videoWidth) continue
      const text = await reader.read(video, video.videoWidth, video.videoHeight, 1280)
      if (text === undefined || !isScanning()) continue
      this.stop()
      this.outside.camera?.beep()
      beep()
      this.events.read(text)
    }
  }
}

function openCamera() {
  // An origin without HTTPS has no camera.
  if (!navigator.mediaDevices) throw new DOMException('No camera', 'NotFoundError')
  return navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', width: 1280 } })
}

let sound: AudioContext | undefined

function beep() {
  sound ??= new AudioContext()
  const tone = new OscillatorNode(sound, { frequency: 1800 })
  tone.connect(new GainNode(sound, { gain: 0.08 })).connect(sound.destination)
  tone.start()
  tone.stop(sound.currentTime + 0.09)
}
