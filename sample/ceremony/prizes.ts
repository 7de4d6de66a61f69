/*
 * Defines each award's prize and makes up its candidates from the sample world's people, lofts,
 * clubs, associations and sellers. Every plan carries a function that builds its candidates anew,
 * so the ceremonies that call it don't share entry objects. Figures and pictures follow from a
 * candidate's index, not from chance, so they come out alike each time. Keys, votes and scores are
 * not set here but when a candidate is entered for a prize.
 */
import { Chosen } from '../../src/ceremony/awards/award_tables'
import type { AwardCandidateDetail, AwardRecProduct } from '../../src/ceremony/awards/records'
import { cycle, times } from '../kit'
import { associations, clubs, lofts, people, picture, races, sellers, type RaceUnit } from '../world'

/** A candidate; one that a user has handed in also has the form's fields. */
export type Entry = AwardCandidateDetail & AwardRecProduct & { account?: string }

export interface PrizePlan {
  title: string
  about: string
  /**
   * Picks the reader for a user's form. A plan with a limit needs a kind that has a reader, since
   * the reader is called unchecked; referee and feed have none and set no limit.
   */
  kind: number
  /** The candidates that the association has named. */
  named(): Entry[]
  /**
   * Cuts the ranking after this many entries, even between two that share a rank.
   */
  winners: number
  /** How many entries a user may hand in. */
  limit?: number
  /**
   * Gives entries votes to be ranked by. Without votes or a score all figures are 0, so all share
   * rank 1 and the order of entry decides who wins.
   */
  voted?: boolean
  /** Its candidates are listed without pictures. */
  plain?: boolean
  /** Its candidates aren't shown. */
  secret?: boolean
}

const rules = (index: number) => {
  const { key } = cycle(races, index)
  return { url: `https://m.vexa.example/match-detail-${key}.html`, urlInfo: { type: 2, unique_key: key } }
}

/**
 * The outer call fixes the slice of people when the plans are set up; the inner one builds the
 * entries. With from 3 and count 6, it takes the people at 3 to 8.
 */
const persons = (from: number, count: number, more: (index: number) => Entry) => () =>
  times(count, (index): Entry => {
    const { name, portrait, province, city } = cycle(people, from + index)
    // A municipality is its own province, so its name is given once. The extra fields come last
    // and may replace the common ones: the science prize puts the innovation's name in place of
    // the person's.
    return {
      title: name,
      icon: portrait,
      address: province === city ? city : province + city,
      ...more(index),
    }
  })

/**
 * A title is the region, at most four characters, plus a race name: 四川省信鸽协会 at index 0 with 特比环大奖赛
 * gives 四川特比环大奖赛. A name without 省, 市 or 自治区 is just cut to four characters. The seed shifts the
 * picture numbers, so that the plans using this start at different pictures.
 */
const racesBy = (units: Pick<RaceUnit, 'name'>[], names: string[], seed: number) => () =>
  units.map(({ name }, index): Entry => ({
    title: name.replace(/(省|市|自治区).*/, '').slice(0, 4) + cycle(names, index),
    company: name,
    icon: picture('race', seed + index),
    model: name.includes('俱乐部') ? 2 : 1,
    amount: 300 + 60 * index,
    number: 3000 + 250 * index,
    people: 600 + 45 * index,
    ...rules(index),
  }))

/**
 * Three to five stages each. At index 0 the doves go 3900, 3290, 2680 and the homed 3400, 2760,
 * 2120, so no stage starts with more birds than came home from the last. That holds for five
 * stages; a sixth would start with 850 after 840 homed.
 */
const organisers = () =>
  [...lofts, ...clubs].map(({ name, province }, index): Entry => ({
    title: name,
    icon: picture('loft', index),
    amount: `${400 + 50 * index}万元`,
    number: 4200 + 130 * index,
    superior: `${province}信鸽协会`,
    checkpoint: times(3 + (index % 3), (stage) => ({
      dove: 3900 - 610 * stage + index,
      homing: 3400 - 640 * stage + index,
    })),
    ...rules(index),
  }))

/**
 * One loft per person. At index 8 the text tells of 6 + 3 = 9 races, 3 + 1 = 4 birds among the
 * first hundred and a 9th place.
 */
const houses = () =>
  people.map(({ loftName, phone, province, city }, index): Entry => ({
    title: loftName,
    icon: picture('loft', 30 + index),
    tel: phone,
    address: province === city ? city : province + city,
    content: `<p>本年度参加${6 + (index % 5)}场公棚赛，${3 + (index % 7)}羽进入决赛前百名。</p><p>${cycle(races, index).name}第${1 + (index % 9)}名。</p>`,
  }))

/** With the article that the goods' pictures draw for it. */
const PRODUCTS = Object.entries({
  赛飞能量鸽粮: 0,
  折叠训放笼: 2,
  速补电解质: 3,
  恒温饮水器: 4,
  智能计时钟: 5,
  防撒食槽: 7,
  红土保健砂: 9,
  鸽舍消毒液: 11,
})

/**
 * Every seller but the first offers every product. Each seller's row has 12 pictures, so an
 * article number must stay below 12: row 1 with article 2 draws picture 14.
 */
const products = () =>
  sellers.slice(1).flatMap(({ name: maker }, row) =>
    PRODUCTS.map(([name, article]): Entry => ({
      title: maker.slice(0, 2) + name,
      icon: picture('goods', 12 * row + article),
      manufacturer_title: maker,
      content: `<p>${maker}的${name}，经多家公棚整个赛季的试用，深受鸽友好评。</p><p>每批产品均附检测报告，全国包邮。</p>`,
    })),
  )

/**
 * Read by plain index, not in a cycle, so the science prize may name no more people than there are
 * titles here.
 */
const INNOVATIONS = [
  '北斗定位足环',
  '无感归巢扫描踏板',
  '鸽舍环境监测系统',
  '羽毛基因快检',
  '恒温放飞车',
  '电子成绩防伪',
]

/** By their award keys. */
export const prizePlans = {
  company: {
    title: '年度先进工作单位',
    about: '表彰会员服务与赛事组织成绩突出的各地协会。',
    kind: Chosen.unit,
    // With neither votes nor scores, the first six of these twelve win.
    named: () =>
      associations
        .slice(0, 12)
        .map(({ name }, index) => ({ title: name, icon: picture('assoc', index, name), desc: '省级协会' })),
    winners: 6,
    plain: true,
  },
  association: {
    title: '年度十大精品协会赛事',
    about: '从各地协会主办的赛事中，评出组织最规范的十场。',
    kind: Chosen.race,
    named: racesBy(associations.slice(0, 15), ['特比环大奖赛', '千公里精英赛', '秋季联翔赛'], 0),
    winners: 10,
    plain: true,
  },
  shack: {
    title: '年度十大影响力赛事',
    about: '按参赛规模、归巢率与鸽友口碑评出的十场公棚赛。',
    kind: Chosen.race,
    named: racesBy(lofts, ['秋季大奖赛', '三关鸽王赛'], 20),
    winners: 10,
  },
  club: {
    title: '年度十大精品俱乐部赛事',
    about: '表彰赛制新颖、管理透明的俱乐部赛事。',
    kind: Chosen.race,
    named: racesBy(clubs, ['会员联翔赛', '多关精英赛'], 40),
    winners: 10,
  },
  trust: {
    title: '年度最值得信赖办赛单位',
    about: '公开办赛数据、按时兑现奖金的公棚与俱乐部均可自荐。',
    kind: Chosen.unit,
    named: organisers,
    winners: 6,
    limit: 1,
    voted: true,
  },
  expect: {
    title: '年度最值得期待赛事',
    about: '来年的哪一场比赛最让你期待？办赛单位均可自荐。',
    kind: Chosen.race,
    named: racesBy([...lofts, ...clubs], ['新春挑战赛', '千万大奖赛', '邀请赛'], 60),
    winners: 6,
    limit: 1,
    voted: true,
  },
  product: {
    title: '年度最受鸽友欢迎信鸽产品',
    about: '鸽粮、保健品与鸽具，由鸽友一票一票选出。',
    kind: Chosen.product,
    named: products,
    winners: 36,
    limit: 3,
    voted: true,
  },
  welfare: {
    title: '年度公益奖',
    about: '致敬以赛鸽之名回馈社会的鸽友。',
    kind: Chosen.unit,
    named: persons(0, 3, (index) => ({
      desc: cycle(['爱心义拍发起人', '迷途鸽救助站长', '助学基金捐赠人'], index),
    })),
    winners: 2,
  },
  science: {
    title: '年度科技创新奖',
    about: '奖励让比赛更公平、养鸽更科学的新技术。',
    kind: Chosen.science,
    named: persons(3, 6, (index) => ({
      title: INNOVATIONS[index],
      company: cycle(sellers, index + 1).name,
      content: `<p>${INNOVATIONS[index]}历时两年研发，已在${5 + index}家公棚投入使用。</p>`,
    })),
    winners: 3,
    limit: 1,
  },
  reporter: {
    title: '年度最佳媒体人奖',
    about: '奖励讲好赛鸽故事的记者与主播。',
    kind: Chosen.unit,
    named: persons(9, 6, (index) => ({ desc: cycle(['赛事记者', '直播解说', '专栏作者'], index) })),
    winners: 3,
  },
  contribution: {
    title: '特殊贡献奖',
    about: '授予为信鸽运动作出特殊贡献的个人。',
    kind: Chosen.unit,
    named: persons(15, 3, () => ({ desc: '协会荣誉会员' })),
    winners: 3,
  },
  house: {
    title: '年度卓越鸽舍',
    about: '按全年比赛成绩积分排名，鸽舍均可自荐。',
    kind: Chosen.house,
    named: houses,
    winners: 9,
    limit: 1,
  },
  auctioneer: {
    title: '年度最受欢迎拍卖主持人',
    about: '拍卖团队与主持人均可自荐，由鸽友投票选出。',
    kind: Chosen.auctioneer,
    named: persons(5, 12, (index) => ({
      team: cycle(['金槌拍卖团队', '云帆拍卖团队', '泽润拍卖团队'], index),
      number: 24 + 3 * index,
      content: `<p>主持${cycle(lofts, index).name}获奖鸽拍卖会，成交率${88 + index}%。</p>`,
    })),
    winners: 6,
    limit: 3,
    voted: true,
  },
  referee: {
    title: '年度优秀裁判员',
    about: '表彰执裁公正、业务过硬的裁判员。',
    kind: Chosen.referee,
    named: persons(8, 12, (index) => ({ level: 1 + (index % 4) })),
    winners: 6,
  },
  training: {
    title: '年度优秀教练员',
    about: '表彰存棚率与归巢率俱佳的公棚教练。',
    kind: Chosen.unit,
    named: persons(12, 9, (index) => ({ desc: `${cycle(lofts, index).name.slice(2, 4)}公棚主教练` })),
    winners: 3,
  },
  achievement: {
    title: '终身成就奖',
    about: '不设候选名单，获奖人在颁奖现场揭晓。',
    kind: Chosen.unit,
    named: persons(2, 1, () => ({ desc: '养鸽五十年' })),
    winners: 1,
    secret: true,
  },
  feed: {
    title: '年度鸽粮品质奖',
    about: '由评委会抽检评定，结果另行公告。',
    kind: 6,
    // No candidates, no winners and no limit, so the prize stays empty: users can't hand in
    // entries either.
    named: () => [],
    winners: 0,
  },
} satisfies Record<string, PrizePlan>
