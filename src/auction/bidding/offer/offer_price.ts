import type { Figure } from '@/core/format'
import { runtime } from '@/runtime'
import { DOUBLE_TAP } from '@/runtime/taps'
import type { AuctionBidRecord, AuctionGoods } from '@/auction/lots/auction_goods'
import { markRaw, reactive } from 'vue'
import {
  ladderOf,
  leastPrice,
  onCheckAuctionOffer,
  onFormatPrice,
  onGetAddPrice,
  onGetNextPrice,
  onGetPerPrice,
  type PriceTerms,
} from './price_rules'

export interface PriceOptions {
  /** From this price on it is shown in "万". */
  nNumToText?: number
  /** Otherwise the price can be typed where the lot goes by steps. */
  InputReadOnly?: boolean
  /** It comes up by itself, perhaps under the finger. */
  comesUp?: boolean
}

/** A lot's state, as the page last heard it. */
export interface OfferInfo {
  unique_key: string
  nCurPrice: Figure
  nAddPrice?: Figure
  nAddPriceType?: Figure
  ladderData?: AuctionGoods['ladder']
  nFixedPrice?: Figure
  bHaveRecord?: boolean
  bSelfFirst?: boolean
}

export const offerInfoOf = (
  lot: Omit<AuctionGoods, 'image'>,
  bids?: AuctionBidRecord[] | null,
): OfferInfo => ({
  unique_key: lot.unique_key,
  nCurPrice: lot.curr_price,
  nAddPrice: lot.add_price,
  nAddPriceType: lot.add_price_type,
  ladderData: lot.ladder,
  bHaveRecord: Boolean(bids?.length),
  bSelfFirst: Boolean(bids?.[0]?.self),
})

const termsOf = (info: OfferInfo): PriceTerms => ({
  price: Number(info.nCurPrice) || 0,
  hasBids: Boolean(info.bHaveRecord),
  addPrice: Number(info.nAddPrice) || 0,
  type: Number(info.nAddPriceType) || 1,
  ladder: info.ladderData?.ladder?.map(Number) ?? [],
  fixedPrice: Number(info.nFixedPrice) || 0,
})

/** In ms: so long after another lot has come up, many a tap is still meant for the last one. */
const NEW_LOT = 1200
/** As long as a poll can be under way, in ms. */
const LONGEST_POLL = 10000

/** What a bid entry proposes: the lot's least bid, or more if the user has chosen more. `<OfferStepper>` draws it. */
export class OfferPrice {
  readonly lot = reactive({ ...termsOf({ unique_key: '', nCurPrice: 0 }), key: '', leads: false })
  readonly entry = reactive({ price: 0, hasFocus: false, isSending: false })
  private isChosen = false
  /** Until then the price may have come under the user's finger. */
  private unseenUntil = -Infinity
  /** Until then a lower price is that of a poll which the answer to a bid has overtaken. */
  private answerHoldsUntil = 0

  constructor(readonly options: PriceOptions) {
    markRaw(this)
  }

  get priceText() {
    return onFormatPrice(this.entry.price, this.options.nNumToText)
  }

  get isReadOnly() {
    return Boolean(this.options.InputReadOnly || ladderOf(this.lot))
  }

  protected get isSeen() {
    return performance.now() > this.unseenUntil
  }

  /** After every answer that carries the lot. */
  RefreshOfferInfo(info: OfferInfo) {
    const { lot, entry } = this
    const terms = termsOf(info)
    const { price, hasBids, addPrice } = terms
    const leads = Boolean(info.bSelfFirst)
    if (info.unique_key !== lot.key) {
      if (lot.key || this.options.comesUp) this.unseenUntil = performance.now() + NEW_LOT
      Object.assign(lot, terms, { key: info.unique_key, leads })
      entry.price = this.answerHoldsUntil = 0
      this.isChosen = false
      this.onSetInputValue(leastPrice(lot), false)
    } else {
      if (Date.now() < this.answerHoldsUntil && (!hasBids || price < lot.price)) return
      const isAsBefore = hasBids === lot.hasBids && price === lot.price
      Object.assign(lot, { price, hasBids, addPrice, leads })
      // What is typed too low is corrected at the tap, which says why.
      if (!isAsBefore || !this.isChosen) this.onRefreshInputPrice()
    }
  }

  /** What the answer to a bid says of its lot, unless a poll has said more. */
  protected takeAnswer(price: number, leads: boolean, addPrice = this.lot.addPrice) {
    if (price < this.lot.price) return
    Object.assign(this.lot, { price, leads, addPrice, hasBids: true })
    this.holdAnswer()
    this.onRefreshInputPrice()
  }

  protected holdAnswer() {
    this.answerHoldsUntil = Date.now() + LONGEST_POLL
  }

  private onRefreshInputPrice() {
    const { lot, entry } = this
    const least = leastPrice(lot)
    if (entry.hasFocus || (this.isChosen && entry.price >= least)) return
    this.isChosen = false
    this.onSetInputValue(least, false)
  }

  GetAddPriceRange() {
    return onGetAddPrice(this.lot)
  }

  onClickAdd() {
    this.isChosen = true
    this.onSetInputValue(onGetNextPrice(this.lot, this.entry.price))
  }

  onClickReduce() {
    const { price, text } = onGetPerPrice(this.lot, this.entry.price)
    if (text) runtime.dialogs.toast(text)
    this.onSetInputValue(price)
  }

  onType(text: string) {
    const { fixedPrice } = this.lot
    const price = Number(text) || 0
    if (fixedPrice && price >= fixedPrice) runtime.dialogs.toast('出价不能超过一口价')
    this.isChosen = true
    this.entry.price = Math.min(price, fixedPrice || Infinity)
  }

  /** Shows the price, or the one that can be bid in its place; gives whether it could stay. */
  protected onSetInputValue(price: number, isUsers = true) {
    const { entry } = this
    const correction = onCheckAuctionOffer(this.lot, price)
    if (correction?.text && isUsers) runtime.dialogs.toast(correction.text)
    const before = entry.price
    entry.price = correction?.price ?? price
    // Nobody means a price that he hasn't chosen and that has only just come. The first one brings its button with it.
    if ((correction || !isUsers) && before && entry.price !== before)
      this.unseenUntil = Math.max(this.unseenUntil, performance.now() + DOUBLE_TAP)
    return !correction
  }
}
