/** The entry tickets as their holders see them. */
import encodeQR from 'qr'
import type { EntryTicket, EntryTicketPage } from '../../src/mall/game_coupon/entry_ticket'
import { Failure, type Feature, type SampleRequest } from '../feature'
import { found, matches, momentText, pageOf } from '../kit'
import { ticketText } from '../lofts/ticket_codes'
import { LOFT_WITHOUT_TICKETS, ticketsOf, ticketStatus, type Ticket } from '../lofts/tickets'
import { lofts, personOf } from '../world'
import { pointsGoodsOf } from './goods'

/** They accept every ticket. */
export const ticketLofts = lofts.filter((loft) => loft !== LOFT_WITHOUT_TICKETS)
/**
 * Every ticket shown carries this one key, and the list of lofts further down answers to it.
 */
const COMPANY_KEY = 'lofts'

const TAB_OF_STATUS = { 1: 'available', 2: 'available', 3: 'used', 4: 'invalid' }

const ownTickets = ({ sample, user }: SampleRequest) =>
  ticketsOf(sample).filter(({ owner }) => owner === user.data.account)
/**
 * Searches the user's own tickets only, so the key of someone else's ticket ends in 4809 just like
 * an unknown one.
 */
const asked = (request: SampleRequest) =>
  found(
    ownTickets(request).find(({ key }) => key === request.keys.key),
    4809,
  )

/**
 * The loft is named only once the ticket is used; until then company and date of use are empty
 * texts. `now` is passed in so that all tickets of a request are judged at the same moment.
 */
const shown = (ticket: Ticket, now: number): EntryTicket => ({
  key: ticket.key,
  price: `${ticket.price}`,
  start: momentText(ticket.start).slice(0, 10),
  end: momentText(ticket.end).slice(0, 10),
  status: ticketStatus(ticket, now),
  company_key: COMPANY_KEY,
  company: lofts.find(({ key }) => key === ticket.used?.loft)?.name ?? '',
  race_name: ticket.raceName,
  used_date: ticket.used ? momentText(ticket.used.time).slice(0, 16) : '',
})

export default {
  raw: {
    'static/entry_tickets/{key}.gif': ({ keys, response }) => {
      // Lets scripts on pages of other origins read the image as well as show it.
      response.setHeader('Access-Control-Allow-Origin', '*')
      return { type: 'image/gif', body: encodeQR(ticketText(keys.key!), 'gif', { scale: 16, border: 2 }) }
    },
  },
  routes: {
    'GET my-entry-ticket-{tab:available|used|invalid}.html': (request): EntryTicketPage => {
      const now = request.sample.clock.now()
      const all = ownTickets(request).toSorted((one, other) => other.start - one.start)
      const under = (tab?: string) => all.filter((ticket) => TAB_OF_STATUS[ticketStatus(ticket, now)] === tab)
      // Tickets whose time has not begun go behind the others. The sort is stable, so the order by
      // latest start holds within both groups: starts in 5 days, 1 day ago and 10 days ago come
      // out as 1 ago, 10 ago, in 5. `under` returns a new array, so sorting in place leaves `all`
      // alone.
      const tickets = under(request.keys.tab).sort(
        (one, other) => Number(one.start > now) - Number(other.start > now),
      )
      // The counts cover whole tabs, not the page. Two statuses share `available`, which is
      // therefore counted twice but ends up as a single key.
      return {
        list: pageOf(tickets, request.form.page, 20).map((ticket) => shown(ticket, now)),
        info: Object.fromEntries(Object.values(TAB_OF_STATUS).map((tab) => [tab, under(tab).length])),
      }
    },

    'GET my-entry-ticket-{key}.html': (request): EntryTicket => {
      const ticket = asked(request)
      return { ...shown(ticket, request.sample.clock.now()), qr: `/entry_tickets/${ticket.key}.gif` }
    },

    'POST my-entry-ticket-save-{key}.html': (request) => {
      const ticket = asked(request)
      // A used ticket keeps its race name, whatever the form holds.
      if (ticket.used) throw new Failure(4811)
      // A name of spaces alone counts as missing; what is stored is trimmed.
      if (!request.form.name?.trim()) throw new Failure(4813)
      ticket.raceName = request.form.name.trim()
    },

    'GET point-market-entry-ticket-company-{key}.html': ({ sample, keys, form }) => {
      const isOffered = pointsGoodsOf(sample).some(({ key, type }) => key === keys.key && type === 4)
      // Accepts the key on the tickets a user holds, or that of an entry ticket on offer in the
      // mall; both lead to the same lofts.
      if (keys.key !== COMPANY_KEY && !isOffered) throw new Failure(4809)
      const hits = ticketLofts.filter(({ name, manager }) =>
        matches(form.keyword, name, personOf(manager).phone),
      )
      return { list: pageOf(hits, form.page, 20).map(({ name }) => ({ name })) }
    },
  },
} satisfies Feature
