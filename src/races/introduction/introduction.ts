import type { MaybeFigure } from '@/core/format'
import { runtime } from '@/runtime'
import type { MatchDetailsJson } from '../detail/match_details'

/** In halves. A score has to exceed a step to get its stars; only the fifth comes early. */
export function starsOf(given?: MaybeFigure): number {
  const score = Number(given)
  if (!(score > 0)) return 0
  return score > 4.75 ? 5 : Math.max(0.5, (Math.ceil(score * 2) - 1) / 2)
}

export const refereeUnitOf = ({ company }: MatchDetailsJson) => company?.[3]?.[0]?.name

/** For the pages that are given no record: that of the open introduction. */
export const introducedRace = () =>
  runtime.windows.find('match_introduce_main')?.extras.MatchDetailsJson as MatchDetailsJson | undefined
