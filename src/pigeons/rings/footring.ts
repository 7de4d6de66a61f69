export interface RingType {
  code: number
  name: string
  /** The year part, or the first year that can be picked. */
  year: string | { from: number; to(): number }
  /** The middle part; absent where it is the picked association's code. */
  area?: string
  /** Requests name no year for it. */
  anniversary?: boolean
}

/** From November on, next year's rings are out. */
export function getPigeonShowYear(): number {
  const now = new Date()
  return now.getFullYear() + (now.getMonth() >= 10 ? 1 : 0)
}

const usualYears = { from: 2013, to: getPigeonShowYear }

export const footRingTypes: RingType[] = [
  { code: 1, name: '全国统一足环', year: usualYears },
  { code: 2, name: '中国杯专用环', year: usualYears, area: '00' },
  { code: 3, name: '30周年纪念环', year: '1984', area: '2014', anniversary: true },
  { code: 4, name: '建国70周年纪念环', year: '2019', area: '70', anniversary: true },
  { code: 5, name: '2019世锦赛专用环', year: '2019', area: '' },
  { code: 7, name: '世界杯专用环', year: { from: 2022, to: () => new Date().getFullYear() + 1 }, area: '99' },
  { code: 8, name: '2022年北京冬季奥运会纪念足环', year: '2022', area: '2022' },
]

export const ringTypeOf = (code: number | string) => footRingTypes.find((type) => type.code === Number(code))
export const ringTypeOptions = footRingTypes.map(({ code, name }) => ({ value: code, text: name }))

/** The associations that issue rings. */
export const footRingNumber =
  '北京 天津 河北 山西 内蒙古 辽宁 吉林 黑龙江 上海 江苏 浙江 安徽 福建 江西 山东 河南 湖北 湖南 广东 广西 海南 四川 贵州 云南 西藏 陕西 甘肃 青海 宁夏 新疆 重庆 火车头 石油'
    .split(' ')
    .map((name, index) => ({ number: `${index + 1}`.padStart(2, '0'), name }))

/** The newest first. */
export function ringYears({ from, to } = usualYears): string[] {
  const newest = to()
  return Array.from({ length: newest - from + 1 }, (_, index) => `${newest - index}`)
}

export interface FootringData {
  type: number
  year: string
  area: string
  number: string
}

export function formatPigeonFootringNumber(text: string): FootringData
export function formatPigeonFootringNumber(text?: string | null): FootringData | undefined
export function formatPigeonFootringNumber(text?: string | null): FootringData | undefined {
  if (text == null) return
  const after = (piece: string) => text.slice(text.indexOf(piece) + piece.length)
  const year = text.slice(0, 4)
  const last = text.slice(text.lastIndexOf('-') + 1)
  if (text.includes('2019-70-')) return { type: 4, year: '2019', area: '70', number: after('-70-') }
  if (text.includes('1984-2014-')) return { type: 3, year: '1984', area: '2014', number: after('1984-2014-') }
  if (text.includes('-00-')) return { type: 2, year, area: '00', number: after('-00-') }
  if (text.includes('-99-')) return { type: 7, year, area: '99', number: after('-99-') }
  if (text.includes('2022-2022-')) return { type: 8, year: '2022', area: '2022', number: after('2022-2022-') }
  if (/\d-\d+-/.test(text)) return { type: 1, year, area: text.slice(5, 7), number: last }
  return { type: 5, year: '2019', area: '', number: last }
}

export const ringText = ({ year, area, number }: Omit<FootringData, 'type'>) =>
  area ? `${year}-${area}-${number}` : `${year}-${number}`

/** For the requests that carry a ring in parts. */
export const ringFields = ({ type, year, area, number }: FootringData) => ({
  type,
  year: ringTypeOf(type)?.anniversary ? '' : year,
  batch: type === 1 ? area : '',
  number,
})

/** So many rings from the given one on. Letters stand before the digits; with two runs of them there are no rings. */
export function consecutiveRings(first: FootringData, count: number): string[] | undefined {
  const [letters = '', more] = first.number.match(/\D+/g) ?? []
  if (more) return
  const digits = /\d+/.exec(first.number)?.[0] ?? ''
  return Array.from({ length: count }, (_, index) => {
    const serial = `${BigInt(digits) + BigInt(index)}`.padStart(digits.length, '0')
    return ringText({ ...first, number: letters + serial })
  })
}
