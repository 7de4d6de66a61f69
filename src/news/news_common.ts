import type { Figure } from '@/core/format'
import { plusStorageGetNewest, plusStorageRemoveItem, plusStorageSetItem } from '@/core/storage'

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
  praise?: Figure
}

const columnTitles = ['公告', '资讯', '鸽友专栏', '岁月如鸽', '视频']

/** The title of the first column that an article belongs to. */
export const columnTitle = (column = 0) => columnTitles.find((_title, bit) => column & (1 << bit)) ?? '新闻'

const KEPT = 20

/** Stores a record under `<store>_<key>`, and drops all but the latest of that store. */
export function keepRecent(store: string, key: string, record: object) {
  const text = JSON.stringify(record)
  if (text.length > 100_000) return plusStorageRemoveItem(`${store}_${key}`)
  const known: string[] = JSON.parse(plusStorageGetNewest(`${store}_recent`) ?? '[]')
  const recent = [key, ...known.filter((other) => other !== key)]
  for (const old of recent.splice(KEPT)) plusStorageRemoveItem(`${store}_${old}`)
  plusStorageSetItem(`${store}_${key}`, text)
  plusStorageSetItem(`${store}_recent`, JSON.stringify(recent))
}

/** The articles read last stay on the phone, without those that show what the user follows and likes. */
export function keepArticle(key: string, article: NewsDetail) {
  if (!article.name) keepRecent('NewsDetail', key, article)
}

/** Screens of high resolution don't draw the hairlines of tables from office programs. */
export const onChangeTable = (html: string) => html.replaceAll('0.5pt', '1pt')
