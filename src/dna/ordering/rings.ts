import { multiplyMoney, subtractMoney, type Amount } from '@/core/money'
import type { FormKind } from './form_kinds'

export interface RingRow {
  id: number
  /** As it stands in the field. */
  text: string
  /** What the amounts count: the ring with which the field was left, once its check has ended. */
  counted: string
  /** 1 father, 2 mother. */
  relation: 1 | 2
}

/** A list of rings is one group without `self`. */
export interface RingGroup {
  id: number
  self?: RingRow
  rows: RingRow[]
}

export type DnaCompareRing = { flag: string; relation: number }
export type DnaTestGroup = { flag: string; compare: DnaCompareRing[] }
export type DnaBuyRequest = {
  name: string
  mail: string
  remarks: string
  data: string[] | DnaTestGroup[]
  coupon?: string
}

let lastId = 0
export const newRow = (): RingRow => ({ id: ++lastId, text: '', counted: '', relation: 1 })
export const newGroup = (kind: FormKind): RingGroup => ({
  id: ++lastId,
  self: kind.group && newRow(),
  rows: [newRow()],
})

export const ringOf = (row: RingRow) => row.text.trim()
export const rowsOf = ({ self, rows }: RingGroup) => (self ? [self, ...rows] : rows)

/** A pigeon in several groups counts once; a group counts from its first comparison ring, its own pigeon included. */
function pigeonsOf(kind: FormKind, groups: RingGroup[]): string[] {
  const rings = groups.flatMap(({ self, rows }) => {
    const filled = rows.map(({ counted }) => counted).filter(Boolean)
    return self && filled.length ? [self.counted, ...filled] : filled
  })
  return kind.group ? [...new Set(rings)] : rings
}

export function amountsOf(
  kind: FormKind,
  groups: RingGroup[],
  isTested: (ring: string) => boolean,
  price: Amount,
) {
  const pigeons = pigeonsOf(kind, groups)
  const tested = pigeons.filter(isTested).length
  return { count: pigeons.length, tested, total: multiplyMoney(price, pigeons.length - tested) }
}

export const payableOf = (total: Amount, discount: Amount) => Math.max(0, subtractMoney(total, discount))

const firstRepeated = (rings: string[]) => rings.find((ring, index) => rings.includes(ring, index + 1))

/** What keeps the rings from being ordered. */
export function faultOf(kind: FormKind, groups: RingGroup[]): string | undefined {
  for (const group of groups) {
    const rings = rowsOf(group).map(ringOf)
    const repeated = firstRepeated(rings.filter(Boolean))
    if (kind.group) {
      if (rings.includes('')) return '足环号不能为空'
      if (repeated) return `${kind.group.repeated}${repeated}，请检查修改后重新提交`
    } else {
      if (repeated) return '有重复的足环号，请检查'
      if (!rings.some(Boolean)) return '请输入需要检测信鸽的足环号'
    }
  }
}

export function orderDataOf(kind: FormKind, groups: RingGroup[]): DnaBuyRequest['data'] {
  if (!kind.group) return groups.flatMap(rowsOf).map(ringOf).filter(Boolean)
  return groups.map(({ self, rows }) => ({
    flag: ringOf(self!),
    compare: rows.map((row) => ({ flag: ringOf(row), relation: row.relation })),
  }))
}
