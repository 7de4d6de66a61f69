/*
 * Shapes a followed unit and turns its jump code into the kind of unit.
 */
import type { UnitKind } from '@/associations/units/unit'
import * as Jump from '@/navigation/jumps'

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

/**
 * Object keys are strings, so a numeric `type` finds its entry too.
 */
export const unitKinds: Record<string, UnitKind> = {
  [Jump.association]: 'association',
  [Jump.loft]: 'gp',
  [Jump.club]: 'club',
}
