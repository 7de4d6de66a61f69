/*
 * Turns the push messages and sale events of one live into reactive state for its room. Notices
 * enter through `onNotice`, sales through the `AuctionEnd` event; bids and sales then share one
 * path, which gives a chat line, a system message and a short effect. Three timed queues decide
 * what is shown when, while status, count, visitors and the sale card are set directly.
 */
import type { Figure } from '@/core/format'
import { useInSight } from '@/core/in_sight'
import { runtime } from '@/runtime'
import { reactive, shallowRef, watch } from 'vue'
import type { ChatLine, PushData, PushMessage } from '@/widgets/chat/push_message'
import { ENDED, LIVE, type LiveStatus } from '@/live/live_data'
import type { Deal } from '../goods/live_product'
import { ANNOUNCED, type SellerLiveData } from '../seller_live_data'
import { useTimedQueue } from './timed_queue'

export type Visitor = PushData[1]

export interface OfferEffect {
  name: string
  amount: Figure
  isDeal: boolean
}

/** What the notices of a live and the sales of its lots make of the room. Bids and purchases also go to `addLine`. */
export function useRoomNotices(live: SellerLiveData, addLine: (line: ChatLine) => void) {
  const enterTips = useTimedQueue<string>({ shownFor: 6000, pause: 0, waiting: 3 })
  const systemMsgs = useTimedQueue<string>({ shownFor: 5000, pause: 300, waiting: 3 })
  const effects = useTimedQueue<OfferEffect>({ shownFor: 3000, pause: 1000, waiting: 1 })
  const room = reactive({
    status: Number(live.status) as LiveStatus,
    onlineCount: undefined as Figure | undefined,
    visitors: shallowRef<Visitor[]>([]),
    enterTip: enterTips.shown,
    systemMsg: systemMsgs.shown,
    effect: effects.shown,
    deal: shallowRef<Deal>(),
    /** Only for those who have seen the live end. */
    figures: undefined as PushData[402] | undefined,
  })
  // Starts below 0 so that the initial count, given with stamp 0, is accepted.
  let countStamp = -1
  let lines = 0

  function onNotice({ type, data }: PushMessage) {
    if (type === 1) onNewUserEnter(data)
    if (type === 10) onRefreshOnlineCount(data.count, Number(data.time))
    if (type === 301) onAddNewOfferData(data, false)
    if (type === 302) announce('buy', data.user_name, ` 正在去买 ${data.goods_name}`)
    if (type === 401) onStatus(LIVE)
    if (type === 402) onStatus(ENDED, data)
  }

  function onRefreshOnlineCount(count: Figure, stamp: number) {
    // Written as a negation so that a stamp of NaN is refused too. Before the start nothing is
    // stored, so a count refused then can't block a later one with a lower stamp.
    if (!(stamp > countStamp) || room.status === ANNOUNCED) return
    countStamp = stamp
    room.onlineCount = count
  }

  function onNewUserEnter(visitor: Visitor) {
    enterTips.add(`${visitor.name}进入直播间`)
    if (room.visitors.some(({ account }) => account === visitor.account)) return
    // A new array, as a shallowRef doesn't notice a push. A visitor who is still among the three
    // keeps the old place.
    room.visitors = [...room.visitors, visitor].slice(-3)
  }

  function onAddNewOfferData({ user_name, amount, goods_name = '' }: Deal, isDeal: boolean) {
    announce('offer', user_name, ` ${isDeal ? '成功拍得' : '参拍'}${goods_name}出价${amount}元`)
    effects.add({ name: user_name, amount, isDeal })
  }

  function announce(kind: string, nickname: string, content: string) {
    systemMsgs.add(nickname + content)
    // With one key for all, the oldest line would take the newest with it.
    addLine({ key: `${kind} ${++lines}`, role: 0, nickname, content })
  }

  function onStatus(status: LiveStatus, figures?: PushData[402]) {
    // Without `figures` this also clears those of an earlier end.
    Object.assign(room, { status: Number(status), figures })
    runtime.window.parent?.fire('SellerLivePusherStatus', { isPusher: room.status === LIVE })
  }

  const { inSight } = useInSight()
  runtime.on('AuctionEnd', (deal) => {
    onAddNewOfferData(deal, true)
    // Who has won while looking at another page reads it afterwards.
    if (!room.deal?.self_top || inSight.value) room.deal = deal
  })
  watch([() => room.deal, inSight], ([deal], _before, onCleanup) => {
    // An own win gets no timer while out of sight, so its five seconds start when the page is back
    // in view. A change of deal or sight clears the running timer first.
    if (!deal || (deal.self_top && !inSight.value)) return
    const timer = setTimeout(() => (room.deal = undefined), 5000)
    onCleanup(() => clearTimeout(timer))
  })
  onRefreshOnlineCount(live.online_count ?? 0, 0)
  return { room, onNotice, onStatus }
}

export type Room = ReturnType<typeof useRoomNotices>['room']
