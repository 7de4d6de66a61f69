/** The user's points: their records, the ways to earn them, and the daily sign-in. */
import type { MyPointsInfo, PointsGainInfo, PointsRecord } from '../../src/mall/integral/points_account'
import type { User } from '../account/users'
import { Failure, keptForUser, type Feature, type SampleRequest } from '../feature'
import { dayNumber, momentText, pageOf } from '../kit'
import type { Sample } from '../sample'
import { daysFromNow, picture } from '../world'
import { listedPointsGoods, pointsGoodsOf, statusOfItem } from './goods'
import { bookPoints, pointsLedgerOf, pointsOf } from './ledger'

/** Days begin at midnight in China. */
const REWARDED_RUNS = [3, 7, 15, 30, 90, 180, 360]

/**
 * Starts with yesterday as the last sign-in, so the run in the user's data is still unbroken and
 * can be continued today.
 */
const signInsOf = keptForUser(({ data }) => ({
  lastDay: dayNumber(daysFromNow(-1)),
  run: data.signin_days ?? 0,
}))

/** `signin_days` is the run of days before today. */
function signInState(sample: Sample, user: User) {
  const { lastDay, run } = signInsOf(user)
  const since = dayNumber(sample.clock.now()) - lastDay
  // Whole days since the last sign-in pick the entry: 0 means today is already in `run` and is
  // taken off, 1 leaves it whole, and a longer gap falls outside the array and gives 0. A run of 3
  // signed today reads 2, tomorrow 3, the day after 0.
  return { bSignin: since === 0, signin_days: [run - 1, run][since] ?? 0 }
}

function recordsIn({ sample, user, keys }: SampleRequest) {
  // Must come before the ledger is read, so that points it books for the past are among the rows.
  sample.makePast()
  // Numbered from the oldest before the order is turned round, so the newest entry leads the first
  // page with the highest id, and an entry added at the end leaves the other ids as they were.
  const records = pointsLedgerOf(user).map((entry, index) => ({
    ...entry,
    change: entry.amount,
    id: index + 1,
  }))
  return pageOf(records.toReversed(), keys.page, 20)
}

export default {
  records: (user, sample) => ({ user: signInState(sample, user) }),
  routes: {
    'POST personal-point.html': ({ sample, user }): MyPointsInfo => ({
      u_point: pointsOf(user),
      about_key: 'points',
      recommend: pointsGoodsOf(sample)
        .filter((item) => statusOfItem(sample, item) === 2)
        .slice(0, 6)
        .map(listedPointsGoods),
      poster: [
        {
          title: '领券中心',
          image: picture('banner', 31, '领券中心', '满减优惠天天领'),
          width: 750,
          type: 75,
        },
      ],
    }),

    'POST personal-point-gain.html': ({ user }): PointsGainInfo => ({
      u_point: pointsOf(user),
      gain: [
        { title: '商城购物', info: '每满10元得1积分，确认收货后到账', btn_text: '去逛逛', type: 17 },
        { title: '参与拍卖', info: '拍得的赛鸽确认收货后同样赠送积分', btn_text: '去看看', type: 51 },
      ],
    }),

    'POST personal-point-record-{page}.html': (request): PointsRecord[] =>
      recordsIn(request).map(({ name, change, left, time }) => ({
        desc: name,
        date: momentText(time).slice(0, 16),
        change: change > 0 ? `+${change}` : `${change}`,
        status: change > 0 ? 1 : 2,
        count: left,
      })),

    'GET integral-{page}.html': (request) =>
      recordsIn(request).map(({ id, name, change, left, time }) => ({
        id,
        name,
        change,
        create_time: time,
        left_number: left,
      })),

    'POST day-sign.html': ({ sample, user }) => {
      const { bSignin, signin_days } = signInState(sample, user)
      // Thrown before anything is booked, so a second sign-in on the same day earns nothing.
      if (bSignin) throw new Failure(108)
      // The state leaves today out, so one is added for it; after a missed day this is 0 + 1 and a
      // new run begins.
      const run = signin_days + 1
      Object.assign(signInsOf(user), { lastDay: dayNumber(sample.clock.now()), run })
      bookPoints(sample, user, 5, '每日签到')
      // Only these exact lengths pay, as a second ledger entry: the third day brings 5 + 20
      // points, the fourth 5 again.
      if (REWARDED_RUNS.includes(run)) bookPoints(sample, user, 20, `连续签到${run}天`)
    },
  },
} satisfies Feature
