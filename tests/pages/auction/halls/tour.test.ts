/*
 * Gives the shared tour the pages of the auction halls with the extras they need, using one
 * session with video and one that sells lot by lot. The one-by-one hall is opened both with an
 * account and as a guest, and the effect page is marked as blank.
 */
import { named } from '../../../../sample/auction/sessions'
import { tour } from '../../tour'
import { as } from '../bidding/bidder'

const video = { unique_key: named.videoHall.key }
const oneByOne = { unique_key: named.oneByOneHall.key }

tour([
  { page: 'mall/sc_auction_hall_new_main', extras: video, as },
  {
    page: 'mall/sc_auction_hall_new_effect',
    extras: { PlayData: { EffectType: 'transaction' } },
    blank: true,
  },
  { page: 'mall/sc_auction_hall_more_menu' },
  { page: 'mall/sc_auction_hall_jubao', extras: { ...video, name: named.videoHall.name } },
  { page: 'auction_topic/auction_hall_onebyone_main', extras: oneByOne, as },
  { page: 'auction_topic/auction_hall_onebyone_main', name: 'as a guest', extras: oneByOne },
  { page: 'auction_hall_main', extras: video, as },
  { page: 'auction_hall_offer_confirm', extras: { ConfirmTipText: '您的出价远高于当前价，是否继续？' } },
])
