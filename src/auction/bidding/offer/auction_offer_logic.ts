import type { Failure } from '@/core/server'
import { runtime } from '@/runtime'
import { confirm } from '@/widgets/dialogs/confirm'
import { OfferEntry, OUTBID, termsOf, type Offer, type OfferInfo } from './offer_entry'
import { onGetAddPrice, onGetNextPrice, onGetPerPrice } from './price_rules'

const TOO_LOW = 1104
/** As long as a poll can be under way, in ms. */
const LONGEST_POLL = 10000

/**
 * The bid component, for one lot at a time; a window can have several, each with a lot of its own.
 * It tells its window `OffsetSucceed` and `RefreshCurPrice`.
 */
export class AuctionOfferLogic extends OfferEntry {
  private isRaised = false
  /** Until then a lower price is that of a poll which the answer to a bid has overtaken. */
  private answerHoldsUntil = 0

  RefreshOfferInfo(info: OfferInfo) {
    const { lot } = this
    const terms = termsOf(info)
    const { price, hasBids, addPrice } = terms
    const isNew = info.unique_key !== lot.key
    if (!isNew && Date.now() < this.answerHoldsUntil && (!hasBids || price < lot.price)) return

    Object.assign(lot, isNew ? terms : { price, hasBids, addPrice }, {
      key: info.unique_key,
      leads: Boolean(info.bSelfFirst),
      leaderStops: info.selfTopConfirm ?? true,
    })
    if (isNew) {
      this.isRaised = false
      this.answerHoldsUntil = 0
      this.startLot()
    }
    if (isNew || !this.entry.hasFocus) this.onRefreshInputPrice(this.entry.price)
  }

  GetAddPriceRange() {
    return onGetAddPrice(this.lot)
  }

  override onClickAdd() {
    this.isRaised = true
    super.onClickAdd()
  }

  onClickReduce() {
    const { price, text } = onGetPerPrice(this.lot, this.entry.price)
    if (text) runtime.dialogs.toast(text)
    this.propose(price)
  }

  /** A price that the user has raised stays as long as it is above the current one. */
  private onRefreshInputPrice(proposed: number) {
    const { lot } = this
    // The user has done nothing that a toast could be about.
    const propose = (price: number) => this.propose(price, { silent: true })
    if (!lot.hasBids && lot.price > 0) {
      if (proposed < lot.price) propose(lot.price)
    } else if (proposed <= lot.price || !this.isRaised) propose(onGetNextPrice(lot, lot.price))
  }

  /** Gives what the events say of it. The component may have moved on to another lot meanwhile. */
  private takePrice({ key, price }: Offer, leads: boolean, addPrice = this.lot.addPrice) {
    if (key === this.lot.key && price >= this.lot.price) {
      Object.assign(this.lot, { price, leads, addPrice, hasBids: true })
      this.answerHoldsUntil = Date.now() + LONGEST_POLL
      this.onRefreshInputPrice(0)
    }
    return { unique_key: key, CurPrice: price, AddPrice: this.GetAddPriceRange() }
  }

  protected onOfferSucceed(offer: Offer) {
    const taken = this.takePrice(offer, true)
    runtime.dialogs.toast(this.options.bProxyBid ? '系统代理出价成功' : '出价成功')
    runtime.window.fire('OffsetSucceed', taken)
  }

  protected onOfferFail({ code = 0, detail, text }: Failure, key: string) {
    const isOutbid = OUTBID.includes(code)
    const price = Number(detail?.current_price)
    if (price && (isOutbid || code === TOO_LOW)) {
      const { current_user, self_top, add_price } = detail
      const taken = this.takePrice({ key, price }, Boolean(self_top), Number(add_price) || undefined)
      runtime.window.fire('RefreshCurPrice', { ...taken, current_user, self_top })
    }
    if (!isOutbid) return Boolean(this.options.onFailCallback?.(code, detail))
    void confirm({ Title: '出价被超过', ConfirmTipText: text, ShowClose: false, buttons: [null, '确定'] })
    return true
  }
}
