/*
 * Shapes of the order under confirmation, with the pure functions that read it. `isConfirmOrder`
 * is the check that requests for such an order pass as `expect`, while `sellersOf` turns the flat
 * goods list into one block per seller with its sums. Nothing is stored here: each function
 * computes anew from the order it is given, so a replaced order needs no further update.
 */
import { PostageType, TransportType, type TransportEntry } from '@/mall/goods/postage'
import type { Figure } from '@/core/format'
import { addMoney, multiplyMoney, type Amount } from '@/core/money'
import type { TransportChoices } from '../editing/shipping'
import { countOf, groupsOf, postageText, yuan } from '../records/bills'
import type { OrderCoupons, ShippingAddress } from '../records/mall_order'

export interface ChosenGifts {
  /** For each item that is bought. */
  num?: Figure
  select_num?: Figure
  /** A choice has been saved. */
  success?: boolean
  list?: { icon?: string }[] | null
}

export interface ConfirmGoods {
  unique_key: string
  seller_key: string
  seller: string
  name: string
  icon?: string
  sale_type?: Figure
  sale_price: Amount
  buy_count: Figure
  /** Of `OrderGoodsStatus`. */
  status: Figure
  postage_type?: Figure
  postage?: Amount
  transport?: TransportEntry[] | null
  /** Empty for goods without gifts. */
  gift?: ChosenGifts | [] | null
  /**
   * Not read by the functions below; `needsAddress` goes by the postage type and the chosen mode.
   */
  freight_unable?: boolean
}

/** The order that the server holds for the user until it is placed. */
export interface ConfirmOrder {
  total: Amount
  address?: (ShippingAddress & { id?: Figure }) | null
  product: ConfirmGoods[]
  coupon?: OrderCoupons
}

/**
 * An order without goods can't be confirmed, so an answer with an empty `product` doesn't count as
 * one.
 */
export const isConfirmOrder = (data: ConfirmOrder) => data.product.length > 0

/**
 * No gifts may come as null, as a missing member or as an empty array; none of these has keys, so
 * all give undefined and callers need a single test.
 */
export const giftsOf = ({ gift }: ConfirmGoods) =>
  Object.keys(gift ?? {}).length ? (gift as ChosenGifts) : undefined

/**
 * The seller's total leaves coupons out. With 2 at 10 and 1 at 5, and postage of 3 and 0, the
 * goods make 25, the postage 3 and the total 28.
 */
export const sellersOf = ({ product }: ConfirmOrder) =>
  groupsOf(product, ({ seller_key }) => seller_key).map((goods) => {
    const amount = addMoney(...goods.map(({ sale_price, buy_count }) => multiplyMoney(sale_price, buy_count)))
    // Postage is per row, so unlike the price it isn't multiplied by `buy_count`.
    const postage = addMoney(...goods.map(({ postage }) => postage))
    return {
      key: goods[0]!.seller_key,
      name: goods[0]!.seller,
      goods,
      count: countOf(goods),
      total: addMoney(amount, postage),
      rows: [
        { label: '商品金额', text: yuan(amount) },
        { label: '运费', text: postageText(goods, postage) },
      ],
    }
  })

/** Only goods that the buyer has chosen to pick up need none. */
export const needsAddress = ({ product }: ConfirmOrder, chosen: TransportChoices) =>
  product.some(
    ({ unique_key, postage_type, transport }) =>
      (Number(postage_type) !== PostageType.pickUp && Number(postage_type) !== PostageType.bySeller) ||
      !transport?.length ||
      Number(chosen[unique_key]?.type) !== TransportType.pickUp,
  )
