import type { Unit, UnitKind } from '../../src/associations/units/unit'
import type { User } from '../account/users'
import { Failure, keptForUser } from '../feature'
import { found } from '../kit'
import { associations, clubs, lofts } from '../world'

/** Has nothing yet: no news, no lives, no members, no applications. */
export const EMPTY_ASSOCIATION = '050000'
/** Its service fee has run out. */
export const EXPIRED_LOFT = lofts[6]!

/** The units that a user follows, by their numbers, the oldest follow first. */
export const followsOf = keptForUser((): Record<UnitKind, Set<string>> => ({
  association: new Set(),
  gp: new Set(),
  club: new Set(),
}))

export const officeOf = (number: string) => `vexa${number}`

/** The unit of that kind which the user manages; any other account is refused. */
export function managedBy({ data: { account } }: User, kind: UnitKind): Unit {
  if (kind === 'association') {
    const own = associations.find(({ number }) => officeOf(number) === account)
    const { number, name } = found(own, 700)
    return { kind, number, name }
  }
  const own = (kind === 'gp' ? lofts : clubs).find(({ manager }) => manager === account)
  const { key, name } = found(own, kind === 'gp' ? 1600 : 108)
  if (own === EXPIRED_LOFT) throw new Failure(1603)
  return { kind, number: key, name }
}
