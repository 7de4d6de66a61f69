/*
 * Adds the search pages and their events to the window module's interfaces, so that the extras and
 * payloads are checked by name. It holds types only and leaves nothing at run time.
 */
import type { ClassifySearch, GlobalSearch } from '@/navigation/openers/search'

type NoExtras = Record<never, never>

export interface GroupedSearch {
  Keyword: string
  /** True from the search key; absent while the user types. */
  ConfirmSearch?: boolean
}

declare module '@/core/windows' {
  interface PageExtras {
    vexa_search_global_main: GlobalSearch
    vexa_search_global_sub: NoExtras
    vexa_king_dove_search_main: GlobalSearch
    vexa_king_dove_search_sub: NoExtras
    vexa_search_classify_main: ClassifySearch
    vexa_search_classify_sub: ClassifySearch
    classify_search_main_v2: ClassifySearch
    classify_search_sub_v2: ClassifySearch
    vexa_gpword_search_main: NoExtras
    vexa_gpword_search_sub: NoExtras
    /** The column is notice, rule or score. */
    vexa_gpwordson_search_main: { SearchType: string; SearchKey?: string }
    /**
     * The names differ from those of the main page, SearchType and SearchKey, so its extras cannot
     * be handed on unchanged.
     */
    vexa_gpwordson_search_sub: { searchtype: string; Keyword?: string }
  }
  interface PageEvents {
    VexaGlobalSearch: GroupedSearch
    VexaKingGlobalSearch: GroupedSearch
  }
}
