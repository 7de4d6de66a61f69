import * as Jump from '@/navigation/jumps'

/** By the word that their requests carry. */
export type LoftKind = 'gp' | 'club'

export const loftKinds = {
  gp: { word: '公棚', jumpType: Jump.loft, nameField: 'LoftName' },
  club: { word: '俱乐部', jumpType: Jump.club, nameField: 'ClubName' },
} as const

/** A loft or a club in a directory or a search. */
export interface LoftClubItem {
  number: string
  name?: string
  /** A jump code. */
  type?: number | string
  /** 1 a loft, 2 a club. */
  category?: number | string
  /** Who referees its races. */
  association?: string
  country?: number | string
  state?: number | string
  city?: number | string
  image?: string
}
