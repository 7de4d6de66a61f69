import type { PortalAnswer } from '../../../src/news/portals/tabbar_home_recommend'
import type { Feature } from '../../feature'
import { cycle, menuItem, times } from '../../kit'
import { daysFromNow, lofts, people, picture, sellers } from '../../world'
import { portalRoutes, publish } from './portal_feeds'

type Draft = [column: number, title: string, ...text: string[]]

const teams = [
  '比利时',
  '荷兰',
  '德国',
  '葡萄牙',
  '波兰',
  '日本',
  '英国',
  '法国',
  '西班牙',
  '匈牙利',
  '巴西',
  '泰国',
]
const rules = ['竞赛总则', '参赛鸽入境检疫办法', '集鸽与司放细则', '团体赛计分办法', '奖金与拍卖办法']

const drafts: Draft[] = [
  ...teams.flatMap((team, index): Draft[] => [
    [
      2,
      `${team}代表队${25 + index * 3}羽赛鸽抵达世锦赛公棚`,
      `经过二十一天的隔离检疫，${team}代表队的${25 + index * 3}羽幼鸽全部健康，已经入住${lofts[0]!.name}。`,
      '教练组将统一安排开家和家飞，各队可在每周的开放日探视。',
    ],
    [
      64,
      `世锦赛第${teams.length - index}站${400 - index * 30}公里成绩公布`,
      `本站${cycle(people, index).name}的赛鸽以分速${1320 + index * 7}米率先归巢，${team}代表队获得团体第一。`,
      '成绩公示三天，如有异议请向仲裁委员会书面提出。',
    ],
  ]),
  ...rules.map((rule): Draft => [
    32,
    `世界信鸽锦标赛${rule}`,
    `为保证比赛公平，组委会制定《${rule}》，适用于所有参赛代表队。`,
    '参赛鸽须为当年幼鸽，佩戴本国协会的统一足环和组委会的电子环。未尽事宜由组委会解释。',
  ]),
]

export const championshipNews = publish(
  drafts.map(([column, title, ...text], index) => ({
    key: `${6201 + index}`,
    title,
    column,
    text,
    source: '世锦赛组委会',
    time: daysFromNow(-0.3 - index * 1.5),
    browse: 2400 + index * 311,
    picture: picture('news', 40 + index),
  })),
)

const around = (): PortalAnswer => ({
  carousel: times(3, (index) => ({
    ...championshipNews[index]!,
    add_time: undefined,
    image: picture(
      'carousel',
      70 + index,
      '世界信鸽锦标赛',
      cycle(['十二国赛鸽 同棚竞翔', '最新成绩公布', '各队陆续入棚'], index),
    ),
  })),
  top: [{ ...championshipNews.find(({ column }) => column === 32), top: 1 }],
})

export default {
  home: { nav: [menuItem('世锦赛', 'pigeon', 62)] },
  routes: {
    ...portalRoutes('worldchampionship', championshipNews, around),
    'GET worldchampionship-support.html': () =>
      sellers.slice(1, 7).map(({ name, business }, index) => ({
        title: name,
        image: picture('banner', 80 + index, name, business),
      })),
  },
} satisfies Feature
