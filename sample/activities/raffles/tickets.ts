/*
 * Holds each user's raffle tickets and tells which can still be drawn with. A ticket stores its
 * end and whether it was used, and stateOf derives the state from these at each call, so expiry
 * needs no update. The ticket-status route names a ticket, and spendRaffleTicket later uses that
 * one if it fits the raffle.
 */
import { hasPast, type User } from '../../account/users'
import { Failure, kept, keptForUser, type Feature } from '../../feature'
import { found, pageOf } from '../../kit'
import type { Sample } from '../../sample'
import { daysFromNow } from '../../world'
import { rafflePlanOf } from './plans'

export interface HeldRaffleTicket {
  id: number
  raffle_key: string
  end_time: number
  is_used: boolean
}

type Row = [raffle: string, endsInDays: number, isUsed?: boolean]
/**
 * Negative days have already ended, so the last autumn ticket starts out invalid, while the one
 * before it counts as used.
 */
const AT_START: Row[] = [
  ['tiger', 25],
  ['tiger', 12],
  ['wheel', 25],
  ['wheel', 2],
  ['wheel', 10, true],
  ['autumn', -30, true],
  ['autumn', -30],
]

/** The latest first. */
export const raffleTicketsOf = keptForUser((user): HeldRaffleTicket[] =>
  (hasPast(user) ? AT_START : []).map(([raffle_key, days, is_used = false], index) => ({
    id: index + 1,
    raffle_key,
    end_time: daysFromNow(days),
    is_used,
  })),
)

/**
 * Use goes before expiry: a used ticket stays 'used' after its end. One that ends exactly now is
 * still available.
 */
const stateOf = (sample: Sample, { is_used, end_time }: HeldRaffleTicket) =>
  is_used ? 'used' : end_time < sample.clock.now() ? 'invalid' : 'available'

/** Of all raffles, or of one. */
export const usableRaffleTicketsOf = (sample: Sample, user: User, raffleKey?: string) =>
  raffleTicketsOf(user).filter(
    (ticket) => stateOf(sample, ticket) === 'available' && (!raffleKey || ticket.raffle_key === raffleKey),
  )

/**
 * Starts above the ids 1 to 7 of AT_START, so the first ticket given is 1001 and no user holds an
 * id twice.
 */
const issuedOf = kept(() => ({ last: 1000 }))

/** For one of `rafflePlans`; it lasts as long as its raffle. */
export function giveRaffleTicket(sample: Sample, user: User, raffle_key = 'wheel') {
  const { end } = found(rafflePlanOf(raffle_key), 3600)
  const ticket: HeldRaffleTicket = { id: ++issuedOf(sample).last, raffle_key, end_time: end, is_used: false }
  raffleTicketsOf(user).unshift(ticket)
  return ticket
}

/** The ticket that the user has said to draw with. */
const namedOf = keptForUser((): { ticket?: HeldRaffleTicket } => ({}))

/** The one that was named, else the one that expires first. */
export function spendRaffleTicket(sample: Sample, user: User, raffleKey: string) {
  const usable = usableRaffleTicketsOf(sample, user, raffleKey)
  const [first] = usable.toSorted((one, other) => one.end_time - other.end_time)
  // A named ticket counts only while it is usable for this raffle, so it needs no clearing after
  // use. Otherwise, of wheel tickets ending in 25 and 2 days, the second is spent.
  found(usable.find((ticket) => ticket === namedOf(user).ticket) ?? first, 3604).is_used = true
}

export default {
  records: (user, sample) => ({ activity: { ticket: usableRaffleTicketsOf(sample, user).length } }),
  routes: {
    'GET my-ticket-{type:available|used|invalid}-{page}.html': ({ sample, user, keys }) => {
      const ofState = (state?: string) =>
        raffleTicketsOf(user).filter((ticket) => stateOf(sample, ticket) === state)
      // `is_end` does not depend on the state: a used ticket can have ended too.
      return {
        list: pageOf(ofState(keys.type), keys.page, 20).map((ticket) => ({
          ...ticket,
          is_end: ticket.end_time < sample.clock.now(),
        })),
        info: {
          available: ofState('available').length,
          used: ofState('used').length,
          invalid: ofState('invalid').length,
        },
      }
    },

    'POST ticket-status-{id}.html': ({ sample, user, keys }) => {
      const ticket = found(
        raffleTicketsOf(user).find(({ id }) => `${id}` === keys.id),
        4101,
      )
      const state = stateOf(sample, ticket)
      if (state !== 'available') throw new Failure(state === 'used' ? 4103 : 4102)
      namedOf(user).ticket = ticket
    },
  },
} satisfies Feature
