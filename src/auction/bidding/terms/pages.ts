import type { ProxyExtras } from '../place/pages'

declare module '@/core/windows' {
  interface PageExtras {
    auction_letter_commitment: Record<never, never>
    /** The key is that of the lot's own ladder. */
    auction_ladder_price_info: { AddPriceType: number | string; unique_key?: string }
    'mall/sc_proxy_offer_agreement': ProxyExtras & { ReadOnly?: boolean }
  }
}
