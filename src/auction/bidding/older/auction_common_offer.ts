import { OpenLoginView } from '@/core/authentication'
import type { Failure } from '@/core/server'
import { runtime } from '@/runtime'
import { confirm } from '@/widgets/dialogs/confirm'
import { LOGGED_OUT, OfferEntry, termsOf, type Offer, type OfferInfo } from '../offer/offer_entry'
import { leastPrice, priceBelow } from '../offer/price_rules'

/** The first generation of the bid component: the amount can be typed, and is only ever raised to the least bid. */
export class AuctionCommonOffer extends OfferEntry {
  constructor(balanceCallback?: () => void) {
    super({ nNumToText: Infinity, balanceCallback })
  }

  RefreshOfferInfo(info: OfferInfo) {
    const { lot } = this
    const terms = termsOf(info)
    const isNew = info.unique_key !== lot.key
    const hasMoved = terms.price !== lot.price || terms.hasBids !== lot.hasBids
    Object.assign(lot, terms, {
      key: info.unique_key,
      leads: Boolean(info.bSelfFirst),
      ladder: info.ladderData?.ladder ? terms.ladder : lot.ladder,
    })
    if (isNew) this.startLot()
    if (isNew || (hasMoved && !this.entry.hasFocus)) this.raiseToLeast()
  }

  GetAddPriceRange() {
    return this.lot.addPrice
  }

  onClickReduce() {
    this.propose(priceBelow(this.lot, this.entry.price))
  }

  private raiseToLeast() {
    const least = leastPrice(this.lot)
    if (this.entry.price < least) this.propose(least, { silent: true })
  }

  protected onOfferSucceed({ key }: Offer) {
    if (key === this.lot.key) this.lot.leads = true
    runtime.dialogs.toast('出价成功')
    runtime.window.fire('OffsetSucceed')
  }

  protected onOfferFail({ code, detail }: Failure, key: string) {
    if (code === 1104 && detail?.current_price && key === this.lot.key) {
      const [price, addPrice] = [Number(detail.current_price), Number(detail.add_price) || this.lot.addPrice]
      Object.assign(this.lot, { price, addPrice, hasBids: true })
      this.raiseToLeast()
      runtime.window.fire('RefreshCurPrice', { unique_key: key, CurPrice: price, AddPrice: addPrice })
    }
    if (code !== LOGGED_OUT) return false
    const ConfirmTipText = '<p>出价失败，您尚未登录！</p><p>请您登录后重新出价</p>'
    void confirm({ ConfirmTipText, buttons: ['', '确定'] }).then(() => OpenLoginView())
    return true
  }
}
