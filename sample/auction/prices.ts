import type { Wares } from './wares'

const FIXED_STEP = 200

/** From what price on which step holds. */
const BANDS = [
  [500000, 100000],
  [300000, 50000],
  [100000, 20000],
  [50000, 10000],
  [30000, 5000],
  [10000, 2000],
  [5000, 1000],
  [3000, 500],
  [0, 200],
] as const

const decades = (first: number, count: number, tenths: number[]) =>
  Array.from({ length: count }, (_, power) =>
    tenths.map((tenth) => (first * 10 ** power * tenth) / 10),
  ).flat()

const LADDER_258 = [
  200,
  500,
  800,
  ...decades(1000, 5, [10, 12, 15, 18, 20, 22, 25, 28, 30, 35, 40, 45, 50, 60, 70, 80, 90]),
  100_000_000,
]

export const OWN_LADDER = {
  unique_key: 'jt1',
  name: '名鸽阶梯出价',
  ladder: [500, 800, ...decades(1000, 4, [10, 13, 16, 20, 25, 30, 40, 50, 65, 80])],
}

/** The only prices that a lot takes; none where it goes by steps. */
export const ladderOf = ({ stepType }: Wares) =>
  stepType === 3 ? LADDER_258 : stepType === 1000 ? OWN_LADDER.ladder : undefined

/** The step from a price to the least one above it. */
export function stepAt(wares: Wares, price: number) {
  const rung = ladderOf(wares)?.find((rung) => rung > price)
  if (rung) return rung - price
  return wares.stepType === 2 ? BANDS.find(([from]) => price >= from)![1] : FIXED_STEP
}
