/*
 * Describes the pages of candidates and winners as data: a layout takes a detail record and gives
 * the `Intro` to draw. `candidateIntro`, `winnerIntro` and `winnerIntro2018` start from
 * `pictureOf` and spread a layout from their own table over it, so what a layout sets wins. The
 * tables share helpers for sections, links and the vote standing. Missing values are settled here,
 * by leaving them out or by a filler such as `--`.
 */
import type { Figure } from '@/core/format'
import type { JumpTarget } from '@/navigation/jump'
import type { AwardType, PictureShape } from '../awards/award_ceremon_prize_item'
import { g_refereeLevel, onFormatVoteNumber, raceModels, refereeText } from '../awards/award_tables'
import type { AwardCandidateDetail as Detail } from '../awards/records'

type Fact = [label: string, value: Figure | undefined]

export interface Section {
  title: string
  /** In the title's line. */
  aside?: Figure
  link?: { text?: string; target: JumpTarget }
  facts?: Fact[]
  /** Two to a line. */
  pairs?: Fact[]
  plain?: Figure
  markup?: string
}

/** What `<IntroView>` draws. */
export interface Intro {
  /** Without one there is no picture. */
  shape?: PictureShape
  icon?: string
  badge?: string
  name?: string
  lines?: (string | undefined)[]
  votes?: Figure
  sections: Section[]
}

export const introPath = (kind: string, key: string) => `awards-${kind}-${key}.html`

const shapes: Record<AwardType, PictureShape> = {
  company: 'wide',
  race: 'wide',
  house: 'wide',
  goods: 'square',
  referee: 'portrait',
  science: 'portrait',
  auctioneer: 'portrait',
}

/**
 * A `company` without checkpoints gets the square picture, one with them the wide picture; a kind
 * that `shapes` doesn't know is square too.
 */
const pictureOf = (kind: string, { icon, checkpoint }: Detail) => ({
  icon,
  // Persons and work units come under the organisers' word.
  shape: kind === 'company' && !checkpoint?.length ? 'square' : (shapes[kind as AwardType] ?? 'square'),
})

/**
 * Badge and votes come as a pair, for layouts to spread. A missing vote number becomes 0, so the
 * votes are still set.
 */
export const standingOf = ({ serial_number, vote_number }: Detail) => ({
  badge: onFormatVoteNumber(serial_number),
  votes: vote_number ?? 0,
})

/**
 * Without a `url` there is no link, even if `urlInfo` is there. With one, type and key stay
 * undefined when `urlInfo` is missing.
 */
const linkOf = (text: string | undefined, { url, urlInfo }: Detail) =>
  url ? { text, target: { type: urlInfo?.type, unique_key: urlInfo?.unique_key, url } } : undefined

/** Entries give it as a figure. */
const prizeMoney = (amount?: Figure) => (Number(amount) ? `${amount}万` : amount)

/**
 * Used by the candidate layout and the winner layout of `company`. Each checkpoint adds two pairs
 * in a row, which puts both figures of a round on one line.
 */
const organiserSections = (unit: Detail): Section[] => [
  {
    title: '赛事信息',
    link: linkOf('竞赛规程', unit),
    facts: [
      ['比赛总奖金：', prizeMoney(unit.amount)],
      ['执裁单位：', unit.superior],
    ],
  },
  {
    title: '参赛数据',
    facts: [['收鸽总羽数：', unit.number]],
    pairs: unit.checkpoint?.flatMap(({ dove, homing }, index): Fact[] => {
      // Labels count from one: index 0 gives `第一关集鸽数：`. The string has numerals for five rounds.
      const numeral = '一二三四五'.charAt(index)
      return [
        [`第${numeral}关集鸽数：`, dove],
        [`第${numeral}关归巢数：`, homing],
      ]
    }),
  },
]

/**
 * `units` holds the words set after the pigeon count and the people count, in that order.
 * Candidates pass none and get bare figures.
 */
function raceSection(race: Detail, units: string[] = []): Section {
  // Tests the text and not the number, so a 0 is kept: 0 with `羽` gives `0羽`. An undefined or
  // empty figure gives no text, and no lone unit either.
  const counted = (figure: Figure | undefined, unit = '') => (`${figure ?? ''}` ? figure + unit : '')
  return {
    title: '赛事信息',
    link: linkOf(race.title, race),
    facts: [
      ['比赛模式：', raceModels.find(({ value }) => value === Number(race.model))?.text],
      ['预计比赛总奖金：', prizeMoney(race.amount)],
      ['预计收鸽总羽数：', counted(race.number, units[0])],
      ['预计参赛人数：', counted(race.people, units[1])],
    ],
  }
}

/**
 * Partial, so that a lookup by any string may be undefined for the type checker and callers must
 * deal with that.
 */
type Layouts = Partial<Record<string, (detail: Detail) => Intro>>

/**
 * `satisfies` keeps the literal keys that `CandidateKind` is made from; annotating the constant as
 * `Layouts` would widen them to `string`.
 */
const candidateLayouts = {
  auctioneer: ({ title, team, number, content }) => ({
    name: title,
    lines: [team],
    sections: [
      { title: '拍卖场次', plain: number },
      { title: '年度主要场次成绩介绍', markup: content },
    ],
  }),
  // Sets the shape itself, since `pictureOf` would give a square to a unit without checkpoints.
  company: (unit) => ({ shape: 'wide', name: unit.title, sections: organiserSections(unit) }),
  goods: ({ title, manufacturer_title, content }) => ({
    name: title,
    lines: [manufacturer_title],
    sections: [{ title: '产品介绍', markup: content }],
  }),
  house: ({ title, tel, address, content }) => ({
    sections: [
      { title: '鸽舍名称', plain: title },
      { title: '手机号码', plain: tel },
      { title: '所在地区', plain: address },
      { title: '鸽舍年度重要成绩简介', markup: content },
    ],
  }),
  science: ({ title, company, content }) => ({
    sections: [
      { title: '创新单位/个人名称', plain: company },
      { title: '创新内容', plain: title },
      { title: '创新说明', markup: content },
    ],
  }),
  race: (race) => ({ name: race.title, lines: [race.company], sections: [raceSection(race)] }),
} satisfies Layouts
export type CandidateKind = keyof typeof candidateLayouts

export const candidateIntro = (kind: CandidateKind, detail: Detail): Intro => ({
  ...pictureOf(kind, detail),
  ...candidateLayouts[kind](detail),
})

/**
 * An undefined or empty text shows as `暂无`, so the section keeps its title and has something below
 * it.
 */
const textSection = (title: string, text?: string): Section => ({ title, markup: text || '暂无' })
const reasonOf = ({ reason }: Detail) => textSection('获奖原因', reason)
/**
 * The first text becomes the name and the others the lines, in order. Empty ones turn into `--`
 * and keep their place: `named('A', '')` gives the name `A` and the lines `['--']`.
 */
const named = (...texts: (string | undefined)[]) => {
  const [name, ...lines] = texts.map((text) => text || '--')
  return { name, lines }
}

const winnerLayouts: Layouts = {
  // The same test as in `pictureOf`: checkpoints bring the wide picture and the race figures,
  // while a unit without them shows its reason beside a square one.
  company: (unit) =>
    unit.checkpoint?.length
      ? { ...standingOf(unit), ...named(unit.title), sections: organiserSections(unit) }
      : { name: unit.title, lines: [unit.desc], sections: [reasonOf(unit)] },
  // Badge, votes and race figures belong to a prize that was voted on; otherwise the reason takes
  // their place. `Number` accepts `vote` as 1 or as `'1'`.
  race: (race) => ({
    ...named(race.title, race.company),
    ...(Number(race.prize?.vote) === 1
      ? { ...standingOf(race), sections: [raceSection(race, ['羽', '人'])] }
      : { sections: [reasonOf(race)] }),
  }),
  goods: (product) => ({
    ...standingOf(product),
    ...named(product.title, product.manufacturer_title),
    sections: [textSection('产品介绍', product.content)],
  }),
  // A score above 0 adds a third line, for example `总分：95`. A missing score becomes NaN, which
  // fails the comparison, so that line is left out and not filled with `--`.
  house: ({ title, tel, address, score, content }) => ({
    ...named(title, tel, address, ...(Number(score) > 0 ? [`总分：${score}`] : [])),
    sections: [textSection('鸽舍年度重要成绩简介', content)],
  }),
  referee: (referee) => ({
    ...named(referee.title, refereeText(referee.level), referee.address),
    sections: [reasonOf(referee)],
  }),
  science: (innovation) => ({
    ...named(innovation.title, innovation.company),
    sections: [reasonOf(innovation)],
  }),
  auctioneer: (host) => ({
    ...standingOf(host),
    ...named(host.title, host.team),
    sections: [
      { title: '年度拍卖场次', aside: host.number },
      textSection('年度主要场次成绩介绍', host.content),
    ],
  }),
}

/**
 * For a kind without a layout the picture is skipped as well, which leaves an intro with no shape
 * and no sections.
 */
export function winnerIntro(kind: string, detail: Detail): Intro {
  const layout = winnerLayouts[kind]
  return layout ? { ...pictureOf(kind, detail), ...layout(detail) } : { sections: [] }
}

/**
 * None of these layouts sets a badge or votes, and plain values that are missing pass through as
 * they are, without the `--` of `named`.
 */
const winnerLayouts2018: Layouts = {
  company: (unit) => ({
    name: unit.title,
    sections: [...(unit.desc ? [{ title: '职务', plain: unit.desc }] : []), reasonOf(unit)],
  }),
  race: (race) => ({
    sections: [
      { title: '赛事名称', plain: race.title },
      { title: '办赛单位', plain: race.company },
      reasonOf(race),
    ],
  }),
  // Takes the reason from `content`, where the other kinds here read `reason`.
  house: ({ title, tel, address, content }) => ({
    sections: [
      { title: '鸽舍名称', plain: title },
      { title: '手机号码', plain: tel },
      { title: '所在地区', plain: address },
      textSection('获奖原因', content),
    ],
  }),
  // `refereeText` is called only for a level that `g_refereeLevel` has an entry for; otherwise the
  // section's value is the failed lookup's result.
  referee: (referee) => ({
    name: referee.title,
    sections: [
      { title: '裁判等级', plain: g_refereeLevel[Number(referee.level)] && refereeText(referee.level) },
      { title: '所在地区', plain: referee.address },
      reasonOf(referee),
    ],
  }),
  science: (innovation) => ({
    sections: [
      { title: '创新单位/个人名称', plain: innovation.company },
      { title: '创新内容', plain: innovation.title },
      reasonOf(innovation),
    ],
  }),
}

/**
 * Unlike `winnerIntro`, this keeps the picture for a kind without a layout and only leaves the
 * sections empty.
 */
export const winnerIntro2018 = (kind: string, detail: Detail): Intro => ({
  ...pictureOf(kind, detail),
  ...(winnerLayouts2018[kind]?.(detail) ?? { sections: [] }),
})
