/** Articles, lots, show pigeons and sellers as lists send them, and how lists filter and sort. */
import type { MallGoods, MallLot, MallSeller } from '../../src/mall/cards/vexa_mall_common'
import { woxGetStateData } from '../../src/widgets/places/region_tables'
import type { Lot } from '../auction/house'
import { listedLot } from '../auction/records'
import type { Form } from '../feature'
import { matches, pageOf } from '../kit'
import type { Sample } from '../sample'
import { couponsOf, unlistedCoupons } from '../wallet/coupons'
import { personOf, type Seller } from '../world'
import {
  activityState,
  couponCovers,
  GOODS_TYPES,
  partnerIcon,
  showPigeons,
  statusOfArticle,
  type Article,
  type ShowPigeon,
} from './catalogue'

const sellerFields = (seller: Seller) => ({
  seller_name: seller.name,
  support: { image: partnerIcon(seller) },
})

/** Before its activity an article already shows the price to come. */
export function activityFields(sample: Sample, article: Article) {
  // Read once, so that the state and the seconds left refer to the same moment.
  const now = sample.clock.now()
  const state = activityState(article, now)
  // Without an activity the ordinary price is the sale price, and the initial price is 0 rather
  // than a second price.
  if (!state) return { sale_price: article.price, sale_init_price: 0, bActivity: false, activity_interval: 0 }
  // A state is given only for an article with an activity, which the `!` relies on. The interval
  // counts to the end while it runs and to the start before: with start 1600 and end 5200 it is
  // 600 at 1000, and 3200 at 2000.
  const { price, start, end } = article.activity!
  return {
    sale_price: price,
    sale_init_price: article.price,
    bActivity: state === 'running',
    activity_interval: (state === 'running' ? end : start) - now,
    activity_start: start,
  }
}

export function listedArticle(sample: Sample, article: Article): MallGoods {
  // Takes the first coupon that fits, not the best one: it must be free, still available, within
  // reach of the article's price and valid for the article. If none fits, the record carries an
  // empty object.
  const coupon = couponsOf(sample).find(
    (offer) =>
      !offer.purchase_amount &&
      offer.surplus > 0 &&
      offer.use_limit <= article.price &&
      couponCovers(offer, article),
  )
  return {
    unique_key: article.key,
    name: article.name,
    image: article.pictures[0],
    sale_type: 1,
    ...activityFields(sample, article),
    sale_unit: article.groupOf ? 2 : 1,
    unit_count: article.groupOf,
    browse_number: article.views,
    coupon: coupon ? { use_limit: coupon.use_limit, amount: coupon.amount } : {},
    postage_type: article.postage,
    g_point: Number(article.earnsPoints),
    status: statusOfArticle(article),
    product_attr: article.ringRange ? [article.ringRange] : [],
    corner_icon: article.corners,
    target_info: article.hasRedPacket ? [{ price: article.price }] : [],
    ...sellerFields(article.seller),
  }
}

export const listedMallLot = (sample: Sample, lot: Lot): MallLot => ({
  ...listedLot(sample, lot),
  ...sellerFields(lot.seller),
})

export const listedShowPigeon = ({ key, name, bird, views, seller }: ShowPigeon): MallGoods => ({
  unique_key: key,
  name,
  icon: bird.picture,
  browse: views,
  ...sellerFields(seller),
})

export const listedSeller = ({ key, name, logo, owner, province }: Seller): MallSeller => ({
  unique_key: key,
  entity_name: name,
  image: logo,
  tel: personOf(owner).phone,
  area: province,
})

/** `state` is the id of a province; none or 0 for all. */
export const isInRegion = ({ province }: Seller, state?: string) =>
  !Number(state) || Boolean(woxGetStateData()[state!]?.startsWith(province.slice(0, 2)))

export type Ware = Article | Lot
/**
 * Tells the two apart by the mere presence of `bids`. A lot needs the field even before its first
 * bid, and an article must never get one.
 */
export const isLot = (ware: Ware): ware is Lot => 'bids' in ware
/**
 * Lots have no type of their own: one with a bird counts as a pigeon, any other as rings.
 */
export const typeOfWare = (ware: Ware) =>
  isLot(ware) ? (ware.bird ? GOODS_TYPES.pigeon : GOODS_TYPES.rings) : ware.type

export const listedWare = (sample: Sample, ware: Ware): MallGoods =>
  isLot(ware) ? listedMallLot(sample, ware) : listedArticle(sample, ware)

/**
 * The shops page their points goods and auction sessions by this too.
 */
export const PAGE_SIZE = 20

/** A page by the form's `product`, `coupon`, `state`, `keyword`, `order_field` and `order_direction`. */
export function pageOfWares(sample: Sample, wares: Ware[], form: Form, page?: string) {
  // Unlisted coupons are searched as well, so that their holders can look for wares to use them
  // on.
  const coupon = [...couponsOf(sample), ...unlistedCoupons].find(
    ({ unique_key }) => unique_key === form.coupon,
  )
  const records = wares
    .filter((ware) => {
      const { seller, name } = ware
      const type = typeOfWare(ware)
      // An empty or zero `product` lets every type pass, and an empty `coupon` every ware. A
      // coupon that is named but not found lets none pass, so the page is empty. The 2 and 1 tell
      // `couponCovers` whether the ware is a lot or an article.
      return (
        (!Number(form.product) || type === Number(form.product)) &&
        (!form.coupon || (coupon && couponCovers(coupon, { type, seller }, isLot(ware) ? 2 : 1))) &&
        isInRegion(seller, form.state) &&
        matches(form.keyword, name, seller.name)
      )
    })
    .map((ware) => listedWare(sample, ware))
  // Works on the listed records, not the wares, so an article in an activity sorts by its activity
  // price. By `number`, articles count as 0 because they have no auctions; by any other field, a
  // lot goes by its current price.
  const figure = (record: MallGoods & Partial<Pick<MallLot, 'auction_number' | 'curr_price'>>) =>
    Number(
      form.order_field === 'number' ? (record.auction_number ?? 0) : (record.curr_price ?? record.sale_price),
    )
  const sign = form.order_direction === 'asc' ? 1 : -1
  // Must come before the page is cut, or each page would be sorted by itself. The records are a
  // new array, so the order of the wares passed in stays as it was. Without a field that order is
  // kept, and any direction but `asc` means descending.
  if (form.order_field) records.sort((one, other) => sign * (figure(one) - figure(other)))
  return pageOf(records, page, PAGE_SIZE)
}

/**
 * A shop passes its own pigeons as `among`; otherwise all are searched. The page is cut first, so
 * only its pigeons are converted.
 */
export const pageOfShowPigeons = (form: Form, page?: string, among = showPigeons) =>
  pageOf(
    among.filter(({ seller }) => isInRegion(seller, form.state)),
    page,
    PAGE_SIZE,
  ).map(listedShowPigeon)
