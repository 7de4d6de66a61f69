/*
 * Hands out scanners at once and loads their code with the first order. Orders given meanwhile
 * wait for the same load and are carried out in their order.
 */
import type { Scanner } from '@/runtime/types'
import type { CameraScanner } from './camera_scanner'
import type { Outside } from '../outside'
import type { PhoneWindow } from '../windows'

/** Few pages scan: all of it comes on demand. */
export function scannerFor(window: PhoneWindow, phone: { outside: Outside }): Scanner {
  return {
    create(place, events) {
      let loading: Promise<CameraScanner> | undefined
      const load = async () =>
        new (await import('./camera_scanner')).CameraScanner(window, phone.outside, place, events)
      const tell = (order: 'start' | 'stop' | 'close') => () => {
        loading ??= load()
        loading.then(
          (scanner) => scanner[order](),
          () => {
            // Forgotten, so that the next order loads anew. Only a failed start is reported, as
            // stopping or closing has nothing to end then.
            loading = undefined
            if (order === 'start') events.failed('unavailable')
          },
        )
      }
      return { start: tell('start'), stop: tell('stop'), close: tell('close') }
    },
    readPicture: async (address) => (await import('./code_reader')).readPicture(address),
  }
}
