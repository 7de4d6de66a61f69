/** What a user follows, with recommendations. The follows themselves are kept with the units and the auctions. */
import type { Unit, UnitKind } from '../../src/associations/units/unit'
import type { FollowAnswer } from '../../src/follow/follow_lists'
import type { FollowUnit } from '../../src/follow/units/follow_unit'
import { woxGetStateID } from '../../src/widgets/places/region_tables'
import { statusOf } from '../associations/relations'
import { followsOf, officeOf } from '../associations/units'
import { lotOf, sessionStatus } from '../auction/house'
import { followed } from '../auction/my_auctions'
import { listedLot, topicInfo } from '../auction/records'
import { sessionOf, sessions } from '../auction/sessions'
import type { Feature, SampleRequest } from '../feature'
import { listedUnit, registerOf } from '../lofts/register'
import { associations, people } from '../world'

/**
 * `listed` is the row that the app gets; `province` stays beside it for choosing recommendations.
 */
type KnownUnit = Unit & { province: string; listed: FollowUnit }

/**
 * Makes new objects on each call, with the associations first, then the `gp` units, then the
 * clubs.
 */
const allUnits = (): KnownUnit[] => [
  ...associations.map(({ number, name, province, emblem }) => ({
    kind: 'association' as const,
    number,
    name,
    province,
    listed: { type: 9, number, name, image: emblem, coutnry: 1, state: woxGetStateID(province) },
  })),
  ...[...registerOf.gp, ...registerOf.club].map((unit) => {
    const { type, number, state, city } = listedUnit(unit)
    return {
      ...unit,
      listed: { type: type!, number, name: unit.name, image: unit.logo, coutnry: 1, state, city },
    }
  }),
]

/** A member of an association follows it without having asked to. */
const isFollowed = ({ sample, user }: SampleRequest, { kind, number }: Unit) =>
  kind === 'association' ? Boolean(statusOf(sample, user, number) & 4) : followsOf(user)[kind].has(number)

/**
 * The result keeps the order of `allUnits`, not the order in which the user followed them.
 */
export const followedUnits = (request: SampleRequest) =>
  allUnits().filter((unit) => isFollowed(request, unit))

/** The units visited last, then others of their provinces, then those of the user's own. */
function recommendedUnits(request: SampleRequest) {
  const { form, user } = request
  const histories: Record<UnitKind, string[] | undefined> = {
    association: form.association,
    gp: form.shack,
    club: form.club,
  }
  // Called once for the whole function: the `Set` below tells repeats by object, and a second call
  // would bring equal units as different objects. A kind without a history in the form has no
  // visited units.
  const units = allUnits()
  const visited = units.filter(({ kind, number }) => histories[kind]?.includes(number))
  // An account that isn't among `people` counts as living in 北京市.
  const home = people.find(({ account }) => account === user.data.account)?.province ?? '北京市'
  const provinces = [...visited.map(({ province }) => province), home]
  // A province that occurs twice brings its units twice, and the visited units come up again among
  // them.
  const near = provinces.flatMap((wanted) => units.filter(({ province }) => province === wanted))
  // A `Set` keeps the first place of a repeated unit, so visited ones stay in front. After a visit
  // to one club in 广东省, a user from 北京市 gets that club, the rest of 广东省, then 北京市. The cut to six
  // comes after the filter; otherwise followed units, and those whose office is the user's own
  // account, would use up places.
  return [...new Set([...visited, ...near])]
    .filter((unit) => !isFollowed(request, unit) && officeOf(unit.number) !== user.data.account)
    .slice(0, 6)
}

/**
 * The `!` relies on each followed key having a lot in this association; a key without one would
 * put undefined into the list.
 */
export const followedLots = ({ sample, user }: SampleRequest) =>
  followed(user, 'auction').map((key) => lotOf(sample, key)!)

/**
 * Sessions are looked up by key alone, without the association that lots need.
 */
export const followedSessions = ({ user }: SampleRequest) =>
  followed(user, 'subject').map((key) => sessionOf(key)!)

export default {
  routes: {
    'POST follow-follow-company.html': (request): FollowAnswer<FollowUnit> => ({
      list: followedUnits(request).map(({ listed }) => listed),
      recommend: recommendedUnits(request).map(({ listed }) => listed),
    }),
    'POST follow-follow-subject.html': (request) => {
      // Recommends at most three sessions, in the order of `sessions`, which have status 2 and
      // aren't followed yet.
      const own = followedSessions(request)
      const coming = sessions.filter(
        (session) => !own.includes(session) && sessionStatus(request.sample, session) === 2,
      )
      return {
        list: own.map((session) => topicInfo(request, session)),
        recommend: coming.slice(0, 3).map((session) => topicInfo(request, session)),
      }
    },
    'POST follow-follow-auction.html': (request) => ({
      list: followedLots(request).map((lot) => listedLot(request.sample, lot)),
    }),
  },
} satisfies Feature
