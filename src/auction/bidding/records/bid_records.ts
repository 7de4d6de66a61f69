import type { AuctionBidRecord } from '@/auction/lots/auction_goods'

export const bidsPath = (lotKey: string, page: number) => `auction-${encodeURIComponent(lotKey)}-${page}.html`

/** Without the standing, which changes when the bid is passed. */
export const bidKey = ({ price, account, create_time }: AuctionBidRecord) =>
  `${price} ${account} ${create_time}`
