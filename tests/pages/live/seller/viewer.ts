/*
 * Finds a seller live, its chat room and its show in the sample and quietens them by writing into
 * the objects that the finders return. Another stillLive for the same key empties the talk again
 * and sets the crowd to 0.
 */
import { lotOf } from '../../../../sample/auction/house'
import { HOUR } from '../../../../sample/kit'
import { listenersOf } from '../../../../sample/live/broker'
import { chatRoomOf } from '../../../../sample/live/chat_rooms'
import { SELLER_LIVES, sellerLiveOf, showOf } from '../../../../sample/live/seller_lives'
import { plain } from '../../auction/bidding/bidder'
import type { TestPhone } from '../../phone'

export const ROOM = 'seller_live/seller_video_live_main'
export const overlayOf = (phone: TestPhone) => phone.screen('seller_live/seller_video_live_info')
export const playerOf = (phone: TestPhone) => phone.screen('seller_live/seller_video_live_player')

/** A live in which nothing happens but what the test does. */
export function stillLive({ sample }: TestPhone, key = SELLER_LIVES.onAir) {
  const live = Object.assign(sellerLiveOf(sample, key), { crowd: 0 })
  const room = Object.assign(chatRoomOf(sample, key), { talk: [] })
  const show = Object.assign(showOf(sample, live), { until: Infinity })
  // The assertion only satisfies the compiler: a rank that no item has would leave current
  // undefined, and callUp would then fail on reading its key.
  const turnTo = (rank: number) => (show.current = show.items.find((item) => item.rank === rank)!)
  return {
    live,
    room,
    show,
    turnTo,
    /** Presents a lot without bids that has so many seconds left. */
    callUp: (rank = 10, seconds = HOUR / 2) =>
      Object.assign(plain(lotOf(sample, turnTo(rank).key)!), { end: sample.clock.now() + seconds }),
    listeners: () => listenersOf(sample, room.liveTopic),
  }
}
