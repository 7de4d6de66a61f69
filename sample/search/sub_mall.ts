/** The news and the DNA reports of the certified pigeons' mall. */
import type { NewsItem } from '../../src/news/vexa_common_news_item'
import type { ReportHit } from '../../src/search/hits/vexa_search_result'
import { cycle, times } from '../kit'
import { articles } from '../news/web_news'
import { picture, pigeons } from '../world'

/**
 * Articles of every site lie in one list; the `site` prefix picks out this mall's, and their `key`
 * goes on as `unique_key`.
 */
export const subMallNews = (): NewsItem[] =>
  articles
    .filter(({ site }) => site === 'gold/news-detail-')
    .map(({ key, title, time, picture: seed }) => ({
      type: 156,
      unique_key: key,
      title,
      add_time: time,
      image: [picture('news', seed)],
    }))

export const certifiedReports = (): ReportHit[] =>
  pigeons.map(({ name, ring }, index) => {
    // The three names and the `index % 3` below go together: pigeon 0 gets 亲子鉴定 and the ring of
    // pigeon 1 to compare with, while pigeons 1 and 2 get the other names and an empty
    // `compare_flag`.
    const type_name = cycle(['亲子鉴定', 'DNA身份证', '飞行能力检测'], index)
    return {
      type_name,
      name: `“${name}”${type_name}报告`,
      flag: ring,
      compare_flag: index % 3 ? '' : cycle(pigeons, index + 1).ring,
      image_list: times(2, (page) => ({
        image: picture('paper', index + page, `${type_name}报告`, ring),
        width: 750,
        height: 900,
      })),
    }
  })
