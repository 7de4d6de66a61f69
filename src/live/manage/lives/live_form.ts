/*
 * Holds the rules of the form for a live, in one set for an open live and one for a closed one.
 * `formOf` fills the form from the record, `checks` tells what is still missing and `body` builds
 * what is sent. `mergedForm` carries the user's changes over to a newer record.
 */
import { timesToDateString } from '@/core/format'
import { getHttpImageFullUrl } from '@/core/pictures'
import { REPLAY } from '@/live/live_data'
import { categoryOf, CLUB, LOFT, type LiveInfo } from './own_live'

export const categories = [
  { text: '不选择类型', value: 0 },
  { text: '公棚', value: LOFT },
  { text: '俱乐部', value: CLUB },
]
export const visibilities = [
  { text: '显示', value: 1 },
  { text: '隐藏', value: 0 },
]

/**
 * `failed` is true when the rule is broken, and `text` is then the message for it.
 */
type Check = [failed: boolean, text: string]
type LiveForm = ReturnType<typeof formOf>

/** What may be chosen, what must be there and what is sent. */
interface Rules {
  statuses: { text: string; value: number }[]
  checks(form: LiveForm): Check[]
  body(form: LiveForm): Record<string, string | number | boolean | undefined>
}

/** The server's clock is Beijing's, wherever the phone is. */
const beijingTime = (local: string) =>
  new Date(Date.parse(local.replace(' ', 'T')) + 8 * 3600000).toISOString().slice(0, 16).replace('T', ' ')

export const openLive: Rules = {
  statuses: [
    { text: '预告', value: 1 },
    { text: '直播', value: 2 },
    { text: '结束', value: 3 },
  ],
  // `show` is compared with undefined because 0, hidden, is a valid choice. A new form has it
  // undefined, so the user must pick.
  checks: (form) => [
    [Boolean(form.live_category) && !form.live_company, '请输入直播对象'],
    [!form.title, '请输入标题'],
    [!form.cover, '请传入视频封面'],
    [!form.start_time, '请输入直播预告时间'],
    [form.show === undefined, '请选择是否显示'],
    [!form.status, '请选择直播状态'],
    [!form.desc, '请输入直播介绍'],
  ],
  // Needs a form that has passed the checks: with an empty `start_time`, `beijingTime` throws. A
  // start of 09:00 on a phone at UTC+1 is 08:00 UTC and is sent as 16:00. Without a category the
  // company is left undefined too, even if one was typed before.
  body: ({ title, start_time, cover, status, show, desc, live_category, live_company }) => ({
    title,
    start_time: beijingTime(start_time),
    cover: getHttpImageFullUrl(cover),
    manual_cover: 1,
    status,
    show,
    desc,
    live_category: live_category || undefined,
    live_company: live_category ? live_company : undefined,
  }),
}

export const closedLive: Rules = {
  statuses: [
    { text: '已结束', value: 3 },
    { text: '回放', value: REPLAY },
  ],
  checks: ({ status, vod_url }) => [
    [!status, '请选择直播状态'],
    [status === REPLAY && !vod_url, '请输入视频通用代码'],
  ],
  // The embed code goes along only with a replay; for an ended live the key is absent altogether.
  body: ({ show, status, vod_url }) => ({ show, status, ...(status === REPLAY && { vod_url }) }),
}

/**
 * A status that `statuses` doesn't offer becomes undefined, so the check for it fails until the
 * user picks one.
 */
export const formOf = (statuses: Rules['statuses'], live?: LiveInfo) => ({
  live_category: live && (categoryOf(live) as number),
  live_company: live?.live_company ?? '',
  title: live?.title ?? '',
  cover: live?.cover ?? '',
  start_time: live?.start_time ? timesToDateString(live.start_time) : '',
  /** The record's own value, until another is picked. */
  show: live && (live.show ?? 0),
  status: statuses.find(({ value }) => value === Number(live?.status))?.value,
  desc: live?.desc ?? '',
  vod_url: live?.vod_url ?? '',
})

/** What he hasn't changed stays as it is now: a colleague may have put the live on the air. */
export function mergedForm(form: LiveForm, shown: LiveForm, now: LiveForm): LiveForm {
  // `shown` is the form as it was first filled. If he edits the title while the status goes from 1
  // to 2, only the title counts as changed and the 2 stays.
  const changed = Object.entries(form).filter(([key, value]) => value !== shown[key as keyof LiveForm])
  return { ...now, ...Object.fromEntries(changed) }
}
