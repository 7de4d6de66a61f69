/*
 * Builds a fixed set of 100 practice questions for referees from two text tables and three series
 * of sums, and serves it in two ways. The app asks for a list of ids, in order or shuffled, and
 * then for one question at a time. The web pages print the same material as four articles: gaps
 * and open questions straight from the tables, statements and choices from the built set. Ids are
 * positions in that set, so its order must stay the same between requests.
 */
import type { PractiseList, RefereeQuestion } from '../../src/referees/questions/practise'
import { kept, type Feature, type Visit } from '../feature'
import { htmlPage } from '../html'
import { found, seeded, times } from '../kit'
import { picture } from '../world'

/** A sentence with a gap, what belongs there, and three things that don't. */
const FACTS = [
  '信鸽比赛的分速以_为单位。|米/分|千米/小时|米/秒|千米/分',
  '司放地到鸽舍的空距是两点之间的_。|大圆距离|公路里程|铁路里程|经度差',
  '赛鸽的飞行时间从_起算。|开笼时刻|集鸽时刻|发车时刻|日出时刻',
  '参赛鸽的身份以_为准。|统一足环|羽色|鸽主口述|血统书',
  '全国统一足环号的第一段表示_。|年份|省份|鸽舍|性别',
  '全国统一足环号的第二段表示_。|发环协会|出生月份|羽色|比赛级别',
  '裁判员的职责由_分配。|总裁判长|参赛鸽主|司机|赞助单位',
  '鸽笼装满并核对羽数后应立即_。|加封|喂食|称重|开笼',
  '开笼前，监放裁判应首先查验_。|笼封是否完好|奖金数额|血统书|归巢名次',
  '司放地遇浓雾或雷雨时应当_。|推迟放飞|提前放飞|分批放飞|照常放飞',
  '司放场地应当_。|开阔且远离高压线|紧靠高楼|位于林中|位于桥下',
  '计时钟应在_校对。|集鸽前|颁奖后|归巢后一周|换羽期',
  '同一场比赛的名次按_排列。|分速从高到低|空距从远到近|足环号从小到大|报名先后',
  '经纬度中，1度等于_分。|60|100|10|360',
  '发现足环有切割痕迹的赛鸽应当_。|拒绝集鸽|照常集鸽|补盖暗章|单独装笼参赛',
  '裁判员本人的赛鸽参赛时，他应当_。|申请回避|亲自验鸽|担任司放|自行计时',
  '长途运输途中应当保证鸽笼_。|通风|密闭|暴晒|叠压',
  '获奖鸽归巢后，裁判员应当_。|查棚验鸽|更换足环|收回鸽钟|剪去主羽',
  '司放地的坐标应当_。|现场测定|沿用往年|由鸽主估计|从路牌抄录',
  '一场比赛的执裁以_结束。|提交执裁总结|开笼放飞|首羽归巢|车辆返回',
].map((row) => row.split('|') as [string, string, ...string[]])

/** A question, its right options and its wrong ones. */
const CHOICES = [
  '计算分速需要哪些数据？|空距 飞行时间|羽色 鸽龄',
  '集鸽记录应当包括哪些内容？|集鸽羽数 分装笼数 铅封编号|归巢名次',
  '监放记录应当包括哪些内容？|司放时间 司放坐标 天气情况|报名费用',
  '哪些天气不宜放飞？|浓雾 雷雨 沙尘暴|晴朗微风',
  '验鸽时应当核对哪些特征？|足环号 暗章 羽色|饲料品牌',
  '完成执裁前必须提交哪些记录？|集鸽执裁 监放执裁 报到执裁|训放计划',
  '哪些属于信鸽裁判员的等级？|国家级 一级 二级|荣誉级',
  '哪些行为应当取消成绩？|调换足环 改动计时钟 虚报坐标|赛前训放',
  '司放途中应当做到哪些？|记录路线 检查通风|私自开笼 中途加鸽',
  '哪些是常见的赛鸽羽色？|雨点 灰 绛|翠绿',
  '哪些是赛鸽眼砂的类别？|黄眼 砂眼 牛眼|复眼',
  '裁判员应当遵守哪些纪律？|公正执裁 按时到场|收受礼品 泄露暗章',
  '成绩公告应当列出哪些项目？|足环号 分速 归巢时间|身份证号',
  '发现笼封破损时应当怎样处理？|拍照取证 清点羽数 报告总裁判长|隐瞒不报',
  '哪些因素会影响赛鸽的分速？|风向 地形 能见度|足环颜色',
].map((row) => row.split('|') as [string, string, string])

const GAP = '（　　）'

/**
 * Shuffled with a fixed seed and kept for the sample, so an id from the list route still means the
 * same question when it is fetched.
 */
export const questionsOf = kept(() => {
  const { shuffled } = seeded('questions')
  // The answer is looked up by its text after the shuffle and counts from 0. The options must
  // differ from one another, or the index could point to the wrong one.
  const single = (name: string, right: string, wrong: string[]): RefereeQuestion => {
    const option = shuffled([right, ...wrong])
    return { name, type: 2, style: 1, option, answer: option.indexOf(right) }
  }
  // The answer counts from 1 here, unlike in the choice questions: 1 is 正确, 2 is 错误. The article
  // with the statements subtracts 1 again.
  const statement = (name: string, holds: boolean): RefereeQuestion => ({
    name,
    type: 1,
    option: ['正确', '错误'],
    answer: holds ? 1 : 2,
  })
  // Options are split at spaces, so an option can't contain one. The answer is a list of positions
  // from 0 in the order of the right options, not ascending; the article sorts the letters it
  // makes from them.
  const multiple = ([name, right, wrong]: (typeof CHOICES)[number]): RefereeQuestion => {
    const option = shuffled(`${right} ${wrong}`.split(' '))
    return { name, type: 2, style: 2, option, answer: right.split(' ').map((text) => option.indexOf(text)) }
  }
  // The distance is derived from speed and time, so the right answer is exact. Index 7 gives 1280
  // and 350 minutes, hence 448 kilometres, with 1160, 1340 and 1430 as wrong options.
  const speeds = times(15, (index) => {
    const [speed, minutes] = [1000 + index * 40, 250 + (index % 5) * 50]
    const name = `空距${(speed * minutes) / 1000}千米，飞行${minutes}分钟，分速为${GAP}米/分。`
    return single(
      name,
      `${speed}`,
      [-120, 60, 150].map((off) => `${speed + off}`),
    )
  })
  // Odd rows claim 30 minutes too many and are false. Index 1 flies 5 hours 11 minutes, from 7:30
  // to 12:41, which is 311 minutes, but claims 341. The minutes added reach 24 at most, so the
  // arrival never runs past minute 59.
  const flights = times(15, (index) => {
    const [hours, minutes] = [4 + (index % 6), 10 + index]
    const claimed = hours * 60 + minutes + (index % 2) * 30
    return statement(
      `7时30分开笼，${7 + hours}时${30 + minutes}分归巢，飞行时间为${claimed}分钟。`,
      index % 2 === 0,
    )
  })
  // The wrong options include reading the minutes as hundredths. For index 3, 108 degrees 15
  // minutes is 108.25, against 108.15, 108.40 and 107.25.
  const degrees = times(15, (index) => {
    const [whole, minutes] = [105 + index, 6 + index * 3]
    const [right, ...wrong] = [minutes / 60, minutes / 100, minutes / 60 + 0.15, minutes / 60 - 1].map(
      (part) => (whole + part).toFixed(2),
    )
    return single(`东经${whole}度${minutes}分等于${GAP}度。`, right!, wrong)
  })
  // The facts are used twice: as a choice that fills the gap, and as a statement that is true at
  // even positions and has the first wrong text filled in at odd ones.
  return shuffled([
    ...FACTS.map(([text, right, ...wrong]) => single(text.replace('_', GAP), right, wrong)),
    ...FACTS.map(([text, right, wrong], index) =>
      statement(text.replace('_', index % 2 ? wrong! : right), index % 2 === 0),
    ),
    ...CHOICES.map(multiple),
    ...speeds,
    ...flights,
    ...degrees,
  ])
})

const article = (title: string, items: (visit: Visit) => string[][]) => (visit: Visit) =>
  htmlPage(
    title,
    `<h1>2020国家级信鸽裁判员培训试题${title}</h1>${items(visit)
      .map(([question, answer], index) => `<p>${index + 1}、${question}<br><b>答：</b>${answer}</p>`)
      .join('')}`,
  )

/**
 * Type 1 is the statements; type 2 covers choices with one right answer and with several, so its
 * reader has to accept a number or a list as the answer.
 */
const ofType = ({ sample }: Visit, wanted: number) =>
  questionsOf(sample).filter(({ type }) => type === wanted)

export default {
  routes: {
    'GET referee-exercises-{mode:list|random}.html': ({ sample, keys }): PractiseList => {
      // Ids start at 1, and the question route subtracts 1 again; an id outside the set gives
      // 4404. The random order is seeded with the sample clock, so it changes as the clock moves
      // on.
      const ids = questionsOf(sample).map((_question, index) => index + 1)
      return {
        ids: keys.mode === 'list' ? ids : seeded(sample.clock.now()).shuffled(ids),
        count: ids.length,
        share_url: `https://m.vexa.example/referee-exercises-${keys.mode}.html`,
        share_icon: picture('menu', 'referee'),
      }
    },
    'GET referee-exercises-question-{id:number}.html': ({ sample, keys }) =>
      found(questionsOf(sample)[Number(keys.id) - 1], 4404),
  },
  web: {
    'news-detail-5f8970c5d0c44.html': article('第一部分 填空题', () =>
      FACTS.map(([text, right]) => [text.replace('_', '______'), right]),
    ),
    'news-detail-5f89726feec4f.html': article('第二部分 判断题', (visit) =>
      ofType(visit, 1).map(({ name, option, answer }) => [name, option[Number(answer) - 1]!]),
    ),
    'news-detail-5f8976eb31a53.html': article('第三部分 选择题', (visit) =>
      ofType(visit, 2).map(({ name, option, answer }) => [
        [name, ...option.map((text, index) => `${'ABCD'[index]}、${text}`)].join('<br>'),
        [answer]
          .flat()
          .map((index) => 'ABCD'[Number(index)])
          .sort()
          .join('、'),
      ]),
    ),
    'news-detail-5f8977facd780.html': article('第四部分 问答题', () =>
      CHOICES.map(([name, right]) => [name, `${right.replaceAll(' ', '、')}。`]),
    ),
  },
} satisfies Feature
