import { get } from '@/core/server'
import { debugAlert } from '@/core/settings'
import { getHttpImageFullUrl } from '@/core/pictures'
import { STATISTICS_SUBJECT, VexaStatisticsMsg } from '@/core/statistics'
import { useLoggedIn } from '@/core/logged_in'
import { runtime } from '@/runtime'
import { usePolling } from '@/widgets/answers/polling'
import { useEventListener } from '@vueuse/core'
import { computed, reactive, ref, shallowRef, watch, type MaybeRefOrGetter } from 'vue'
import type { AuctionOfferLogic } from '../bidding/offer/auction_offer_logic'
import { offerInfoOf } from '../bidding/offer/offer_price'
import { limitText, ownLeadingPrice } from '../bidding/place/deposit_texts'
import { bidKey, bidsPath } from '../bidding/records/bid_records'
import { phaseOf, type AuctionBidRecord } from '../lots/auction_goods'
import { bidLimit } from '../lots/deposit'
import { openPhotos } from '../lots/sections/photos'
import type { HallDetail, HallLot } from './hall_detail'

export type LotResult =
  { kind: 'sold'; bid: AuctionBidRecord } | { kind: 'unsold' | 'unknown'; bid?: undefined }

interface HallOptions {
  path: MaybeRefOrGetter<string>
  offer: AuctionOfferLogic
  /** Stands before the session's name where the hall is shared. */
  shareTitle: string
  /** How long a lot's result shows, in ms. */
  resultTime: number
  /** It asks as often as the server says, not every second. */
  followsRate?: boolean
  initial?: HallDetail
  onFirstAnswer?(answer: HallDetail): void
  /** For every answer, also while a result shows. */
  onAnswer?(answer: HallDetail): void
  onResult?(result: LotResult): void
}

const PHOTO_VIEWER = 'photo_swipe'

/** For a player: whether the hall lies below anything but the photo viewer. */
export const isHallCovered = () => !(runtime.windows.top()?.id.includes(PHOTO_VIEWER) ?? true)

const resultOf = (bids?: AuctionBidRecord[]): LotResult =>
  bids?.[0] ? { kind: 'sold', bid: bids[0] } : { kind: bids ? 'unsold' : 'unknown' }

/** What all halls do: keep the lot, its bids and the bid component current, and show a lot's result before the next. */
export function useHall(options: HallOptions) {
  const { offer, initial } = options
  /** The latest answer about the lot on show. */
  const shown = shallowRef<HallDetail>()
  /** The lot on show has ended. */
  const isClosed = ref(false)
  const result = shallowRef<LotResult>()
  const isRefused = ref(false)
  const isLoggedIn = useLoggedIn()
  const period = ref(1000)
  let isResultOver = false

  function onAnswer(answer: HallDetail) {
    isRefused.value = false
    if (options.followsRate) period.value = Math.max(1, Number(answer.sync_rate) || 1) * 1000
    if (!shown.value) {
      VexaStatisticsMsg(STATISTICS_SUBJECT, { unique_key: answer.subject.unique_key })
      options.onFirstAnswer?.(answer)
    }
    options.onAnswer?.(answer)

    const lot = shown.value?.product
    const { product: next } = answer
    const hasMovedOn = lot?.unique_key !== next?.unique_key
    const isOver = next && phaseOf(next) === 'ended'
    if (!isClosed.value && lot && (hasMovedOn || isOver)) void showResult(lot)
    // The last lot stays up.
    if (isClosed.value && isOver && !hasMovedOn) {
      shown.value = answer
      if (result.value?.kind === 'unknown') result.value = resultOf(answer.record ?? [])
      return
    }
    if (isClosed.value && !isResultOver) return
    isClosed.value = isResultOver = false
    result.value = undefined
    shown.value = answer
    if (next) offer.RefreshOfferInfo(offerInfoOf(next, answer.record))
    if (isOver) void showResult(next, Boolean(lot))
  }

  /** The last poll may have missed the winning bid. What was over before the user came is no news. */
  async function showResult({ unique_key }: HallLot, isNews = true) {
    isClosed.value = true
    offer.leaveLot()
    const asking = { expect: 'list', silent: true, timeout: 3000 } as const
    const reply = await get<AuctionBidRecord[]>(bidsPath(unique_key, 1), asking)
    if (reply.ok) shown.value = { ...shown.value!, record: reply.data.slice(0, 10) }
    result.value = resultOf(reply.ok ? reply.data : undefined)
    if (isNews) options.onResult?.(result.value)
    setTimeout(() => (isResultOver = true), options.resultTime)
  }

  if (initial?.subject) onAnswer(initial)
  const polling = usePolling<HallDetail>(options.path, {
    every: period,
    expect: ['subject'],
    initial: shown.value,
    alsoBelow: PHOTO_VIEWER,
    takesOlder: true,
    onAnswer,
    onFail() {
      isRefused.value = true
      return false
    },
  })
  runtime.on('HallClose', polling.stop)

  const lot = computed(() => shown.value?.product ?? undefined)
  watch(
    () => lot.value && !lot.value.image?.length && lot.value.unique_key,
    (withoutPicture) => withoutPicture && debugAlert('请添加图片'),
    { immediate: true },
  )
  return reactive({
    polling,
    shown,
    lot,
    isClosed,
    result,
    isLoggedIn,
    bids: useSteadyBids(shown),
    /** The price on show can't be relied on. */
    isLocked: computed(() => isRefused.value || isClosed.value),
    allowance: computed(() => {
      const { left_amount, record } = shown.value ?? {}
      if (!isLoggedIn.value || left_amount == null) return '--'
      return limitText(bidLimit(left_amount, lot.value?.auction_ratio, ownLeadingPrice(record)))
    }),
    share: computed(() => {
      const { name = '', share_url = '', share_image } = shown.value?.subject ?? {}
      return { title: options.shareTitle + name, link: share_url, image: getHttpImageFullUrl(share_image) }
    }),
    /** For the owner half screens. */
    owner: computed(() => ({
      unique_key: shown.value?.subject.unique_key ?? '',
      OwnerName: lot.value?.dove_user ?? '',
    })),
    openPicture(path: string | null | undefined, title: string) {
      if (path) void openPhotos([{ src: getHttpImageFullUrl(path), title }])
    },
  })
}

export type Hall = ReturnType<typeof useHall>

/** The bids to draw: the same list until they change, and while a finger is on the screen. */
function useSteadyBids(shown: { value?: HallDetail }) {
  const bids = shallowRef<AuctionBidRecord[]>([])
  const isTouched = ref(false)
  const onTouch = ({ touches }: TouchEvent) => (isTouched.value = touches.length > 0)
  useEventListener(document, ['touchstart', 'touchend', 'touchcancel'], onTouch, {
    passive: true,
    capture: true,
  })

  const textOf = (bids: AuctionBidRecord[]) => bids.map((bid) => bidKey(bid) + bid.self).join()
  let lotKey: string | undefined
  watch(
    [() => shown.value, isTouched],
    () => {
      const { product, record } = shown.value ?? {}
      // A touch whose element went with its lot never ends.
      if (lotKey !== product?.unique_key) isTouched.value = false
      lotKey = product?.unique_key
      if (!isTouched.value && textOf(record ?? []) !== textOf(bids.value)) bids.value = record ?? []
    },
    { immediate: true },
  )
  return bids
}
