/*
 * Describes the answers of the hall and turns their figures into what is shown: the season's tag,
 * a place's name, a person's title and the name of a frame. A rank or season may come as a number
 * or as numeric text, so the helpers convert it before they compare or look it up. Medal names are
 * shared by the single place and the title, which keeps the two alike.
 */
import type { Figure } from '@/core/format'
import type { NewsItem } from '@/news/vexa_common_news_item'

export interface KingHallPigeon {
  foot_ring: string
  image?: string
  rank: Figure
  /** The loft. */
  company?: string
  people_name?: string
  people_address?: string
  people_image?: string
}

export interface KingHallPerson {
  key: string
  name?: string
  image?: string
  /** In the order in which they show. */
  rank?: Figure[] | null
}

export interface KingHallYear {
  /** As "2026_1". */
  year: string
  show: string
}

/** What every answer of the hall has. */
export interface HallAnswer {
  year: Figure
  share_url?: string
  share_image?: string
}

export interface KingHallList extends HallAnswer {
  /** 1 autumn, 2 spring. */
  type: Figure
  year_list?: KingHallYear[] | null
  /** The banner. */
  image?: string
  /**
   * Nothing in the answer tells pigeons from persons, so the caller has to know which of the two
   * it asked for.
   */
  list?: KingHallPigeon[] | KingHallPerson[] | null
}

export interface KingPigeonDetail extends HallAnswer {
  rank: Figure
  image?: string[] | null
  /** A full address. */
  video_url?: string
  people_key: string
  people_name?: string
  people_image?: string
  people_address?: string
  company_name?: string
  foot_ring?: string
  base?: string
  integral?: { race: string; distance: Figure; rank: Figure }[] | null
  course?: { time: Figure; event: string; result: string }[] | null
  station_title?: string
  /** Markup. */
  station_desc?: string
}

export interface KingAwardPigeon {
  foot_ring: string
  image?: string
  company?: string
  rank: Figure
  total: Figure
  list?: { game: string; rank: Figure }[] | null
}

export interface KingPersonDetail extends HallAnswer, Omit<KingHallPerson, 'key'> {
  /** Markup: the profile, and the main results. */
  desc?: string
  result?: string
  rank_list?: KingAwardPigeon[] | null
  fitment?: { news?: NewsItem[] | null } | null
}

/**
 * Whatever isn't 1 counts as spring, a missing type included, since that converts to NaN.
 */
export const isAutumn = (type?: Figure) => Number(type) === 1
export const seasonTag = (type?: Figure) => (isAutumn(type) ? '(秋赛)' : '(春赛)')

const medals: Record<number, string | undefined> = { 1: '冠军', 2: '亚军', 3: '季军' }

/**
 * 2 gives 亚军, while 4 has no medal and gives 第4名.
 */
export const placeTitleOf = (rank: Figure) => medals[Number(rank)] ?? `第${rank}名`

/** A person's placings in the hall; those beyond the medals begin a second line. */
export function hallTitleOf(ranks: KingHallPerson['rank']) {
  let title = '公棚鸽王赛'
  let numbered = false
  // The medals have to come first, because a medal after a number would land in the second line.
  // For 1, 3, 5, 12 the title gains _冠军 and _季军, then 5 opens the line with 第, 12 follows a comma,
  // and a single 名 closes it.
  for (const rank of Object.values(ranks ?? [])) {
    const medal = medals[Number(rank)]
    title += medal ? `_${medal}` : `${numbered ? '，' : '\n第'}${rank}`
    // Set only after the rank is appended, so that the first number still gets the line break and
    // 第.
    numbered ||= !medal
  }
  return numbered ? `${title}名` : title
}

export function hallFrameOf(rank: Figure) {
  // Ranks 1 to 3 hit the indexes 0 to 2; 4 misses the list and falls to the comparison, where 10
  // is still "top-ten" and 11 is "ranked".
  return ['first', 'second', 'third'][Number(rank) - 1] ?? (Number(rank) > 10 ? 'ranked' : 'top-ten')
}
