import { useNow, usePageClock } from '@/core/clock'
import type { Figure } from '@/core/format'
import { oncePerPage } from '@/core/in_sight'
import { post, reportFailure } from '@/core/server'
import { computed, shallowReactive, toRaw, watch, watchEffect } from 'vue'
import { secondsToCount, type AuctionGoods } from '../auction_goods'

export interface LotSync {
  unique_key: string
  curr_price: Figure
  offer_number?: Figure
  interval_times?: Figure | null
}

/** What has become of a lot since its list was answered. */
export interface LiveLot {
  price: Figure
  bids: number
  /** Seconds; false for a lot that doesn't count down. */
  left: number | false
  /** Its time is over, and the server has given it no more. */
  runOut: boolean
}

interface Entry {
  key: string
  live: LiveLot
  /** In ms by the phone's clock, on a tick. */
  endsAt: number
  askedAt: number
  /** The number of the request whose answer is shown. */
  shown: number
  askedAtZero: boolean
  /** The server has confirmed the end. */
  isOver: boolean
}

const LAST_SECONDS = 480
/** In ms: ten ticks. */
const PAUSE = 10000

const useTicker = oncePerPage(() => {
  /** By record: a card that is drawn anew goes on where the last one was. */
  const entries = new WeakMap<AuctionGoods, Entry>()
  const cards = new Set<{ entry: Entry; refreshes: boolean }>()
  let requests = 0
  /** The newest request that has ended. */
  let last = { turn: 0, ok: true }

  function tick() {
    const now = usePageClock().second()
    const due = new Set<Entry>()
    for (const { entry, refreshes } of cards) {
      if (entry.isOver) continue
      const left = count(entry, now)
      const hasRested = now - entry.askedAt >= PAUSE
      if (left ? refreshes && left <= LAST_SECONDS && hasRested : !entry.askedAtZero || hasRested)
        due.add(entry)
    }
    if (due.size) void refresh([...due], now)
  }

  async function refresh(due: Entry[], now: number) {
    const turn = ++requests
    const atZero = due.filter(({ live }) => !live.left)
    for (const entry of due) Object.assign(entry, { askedAt: now, askedAtZero: !entry.live.left })
    const keys = [...new Set(due.map(({ key }) => key))]
    const reply = await post<LotSync[]>(
      'auction-multi-sync.html',
      { keys },
      { expect: 'list', waiting: false, changes: false, silent: true, timeout: PAUSE },
    )
    if (turn > last.turn) {
      // The user hears of an outage once.
      if (!reply.ok && last.ok) reportFailure(reply)
      last = { turn, ok: reply.ok }
    }
    const news = new Map(reply.ok ? reply.data.map((sync) => [sync.unique_key, sync]) : [])
    for (const { entry } of cards) {
      const sync = news.get(entry.key)
      if (sync && entry.shown < turn) take(entry, sync, turn)
    }
    for (const entry of atZero) {
      if (entry.live.left) continue
      entry.live.runOut = true
      entry.isOver ||= reply.ok
    }
  }

  watch(useNow(), tick)
  return { entries, cards }
})

/** Lots that end together also count together, whenever in a second they came. */
const endAfter = (seconds: number) => usePageClock().second() + seconds * 1000

const count = (entry: Entry, now: number) =>
  (entry.live.left = Math.max(0, Math.ceil((entry.endsAt - now) / 1000)))

function take(entry: Entry, { curr_price, offer_number, interval_times }: LotSync, turn: number) {
  const { live } = entry
  entry.shown = turn
  live.price = curr_price ?? live.price
  live.bids = Number(offer_number) || live.bids
  if (interval_times == null) return
  entry.endsAt = endAfter(Number(interval_times))
  entry.askedAtZero = false
  entry.isOver = live.runOut = !count(entry, Date.now())
}

function entryOf(lot: AuctionGoods): Entry {
  const seconds = secondsToCount(lot)
  return {
    key: lot.unique_key,
    live: shallowReactive({
      price: lot.curr_price,
      bids: Number(lot.auction_number) || 0,
      left: seconds !== false && Math.max(0, seconds),
      runOut: false,
    }),
    endsAt: endAfter(Number(seconds)),
    askedAt: -Infinity,
    shown: 0,
    askedAtZero: false,
    isOver: false,
  }
}

/**
 * Keeps a lot of a list alive. All lots of a page share one tick and one request, which asks for a lot whose time has
 * run out, since a late bid may have given it more; with `refreshes` also every ten seconds of its last eight minutes.
 * A changed lot must come as a new record.
 */
export function useLiveLot(lot: () => AuctionGoods, refreshes = false) {
  const { entries, cards } = useTicker()
  const current = computed(() => {
    const record = toRaw(lot())
    if (!entries.has(record)) entries.set(record, entryOf(record))
    return entries.get(record)!
  })
  watchEffect((onCleanup) => {
    const card = { entry: current.value, refreshes }
    if (toRaw(card.entry.live).left === false) return
    cards.add(card)
    onCleanup(() => cards.delete(card))
  })
  return computed(() => current.value.live)
}
