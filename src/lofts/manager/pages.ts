/**
 * Merges the manager's pages into the types of '@/core/windows'; `openArticleForm` takes the type
 * of its extras from here.
 */
type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    'loft_manager/vexa_loft_manager_index': NoExtras
    vexa_clubmanage_news_main: NoExtras
    vexa_gpinformation_main: NoExtras
    vexa_gpinformation_sub: NoExtras
    vexa_clubinformation_main: NoExtras
    vexa_clubinformation_sub: NoExtras
    /** Without a type, for a loft. */
    vexa_loftissue_main: { Type?: 'club' }
    vexa_loftissue_sub: NoExtras
  }
}
