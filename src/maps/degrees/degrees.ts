/** Splits decimal degrees, rounded to the given part of a second first, so that no part ever reads 60. */
function splitDegree(value: number, parts: number) {
  const total = Math.round(Math.abs(value) * 3600 * parts)
  return {
    degrees: Math.floor(total / parts / 3600),
    minutes: Math.floor(total / parts / 60) % 60,
    seconds: (total % (60 * parts)) / parts,
  }
}

/** None of the degree formats has a sign: the caller keeps the hemisphere. */
export function formatDegree(value: number): string {
  const { degrees, minutes, seconds } = splitDegree(value, 1)
  return `${degrees}°${minutes}'${seconds}"`
}

export function formatDegreeDetail(value: number): [degrees: number, minutes: number, seconds: string] {
  const { degrees, minutes, seconds } = splitDegree(value, 1e6)
  return [degrees, minutes, seconds.toFixed(6)]
}

export function formatDegreeToDuFen(value: number): [degrees: number, minutes: string] {
  const millionths = Math.round(Math.abs(value) * 60e6)
  return [Math.floor(millionths / 60e6), ((millionths % 60e6) / 1e6).toFixed(6)]
}

type DegreePart = number | string | null

export function degreeConvertBackByNum(
  degrees?: DegreePart,
  minutes?: DegreePart,
  seconds?: DegreePart,
): number {
  const size = (part?: DegreePart) => Math.abs(Number(part) || 0)
  return size(degrees) + size(minutes) / 60 + size(seconds) / 3600
}

export function degreeConvertBackByStr(text: string): number {
  const [degrees, minutes, seconds] = text.split(/[°'"]/)
  return degreeConvertBackByNum(degrees, minutes, seconds)
}

export type DegreeFormat = 1 | 2 | 3

/** The last part of each has decimals. */
export const degreeFormats = {
  1: { text: '度分秒', units: ['度', '分', '秒'], split: formatDegreeDetail },
  2: { text: '度分分', units: ['度', '分'], split: formatDegreeToDuFen },
  3: { text: '度', units: ['度'], split: (value: number) => [Math.abs(value).toFixed(6)] },
}

export const fieldsOf = (value: number, format: DegreeFormat) =>
  degreeFormats[format].split(value).map(String)

export const onGetInputValue = (fields: string[]) => degreeConvertBackByNum(...(fields as [string]))

export const onOutputDegree = (value: number, format: DegreeFormat) =>
  fieldsOf(value, format)
    .map((part, index) => part + `°'"`[index])
    .join('')

/** The picker's rule: whole degrees above 0 up to the limit, minutes and seconds up to 60. */
export function isInRange(fields: string[], limit: number) {
  const [degrees = 0, minutes = 0, seconds = 0] = fields.map(Number)
  return degrees > 0 && degrees <= limit && minutes <= 60 && seconds <= 60
}

/** The converter's rule for what may be typed into a field that holds `value`. */
export function mayType(typed: string, value: string, hasDecimals: boolean) {
  return [...typed].every((sign, index) => {
    const held = value + typed.slice(0, index)
    if (sign === '0') return held !== (hasDecimals ? '0' : '')
    return /[1-9]/.test(sign) || (sign === '.' && hasDecimals && !held.includes('.'))
  })
}
