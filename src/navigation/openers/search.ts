import type { FromData } from '@/core/from_data'
import { openPage } from './common'

/** Where a search looks. */
export interface SearchScope {
  /** Absent or "all" searches everywhere, "league" the pigeon-king hall; the last three are a series' lofts. */
  CateType?:
    | 'all'
    | 'seller'
    | 'gp'
    | 'club'
    | 'association'
    | 'championships'
    | 'league'
    | 'intercontinentalcup'
    | 'league-gp'
    | 'springleague-gp'
  /** The seller, loft, club or association that is searched. */
  unique_key?: string | number
  /** Of the hall. */
  Year?: string | number
  /** The ground behind the hall's hits. */
  BackColor?: string
  FromData?: FromData | null
}

/** A search of several kinds of content at once. */
export interface GlobalSearch extends SearchScope {
  /** The label of each kind, in the order in which they show. */
  SearchType?: Record<string, string>
}

/** The fields that both searches of one kind of content take. */
export interface ClassifySearch extends SearchScope {
  /** Only the ranked series come without it. */
  SearchType?: string
  Keyword?: string
  /** A region's code, searched in place of a keyword. */
  State?: string
  /** True when absent. */
  OpenKeyboard?: boolean
  second_key?: string
  /** A window that "取消" closes as well. */
  FromViewId?: string
}

export function OpenClassifySearchView(extras?: ClassifySearch | null) {
  if (!extras) return
  openPage(extras.second_key === 'v2' ? 'classify_search_main_v2' : 'vexa_search_classify_main', extras)
}

export function OpenGlobalSearchView(extras?: GlobalSearch) {
  openPage('vexa_search_global_main', extras)
}
