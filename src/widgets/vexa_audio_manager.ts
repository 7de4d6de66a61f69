import { Howl } from 'howler'

interface AudioOptions {
  /** Hears the address of a sound that has reached its end by itself. */
  onend?(address: string): void
  onloaderror?(): void
  onplayerror?(): void
}

/** Plays short recordings one at a time, and keeps them, so that the next time they start at once. */
export class VexaAudioManager {
  private sounds = new Map<string, Howl>()
  private current?: Howl

  constructor(private options: AudioOptions = {}) {}

  onGetAudioObj(address: string) {
    return this.sounds.get(address)
  }

  playAudio(address: string) {
    if (!address) return
    this.stopAudio()
    const known = this.onGetAudioObj(address)
    if (known) known.play()
    this.current = known ?? this.load(address)
  }

  /** A stopped sound reports no end. */
  stopAudio() {
    this.current?.stop()
  }

  private load(address: string) {
    const sound = new Howl({
      src: address,
      html5: true, // starts while it is still loading
      autoplay: true,
      onend: () => {
        this.current = undefined
        this.options.onend?.(address)
      },
      onloaderror: () => {
        // Kept, it would stay silent for ever; the next time it loads anew.
        this.sounds.delete(address)
        if (this.current !== sound) return
        this.current = undefined
        this.options.onloaderror?.()
      },
      onplayerror: () => this.options.onplayerror?.(),
    })
    this.sounds.set(address, sound)
    return sound
  }
}
