export interface StageFigures {
  rank: string | number
  /** In km. */
  distance: string | number
  entries: string | number
}

/** Points have four decimals. */
const UNIT = 10000

/** A decimal number above 0, as a fraction. */
function fractionOf(given: string | number): [top: bigint, bottom: bigint] | undefined {
  const text = `${given}`.trim()
  const value = /^[\d.e+-]+$/i.test(text) ? Number(text) : NaN
  if (!(value > 0 && Number.isFinite(value))) return
  const [digits = '', exponent] = value.toExponential().replace('.', '').split('e')
  const power = Number(exponent) - digits.length + 1
  const factor = 10n ** BigInt(Math.abs(power))
  return power < 0 ? [BigInt(digits), factor] : [BigInt(digits) * factor, 1n]
}

/**
 * Rank × 1000 / (entries × distance), cut after four decimals; nothing unless all three are above 0. The quotient is
 * exact: in floating point 0.1425 would be cut to 0.1424.
 */
export function stagePoints(stage: StageFigures): number | undefined {
  const [rank, distance, entries] = [stage.rank, stage.distance, stage.entries].map(fractionOf)
  if (!rank || !distance || !entries) return
  const top = rank[0] * 1000n * BigInt(UNIT) * entries[1] * distance[1]
  return Number(top / (rank[1] * entries[0] * distance[0])) / UNIT
}

export const totalPoints = (stages: (number | undefined)[]) =>
  stages.reduce<number>((sum, points = 0) => sum + Math.round(points * UNIT), 0) / UNIT
