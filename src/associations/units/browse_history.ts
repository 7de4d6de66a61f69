import { plusStorageGetNewest, plusStorageSetItem } from '@/core/storage'
import type { Unit, UnitKind } from './unit'

const histories = {
  association: { key: 'AssocHistory', number: 'AssocNumber', name: 'AssocName' },
  gp: { key: 'LoftHistory', number: 'LoftNumber', name: 'LoftName' },
  club: { key: 'ClubHistory', number: 'ClubNumber', name: 'ClubName' },
}

function entriesOf(kind: UnitKind): Record<string, unknown>[] {
  const { key, number } = histories[kind]
  try {
    return JSON.parse(plusStorageGetNewest(key) ?? '[]').filter((entry: any) => entry?.[number] != null)
  } catch {
    return []
  }
}

/** Puts a unit at the front of its kind's history, where it stands once. */
export function saveVisit(unit: Unit) {
  const { key, number, name } = histories[unit.kind]
  const others = entriesOf(unit.kind).filter((entry) => `${entry[number]}` !== unit.number)
  plusStorageSetItem(key, JSON.stringify([{ [number]: unit.number, [name]: unit.name }, ...others]))
}

/** The numbers of the two units visited last, by which the server recommends others. */
export const lastVisited = (kind: UnitKind) =>
  entriesOf(kind)
    .slice(0, 2)
    .map((entry) => `${entry[histories[kind].number]}`)
