/*
 * Serves a voting activity from in-memory sample data: items with fixed candidates, plus the
 * voters gathered while the sample runs. A vote is nothing more than adding the user to a
 * candidate's set; counts, ranks and voted flags are derived from those sets whenever a request
 * asks for them. Routes that start from a candidate's key search the flattened pairs of item and
 * candidate, which relies on keys being unique across items.
 */
import type {
  VoteActivity,
  VoteCandidate,
  VoteCandidateDetail,
  VoteCandidatePage,
  VoteItem,
  VoteSearchResult,
} from '../../../src/activities/votes/vote'
import type { User } from '../../account/users'
import { Failure, kept, type Feature, type SampleRequest } from '../../feature'
import { cycle, found, matches, pageOf, seeded, times } from '../../kit'
import type { Sample } from '../../sample'
import { clubs, daysFromNow, lofts, people, personOf, picture, pigeons } from '../../world'

export const VOTE = 'best'

type Entrant = [name: string, icon: string, intro: string]

const BIRD_RULES = `本奖项面向本年度在协会备案赛事中获得前一百名的赛鸽，由鸽主自荐，经赛事部核对足环与成绩后入围。
一、每位会员可为多羽赛鸽投票，同一羽只能投一次。
二、得票前十名进入终评，票数相同时编号靠前者优先。
三、终评由裁判委员会结合赛绩、血统与体型综合评定。
四、发现刷票的，取消该候选鸽的参评资格。
五、获奖名单在投票结束后七个工作日内公布，奖杯在年度颁奖盛典上颁发。`

function item(key: string, title: string, [from, to]: number[], content: string, entrants: Entrant[]) {
  const chance = seeded(key)
  // Numbers count from 1 and form the key, so the third bird is `bird3`. `earlier` is a starting
  // count with no users behind it: an item that begins in the future, such as `club` at 10 days,
  // gets 0, while the others draw between 100 and 190.
  const candidates = entrants.map(([name, icon, intro], index) => ({
    key: `${key}${index + 1}`,
    number: index + 1,
    name,
    icon,
    intro,
    earlier: from! > 0 ? 0 : chance.whole(100, 190),
    voters: new Set<User>(),
  }))
  return { key, title, content, start: daysFromNow(from!), end: daysFromNow(to!), candidates }
}

const itemsOf = kept(() => [
  item(
    'bird',
    '年度人气赛鸽',
    [-6, 9.4],
    BIRD_RULES,
    times(46, (index) => {
      const { name, bloodline, owner, plumage } = cycle(pigeons, index)
      const intro = `${personOf(owner).loftName}选送，羽色${plumage}。${bloodline}。`
      // Past the end of the list the birds come round again, and the suffix keeps a repeat apart
      // from the first. One suffix is enough for 46 entrants as long as there are at least 23
      // birds; a third round would repeat names.
      return [index < pigeons.length ? name : `${name}二代`, picture('pigeon', index), intro]
    }),
  ),
  item(
    'loft',
    '最受信赖公棚',
    [-6, 15],
    '从饲养管理、训放公开和奖金兑现三方面，选出您最信赖的公棚。',
    lofts.map(({ name, cover, introduction }) => [name, cover, introduction]),
  ),
  item(
    'club',
    '活力俱乐部',
    [10, 25],
    '表彰办赛规范、会员活跃的俱乐部。',
    clubs.map(({ name, cover, introduction }) => [name, cover, introduction]),
  ),
  item(
    'fancier',
    '热心鸽友',
    [-40, -10],
    '感谢救助迷途赛鸽、帮助新手的鸽友。',
    people.slice(0, 6).map(({ name, portrait, loftName }) => [name, portrait, `${loftName}的主人。`]),
  ),
])

type Item = ReturnType<typeof item>
type Candidate = Item['candidates'][number]

const votesOf = ({ earlier, voters }: Candidate) => earlier + voters.size
/**
 * `toSorted` copies, so `item.candidates` stays in number order. The sort is stable, so with equal
 * votes the lower number comes first.
 */
const byVotes = ({ candidates }: Item) => candidates.toSorted((one, other) => votesOf(other) - votesOf(one))
/**
 * 0 before the start, 1 while voting is open, both boundary moments included, and 2 after the end.
 */
const statusOf = ({ clock }: Sample, { start, end }: Item) =>
  clock.now() < start ? 0 : clock.now() > end ? 2 : 1

function shownCandidate(user: User, item: Item, candidate: Candidate): VoteCandidate {
  const { key: unique_key, icon, number, name, voters } = candidate
  const record_number = votesOf(candidate)
  // The candidate is found by identity, so it must come from this very item. Without votes there
  // is no rank, or an item not yet begun would show places decided by number alone.
  const rank = record_number ? byVotes(item).indexOf(candidate) + 1 : null
  return { unique_key, icon, number, name, record_number, rank, voted: Number(voters.has(user)) }
}

const shownItems = ({ sample, user, origins }: SampleRequest) =>
  itemsOf(sample).map((item): VoteItem => {
    const { key: unique_key, title, content, start, end, candidates } = item
    // Half the candidates, rounded down and ten at most, become finalists: 46 give 10, six give 3.
    // The icon is that of candidate number 1, so an item needs at least one candidate.
    return {
      unique_key,
      title,
      content,
      start_time: start,
      end_time: end,
      app_icon: `${origins.app}/static${candidates[0]!.icon}`,
      status: statusOf(sample, item),
      voted: Number(candidates.some(({ voters }) => voters.has(user))),
      finalists_count: Math.min(10, candidates.length >> 1),
      candidate_number: candidates.length,
      record_number: candidates.reduce((sum, candidate) => sum + votesOf(candidate), 0),
    }
  })

const entriesOf = (sample: Sample) =>
  itemsOf(sample).flatMap((item) => item.candidates.map((candidate) => ({ item, candidate })))

const entryOf = (sample: Sample, key?: string) =>
  found(
    entriesOf(sample).find(({ candidate }) => candidate.key === key),
    1201,
  )

export default {
  routes: {
    'GET activity-{key}.html': (request): VoteActivity => {
      if (request.keys.key !== VOTE) throw new Failure(1200)
      const app_icon = picture('banner', 13, '鸽友之选 年度评选', '为你心中的冠军投上一票')
      return { activity: { app_icon }, item: shownItems(request) }
    },

    'POST candidate-{item}-{page}.html': (request): VoteCandidatePage => {
      const { sample, user, keys, form } = request
      const item = found(
        itemsOf(sample).find(({ key }) => key === keys.item),
        1200,
      )
      // Order '2' keeps the candidates by number; any other value, or none, sorts them by votes.
      const page = pageOf(form.order === '2' ? item.candidates : byVotes(item), keys.page, 20)
      return {
        activity: VOTE,
        item: shownItems(request),
        candidate: page.map((candidate) => shownCandidate(user, item, candidate)),
      }
    },

    'POST candidate-search-{activity}-{page}.html': ({ sample, user, keys, form }): VoteSearchResult[] => {
      if (keys.activity !== VOTE) throw new Failure(1200)
      // The search runs over the candidates of all items, so the hits carry their item's key,
      // title and status.
      const hits = entriesOf(sample).filter(({ candidate }) =>
        matches(form.keyword, candidate.name, candidate.number),
      )
      return pageOf(hits, keys.page, 20).map(({ item, candidate }) => ({
        ...shownCandidate(user, item, candidate),
        item_id: item.key,
        item_name: item.title,
        item_status: statusOf(sample, item),
      }))
    },

    'POST candidate-detail-{key}.html': ({ sample, user, keys }): VoteCandidateDetail => {
      const { item, candidate } = entryOf(sample, keys.key)
      return {
        ...shownCandidate(user, item, candidate),
        status: statusOf(sample, item),
        intro: candidate.intro,
      }
    },

    'POST candidate-voted-{key}.html': ({ sample, user, keys }) => {
      const { item, candidate } = entryOf(sample, keys.key)
      const status = statusOf(sample, item)
      // Status 0, not yet open, becomes 1202, and status 2, already over, becomes 1203.
      if (status !== 1) throw new Failure(status ? 1203 : 1202)
      // Checked per candidate, so a user may vote for several in one item. Without it the set
      // would swallow a repeated vote silently.
      if (candidate.voters.has(user)) throw new Failure(1204)
      candidate.voters.add(user)
    },
  },
} satisfies Feature
