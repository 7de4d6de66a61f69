import { parentExtras } from '@/core/windows'
import { runtime } from '@/runtime'
import { usePagedList, type PagedList } from '@/widgets/lists/paged_list'
import { ref } from 'vue'
import type { SearchEvent } from './pages'

export interface RingRecord {
  user_name: string
  /** Markup, with the hit marked. */
  foot_ring: string
  list?: { name: string; company: string; rank: number; url: string }[] | null
}

export interface OwnerRecord {
  name?: string | null
  key: string
}

export interface TradeRecord {
  img: string
  original: string
  name: string
  user_name: string
  price: number | string
  offer_num: number
  seller: string
}

export interface OwnerRace {
  name: string
  date: string
  rank?: number[] | null
  /** How many places there are in all. */
  rank_num: number
  company: string
  url: string
}

export interface OwnerResults {
  user_name: string
  share_title?: string
  share_url?: string
  share_desc?: string
  share_image?: string | null
  list?: { year: number; list?: { name: string; list?: OwnerRace[] | null }[] | null }[] | null
}

export interface Found<Item> {
  list?: Item[] | null
  total?: number
  count?: number
}

/** Asks nothing without a keyword. */
export function useQueryList<Item>(
  path: string,
  keyword: () => string | undefined,
): PagedList<Item, Found<Item>> {
  // A day has only so many queries of rings: none may go for a page that can't be there.
  const isCounted = path === 'footring-search.html'
  const isAll = (found: Item[], total?: number): boolean =>
    isCounted && list.items.value.length + found.length >= Number(total)
  const list: PagedList<Item, Found<Item>> = usePagedList({
    method: 'POST',
    path: () => keyword() && path,
    body: ({ page }) => ({ keyword: keyword(), page }),
    items: 'list',
    once: isCounted,
    isLast: (found, { total }) => !found.length || isAll(found, total),
  })
  return list
}

/** The list of a query screen: it starts with the screen's keyword, and follows its searches. */
export function useQuery<Item>(event: SearchEvent, path: string) {
  const keyword = ref(parentExtras('tools/owner_score_query_main').Keyword ?? '')
  if (keyword.value === 'undefined') keyword.value = ''
  const list = useQueryList<Item>(path, () => keyword.value)
  runtime.on(event, ({ Keyword = '' }) => {
    keyword.value = Keyword
    void list.loadHome()
  })
  return { keyword, list }
}

const MOST_PLACES = 10

/** `more` tells of the places beyond the first ten. */
export function rankText(
  { rank, rank_num }: Pick<OwnerRace, 'rank' | 'rank_num'>,
  more: (all: number) => string,
) {
  const places = rank ?? []
  const all = Math.max(Number(rank_num) || 0, places.length)
  const shown = places.slice(0, MOST_PLACES).map((place) => `${place}名`)
  return shown.join('、') + (shown.length === MOST_PLACES && all > MOST_PLACES ? more(all) : '')
}
