declare module '@/core/windows' {
  interface PageEvents {
    /** From the results at their search frame; the keyword goes into its field. */
    CloseSoftKeyboard: { SearchKey?: string } | undefined
    /** From a frame at its results. `State` is a region's code, in place of a keyword. */
    VexaClassifySearch: { Keyword?: string; State?: string }
    MallGoodsListSearch: { Keyword: string; searchtype?: string }
  }
}
