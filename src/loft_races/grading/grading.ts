import type { JumpTarget } from '@/navigation/jump'

export interface LoftMatchData extends JumpTarget {
  /** One to five stars. */
  level: number | string
  name: string
  company: string
  icon?: string
  reason?: string[]
}

/** The races that are the first of their grade, and so stand below a heading. */
export const firstOfGrades = (races: LoftMatchData[]) =>
  new Set(races.filter((race) => race === races.find(({ level }) => `${level}` === `${race.level}`)))
