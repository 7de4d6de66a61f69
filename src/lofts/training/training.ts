import * as Jump from '@/navigation/jumps'
import type { NewsItem } from '@/news/vexa_common_news_item'
import { usePagedList, type PagedListOptions } from '@/widgets/lists/paged_list'

export interface TrainingFlight {
  unique_key: string
  name: string
  /** In km. */
  distance: number | string
  /** Of the release, in Unix seconds. */
  time: number
  address: string
}

export interface TrainingResultRow {
  rank: number
  /** The owner's. */
  name?: string
  foot_ring: string
  /** In metres a minute. */
  speed?: number | string
  time?: string
  dove_info?: string
  /** The pigeon is registered, and to the user. */
  owner?: boolean
  self?: boolean
}

export interface TrainingResultAnswer {
  info?: { name?: string } | null
  record?: TrainingResultRow[] | null
}

export const useTrainingFlights = (
  number: number | string,
  options: Pick<PagedListOptions<TrainingFlight, TrainingFlight[]>, 'queued'> = {},
) =>
  usePagedList<TrainingFlight, TrainingFlight[]>({
    path: ({ page }) => `training-${number}-${page}.html`,
    ...options,
  })

/** A flight is drawn and opened as it is among the news. */
export const asNews = (flight: TrainingFlight): NewsItem => ({ ...flight, type: Jump.training })
