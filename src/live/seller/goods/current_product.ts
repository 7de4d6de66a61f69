import { isLot } from '@/auction/lots/auction_goods'
import { getJsonLength } from '@/core/settings'
import { runtime } from '@/runtime'
import { usePolling } from '@/widgets/answers/polling'
import { shallowReactive } from 'vue'
import { hasEnded, type CurrentGoodsAnswer, type LiveProductInfo } from './live_product'

/** So long the last item stays when the seller has moved on, in ms. */
const SWITCH_DELAY = 3000

/** Follows what the seller presents. The sale of a lot goes to the own window as `AuctionEnd`. */
export function useCurrentProduct(liveKey: string) {
  /** `built` counts the cards; one is hidden, and keeps the user's proposed bid, while the seller shows nothing. */
  const card = shallowReactive({ info: undefined as LiveProductInfo | undefined, built: 0, isHidden: true })
  let key = ''
  /** In ms: the last answer, and the first since then that the seller has moved on. */
  let answeredAt = 0
  let leftAt: number | undefined
  let isDealShown = false

  const poll = usePolling<CurrentGoodsAnswer>(`live-seller-current-goods-${liveKey}.html`, {
    every: 1000,
    auto: false,
    initial: {},
    // Once the seller has moved on, no answer tells of a lot's sale.
    alsoBelow: true,
    onAnswer({ info }) {
      if (info?.unique_key) RefreshProductInfo(info as LiveProductInfo)
      else card.isHidden = true
      answeredAt = Date.now()
    },
  })

  function RefreshProductInfo(info: LiveProductInfo) {
    const now = Date.now()
    if (key && key !== info.unique_key) {
      // Whoever comes back after a rest sees nothing end.
      leftAt ??= now - answeredAt > SWITCH_DELAY ? 0 : now
      if (now - leftAt < SWITCH_DELAY) return
      key = ''
    }
    leftAt = undefined
    if (!key) {
      // What was over before the user came is no news.
      isDealShown = !card.built && hasEnded(info)
      card.built++
    }
    if (!key || isLot(info)) card.info = info
    key = info.unique_key
    card.isHidden = false

    if (isDealShown || !getJsonLength(info.record)) return
    isDealShown = true
    runtime.window.fire('AuctionEnd', { ...info.record!, goods_name: info.name, self_top: info.self_top })
  }

  void poll.start()
  return { card, poll }
}
