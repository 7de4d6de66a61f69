import type { DecorationItem } from '@/navigation/jump'
import * as Jump from '@/navigation/jumps'
import type { NewsItem } from '../vexa_common_news_item'

/** A slide, a piece of news or an interview. */
export interface ExpositionItem {
  /** 0 nothing, 1 interview, 2 news, 3 activity, 4 exhibitor. */
  type: number
  unique_key: string
  title: string
  image: string
  video?: number
  create_time: number
}

export interface ExpositionActivity {
  unique_key: string
  title: string
  image: string
  content?: string
  open_time?: number
  end_time?: number
  share?: string
}

export type ExpositionGuide = Partial<Record<'admission' | 'route' | 'hotel' | 'hall', string | null>>

export interface ExpositionHome {
  theme?: string
  carousel?: ExpositionItem[] | null
  news?: ExpositionItem[] | null
  activity?: ExpositionActivity[] | null
  guide?: ExpositionGuide | null
}

export interface ExpositionNews {
  id: number | string
  unique_key: string
  title?: string
  add_time?: number
  source?: string
  content?: string
  share?: string
}

export interface ExpositionSeller {
  unique_key: string
  name: string
  booth: string
  image: string
}

/** An area of the exhibition, with its first exhibitors. */
export interface ExpositionSellerType {
  unique_key: string
  name: string
  seller?: ExpositionSeller[] | null
}

/** An exhibit with its `info`, or a photo with its `intro`. */
export interface ExpositionViewEntry {
  name: string
  image: string
  info?: string
  intro?: string
}

export interface ExpositionView {
  unique_key: string
  name: string
  list?: ExpositionViewEntry[] | null
}

export interface ExpositionSellerDetail {
  detail: { name: string; intro?: string; booth?: string }
  carousel?: ExpositionItem[] | null
  activity?: ExpositionActivity[] | null
  /** The exhibits, then the photos. */
  view?: ExpositionView[] | null
}

/** Older than this is everything. */
export const END_OF_TIME = 2100000000

/** The jump of an item's type. */
export const gotoType = (type: number) =>
  [Jump.none, Jump.exhibitionInterview, Jump.exhibitionNews, Jump.exhibitionActivity, Jump.exhibitor][type] ??
  Jump.none

export const slidesOf = (items?: ExpositionItem[] | null): DecorationItem[] =>
  (items ?? []).map((item) => ({ ...item, type: gotoType(item.type) }))

export const cellOf = (item: ExpositionItem, style: number): NewsItem => ({
  type: gotoType(item.type),
  unique_key: item.unique_key,
  title: item.title,
  image: [item.image],
  video: item.video,
  add_time: item.create_time,
  style,
})

export const viewPath = (exhibitor: string, view: ExpositionView, page: number) =>
  `exposition-view-${encodeURIComponent(exhibitor)}-${encodeURIComponent(view.unique_key)}-${page}.html`
