import { OpenLoginView } from '@/core/authentication'
import { endDoubt, isInDoubt } from '@/core/doubts'
import { encodeForm, tellOfChange } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { get, post, reportFailure, type Failure, type Reply } from '@/core/server'
import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import { getLoginState, isAssocManagerAccount, isAuctionCommit } from '@/core/user_records'
import { OpenAuctionLetterCommitView } from '@/navigation/openers/auction'
import { isHere } from '@/navigation/openers/common'
import { OpenExchangeView } from '@/navigation/openers/wallet'
import { runtime } from '@/runtime'
import { DOUBLE_TAP } from '@/runtime/taps'
import { confirm } from '@/widgets/dialogs/confirm'
import { halfScreen } from '@/widgets/dialogs/half_screen'
import { promiseTimeout } from '@vueuse/core'
import { onScopeDispose, watch } from 'vue'
import { fixedPriceOf, type AuctionGoodsDetail } from '@/auction/lots/auction_goods'
import { OfferPrice, offerInfoOf, type OfferInfo, type PriceOptions } from './offer_price'
import type { OfferConfirmAnswer } from './pages'

interface Bid {
  price: number
}

interface OfferOptions extends PriceOptions {
  /** It sets the user's proxy bid. */
  bProxyBid?: boolean
  offerTipText?: string
  RequestUrl?: string
  /** In place of the question whether to top up. */
  balanceCallback?(): void
  /** For codes without a handling here. The user reads the code's text unless it gives true. */
  onFailCallback?(code: number, data: unknown): boolean | void
}

/** Where the lot is stored whose button he has tapped last: a live room has some in several windows. */
const TAPPED = 'TappedLot'
const PASSED = '出价被超过'
const MADE: Reply = { ok: true, code: 0, data: null }
const OVERTAKEN: Failure = { ok: false, kind: 'refused', text: PASSED }
const MISSING: Failure = { ok: false, kind: 'lost', text: '未查到您的出价，拍卖结束前可以重新出价' }
/** In ms: so long a bidder waits for an answer. Then the lot tells what became of his bid. */
const PATIENCE = 5000
const LOT_PATIENCE = 3000

const confirmSheet = halfScreen('auction_offer_price_confirm', 'ShowAuctionOfferConfirmView')

export function topUp() {
  if (getLoginState()) OpenExchangeView('auctionOffer', 'RechargeSucceed')
  else logIn()
}

const logIn = () => OpenLoginView({ UpdateEventName: 'LoginSucceed', UpdateViewId: runtime.window.id })

/**
 * The bid component, for one lot at a time; a window can have several, each with a lot of its own. The page has the bid
 * button, and hears `OffsetSucceed` and `RefreshCurPrice` at its window.
 */
export class AuctionOfferLogic extends OfferPrice {
  /** Whose price the one question of the page is about, until the user answers. */
  private static asker?: AuctionOfferLogic
  declare readonly options: OfferOptions
  /** The user's last bid, until he knows what became of it. */
  private awaited?: Bid
  /** The most that he has bid for the lot without knowing what became of it. */
  private highest = 0
  private tappedAt = -Infinity

  constructor(options: OfferOptions = {}) {
    super(options)
    onScopeDispose(
      runtime.on('AuctionOfferPriceConfirm', (answer) => this.onConfirmed(answer)),
      true,
    )
    onScopeDispose(() => this.leaveLot(), true)
    const onPrice = () =>
      AuctionOfferLogic.asker === this &&
      confirmSheet.window?.fire('RefreshConfirmTipText', { ConfirmTipText: this.question })
    watch(() => this.entry.price, onPrice, { flush: 'sync' })
  }

  override RefreshOfferInfo(info: OfferInfo) {
    if (info.unique_key !== this.lot.key) this.leaveLot()
    super.RefreshOfferInfo(info)
  }

  /** What is asked and awaited about it goes with it: the user would take late news for the next lot's. */
  leaveLot() {
    this.withdrawQuestion()
    this.awaited = undefined
    this.highest = 0
    this.entry.isSending = false
  }

  /** Once its lot is over. */
  withdrawQuestion() {
    if (AuctionOfferLogic.asker !== this) return
    AuctionOfferLogic.asker = undefined
    confirmSheet.window?.close('fade-out', 150)
  }

  async onClickOfferButton() {
    // A quick answer raises the price between the two taps of a double tap.
    const now = performance.now()
    if (now < this.tappedAt + DOUBLE_TAP) return
    if (!getLoginState()) return logIn()
    if (isAssocManagerAccount()) return void runtime.dialogs.alert('协会管理员无法参与竞拍')
    if (!isAuctionCommit()) return OpenAuctionLetterCommitView()
    this.tappedAt = now
    plusStorageSetItem(TAPPED, this.lot.key)
    await this.bid()
  }

  /** Much may have changed since the user was asked: his answer passes the same gates. */
  private async bid(isConfirmed = false) {
    const { lot, entry, options } = this
    const { price } = entry
    if (entry.isSending || !this.onSetInputValue(price)) return
    const isUnasked = isConfirmed || plusStorageGetItem(this.switchKey) === '1'
    const isLate = () => !this.isTappedLast || !isHere()
    if (!options.bProxyBid && (lot.leads || isInDoubt(this.path))) {
      const { key } = lot
      const { awaited } = this
      entry.isSending = true
      const isRead = await this.readLot()
      if (key !== lot.key || !entry.isSending) return
      entry.isSending = false
      // He has read meanwhile what became of it.
      if (awaited?.price === price && awaited !== this.awaited) return
      if (lot.leads && lot.price === price) return this.tell(MADE, price)
      // While it can't be read, the server still refuses who leads.
      if (!this.onSetInputValue(price, false) || (isRead && lot.leads)) {
        if (!isUnasked && isLate()) return
        return runtime.dialogs.toast(lot.leads ? '您已经是最高出价者，无法重复出价' : PASSED)
      }
    }
    if (price <= 0) return runtime.dialogs.toast('价格须要大于0')

    const isAgreed = isUnasked && (isConfirmed || !this.higherBid)
    // Who taps on may have closed the question without reading it.
    if (isAgreed && this.isSeen && AuctionOfferLogic.asker !== this) return void this.onConfirmOffer(price)
    if (isLate()) return
    AuctionOfferLogic.asker = this
    confirmSheet.open({
      ConfiremGoodsKey: lot.key,
      ConfirmTipText: this.question,
      CallbackViewId: runtime.window.id,
      CallbackEvent: 'AuctionOfferPriceConfirm',
    })
  }

  /** Else he would take what comes late for something about the lot that he has gone on to. */
  private get isTappedLast() {
    return plusStorageGetItem(TAPPED) === this.lot.key
  }

  /** A bid that would count in place of the one shown, should it still arrive. */
  private get higherBid() {
    const { highest } = this
    return highest > this.entry.price && isInDoubt(this.path, encodeForm({ amount: highest })) ? highest : 0
  }

  private get question() {
    const { offerTipText = '您是否出价 %price% 元？' } = this.options
    const question = offerTipText.replace('%price%', `${this.entry.price}`)
    return this.higherBid ? `您刚才出的 ${this.higherBid} 元可能仍然有效。${question}` : question
  }

  private get path() {
    const { RequestUrl = 'auction-offer-<key>.html' } = this.options
    return RequestUrl.replace('<key>', encodeURIComponent(this.lot.key))
  }

  private get switchKey() {
    return this.options.bProxyBid ? 'AuctionProxyConfirm' : 'AuctionOfferConfirm'
  }

  private onConfirmed({ ConfiremGoodsKey: key, OfferConfirm }: OfferConfirmAnswer) {
    if (AuctionOfferLogic.asker !== this || key !== this.lot.key) return
    AuctionOfferLogic.asker = undefined
    if (!OfferConfirm) plusStorageSetItem(this.switchKey, '1')
    void this.bid(true)
  }

  private async onConfirmOffer(price: number) {
    const { entry, path } = this
    // The server refuses the same bid once it has counted, also if nobody has heard of that.
    const mayHaveCounted = Boolean(this.awaited) || isInDoubt(path)
    const bid = (this.awaited = { price })
    this.highest = Math.max(this.highest, price)
    entry.isSending = true
    const answering = post(path, { amount: price }, { silent: true }).then(async (reply) => {
      const isClear =
        reply.ok || (reply.kind === 'refused' && (!mayHaveCounted || reply.code === Code.bidNeedsLogin))
      return isClear ? reply : ((await this.askLot(bid)) ?? reply)
    })
    const inTime = await Promise.race([answering, promiseTimeout(PATIENCE)])
    const outcome = inTime ?? (await Promise.race([answering, this.askLot(bid)]))
    if (this.awaited !== bid) return
    entry.isSending = false
    if (outcome) return this.tell(outcome, price)

    runtime.dialogs.toast('出价已发出，请在本页等候结果')
    const late = await answering
    // Others may have bid since the server wrote it.
    const latest = late.ok ? await this.askLot(bid, late) : late
    if (this.awaited !== bid || !this.isTappedLast) return
    if (latest?.ok || latest?.kind === 'refused') this.tell(latest, price)
    else void this.endWait(bid)
  }

  /** Nothing has come back of a bid that somebody still waits for. */
  private async endWait(bid: Bid) {
    const outcome = await this.askLot(bid, undefined, MISSING)
    if (this.awaited !== bid || !this.isTappedLast) return
    if (!outcome) runtime.network.lost(() => void this.endWait(bid))
    else if (outcome !== MISSING) this.tell(outcome, bid.price)
    // Who leads with more, as by a proxy bid, can't bid again.
    else if (isHere() && (this.options.bProxyBid || !this.lot.leads)) runtime.dialogs.toast(MISSING.text)
  }

  /**
   * What became of a bid; nothing while the lot can't tell. A late success holds unless the lot says otherwise. `missing`
   * is for a lot that doesn't hold the bid.
   */
  private async askLot(bid: Bid, late?: Reply, missing = late): Promise<Reply | undefined> {
    if (this.awaited !== bid) return
    const { price } = bid
    const detail = await this.readLot()
    if (!detail) return this.isPassed(price) ? OVERTAKEN : late
    const leader = detail.record?.[0]
    const counted = Math.min(price, fixedPriceOf(detail) || price)
    const isMade = this.options.bProxyBid
      ? Number(detail.proxy?.price) === price
      : leader?.self && Number(leader.price) === counted
    if (isMade) return MADE
    return leader && !leader.self && Number(leader.price) >= price ? OVERTAKEN : missing
  }

  private isPassed(price: number) {
    const { lot, options } = this
    return !options.bProxyBid && lot.hasBids && !lot.leads && lot.price >= price
  }

  /** A page that doesn't poll has heard of no bid since it opened. */
  private async readLot() {
    const { lot, options } = this
    const { key } = lot
    const path = `auction-detail-${encodeURIComponent(key)}.html`
    const reply = await get<AuctionGoodsDetail>(path, {
      expect: ['auction'],
      silent: true,
      timeout: LOT_PATIENCE,
    })
    if (!reply.ok || key !== lot.key) return
    const { auction, record } = reply.data
    if (!options.bProxyBid) {
      this.RefreshOfferInfo({ ...offerInfoOf(auction, record), unique_key: key })
      this.holdAnswer()
      this.tellPrice(lot.price, record?.[0]?.account, lot.leads)
    }
    return reply.data
  }

  private tell(outcome: Reply, price: number) {
    // After a lost answer, the bid may still arrive.
    if (outcome.ok || outcome.kind === 'refused') {
      this.awaited = undefined
      if (price >= this.highest) endDoubt(this.path)
    }
    // No answer has told the other pages.
    if (outcome === MADE) tellOfChange(false)
    // A poll may know more than the answer.
    if (!outcome.ok) this.onOfferFail(outcome)
    else if (this.lot.price > price && this.isPassed(price)) this.onOfferFail(OVERTAKEN)
    else this.onOfferSucceed(price)
  }

  private onOfferSucceed(price: number) {
    this.takeAnswer(price, true)
    this.withdrawQuestion()
    runtime.dialogs.toast(this.options.bProxyBid ? '系统代理出价成功' : '出价成功')
    runtime.window.fire('OffsetSucceed', this.priceOf(price))
  }

  private onOfferFail(failure: Failure) {
    const { code = 0, detail, text } = failure
    // What the pages show of the lot may be older.
    if (failure.kind === 'refused') tellOfChange()
    const isOutbid = Code.outbid.includes(code)
    const price = Number(detail?.current_price)
    if (price && (isOutbid || code === Code.bidTooLow)) {
      const { current_user, self_top, add_price } = detail
      this.takeAnswer(price, Boolean(self_top), Number(add_price) || undefined)
      this.tellPrice(price, current_user, self_top)
    }
    if (isOutbid)
      return void confirm({ Title: PASSED, ConfirmTipText: text, ShowClose: false, buttons: [null, '确定'] })
    if (code === Code.balanceTooLow) return void this.onShortBalance()
    if (this.options.onFailCallback?.(code, detail)) return
    reportFailure(failure, { changes: true })
    if (code === Code.bidNeedsLogin) logIn()
  }

  private tellPrice(price: number, current_user?: string, self_top?: boolean) {
    runtime.window.fire('RefreshCurPrice', { ...this.priceOf(price), current_user, self_top })
  }

  private priceOf(price: number) {
    return { unique_key: this.lot.key, CurPrice: price, AddPrice: this.GetAddPriceRange() }
  }

  private async onShortBalance() {
    if (this.options.balanceCallback) return this.options.balanceCallback()
    if ((await runtime.dialogs.confirm('账户余额不足，是否前往充值', undefined, ['取消', '确定'])) === 1)
      topUp()
  }
}
