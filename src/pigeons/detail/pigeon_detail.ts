import type { Dove } from '../dove'

type Text = string | null | undefined

/** In the order of the bloodline book. `extra` begins the names of the editor's extras. */
export const ancestors = [
  { prefix: 'father_', extra: 'Father', label: '父系' },
  { prefix: 'mother_', extra: 'Mother', label: '母系' },
  { prefix: 'ff_', extra: 'FF', label: '祖父' },
  { prefix: 'fm_', extra: 'FM', label: '祖母' },
  { prefix: 'mf_', extra: 'MF', label: '外祖父' },
  { prefix: 'mm_', extra: 'MM', label: '外祖母' },
] as const
type Ancestor = (typeof ancestors)[number]

export type Pedigree = { [Field in `${Ancestor['prefix']}${'ring' | 'blood' | 'info'}`]?: Text }
export type PedigreeExtras = { [Name in `${Ancestor['extra']}${'Ring' | 'Bool' | 'Info'}`]?: Text }

export const pedigreeExtras = (pedigree?: Pedigree | null): PedigreeExtras =>
  Object.fromEntries(
    ancestors.flatMap(({ prefix, extra }) => [
      [`${extra}Ring`, pedigree?.[`${prefix}ring`]],
      [`${extra}Bool`, pedigree?.[`${prefix}blood`]],
      [`${extra}Info`, pedigree?.[`${prefix}info`]],
    ]),
  )

export interface DoveInDetail extends Dove {
  bloodline?: Text
  eye_icon?: Text
  wing_icon?: Text
  body_big_icon?: Text
  eye_big_icon?: Text
  wing_big_icon?: Text
  /** Not 0 while an appeal for its ring is under way. */
  bAppeal?: number
  /** When an invalid pigeon is deleted, in Unix seconds. */
  delete_time?: number
  educator_name?: Text
  owner_account?: string
}

export interface PigeonRace {
  unique_key: string
  name: string
  /** A code of `matchTypeName`. */
  stage?: number | null
  speed?: number | null
  /** 0 or less: not placed. */
  rank: number
}

export interface PigeonDetail {
  dove: DoveInDetail
  bloodline?: Pedigree | null
  race?: PigeonRace[] | null
}
