import type { JumpTarget } from '@/navigation/jump'

export interface SeriesLoftItem extends JumpTarget {
  title: string
  image?: string
  /** The refereeing unit. */
  company?: string
  area?: string
}

export interface SeriesLoftList {
  shack_list?: SeriesLoftItem[] | null
}

export interface IntercontinentalLoftLists {
  /** The captions of the tabs. */
  spring?: string
  autumn?: string
  /** The tab to show first: 1 spring, 2 autumn. */
  default?: number | string
  spring_list?: SeriesLoftItem[] | null
  autumn_list?: SeriesLoftItem[] | null
}
