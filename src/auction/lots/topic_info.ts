/** 1 unpublished, 2 not started, 3 bidding, 4 ended. A lot's codes mean other things. */
export type TopicStatus = 1 | 2 | 3 | 4

/** An auction session, which the server calls a subject. Times are Unix seconds. */
export interface TopicInfo {
  unique_key: string
  name: string
  /** 1 over the network, 2 on site. */
  auction_type: number
  status: TopicStatus
  start_time?: number
  end_time?: number
  /** Seconds until the close. */
  interval_times?: number
  /** The banners of its card and of its pages. */
  icon?: string
  image?: string
  /** Its rules, its introduction and its activities, as markup. */
  desc?: string
  desc_title?: string
  awards_desc?: string
  follow?: boolean
  share_url?: string
  share_image?: string
  /** The phones of the seller and of the customer service. */
  tel?: string
  service?: string
  address?: string
  /** 1 foot rings, 2 pigeons. */
  type?: number
  /** Of lots. */
  number?: number
  seller?: { entity_name?: string; image?: string; b_live?: boolean } | null
  v_style?: number | string
  /** Its lots have begun to close one by one. */
  increment_start?: boolean | number
  seller_live_key?: string
  /** The auction on site has begun. */
  scene_start?: boolean | number
  /** 2: a child session that is a category of its parent's lots. */
  cate?: number
}
