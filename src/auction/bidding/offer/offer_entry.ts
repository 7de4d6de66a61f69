import type { Figure } from '@/core/format'
import { OpenLoginView } from '@/core/authentication'
import { endDoubt, isInDoubt, startDoubt } from '@/core/doubts'
import { CloseCommonWaitingTimer, ShowCommonWaitingTimer } from '@/core/network'
import { tellOfChange } from '@/core/request'
import { get, post, reportFailure, type Failure, type Reply, type RequestOptions } from '@/core/server'
import { VEXA_NETWORK_ERROR } from '@/core/settings'
import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import { getLoginState, isAssocManagerAccount, isAuctionCommit } from '@/core/user_records'
import { OpenAuctionLetterCommitView } from '@/navigation/openers/auction'
import { OpenExchangeView } from '@/navigation/openers/wallet'
import { runtime, type EventName } from '@/runtime'
import { DOUBLE_TAP } from '@/runtime/taps'
import { agreesToRepeat } from '@/core/doubts'
import { halfScreen } from '@/widgets/dialogs/half_screen'
import { markRaw, onScopeDispose, reactive } from 'vue'
import {
  fixedPriceOf,
  type AuctionBidRecord,
  type AuctionGoods,
  type AuctionGoodsDetail,
} from '@/auction/lots/auction_goods'
import type { OfferConfirmAnswer } from './pages'
import { ladderOf, onCheckAuctionOffer, onFormatPrice, onGetNextPrice, type PriceTerms } from './price_rules'

export interface OfferOptions {
  /** It sets the user's proxy bid. */
  bProxyBid?: boolean
  /** From this price on it is shown in "万". */
  nNumToText?: number
  InputReadOnly?: boolean
  /** It comes up by itself, perhaps under the finger. */
  comesUp?: boolean
  offerTipText?: string
  RequestUrl?: string
  /** Fired at the own window at every change of the proposed price; empty for none. */
  RefreshInputValueEvent?: EventName | ''
  /** In place of the question whether to top up. */
  balanceCallback?(): void
  /** For codes without a handling here. The user reads the code's text unless it gives true. */
  onFailCallback?(code: number, data: unknown): boolean | void
}

/** A lot's state, as the page last heard it. */
export interface OfferInfo {
  unique_key: string
  nCurPrice: Figure
  nAddPrice?: Figure
  nAddPriceType?: Figure
  nDepositIndex?: Figure
  ladderData?: AuctionGoods['ladder']
  nFixedPrice?: Figure
  bHaveRecord?: boolean
  bSelfFirst?: boolean
  /** False lets the leader bid again. */
  selfTopConfirm?: boolean
}

export const offerInfoOf = (
  lot: Omit<AuctionGoods, 'image'>,
  bids?: AuctionBidRecord[] | null,
): OfferInfo => ({
  unique_key: lot.unique_key,
  nCurPrice: lot.curr_price,
  nAddPrice: lot.add_price,
  nAddPriceType: lot.add_price_type,
  nDepositIndex: lot.auction_ratio,
  ladderData: lot.ladder,
  bHaveRecord: Boolean(bids?.length),
  bSelfFirst: Boolean(bids?.[0]?.self),
})

export const termsOf = (info: OfferInfo): PriceTerms => ({
  price: Number(info.nCurPrice) || 0,
  hasBids: Boolean(info.bHaveRecord),
  addPrice: Number(info.nAddPrice) || 0,
  type: Number(info.nAddPriceType) || 1,
  ladder: info.ladderData?.ladder?.map(Number) ?? [],
  fixedPrice: Number(info.nFixedPrice) || 0,
})

export interface Offer {
  key: string
  price: number
}

const SHORT_BALANCE = 359
/** The login has ended at the server, which the app hasn't heard of. */
export const LOGGED_OUT = 1131
/** The bid was booked, but is no longer the highest. */
export const OUTBID = [1134, 1135, 1136, 1138]
/** In ms: so long after another lot has come up, many a tap is still meant for the last one. */
const NEW_LOT = 1200
/** In ms: so long a bidder waits for an answer. Then the lot tells whether he leads, and he can go on. */
const PATIENCE = 5000
const QUICKLY = { silent: true, timeout: PATIENCE }
const PASSED = '出价被超过'

const confirmSheet = halfScreen('auction_offer_price_confirm', 'ShowAuctionOfferConfirmView')

export function topUp() {
  if (getLoginState()) OpenExchangeView('auctionOffer', 'RechargeSucceed')
  else logIn()
}

const logIn = () => OpenLoginView({ UpdateEventName: 'LoginSucceed', UpdateViewId: runtime.window.id })

const readLot = (key: string, options?: RequestOptions) =>
  get<AuctionGoodsDetail>(`auction-detail-${encodeURIComponent(key)}.html`, {
    ...options,
    expect: ['auction'],
  })

/** What both generations of the bid component share: the gates, the question and the request. `<OfferStepper>` draws it. */
export abstract class OfferEntry {
  readonly lot = reactive({
    ...termsOf({ unique_key: '', nCurPrice: 0 }),
    key: '',
    leads: false,
    leaderStops: true,
  })
  readonly entry = reactive({ price: 0, hasFocus: false, isSending: false })
  /** Whose price the one question of the page is about, until the user answers. */
  private static asker?: OfferEntry
  private countedAt = -Infinity
  /** Until then a price that came without the user's doing may have come under his finger. */
  private unseenUntil = -Infinity
  private hasPrice = false
  /** The last one sent: nobody waits for the answers to earlier ones. */
  private latest?: Offer
  private stopWaiting?: () => void

  constructor(readonly options: OfferOptions = {}) {
    markRaw(this)
    onScopeDispose(
      runtime.on('AuctionOfferPriceConfirm', (answer) => this.onConfirmed(answer)),
      true,
    )
    onScopeDispose(() => {
      this.lot.key = ''
      this.leaveLot()
    }, true)
  }

  /** After every answer that carries the lot. */
  abstract RefreshOfferInfo(info: OfferInfo): void
  abstract GetAddPriceRange(): number
  abstract onClickReduce(): void
  protected abstract onOfferSucceed(offer: Offer): void
  /** True: the user needn't read the code's text. */
  protected abstract onOfferFail(failure: Failure, key: string): boolean

  get priceText() {
    return onFormatPrice(this.entry.price, this.options.nNumToText)
  }

  get isReadOnly() {
    return Boolean(this.options.InputReadOnly || ladderOf(this.lot))
  }

  onSetInputValue(price: number) {
    const { RefreshInputValueEvent: event = 'RefreshInputPrice' } = this.options
    if (price === this.entry.price) return
    this.entry.price = price
    if (event) runtime.window.fireUnchecked(event, { InputPrice: price })
  }

  onClickAdd() {
    this.propose(onGetNextPrice(this.lot, this.entry.price))
  }

  onType(text: string) {
    const { fixedPrice } = this.lot
    const price = Number(text) || 0
    if (fixedPrice && price >= fixedPrice) runtime.dialogs.toast('出价不能超过一口价')
    this.onSetInputValue(Math.min(price, fixedPrice || Infinity))
  }

  async onClickOfferButton() {
    // The button stays the same, but a quick answer raises the price between the two taps of a double tap.
    const now = performance.now()
    if (this.entry.isSending || now < this.countedAt + DOUBLE_TAP) return
    if (!getLoginState()) return logIn()
    if (isAssocManagerAccount()) return void runtime.dialogs.alert('协会管理员无法参与竞拍')
    if (!isAuctionCommit()) return OpenAuctionLetterCommitView()
    this.countedAt = now
    await this.bid()
  }

  /** Much may have changed since the user was asked: his answer passes the same gates. */
  private async bid(isConfirmed = false) {
    const { lot, options } = this
    const { price } = this.entry
    if (!this.propose(price)) return
    const leads = () => lot.leads && lot.leaderStops
    const isLeading = leads()
    // A lower bid whose answer never came may lead, too.
    const mayLead = isLeading || (isInDoubt(this.path) && !isInDoubt(this.path, `${price}`))
    if (mayLead && !options.bProxyBid) {
      const { key } = lot
      const isRead = await this.readLotAgain(isLeading ? undefined : QUICKLY)
      // While the lot can't be read, the server still refuses who leads.
      if (key !== lot.key || (isLeading && !isRead)) return
      if (leads()) return runtime.dialogs.toast('您已经是最高出价者，无法重复出价')
      if (!this.propose(price, { reason: PASSED })) return
    }
    if (price <= 0) return runtime.dialogs.toast('价格须要大于0')

    // Nobody means a price that has come under his finger. Who taps on may have closed the question without reading it.
    const hasSeen = performance.now() > this.unseenUntil && OfferEntry.asker !== this
    if (hasSeen && (isConfirmed || plusStorageGetItem(this.switchKey) === '1'))
      return void this.onConfirmOffer({ key: lot.key, price })
    OfferEntry.asker = this
    confirmSheet.open({
      ConfiremGoodsKey: lot.key,
      ConfirmTipText: this.question,
      CallbackViewId: runtime.window.id,
      CallbackEvent: 'AuctionOfferPriceConfirm',
    })
  }

  private get question() {
    const { offerTipText = '您是否出价 %price% 元？' } = this.options
    return offerTipText.replace('%price%', `${this.entry.price}`)
  }

  /** Once its lot is over. */
  withdrawQuestion() {
    if (OfferEntry.asker !== this) return
    OfferEntry.asker = undefined
    confirmSheet.window?.close('fade-out', 150)
  }

  /** Shows the price, or its correction with the reason; gives whether it could stay. */
  protected propose(price: number, { silent = false, reason = '' } = {}) {
    const correction = onCheckAuctionOffer(this.lot, this.GetAddPriceRange(), price)
    if (correction?.text && !silent) runtime.dialogs.toast(reason || correction.text)
    const before = this.entry.price
    this.onSetInputValue(correction?.price ?? price)
    // The first price brings the button with it.
    if ((silent || correction) && this.hasPrice && this.entry.price !== before) this.onPriceMoved()
    this.hasPrice = true
    return !correction
  }

  /** Without the user's doing. An open question goes with it. */
  private onPriceMoved() {
    this.unseenUntil = Math.max(this.unseenUntil, performance.now() + DOUBLE_TAP)
    if (OfferEntry.asker === this)
      confirmSheet.window?.fire('RefreshConfirmTipText', { ConfirmTipText: this.question })
  }

  /** What is asked and awaited about it goes with it: the user would take late news for the next lot's. */
  private leaveLot() {
    this.withdrawQuestion()
    this.stopWaiting?.()
  }

  /** Gives nothing if the lot goes first. */
  private async whileHere<Outcome>(awaited: Promise<Outcome>) {
    const leaving = new Promise<void>((resolve) => (this.stopWaiting = resolve))
    // It lasts as long as any answer may take: nobody changes a price that is still to be sent.
    const dialog = setTimeout(() => ShowCommonWaitingTimer(undefined, 20000), 1000)
    const outcome = await Promise.race([awaited, leaving])
    clearTimeout(dialog)
    CloseCommonWaitingTimer()
    return outcome
  }

  /** The same price is another one for another lot. */
  protected startLot() {
    this.leaveLot()
    this.entry.price = 0
    if (this.hasPrice || this.options.comesUp) this.unseenUntil = performance.now() + NEW_LOT
  }

  private async readLotAgain(options?: RequestOptions) {
    const { lot, entry } = this
    entry.isSending = true
    const reply = await this.whileHere(readLot(lot.key, { ...options, waiting: false, reportsLater: true }))
    entry.isSending = false
    if (reply?.ok) this.showLot(reply.data)
    else if (reply) reportFailure(reply, options)
    return Boolean(reply?.ok)
  }

  /** A page that doesn't poll has not heard of the bids since it opened. */
  private showLot({ auction, record }: AuctionGoodsDetail) {
    const { lot, options } = this
    if (auction.unique_key !== lot.key || options.bProxyBid) return
    const { fixedPrice: nFixedPrice, leaderStops: selfTopConfirm } = lot
    this.RefreshOfferInfo({ ...offerInfoOf(auction, record), nFixedPrice, selfTopConfirm })
    runtime.window.fire('RefreshCurPrice', {
      unique_key: lot.key,
      CurPrice: lot.price,
      AddPrice: this.GetAddPriceRange(),
      current_user: record?.[0]?.account,
      self_top: lot.leads,
    })
  }

  private get path() {
    const { RequestUrl = 'auction-offer-<key>.html' } = this.options
    return RequestUrl.replace('<key>', encodeURIComponent(this.lot.key))
  }

  private get switchKey() {
    return this.options.bProxyBid ? 'AuctionProxyConfirm' : 'AuctionOfferConfirm'
  }

  private onConfirmed({ ConfiremGoodsKey: key, OfferConfirm }: OfferConfirmAnswer) {
    if (OfferEntry.asker !== this || key !== this.lot.key) return
    OfferEntry.asker = undefined
    if (!OfferConfirm) plusStorageSetItem(this.switchKey, '1')
    void this.bid(true)
  }

  private async onConfirmOffer(offer: Offer) {
    const { lot, entry, path, latest } = this
    if (entry.isSending) return
    entry.isSending = true
    // A higher one that still arrives would count in its place.
    const isLower = latest?.key === offer.key && latest.price > offer.price
    if (isLower && isInDoubt(path, `${latest.price}`) && !(await agreesToRepeat(path)))
      return void (entry.isSending = false)
    this.latest = offer
    const subject = `${offer.price}`
    // Only the highest bid counts, and only once: none is a repeat that the user must agree to.
    if (isInDoubt(path, subject)) startDoubt(path, subject, [])
    else endDoubt(path)
    let isAnswered = false
    const answering = post(
      path,
      { amount: offer.price },
      { isDone: async () => (await this.isMade(offer)) ?? false, subject, silent: true },
    )
    const looking = new Promise((resolve) => setTimeout(resolve, PATIENCE)).then(
      () => !isAnswered && this.isMade(offer),
    )
    const reply = await this.whileHere(Promise.race([answering, looking]))
    isAnswered = true

    if (reply === true) {
      endDoubt(path)
      tellOfChange(false)
      this.onOfferSucceed(offer)
    } else if (reply) this.onAnswered(reply, offer)
    else if (offer.key === lot.key && lot.hasBids && !lot.leads && lot.price >= offer.price) {
      // Whatever the answer says, others lead.
      endDoubt(path)
      runtime.dialogs.toast(PASSED)
    } else if (offer.key === lot.key) {
      runtime.dialogs.toast(VEXA_NETWORK_ERROR)
      void answering.then((late) => this.onAnsweredLate(late, offer))
    }
    entry.isSending = false
  }

  /** Others may have bid since the server wrote it, and the user may be at another lot. */
  private async onAnsweredLate(reply: Reply, offer: Offer) {
    const isPassed = reply.ok && (await this.isMade(offer)) === false
    if (this.latest !== offer || offer.key !== this.lot.key) return
    if (isPassed) runtime.dialogs.toast(PASSED)
    else if (reply.ok || reply.kind === 'refused') this.onAnswered(reply, offer)
  }

  private onAnswered(reply: Reply, offer: Offer) {
    if (reply.ok) this.onOfferSucceed(offer)
    else if (reply.kind === 'refused') this.onRefused(reply, offer.key)
    // Without it, nothing was sent, and the user knows why.
    else if (reply.detail) reportFailure(reply)
  }

  private onRefused(refusal: Failure, key: string) {
    // What the pages show of the lot may be older.
    tellOfChange()
    if (refusal.code === SHORT_BALANCE) return void this.onShortBalance()
    if (this.onOfferFail(refusal, key)) return
    reportFailure(refusal, { changes: true })
    if (refusal.code === LOGGED_OUT) logIn()
  }

  /** Whether the bid leads, although no answer has come: one that is outbid already is no success. */
  private async isMade({ key, price }: Offer) {
    const reply = await readLot(key, QUICKLY)
    if (!reply.ok) return
    this.showLot(reply.data)
    const { proxy, record } = reply.data
    if (this.options.bProxyBid) return Number(proxy?.price) === price
    const leading = record?.[0]
    const counted = Math.min(price, fixedPriceOf(reply.data) || price)
    return Boolean(leading?.self && Number(leading.price) === counted)
  }

  private async onShortBalance() {
    if (this.options.balanceCallback) return this.options.balanceCallback()
    if ((await runtime.dialogs.confirm('账户余额不足，是否前往充值', undefined, ['取消', '确定'])) === 1)
      topUp()
  }
}
