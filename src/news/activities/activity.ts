import { get, type RequestOptions } from '@/core/server'
import type { HandOverStationGroup } from './hand_over'

/** 1 the activity has ended, 2 its sign-up has ended, 3 its sign-up is open. */
export type ActivityStatus = 1 | 2 | 3

export interface ActivityListItem {
  unique_key: string
  name?: string
  image?: string
  create_time?: number
  status?: ActivityStatus
  bSignup?: boolean
}

export interface ActivityDetail {
  /** 1 a sign-up with name and phone, 4 a report of the birds handed in. */
  type?: number
  name?: string
  content?: string
  share?: string
  image?: string
  status?: ActivityStatus
  bSignup?: boolean
  /** The text of the sign-up button. */
  app_font?: string
  /** The user's sign-ups, and how many are allowed; null is no limit. */
  signup_num?: number | null
  signup_times_limit?: number | null
  statio?: HandOverStationGroup[] | null
}

/** Reads how often the user has signed up, which is all that tells one sign-up from another. */
export const readSignups = (key: string) => async (options: RequestOptions) => {
  const path = `activity-detail-${encodeURIComponent(key)}.html`
  const reply = await get<ActivityDetail>(path, { ...options, expect: 'record' })
  return reply.ok ? [Number(reply.data.signup_num)] : undefined
}

type State = 'ended' | 'joined' | 'closed' | 'open'

export function stateOf({ status, bSignup }: Pick<ActivityDetail, 'status' | 'bSignup'>): State | undefined {
  if (Number(status) === 1) return 'ended'
  if (bSignup) return 'joined'
  return ({ 2: 'closed', 3: 'open' } as const)[Number(status)]
}

export const isAtLimit = ({ signup_num: made, signup_times_limit: limit }: ActivityDetail) =>
  made != null && limit != null && Number(made) >= Number(limit)

export const canSignUpAgain = (activity: ActivityDetail) =>
  Number(activity.status) === 3 && !isAtLimit(activity)

/** One of the row below an activity; without an action it only tells a state. */
export interface ActivityButton {
  text: string
  action?: 'signUp' | 'look'
}

const signUpButton = ({ app_font }: ActivityDetail): ActivityButton => ({
  text: app_font || '我要报名',
  action: 'signUp',
})

export function normalButtons(activity: ActivityDetail): ActivityButton[] {
  const state = stateOf(activity)
  if (!state) return []
  if (state === 'open') return [signUpButton(activity)]
  return [{ text: { ended: '活动已结束', joined: '已报名', closed: '报名已结束' }[state] }]
}

export function handOverButtons(activity: ActivityDetail): ActivityButton[] {
  const status = Number(activity.status)
  const hasJoined = Number(activity.signup_num) > 0
  const buttons: ActivityButton[] = hasJoined ? [{ text: '查看已报名信息', action: 'look' }] : []
  if (status === 3) buttons.push(hasJoined ? { text: '继续报名', action: 'signUp' } : signUpButton(activity))
  if (status === 1 || status === 2) buttons.push({ text: '活动已结束' })
  return buttons
}
