import { newsArticles, readersOf } from './articles'
import { Failure, type Feature } from '../feature'
import { daysFromNow, goods, personOf, races } from '../world'

/** An article of the association's web sites: the app shows its page, and asks here for its title and share data. */
export interface Article {
  /** Its page is `<site><key>.html`. */
  site: 'news-detail-' | 'award/news-detail-' | 'gold/news-detail-' | `exposition/${string}-detail-`
  key: string
  title: string
  /** 1 notice, 2 information, 4 fan column, 8 history, 16 video, 32 rules, 64 results. */
  column: number
  source: string
  /** Unix seconds. */
  time: number
  browse: number
  picture?: string
  /** Paragraphs of HTML. */
  text: string[]
}

const [finals, spring] = races as [(typeof races)[0], (typeof races)[0]]
const [feed] = goods as [(typeof goods)[0]]
const h = (title: string) => `<h2>${title}</h2>`

export const articles: Article[] = [
  {
    site: 'news-detail-',
    key: '6701',
    title: '关于做好秋季赛事集鸽与放飞安全工作的通知',
    column: 1,
    source: 'Vexa协会竞赛部',
    time: daysFromNow(-1.2),
    browse: 18246,
    picture: '/news/2.svg',
    text: [
      '各省、自治区、直辖市信鸽协会，各会员公棚、俱乐部：',
      '秋季赛事已全面展开。为保障参赛鸽安全和比赛公平，现就集鸽、运输和放飞工作通知如下。',
      h('一、集鸽验棒'),
      '集鸽场地须配备两套电子扫描设备，扫描结果与人工核对不一致的，以足环号码为准并现场登记。每笼不超过30羽，运输途中每四小时检查一次通风和饮水。',
      h('二、放飞条件'),
      `司放地和归巢沿线能见度低于5公里、逆风大于五级或有降水时不得放飞。司放长应提前查看<a href="%weather%">司放地气象服务</a>，并在放飞前一小时通报裁判长。`,
      '空距和沿线天气可在应用内查询，例如<a href="race-line-query.html?j=114.3864&w=36.0979">从河南安阳到我的鸽舍</a>。',
      h('三、信息公布'),
      `开笼时间、天气和风向须在放飞后十分钟内公布。<a href="match-detail-${finals.key}.html">${finals.name}</a>将作为本季首场示范赛事，欢迎各单位观摩。`,
      '如有疑问，请致电<a href="tel:010-85550123">010-85550123</a>。',
    ],
  },
  {
    site: 'news-detail-',
    key: '6702',
    title: '千里云霄见真章：八场决赛同日开笼',
    column: 2,
    source: '本站记者 周闻笛',
    time: daysFromNow(-0.4),
    browse: 9371,
    picture: '/news/6.svg',
    text: [
      '清晨，随着司放长一声令下，八地同时开笼，两万余羽赛鸽冲上云霄。这是今年秋季赛程最密集的一天。',
      `其中最受关注的是<a href="match-detail-${finals.key}.html">${finals.name}</a>，共有${finals.entries}羽赛鸽参赛，空距${finals.distance}公里。气象部门预计沿线以晴为主，西北风二到三级，当日归巢率有望超过六成。`,
      h('冠军鸽怎么养'),
      `上届冠军得主告诉记者，赛前十天的饲喂最见功夫：“前五天清淡，后五天加油脂，比赛期的<a href="goods-detail-${feed.key}.html">高能混合粮</a>不能给得太早。”`,
      '本站将对各场比赛的报到情况进行实时直播，获奖鸽的鸽眼、羽条照片将在赛后三天内公布。',
    ],
  },
  {
    site: 'news-detail-',
    key: '6703',
    title: '特比环赛竞赛规程（2026年修订）',
    column: 32,
    source: 'Vexa协会竞赛部',
    time: daysFromNow(-12),
    browse: 27450,
    picture: '/news/5.svg',
    text: [
      '本规程适用于各级协会举办的特比环赛，自公布之日起施行。',
      h('第一条 参赛资格'),
      '当年幼鸽，佩戴本协会发行的统一足环，并在规定日期前完成登记。一羽赛鸽在同一赛季只能代表一个会员参赛。',
      h('第二条 名次计算'),
      '以分速排定名次。分速相同的，归巢时间早者名次列前；仍相同的，并列同一名次，奖金平分。',
      h('第三条 申诉'),
      `对成绩有异议的，应在公布后48小时内提出。赛事安排见<a href="match-detail-${spring.key}.html">${spring.name}</a>。`,
    ],
  },
  {
    site: 'award/news-detail-',
    key: '311',
    title: '年度颁奖盛典候选名单公布，网络投票即将开始',
    column: 1,
    source: '颁奖盛典组委会',
    time: daysFromNow(-3),
    browse: 15208,
    picture: '/news/0.svg',
    text: [
      '经各省协会推荐和专家组初评，本年度颁奖盛典七大奖项共产生候选单位和个人126个，现予公布。',
      '网络投票将于下周一开始，为期十五天。每位实名会员每天可为每个奖项投出一票，最终结果由网络投票和专家评审各占一半。',
      `颁奖典礼期间将同时举办精品鸽展示，相关报道见<a href="../news-detail-6702.html">本站新闻</a>。`,
    ],
  },
  {
    site: 'gold/news-detail-',
    key: '52',
    title: '认证鸽的DNA报告怎么看',
    column: 2,
    source: '认证鸽中心',
    time: daysFromNow(-8),
    browse: 4312,
    picture: '/news/4.svg',
    text: [
      '每一羽认证鸽都附有亲子鉴定和性别鉴定两份报告。报告首页的编号与足环一一对应，扫描二维码即可核对原件。',
      '亲子鉴定比对16个位点，全部吻合方可出具“支持亲子关系”的结论。位点有一处不符的，中心会重新采样复检。',
    ],
  },
  {
    site: 'exposition/topics-detail-',
    key: '88',
    title: '专访：三代人，一羽鸽，一座棚',
    column: 2,
    source: '展会现场',
    time: daysFromNow(-5),
    browse: 6120,
    picture: '/news/10.svg',
    text: [
      '展馆东南角，一座按原样复建的老鸽棚引来不少观众驻足。棚主人今年七十八岁，养鸽整整六十年。',
      '“我父亲养鸽是为了送信，我养鸽是为了比赛，到了孙子这一辈，他说养鸽是为了让人慢下来。”老人笑着说。',
      '老棚将在展会结束后捐赠给协会陈列馆，供鸽友长期参观。',
    ],
  },
  {
    site: 'exposition/notice-detail-',
    key: '41',
    title: '信鸽产业博览会参观须知',
    column: 1,
    source: '展会组委会',
    time: daysFromNow(-6),
    browse: 8830,
    picture: '/news/12.svg',
    text: [
      '展会开放时间为每日9:00至17:00，16:30停止入场。会员凭电子会员证免费参观，可携一名家属。',
      '为保护展鸽，馆内请勿使用闪光灯，勿隔笼投喂。',
    ],
  },
  {
    site: 'exposition/activity-detail-',
    key: '17',
    title: '现场活动：名家教你看鸽眼',
    column: 2,
    source: '展会组委会',
    time: daysFromNow(-4),
    browse: 3954,
    picture: '/news/1.svg',
    text: [
      '每天14:00，中央舞台。三位国家级裁判员现场讲解眼志、底砂与血统的关系，并为鸽友的爱鸽免费把脉。',
      '名额每场60人，请提前半小时到服务台领取入场券。',
    ],
  },
  ...newsArticles.map((article): Article => ({
    ...article,
    site: 'news-detail-',
    source: article.writer ? personOf(article.writer).nickname : article.source,
    browse: readersOf(article),
    picture: article.pictures[0],
  })),
]

export function articleOf(key: string, site: string): Article {
  const article = articles.find((article) => article.key === key && article.site.includes(site))
  if (!article) throw new Failure(200)
  return article
}

/** The paths of the pictures in a text. */
export const picturesIn = (markup: string) =>
  [...markup.matchAll(/src="\/static([^"]+)"/g)].map(([, path]) => path!)

export const markupOf = (paragraph: string) => (paragraph.startsWith('<') ? paragraph : `<p>${paragraph}</p>`)

export const detail = ({ site, key, title, column, source, time, browse, picture, text }: Article) => ({
  title,
  column,
  source,
  browse,
  add_time: time,
  image: picture,
  share: `https://m.vexa.example/${site}${key}.html`,
  content: text.map(markupOf).join(''),
})

export default {
  routes: {
    'GET exposition-news-{key}.html': ({ keys }) => detail(articleOf(keys.key!, 'exposition/')),
    'GET awards-news-{key}.html': ({ keys }) => ({
      info: { title: '年度颁奖盛典' },
      news: { title: articleOf(keys.key!, 'award/').title },
    }),
  },
} satisfies Feature
