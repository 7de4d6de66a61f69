/*
 * Lets users find, join, follow and read about associations, choose a main one, set a loft
 * position and pay the yearly fee. Membership lives in the roll that `relationTo` reads and
 * `relate` writes, while follows sit in a set of the user's own; `statusOf` merges both into the
 * bits that the routes test. Searches and association heads take the visitor from the session, so
 * guests get an answer too. The fee page places an order, and paying it moves the end date in the
 * member's relation.
 */
import type { AssocData } from '../../src/associations/membership/membership'
import type { CostData } from '../../src/associations/payment/pages'
import type { Unit } from '../../src/associations/units/unit'
import type { User } from '../account/users'
import { Failure, type Feature, type SampleRequest } from '../feature'
import { DAY, found, matches, pageOf } from '../kit'
import { hasEntered } from '../races/entries'
import { planOf } from '../races/plans'
import type { Sample } from '../sample'
import { paymentDataOf, placeOrder } from '../wallet/order_book'
import { associations, people, picture, racesOf, type Association } from '../world'
import {
  admitsAtOnce,
  associationBy,
  mainOf,
  relate,
  relationsIn,
  relationTo,
  rollOf,
  statusOf,
} from './relations'
import { unitFeedRoutes, unitNews } from './unit_news'
import { followsOf, officeOf } from './units'

/**
 * Open applications count towards this limit as well as memberships.
 */
const MOST_JOINED = 5
const MOST_FOLLOWED = 12

const unitOf = ({ number, name }: Association): Unit => ({ kind: 'association', number, name })
/**
 * Gives undefined for a guest, which `statusOf` accepts.
 */
const visitorOf = ({ sample, session }: SampleRequest) => sample.findUser(session.account)

/** An association as lists and searches show it to a user, or to a guest. */
export const listedAssociation = (sample: Sample, user: User | undefined, { number, name }: Association) =>
  ({ number, name, status: statusOf(sample, user, number) }) satisfies AssocData

function memberOf(sample: Sample, user: User, number: string) {
  // An unknown number already fails in `associationBy` with 700. An applicant has a relation but
  // isn't a member, and so gets 216.
  const relation = relationTo(sample, user, associationBy(number).number)
  return found(relation?.state === 'joined' ? relation : undefined, 216)
}

/** Those visited last, the user's own, then the others in their order. */
function relatedTo(request: SampleRequest) {
  const user = visitorOf(request)
  const own = people.find(({ account }) => account === user?.data.account)?.association
  const numbers = [...(request.form.history ?? []), own, ...associations.map(({ number }) => number)]
  // A set keeps the first place of a repeated number: a history of B, A with A as the user's own
  // and A, B, C in the list gives B, A, C. A missing own association or an unknown number in the
  // history matches nothing and drops out before the cut to four.
  return [...new Set(numbers)]
    .flatMap((wanted) => associations.filter(({ number }) => number === wanted))
    .slice(0, 4)
}

function centreOf(request: SampleRequest) {
  const advert = (title: string, subtitle: string, seed: number, { number }: Association) => ({
    title,
    image: picture('banner', seed, title, subtitle),
    width: 750,
    type: 9,
    unique_key: number,
  })
  return {
    advertisement: { top: [advert('加入身边的协会', '参赛、订环、交流，从入会开始', 35, associations[1]!)] },
    list: relatedTo(request).map((one) => listedAssociation(request.sample, visitorOf(request), one)),
  }
}

function headOf(request: SampleRequest, association: Association) {
  const info = {
    ...listedAssociation(request.sample, visitorOf(request), association),
    share_url: `https://m.vexa.example/vexa${association.number}.html`,
    share_title: association.name,
  }
  return { info, share_image: association.emblem }
}

/** A year's fee of a member, as the fee page takes it. */
export function placeFeeOrder(sample: Sample, user: User, number: string): CostData {
  const member = memberOf(sample, user, number)
  const { name } = associationBy(number)
  // Paying early loses no days, as the new year starts where the paid time ends: with 10 days left
  // it runs to 375 days from now. After a lapse, or with no fee paid yet, it starts now.
  const start = Math.max(member.cost_end ?? 0, sample.clock.now())
  const end = start + 365 * DAY
  const order = placeOrder(sample, user, {
    name: `${name}会费`,
    cents: 12000,
    // `member` is the relation stored in the roll, so this assignment is what renews the
    // membership. An order left unpaid changes nothing.
    onPaid: () => void (member.cost_end = end),
  })
  const desc = '会费用于赛事组织、足环管理和会员服务，按年交纳。'
  return { ...paymentDataOf(order), out_trade_no: order.out_trade_no, name, start, end, desc }
}

/**
 * For the shared feed, a number in the form narrows the news and the head to that association.
 * Without one, the feed covers the related associations and the head becomes the centre page.
 */
export default {
  routes: {
    ...unitFeedRoutes(
      'association',
      (request) =>
        (request.form.number ? [associationBy(request.form.number)] : relatedTo(request)).map(unitOf),
      (request) =>
        request.form.number ? headOf(request, associationBy(request.form.number)) : centreOf(request),
    ),
    'GET vexa{number:number}-news-{page}.html': (request) => {
      const association = associationBy(request.keys.number)
      const news = pageOf(unitNews(request.sample, [unitOf(association)]), request.keys.page, 20)
      return { ...headOf(request, association), news }
    },
    'GET vexa{number:number}-about.html': ({ sample, keys }) => {
      const { number, name, province, phone, address, cover } = associationBy(keys.number)
      // Counted from the roll, so the figure agrees with the manager's list and changes as members
      // come and go.
      const members = relationsIn(sample, number, 'joined').length
      return {
        tel: [phone, `1390000${number.slice(0, 4)}`],
        contacts: address,
        desc: `<p>${name}是${province}信鸽爱好者自愿组成的群众性体育团体，现有注册会员${members}名，负责本地区的赛事组织、足环发放和裁判培训。</p>
          <p><img src="/static${cover}"></p><p>入会申请${admitsAtOnce(number) ? '提交后即时生效' : '由协会在三个工作日内审核'}。</p>`,
      }
    },
    'POST association-search.html': (request) => {
      const { keyword, state } = request.form
      if (!keyword && !state) throw new Failure(106)
      // A state takes precedence and must equal the ring code exactly; the keyword is then
      // ignored.
      const hits = associations.filter(({ name, ringCode }) =>
        state ? ringCode === state : matches(keyword, name),
      )
      return { list: hits.map((one) => listedAssociation(request.sample, visitorOf(request), one)) }
    },

    'POST association.html': ({ sample, user }) => {
      // A status other than 0 is enough, so associations merely applied to or followed are listed
      // along with joined ones.
      const own = associations
        .map((one) => listedAssociation(sample, user, one))
        .filter(({ status }) => status)
      const entries = own.map((listed): [string, AssocData] => {
        // An association that is only followed has no relation, hence the empty fallback.
        const { state, house, cost_end = 0 } = relationTo(sample, user, listed.number) ?? {}
        const isMember = state === 'joined'
        const main = isMember && mainOf(user).number === listed.number
        // Asks for the fee when it runs out within 30 days. A member who has never paid has 0 here
        // and is asked too; one with 10 days left is asked until the renewal makes it 375.
        const cost = isMember && cost_end < sample.clock.now() + 30 * DAY
        return [listed.number, { ...listed, main, house, cost_end, cost }]
      })
      return { my: Object.fromEntries(entries), recommend: [] }
    },
    'POST vexa{number:number}-join.html': ({ sample, user, keys }) => {
      const { number } = associationBy(keys.number)
      const { account, cardid, ass_manager } = user.data
      // A manager's account may join without a card number.
      if (!cardid && !ass_manager) throw new Failure(214)
      const known = relationTo(sample, user, number)
      // An open application gives 800. Members, and the association's own office account, get 701.
      if (known || account === officeOf(number)) throw new Failure(known?.state === 'applied' ? 800 : 701)
      if (associations.filter((one) => relationTo(sample, user, one.number)).length >= MOST_JOINED)
        throw new Failure(702)
      // Both the stored state and the answer come from the same rule: type 1 is a member at once,
      // type 2 waits for the manager.
      relate(sample, number, account, admitsAtOnce(number) ? 'joined' : 'applied')
      return { type: admitsAtOnce(number) ? 1 : 2 }
    },
    'POST vexa{number:number}-unjoin.html': ({ sample, user, keys }) => {
      const { number } = associationBy(keys.number)
      // Withdraws an application only. A member has the state 'joined' and is turned away with
      // 806.
      if (relationTo(sample, user, number)?.state !== 'applied') throw new Failure(806)
      rollOf(sample, number).delete(user.data.account)
      return { type: 0 }
    },
    'POST follow-association-{number}-follow.html': ({ sample, user, keys }) => {
      const { number } = associationBy(keys.number)
      if (user.data.account === officeOf(number)) throw new Failure(807)
      // Bit 4 is also set for members, so they can't add a follow on top of their membership.
      if (statusOf(sample, user, number) & 4) throw new Failure(801)
      // Joined associations aren't in this set, so they don't use up the limit of 12.
      if (followsOf(user).association.size >= MOST_FOLLOWED) throw new Failure(803)
      followsOf(user).association.add(number)
    },
    'POST follow-association-{number}-cancel.html': ({ sample, user, keys }) => {
      const { number } = associationBy(keys.number)
      const status = statusOf(sample, user, number)
      // Must come before the test of bit 4: a member's status is 5, which would pass that test and
      // reach the deletion.
      if (status & 1) throw new Failure(805)
      if (!(status & 4)) throw new Failure(802)
      // An entry in a race that hasn't reached status 3 keeps the user from unfollowing its
      // association.
      const open = racesOf(number).filter(({ status }) => status !== 3)
      if (open.some(({ key }) => hasEntered(planOf(key)!, user.data.account))) throw new Failure(804)
      followsOf(user).association.delete(number)
    },
    'POST vexa{number:number}-main.html': ({ sample, user, keys }) => {
      // Called for its check alone: the main association must be one the user has joined.
      memberOf(sample, user, keys.number!)
      if (mainOf(user).number === keys.number) throw new Failure(809)
      mainOf(user).number = keys.number
    },
    'POST vexa{number:number}-house.html': ({ sample, user, keys, form }) => {
      const member = memberOf(sample, user, keys.number!)
      // Written as a negation so that a missing or non-numeric value, which becomes NaN and fails
      // any comparison, is refused as well.
      if (!(Number(form.longitude_degree) <= 180)) throw new Failure(220)
      if (!(Number(form.latitude_degree) <= 90)) throw new Failure(221)
      // Replaces the position whole, for this association only; `personOf` lets it override the
      // user's general one.
      member.house = form
    },
  },
} satisfies Feature
