import { onShownAgain } from '@/core/in_sight'
import { reportFailure } from '@/core/server'
import { runtime } from '@/runtime'
import { useAnswer } from '@/widgets/answers/answer'
import { ref, shallowReactive, watch } from 'vue'
import type { QuickBrowseDetail, QuickBrowseItem } from '../records'
import { feedLot, forgetUser, onClickLikeGoods, shareLot, takeDetail, type FeedLot } from './feed_lot'
import type { Gestures } from './gestures'
import { useGuides } from './guides'

/** A shorter drag snaps back, in px. */
const TURN_DISTANCE = 80
export const TURN_TIME = 200
/** Who swipes on sooner asks the server nothing. */
const DETAIL_DELAY = 600

export interface QuickBrowseOptions {
  pinchStart?(): void
  pinchEnd?(): void
  swipeStatusEnd?(curIndex: number, distance: number): void
  swipeStatusDown?(curIndex: number, distance: number): void
  swipeStatusUp?(curIndex: number, distance: number): void
  /** A swipe down on the first lot, or on none. */
  pulldownRefresh?(distance: number): void
  /** A swipe up has landed on one of the last two lots, or found no further one. One request at a time. */
  loadMore?(): Promise<unknown>
}

/** The lots of a feed, one a screen; `<QuickBrowseFeed>` draws it. The page fetches the lists and hands them in. */
export class QuickBrowseGoods implements Gestures {
  readonly state = shallowReactive({
    lots: [] as FeedLot[],
    curIndex: 0,
    /** Follows `curIndex` once the turn has ended. */
    curShowGoodsItem: undefined as FeedLot | undefined,
    /** Of the lot in view. */
    carousel: undefined as { id: number; photos: string[] } | undefined,
    autoAdvance: false,
    isLoadingMore: false,
    bEnlargeImage: false,
    isDragging: false,
    isPressed: false,
    /** The user has put the live tip aside. */
    bDevelopLiveTip: false,
  })
  readonly guides = useGuides()
  /** The lot that the user rests on. */
  private askedKey = ref('')
  private detail = useAnswer<QuickBrowseDetail>(() => this.askedKey.value && 'shuping-detail.html', {
    method: 'POST',
    body: () => ({ key: this.askedKey.value }),
    ofUser: true,
    onAnswer: (detail) => this.onGoodsDetailSuccess(detail),
  })
  private turnTimer?: ReturnType<typeof setTimeout>
  private detailTimer?: ReturnType<typeof setTimeout>
  private carousels = 0
  private waitsToShare = false
  /** The request for more lots, and whether another swipe has asked since. */
  private more?: { isDue: boolean }

  constructor(private options: QuickBrowseOptions = {}) {
    runtime.on('RefreshGoodsInfo', () => void this.onSendGoodsDetailReq())
    runtime.on('UpdateLoginState', () => this.state.lots.forEach(forgetUser))
    // Others may have bid meanwhile.
    onShownAgain(this.detail.renew)
    // The lot itself shows nothing of it.
    watch(
      () => this.detail.failure,
      (failure) => failure && reportFailure(failure),
    )
  }

  get curGoodsKey() {
    return this.state.curShowGoodsItem?.key
  }

  updateGoodsData(items: QuickBrowseItem[], showIndex?: number | string) {
    const { state } = this
    state.lots = [...state.lots, ...items.map(feedLot)]
    if (state.curShowGoodsItem) return
    if (Number(showIndex) > 0)
      state.curIndex = Math.max(0, Math.min(Number(showIndex), state.lots.length - 1))
    this.onChangeCurShowGoods()
  }

  clearGoodsData() {
    clearTimeout(this.turnTimer)
    this.more = undefined
    Object.assign(this.state, { lots: [], curIndex: 0, isLoadingMore: false })
    this.onChangeCurShowGoods()
  }

  onTouch() {
    this.state.autoAdvance = false
  }

  onDrag(down: number) {
    const { state, options } = this
    Object.assign(state, { autoAdvance: false, isDragging: true })
    if (down > 0) options.swipeStatusDown?.(state.curIndex, down)
    if (down < 0 && state.curIndex + 1 < state.lots.length) options.swipeStatusUp?.(state.curIndex, -down)
  }

  onRelease(down: number) {
    const { state, options } = this
    if (state.bEnlargeImage) options.pinchEnd?.()
    Object.assign(state, { bEnlargeImage: false, isDragging: false, isPressed: false })
    options.swipeStatusEnd?.(state.curIndex, 0)
    if (down <= -TURN_DISTANCE) this.turnUp()
    else if (down >= TURN_DISTANCE && state.curIndex > 0) this.turnTo(state.curIndex - 1)
    else if (down >= TURN_DISTANCE) options.pulldownRefresh?.(down)
  }

  onDoubleTap() {
    const lot = this.state.lots[this.state.curIndex]
    if (lot) void onClickLikeGoods(lot, true)
  }

  onLongPress() {
    Object.assign(this.state, { autoAdvance: false, isPressed: true })
  }

  onPinch(target: Element) {
    if (this.state.bEnlargeImage || !target.closest('.swiper-zoom-container')) return
    Object.assign(this.state, { autoAdvance: false, bEnlargeImage: true })
    this.options.pinchStart?.()
  }

  /** What is shared comes with the detail. */
  async onClickShareGoods(lot: FeedLot) {
    if (lot.first) return shareLot(lot)
    if (this.waitsToShare || lot !== this.state.curShowGoodsItem) return
    this.waitsToShare = true
    await this.onSendGoodsDetailReq()
    this.waitsToShare = false
    if (lot === this.state.curShowGoodsItem) shareLot(lot)
  }

  private turnUp() {
    const { curIndex, lots } = this.state
    if (curIndex + 1 >= lots.length) return void this.loadMore()
    this.guides.onTurnedUp()
    this.turnTo(curIndex + 1, () => void this.loadMore())
  }

  /** Whoever swipes on while a request is lost would otherwise stand at the end. */
  private async loadMore() {
    const { curIndex, lots } = this.state
    if (!lots.length || curIndex + 2 < lots.length) return
    if (this.more) return void (this.more.isDue = true)
    const more = (this.more = { isDue: false })
    this.state.isLoadingMore = true
    await this.options.loadMore?.()
    if (more !== this.more) return
    this.more = undefined
    this.state.isLoadingMore = false
    if (more.isDue) void this.loadMore()
  }

  private turnTo(index: number, onLanded?: () => void) {
    this.state.curIndex = index
    this.leaveLot()
    clearTimeout(this.turnTimer)
    this.turnTimer = setTimeout(() => {
      this.onChangeCurShowGoods()
      onLanded?.()
    }, TURN_TIME)
  }

  private onChangeCurShowGoods() {
    const { state } = this
    this.leaveLot()
    this.guides.onClearGuide()
    Object.assign(state, { carousel: undefined, curShowGoodsItem: state.lots[state.curIndex] })
    if (state.curShowGoodsItem) this.detailTimer = setTimeout(() => this.onSendGoodsDetailReq(), DETAIL_DELAY)
  }

  private leaveLot() {
    clearTimeout(this.detailTimer)
    this.askedKey.value = ''
  }

  private onSendGoodsDetailReq() {
    clearTimeout(this.detailTimer)
    const { curIndex, lots, curShowGoodsItem } = this.state
    // The user is turning to another.
    if (!this.curGoodsKey || lots[curIndex] !== curShowGoodsItem) return
    this.askedKey.value = this.curGoodsKey
    return this.detail.renew()
  }

  private onGoodsDetailSuccess(detail: QuickBrowseDetail) {
    const { state, guides } = this
    const photos = detail.image ?? []
    takeDetail(state.curShowGoodsItem!, detail)
    // The user may have turned to any of them.
    if (`${photos}` === `${state.carousel?.photos}`) return
    state.carousel = photos.length ? { id: ++this.carousels, photos } : undefined
    state.autoAdvance = photos.length > 1
    guides.onCheckGuideStatus(photos.length)
  }
}
