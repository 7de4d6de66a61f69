/*
 * Runs campaigns in which a user shares an article and friends add points to that user's entry.
 * campaignsOf builds the campaigns for a sample, and the routes, the web page and the scenes
 * change the same objects: join adds a member, help adds a point, award picks the winners. shown
 * turns a campaign and an optional user into the app's answer. The counter `helps` stands in for
 * time when points are compared, so it must rise with every join and new point.
 */
import type {
  Admission,
  MyShareAnswer,
  ShareActivity,
  ShareArticle,
  ShareLink,
  ShareRankAnswer,
} from '../../../src/activities/sharing/share'
import type { User } from '../../account/users'
import { Failure, kept, type Feature, type Origins } from '../../feature'
import { htmlPage } from '../../html'
import { DAY, found, pageOf, seeded, times } from '../../kit'
import { escapeText } from '../../pictures/kit'
import type { Sample } from '../../sample'
import { book, yuanText } from '../../wallet/ledger'
import { daysFromNow, people, picture } from '../../world'

interface Member {
  user: User
  /** Each has added a point. */
  friends: Set<string>
  /** When the points were reached, and when the threshold, in the order of all help. */
  reached: number
  /**
   * The value of `helps` at the moment of qualifying. It is at least 1, so its truth tells whether
   * the member qualified.
   */
  qualified?: number
  /**
   * Set by award for winners; absent means nothing won.
   */
  cents?: number
}

interface Campaign {
  key: string
  title: string
  /** Yuan, shared evenly among the rewarded places. */
  total: number
  admission: Admission
  start: number
  end: number
  /**
   * Doubles as the mark that the winners were chosen.
   */
  paidAt?: number
  members: Member[]
  helps: number
}

/**
 * Both rules demand `need` points. Rule 1 then rewards by rank, the other by who got there first.
 */
const RANKED = { rule: 1, people: 5, need: 3 }
const THRESHOLD = { rule: 2, people: 20, need: 8 }

type Row = [key: string, title: string, total: number, admission: Admission, from: number, to: number]
/**
 * Days count from now, and a negative end is over. 'eye' ended less than a day ago, so it stays
 * unpaid until the settling scene awards it.
 */
const ROWS: Row[] = [
  ['winter', '冬季鸽舍管理的六个要点', 500, RANKED, -4, 6.3],
  ['stray', '捡到迷途赛鸽，可以这样帮它回家', 200, THRESHOLD, -8, 12],
  ['spring', '春赛备战：从家飞到百公里', 800, RANKED, 9, 30],
  ['eye', '新手看鸽眼，先记住这三点', 300, RANKED, -15, -0.4],
  ['ring', '一枚足环的诞生', 600, THRESHOLD, -40, -25],
]

/**
 * Joining twice returns the existing member. A new one takes the next number of `helps`, so
 * members without points rank by the order of joining.
 */
function join(campaign: Campaign, user: User) {
  if (!memberOf(campaign, user))
    campaign.members.push({ user, friends: new Set(), reached: ++campaign.helps })
  return memberOf(campaign, user)!
}

/** Tells whether the friend is a new one. */
function help(campaign: Campaign, member: Member, friend: string) {
  // A repeated name changes neither the points nor the order.
  if (member.friends.has(friend)) return false
  member.friends.add(friend)
  member.reached = ++campaign.helps
  // Keeps the first crossing: with a need of 3, the third friend sets it and the fourth leaves it.
  if (member.friends.size >= campaign.admission.need) member.qualified ??= member.reached
  return true
}

const memberOf = ({ members }: Campaign, user?: User) => members.find((member) => member.user === user)

/**
 * Equal points go to the one who reached them sooner. toSorted leaves `members` in the order of
 * joining.
 */
const rankingOf = ({ members }: Campaign) =>
  members.toSorted((one, other) => other.friends.size - one.friends.size || one.reached - other.reached)

function award(campaign: Campaign, time: number) {
  const { rule, people } = campaign.admission
  const qualified = rankingOf(campaign).filter((member) => member.qualified)
  if (rule !== 1) qualified.sort((one, other) => one.qualified! - other.qualified!)
  const winners = qualified.slice(0, people)
  // Divided by the places, not by the winners: 500 yuan over 5 places give 10000 cents each even
  // when fewer qualify. Nothing is booked here; that is the caller's part.
  for (const winner of winners) winner.cents = (campaign.total * 100) / people
  campaign.paidAt = time
  return winners
}

const campaignsOf = kept((sample) =>
  ROWS.map(([key, title, total, admission, from, to]) => {
    const [start, end] = [daysFromNow(from), daysFromNow(to)]
    const campaign: Campaign = { key, title, total, admission, start, end, members: [], helps: 0 }
    const chance = seeded(key)
    // The first fancier has yet to join the first one.
    const users = from > 0 ? [] : sample.users.slice(key === 'winter' ? 1 : 0, people.length)
    users.forEach((user, place) => {
      const member = join(campaign, user)
      // The first user gets 9 points, enough for both thresholds, and the others a seeded number.
      // The names differ by index, so each one counts.
      times(place ? chance.whole(0, 12) : 9, (index) => help(campaign, member, `鸽友${index}`))
    })
    // A campaign that ended more than a day ago starts out awarded.
    if (to < -1) award(campaign, end + DAY / 2)
    return campaign
  }),
)

const campaignOf = (sample: Sample, key?: string) =>
  found(
    campaignsOf(sample).find((campaign) => campaign.key === key),
    3200,
  )

/**
 * The end itself is already outside, which matches `is_end` in shown.
 */
const isRunning = ({ clock }: Sample, { start, end }: Campaign) => start <= clock.now() && clock.now() < end

function shown({ clock }: Sample, campaign: Campaign, user?: User): ShareActivity {
  const { key: unique_key, title, total, admission, start, end, paidAt, members } = campaign
  // Without a user no member is found, so `is_join` is 0 and likes and rank stay undefined.
  const member = memberOf(campaign, user)
  return {
    unique_key,
    title,
    total,
    admission,
    start_time: start,
    end_time: end,
    end_interval_seconds: Math.max(0, end - clock.now()),
    is_start: start <= clock.now(),
    is_end: end <= clock.now(),
    is_reward: Boolean(paidAt),
    is_join: member ? 1 : 0,
    reward_desc: `总奖金按获奖名额平分，每人<b>${total / admission.people}元</b>。`,
    likes: member?.friends.size,
    rank: member && rankingOf(campaign).indexOf(member) + 1,
    complete: members.filter(({ qualified }) => qualified).length,
  }
}

const contentOf = ({ key, title }: Campaign, origins: Origins) =>
  `<p>“${title}”是近来鸽友们问得最多的话题。协会请几位老鸽友把多年的心得整理出来，供大家参考。</p>
  <img src="${origins.app}/static${picture('loft', key)}" alt="">
  <p>养鸽没有捷径，贵在每天观察。清晨看粪便和食量，傍晚看家飞的状态，有变化就记下来，日子久了自然心中有数。</p>
  <p>觉得有用，就分享给身边的鸽友吧。</p>`

export default {
  routes: {
    'GET share-hall-{page}.html': ({ sample, session, keys }) =>
      pageOf(campaignsOf(sample), keys.page, 20).map((campaign) =>
        shown(sample, campaign, sample.findUser(session.account)),
      ),

    'POST my-share.html': ({ sample, user, form }): MyShareAnswer => {
      const all = campaignsOf(sample).filter((campaign) => memberOf(campaign, user))
      const centsIn = (campaign: Campaign) => memberOf(campaign, user)!.cents ?? 0
      const progress = all.filter((campaign) => isRunning(sample, campaign))
      const reward = all.filter(centsIn)
      const total = yuanText(reward.reduce((sum, campaign) => sum + centsIn(campaign), 0))
      // Awarded campaigns, with null for one where the user won nothing. They are numbered before
      // paging, so the numbers run on from page to page.
      const incomes = all
        .filter(({ paidAt }) => paidAt)
        .map((campaign, index) => ({
          number: index + 1,
          unique_key: campaign.key,
          title: campaign.title,
          reward: centsIn(campaign) ? { amount: yuanText(centsIn(campaign)), time: campaign.paidAt! } : null,
        }))
      const listed = form.scene === 'progress' ? progress : form.scene === 'reward' ? reward : all
      const rows: MyShareAnswer['list'] =
        form.scene === 'total' ? incomes : listed.map((campaign) => shown(sample, campaign, user))
      return {
        nav: { all: all.length, progress: progress.length, reward: reward.length, total },
        list: pageOf(rows, form.page, 20),
      }
    },

    'GET share-{key}.html': ({ sample, keys, origins }): ShareArticle => {
      const campaign = campaignOf(sample, keys.key)
      return {
        ...shown(sample, campaign),
        content: contentOf(campaign, origins),
        source: '协会中心',
        source_url: 46,
        time: Math.min(campaign.start, daysFromNow(-1)),
        browse: 120 + campaign.helps * 7,
      }
    },

    'POST share-detail-{key}.html': ({ sample, keys }) => shown(sample, campaignOf(sample, keys.key)),

    'POST share-join-{key}.html': ({ sample, user, keys, origins }): ShareLink => {
      const campaign = campaignOf(sample, keys.key)
      if (user.data.ass_manager) throw new Failure(3205)
      if (!isRunning(sample, campaign)) throw new Failure(sample.clock.now() < campaign.start ? 3204 : 3203)
      join(campaign, user)
      return {
        url: `${origins.web}/wap/share-${campaign.key}-${user.data.account}.html`,
        title: campaign.title,
        image: picture('loft', campaign.key),
        desc: `${user.data.nickname}邀请您帮忙加人气`,
      }
    },

    'POST share-rank-{key}.html': ({ sample, session, keys, form }): ShareRankAnswer => {
      const campaign = campaignOf(sample, keys.key)
      const ranking = rankingOf(campaign)
      // Built for the whole ranking before paging, so `own` is found even when it lies on another
      // page. For someone who has not joined, index -1 gives undefined.
      const entries = ranking.map(({ user, friends, cents }, index) => ({
        rank: index + 1,
        nickname: user.data.nickname,
        likes: friends.size,
        reward_num: cents ? `${cents / 100}元` : null,
      }))
      return {
        info: shown(sample, campaign),
        own: entries[ranking.findIndex(({ user }) => user.data.account === session.account)],
        list: pageOf(entries, form.page, 20),
      }
    },
  },

  web: {
    'share-{key}-{account}.html': ({ sample, keys, form, origins }) => {
      const campaign = campaignOf(sample, keys.key)
      const member = found(memberOf(campaign, sample.findUser(keys.account)))
      // The page's form has no action, so the browser sends `friend` back to this address. A blank
      // name only shows the page.
      const friend = `${form.friend ?? ''}`.trim()
      let note = ''
      if (!isRunning(sample, campaign)) note = '活动已结束。'
      else if (friend) note = help(campaign, member, friend) ? '人气+1，谢谢您！' : '您已经帮过忙了。'
      return htmlPage(
        campaign.title,
        `<h1>${campaign.title}</h1>${contentOf(campaign, origins)}
        <h2>${escapeText(member.user.data.nickname ?? '')}的人气：${member.friends.size}</h2><p>${note}</p>
        <form><input name="friend" placeholder="您的称呼" required> <button>帮助加人气</button></form>`,
      )
    },
  },

  scenes: {
    分享有礼: {
      friendsHelp: {
        label: '五位好友帮忙加人气',
        play(sample, user) {
          const joined = campaignsOf(sample).filter((one) => isRunning(sample, one) && memberOf(one, user))
          // The name takes the current `helps`, which each help raises, so the five friends
          // differ, say 好友30 to 好友34, and playing again adds five more.
          for (const campaign of joined)
            times(5, () => help(campaign, join(campaign, user!), `好友${campaign.helps}`))
          if (!joined.length) return '请先登录并分享一篇活动文章'
        },
      },
      settleShares: {
        label: '已开始的活动截止并发奖',
        play(sample) {
          const now = sample.clock.now()
          for (const campaign of campaignsOf(sample).filter(({ start, paidAt }) => start <= now && !paidAt)) {
            // Closes a running campaign now but leaves an earlier end alone. award then sets
            // `paidAt`, so a second play pays nobody again.
            campaign.end = Math.min(campaign.end, now)
            for (const { user, cents } of award(campaign, now)) book(sample, user, cents!, '分享有礼奖励')
          }
        },
      },
    },
  },
} satisfies Feature
