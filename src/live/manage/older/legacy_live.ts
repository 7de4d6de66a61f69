import { TOO_LITTLE_TIME } from '../texts'

export interface LegacyLiveItem {
  unique_key: string
  title: string
  create_time: number
  /** Minutes. */
  duration?: number | null
  status: number
}

export interface LegacyLiveList {
  /** Minutes; negative for overtime. */
  info?: { live_times: number | null }
  list: LegacyLiveItem[]
}

export interface LegacyLiveDetail {
  title: string
  push_url: string
  push_query: string
  status?: number | null
  /** Both in minutes; the second is negative for overtime. */
  duration?: number | null
  surplus_times?: number | null
}

export const [WAITING, RUNNING, ENDED, BANNED] = [1, 2, 3, 4]
export const statusTexts = ['无效', '未直播', '直播中', '已结束', '已封禁']

export const isAllowed = (status: number) => status === WAITING || status === RUNNING

/** Time left is rounded down, overtime up. */
export const wholeMinutes = (minutes: number) => Math.abs(Math.floor(minutes))

/** Why no live can be created now. */
export function obstacleOf(lives: LegacyLiveItem[], minutes: number) {
  if (lives.some(({ status }) => Number(status) !== ENDED)) return '请先结束直播，再创建新的直播'
  if (minutes < 60) return TOO_LITTLE_TIME
}

export const operationPaths = {
  [ENDED]: 'company-manage-live-end.html',
  [BANNED]: 'company-manage-live-ban.html',
  [WAITING]: 'company-manage-live-allow.html',
}

export interface Operation {
  text: string
  /** The status that it leads to. */
  to: number
  disabled: boolean
}

export const unitOperations = (status: number): Operation[] => [
  { text: '结束直播', to: ENDED, disabled: status === ENDED },
  { text: '禁止直播', to: BANNED, disabled: status === ENDED || status === BANNED },
  { text: '允许直播', to: WAITING, disabled: status === ENDED || isAllowed(status) },
]

export const personalOperations = (status: number): Operation[] => [
  { text: '结束直播', to: ENDED, disabled: status === ENDED },
  isAllowed(status)
    ? { text: '暂停直播', to: BANNED, disabled: false }
    : { text: '开始直播', to: WAITING, disabled: status === ENDED },
]

/** How these pages ask the server. */
export const quietly = { queued: true, waiting: false }
