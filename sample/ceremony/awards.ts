/*
 * Answers for the award ceremonies: the home page, a prize with its entries, a single candidate
 * and the voting guide. The step of a ceremony steers much of this, since it decides whether an
 * account's own submissions, the candidates or the winners are shown. Prizes point to their
 * ceremony, so a handler finds the prize or ceremony by key, reads the step from it and shapes the
 * entries for the client. The scenes at the end set the step of the sample's first ceremony, and
 * later requests follow it.
 */
import { Chosen, listKeys, Stage } from '../../src/ceremony/awards/award_tables'
import type {
  AwardBlock,
  AwardCandidateDetail,
  AwardCeremonyHome,
  AwardPrizeDetail,
  AwardRecord,
  HomeEntry,
} from '../../src/ceremony/awards/records'
import type { Feature, SampleRequest, Scene } from '../feature'
import { documentPage } from '../html'
import { cycle, found, matches, pageOf } from '../kit'
import { people, picture, sellers } from '../world'
import {
  CEREMONY,
  ceremoniesOf,
  entriesBy,
  prizeOf,
  prizesOf,
  rankingOf,
  VOTES_A_DAY,
  winnersOf,
  type Ceremony,
  type Prize,
} from './ceremonies'
import type { Entry } from './prizes'

const candidateCodes: Record<number, number> = { 1: 31, 2: 27, 3: 26, 5: 28, 9: 29, 10: 97 }
/**
 * Names the field for a prize's choices by its kind. A prize that is voted on needs an entry here,
 * or prizeDetail would file its choices under "undefined".
 */
const filterKeys: Record<number, string> = {
  1: 'filter_company',
  3: 'filter_manufacturer',
  5: 'filter_race',
  10: 'filter_autioneer',
}
const ARTICLE = { type: 25, unique_key: '311' }

const shareOf = (key: string) => ({
  share_url: `https://m.vexa.example/awards-${key}.html`,
  share_image: picture('trophy', 1),
})
/**
 * Rests on the sign-in alone: with an account the whole daily number, without one 0.
 */
const votesLeft = ({ session }: SampleRequest) => (session.account ? VOTES_A_DAY : 0)
/**
 * The path has to match the key under outside at the end.
 */
const liveAddress = ({ origins }: SampleRequest) => `${origins.outside}/ceremony-live.html`
/**
 * The first field that is neither null nor undefined wins, so the maker comes before company and
 * team. The grouping in pageOfEntries counts on that order.
 */
const secondLineOf = (entry: Entry) => entry.manufacturer_title ?? entry.company ?? entry.team ?? entry.desc

/** What anyone may see of an entry in a list. */
function listed(entry: Entry, hasPicture: boolean): Entry {
  // Fields are named one by one, so a new field of Entry stays out of the lists until it is added
  // here. The telephone needs a score other than 0.
  const { unique_key, product_key, title, company, manufacturer_title, desc, address, level, team } = entry
  const { serial_number, vote_number, score, rank } = entry
  const shown = { unique_key, product_key, title, company, manufacturer_title, desc, address, level, team }
  return {
    ...shown,
    serial_number,
    vote_number,
    score,
    rank,
    tel: score ? entry.tel : undefined,
    icon: hasPicture ? entry.icon : '',
  }
}

function blockOf(request: SampleRequest, prize: Prize): AwardBlock {
  const { step, year } = prize.ceremony
  const base: AwardRecord = {
    title: year === 2018 ? prize.about : prize.title,
    info: prize.about,
    type: 24,
    unique_key: prize.key,
  }
  // At the announcement the block is an array with the base alone; at the other steps it is an
  // object of base and list.
  if (step === Stage.announcement) return [base]
  const isOver = step === Stage.results
  const list = (isOver ? winnersOf(prize) : prize.entries).slice(0, 6).map((entry): HomeEntry => {
    const { title, unique_key, serial_number, vote_number, icon } = entry
    const type = prize.limit && candidateCodes[prize.kind]
    return {
      title,
      unique_key,
      serial_number,
      vote_number,
      type,
      info: secondLineOf(entry),
      image: prize.plain && !isOver ? '' : icon,
    }
  })
  return {
    base: { ...base, vote_limit: votesLeft(request), btn_url: isOver ? liveAddress(request) : '' },
    list,
  }
}

function homeOf(request: SampleRequest, ceremony: Ceremony): AwardCeremonyHome {
  const { key, year, step, title, suffix } = ceremony
  // Compared as objects, not by key: prizes must hold the very ceremony that ceremoniesOf returns.
  const prizes = prizesOf(request.sample).filter((prize) => prize.ceremony === ceremony)
  const link = (title: string, subtitle: string, type: number, unique_key: string) => ({
    title,
    image: picture('banner', unique_key, title, subtitle),
    type,
    unique_key,
  })
  // The title is looked up under the plain award, while the link carries award plus suffix, so
  // both keys must lead to a prize.
  const prizeLink = (award: string) =>
    link(prizeOf(request.sample, award).title.replace('年度', ''), '曜翎奖', 24, award + suffix)
  const logos = (from: number, to: number) =>
    sellers.slice(from, to).map(({ name, logo }) => ({ title: name, image: logo, ...ARTICLE }))
  const more = suffix
    ? []
    : [
        link('论坛话题征集', '说出你最关心的事', 122, 'huati'),
        link('2018盛典回顾', '重温荣耀时刻', 23, `${CEREMONY}2018`),
      ]
  // Steps count from 1, so step - 1 picks the caption. Each block is spread in under its award's
  // name; an award called partner or support would be overwritten by the logos after it.
  return {
    info: { year: `${year}`, step, title, signup_activity_unique_key: `luntan${suffix}`, ...shareOf(key) },
    theme: [
      {
        image: picture(
          'carousel',
          5,
          title,
          cycle(['奖项公示 欢迎自荐', '候选名单公布 等你投票', '获奖名单揭晓'], step - 1),
        ),
      },
    ],
    carousel: [
      link('盛典快讯', '评选动态早知道', ARTICLE.type, ARTICLE.unique_key),
      prizeLink('achievement'),
      prizeLink('feed'),
    ],
    menu: [...['house', 'auctioneer', 'referee', 'training'].map(prizeLink), ...more].map((item) => ({
      ...item,
      width: 360,
      height: 144,
    })),
    activity: [{ title: '与名家面对面，共话赛鸽产业' }],
    judges: people.slice(-6).map(({ name, portrait }, index) => ({
      title: name,
      image: portrait,
      info: cycle(['评委会主任', '国家级裁判', '协会竞赛委员会委员'], index),
    })),
    ...Object.fromEntries(prizes.map((prize) => [prize.award, blockOf(request, prize)])),
    partner: logos(0, 2),
    special: logos(2, 5),
    support: logos(5, 9),
    cooperation: ['赛鸽周刊', '鸽友之声', '飞翔视界'].map((name, index) => ({
      title: name,
      image: picture('seller', 20 + index, name),
      ...ARTICLE,
    })),
  }
}

const ownEntries = (prize: Prize, account = '') => {
  const entries = entriesBy(prize, account)
  // Products go out grouped under their maker. An account that prize.makers does not know gets an
  // empty list.
  if (prize.kind !== Chosen.product) return entries
  return prize.makers.has(account) ? [{ info: prize.makers.get(account), product_list: entries }] : []
}

function pageOfEntries({ form }: SampleRequest, prize: Prize) {
  const isOver = prize.ceremony.step === Stage.results
  // The first case that holds decides: the ranking if asked for, then winners, then nothing for a
  // secret prize. A secret prize thus shows its winners once the results are out.
  const all = form.candidate
    ? rankingOf(prize)
    : isOver
      ? winnersOf(prize)
      : prize.secret
        ? []
        : prize.entries
  // Serial numbers are compared as three digits, 7 as 007.
  const wanted = all.filter(
    (entry) =>
      matches(form.keyword, entry.title, secondLineOf(entry), `${entry.serial_number}`.padStart(3, '0')) &&
      (!form.manufacturer || entry.manufacturer_title === form.manufacturer),
  )
  const hasPictures = !prize.plain || (isOver && prize.kind === Chosen.unit)
  const page = pageOf(wanted, form.page, isOver ? 30 : 20).map((entry) => listed(entry, hasPictures))
  if (prize.kind !== Chosen.product) return page
  // Grouped after paging, so a page counts products, and a maker may turn up again on the next. A
  // product with a company but no manufacturer_title would fall out, as its group is named after
  // the company.
  return [...new Set(page.map(secondLineOf))].map((title) => ({
    info: { title },
    product_list: page.filter(({ manufacturer_title }) => manufacturer_title === title),
  }))
}

function prizeDetail(request: SampleRequest, prize: Prize): AwardPrizeDetail {
  const { key, title, about, kind, limit, voted, secret, ceremony } = prize
  const { step, year } = ceremony
  const { account } = request.session
  const listKey = listKeys[kind as keyof typeof listKeys]
  // Taken from all entries, not the page, so the filters stay whole while the user pages through.
  // Units are chosen by their own title, others by the second line; blanks are dropped below.
  const choices = new Set(
    prize.entries.map((entry) => (kind === Chosen.unit ? entry.title : secondLineOf(entry))),
  )
  const how = `${limit ? `公示期间接受自荐，每位会员限报${limit}项` : '候选由各地协会推荐'}，${voted ? '按微信通道的票数排名' : '由评委会评定'}。`
  // A kind missing from listKeys gets no list at all. During the announcement the list holds the
  // account's own submissions, otherwise the paged entries.
  return {
    info: { step, year: `${year}` },
    prize: {
      unique_key: key,
      title,
      content: `<p>${about}</p><h3>评选办法</h3><p>${how}</p>`,
      chosen_type: kind,
      source: limit ? 2 : 1,
      source_limit: limit,
      show_chosen: secret ? 0 : 1,
      show_detail: limit ? 1 : 0,
      vote: voted ? 1 : 0,
      url_info: step === Stage.results ? liveAddress(request) : '',
      ...shareOf(key),
    },
    vote_limit: votesLeft(request),
    house_score: entriesBy(prize, account)[0]?.score,
    ...(listKey && {
      [listKey]: step === Stage.announcement ? ownEntries(prize, account) : pageOfEntries(request, prize),
    }),
    ...(voted && { [filterKeys[kind]!]: [...choices].filter(Boolean).map((title) => ({ title })) }),
  }
}

function candidateDetail(request: SampleRequest): AwardCandidateDetail {
  const { key } = request.keys
  const isIt = ({ unique_key }: Entry) => unique_key === key
  // The kind in the path is not read: the entry is sought by key through the prizes in turn, so
  // entry keys must differ between prizes, or the first match wins.
  const prize = found(
    prizesOf(request.sample).find(({ entries }) => entries.some(isIt)),
    2706,
  )
  const entry = prize.entries.find(isIt)!
  const { content, url, urlInfo, number, amount, people, model, superior, checkpoint } = entry
  const particulars = { content, url, urlInfo, number, amount, people, model, superior, checkpoint }
  return {
    ...listed(entry, true),
    ...particulars,
    ...shareOf(key!),
    prize: { title: prize.title, unique_key: prize.key, vote: prize.voted ? 1 : 0 },
    award: { title: prize.ceremony.title },
    voted: votesLeft(request),
    reason: `<p>${entry.title}在${prize.ceremony.year}年度表现突出，深受鸽友认可，经评委会审定，授予“${prize.title}”。</p>`,
  }
}

const stage = (label: string, step: number): Scene => ({
  label,
  play(sample) {
    // Set in place, since prizes point to this very object: a replaced ceremony would no longer
    // pass the comparison in homeOf.
    ceremoniesOf(sample)[0].step = step
    return '重新打开颁奖盛典即可看到'
  },
})

export default {
  routes: {
    'GET awards-{key}.html': (request) =>
      homeOf(
        request,
        found(
          ceremoniesOf(request.sample).find(({ key }) => key === request.keys.key),
          2701,
        ),
      ),
    'POST awards-prize-{key}.html': (request) =>
      prizeDetail(request, prizeOf(request.sample, request.keys.key)),
    'GET awards-{kind:company|race|goods|house|referee|science|auctioneer}-{key}.html': candidateDetail,
    'POST awards-voteshow-{key}.html': ({ sample, keys }) => ({
      title: prizeOf(sample, keys.key).title,
      advertisement: [
        {
          image: picture('carousel', 5, '微信投票指南', `每人每天${VOTES_A_DAY}票`),
          width: 750,
          height: 440,
          ...ARTICLE,
        },
      ],
    }),
  },
  outside: {
    'ceremony-live.html': documentPage('颁奖现场', '曜翎奖颁奖盛典图文回放', {
      开场: '各地鸽友齐聚一堂。',
      颁奖: '各奖项依次揭晓。',
    }),
  },
  scenes: {
    颁奖盛典: {
      ceremonyAnnouncement: stage('公示阶段', Stage.announcement),
      ceremonyCandidates: stage('候选阶段', Stage.candidates),
      ceremonyResults: stage('结果阶段', Stage.results),
    },
  },
} satisfies Feature
