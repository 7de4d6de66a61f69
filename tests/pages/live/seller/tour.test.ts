/*
 * Gives the tour a list of seller live pages in different states. The entries for a room carry a
 * before hook that quietens the live through stillLive and sets which lot is up. Taps then stage a
 * rival bid, a won lot or the end of the live in the sample, and wait until the overlay shows the
 * effect.
 */
import { rivalBids } from '../../../../sample/auction/house'
import { say } from '../../../../sample/live/chat_rooms'
import { SELLER_LIVES } from '../../../../sample/live/seller_lives'
import { as, bidBy } from '../../auction/bidding/bidder'
import { eventually, type TestPhone } from '../../phone'
import { tour } from '../../tour'
import { framesAdvance, videoOf } from '../video'
import { overlayOf, playerOf, ROOM, stillLive } from './viewer'

const room = (name: keyof typeof SELLER_LIVES) =>
  ({
    page: ROOM,
    name,
    extras: { unique_key: SELLER_LIVES[name] },
    before: (phone: TestPhone) => stillLive(phone, SELLER_LIVES[name]).turnTo(2),
  }) as const
/**
 * This before replaces the one spread from room: lot 10 is up with 170 seconds left, where the
 * other entries merely turn to rank 2.
 */
const auction = { ...room('onAir'), as, before: (phone: TestPhone) => stillLive(phone).callUp(10, 170) }

async function bustle(phone: TestPhone) {
  const { room, callUp, listeners } = stillLive(phone)
  await eventually(listeners).toBe(1)
  await framesAdvance(videoOf(playerOf(phone)))
  say(phone.sample, room, '主播，能看一下眼睛吗？', { role: 1, nickname: '老赵爱鸽' })
  rivalBids(phone.sample, callUp(10, 170))
  await overlayOf(phone).getByText('出价人').waitFor()
}

async function win(phone: TestPhone) {
  const lot = stillLive(phone).callUp()
  bidBy(phone, as, lot, 1200)
  // The bid goes in while the lot still has its default half hour. Only then does the end move to
  // the present, so the deal comes without waiting.
  lot.end = phone.sample.clock.now()
  await overlayOf(phone).getByText('祝贺您中拍').waitFor()
}

async function end(phone: TestPhone) {
  await eventually(stillLive(phone).listeners).toBe(1)
  phone.sample.play('seller live ended')
  await overlayOf(phone).getByText('观看人气').waitFor()
}

const stay = async () => {}

tour([
  { page: 'seller_live/seller_live_list_main' },
  { ...auction, taps: [bustle, stay], name: 'auction', optional: true },
  { ...auction, taps: [win, stay], name: 'deal', optional: true },
  { ...auction, taps: ['商品列表'] },
  { ...auction, taps: [end, stay], name: 'figures', optional: true },
  room('withoutChat'),
  // Their players have nothing to show.
  { ...room('announced'), blank: true },
  { ...room('banned'), blank: true },
])
