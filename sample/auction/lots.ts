/*
 * Answers requests about single lots: the full detail of one, the short state of several at once,
 * the current lot of a session, and following or unfollowing. Lots and sessions are looked up by
 * key; an unknown key ends the request with 1130 or 1500, except in the sync of several lots,
 * which skips it. A detail is built from the record helpers and then handed to the functions in
 * `detailAdditions`, so another module has to push its function there before the request comes.
 * Follows are kept as text in the user's own set.
 */
import type { AuctionGoodsDetail } from '../../src/auction/lots/auction_goods'
import type { LotSync } from '../../src/auction/lots/cards/lot_ticker'
import type { Feature, SampleRequest } from '../feature'
import { documentPage } from '../html'
import { found, homeAdvert } from '../kit'
import {
  currentLot,
  followsOf,
  leadingBid,
  lotOf,
  lotsBidOnBy,
  lotsOf,
  priceOf,
  rivalBids,
  statusOf,
  type Lot,
} from './house'
import { bidRecords, fullLot, remindOffer, topicInfo } from './records'
import { lotKey, named, sessionOf } from './sessions'

/** What other parts of the association add to a lot's answer: the user's proxy bid, rewards. */
export const detailAdditions: ((detail: AuctionGoodsDetail, lot: Lot, request: SampleRequest) => void)[] = []

/** The lot that the home page advertises. */
export const ADVERTISED_LOT = lotKey(named.parent, 0)

/**
 * A lot without a session gives undefined. When the request comes from a `classis`, the session
 * named there replaces the lot's own, if it exists, so that the neighbours are looked up among the
 * lots of that list.
 */
function subjectOf(request: SampleRequest, lot: Lot): AuctionGoodsDetail['subject'] {
  const { sample, form } = request
  const session = lot.session && ((form.from === 'classis' && sessionOf(form.classis)) || lot.session)
  if (!session) return
  const keys = lotsOf(sample, session).map(({ key }) => key)
  // Builds the key from the plan and the shifted index, then accepts it only if the session holds
  // such a lot. At either end of the session, or where the neighbour belongs elsewhere, the answer
  // is an empty string.
  const neighbour = (step: number) => keys.find((key) => key === lotKey(lot.plan, lot.index + step)) ?? ''
  const info = topicInfo(request, session)
  return {
    ...info,
    content: info.desc,
    previouse: neighbour(-1),
    next: neighbour(1),
    dove_foot_show: Boolean(session.race),
  }
}

function detailOf(request: SampleRequest, lot: Lot): AuctionGoodsDetail {
  const { seller, plan, key } = lot
  const onSite = plan.kind === 'on-site'
  // The lot's state goes first: one that has not begun gets 2 even on site. Otherwise on-site lots
  // get 3 and the rest 4.
  const scene = statusOf(lot, request.sample.clock.now()) === 1 ? 2 : onSite ? 3 : 4
  const detail: AuctionGoodsDetail = {
    auction: fullLot(request, lot),
    record: bidRecords(request, lot).slice(0, 10),
    subject: subjectOf(request, lot),
    seller: { unique_key: seller.key, name: seller.name },
    share: `https://m.vexa.example/auction-detail-${key}.html`,
    image: lot.pictures[0] ?? '',
    b_scene_end: onSite,
    bCanBuy: request.session.account !== seller.owner,
    remind: lot.closed || lot.showOnly ? undefined : remindOffer(request, scene, key),
    live_show: plan.liveKey ? { live_status: 2, live_key: plan.liveKey, live_icon: seller.logo } : undefined,
  }
  // Runs last because the additions change the finished detail in place, in the order in which
  // they were pushed.
  for (const add of detailAdditions) add(detail, lot, request)
  return detail
}

export default {
  home: {
    advertisement: [homeAdvert('冠军鸽拍卖', '燕赵长风决赛冠军', 36, 16, ADVERTISED_LOT)],
  },
  routes: {
    'GET auction-detail-{key}.html': (request) =>
      detailOf(request, found(lotOf(request.sample, request.keys.key), 1130)),

    'POST auction-multi-sync.html': ({ sample, form }): LotSync[] =>
      [form.keys ?? []]
        .flat()
        .flatMap((key) => lotOf(sample, key) ?? [])
        .map((lot) => ({
          unique_key: lot.key,
          curr_price: priceOf(lot),
          offer_number: lot.bids.length,
          interval_times: lot.closed ? 0 : lot.end - sample.clock.now(),
        })),

    'GET market-subject-{key}-current-info.html': ({ sample, keys }) => {
      const session = found(sessionOf(keys.key), 1500)
      const lot = currentLot(sample, session)
      const auction_type = session.kind === 'on-site' ? 2 : 1
      return { unique_key: lot?.key ?? '', name: lot?.name ?? '', auction_type, icon: session.seller.logo }
    },

    'POST follow-{kind:auction|subject}-{key}-{action:follow|cancel}.html': ({ sample, keys, user }) => {
      // `my_auctions.ts` looks up followed keys without a check for missing ones, so an unknown
      // key must be refused before it gets into the set.
      if (keys.kind === 'auction') found(lotOf(sample, keys.key), 1130)
      else found(sessionOf(keys.key), 1500)
      // The entry has the form `auction <key>` or `subject <key>`; `followed` splits it at the
      // space. Following twice leaves one entry in its old place.
      followsOf(user)[keys.action === 'follow' ? 'add' : 'delete'](`${keys.kind} ${keys.key}`)
    },
  },
  web: {
    'service-list-44.html': documentPage('拍卖指南', '第一次参加拍卖？看完这几条就可以出价了。', {
      怎样参拍: '登录并同意竞拍承诺函，账户余额足够支付保证金即可出价。',
      保证金: '出价时按拍品的比例冻结，被超过或未拍到时立即全额退还。',
      延时规则: '结束前有人出价的，结束时间按延时周期顺延，直到无人再出价。',
      付款与收鸽: '成交后在“我的订单”中付清余款，拍卖方在七日内发鸽。',
    }),
  },
  scenes: {
    拍卖: {
      'rival-bids': {
        label: '对手超过我的出价',
        play(sample, user) {
          const account = user?.data.account ?? ''
          // The list is complete before the first rival bids, so the bids below cannot change
          // which lots are taken.
          const led = lotsBidOnBy(sample, account).filter(
            (lot) => !lot.closed && leadingBid(lot)!.account === account,
          )
          for (const lot of led) rivalBids(sample, lot)
          return led.length ? `${led.length}件拍品被超过` : '您没有领先的拍品'
        },
      },
    },
  },
} satisfies Feature
