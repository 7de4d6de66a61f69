/*
 * Generates the whole content of the exhibitions: exhibitors, their exhibits and photos,
 * interviews, events, the news feed and the visitor's guide. Apart from the start of the feed
 * nothing is stored; everything is rebuilt on request from an exhibition and an index, so the same
 * key leads to the same content each time. The kinds of story share one shape, made by story, and
 * differ in type and in the letter within their key. Only the news feed grows, with the sample's
 * clock.
 */
import type {
  ExpositionActivity,
  ExpositionGuide,
  ExpositionItem,
  ExpositionSeller,
  ExpositionView,
} from '../../../src/news/exhibition/exposition'
import { kept } from '../../feature'
import { cycle, DAY, HOUR, MINUTE, times } from '../../kit'
import type { Sample } from '../../sample'
import { daysFromNow, goods, people, picture, pigeons } from '../../world'

/**
 * Keys are recognised by their beginning, so no exhibition's key may begin with another's: lf10
 * would be taken for lf1. An exhibition can have at most five areas, as halls and booths are
 * lettered from A to E.
 */
export const exhibitions = [
  { key: 'lf1', name: '国际信鸽博览会', areas: ['名鸽展区', '鸽粮展区', '鸽具展区', '保健展区', '公棚展区'] },
  { key: 'lf2', name: '华东名鸽展', areas: ['名鸽展区', '鸽具展区'] },
  { key: 'lf3', name: '冬季鸽具展销会', areas: ['鸽具展区'] },
]
export type Exhibition = (typeof exhibitions)[number]

/** An item with the text of its web page. */
export type Story = ExpositionItem & { seed: number; text: string[] }

const regions = ['燕赵', '齐鲁', '江南', '岭南', '关东', '巴蜀', '中原']
const brands = ['飞翔', '金羽', '远航', '凌云']
/**
 * Looked up by the first two characters of an area's name, so a new area needs an entry here, or
 * its exhibitors' names end in "undefined".
 */
const trades: Record<string, string> = {
  名鸽: '鸽业',
  鸽粮: '粮业',
  鸽具: '鸽具',
  保健: '生物',
  公棚: '公棚',
}

/** Its key is `<exhibition>a<area>s<number>`. */
export const exhibitorsOf = ({ key, areas }: Exhibition, area: number): ExpositionSeller[] =>
  times(26, (index) => ({
    unique_key: `${key}a${area}s${index}`,
    name: cycle(regions, index) + cycle(brands, index) + trades[areas[area]!.slice(0, 2)],
    booth: `${'ABCDE'[area]}${101 + index}`,
    image: picture(cycle(['loft', 'news', 'race'], index), area * 26 + index),
  }))

/**
 * The seed shifts the choice of goods and pictures, so that neighbouring exhibitors show different
 * ones.
 */
export function viewsOf({ name }: ExpositionSeller, seed: number): ExpositionView[] {
  const exhibits = times(9, (index) => {
    const product = cycle(goods, seed + index)
    const info = `<p>${name}的${product.category}新品，在本届展会首次亮相。</p><p>展会价${product.price}元，到展位可试用。</p>`
    return { name: product.name, image: product.picture, info }
  })
  const photos = times(16, (index) => ({
    name: `展位掠影 ${index + 1}`,
    intro: `${name}的展位，开展第${1 + (index % 3)}天。`,
    image: picture(cycle(['news', 'loft', 'race'], index), seed + index),
  }))
  // The order and both keys matter to exposition.ts: it takes the two views apart by position and
  // finds their page sizes by key.
  return [
    { unique_key: 'exhibits', name: '参展展品', list: exhibits },
    { unique_key: 'photos', name: '展位风采', list: photos },
  ]
}

/**
 * Only interviews, type 1, can be marked as video, when their seed divides by 4. As their seeds
 * start at 100, those are the first, the fifth and so on.
 */
const story = (
  type: number,
  unique_key: string,
  seed: number,
  time: number,
  title: string,
  ...text: string[]
): Story => ({
  type,
  unique_key,
  title,
  image: picture('news', seed),
  video: Number(type === 1 && seed % 4 === 0),
  create_time: time,
  seed,
  text,
})

/**
 * Depends on nothing but its arguments, so a story keeps its key and title although the feed is
 * built anew for every request.
 */
function newsItem(exhibition: Exhibition, number: number, time: number): Story {
  const seller = cycle(exhibitorsOf(exhibition, number % exhibition.areas.length), number)
  // Numbers 2, 7, 12 and so on recommend an exhibitor. Such an item carries the exhibitor's key in
  // place of a story's and has no text.
  if (number % 5 === 2)
    return story(4, seller.unique_key, number, time, `展商推荐：${seller.name}邀您到${seller.booth}展位`)
  const what = cycle(['发布年度新品', '展位前排起长队', '现场签下大单', '带来冠军鸽亮相'], number)
  return story(
    2,
    `${exhibition.key}n${number}`,
    number,
    time,
    `${seller.name}${what}`,
    `在${exhibition.name}${seller.booth}展位，${seller.name}${what}，吸引了各地鸽友驻足。`,
    '展馆每天9:00至17:00开放，会员凭会员卡免费入场。',
  )
}

export const NEWS_EVERY = 3 * MINUTE
const FIRST_NEWS = 50

/** The newest first: those of the start, and one more every few minutes. */
export function newsOf(sample: Sample, exhibition: Exhibition): Story[] {
  // Fixed at the first request for any exhibition's news in this sample, and the same for all of
  // them.
  const start = firstVisitOf(sample)
  // One story for each full three minutes since the start, up to 200, so the feed stops growing
  // after ten hours at 250 stories.
  const since = Math.min(200, Math.floor((sample.clock.now() - start) / NEWS_EVERY))
  return times(FIRST_NEWS + since, (number) => {
    // Story 50 is the first late one. Late stories are dated 3 minutes apart from the start on,
    // earlier ones 2 hours apart before it: number 49 is 2 hours old at the start, number 0 is 100
    // hours old. A story joins the feed only once its time has come, so none is dated in the
    // future.
    const late = number + 1 - FIRST_NEWS
    return newsItem(exhibition, number, late > 0 ? start + late * NEWS_EVERY : start + (late - 1) * 2 * HOUR)
  }).reverse()
}
const firstVisitOf = kept((sample) => sample.clock.now())

/**
 * One for each of the people, six hours apart with the newest first. Index 2 is dated 0.5 + 0.2 =
 * 0.7 days back.
 */
export const interviewsOf = ({ key, name }: Exhibition): Story[] =>
  people.map((person, index) =>
    story(
      1,
      `${key}t${index}`,
      100 + index,
      daysFromNow(-0.2 - index / 4),
      `专访${person.name}：${cycle(['好鸽子是等出来的', '先养好棚，再养好鸽', '我只相信笼子', '血统之外还有什么'], index)}`,
      `${person.loftName}的主人${person.name}专程从${person.city}赶来参加${name}，带来了${cycle(pigeons, index).bloodline}的几羽代表作。`,
      '“展会最大的收获不是买卖，而是能把各地的好鸽子都上手摸一遍。”',
    ),
  )

/**
 * The image after the spread replaces the one that story chose, with a banner bearing the title
 * and the hour. Hours run 10, 12, 14, 16, and text and banner must use the same formula.
 */
export const onSiteOf = ({ key, name }: Exhibition): Story[] =>
  ['名鸽品评会', '冠军鸽慈善拍卖', '扫码抽奖赢鸽粮', '少年养鸽课堂'].map((title, index) => ({
    ...story(
      3,
      `${key}e${index}`,
      130 + index,
      daysFromNow(-1),
      title,
      `${name}期间，“${title}”每天${10 + index * 2}:00在中央舞台举行。`,
      '名额有限，请提前半小时到服务台领取入场券。',
    ),
    image: picture('banner', 90 + index, title, `每天${10 + index * 2}:00 中央舞台`),
  }))

/**
 * Turns an event into its page, with each line of text as a paragraph. The shared address has the
 * form that the web route in exposition.ts answers.
 */
export const activityOf = ({ unique_key, title, image, text, create_time }: Story): ExpositionActivity => ({
  unique_key,
  title,
  image,
  content: `<p><img src="/static${image}"></p>${text.map((line) => `<p>${line}</p>`).join('')}`,
  open_time: create_time,
  end_time: create_time + 3 * DAY,
  share: `https://m.vexa.example/exposition/activity-detail-${unique_key}.html`,
})

const figure = (kind: string, seed: number) => `<p><img src="/static${picture(kind, seed)}"></p>`

/**
 * The table of halls letters the areas as the booths do, and its range 101 to 126 matches the 26
 * exhibitors of an area.
 */
export const guideOf = ({ areas }: Exhibition): ExpositionGuide => ({
  admission: `<p>展馆每天9:00至17:00开放，16:00停止入场。</p><h3>会员</h3><p>出示电子会员卡，免费入场。</p><h3>其他观众</h3><p>凭身份证在南门服务台领取参观证。</p>${figure('news', 8)}`,
  route: `<h3>自驾</h3><p>京台高速会展中心出口下，向东两公里，北门设有停车场。</p><h3>高铁</h3><p>出站后乘免费接驳车，约二十分钟。问询电话<a href="tel:010-85550166">010-85550166</a>。</p>${figure('race', 3)}`,
  hotel: `<p>凭参观证入住以下酒店，可享协议价。</p><table><tr><th>酒店</th><th>距离</th><th>协议价</th></tr><tr><td>会展大酒店</td><td>200米</td><td>368元</td></tr><tr><td>云羽宾馆</td><td>1公里</td><td>218元</td></tr></table><p>展馆二层设有餐饮区。</p>`,
  hall: `${figure('loft', 5)}<table><tr><th>展馆</th><th>展区</th><th>展位</th></tr>${areas.map((area, index) => `<tr><td>${'ABCDE'[index]}馆</td><td>${area}</td><td>101至126</td></tr>`).join('')}</table>`,
})
