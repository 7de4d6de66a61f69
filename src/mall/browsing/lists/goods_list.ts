import type { FormFields } from '@/core/exchange'
import type { Card, MallGoods } from '@/mall/cards/vexa_mall_common'
import type { DecorationItem } from '@/navigation/jump'
import { runtime } from '@/runtime'
import { usePagedList, type PagedListOptions } from '@/widgets/lists/paged_list'
import { shallowReactive, shallowRef } from 'vue'

/** What a sort bar tells its list: a region, an order or a layout. They add up. */
export interface GoodsListChange {
  /** A province, "0" for all. */
  State?: string
  /** Empty for the server's own order. */
  OrderField?: 'price' | 'number' | ''
  OrderDirection?: 'asc' | 'desc'
  bDoubleShow?: boolean
}

export interface GoodsPage {
  product?: MallGoods[] | null
  /** Show pigeons. */
  exhibition?: MallGoods[] | null
  advert?: DecorationItem[] | null
}

export interface FamousListPageData<Item = MallGoods> {
  top?: DecorationItem[] | null
  list?: Item[] | null
}

interface GoodsListOptions<Answer> extends Pick<PagedListOptions<Card, Answer>, 'path' | 'auto' | 'initial'> {
  /** Sent before the region and the order. */
  body?(): FormFields
  /** By `cardsBySaleType` or `cardsAs`. */
  cards(answer: Answer): Card[]
  /** The first that come stay above the list. */
  adverts?(answer: Answer): DecorationItem[] | null | undefined
  onAnswer?(answer: Answer): void
}

export type GoodsList = ReturnType<typeof useGoodsList>

/** Goods, lots and show pigeons page by page, drawn by `<GoodsList>`. It follows `RefreshGoodsList` of a host page. */
export function useGoodsList<Answer>({
  body,
  cards,
  adverts,
  onAnswer,
  ...asking
}: GoodsListOptions<Answer>) {
  const view = shallowReactive<GoodsListChange>({})
  const shownAdverts = shallowRef<DecorationItem[]>([])

  const list = usePagedList<Card, Answer>({
    ...asking,
    method: 'POST',
    body: () => ({
      ...body?.(),
      state: view.State,
      order_field: view.OrderField || undefined,
      order_direction: view.OrderDirection || undefined,
    }),
    items: cards,
    // A bid changes a lot's place among the prices.
    key: ({ record }) => record.unique_key,
    onAnswer(answer) {
      if (!shownAdverts.value.length) shownAdverts.value = adverts?.(answer) ?? []
      onAnswer?.(answer)
    },
  })

  function change({ State, OrderField, OrderDirection, bDoubleShow }: GoodsListChange) {
    if (State != null) view.State = State
    if (OrderField != null) Object.assign(view, { OrderField, OrderDirection })
    if (bDoubleShow != null) view.bDoubleShow = bDoubleShow
    void list.loadHome()
  }
  runtime.on('RefreshGoodsList', change)

  return { list, view, adverts: shownAdverts, change }
}
