import { Failure } from './feature'
import { randomOf, seedOf } from './pictures/kit'
import { picture } from './world'

export const MINUTE = 60
export const HOUR = 3600
export const DAY = 86400

/** What a clock on the wall shows, as if it were UTC: texts have this machine's time zone, as the phone has. */
const onTheWall = (time: number) => time - new Date(time * 1000).getTimezoneOffset() * MINUTE
/** As `2026-10-25 07:30:00`. */
export const momentText = (time: number) =>
  new Date(onTheWall(time) * 1000).toISOString().slice(0, 19).replace('T', ' ')
export const dateText = (time: number) => momentText(time).slice(0, 10)
/** The same for all times of one day, and one more for the next. */
export const dayNumber = (time: number) => Math.floor(onTheWall(time) / DAY)

export const paragraphs = (...texts: string[]) => texts.map((text) => `<p>${text}</p>`).join('')

/** Pages count from 1. */
export function pageOf<Row>(rows: readonly Row[], page: string | number = 1, size = 10): Row[] {
  const start = (Math.max(Number(page) || 1, 1) - 1) * size
  return rows.slice(start, start + size)
}

/** Whether every word of a search is in one of the texts; no word matches all. */
export function matches(keyword: string | undefined, ...texts: (string | number | null | undefined)[]) {
  const all = texts.join('\n').toLowerCase()
  return (keyword ?? '')
    .toLowerCase()
    .split(/\s+/)
    .every((word) => all.includes(word))
}

/** The record, or the end of the request with that code. */
export function found<Found>(record: Found | null | undefined, code = 200): Found {
  if (record === null || record === undefined) throw new Failure(code)
  return record
}

export const times = <Item>(count: number, make: (index: number) => Item) =>
  Array.from({ length: count }, (_, index) => make(index))

/** The item for any index: the list repeats. */
export const cycle = <Item>(items: readonly Item[], index: number) => items[index % items.length]!

/** Chance that is the same at every start. */
export function seeded(seed: string | number) {
  const next = randomOf(typeof seed === 'number' ? seed : seedOf(seed))
  /** Both ends included. */
  const whole = (least: number, most: number) => least + Math.floor(next() * (most - least + 1))
  return {
    /** From 0 up to 1. */
    next,
    whole,
    chance: (share: number) => next() < share,
    pick: <Item>(items: readonly Item[]) => items[whole(0, items.length - 1)]!,
    shuffled: <Item>(items: readonly Item[]) =>
      items
        .map((item) => ({ item, place: next() }))
        .sort((one, other) => one.place - other.place)
        .map(({ item }) => item),
  }
}

/** A button of a menu that the server decorates; `pictures/menu.ts` names the icons, `type` is the jump code. */
export const menuItem = (title: string, icon: string, type: number, unique_key = '') => ({
  title,
  image: picture('menu', icon),
  type,
  unique_key,
})

/** One of the home page's small pictures. */
export const homeAdvert = (title: string, subtitle: string, seed: number, type: number, unique_key = '') => ({
  title,
  image: [picture('tile', seed, title, subtitle)],
  type,
  unique_key,
})

/** Puts an entry into a ledger by its time. The opening entry makes up for it, so what is held now stays. */
export function enterPast<Entry extends { amount: number; left: number; time: number }>(
  entries: Entry[],
  entry: Entry,
) {
  const earlier = entries.filter(({ time }) => time <= entry.time)
  if (!earlier.length || !entry.amount) return
  entries.splice(earlier.length, 0, { ...entry, left: earlier.at(-1)!.left })
  earlier[0]!.amount -= entry.amount
  for (const before of earlier) before.left -= entry.amount
}
