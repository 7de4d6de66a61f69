import type { Figure } from '@/core/format'
import type { PickerOption } from '@/widgets/forms/pickers/picker'

/** A year in the ranked series; in the Intercontinental Cup what is sent back, and what is shown. */
export type Season = Figure | { year: Figure; show: Figure }

export interface SeriesScoreboardRow {
  t_rank: Figure
  /** The owner. */
  name: string
  /** The loft. */
  race: string
  foot_ring: string
  total_integral: Figure
}

interface Shared {
  share_url?: string
  share_image?: string
}

export interface SeriesScoreboardPage extends Shared {
  year?: Figure | null
  year_list?: Season[] | null
  /** Of the Intercontinental Cup's season. */
  type?: Figure
  list?: SeriesScoreboardRow[] | null
  /** The last update, the lofts with results, all lofts, and a tip. */
  info?: { time?: string; top?: Figure; company?: Figure; info?: string } | null
}

export interface SeriesScoreStage {
  game: string
  /** In km. */
  distance: Figure
  /** Entries. */
  number: Figure
  rank: Figure
  integral: Figure
}

export interface SeriesScoreDetail extends Shared {
  info: SeriesScoreboardRow & {
    image?: string
    /** Where the picture leads; null for its photo. */
    jump_type?: Figure | null
    jump_key?: string
    jump_url?: string
  }
  list?: SeriesScoreStage[] | null
}

export const seasonOptions = ({ year_list }: SeriesScoreboardPage): PickerOption[] =>
  Object.values(year_list ?? []).map((season) =>
    typeof season === 'object'
      ? { text: `${season.show}年`, value: season.year }
      : { text: `${season}年`, value: season },
  )
