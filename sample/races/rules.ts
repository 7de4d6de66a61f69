/** What a race's organiser has published about it. */
import { dateText } from '../kit'
import { picture } from '../world'
import type { RacePlan } from './plans'

/**
 * A row holds the printed rank, how many birds share it and the part of the prize money for the
 * whole row, not for one bird. The parts add up to 0.4; prizesOf appends the row with the other
 * 0.6.
 */
const PLACES = [
  ['冠军', 1, 0.08],
  ['亚军', 1, 0.04],
  ['季军', 1, 0.02],
  ['4-10名', 7, 0.06],
  ['11-50名', 40, 0.2],
] as const

/** In yuan for each bird: the first fifty have four tenths of the prize money, the other paid places the rest. */
export function prizesOf({ prize, admitted }: RacePlan) {
  // The prize counts units of 10,000 yuan, and the result is rounded down to whole hundreds. With
  // prize 100 and admitted 230, the last row gives 600,000 / 180 = 3,333.3, so 3300. The number
  // admitted must be above 50, as that row divides by admitted - 50.
  return [...PLACES, [`51-${admitted}名`, admitted - 50, 0.6] as const].map(([rank, birds, share]) => ({
    rank,
    money: Math.floor((prize * 10000 * share) / birds / 100) * 100,
  }))
}

export const refereeUnitOf = ({ province }: RacePlan) => `${province}信鸽协会裁判委员会`

const row = (tag: string, ...cells: (string | number)[]) =>
  `<tr>${cells.map((cell) => `<${tag}>${cell}</${tag}>`).join('')}</tr>`

export function rulesOf(race: RacePlan) {
  const stages = race.stages.map(({ name, collectedAt, release, releasePlace, distance }) =>
    row('td', name, dateText(collectedAt), dateText(release), releasePlace, `${Math.round(distance)}公里`),
  )
  const prizes = prizesOf(race).map(({ rank, money }) => row('td', rank, `${money}元`))
  // With no stages, the third section prints a line of text instead of a header row with nothing
  // under it.
  return `<h2>${race.name}竞赛规程</h2>
    <p><img src="/static${picture('race', race.index * 3)}" alt="司放现场"></p>
    <h3>一、主办与执裁</h3><p>由${race.organiserName}主办，${refereeUnitOf(race)}执裁。</p>
    <h3>二、参赛办法</h3>
    <p>参赛鸽须佩戴全国统一足环，于${dateText(race.signupEnd)}前报名，每羽参赛费${race.fee}元。集鸽后退赛的，参赛费不予退还。</p>
    <h3>三、赛程</h3>
    ${stages.length ? `<table>${row('th', '关次', '集鸽', '司放', '司放地', '空距')}${stages.join('')}</table>` : '<p>另行公告。</p>'}
    <h3>四、录取与奖励</h3><p>按分速排列名次，决赛录取前${race.admitted}名，总奖金${race.prize}万元。</p>
    <table>${row('th', '名次', '每羽奖金')}${prizes.join('')}</table>
    <h3>五、其他</h3><p>如遇恶劣天气，裁判长可以推迟司放或缩短空距。对成绩有异议的，请在公布后48小时内书面提出。</p>`
}

export const SUPPLEMENTS = [
  '<h3>关于验鸽的补充说明</h3><p>获奖鸽须在归巢后两小时内送交裁判组验鸽，核对足环与暗章；逾期视为放弃名次。</p>',
  '<h3>关于报到时限的补充说明</h3><p>有效报到期为司放当日起三天；期满未录满的，余下奖金由已归巢的赛鸽均分。</p>',
]
