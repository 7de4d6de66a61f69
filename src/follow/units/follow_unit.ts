import type { UnitKind } from '@/associations/units/unit'

export interface FollowUnit {
  /** Its jump code. */
  type: number | string
  number: string
  name: string
  image?: string
  /** Spelled so by the server. */
  coutnry?: number | string
  state?: number | string
  city?: number | string
}

export const unitKinds: Record<string, UnitKind> = { 9: 'association', 19: 'gp', 45: 'club' }
