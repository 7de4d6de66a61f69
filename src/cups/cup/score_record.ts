import type { MaybeFigure } from '@/core/format'

/** One award pigeon; the station's figures repeat on each of its records. */
export interface CupStationResult {
  year: number | string
  station: string
  base?: MaybeFigure
  homing_base?: MaybeFigure
  /** Entries. */
  number?: MaybeFigure
  homing_number?: MaybeFigure
  finish_number?: MaybeFigure
  rank?: MaybeFigure
  foot_ring?: string
  integral?: MaybeFigure
}

export interface YearTotal {
  year: number | string
  integral: MaybeFigure
}

export interface CupScoreRecordAnswer {
  info: {
    name: string
    rank: MaybeFigure
    integral: MaybeFigure
    /** China Cup: the total of each year. World Cup: that of the current year. */
    year?: YearTotal[] | { integral?: MaybeFigure } | null
  }
  list?: CupStationResult[] | null
}

export interface StationGroup {
  /** The station's first record. */
  info: CupStationResult
  sum: number
  pigeons: CupStationResult[]
}

/** So many of a year's best stations make its points. */
export const COUNTED_STATIONS = 3

export const pointsOf = (figure: MaybeFigure) => Number(figure) || 0

/** The years from the latest, each with its stations from the best. */
export function formatChinaCupDetailInfo(list: CupStationResult[]) {
  const years = new Map<string, Map<string, StationGroup>>()
  for (const record of list) {
    const stations = years.get(`${record.year}`) ?? new Map<string, StationGroup>()
    const group = stations.get(record.station) ?? {
      info: record,
      sum: pointsOf(record.base) + pointsOf(record.homing_base),
      pigeons: [],
    }
    // Sums that are equal in decimals must not be ordered by their binary errors.
    group.sum = Number((group.sum + pointsOf(record.integral)).toPrecision(15))
    group.pigeons.push(record)
    years.set(`${record.year}`, stations.set(record.station, group))
  }
  return [...years]
    .map(([year, stations]) => ({
      year,
      stations: [...stations.values()].sort((one, other) => other.sum - one.sum),
    }))
    .sort((one, other) => Number(other.year) - Number(one.year))
}
