import type { TopicInfo } from '@/auction/lots/topic_info'
import type { Figure } from '@/core/format'
import type { MallGoods, MallLot } from '@/mall/cards/vexa_mall_common'
import type { DecorationItem } from '@/navigation/jump'
import type { Coupon } from '@/wallet/coupons/coupons_common_data'

export interface SessionItem extends Pick<
  TopicInfo,
  'unique_key' | 'type' | 'image' | 'start_time' | 'end_time' | 'interval_times' | 'auction_type' | 'status'
> {
  title: string
  product_number?: number
  entity_name?: string
}

export interface PigeonItem extends Pick<MallGoods, 'unique_key' | 'image' | 'support'> {
  title?: string
  entity_name?: string
}

/** A stack of blocks with which the server decorates a page. */
export interface MallActivityModule {
  /** How many of `product` and `auction` a row holds: 2, 3 or 4. Without it neither is drawn. */
  info?: { number?: Figure } | null
  top?: DecorationItem[] | null
  coupon?: Coupon[] | null
  product_slide?: MallGoods[] | null
  product?: MallGoods[] | null
  auction?: MallLot[] | null
  subject?: SessionItem[] | null
  exhibition?: PigeonItem[] | null
  /** Two a row. */
  middle?: DecorationItem[] | null
  footer?: DecorationItem[] | null
}

/** An activity: the mall's home, or a festival. */
export interface MallProjectDetail {
  info?: {
    name?: string
    share_url?: string
    share_image?: string
    background_color?: string
    background?: string
  } | null
  /** A festival's tabs. */
  menu?: { id: Figure; name: string }[] | null
  item?: MallActivityModule[] | null
}

export const topicOf = ({ title, image, product_number, entity_name, ...times }: SessionItem): TopicInfo => ({
  ...times,
  name: title,
  icon: image,
  number: product_number ?? 0,
  seller: { entity_name },
})

/** Goes with a jump to goods: their page tells this one when the cart may have changed. */
export const FROM_SHOPPING = { From: 'shopping', RefreshEvent: 'RefreshShopCarInfo' } as const

/** The older pages hand no second key to their jumps. */
export const withoutSecondKeys = (items?: DecorationItem[] | null) =>
  items?.map((item) => ({ ...item, second_key: undefined }))
