/*
 * Runs the prize guesses from answering to payment. The guesses of a sample are made once from
 * ROWS with times around the present, and statusOf combines their stage with the clock. An answer
 * is checked completely, then raises the crowd counts and stores an entry with the user's places.
 * outcomesOf judges an entry for both the display and the payment, so the two can't differ. The
 * scene settles what has begun, after which the results show.
 */
import type {
  GuessActivity,
  GuessListItem,
  GuessRecord,
  MyGuessItem,
} from '../../../src/activities/guesses/guess'
import type { User } from '../../account/users'
import { Failure, kept, type Feature } from '../../feature'
import { htmlPage } from '../../html'
import { cycle, DAY, found, HOUR, pageOf, seeded } from '../../kit'
import type { Sample } from '../../sample'
import { daysFromNow, lofts, picture } from '../../world'
import { givePrize, type Reward } from '../raffles/prizes'

interface Question {
  desc: string
  /**
   * Runs parallel to crowd: the same index means the same option in both, and in truth.
   */
  options: string[]
  /** How many have chosen each option. */
  crowd: number[]
  /** The index of the option that will turn out right. */
  truth: number
  reward: Reward
  /** Only so many of the first who chose it are rewarded. */
  limit?: number
}

interface Entry {
  time: number
  /** For each question: the option's index, and how many had chosen it with this user. */
  picks: { option: number; place: number }[]
}

interface Guess {
  key: string
  title: string
  /**
   * Type 1 rewards single questions, type 2 only getting all of them right, and type 3 both.
   */
  type: 1 | 2 | 3
  start: number
  end: number
  /** What the clock doesn't tell: just created, published, or rewarded. */
  stage?: 0 | 3 | 4
  questions: Question[]
  /**
   * Keyed by the user object, which allows one entry for each user.
   */
  entries: Map<User, Entry>
}

/**
 * Marks the bonus among the records, whose other ids are the question numbers counted from 1.
 */
const BONUS_ID = 100
const cash = (amount: number): Reward => ({ name: `${amount}元现金`, category: 2, amount })
const COUPON: Reward = { name: '20元优惠券', category: 3, amount: 20 }
const BONUS: Reward = { name: '比赛混合粮', category: 1, express: true }

/**
 * A function, so that every guess gets arrays of its own. Answers and the reset for future guesses
 * write into crowd, which would otherwise change all guesses at once.
 */
const QUESTIONS = (): Question[] => [
  {
    desc: '决赛冠军的分速是多少？',
    options: ['1200米/分以下', '1200至1400米/分', '1400米/分以上'],
    crowd: [36, 10482, 58],
    truth: 1,
    reward: cash(5),
    limit: 100,
  },
  {
    desc: '冠军鸽是雄鸽还是雌鸽？',
    options: ['雄鸽', '雌鸽'],
    crowd: [6120, 4456],
    truth: 0,
    reward: COUPON,
  },
]

/**
 * from and to are days relative to now. Without a stage the clock decides, so next, which starts
 * in 1.3 days, has status 1 and closed has -1.
 */
type Row = [key: string, type: Guess['type'], from: number, to: number, stage?: Guess['stage']]
const ROWS: Row[] = [
  ['final', 3, -2, 5],
  ['double', 2, -1, 8],
  ['next', 1, 1.3, 9],
  ['draft', 1, 12, 20, 0],
  ['closed', 1, -9, -1],
  ['published', 3, -16, -6, 3],
  ['paid', 3, -30, -20, 4],
  ['missed', 2, -50, -40, 4],
]

export const guessesOf = kept((sample) =>
  ROWS.map(([key, type, from, to, stage], index): Guess => {
    const guess: Guess = {
      key,
      type,
      stage,
      start: daysFromNow(from),
      end: daysFromNow(to),
      title: `${cycle(lofts, index).name}决赛竞猜`,
      questions: QUESTIONS(),
      entries: new Map(),
    }
    // Nobody can have chosen anything before the start.
    if (from > 0) for (const { crowd } of guess.questions) crowd.fill(0)
    // The first fancier has taken part in the past ones.
    if (to < 0) {
      // Right on the first question and wrong on the second, where 1 - truth works because it has
      // two options. Place 7 lies within the limit of 100, so types 1 and 3 pay the first reward,
      // but the bonus is never earned.
      const picks = guess.questions.map(({ truth }, at) => ({ option: at ? 1 - truth : truth, place: 7 }))
      guess.entries.set(sample.users[0]!, { time: guess.start + seeded(key).whole(HOUR, DAY), picks })
    }
    return guess
  }),
)

const guessOf = (sample: Sample, key?: string) =>
  found(
    guessesOf(sample).find((guess) => guess.key === key),
    3000,
  )

function statusOf({ clock }: Sample, { stage, start, end }: Guess) {
  // A stage wins over the clock, and ?? lets the draft's 0 count as one. Otherwise 1 is before the
  // start, 2 is running, including the very second of the end, and -1 is over.
  return stage ?? (clock.now() < start ? 1 : clock.now() <= end ? 2 : -1)
}

/** What an entry has earned with each question, and with all together. */
function outcomesOf({ type, questions }: Guess, { picks }: Entry) {
  // Being right and being rewarded are separate: place 101 with a limit of 100 has won set but no
  // reward. In type 2 single questions never carry one. A question without a limit rewards any
  // place.
  const singles = questions.map(({ truth, reward, limit = Infinity }, index) => {
    // Picks have to be in the order of the questions, which the answer route ensures.
    const { option, place } = picks[index]!
    const won = option === truth
    return {
      id: index + 1,
      option,
      won,
      limit,
      reward: won && type !== 2 && place <= limit ? reward : undefined,
    }
  })
  const won = singles.every((single) => single.won)
  // The bonus has no option of its own; -1 becomes a betting_num of 0 in recordsOf.
  const bonus = { id: BONUS_ID, option: -1, won, limit: Infinity, reward: won ? BONUS : undefined }
  return type === 1 ? singles : [...singles, bonus]
}

/** By a prize's category: its reward type, and where it goes. */
const PAID_AS: Record<number, [type: number, target: string]> = {
  1: [4, '请到“我的奖品”填写收货地址'],
  2: [1, '账户余额'],
  3: [3, '优惠券'],
}

function recordsOf(guess: Guess, entry: Entry): GuessRecord[] {
  // Before stage 4 a record tells just the question and the chosen option, counted from 1. Whether
  // it was right and what it earned is added after settlement.
  return outcomesOf(guess, entry).map(({ id, option, won, limit, reward }) => ({
    project_id: id,
    betting_num: option + 1,
    ...(guess.stage === 4 && {
      status: won ? 1 : 2,
      reward_type: reward ? PAID_AS[reward.category]![0] : null,
      reward_detail: reward?.name,
      reward_target: reward && PAID_AS[reward.category]![1],
      reward_limit_detail: won && !reward ? { desc: `奖励限前${limit}名，您未能获奖。` } : undefined,
    }),
  }))
}

function settle(sample: Sample, guess: Guess) {
  // The new stage keeps the scene from picking this guess again, so prizes are given once.
  guess.stage = 4
  // A running guess ends now, while one that is already over keeps its earlier end.
  guess.end = Math.min(guess.end, sample.clock.now())
  for (const [user, entry] of guess.entries)
    for (const { reward } of outcomesOf(guess, entry))
      if (reward) givePrize(sample, user, reward, guess.title)
}

export default {
  routes: {
    'GET guess-{page}.html': ({ sample, keys }) =>
      pageOf(guessesOf(sample), keys.page, 20).map((guess): GuessListItem => {
        const { key, title, type, start, end } = guess
        return {
          key,
          title,
          start_time: start,
          end_time: end,
          ...(type === 2 ? { r_type: 4 } : type === 1 ? { r_type: 3 } : { r_type: 1, total: 500 }),
          status: statusOf(sample, guess),
          start_interval_seconds: Math.max(0, start - sample.clock.now()),
        }
      }),

    'GET my-guess-{page}.html': ({ sample, user, keys }) => {
      const mine = guessesOf(sample).flatMap((guess): MyGuessItem[] => {
        const entry = guess.entries.get(user)
        if (!entry) return []
        // Unsettled entries have no reward_type and settled ones without a reward have null, so
        // both drop out here. The entry is still listed, with an empty reward_detail.
        const won = recordsOf(guess, entry).filter(({ reward_type }) => reward_type)
        const reward_detail = won.map((record) => record.reward_detail).join('、')
        const { key: unique_key, title, type, stage } = guess
        const reward_type = won[0]?.reward_type
        return [
          { unique_key, title, type, time: entry.time, bReward: stage === 4, reward_type, reward_detail },
        ]
      })
      return pageOf(mine, keys.page, 20)
    },

    'GET guess-{key}.html': ({ sample, session, keys, origins }): GuessActivity => {
      const guess = guessOf(sample, keys.key)
      // The default of 0 serves the test for is_true, which reveals the right option from stage 3
      // on. statusOf gets the guess itself, where a missing stage means that the clock decides.
      const { key, title, type, start, stage = 0, questions } = guess
      const entry = guess.entries.get(sample.findUser(session.account)!)
      return {
        info: {
          unique_key: key,
          title,
          type,
          start_time: start,
          desc: '<p>五百公里决赛即将开笼，猜一猜冠军的成绩。每人限答一次，结果以公棚公布的成绩为准。</p>',
          status: statusOf(sample, guess),
          start_interval_seconds: Math.max(0, start - sample.clock.now()),
          share_url: `${origins.web}/wap/guess-${key}.html`,
          share_image: picture('menu', 'rank'),
        },
        project: {
          single: questions.map(({ desc, options, crowd, truth, reward, limit }, index) => ({
            id: index + 1,
            desc,
            reward_desc: `猜中奖励：<b>${reward.name}</b>${limit ? `（限前${limit}名）` : ''}`,
            option: options.map((name, at) => ({
              number: at + 1,
              name,
              join: crowd[at],
              is_true: stage >= 3 && at === truth,
            })),
          })),
          combination:
            type === 1 ? [] : [{ id: BONUS_ID, reward_desc: `全部猜中可得<b>${BONUS.name}</b>一袋` }],
        },
        record: entry ? recordsOf(guess, entry) : null,
      }
    },

    'POST guess-answer-{key}.html': ({ sample, user, keys, form }) => {
      const guess = guessOf(sample, keys.key)
      const status = statusOf(sample, guess)
      if (user.data.ass_manager) throw new Failure(3205)
      // Drafts and guesses yet to start give 3008; those that are over, published or paid give
      // 3009.
      if (status !== 2) throw new Failure(status === 0 || status === 1 ? 3008 : 3009)
      if (guess.entries.has(user)) throw new Failure(3010)
      if (form.project_id?.length !== guess.questions.length) throw new Failure(3007)
      const picks = guess.questions.map(({ crowd, limit = Infinity }, index) => {
        // The form sends question ids and option numbers as two parallel lists in any order. With
        // ids 2, 1 and numbers 1, 2, question 1 is found at position 1 and gets option 2. As the
        // lengths agree, a repeated id leaves another one missing and ends in 3006.
        const at = form.project_id.indexOf(`${index + 1}`)
        if (at < 0) throw new Failure(3006)
        const option = Number(form.number?.[at]) - 1
        // The place is the count so far plus one: after 36 choices the user is the 37th.
        const place = found(crowd[option], 3005) + 1
        // Beyond the limit a right answer would earn nothing, so the user has to confirm first.
        // With 10482 choices and a limit of 100 this applies. Type 2 has no single rewards and
        // doesn't ask.
        if (guess.type !== 2 && place > limit && form.confirm !== 'yes')
          throw new Failure(3012, { num: index + 1, limit })
        return { option, place }
      })
      // The counts are written after all questions have passed, so a refused or unconfirmed answer
      // leaves them unchanged. The user's place is also the new count.
      picks.forEach(({ option, place }, index) => (guess.questions[index]!.crowd[option] = place))
      guess.entries.set(user, { time: sample.clock.now(), picks })
    },
  },

  web: {
    'guess-{key}.html': ({ sample, keys }) => {
      const { title } = guessOf(sample, keys.key)
      return htmlPage(title, `<h1>${title}</h1><p>打开Vexa协会，在“有奖竞猜”中提交您的答案。</p>`)
    },
  },

  scenes: {
    竞猜: {
      settleGuesses: {
        label: '已开始的竞猜公布结果并发奖',
        play(sample) {
          // Takes running, ended and published guesses. Drafts and future ones have no results
          // yet, and paid ones must not pay again.
          for (const guess of guessesOf(sample))
            if ([2, -1, 3].includes(statusOf(sample, guess))) settle(sample, guess)
        },
      },
    },
  },
} satisfies Feature
