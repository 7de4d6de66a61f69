import { plusStorageGetItem } from '@/core/storage'
import { keepRecent } from '../news_common'
import type { ExpositionNews } from './exposition'

/** Keeps a record for later. One that comes without its text gets the text that it had last. */
export function throughCache(news: ExpositionNews): ExpositionNews {
  const kept: { newsData?: ExpositionNews } = JSON.parse(plusStorageGetItem(`LF_NewsID_${news.id}`) ?? '{}')
  const newsData = { ...kept.newsData, ...news, content: news.content ?? kept.newsData?.content }
  keepRecent('LF_NewsID', `${news.id}`, { bNeedChange: false, newsData })
  return newsData
}
