/*
 * Serves the activation of member cards, by chip or by printed QR code, and their verification by
 * an association's manager. By chip a request passes three steps: a challenge, a proof that leaves
 * a permit, and the activation that uses up the permit; by QR code the card is only matched and
 * bound. Both ways go through match, which throws a Failure before anything is bound. The
 * memberships from the register hold the result, so a verification sees a new card at once.
 */
import { randomUUID } from 'node:crypto'
import encodeQR from 'qr'
import type { ActivateData, CardDetail } from '../../src/member_cards/cards/member_card'
import type { MemberCardInfo } from '../../src/member_cards/verification/member_record'
import { managedBy } from '../associations/units'
import { Failure, kept, type Feature, type SampleRequest } from '../feature'
import { found } from '../kit'
import type { Sample } from '../sample'
import { challenge, checkProof } from './card_checks'
import { cardStock, type PhysicalCard } from './card_stock'
import {
  addressOf,
  electronicCode,
  memberNumber,
  membershipsOf,
  originsOf,
  ownMembership,
  provinces,
  type Membership,
} from './register'

/** What a passed check allows, once. */
const permitsOf = kept(() => new Map<string, { card: PhysicalCard; account: string }>())
/**
 * Starts with the first membership, so the last-shown text has a card to encode before a detail
 * page has been opened.
 */
const shownOf = kept((sample) => ({ last: membershipsOf(sample)[0]! }))

/**
 * Finds a card by chip id or printed code and turns away those that can't serve a member. An
 * unknown chip id fails with 4300, an unknown printed code with 4316.
 */
function memberCard(sample: Sample, way: 'uid' | 'qr', id = '') {
  if (!id) throw new Failure(4325)
  const card = found(
    cardStock.find((card) => card[way] === id),
    way === 'qr' ? 4316 : 4300,
  )
  if (card.kind === 'referee') throw new Failure(4300)
  // A replaced card counts as void, whoever had held it; activate fills formerCards for this test.
  if (card.kind === 'void' || membershipsOf(sample).some(({ formerCards }) => formerCards.includes(card)))
    throw new Failure(4318)
  return card
}

/** The application and the card that may be bound to it. */
function match({ sample, user, keys, form }: SampleRequest, way: 'uid' | 'qr') {
  const membership = ownMembership(sample, user, keys.id)
  const card = memberCard(sample, way, form.card_id)
  // The search covers all memberships, the applicant's own included, so binding the same card
  // again also fails with 4317.
  if (membershipsOf(sample).some((other) => other.card === card)) throw new Failure(4317)
  const { state, association } = found(
    provinces.find(({ association }) => association.number === card.association),
    4324,
  )
  // Status 4 takes a replacement, but only from the association that the membership already has.
  // Otherwise the status must be 3 with no card bound yet.
  if (membership.status === 4) {
    if (association !== membership.association)
      throw new Failure(4328, { name: membership.association!.name })
  } else if (membership.status !== 3 || membership.card) throw new Failure(4319)
  // The state of an application may come as text, so it is made a number before the strict
  // comparison.
  if (state !== Number(membership.application.state)) throw new Failure(4320)
  return { membership, card, association }
}

/**
 * Expects what match returned, for it does no checks of its own.
 */
function activate({ membership, card, association }: ReturnType<typeof match>): ActivateData {
  // The old card has to be saved before the assignment below overwrites it, or memberCard would
  // accept it again.
  if (membership.card) membership.formerCards.push(membership.card)
  Object.assign(membership, { card, association, status: 3 })
  return { card_no: card.no, number: memberNumber(membership) }
}

const holderOf = (sample: Sample, card: PhysicalCard) =>
  found(
    membershipsOf(sample).find((membership) => membership.card === card),
    4319,
  )

/**
 * Builds the record that a verifying association sees. The membership needs a card and an
 * association, which holds for one found by its card.
 */
function recordFor(sample: Sample, office: string, membership: Membership): MemberCardInfo {
  const { application, association, card, status, account } = membership
  const { gender, tel } = sample.findUser(account)!.data
  // The status is shifted by two, so a membership of status 3 is reported as 1 and one of status 5
  // as 3.
  const limited = {
    icon: application.icon,
    icon_origin: application.icon,
    name: application.name,
    gender: gender && (gender === 'm' ? '男' : '女'),
    id: memberNumber(membership),
    card_no: card!.no,
    association: association!.name,
    status: status - 2,
  }
  // Another association gets the short record; phone, address and the rest of the application go
  // only to the member's own.
  if (association!.number !== office) return limited
  // The short record is spread last, so its values win over fields of the same name in the
  // application.
  return { ...application, ...originsOf(application), ...limited, tel, address: addressOf(application) }
}

export default {
  routes: {
    'GET membercard-card-detail-{id}.html': ({ sample, user, keys }): CardDetail => {
      const membership = ownMembership(sample, user, keys.id)
      const { no } = found(membership.card, 4300)
      // Remembered for the last-shown text, which gives the same code as the QR picture of this
      // page.
      shownOf(sample).last = membership
      return {
        qr: `/member-codes/${Buffer.from(electronicCode(membership)).toString('hex')}.svg`,
        name: membership.application.name,
        association: membership.association!.name,
        number: memberNumber(membership),
        no,
      }
    },

    'POST membercard-activate-before-card-{id}.html': (request) => {
      const { card, association } = match(request, 'uid')
      return { ...challenge(request.sample, card), name: association.name }
    },

    'POST membercard-puf-card-do.html': ({ sample, user, form }) => {
      const card = memberCard(sample, 'uid', form.card_id)
      // The code isn't compared here; token and helper are enough for a permit.
      checkProof(sample, card, form, { withCode: false })
      const auth = randomUUID()
      permitsOf(sample).set(auth, { card, account: user.data.account })
      return { auth }
    },

    'POST membercard-activate-card-{id}.html': (request): ActivateData => {
      const matched = match(request, 'uid')
      const permits = permitsOf(request.sample)
      // The permit is removed before it is compared, so a mismatch uses it up too. If match has
      // thrown above, it stays.
      const permit = permits.get(request.form.puf_auth)
      permits.delete(request.form.puf_auth)
      // Without a permit the left side is undefined and differs from the card, so a missing one
      // fails like a wrong one.
      if (permit?.card !== matched.card || permit.account !== matched.membership.account)
        throw new Failure(4327)
      return { ...activate(matched), code: randomUUID() }
    },

    'POST membercard-activate-before-qr-{id}.html': (request) => ({
      name: match(request, 'qr').association.name,
    }),
    'POST membercard-activate-qr-{id}.html': (request) => activate(match(request, 'qr')),

    'POST membercard-puf-card.html': ({ sample, user, form }) => {
      managedBy(user, 'association')
      return challenge(sample, memberCard(sample, 'uid', form.card_id))
    },

    'POST membercard-card-verify-card.html': ({ sample, user, form }) => {
      const { number } = managedBy(user, 'association')
      const card = memberCard(sample, 'uid', form.card_id)
      checkProof(sample, card, form)
      return { code: randomUUID(), info: recordFor(sample, number, holderOf(sample, card)) }
    },

    'POST membercard-card-verify-qr.html': ({ sample, user, form }) => {
      const { number } = managedBy(user, 'association')
      // The code may come from an electronic card or from a printed one. Electronic codes are
      // tried first, and only for memberships with a card; anything else is looked up as a printed
      // code.
      const shown = membershipsOf(sample).find((one) => one.card && electronicCode(one) === form.card_id)
      return {
        info: recordFor(sample, number, shown ?? holderOf(sample, memberCard(sample, 'qr', form.card_id))),
      }
    },
  },
  raw: {
    'static/member-codes/{text}.svg': ({ keys }) => ({
      type: 'image/svg+xml',
      body: encodeQR(Buffer.from(keys.text!, 'hex').toString(), 'svg', { border: 3 }).replace(
        /<svg[^>]*>/,
        '$&<rect width="100%" height="100%" fill="#fff"/>',
      ),
    }),
    'member-cards/last-shown': ({ sample }) => ({
      type: 'text/plain',
      body: electronicCode(shownOf(sample).last),
    }),
  },
} satisfies Feature
