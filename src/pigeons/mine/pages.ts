/** Empty texts stand for all. */
export interface PigeonFilter {
  YearFiltrate: string
  StateFiltrate: string
  MatchFiltrate: string
}

declare module '@/core/windows' {
  interface PageExtras {
    my_pigeon_main: Record<never, never>
    my_pigeon_sub: Record<never, never>
    pigeon_filtrate_menu: Record<never, never>
    pigeon_search_list: Record<never, never>
    pigeon_search_sub: Record<never, never>
  }
  // `UpdateFiltrateType` carries all three filters together, so a sender must repeat the unchanged
  // ones; an omitted one is a type error, not "keep as it was".
  interface PageEvents {
    UpdatePigeonList: void
    UpdateFiltrateType: PigeonFilter
    OpenPigeonPopoverMenu: void
    PigeonSearchKeyword: { Keyword: string }
  }
}
