import type { MaybeFigure } from '@/core/format'
import type { DecorationItem } from '@/navigation/jump'
import type { RaceListItem } from '../match_common'

/** A kind of list: `url` is its word in the request's path. */
export interface ListKind {
  url: string
  title: string
}

export interface RaceListAnswer {
  race?: RaceListItem[] | null
  /** Further kinds of list that the server offers. */
  listmodule?: ListKind[] | null
  share_url?: string
  image?: string
}

export interface RaceHomeAnswer {
  menu?: DecorationItem[] | null
  /** Title pictures above the platforms. */
  top?: DecorationItem[] | null
  live?: DecorationItem[] | null
  middle?: (DecorationItem & { height?: MaybeFigure })[] | null
  /** Title pictures above the hot races. */
  footer?: DecorationItem[] | null
  race?: RaceListItem[] | null
  /** The tabs of news; those with `show` "1" are shown. */
  hotmodule?: (ListKind & { show?: MaybeFigure })[] | null
}

export interface StandingsRow {
  rank: number | string
  name: string
  integral?: MaybeFigure
  last_year?: MaybeFigure
  prev_year?: MaybeFigure
}

/** Within a province the order is the default one. */
export type RaceSort = 'default' | 'price' | 'signup_price' | 'region'

export function orderFields(sort: RaceSort, feeDirection?: string) {
  if (sort === 'price') return { order_field: 'price', order_direction: 'desc' }
  if (sort === 'signup_price') return { order_field: 'signup_price', order_direction: feeDirection }
}
