/*
 * Adds the portals' pages to the window module's `PageExtras` by declaration merging; the home
 * feed's extras are all optional, while a series' sub page needs the full ones.
 */
import type { FeedExtras } from '../feed_page'
import type { PortalExtras } from './tabbar_home_recommend'

type NoExtras = Record<never, never>
export type ChampionshipFeed = 'notice' | 'rule' | 'score'

declare module '@/core/windows' {
  interface PageExtras {
    tabbar_home_recommend: Partial<FeedExtras>
    vexa_gpword_main: NoExtras
    vexa_gpword_sub: PortalExtras
    vexa_gpwordson_main: { Type: ChampionshipFeed; unique_key?: string }
    vexa_gpwordsponsor_main: { Type?: 'support'; unique_key?: string }
    vexa_gpwordsponsor_sub: NoExtras
  }
}
