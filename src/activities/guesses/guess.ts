export const GuessStatus = {
  closed: -1,
  created: 0,
  waiting: 1,
  running: 2,
  published: 3,
  rewarded: 4,
} as const

/** What is rewarded: each question by itself, only all together, or both. */
export const GuessType = { single: 1, combination: 2, mixed: 3 } as const

export const GuessRewardType = { cash: 1, points: 2, coupon: 3, goods: 4 } as const

export interface GuessOption {
  number: number
  name: string
  /** How many have chosen it. */
  join?: number
  is_true?: boolean | number
}

export interface GuessProject {
  id: number
  desc?: string
  option?: GuessOption[]
  reward_desc?: string
}

export interface GuessRecord {
  project_id: number
  betting_num?: number
  /** 1 won. */
  status?: number
  /** Null for a right answer that came too late for a reward. */
  reward_type?: number | null
  reward_detail?: string
  reward_target?: string
  reward_limit_detail?: { desc?: string }
}

export interface GuessActivity {
  info: {
    unique_key: string
    title: string
    desc?: string
    status: number
    type: number
    start_time?: number
    start_interval_seconds?: number
    share_url?: string
    share_image?: string
  }
  project?: { single?: GuessProject[]; combination?: GuessProject[] }
  record?: GuessRecord[] | null
}

export interface GuessListItem {
  key: string
  title: string
  r_type?: number
  total?: number | string
  status: number
  start_time: number
  end_time: number
  start_interval_seconds?: number
}

export interface MyGuessItem {
  unique_key: string
  title: string
  time: number
  /** The result is settled. */
  bReward: boolean
  reward_type?: number | null
  reward_detail?: string
  type: number
}

export function phaseOf(status?: number) {
  switch (Number(status)) {
    case GuessStatus.created:
    case GuessStatus.waiting:
      return 'coming'
    case GuessStatus.running:
      return 'running'
    case GuessStatus.closed:
    case GuessStatus.published:
      return 'closed'
    case GuessStatus.rewarded:
      return 'over'
  }
}

export const joinText = (join?: number) =>
  Number(join) >= 10000 ? `${Math.floor(Number(join) / 1000)}k+` : `${join ?? 0}`

export const correctOptions = ({ option = [] }: GuessProject) => option.filter(({ is_true }) => is_true)

export const recordOf = ({ record }: GuessActivity, { id }: GuessProject) =>
  record?.find(({ project_id }) => `${project_id}` === `${id}`)

/** The reward for guessing all, where the guess has one. */
export const bonusOf = ({ info, project }: GuessActivity) =>
  Number(info.type) === GuessType.single ? undefined : project?.combination?.[0]

export const NOT_JOINED = '本次竞猜活动已结束！您未参与本次活动。'

export function tipOf({ info, record }: GuessActivity, isLoggedIn: boolean) {
  const hasJoined = Boolean(record?.length)
  switch (phaseOf(info.status)) {
    case 'running':
      if (!isLoggedIn) return '参与竞猜需要注册Vexa协会官网会员，并登录账号。'
      return hasJoined ? '您已提交竞猜答案！请您耐心等待竞猜结果。' : ''
    case 'closed':
      return '本次竞猜活动已停止竞猜，请等待竞猜结果。'
    case 'over':
      if (!isLoggedIn) return '本次竞猜活动已结束！登录后可查看您的竞猜结果。'
      return hasJoined ? '本次竞猜活动已结束！感谢您的参与。' : NOT_JOINED
    default:
      return ''
  }
}

function rewardText({
  reward_type,
  reward_detail = '',
  reward_target = '',
  reward_limit_detail,
}: GuessRecord) {
  const type = Number(reward_type)
  if (!type) return reward_limit_detail?.desc ?? ''
  if (type > GuessRewardType.goods) return ''
  const place = type === GuessRewardType.goods ? reward_target : `已发放到您的【${reward_target}】`
  return ` 获得奖励【${reward_detail}】，${place}。`
}

export function resultLines(guess: GuessActivity): { text: string; won: boolean }[] {
  if (!guess.record?.length) return [{ text: NOT_JOINED, won: false }]
  function line(project: GuessProject, hit: string, miss: string, isDecided = true) {
    const record = recordOf(guess, project)
    const won = isDecided && Number(record?.status) === 1
    return { text: won ? hit + rewardText(record!) : `${miss}。很遗憾，未能获奖。`, won }
  }
  const questions = Number(guess.info.type) === GuessType.combination ? [] : (guess.project?.single ?? [])
  const lines = questions.map((question, index) =>
    line(question, `竞猜${index + 1}猜中啦！`, `竞猜${index + 1}未猜中`, correctOptions(question).length > 0),
  )
  const bonus = bonusOf(guess)
  return bonus ? [...lines, line(bonus, '全部猜中啦！', '未全部猜中')] : lines
}

export function myResultOf({ bReward, reward_type, reward_detail, type }: MyGuessItem) {
  if (!bReward) return { result: '--', reward: '--', won: false }
  if (!reward_type || !reward_detail) return { result: '未中奖', reward: '--', won: false }
  return {
    result: Number(type) === GuessType.combination ? '全猜中啦' : '猜中啦',
    reward: reward_detail,
    won: true,
  }
}
