import type { NewsItem } from '../../../src/news/vexa_common_news_item'
import type { Feature } from '../../feature'
import { found, pageOf } from '../../kit'
import { picture } from '../../world'
import { exhibitions } from '../exhibition/exhibitions'
import { newsOf } from '../news'

const topics: [title: string, gathers: (item: NewsItem) => boolean][] = [
  ['冠军之路：秋季赛事成绩全记录', ({ title = '' }) => /冠军|成绩|夺/.test(title)],
  ['走进公棚：从收鸽到决赛', ({ title = '' }) => title.includes('公棚')],
  ['鸽友说：写给同好的养鸽经', ({ column }) => column === 4],
  ['各地协会在行动', ({ title = '' }) => title.includes('协会')],
  ['镜头里的赛场', ({ column }) => column === 16],
  ['岁月如鸽：老鸽友的回忆', ({ column }) => column === 8],
]

const cells = (): NewsItem[] => [
  ...topics.map(([title], index) => ({
    type: 3,
    unique_key: `zt${index + 1}`,
    title,
    image: picture('carousel', 50 + index, ...(title.split('：') as [string, string?])),
  })),
  ...exhibitions.map(({ key, name }, index) => ({
    type: 4,
    unique_key: key,
    title: name,
    image: picture('carousel', 60 + index, name, '线上逛展'),
  })),
]

export default {
  routes: {
    'GET subject-{page}.html': ({ keys }) => pageOf(cells(), keys.page, 5),
    'GET subject-news-zt{topic:number}-{page}.html': ({ sample, keys }) => {
      const [, gathers] = found(topics[Number(keys.topic) - 1])
      return { news: pageOf(newsOf(sample).filter(gathers), keys.page, 20) }
    },
  },
} satisfies Feature
