/*
 * Lets a manager read and change the roll of their own association. The association's number comes
 * from the user, never from the path, so a path can only name people on that roll. Routes about
 * one person go through `named`, which also demands the state the route is meant for. Changes go
 * straight to the roll, and the next list is read from it.
 */
import type { JoinApplication } from '../../src/associations/members/person'
import type { Feature, SampleRequest } from '../feature'
import { found, matches, pageOf } from '../kit'
import { personOf, relate, relationsIn, rollOf, type Relation } from './relations'
import { managedBy } from './units'

const PAGE = 20
const ownNumber = ({ user }: SampleRequest) => managedBy(user, 'association').number

/** The person whom the path names, in the manager's own association. */
function named(request: SampleRequest, state: Relation['state']) {
  // Someone in another state is treated like someone absent: expelling a mere applicant ends with
  // 211.
  const relation = rollOf(request.sample, ownNumber(request)).get(request.keys.account!)
  return found(relation?.state === state ? relation : undefined, 211)
}

function rowOf({ sample }: SampleRequest, relation: Relation) {
  const { account, name, gender, tel, icon } = personOf(sample, relation)
  return { account, name, gender, tel, icon }
}

/**
 * `named` runs before the deletion, so a wrong state throws and leaves the roll as it was.
 * Expelling and refusing both leave no relation behind, which means the person may apply again.
 */
const strike = (state: Relation['state']) => (request: SampleRequest) =>
  void rollOf(request.sample, ownNumber(request)).delete(named(request, state).account)

export default {
  // Counts the open applications for a manager. The account is the number with a prefix:
  // `vexa010000` gives `010000`.
  records: (user, sample) =>
    user.data.ass_manager
      ? { user: { member: relationsIn(sample, user.data.account.replace('vexa', ''), 'applied').length } }
      : {},
  routes: {
    'POST ass-manager-member-{page}.html': (request) => {
      const { sample, form, keys } = request
      const isHit = (relation: Relation) => {
        const { name, tel } = personOf(sample, relation)
        return matches(form.keyword, name, tel)
      }
      const members = relationsIn(sample, ownNumber(request), 'joined')
      // Without a keyword the filter is skipped, so people are looked up for the 20 rows of the
      // page and not for the entire roll.
      return pageOf(form.keyword ? members.filter(isHit) : members, keys.page, PAGE).map((one) =>
        rowOf(request, one),
      )
    },
    'GET ass-manager-member-{account}.html': (request) => {
      const member = named(request, 'joined')
      return { ...personOf(request.sample, member), number: member.account, add_time: member.time }
    },
    'POST ass-manager-expel-member-{account}.html': strike('joined'),

    // Only its length tells a page from an account.
    'GET ass-manager-join-{page:\\d\\d?\\d?}.html': (request): JoinApplication[] =>
      pageOf(relationsIn(request.sample, ownNumber(request), 'applied'), request.keys.page, PAGE).map(
        (one) => ({
          ...rowOf(request, one),
          apply_time: one.time,
        }),
      ),
    'GET ass-manager-join-{account}.html': (request): JoinApplication => {
      const application = named(request, 'applied')
      // The single application shows two fields more than its row in the list.
      const { nickname, cardid } = personOf(request.sample, application)
      return { ...rowOf(request, application), nickname, cardid, apply_time: application.time }
    },
    'POST ass-manager-agree-{account}.html': (request) =>
      relate(request.sample, ownNumber(request), named(request, 'applied').account, 'joined'),
    'POST ass-manager-refuse-{account}.html': strike('applied'),
  },
} satisfies Feature
