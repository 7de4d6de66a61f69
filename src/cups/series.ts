/** A series' key is the first word of its paths on the server. */
export type CupKey = keyof typeof cups
export type RankedKey = 'league' | 'springleague'
export type SeriesKey = RankedKey | 'intercontinentalcup'

const RANKED_TITLE = '公棚鸽王排位赛'

/** The series that rank fanciers by their best stations. */
export const cups = {
  chinacup: {
    title: '中国杯赛鸽联赛',
    logo: 'cups/china_cup_logo.svg',
    homePage: 'china_cup_index_home',
    detailPage: 'china_cup_score_detail',
    boardPath: (page: number) => `chinacup-integral-${page}.html`,
    recordPath: (id: number | string) => `chinacup-integral-record-${id}.html`,
    explanation: 'chinacup/news-detail-5c3c4b0511efc.html',
    world: undefined,
    statusTexts: { 3: '已结束', 4: '直播中' },
    /** The label for the points of all seasons. */
    allSeasons: '总积分',
  },
  worldcup: {
    title: '世界杯赛鸽联赛',
    logo: 'cups/world_cup_banner.svg',
    homePage: 'vexa_world_cup_index_home',
    detailPage: 'vexa_world_cup_score_detail',
    boardPath: (page: number) => `worldcup-integral-${page}.html`,
    recordPath: (id: number | string) => `worldcup-integral-record-${id}.html`,
    explanation: 'worldcup/news-detail-5e6260a8b3cc1.html',
    world: { WorldKey: 'world' },
    statusTexts: { 1: '报名中', 2: '竞赛中', 3: '已结束', 4: '直播中' },
    allSeasons: undefined,
  },
} as const

interface RankedSeries {
  title: string
  shareWord: string
  boardPath(page: number): string
  detailPath: string
}

/** The series that rank pigeons by their last three stages. */
export const rankedSeries: Record<SeriesKey, RankedSeries> = {
  league: {
    title: RANKED_TITLE,
    shareWord: '积分榜',
    boardPath: (page) => `league-integral-${page}.html`,
    detailPath: 'league-integral-detail.html',
  },
  springleague: {
    title: `${RANKED_TITLE}（春赛）`,
    shareWord: '积分榜',
    boardPath: (page) => `springleague-integral-${page}.html`,
    detailPath: 'springleague-integral-detail.html',
  },
  intercontinentalcup: {
    title: '洲际杯公棚排位赛',
    shareWord: '积分排名',
    boardPath: (page) => `intercontinentalcup-integral-${page}.html`,
    detailPath: 'intercontinentalcup-integral-detail.html',
  },
}

/** The hall of the best pigeons of the autumn and the spring series. */
export const hallNames = {
  hall: '鸽王殿堂',
  pigeonTab: '铭鸽馆',
  pigeons: '铭鸽',
  shortTitle: '公棚鸽王赛',
  fullTitle: RANKED_TITLE,
}
