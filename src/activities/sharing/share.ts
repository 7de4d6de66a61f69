/** Under rule 1 the first `people` of the ranking win, under any other the first to reach `need`. */
export interface Admission {
  /**
   * Compared after conversion to a number, so "1" counts as ranking too.
   */
  rule: number
  people: number
  /**
   * Also a minimum under the ranking rule: with `people` 10 and `need` 50, a place among the first
   * ten wins only with at least 50.
   */
  need: number
}

export interface ShareActivity {
  unique_key: string
  title: string
  /** Yuan. */
  total: number | string
  start_time?: number
  end_time?: number
  end_interval_seconds?: number
  is_start?: boolean
  is_end?: boolean
  is_reward?: boolean
  is_join?: number
  admission?: Admission
  reward_desc?: string
  /** Of the user. */
  likes?: number
  rank?: number
  /** How many have reached the threshold. */
  complete?: number
}

/**
 * Extends the activity, so the functions that take a `ShareActivity` accept an article as well.
 */
export interface ShareArticle extends ShareActivity {
  content?: string
  source?: string
  /** A jump type. */
  source_url?: string | number
  time?: number
  browse?: number
}

export interface ShareLink {
  url: string
  title: string
  image?: string
  desc?: string
}

/**
 * `reward` may be null, so check it before reading the amount or the time.
 */
export interface ShareIncome {
  number: number
  unique_key: string
  title: string
  reward: { amount?: string; time: number } | null
}

/**
 * The scene `default` has no count of that name in `MyShareAnswer.nav`, which has `all` instead;
 * the other three names agree.
 */
export type ShareScene = 'default' | 'progress' | 'reward' | 'total'

/**
 * Rows of both kinds arrive under the same `list` and carry no tag; in these types only
 * `ShareIncome` has `reward`.
 */
export interface MyShareAnswer {
  nav?: Record<'all' | 'progress' | 'reward' | 'total', number | string>
  list?: (ShareActivity | ShareIncome)[]
}

export interface ShareRankEntry {
  rank: number
  nickname?: string
  likes: number
  reward_num?: number | string | null
}

export interface ShareRankAnswer {
  info?: ShareActivity
  own?: ShareRankEntry
  list?: ShareRankEntry[]
}

/**
 * Encoding keeps a key with a slash or a question mark within the one path segment.
 */
export const sharePath = (key: string) => `share-${encodeURIComponent(key)}.html`
export const shareDetailPath = (key: string) => `share-detail-${encodeURIComponent(key)}.html`

/**
 * A missing admission gives NaN and so counts as not by ranking.
 */
export const isByRanking = (admission?: Admission) => Number(admission?.rule) === 1

/**
 * Shared by the details and the ranking page, whose words differ only for the ranking rule.
 */
const firstToReach = ({ people, need }: Admission) =>
  `活动过程中，最先积赞人气达到【${need}】点的前【${people}】名即可获奖。`

/** Each place has its own words for the ranking rule and for the threshold rule. */
const WORDINGS = {
  card: [
    ({ people, need }) => `奖励前${people}名  (需要人气≥${need})`,
    ({ people, need }) => `奖励人气达到${need}点  (限前${people}名)`,
  ],
  article: [
    ({ people, need }) => `奖励前${people}名（需人气≥${need}点）`,
    ({ people, need }) => `奖励人气达到 ${need}点（限前 ${people}名 ）`,
  ],
  details: [
    ({ people, need }) => `活动截止时，按照人气排行榜，前${people}名（需人气≥${need}点）即可获奖。`,
    firstToReach,
  ],
  ranking: [
    ({ people, need }) => `活动截止时,按照人气排行榜，前【${people}】名(需人气≥${need} )即可获奖。`,
    firstToReach,
  ],
} satisfies Record<string, ((admission: Admission) => string)[]>

/**
 * The index relies on each pair in `WORDINGS` having the ranking text first. Rule 2 with 20 people
 * and a need of 100 gives "奖励人气达到100点  (限前20名)" on a card. Without an admission the text is empty.
 */
export const awardRuleText = ({ admission }: ShareActivity, place: keyof typeof WORDINGS) =>
  admission ? WORDINGS[place][isByRanking(admission) ? 0 : 1]!(admission) : ''
