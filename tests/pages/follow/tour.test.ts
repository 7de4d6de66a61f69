/*
 * Lists the follow pages for the shared tour. An entry gives the page, the account, what has to be
 * prepared on the phone before, and the taps with the page that they lead to. Entries for the same
 * page differ in account or preparation, so that both the filled and the empty state are visited.
 */
import { senders } from '../../../sample/follow/messages'
import { named } from '../../../sample/auction/sessions'
import { bidOn, followSome } from '../auction/sessions/bidder'
import { enter, tour } from '../tour'
import { FANCIER as as, OTHER, startReceiver } from './steps'

const conversation = 'follow/vexa_follow_message_detail'

// `startReceiver` as preparation returns once the waiting messages are stored, so the page opens
// with conversations to show.
tour([
  { page: 'follow/vexa_follow_main', as, before: startReceiver },
  { page: 'follow/vexa_follow_main', name: 'no messages', as: OTHER },
  { page: 'follow/vexa_follow_main', as: OTHER, taps: ['关注'], shows: 'follow/vexa_follow_company' },
  {
    page: 'follow/vexa_follow_message_list',
    as,
    before: startReceiver,
    taps: [senders.loft.name],
    shows: conversation,
  },
  { page: conversation, as, before: startReceiver, extras: { MessageID: '2' } },
  { page: 'follow/vexa_follow_auction_topic', as, before: followSome },
  { page: 'follow/vexa_follow_auction_topic', name: 'none followed', as },
  { page: 'follow/vexa_follow_goods', as, before: followSome },
  { page: 'follow/vexa_follow_newest', as, before: followSome },
  { page: 'follow/vexa_follow_partake', as, before: (phone) => bidOn(phone, named.live) },
  { page: 'follow/vexa_follow_search_main', taps: [enter('北京')] },
])
