import { addMoney, type Amount } from '@/core/money'
import { countOf } from '../records/bills'

export interface OlderGoods {
  seller: string
  name: string
  icon?: string
  /** Of the whole row. */
  price: Amount
  sale_price: Amount
  postage?: Amount
  buy_count: number
  start_value?: string
  end_value?: string
}

/** Sellers stand in the order of their first goods; those whose names are numbers come before them. */
export function createOrderProduct(items: OlderGoods[]) {
  const bySeller: Record<string, OlderGoods[]> = Object.create(null)
  for (const item of items) (bySeller[item.seller] ??= []).push(item)
  return Object.entries(bySeller).map(([seller, goods]) => ({
    seller,
    goods,
    amount: addMoney(...goods.map(({ price }) => price)),
    postage: addMoney(...goods.map(({ postage }) => postage)),
    count: countOf(goods),
  }))
}
