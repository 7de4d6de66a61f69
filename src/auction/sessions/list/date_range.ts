/** What is wrong with a range of days, each as yyyymmdd or empty, in the picker's own words. */
export function rangeFault(
  start: string,
  end: string,
  texts: [noStart: string, noEnd: string, reversed: string],
) {
  if (!start) return texts[0]
  if (!end) return texts[1]
  return end < start ? texts[2] : undefined
}

/** "2026030120260331" */
export const isRange = (word: string) => word.length >= 16

/** "20260301" as "03.01". */
export const dayLabel = (day: string) => `${day.slice(4, 6)}.${day.slice(6, 8)}`
export const rangeLabel = (word: string) => `${dayLabel(word)}-${dayLabel(word.slice(8))}`
