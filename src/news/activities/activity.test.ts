/*
 * Checks tables of activities against the buttons drawn below them, the sign-up limit and the
 * counting of birds. Buttons are flattened to one string, with brackets around those that have an
 * action, so a single comparison covers wording, order and whether a button can be pressed.
 */
import { expect, test } from 'vitest'
import { canSignUpAgain, handOverButtons, isAtLimit, normalButtons, type ActivityDetail } from './activity'
import { countedRaces, countsOf } from './hand_over'

const textsOf = (buttons: ReturnType<typeof normalButtons>) =>
  buttons.map(({ text, action }) => (action ? `[${text}]` : text)).join(' ')

// The order of checks in stateOf shows here: status 1 wins over bSignup, whereas status 2 with
// bSignup gives 已报名. handOverButtons goes by signup_num and not by bSignup, so { signup_num: 1 }
// gets its look button even without a status.
test.each<[ActivityDetail, normal: string, handOver: string]>([
  [{ status: 3 }, '[我要报名]', '[我要报名]'],
  [{ status: 3, app_font: '预约' }, '[预约]', '[预约]'],
  [{ status: 3, app_font: '预约', bSignup: true, signup_num: 1 }, '已报名', '[查看已报名信息] [继续报名]'],
  [{ status: 2 }, '报名已结束', '活动已结束'],
  [{ status: 2, bSignup: true, signup_num: 2 }, '已报名', '[查看已报名信息] 活动已结束'],
  [{ status: 1, bSignup: true, signup_num: 1 }, '活动已结束', '[查看已报名信息] 活动已结束'],
  [{ signup_num: 1 }, '', '[查看已报名信息]'],
  [{}, '', ''],
])('the row below %o', (activity, normal, handOver) => {
  expect(textsOf(normalButtons(activity))).toBe(normal)
  expect(textsOf(handOverButtons(activity))).toBe(handOver)
})

// A limit of null never blocks, while 0 blocks at once, since 0 >= 0. The last row is below its
// limit, 1 of 2, yet can't sign up again because its status isn't 3.
test.each<[ActivityDetail, atLimit: boolean, again: boolean]>([
  [{ status: 3, signup_num: 5, signup_times_limit: null }, false, true],
  [{ status: 3, signup_num: 1, signup_times_limit: 2 }, false, true],
  [{ status: 3, signup_num: 2, signup_times_limit: 2 }, true, false],
  [{ status: 3, signup_num: 0, signup_times_limit: 0 }, true, false],
  [{ status: 2, signup_num: 1, signup_times_limit: 2 }, false, false],
])('the limit of %o', (activity, atLimit, again) => {
  expect([isAtLimit(activity), canSignUpAgain(activity)]).toEqual([atLimit, again])
})

test('only counts above 0 are reported, in the order of the races', () => {
  // parseInt reads '007' as 7; '' and '几羽' give NaN, which becomes 0, and '-2' is raised to 0.
  // Zeros are left out.
  const counts = countsOf({ 9: '12', 3: '007', 4: '0', 5: '', 6: '几羽', 7: '-2' })
  expect(counts).toEqual({ 9: 12, 3: 7 })
  const station = (id: number) => ({ id, name: `棚${id}` })
  const statio = [
    { name: '甲', list: [9, 4, 3].map(station) },
    { name: '乙', list: [station(5)] },
  ]
  // Integer keys of an object iterate in ascending order, 3 before 9, so 棚9 comes first only
  // because the station list is followed. A race without counts stays, with an empty list.
  expect(countedRaces(statio, counts)).toEqual([
    {
      name: '甲',
      list: [
        { name: '棚9', num: 12 },
        { name: '棚3', num: 7 },
      ],
    },
    { name: '乙', list: [] },
  ])
})
