/*
 * Makes views and pull clients that end with their phone window.
 */
import type { VideoService } from '@/runtime/types'
import type { PhoneWindow } from '../windows'
import { createPullClient } from './pull_client'
import { createView } from './view'

export function videoFor(window: PhoneWindow): VideoService {
  function endingWithPage<Player extends { close(): void }>(player: Player) {
    // `close` is handed over without its object, so a player's `close` can't rely on `this`.
    window.whenClosed(player.close)
    return player
  }
  return {
    createView: (...given) => endingWithPage(createView(...given)),
    createPullClient: (...given) => endingWithPage(createPullClient(...given)),
  }
}
