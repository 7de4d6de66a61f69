import { TAPS } from '@/runtime/taps'

interface AudioOptions {
  /** Hears the address of a sound that has reached its end by itself. */
  onend?(address: string): void
  onloaderror?(): void
  onplayerror?(): void
}

/** Plays short recordings one at a time. */
export class VexaAudioManager {
  /** One for all: an iPhone lets an element sound only once a tap has started it. */
  private sound = new Audio()
  private address = ''

  constructor(private options: AudioOptions = {}) {
    const { sound } = this
    sound.onended = () => options.onend?.(this.address)
    sound.onerror = () => sound.paused || options.onloaderror?.()
    this.startWithTap()
  }

  /** The sound that plays the address, or has played it last. */
  onGetAudioObj(address: string) {
    return address && address === this.address ? this.sound : undefined
  }

  playAudio(address: string) {
    if (!address) return
    this.address = this.sound.src = address
    this.sound.play().catch((error: DOMException) => {
      // Stopping a sound also ends up here, and so does a failed download, which has an event of its own.
      if (error.name === 'NotAllowedError') this.options.onplayerror?.()
    })
  }

  /** A stopped sound reports nothing more. */
  stopAudio() {
    this.sound.pause()
  }

  /** Silently: what has been refused until then is out of date. */
  private startWithTap() {
    const { sound } = this
    const waiting = new AbortController()
    const start = () => {
      if (!sound.paused) return
      sound.play().catch(({ name }: DOMException) => name === 'AbortError' && waiting.abort())
      sound.pause()
    }
    // Most browsers need no tap.
    sound.onplaying = () => waiting.abort()
    for (const tap of TAPS) document.addEventListener(tap, start, { capture: true, signal: waiting.signal })
  }
}
