/*
 * Issues random challenges for physical cards and compares the answers with digests computed from
 * the card's own secret. A pending challenge is stored per card with the sample, and checkProof
 * takes it out, so a check needs a new challenge first.
 */
import { createHash, randomUUID } from 'node:crypto'
import type { CardChallenge } from '../../src/runtime/types'
import { Failure, kept, type Form } from '../feature'
import type { Sample } from '../sample'
import { proofTexts, type PhysicalCard } from './card_stock'

const challengesOf = kept(() => new Map<PhysicalCard, CardChallenge>())

/**
 * Empty text stays empty rather than being hashed, so with authType '1' an absent helper in the
 * form matches.
 */
export const digest = (text: string) => text && createHash('sha256').update(text).digest('hex')

export function challenge(sample: Sample, card: PhysicalCard): CardChallenge {
  // The parity of the card number picks the type: 036001 is odd and gets '2', 036002 gets '1'.
  const asked: CardChallenge = { random: randomUUID(), authType: Number(card.no) % 2 ? '2' : '1' }
  challengesOf(sample).set(card, asked)
  return asked
}

/** A challenge counts once, also when its answer is wrong. */
export function checkProof(
  sample: Sample,
  card: PhysicalCard,
  form: Form,
  { withCode = true, failure = 4327 } = {},
) {
  const asked = challengesOf(sample).get(card)
  challengesOf(sample).delete(card)
  if (!asked) throw new Failure(failure)
  const [token, helper, code] = proofTexts(card, asked).map(digest)
  if (form.puf_token !== token || (form.helper ?? '') !== helper || (withCode && form.code !== code))
    throw new Failure(failure)
}
