import type { Figure } from '@/core/format'

/** A lot as the feed's lists have it. */
export interface QuickBrowseItem {
  key: string
  name: string
  /** The cover. */
  icon?: string
  likes?: Figure | null
}

/** The answer of `shuping-detail.html`. */
export interface QuickBrowseDetail {
  /** The seller's portrait. */
  icon?: string
  is_like?: boolean
  follow?: boolean
  share?: { share_title?: string; share_url?: string; share_image?: string } | null
  dove_owner?: string
  subject_key?: string
  seller?: { name?: string } | null
  dove_dna?: string
  name?: string
  video?: { duration?: Figure; url: string }[] | null
  image?: string[] | null
  subject_show?: {
    /** 1 over the network, 2 on site. */
    auction_type?: Figure
    seller_live_key?: string
    subject?: string
    icon?: string
    name?: string
    /** The server spells it so. */
    pirce?: Figure
  } | null
  curr_price?: Figure
  curr_auction?: { account?: string; self?: boolean } | null
  status?: Figure
  /** 2 outbid, 3 won. */
  my_auction?: { price?: Figure; is_proxy?: boolean; status?: Figure } | null
}

export interface QuickBrowseSearchHit {
  unique_key: string
  name: string
  image?: string
  image_original?: string
  likes?: Figure
  curr_price: Figure
  dove_owner?: string
  seller_name?: string
  subject_key?: string
  dove_dna?: string
}

export const itemOfHit = (hit: QuickBrowseSearchHit): QuickBrowseItem => ({
  key: hit.unique_key,
  name: hit.name,
  icon: hit.image_original,
  likes: hit.likes,
})

/** 12345 is 1.2万. */
export function onFormatLikes(value?: Figure | null) {
  const likes = Number(value) || 0
  return likes < 10000 ? `${likes}` : `${Math.floor(likes / 1000) / 10}万`
}

export const SELLER_LIVE = 3
export const AUCTION_HALL = 2

/** The live in which the lot is being sold, if any. */
export function liveOf({ subject_show: show, curr_price }: QuickBrowseDetail) {
  if (!show) return
  const shown = { icon: show.icon, name: show.name, price: show.pirce || curr_price }
  if (Number(show.auction_type) === 2) return { ...shown, type: AUCTION_HALL, key: show.subject ?? '' }
  if (Number(show.auction_type) === 1 && show.seller_live_key)
    return { ...shown, type: SELLER_LIVE, key: show.seller_live_key }
}
export type Live = NonNullable<ReturnType<typeof liveOf>>
