import type { AuctionGoods } from '@/auction/lots/auction_goods'

export interface HotRegion {
  id: number | string
  name: string
}

/** The answer of both lists of the auction helper. */
export interface HotLotsData {
  product?: AuctionGoods[] | null
  state?: HotRegion[] | null
  share_url?: string
  share_title?: string
  share_image?: string
}
