/*
 * Finds the first of the user's articles with the same title, then loads its detail and compares
 * the texts.
 */
import { plainTitle } from '@/core/format'
import { get, listOf } from '@/core/server'
import type { Article } from '@/widgets/texts/wox_common_release_news'
import type { NewsDetail } from './news_common'
import type { NewsItem } from './vexa_common_news_item'

/**
 * White space goes as well, since the breaks in the markup need not match the line feeds of the
 * text.
 */
const bare = (markup?: string) => plainTitle(markup).replace(/\s/g, '')

/** Whether that list of the user's articles has this one; gives nothing when that can't be told. */
export async function hasArticle(listPath: string, { title, text }: Article) {
  const list = await get(listPath)
  if (!list.ok) return undefined
  const answer = list.data as { news?: unknown } | null
  // The answer may be the list itself or hold it under `news`.
  const own = listOf<NewsItem>(answer?.news ?? answer)?.find((item) => plainTitle(item.title) === title)
  if (!own) return false
  const path = `news-detail-${encodeURIComponent(own.unique_key!)}.html`
  const detail = await get<NewsDetail>(path, { expect: 'record' })
  return detail.ok ? bare(detail.data.content) === text.replace(/\s/g, '') : undefined
}
