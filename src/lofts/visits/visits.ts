import { usePagedList, type PagedListOptions } from '@/widgets/lists/paged_list'

export interface VisitPhoto {
  path: string
  /** In pixels. */
  width?: number
  height?: number
}

export interface VisitRace {
  unique_key: string
  name: string
  /** Owners see their own pigeons only. */
  only_self_visit?: boolean
}

export interface VisitItem {
  id: number | string
  foot_ring?: string
  /** The owner's. */
  name?: string
  /** Taken as the pigeon entered the loft, and as it left. */
  input?: VisitPhoto | null
  output?: VisitPhoto | null
}

export interface VisitListAnswer {
  race?: VisitRace[] | null
  visit?: VisitItem[] | null
  /** The account's phone number is among the race's entrants. */
  in_visit_tel?: boolean
}

export interface VisitDetail extends Omit<VisitItem, 'id'> {
  /** The plumage. */
  dove_info?: string
  input_time?: string
  /** A clip shows many pigeons: this one from `start_time` on, in seconds. */
  video?: { path?: string; cover?: string; start_time?: number | string } | null
  /** The owner's other pigeons in the race. */
  dove?: { id: number | string; foot_ring?: string; image?: { path: string } | null }[] | null
}

export interface VisitQuery {
  race?: string
  onlyMine?: boolean
  keyword?: string
}

/** Asks with the query as it is by then, and only once `loadHome` is called. */
export const useVisits = (
  loft: number | string,
  query: VisitQuery,
  options: Pick<PagedListOptions<VisitItem, VisitListAnswer>, 'onAnswer' | 'queued'>,
) =>
  usePagedList<VisitItem, VisitListAnswer>({
    method: 'POST',
    path: ({ page }) => `visit-${loft}-${page}.html`,
    body: () => ({
      self: query.onlyMine ? 1 : 0,
      unique_key: query.race,
      keyword: query.keyword || undefined,
    }),
    items: 'visit',
    ofUser: true,
    auto: false,
    ...options,
  })
