/*
 * Composes the association's news from the sample's own world, so that articles name races, lofts,
 * clubs and writers that exist there. A function for each subject turns one entry into drafts,
 * which have no key or time yet. mix then shuffles all drafts in a fixed manner, gives them keys
 * and times and sorts them by time. It all happens once, when the module loads. Titles, pictures
 * and sources are picked by position, not at random, so the same world gives the same texts.
 */
import type { NewsItem } from '../../src/news/vexa_common_news_item'
import { DAY } from '../kit'
import { trainingOf } from '../lofts/training'
import { topics } from './article_topics'
import { schedule, SCHEDULE_FILE } from './schedule'
import {
  associations,
  clubs,
  daysFromNow,
  lofts,
  people,
  pigeons,
  pigeonsOf,
  races,
  releasePlaces,
  type Race,
} from '../world'

/** What the association's editors and the fan columns' writers have published. */
export interface NewsArticle {
  /**
   * A number as text, from 7001 on; readersOf calculates with it.
   */
  key: string
  title: string
  /** 1 notice, 2 information, 4 fan column, 8 history, 16 video, 32 rules, 64 results. */
  column: number
  /**
   * Empty for the fan columns, which name a writer instead.
   */
  source: string
  /** Account of the writer of a fan column. */
  writer?: string
  /** Unix seconds. */
  time: number
  /** How it looks in a list: 1 small picture, 4 big one, 3 several, 0 none. */
  style: number
  /**
   * Paths without the /static prefix, which the images inside the texts do carry.
   */
  pictures: string[]
  /** Paragraphs of HTML. */
  text: string[]
  /** Of an article that has come since the start. */
  readers?: number
  /** Another kind of content behind the same cell. */
  item?: NewsItem
}

const news = (seed: number) => `/news/${seed}.svg`
const race = (seed: number) => `/race/${seed}.svg`
/**
 * Wraps around, so any seed from 0 up is valid: seed 5 with four values picks the second. The list
 * must not be empty.
 */
const pickFrom = <Value>(values: Value[], seed: number) => values[seed % values.length]!
const dayOf = (time: number) =>
  new Date(time * 1000).toLocaleDateString('zh-CN', {
    month: 'long',
    day: 'numeric',
  })

type Draft = Omit<NewsArticle, 'key' | 'time'> & {
  /** When what it tells of was over. Without it, any day will do. */
  over?: number
}

/** Of a race that is over. Its winners are only in its results. */
function aboutResult(event: Race, index: number): Draft[] {
  // A race yields three drafts: a report, the official results and, depending on its index, a
  // photo series or a replay. Index 0 gets the replay, index 1 the photos.
  const { key, name, organiserName, releasePlace, distance, entries, prize } = event
  const km = Math.round(distance)
  // Shared by all the drafts of the race, so that their figures agree.
  const facts = `本场比赛于${dayOf(event.start)}在${releasePlace}司放，空距${km}公里，共有${entries}羽赛鸽参赛，总奖金${prize}万元。`
  const results = `全部名次见<a href="match-detail-${key}.html">比赛结果</a>。`
  const drafts: Draft[] = [
    {
      title: pickFrom(
        [
          `${name}落幕：${entries}羽赛鸽决出名次`,
          `飞越${km}公里，${name}决出冠军`,
          `${releasePlace}开笼，${entries}羽赛鸽一战定名次——${name}侧记`,
          `“它绕棚半圈就进来了”：对话${name}冠军鸽主`,
        ],
        index,
      ),
      column: 2,
      source: pickFrom(['本站记者 周闻笛', 'Vexa协会竞赛部', organiserName], index),
      style: pickFrom([1, 4, 1, 3], index),
      pictures: [race(index * 3), news(6 + index * 7), pickFrom(pigeons, index * 7 + 3).picture],
      text: [
        facts,
        `<img src="/static${news(6 + index * 7)}">`,
        '冠军鸽主告诉记者：“赛前一周我只做了三件事：减料、保暖、让它睡好。剩下的都是它自己的本事。”',
        `裁判组对前五十名赛鸽进行了足环核对和鸽体检查，成绩公示三天无异议后生效。${results}`,
      ],
    },
    {
      title: `${name}成绩公告`,
      column: 64,
      source: organiserName,
      style: 0,
      pictures: [],
      text: [facts, results, '对名次有异议的，请在公布后48小时内向裁判组书面提出。'],
    },
    ...(index % 2
      ? [
          {
            title: `镜头里的${name}：从集鸽到归巢`,
            column: 2,
            source: 'Vexa协会摄影组',
            style: 4,
            pictures: [race(index * 3 + 1)],
            text: [facts],
            item: { type: 18, number: 6 },
          },
        ]
      : [
          {
            title: `完整回放｜${name}归巢直播`,
            column: 16,
            source: organiserName,
            style: 4,
            pictures: [`/video/${index}.svg`],
            text: [facts],
            item: { type: 20, video: 1, live_status: 5, live_type: 1 + (index % 2), manual_cover: index % 2 },
          },
        ]),
  ]
  // The end of the race goes to all three, which keeps them close together in time after mix.
  return drafts.map((draft) => ({ ...draft, over: event.end }))
}

/**
 * The first draft is an article about the sign-up. The second has no text: its item shows the race
 * itself in the list, with the data of the event.
 */
const aboutSignup = (event: Race, index: number): Draft[] => [
  {
    title: pickFrom(
      [
        `${event.name}报名通道开启，奖金总额${event.prize}万元`,
        `规程发布：${event.name}将从${event.releasePlace}起飞`,
        `每羽${event.fee}元，${event.name}邀您一战`,
      ],
      index,
    ),
    column: 32,
    source: event.organiserName,
    style: pickFrom([1, 0, 1], index),
    pictures: [race(index * 3 + 7)],
    text: [
      `${event.organiserName}主办的${event.name}现已开始接受报名，计划于${dayOf(event.start)}在${event.releasePlace}司放，空距约${Math.round(event.distance)}公里。`,
      `参赛费每羽${event.fee}元，总奖金${event.prize}万元，设名次奖、团体奖和指定鸽奖。`,
      '参赛鸽须佩戴当年统一足环，报名时请携带鸽主证明和免疫证明。集鸽前三天停止更换代飞人。',
    ],
  },
  {
    title: event.name,
    column: 2,
    source: event.organiserName,
    style: 0,
    pictures: [],
    text: [],
    item: {
      type: 2,
      unique_key: event.key,
      name: event.name,
      race_category: event.category,
      signup_price: event.fee,
      price: event.prize,
      signup_start: event.signupStart,
      signup_end: event.signupEnd,
      game_start_time: event.signupStart,
      game_end_time: event.signupEnd,
      status: event.status,
      race_status: event.status,
      recommend: index % 3 ? 255 : 1,
      contractor: event.organiserName,
    },
  },
]

/**
 * Taken in steps of four by aboutAssociation. With eleven entries the three notices of an
 * association differ; with four or eight, some would repeat.
 */
const NOTICES: [title: string, text: string][] = [
  [
    '关于规范幼鸽足环佩戴时间的提示',
    '足环应在幼鸽出壳后第六至第九天佩戴。过早容易脱落，过晚会损伤趾部。遗失足环的，须在七日内申报作废。',
  ],
  [
    '关于暂停受理本月跨省赛事变更申请的公告',
    '因系统升级，跨省赛事变更申请自即日起暂停受理五天。已提交的申请不受影响，紧急事项请致电竞赛部。',
  ],
  [
    '关于征集信鸽运动老照片、老物件的启事',
    '协会陈列馆面向全体会员征集老照片、旧足环、鸽哨和参赛证书。捐赠者将获颁收藏证书，展品长期注明捐赠人姓名。',
  ],
  [
    '关于寒潮天气下做好鸽舍保暖和安全用电的提醒',
    '未来三天气温将下降八至十度。请检查电热设备线路，严禁在鸽舍内使用明火取暖，并适当提高日粮能量。',
  ],
  [
    '关于开展“文明养鸽示范户”评选活动的通知',
    '评选重点为环境整洁、邻里和谐和免疫到位。会员可自荐或由小区推荐，入选者由协会授牌并优先安排培训。',
  ],
  [
    '关于开展秋季鸽舍防疫检查的通知',
    '请各会员在月底前完成新城疫疫苗补免，并在会员中心上传免疫记录。检查组将随机走访，重点查看通风、消毒和病鸽隔离。',
  ],
  [
    '关于2027年度统一足环预订工作的通知',
    '足环预订即日开始，会员可通过手机或所在地协会办理。每人限订200枚，预订成功后不退不换，12月下旬起陆续发放。',
  ],
  [
    '关于举办二级裁判员培训班的通知',
    '培训为期三天，内容包括竞赛规则、集鸽验棒、成绩审核和应急处置。考试合格者颁发证书，报名截止前请完成线上练习。',
  ],
  [
    '关于调整冬季训放报备流程的通知',
    '单次训放超过50羽的，应提前24小时在手机端报备路线和时间。遇大雾、寒潮等预警，请主动推迟训放。',
  ],
  [
    '关于表彰年度优秀会员单位的决定',
    '经推荐、公示和理事会审议，决定对在赛事组织、公益放飞和会员服务中表现突出的单位予以表彰。',
  ],
  [
    '关于公布秋季赛事裁判长选派名单的通知',
    '请各赛事单位与裁判长提前对接，确保计时设备、扫描设备和备用电源完好，并在赛前一天完成现场检查。',
  ],
]

const aboutAssociation = ({ name, province, members }: (typeof associations)[0], index: number): Draft[] =>
  [0, 1, 2].map((round) => {
    // The association at index 3 takes the entries 3, 7 and 11, and the last wraps around to 0.
    const [title, text] = pickFrom(NOTICES, index + round * 4)
    return {
      title: `${name}${title}`,
      column: 1,
      source: name,
      style: round === 1 ? 1 : 0,
      pictures: round === 1 ? [news(index * 3 + 2)] : [],
      text: [
        `${province}各市（区）信鸽协会、各会员单位、全体${members}名会员：`,
        text,
        '特此通知。联系电话见协会主页。',
      ],
    }
  })

/**
 * Takes the first training of the loft and puts the loft's name before the training's own; the
 * name has to come after the spread to win. A loft without any training would throw while the
 * module loads.
 */
const trainingItem = ({ key, name }: (typeof lofts)[0]): NewsItem => {
  const [latest] = trainingOf(key)
  return { type: 96, ...latest!, name: `${name}${latest!.name}` }
}

/**
 * One story about the loft and one cell for its latest training. The training cell counts as over
 * a day after the training's time, and mix takes off at most half a day, so it appears 12 to 24
 * hours after that time.
 */
const aboutLoft = (loft: (typeof lofts)[0], index: number): Draft[] => [
  {
    title: pickFrom(
      [
        `走进${loft.name}：${loft.capacity}羽赛鸽的一天从五点半开始`,
        `建棚${2026 - loft.founded}年，${loft.name}为何年年满棚`,
        `${loft.name}升级通风系统，棚内氨气浓度下降四成`,
      ],
      index,
    ),
    column: 2,
    source: pickFrom(['本站记者 宋知行', '本站记者 周闻笛'], index),
    style: 3,
    pictures: [`/loft/${index}.svg`, news(index * 7 + 3), news(index * 7 + 2)],
    text: [
      loft.introduction,
      `<img src="/static/loft/${index}.svg">`,
      '清晨五点半，饲养员先打开南侧百叶窗，观察鸽群精神和粪便，再决定当天的饲喂量。“鸽子不会说话，但它什么都写在脸上。”棚长说。',
      '棚内安装了温湿度、氨气和粉尘传感器，数据每十分钟公布一次，鸽主随时可以在手机上查看。',
      `<img src="/static${news(index * 7 + 3)}">`,
    ],
  },
  {
    title: `${loft.name}训放`,
    column: 2,
    source: loft.name,
    style: 0,
    pictures: [],
    text: [],
    item: trainingItem(loft),
    over: Number(trainingOf(loft.key)[0]!.time) + DAY,
  },
]

/**
 * Two titles take turns: clubs with an even index get the first, the others the second.
 */
const aboutClub = (club: (typeof clubs)[0], index: number): Draft[] => [
  {
    title: pickFrom([`${club.name}给会员鸽舍送去过冬物资`, `以鸽会友：${club.name}举办秋季品鸽会`], index),
    column: 2,
    source: club.name,
    style: 1,
    pictures: [news(index * 7 + 1)],
    text: [
      club.introduction,
      '活动现场，老会员带来各自的得意之作，从鸽眼、羽条到骨架逐一点评，年轻会员听得入神。',
    ],
  },
]

/**
 * The wind in the first title would be 2 to 4, following the index; the style switches between no
 * picture and a small one.
 */
const aboutWeather = (place: string, index: number): Draft => ({
  title: pickFrom(
    [
      `${place}未来三天适宜放飞，${(index % 3) + 2}级偏北风`,
      `周末有雨，${place}一线多场训放推迟`,
      `${place}晨雾预警：开笼时间建议延后至九点`,
    ],
    index,
  ),
  column: 2,
  source: '风信气象服务中心',
  style: index % 2,
  pictures: [race(index * 3 + 2)],
  text: [
    `${place}司放地本周以${pickFrom(['晴到多云', '阴有小雨', '多云'], index)}为主，早晚温差较大，清晨低洼处易起雾。`,
    '建议司放人员在放飞前一小时查看能见度和沿线降水，能见度不足五公里时不得开笼。',
  ],
})

/** Every writer has a column of their own. */
/** The first two fanciers have no column yet. */
export const columnists = people.slice(2)

/**
 * The first text of a topic goes before the picture and the remaining ones after it. Every sixth
 * topic becomes a history piece, column 8, instead of a fan column.
 */
const fanColumns: Draft[] = topics.map(([title, ...text], index) => {
  // Steps of five through the writers, so that neighbouring topics tend to have different authors.
  const writer = pickFrom(columnists, index * 5 + 1)
  // The writer's first pigeon illustrates the column, so a writer needs at least one; its picture
  // is read without a test below.
  const [bird] = pigeonsOf(writer.account)
  return {
    title,
    column: index % 6 === 5 ? 8 : 4,
    source: '',
    writer: writer.account,
    style: pickFrom([1, 4, 1, 3, 0], index),
    pictures: [news(index * 3), bird!.picture, news(index * 3 + 4)],
    text: [
      ...text.slice(0, 1),
      `<img src="/static${news(index * 3)}">`,
      ...text.slice(1),
      ...(bird
        ? [`<img src="/static${bird.picture}">`, `图为作者的爱鸽“${bird.name}”，${bird.bloodline}。`]
        : []),
    ],
  }
})

/**
 * The first four races each get a different live_status, so that four states of a broadcast can be
 * seen. Only the one with 2 is moved to the front by mix.
 */
const live: Draft[] = races.slice(0, 4).map((event, index) => ({
  title: `${event.name}现场直播`,
  column: 16,
  source: event.organiserName,
  style: 4,
  pictures: [`/video/${index + 40}.svg`],
  text: [],
  item: { type: 20, video: 1, live_status: [2, 1, 5, 3][index], manual_cover: 1, live_type: 1 },
}))

/** Texts as the server's editors sometimes paste them, for the reader to make the best of. */
const difficult: Draft[] = [
  {
    title: '各省协会秋季比赛日程总表（宽表）',
    column: 32,
    source: 'Vexa协会竞赛部',
    style: 0,
    pictures: [],
    text: [
      `下表可以左右滑动。下载电子版：<a href="https://m.vexa.example/${SCHEDULE_FILE}">2026年秋季日程.xlsx</a>`,
      `<table width="1400" style="width:1400px;border:0.5pt solid #999">${schedule
        .map(
          (cells, row) =>
            `<tr>${cells.map((cell) => (row ? `<td>${cell}</td>` : `<th>${cell}</th>`)).join('')}</tr>`,
        )
        .join('')}</table>`,
    ],
  },
  {
    title: '巨幅航拍：从司放地到鸽舍的完整赛线图',
    column: 2,
    source: 'Vexa协会摄影组',
    style: 4,
    pictures: [race(5)],
    text: [
      '点击图片可放大查看。',
      `<img src="/static${race(5)}" width="6000" height="3375" style="width:6000px;max-width:none">`,
      `<img src="/static${race(6)}" width="4000">`,
      '<img src="/static/missing/1.svg">',
      `<p style="position:fixed;top:0;width:2000px;white-space:nowrap">赛线全长近八百公里，沿途经过三省十一市，其中山区约占四成，是近年来难度最大的一条赛线。</p>`,
    ],
  },
  {
    title: '读者来稿：没有排好版的一封信 <b>"原文照登"</b>',
    column: 2,
    source: '读者来信',
    style: 0,
    pictures: [],
    text: [
      '<div><span>编辑同志：</p><table><tr><td>我家的鸽子<td>十一岁了',
      '<h2>它还每天上房<ul><li>早上一圈<li>晚上一圈</div></div></div></span>',
      '<font size=7 color=red>盼复！<p align=center>此致<br>敬礼&nbsp;&nbsp;&hearts;',
    ],
  },
  {
    title: '小心假冒中奖链接：一篇帖子里的十个陷阱',
    column: 2,
    source: 'Vexa协会信息中心',
    style: 1,
    pictures: [news(5)],
    text: [
      '不法分子常在转发的文章里藏入代码和链接。协会不会以任何理由索要您的支付密码。',
      `<script>window.name='stolen'</script><img src="x" onerror="document.title='stolen'"><iframe src="javascript:alert(1)"></iframe>`,
      `<a href="javascript:document.title='stolen'">点此领取奖金</a>　<a href="data:text/html,<h1>stolen</h1>">领奖页面</a>　<a href="file:///etc/hosts">查看名单</a>`,
      `<form action="https://bad.example"><input name="password" placeholder="支付密码"><button>提交</button></form>`,
      '<style>body{display:none}</style>正规信息请以<a href="https://m.vexa.example/about-us.html">协会网站</a>为准。',
    ],
  },
]

/** Notices, columns and videos come mixed, as they would through the weeks; a race's news soon after the race. */
function mix(drafts: Draft[]): NewsArticle[] {
  // Multiplying by the golden ratio's fraction and keeping the decimals spreads neighbours far
  // apart without chance: drafts 1, 2 and 3 land at about 0.618, 0.236 and 0.854. A broadcast with
  // live_status 2 gets 0.01 and so comes near the front.
  const order = drafts.map((draft, index) => ({
    draft,
    place: draft.item?.live_status === 2 ? 0.01 : (index * 0.6180339887) % 1,
  }))
  // The order found here decides the keys and the times of undated drafts.
  order.sort((one, other) => one.place - other.place)
  // A dated draft gets its over time less up to half a day, so a place of 0.5 takes off six hours.
  // Undated ones reach back with growing gaps: index 0 is minutes old, index 50 about 6.6 days and
  // index 100 about 17. Keys are given before the last sort, so they don't follow the times. The
  // over value is taken out and doesn't reach the article.
  return order
    .map(({ draft: { over, ...draft }, place }, index) => ({
      ...draft,
      key: `${7001 + index}`,
      time: over ? Math.round(over - (place * DAY) / 2) : daysFromNow(-((index + 0.2) ** 1.35) / 30),
    }))
    .sort((one, other) => other.time - one.time)
}

/**
 * The position of a draft in this list decides its place in mix, so adding or removing one changes
 * the keys of others; don't rely on a certain key for a certain article. Finished races, with
 * status 3, get reports, and those with status 1 get sign-up news. The index passed on counts
 * within the filtered races.
 */
export const newsArticles = mix([
  ...races.filter(({ status }) => status === 3).flatMap(aboutResult),
  ...races.filter(({ status }) => status === 1).flatMap(aboutSignup),
  ...associations.flatMap(aboutAssociation),
  ...lofts.flatMap(aboutLoft),
  ...clubs.flatMap(aboutClub),
  ...Object.keys(releasePlaces).map(aboutWeather),
  ...fanColumns,
  ...live,
  ...difficult.map((draft) => ({ ...draft, item: { type: 14 } })),
])

/** How many have read an article, and how many liked it. */
export const readersOf = ({ key }: NewsArticle) => 180 + ((Number(key) * 7919) % 26000)
/**
 * Derived from the key alone, so the figures stay the same between calls: key 7001 has 9099
 * readers and 535 likes.
 */
export const likesOf = (article: NewsArticle) => Math.round(readersOf(article) / 17)
