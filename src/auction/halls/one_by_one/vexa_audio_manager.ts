interface AudioOptions {
  /** Hears the address of a sound that has reached its end by itself. */
  onend?(address: string): void
  onloaderror?(): void
  onplayerror?(): void
}

/** Plays short recordings one at a time, and keeps them, so that the next time they start at once. */
export class VexaAudioManager {
  private sounds = new Map<string, HTMLAudioElement>()
  private current?: HTMLAudioElement

  constructor(private options: AudioOptions = {}) {}

  onGetAudioObj(address: string) {
    return this.sounds.get(address)
  }

  playAudio(address: string) {
    if (!address) return
    this.stopAudio()
    const sound = this.onGetAudioObj(address) ?? this.create(address)
    this.current = sound
    sound.play().catch((error: DOMException) => {
      // Stopping a sound also ends up here, and so does a failed download, which has an event of its own.
      if (error.name === 'NotAllowedError') this.options.onplayerror?.()
    })
  }

  /** A stopped sound reports nothing more. */
  stopAudio() {
    if (!this.current) return
    this.current.pause()
    this.current.currentTime = 0
  }

  private create(address: string) {
    const sound = new Audio(address)
    sound.onended = () => {
      this.current = undefined
      this.options.onend?.(address)
    }
    sound.onerror = () => {
      // The next time it loads anew.
      this.sounds.delete(address)
      if (!sound.paused) this.options.onloaderror?.()
    }
    this.sounds.set(address, sound)
    return sound
  }
}
