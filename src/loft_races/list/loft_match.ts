export const BrandRaceBits = { worldCup: 2, intercontinentalCup: 16 } as const

export interface LoftMatchItem {
  unique_key: string
  name: string
  year: number | string
  /** Yuan for each bird. */
  register_fee: number | string
  /** A set of `BrandRaceBits`. */
  brand_race_id?: number | string
}

export interface LoftMatchListAnswer {
  list: LoftMatchItem[]
  /** The provinces that have races. */
  address?: (number | string)[]
}

export interface MatchListQuery {
  Filed: string
  Sort: string
  Keyword: string
  /** A province, 0 for all. */
  Area: number | string
}

export const allMatches: MatchListQuery = { Filed: '', Sort: '', Keyword: '', Area: 0 }

/** The one brand that a row shows: the World Cup comes first. */
export const onGetMatchIcon = ({ brand_race_id }: LoftMatchItem) =>
  Object.values(BrandRaceBits).find((bit) => Number(brand_race_id) & bit)
