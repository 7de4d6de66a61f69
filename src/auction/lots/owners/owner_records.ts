/** One owner within one session. */
export interface DoveOwnerRecord {
  /** Asks for the race entries. */
  unique_key: string
  user_name: string
  /** Birds handed in. */
  give_num?: number
  area?: string
  race?: OwnerRaceStage[] | null
  dove?: OwnerAuctionPigeon[] | null
}

/** Birds entered, still in the loft and in the prizes. */
interface StageCounts {
  name: string
  enter: number
  deposit: number
  award: number
}

export interface OwnerRaceStage extends StageCounts {
  /** The best place; nothing or 0 for none. */
  max?: number | string | null
}

export interface OwnerAuctionPigeon {
  unique_key: string
  name: string
  price: number | string
  icon?: string
}

export interface OwnerRaceEntry extends StageCounts {
  /** In the prizes and in the loft, in percent. */
  a_rate?: number | string | null
  rate: number | string
  rank?: (number | string)[] | null
  /** Places in all, which may be more than `rank` has. */
  num?: number
}

export interface OwnerRaceEntries {
  name?: string
  list?: OwnerRaceEntry[] | null
}

const PLACES_SHOWN = 20

export const allPlacesText = ({ rank, num }: Pick<OwnerRaceEntry, 'rank' | 'num'>) =>
  (rank ?? []).join('、') + (Number(num) > PLACES_SHOWN ? '...' : '')

export const onGetGameRankText = ({ rank, num }: Pick<OwnerRaceEntry, 'rank' | 'num'>) =>
  rank?.length ? allPlacesText({ rank: rank.slice(0, PLACES_SHOWN), num }) : '-'
