/** Counts of pigeons: in regular races, in single stages, in races of several stages as a whole. */
export type HonorCounts = [regular: number | string, single: number | string, combined: number | string]

/** A place that one of the user's pigeons has reached. */
export interface Honor {
  rank: number | string
  /** The race's name. */
  name: string
  /** A code of `matchTypeName`. */
  stage: number | string
  foot_ring: string
  speed?: number | string | null
  unique_key: string
}
