/** The entry tickets that fanciers hold, and what lofts have scanned of them. */
import type {
  EntryTicketCheck,
  EntryTicketRecordDetail,
  EntryTicketRecords,
} from '../../src/lofts/tickets/tickets'
import type { User } from '../account/users'
import { managedBy } from '../associations/units'
import { Failure, kept, type Feature, type SampleRequest } from '../feature'
import { cycle, DAY, found, HOUR, matches, momentText, pageOf, times } from '../kit'
import type { Sample } from '../sample'
import { lofts, people } from '../world'
import { FRESH_TICKETS, ticketKey } from './ticket_codes'

/**
 * The bind route sets `used` on the stored object itself, and the record pages are worked out from
 * that field, so a ticket that is copied before it is changed would never show up in them.
 */
export interface Ticket {
  key: string
  /** The holder's account. */
  owner: string
  /** In whole yuan. */
  price: number
  /** Valid from and until, in Unix seconds. */
  start: number
  end: number
  /** Under which the holder races; empty until they have given one. */
  raceName: string
  /**
   * Set once, by the scan that lets the holder in. `loft` is compared with the `number` of the
   * loft that a user manages, and `time` is in Unix seconds.
   */
  used?: { loft: string; time: number }
}

/** Its manager may not handle tickets. */
export const LOFT_WITHOUT_TICKETS = lofts[3]!

/**
 * These follow the fresh tickets in the list, and the two of `outOfSeason` come after them, so
 * keys number the list from 1 without a gap. `giveTicket` relies on this for the next key.
 */
const SCANNED = 180

/** The first fancier also has one that has expired and one that is not yet valid. */
const outOfSeason = (now: number): Ticket[] =>
  [-400, 45].map((days, index) => ({
    key: ticketKey(FRESH_TICKETS + SCANNED + 1 + index),
    owner: people[0]!.account,
    price: 300,
    start: now + days * DAY,
    end: now + (days + 365) * DAY,
    raceName: '',
  }))

export const ticketsOf = kept(({ clock }): Ticket[] => [
  ...times(FRESH_TICKETS + SCANNED, (index) => {
    const { account, loftName } = cycle(people, index)
    // Negative for the fresh tickets, then 0 to 179 for the scanned ones. Of every five scans,
    // three go to the first loft and two to the second.
    const scan = index - FRESH_TICKETS
    // Scans lie 73 hours apart, going back: scan 0 was 73 hours ago, scan 179 about 547 days ago,
    // so the records span more than one year. The validity is laid around this moment, 30 days
    // before to 335 after, so each scan falls within it.
    const time = clock.now() - (scan < 0 ? 0 : (scan + 1) * (3 * DAY + HOUR))
    return {
      key: ticketKey(index + 1),
      owner: account,
      price: cycle([500, 200, 1000, 300, 800, 1500, 600], index),
      start: time - 30 * DAY,
      end: time + 335 * DAY,
      raceName: loftName,
      used: scan < 0 ? undefined : { loft: lofts[scan % 5 < 3 ? 0 : 1]!.key, time },
    }
  }),
  ...outOfSeason(clock.now()),
])

/** Valid for a year from now, unless `own` says otherwise. */
export function giveTicket(sample: Sample, owner: string, price: number, own?: Partial<Ticket>): Ticket {
  // The key comes from the length before the push, so tickets must not be taken out of this list,
  // or a key would be given twice. An `own` with only a `start` keeps the end at a year from now.
  const tickets = ticketsOf(sample)
  const start = sample.clock.now()
  tickets.push({
    key: ticketKey(tickets.length + 1),
    owner,
    price,
    start,
    end: start + 365 * DAY,
    raceName: '',
    ...own,
  })
  return tickets.at(-1)!
}

/** 1 not yet valid, 2 usable, 3 used, 4 expired. */
export const ticketStatus = ({ used, start, end }: Ticket, now: number) =>
  used ? 3 : now < start ? 1 : now > end ? 4 : 2

/**
 * Answers without throwing, for the page that asks beforehand; `scanningLoft` turns the same test
 * into a failure for the routes that scan or show records.
 */
const mayScan = (user: User) => managedBy(user, 'gp').number !== LOFT_WITHOUT_TICKETS.key

function scanningLoft(user: User) {
  if (!mayScan(user)) throw new Failure(1802)
  return managedBy(user, 'gp').number
}

const checkOf = (sample: Sample, { raceName, owner, price }: Ticket) => ({
  name: raceName,
  tel: sample.findUser(owner)!.data.tel,
  price,
})

/** The latest first. */
function scansOf({ sample, user }: SampleRequest) {
  const loft = scanningLoft(user)
  // `filter` makes a new array, so the sort leaves the kept list in its order.
  return ticketsOf(sample)
    .filter(({ used }) => used?.loft === loft)
    .sort((one, other) => other.used!.time - one.used!.time)
    .map((ticket) => {
      const date = momentText(ticket.used!.time).slice(0, 16)
      // Relies on the text beginning with the year, since `parseInt` stops at the first character
      // that is no digit.
      const year = parseInt(date)
      // One key for each year, holder and racing name, so a holder who raced under two names gets
      // two rows. Hex keeps spaces and Chinese characters out of the address; the detail page
      // compares keys and never decodes them.
      const key = Buffer.from(`${year} ${ticket.owner} ${ticket.raceName}`).toString('hex')
      return { ...checkOf(sample, ticket), date, year, key }
    })
}

const sumOf = (scans: { price: number }[]) => scans.reduce((sum, { price }) => sum + price, 0)

export default {
  routes: {
    'GET my-entry-ticket-auth.html': ({ user }) => ({ auth: mayScan(user) }),

    'POST my-entry-ticket-bind.html': ({ sample, user, form }): EntryTicketCheck => {
      const loft = scanningLoft(user)
      const time = sample.clock.now()
      const ticket = found(
        ticketsOf(sample).find(({ key }) => key === form.code),
        4809,
      )
      // Must come before the status check, which would give a used ticket 4812 as well.
      if (ticket.used) throw new Failure(4811)
      if (ticketStatus(ticket, time) !== 2) throw new Failure(4812)
      // Nothing has been stored yet, so the ticket can be scanned again once the holder has given
      // a name.
      if (!ticket.raceName) throw new Failure(4813)
      ticket.used = { loft, time }
      return checkOf(sample, ticket)
    },

    'GET my-entry-ticket-record-{tab:count|list}.html': (request): EntryTicketRecords => {
      const { sample, keys, form } = request
      const all = scansOf(request)
      const thisYear = parseInt(momentText(sample.clock.now()))
      // Without a year in the form, the year of the latest scan holds, as `scansOf` puts that
      // first; a loft without scans gets the current year.
      const selected = Number(form.year) || all[0]?.year || thisYear
      const scans = all.filter(({ year }) => year === selected)
      // The map leaves one scan for each key, and the sum then runs over all scans with it:
      // tickets of 500 and 200 become one row of 700.
      const totals = [...new Map(scans.map((scan) => [scan.key, scan])).values()]
        .map(({ key, name, tel }) => ({
          key,
          name,
          tel,
          price: sumOf(scans.filter((scan) => scan.key === key)),
        }))
        .sort((one, other) => other.price - one.price)
      // The keyword narrows the rows only; `price` below stays the sum of the whole year.
      const rows = (keys.tab === 'count' ? totals : scans).filter(({ name, tel }) =>
        matches(form.keyword, name, tel),
      )
      return {
        yearList: [...new Set([thisYear, ...all.map(({ year }) => year)])],
        selected,
        price: sumOf(scans),
        list: pageOf(rows, form.page, 20),
      }
    },

    'GET my-entry-ticket-record-{key}.html': (request): EntryTicketRecordDetail => {
      const scans = scansOf(request).filter(({ key }) => key === request.keys.key)
      const { name, tel } = found(scans[0], 4809)
      return { name, tel, price: sumOf(scans), list: scans.map(({ date, price }) => ({ date, price })) }
    },
  },
} satisfies Feature
