/*
 * Declares which extras the pages of the ranked series and of the Intercontinental Cup are opened
 * with, and what the events between them carry. It consists of types alone and does nothing at run
 * time. The payloads reuse the types of the scoreboard and loft answers, so a change there reaches
 * senders and listeners through the compiler.
 */
import type { PortalExtras } from '@/news/portals/tabbar_home_recommend'
import type { RankedKey, SeriesKey } from '../series'
import type { IntercontinentalLoftLists } from './lofts/series_lofts'
import type { SeriesScoreboardPage } from './scoreboard/series_scoreboard'

type NoExtras = Record<never, never>
type Entry = { Footring: string; Year?: number | string }
/** "rule", "score" or "loft". */
type Feed = { Type: string }

/**
 * The imports above make this a module, so the block adds to the interfaces of '@/core/windows'
 * instead of declaring that module anew. A name that is also declared elsewhere must have the same
 * type there.
 */
declare module '@/core/windows' {
  interface PageExtras {
    loft_ranked_match_index_main: { Cate: RankedKey; LoftType?: 'spring' }
    loft_ranked_match_index_sub: PortalExtras
    loft_ranked_match_index_header: NoExtras
    loft_ranked_match_news_main: Feed & { Cate: RankedKey; LoftType?: 'spring' }
    /** Here `LoftType` is the series' key. */
    loft_ranked_match_loft_list_main: { LoftType: RankedKey }
    loft_ranked_match_loft_list_sub: NoExtras
    loft_ranked_match_scoreboard_main: { Cate?: RankedKey }
    loft_ranked_match_scoreboard_sub: NoExtras
    /**
     * Takes the Intercontinental Cup's key too, unlike the scoreboard's main page, which accepts
     * the two ranked series only.
     */
    loft_ranked_match_scoreboard_detail: Entry & { Cate: SeriesKey }
    loft_ranked_match_simulation_main: { Type?: 'simulation' }
    loft_ranked_match_simulation_sub: NoExtras

    'intercontinental/intercontinental_cup_main': { Cate: string }
    'intercontinental/intercontinental_cup_sub': PortalExtras
    'intercontinental/intercontinental_match_news_main': Feed & { Key?: string }
    'intercontinental/intercontinental_loft_main': NoExtras
    'intercontinental/intercontinental_loft_sub': NoExtras
    'intercontinental/intercontinental_scoreboard_main': NoExtras
    'intercontinental/intercontinental_scoreboard_sub': NoExtras
    'intercontinental/intercontinental_scoreboard_detail': Entry & { Type?: number | string }
  }
  interface PageEvents {
    ShowYearPoppicker: void
    /** The list's picker has opened. */
    PoppickerShow: void
    PoppickerHide: void
    /**
     * Text only, though a page's `Year` may also be a number: a sender that holds a number
     * converts it first.
     */
    RefreshYear: { year: string }
    ShowAllScoreboard: void
    SearchMatchScoreboard: { Keyword: string }
    UpdateLoftMatchInfo: SeriesScoreboardPage
    /**
     * Carries the captions and the first tab, without the lists of lofts.
     */
    UpdateControItemInfo: Pick<IntercontinentalLoftLists, 'spring' | 'autumn' | 'default'>
    ClickLoftSearch: { keyword: string }
    RefreshSumIntegral: { SumIntegral: number }
  }
}
