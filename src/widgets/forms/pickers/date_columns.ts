import { add_zero } from '@/core/format'
import type { PickerOption } from './picker'

/** The finest column of a date picker. */
export type DateUnit = 'month' | 'day' | 'minute'

const columnCount = { month: 2, day: 3, minute: 5 }
const unitNames = ['年', '月', '日', '时', '分']
const separators = ['', '-', '-', ' ', ':']

/** Year, month, day, hour and minute; a text gives as many of them as it names. */
export function dateParts(date: Date | string): number[] {
  if (typeof date === 'string') return date.match(/\d+/g)?.map(Number) ?? []
  return [date.getFullYear(), date.getMonth() + 1, date.getDate(), date.getHours(), date.getMinutes()]
}

/** "2026-03", "2026-03-08" or "2026-03-08 07:30". */
export const dateText = (parts: number[]) =>
  parts.map((part, index) => separators[index]! + add_zero(part)).join('')

/** Brings each of the wanted parts into the range and into its month, and gives the columns that offer no other. */
export function dateColumns(unit: DateUnit, wanted: number[], min: number[], max: number[]) {
  const parts: number[] = []
  const columns: PickerOption<number>[][] = []
  for (let index = 0; index < columnCount[unit]; index++) {
    const limit = (bound: number[]) =>
      parts.every((part, at) => part === bound[at]) ? bound[index] : undefined
    const days = new Date(parts[0]!, parts[1]!, 0).getDate()
    const first = limit(min) ?? (index < 3 ? 1 : 0)
    const last = Math.max(first, limit(max) ?? [first, 12, days, 23, 59][index]!)
    parts.push(Math.min(Math.max(wanted[index] ?? first, first), last))
    columns.push(
      Array.from({ length: last - first + 1 }, (_, row) => ({
        value: first + row,
        text: add_zero(first + row) + unitNames[index]!,
      })),
    )
  }
  return { parts, columns }
}
