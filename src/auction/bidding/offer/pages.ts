/*
 * Types the traffic between bid windows: what the confirmation page is opened with, what it
 * answers, and how a changed price is passed around. The interfaces are merged into
 * `@/core/windows`, so nothing here exists at run time.
 */
import type { EventName } from '@/runtime'

export interface OfferConfirmRequest {
  /** Markup; without it the last question stays. */
  ConfirmTipText?: string
  ConfiremGoodsKey?: string
  CallbackViewId?: string
  CallbackEvent?: EventName
}

export interface OfferConfirmAnswer {
  index: 1
  /** False: don't ask again. */
  OfferConfirm: boolean
  ConfiremGoodsKey: string
}

export interface PriceChange {
  unique_key: string
  CurPrice: number
  AddPrice: number
}

declare module '@/core/windows' {
  interface PageExtras {
    auction_offer_price_confirm: OfferConfirmRequest
  }
  interface PageEvents {
    ShowAuctionOfferConfirmView: OfferConfirmRequest | undefined
    AuctionOfferPriceConfirm: OfferConfirmAnswer
    OffsetSucceed: PriceChange
    /**
     * `useBidPage` writes `self_top` into the newest bid as `self`.
     */
    RefreshCurPrice: PriceChange & { current_user?: string; self_top?: boolean }
    RechargeSucceed: void
  }
}
