/*
 * Creates players whose sound element lives in the app's document until the window closes. When
 * the browser refuses to play without a gesture, the next tap in the window's frame tries again.
 */
import type { AudioService } from '@/runtime/types'
import { TAPS } from '@/runtime/taps'
import type { PhoneWindow } from '../windows'

export function audioFor(window: PhoneWindow): AudioService {
  return {
    createPlayer(address, { loop = false } = {}) {
      const sound = document.body.appendChild(Object.assign(new Audio(address), { loop }))
      let awaitingTap: AbortController | undefined

      function play() {
        // Takes back the listeners of an earlier refusal, else one tap would start several
        // attempts.
        awaitingTap?.abort()
        const { signal } = (awaitingTap = new AbortController())
        if (sound.error) sound.load()
        sound.play().catch((error: DOMException) => {
          if (error.name !== 'NotAllowedError') return
          for (const tap of TAPS)
            window.frame.contentDocument?.addEventListener(tap, play, { capture: true, signal })
        })
      }

      function pause() {
        awaitingTap?.abort()
        sound.pause()
      }

      window.whenClosed(() => {
        pause()
        sound.remove()
      })
      // After the window has closed, the element is detached and play() does nothing.
      return { play: () => void (sound.isConnected && play()), pause }
    },
  }
}
