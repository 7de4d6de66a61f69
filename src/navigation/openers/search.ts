import type { PageExtras } from '@/core/windows'
import { openPage } from './common'

/** The fields that both searches of one kind of content take. */
export interface ClassifySearch {
  /** Absent or "all" searches everywhere. */
  CateType?: 'all' | 'seller' | 'gp' | 'club' | 'association' | 'championships'
  /** The seller, loft, club or association that is searched. */
  unique_key?: string
  SearchType: string
  Keyword?: string
  State?: string
  /** True when absent. */
  OpenKeyboard?: boolean
  second_key?: string
}

export function OpenClassifySearchView(extras?: ClassifySearch | null) {
  if (!extras) return
  openPage(extras.second_key === 'v2' ? 'classify_search_main_v2' : 'vexa_search_classify_main', extras)
}

export function OpenGlobalSearchView(extras?: PageExtras['vexa_search_global_main']) {
  openPage('vexa_search_global_main', extras)
}
