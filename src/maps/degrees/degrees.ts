import { degreeConvertBackByNum, formatDegreeDetail, formatDegreeToDuFen } from '@/core/format'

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
