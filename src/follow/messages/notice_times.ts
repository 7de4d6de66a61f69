import { localTimeStamp, timesToDateString } from '@/core/format'

const [MINUTE, HOUR, DAY] = [60, 3600, 86400]

const isNow = (time: number, pattern: string) =>
  timesToDateString(time, pattern) === timesToDateString(localTimeStamp(), pattern)

/** In the list of conversations. */
export function conversationTime(time: number) {
  if (!isNow(time, 'yyyy')) return timesToDateString(time, 'yyyy')
  return timesToDateString(time, isNow(time, 'MM-dd') ? 'hh:mm' : 'MM-dd')
}

/** Above a message; nothing where it follows the one before within a quarter of an hour. */
export function timeRowText(time: number, before?: number) {
  if (before !== undefined && time - before <= 15 * MINUTE) return ''
  return isNow(time, 'yyyy-MM-dd') ? `今天 ${timesToDateString(time, 'hh:mm')}` : timesToDateString(time)
}

/** In a pop-up. */
export function ageText(time: number) {
  const age = localTimeStamp() - time
  if (age >= DAY) return `${Math.min(Math.floor(age / DAY), 30)}天前`
  if (age >= HOUR) return `${Math.floor(age / HOUR)}小时前`
  return age > MINUTE ? `${Math.floor(age / MINUTE)}分钟前` : '现在'
}
