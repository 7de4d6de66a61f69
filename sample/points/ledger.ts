import type { User } from '../account/users'
import { Failure, keptForUser, type Feature } from '../feature'
import { cycle, enterPast, times } from '../kit'
import type { Sample } from '../sample'
import { daysFromNow } from '../world'

export interface PointsEntry {
  name: string
  /** Negative for what is spent. */
  amount: number
  /** What is held after it. */
  left: number
  time: number
}

/** What a purchase earns once it is received. */
export const CENTS_A_POINT = 1000

const PAST: [name: string, change: number][] = [
  ['每日签到', 5],
  ['每日签到', 5],
  ['兑换优惠券', -50],
  ['参与竞猜', 30],
]

/** The oldest first. Its past ends at the points with which the user was made. */
export const pointsLedgerOf = keptForUser(({ data: { integral } }): PointsEntry[] => {
  if (!integral) return []
  const later = times(25, (index) => cycle(PAST, index))
  const opening = integral - later.reduce((sum, [, change]) => sum + change, 0)
  let left = 0
  return [['会员积分结转', opening] as const, ...later].map(([name, change], index) => ({
    name,
    amount: change,
    left: (left += change),
    time: daysFromNow((index - later.length - 1) * 2.73),
  }))
})

export const pointsOf = (user: User) => pointsLedgerOf(user).at(-1)?.left ?? 0

/** Gives points, or takes them with a negative change; ends the request with 4805 when there are too few. */
export function bookPoints(sample: Sample, user: User, change: number, name: string) {
  const left = pointsOf(user) + change
  if (left < 0) throw new Failure(4805)
  if (change) pointsLedgerOf(user).push({ name, amount: change, left, time: sample.clock.now() })
}

/** Enters what was earned or spent before the start; the points held stay. */
export function bookPastPoints(user: User, time: number, amount: number, name: string) {
  enterPast(pointsLedgerOf(user), { name, amount, left: 0, time })
}

export default {
  records: (user) => ({ user: { integral: pointsOf(user) } }),
} satisfies Feature
