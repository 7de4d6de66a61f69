import type { PortalExtras } from '@/news/portals/tabbar_home_recommend'
import type { CupKey } from '../series'
import type { LiveChoice } from './cup_race'

type NoExtras = Record<never, never>
type Entrant = { IntegralId: number | string; Name?: string }

declare module '@/core/windows' {
  interface PageExtras {
    china_cup_index_main: NoExtras
    vexa_world_cup_main: NoExtras
    china_cup_index_home: PortalExtras
    vexa_world_cup_index_home: PortalExtras
    china_cup_match_live_select: LiveChoice
    china_cup_scoreboard: { Cate: CupKey }
    china_cup_score_detail: Entrant
    vexa_world_cup_score_detail: Entrant
    /** The World Cup's schedule with the key, else the China Cup's. */
    china_cup_day: { WorldKey?: string }
  }
  interface PageEvents {
    ShowScoreboardTable: void
    /** At the tab that is left. */
    HideWebGroupView: void
    ShowLiveSelectView: LiveChoice
  }
}
