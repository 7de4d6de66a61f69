import { post } from '@/core/server'
import { confirm } from '@/widgets/dialogs/confirm'

/** A matched entrant name that no longer exists. */
export interface InvalidMatching {
  /** Of the race, as is the name. */
  unique_key: string
  name: string
  year: number | string
  user: string | number
}

const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

/** A question of several lines with "确定" as its only button. */
export const linesToConfirm = (...lines: string[]) => ({
  ConfirmTipText: lines.map((line) => `<p>${escaped(line)}</p>`).join(''),
  ConfirmTipTextStyle: 'text-align: left',
  buttons: ['', '确定'],
})

const onShowRelieveMatchingConfirmView = ({ name, year, user }: InvalidMatching) =>
  confirm({
    Title: '提示',
    ShowClose: false,
    ...linesToConfirm(
      '经查询，您之前匹配的参赛名称已经不存在了，请您解除匹配，重新匹配：',
      `公棚名称：${name}`,
      `比赛年份：${year}年`,
      `参赛名称：${user}`,
    ),
  })

const onSendRelieveReq = ({ unique_key, user }: InvalidMatching) =>
  post('match-myjoin-remove.html', { race: unique_key, user_name: [user] }, { waiting: false })

/**
 * Has the user release the names one by one, and reloads when the server has answered for all of them. A page asks
 * for each name once, also when its release fails. The function that it gives takes an answer's `invalid`, and
 * tells whether a reload is to follow that answer.
 */
export function useInvalidNames(reload: (prompted: InvalidMatching[]) => unknown) {
  const known = new Set<string>()
  const queue: InvalidMatching[] = []
  let prompting = false

  async function prompt() {
    prompting = true
    const releases: Promise<unknown>[] = []
    // The queue may grow meanwhile.
    for (const entry of queue) {
      if ((await onShowRelieveMatchingConfirmView(entry)) === 1) releases.push(onSendRelieveReq(entry))
      if (entry === queue.at(-1)) await Promise.all(releases)
    }
    prompting = false
    reload(queue.splice(0))
  }

  return (invalid?: InvalidMatching[] | null) => {
    if (!invalid?.length) return false
    for (const entry of invalid) {
      const key = `${entry.unique_key} ${entry.user}`
      if (!known.has(key)) queue.push(entry)
      known.add(key)
    }
    if (queue.length && !prompting) void prompt()
    return prompting
  }
}

export const isAmong = (entries: InvalidMatching[], race: string, name: string) =>
  entries.some(({ unique_key, user }) => `${unique_key}` === `${race}` && `${user}` === name)
