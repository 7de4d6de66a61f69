/*
 * Runs the activities with their sign-ups: plain ones with a name and phone number, and those
 * where birds are handed over at lofts. The routes check the form's fields first and then call
 * signUp, which checks time and limit and stores the form. The list, the detail page and the
 * user's own entries read from the same stored sign-ups. Both the activities and the sign-ups are
 * kept with the sample, and the exported functions let other features use them too.
 */
import type { ActivityDetail, ActivityListItem } from '../../../src/news/activities/activity'
import { countedRaces, type HandOverSignupForm } from '../../../src/news/activities/hand_over'
import { Failure, kept, type Feature, type Form, type SampleRequest } from '../../feature'
import { found, pageOf } from '../../kit'
import type { Sample } from '../../sample'
import { daysFromNow, lofts, picture } from '../../world'

export interface Activity {
  key: string
  /**
   * Type 4 is a hand-over of birds and gets the lofts in its detail; the plain sign-up is 1.
   */
  type: number
  name: string
  /** Sign-ups a user; null is no limit. */
  limit: number | null
  /** Unix seconds: from when sign-ups are taken, until when, and the end of it all. */
  opens: number
  closes: number
  /**
   * The seeded activities end 14 days after sign-ups close.
   */
  ends: number
  /** More members of its detail. */
  detail?: ActivityDetail & Record<string, unknown>
  /** The activities' tab doesn't list it. */
  unlisted?: boolean
}

/**
 * Gives each race three lofts of its own, with ids that run on across the races: the second race
 * takes the lofts at positions 3 to 5 and the ids 104 to 106.
 */
const statio = ['中国杯', '世界杯', '秋季排位赛'].map((name, race) => ({
  name,
  list: lofts.slice(race * 3, race * 3 + 3).map(({ name }, index) => ({ id: 101 + race * 3 + index, name })),
}))

/**
 * The opening and closing times are days from now, negative ones in the past, so the sample has
 * open, coming and finished activities whenever it starts.
 */
const rows: [
  name: string,
  type: 1 | 4,
  limit: number | null,
  opens: number,
  closes: number,
  button?: string,
][] = [
  ['名家讲堂：冬季配对与作育', 1, 1, -3, 12],
  ['交鸽有礼：春季联赛交鸽登记', 4, null, -6, 30, '登记交鸽'],
  ['公棚开放日：鸽友探棚之旅', 1, 1, -8, 6, '预约参观'],
  ['千羽同飞：幼鸽交鸽抽大奖', 4, 2, -10, 20],
  ['新春第一棚：早交鸽送足环', 4, 1, 7, 40],
  ['赛鸽摄影：年度作品征集', 1, 1, -40, -2],
  ['秋棚回馈：交鸽满十送一', 4, 3, -50, -4],
  ['裁判员培训：秋季提高班', 1, 1, -90, -60],
]

/** Other features add their own. */
export const activitiesOf = kept(() =>
  rows.map(([name, type, limit, opens, closes, app_font], index): Activity => ({
    key: `hd${index + 1}`,
    type,
    name,
    limit,
    opens: daysFromNow(opens),
    closes: daysFromNow(closes),
    ends: daysFromNow(closes + 14),
    detail: { app_font, statio: type === 4 ? statio : null },
  })),
)

/**
 * One list for all activities and accounts; signupsOf filters it and keeps its order.
 */
const allSignups = kept((): { key: string; account: string; create_time: number; form: Form }[] => [])

/** The newest first. */
export const signupsOf = (sample: Sample, key: string, account?: string) =>
  allSignups(sample).filter((signup) => signup.key === key && signup.account === account)

export const activityOf = (sample: Sample, key?: string) =>
  found(
    activitiesOf(sample).find((activity) => activity.key === key),
    2300,
  )

/**
 * 1 is over, 2 is closed but not yet over, 3 is the rest. An activity that hasn't opened also has
 * 3, so signUp must test the start separately.
 */
function statusOf(sample: Sample, { closes, ends }: Activity) {
  const now = sample.clock.now()
  return now >= ends ? 1 : now >= closes ? 2 : 3
}

/** Keeps the user's form, if the activity's state, start and limit allow it. */
export function signUp({ sample, user, form }: SampleRequest, activity: Activity) {
  const { key, opens, limit } = activity
  const { account } = user.data
  const status = statusOf(sample, activity)
  if (status !== 3) throw new Failure(status === 1 ? 2332 : 2304)
  if (sample.clock.now() < opens) throw new Failure(2341)
  // Without a limit the count is compared with Infinity, which it can't reach.
  if (signupsOf(sample, key, account).length >= (limit ?? Infinity)) throw new Failure(2335)
  // Put in front, since signupsOf promises the newest first. The form object itself is stored, and
  // withdraw finds it again by identity.
  allSignups(sample).unshift({ key, account, create_time: sample.clock.now(), form })
}

/** It no longer counts against the user's limit. */
export function withdraw(sample: Sample, form: Form) {
  // Expects the very form object that was signed up; a copy with equal fields is a different one.
  const signups = allSignups(sample)
  signups.splice(
    signups.findIndex((signup) => signup.form === form),
    1,
  )
}

const dayOf = (time: number) => new Date(time * 1000).toLocaleDateString('zh-CN', { dateStyle: 'long' })

export function detailOf({ sample, session }: SampleRequest, activity: Activity): ActivityDetail {
  const { key, type, name, limit, opens, closes } = activity
  // The name is split at its full-width colon into the two lines of the picture; a name without
  // one gives a single line.
  const image = picture('carousel', key, ...(name.split('：') as [string, string?]))
  // A session without an account matches no sign-up made by a user, so the count is 0.
  const signup_num = signupsOf(sample, key, session.account).length
  const how =
    type === 4
      ? '在活动公棚交鸽后，按公棚如实登记交鸽羽数。协会将与公棚的入棚记录核对，按核实的羽数发放奖励。'
      : '留下姓名和手机号码即可报名，不收取费用。工作人员将在活动开始前三天与您电话确认。'
  // The activity's own detail is spread last and may replace any of the values computed above it.
  return {
    type,
    name,
    image,
    share: `https://m.vexa.example/activity-detail-${key}.html`,
    content: `<p><img src="/static${image}"></p><p>为答谢广大鸽友的支持，Vexa协会举办“${name}”活动，欢迎各地会员参加。</p>
      <h3>报名时间</h3><p>${dayOf(opens)}至${dayOf(closes)}</p><h3>参加办法</h3><p>${how}${limit ? `每人限报${limit}次。` : ''}</p>
      <h3>咨询电话</h3><p><a href="tel:010-85550123">010-85550123</a></p>`,
    status: statusOf(sample, activity),
    bSignup: signup_num > 0,
    signup_num,
    signup_times_limit: limit,
    ...activity.detail,
  }
}

/**
 * Throws the code of the first empty value, so the order of the arguments decides which error the
 * user sees.
 */
function demand(...fields: [value: unknown, code: number][]) {
  for (const [value, code] of fields) if (!value) throw new Failure(code)
}

export default {
  routes: {
    'GET activity-{page}.html': (request) => {
      const shown = activitiesOf(request.sample).filter(({ unlisted }) => !unlisted)
      return pageOf(shown, request.keys.page, 5).map((activity): ActivityListItem => {
        const { name, image, status, bSignup } = detailOf(request, activity)
        // No activity is listed as newer than 12 days: one that opened 3 days ago gets 12 days,
        // one that opened 40 days ago keeps 40.
        const create_time = Math.min(activity.opens, daysFromNow(-12))
        return { unique_key: activity.key, name, image, status, bSignup, create_time }
      })
    },
    'GET activity-detail-{key}.html': (request) =>
      detailOf(request, activityOf(request.sample, request.keys.key)),
    'POST activity-signup-{key}.html': (request) => {
      const { sample, keys, form } = request
      demand([form.name, 2301], [form.tel, 2302])
      signUp(request, activityOf(sample, keys.key))
      return { tip: '<p>工作人员将在活动开始前与您联系，请保持电话畅通。</p>' }
    },

    'GET activity-cross-status-{key}.html': ({ sample, keys }) => ({
      is_start: sample.clock.now() >= activityOf(sample, keys.key).opens,
    }),
    'POST activity-cross-{key}.html': (request) => {
      const { sample, keys, form } = request
      const activity = activityOf(sample, keys.key)
      // The loft ids become text because they are compared with the keys of the form's number
      // object, and those are strings.
      const stations =
        activity.detail?.statio?.flatMap(({ list }) => list ?? []).map(({ id }) => `${id}`) ?? []
      const counts = Object.entries<string>(form.number ?? {})
      // The count of lofts has to be checked too, for every is true on an empty list. A number of
      // birds must be 1 to 999 without leading zeros.
      demand(
        [form.user_name, 2301],
        [form.user_tel, 2302],
        [form.name, 2340],
        [counts.length, 2336],
        [counts.every(([station]) => stations.includes(station)), 2339],
        [counts.every(([, count]) => /^[1-9]\d{0,2}$/.test(count)), 2337],
      )
      signUp(request, activity)
      return { tip: '协会核对交鸽羽数后发放奖励，请留意消息通知。' }
    },
    'GET activity-cross-my-{key}-{page}.html': ({ sample, keys, user }) => {
      const { key, detail } = activityOf(sample, keys.key)
      return pageOf(signupsOf(sample, key, user.data.account), keys.page).map(({ form, create_time }) => {
        const { number, ...texts } = form as HandOverSignupForm
        // Races for which no loft is left are dropped from the entry.
        const statio_list = countedRaces(detail?.statio, number).filter(({ list }) => list.length)
        return { ...texts, create_time, statio_list }
      })
    },
  },
} satisfies Feature
