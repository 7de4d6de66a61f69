/** The server sends a number now as a number, now as a text. */
export type Figure = number | string
export type MaybeFigure = Figure | null | undefined

/** The text of a title of the server, which may hold markup and any character reference. */
export function plainTitle(title?: string | null): string {
  const text = `${title ?? ''}`.replace(/<\/?[a-z][^<>]*>/gi, '')
  if (!text.includes('&')) return text
  // What stands in this element is never taken for markup.
  const field = document.createElement('textarea')
  field.innerHTML = text
  return field.textContent
}

/** Server times and remaining times are whole seconds. */
type Seconds = Figure

export const getLocalTime = () => Date.now()
export const localTimeStamp = () => Math.floor(Date.now() / 1000)
export const getLocalDate = () => new Date()

export const add_zero = (value: number) => (value < 10 ? `0${value}` : value)
export const DataTimeFormat = add_zero

/** 75 is 01′15″, and 120 is 02′. */
export function videoLengthText(length?: Seconds) {
  const seconds = Math.floor(Number(length) || 0)
  return `${add_zero(Math.floor(seconds / 60))}′${seconds % 60 ? `${add_zero(seconds % 60)}″` : ''}`
}

/** Fills in the first run of each letter: y M d h m s, q for the quarter and S for milliseconds. */
export function Format(date: Date, pattern: string): string {
  const fields: Record<string, number> = {
    y: date.getFullYear(),
    M: date.getMonth() + 1,
    d: date.getDate(),
    h: date.getHours(),
    m: date.getMinutes(),
    s: date.getSeconds(),
    q: Math.floor(date.getMonth() / 3) + 1,
    S: date.getMilliseconds(),
  }
  return pattern.replace(/([yMdhmsq])\1*|S/g, (run) => {
    const letter = run[0]!
    const value = fields[letter]
    if (value === undefined) return run
    delete fields[letter]
    if (letter === 'y') return `${value}`.padStart(4, '0').slice(-run.length)
    return run.length > 1 ? `${add_zero(value)}` : `${value}`
  })
}

export function timesToDateString(time?: Seconds | null, pattern = 'yyyy-MM-dd hh:mm'): string {
  if (time == null || time === '') return ''
  return Format(new Date(Number(time) * 1000), pattern)
}

const weekdays = ['星期天', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']
export const getLocalWeekText = (date = new Date()) => weekdays[date.getDay()]!

export function getLocalDateText(): string {
  const now = new Date()
  return `${Format(now, 'yyyy年MM月dd日 hh:mm:ss')} ${getLocalWeekText(now)}`
}

/** Whole seconds, never below zero. */
const left = (seconds: Seconds) => Math.max(0, Math.floor(Number(seconds) || 0))

/**
 * The largest unit in the pattern takes the whole time: "hh:mm:ss" shows 25 hours as 25:00:00.
 * With showZero false, days and hours that have run out disappear together with their unit.
 */
export function timeToSurplusString(
  seconds: Seconds,
  pattern = '剩：dd天hh时mm分ss秒',
  showZero = true,
): string {
  const total = left(seconds)
  const hours = Math.floor(total / 3600)
  const minutes = Math.floor(total / 60)
  const dd = `${add_zero(Math.floor(hours / 24))}`
  const hh = `${add_zero(pattern.includes('dd') ? hours % 24 : hours)}`
  const mm = `${add_zero(pattern.includes('hh') ? minutes % 60 : minutes)}`
  const ss = `${add_zero(total % 60)}`
  if (!showZero && dd === '00') {
    pattern = pattern.replace(/dd[\u4e00-\u9fa5]+/, '').replace(/dd:+/, '')
    if (hh === '00') pattern = pattern.replace(/hh[\u4e00-\u9fa5]+/, '').replace(/hh:+/, '')
  }
  return pattern.replace('dd', dd).replace('hh', hh).replace('mm', mm).replace('ss', ss)
}

/** "2天3小时0分5秒", from the largest unit that is not zero; minutes and seconds always show. */
export function timeToDayText(seconds: Seconds): string {
  const total = left(seconds)
  return `${dayAndHour(total)}${Math.floor((total % 3600) / 60)}分${total % 60}秒`
}
export const ToDayText = timeToDayText

/** For count-downs that step once a minute: a minute that has begun counts. */
export function timeToDay(seconds: Seconds): string {
  const total = Math.ceil(left(seconds) / 60) * 60
  return `${dayAndHour(total)}${(total % 3600) / 60}分`
}

function dayAndHour(seconds: number): string {
  const hours = Math.floor(seconds / 3600)
  const days = Math.floor(hours / 24)
  return (days ? `${days}天` : '') + (hours ? `${hours % 24}小时` : '')
}

export const GetRemainingTime = (seconds: Seconds) => `剩${timeToDayText(seconds)}`
export const localTimeToEndTime = (end: Seconds) => timeToDayText(Number(end) - localTimeStamp())

export function moneyFormat(amount: number | string): number | string {
  const value = Number(amount)
  return value > 100000 ? `${Math.floor(value / 10000)}万` : value
}

export const formatPhone = (phone: string) => phone.replace(/^(\d{3})(\d{4})(\d{4})$/, '$1-$2-$3')
