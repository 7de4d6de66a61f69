/*
 * Declares, for the type checker alone, what the hall's pages are opened with and what their
 * events carry. Both interfaces merge into those of the windows module, so page names and payloads
 * are checked wherever that module's types are used.
 */
import type { HallDetail, HallNotice } from './hall_detail'

/**
 * Equals `{}`: it requires no key, but doesn't forbid any either.
 */
type NoExtras = Record<never, never>
/** Of a session or a child session. */
type Key = { unique_key: string }
type Effect = { PlayData?: { EffectType: string } }

export interface LockedQuestion {
  ShowClose?: boolean
  ConfirmTipText?: string | null
  ConfirmTipTextStyle?: string | null
  ConfiremGoodsKey?: string
  CallbackViewId?: string
  CallbackEvent?: string
}

/**
 * This merges with the real module only because the file has imports or exports of its own;
 * without them it would declare the module anew.
 */
declare module '@/core/windows' {
  interface PageExtras {
    'mall/sc_auction_hall_new_main': Key & { HallDetail?: HallDetail }
    'mall/sc_auction_hall_new_sub': { HallDetail?: HallDetail }
    'mall/sc_auction_hall_new_effect': Effect
    'mall/sc_auction_hall_more_menu': NoExtras
    /** The session that is reported. */
    'mall/sc_auction_hall_jubao': Key & { name: string }
    'auction_topic/auction_hall_onebyone_main': Key
    'auction_topic/auction_hall_onebyone_sub': NoExtras
    auction_hall_main: Key
    auction_hall_sub: NoExtras
    auction_hall_notice: HallNotice
    auction_hall_offer_confirm: LockedQuestion
  }
  interface PageEvents {
    /**
     * Events typed void carry no data.
     */
    HallClose: void
    ReloadHallView: void
    ClickMenuItem: { type: 'fenxiang' | 'jubao' }
    ReportSuccess: void
    ShowHallEffectView: Effect
    RefreshHallNotice: HallNotice
    UpdateShareInfo: { ShareTitle?: string; ShareUrl?: string; ShareImage?: string | null }
  }
}
