import { plusStorageGetItem, plusStorageRemoveItem, plusStorageSetItem } from '@/core/storage'

/** What the reader is opened with. */
export interface OpenedNews {
  unique_key: string
  /** 5, 6 and 8 are articles of the exhibition. */
  StatisticsType?: number
  PlusTitle?: string
}

/** An article with its text. */
export interface NewsDetail {
  content?: string
  title?: string
  /** The writer of a fan column; empty for all other articles. */
  name?: string
  /** Full address; without it, the article can't be shared. */
  share?: string
  image?: string
  column?: number
  /** Unix seconds. */
  add_time?: number
  source?: string
  browse?: number
  account?: string
  real_icon?: string
  culture?: number
  intro?: string
  follow?: boolean
  /** 0 under review, 1 published, 2 rejected, 3 rejected for good. */
  apply_status?: number
  self_praise?: boolean
  praise?: number
}

const columnTitles = ['公告', '资讯', '鸽友专栏', '岁月如鸽', '视频']

/** The title of the first column that an article belongs to. */
export const columnTitle = (column = 0) => columnTitles.find((_title, bit) => column & (1 << bit)) ?? '新闻'

const RECENT = 'NewsDetail_recent'
const KEPT = 20
const recentKeys = (): string[] => JSON.parse(plusStorageGetItem(RECENT) ?? '[]')

/** The articles read last stay on the phone, without those that show what the user follows and likes. */
export function keepArticle(key: string, article: NewsDetail) {
  const text = JSON.stringify(article)
  if (article.name || text.length > 100_000) return
  const recent = [key, ...recentKeys().filter((other) => other !== key)]
  for (const old of recent.splice(KEPT)) plusStorageRemoveItem(`NewsDetail_${old}`)
  plusStorageSetItem(`NewsDetail_${key}`, text)
  plusStorageSetItem(RECENT, JSON.stringify(recent))
}

/** Screens of high resolution don't draw the hairlines of tables from office programs. */
export const onChangeTable = (html: string) => html.replaceAll('0.5pt', '1pt')
