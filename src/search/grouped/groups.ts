import type { SearchResultItem } from '../hits/vexa_search_result'
import { searchType } from '../kinds'

export interface HitGroup {
  name: string
  /** What its "更多" searches. */
  kind: string
  hits: SearchResultItem[]
}

/** In the order in which they show. A group without a name of its own has that of its kind. */
const typeGroups: [types: number[], kind: string, name?: string][] = [
  [[159], 'red'],
  [[1, 13], 'news'],
  [[2], 'race'],
  [[9], 'association'],
  [[14], 'news', '文化'],
  [[15], 'product'],
  [[16], 'auction'],
  [[18], 'news', '相册'],
  [[19], 'gp'],
  [[20], 'news', '直播'],
  [[21], 'news', '回放'],
  [[45], 'club'],
  [[53], 'subject'],
  [[54], 'seller'],
  [[80], 'exhibition'],
  [[89], 'pigeon'],
  [[90], 'people'],
]

const hasHits = ({ hits }: HitGroup) => hits.length > 0

export const groupsByType = (hits: SearchResultItem[]): HitGroup[] =>
  typeGroups
    .map(([types, kind, name = searchType[kind]!.trim()]) => ({
      name,
      kind,
      hits: hits.filter(({ type }) => types.includes(Number(type))),
    }))
    .filter(hasHits)

/** The columns of the world-championship portal. */
const columnData = [
  { bit: 1, kind: 'notice', name: '资讯' },
  { bit: 32, kind: 'rule', name: '竞赛规程' },
  { bit: 64, kind: 'score', name: '成绩' },
]

/** A hit is in every group whose bit it carries. */
export const groupsByColumn = (hits: SearchResultItem[]): HitGroup[] =>
  columnData
    .map(({ bit, kind, name }) => ({
      name,
      kind,
      hits: hits.filter((hit) => 'column' in hit && Number(hit.column) & bit),
    }))
    .filter(hasHits)
