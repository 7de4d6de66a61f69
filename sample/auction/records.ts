/** Lots, bids and sessions as the app is sent them. */
import type {
  AuctionBidRecord,
  AuctionGoods,
  FullAuctionGoods,
  RemindData,
} from '../../src/auction/lots/auction_goods'
import type { TopicInfo } from '../../src/auction/lots/topic_info'
import type { SampleRequest } from '../feature'
import { clip, CLIP_SECONDS } from '../live/clips'
import type { Sample } from '../sample'
import { couponsOf, shownCoupon } from '../wallet/coupons'
import { personOf, picture } from '../world'
import {
  followsOf,
  leadingBid,
  lotOf,
  plannedEnd,
  priceOf,
  remindersOf,
  sessionStatus,
  statusOf,
  type Lot,
} from './house'
import { OWN_LADDER, stepAt } from './prices'
import { lotKey, type AuctionSession } from './sessions'

/** A request will do. */
export type Viewer = Pick<SampleRequest, 'sample'> & { session: { account?: string } }

const userOf = ({ sample, session }: Viewer) => sample.findUser(session.account)

/**
 * A follow is one string in the user's set: kind, space, key, as in "auction pp105003". Whatever
 * adds follows must build the same string, or the mark is not found.
 */
export function isFollowed(viewer: Viewer, kind: 'auction' | 'subject', key: string) {
  const user = userOf(viewer)
  return Boolean(user && followsOf(user).has(`${kind} ${key}`))
}

/**
 * exists looks for "scene key", for instance "1 zt112", in the same set that the remind-subscribe
 * route adds to, so both places must keep the format alike.
 */
export function remindOffer(viewer: Viewer, scene: number, key: string): RemindData {
  const user = userOf(viewer)
  return { scene, list: [1, 2], exists: Boolean(user && remindersOf(user).has(`${scene} ${key}`)) }
}

/**
 * Whole minutes are told in minutes, all else in seconds: 120 gives 2分钟, 90 gives 90秒.
 */
const spanText = (seconds: number) => (seconds % 60 ? `${seconds}秒` : `${seconds / 60}分钟`)

export function listedLot(sample: Sample, lot: Lot): AuctionGoods {
  const now = sample.clock.now()
  // A closed lot reports 0 rather than a negative time. Both interval fields below take this one
  // value, so they cannot differ within an answer.
  const left = lot.closed ? 0 : lot.end - now
  // The next step is worked out at the current price, not the opening one, and OWN_LADDER goes
  // only with step type 1000. Bids weigh on the browse number: 10 views and 3 bids give 10 + 3 * 7
  // = 31.
  return {
    unique_key: lot.key,
    name: lot.name,
    type: lot.bird ? 7 : 1,
    sale_type: 2,
    image: lot.pictures[0] ?? '',
    status: statusOf(lot, now),
    start_time: lot.start,
    end_time: lot.end,
    interval_times: left,
    view_interval_times: left,
    b_scene_end: lot.plan.kind === 'on-site',
    only_view: Number(lot.showOnly),
    init_price: lot.startPrice,
    curr_price: priceOf(lot),
    add_price: stepAt(lot, priceOf(lot)),
    add_price_type: lot.stepType,
    ladder: lot.stepType === 1000 ? OWN_LADDER : undefined,
    auction_ratio: lot.depositRow,
    allow_fixed: Number(Boolean(lot.fixedPrice)),
    fixed_price: lot.fixedPrice,
    auction_number: lot.bids.length,
    browse_number: lot.views + lot.bids.length * 7,
    dove_owner: lot.session && lot.bird?.owner,
    subject_key: lot.session?.key,
    dove_dna: lot.dna,
    seller_name: lot.seller.name,
  }
}

/** The coupons on offer that can be spent on a lot. */
export const couponsOfLot = (sample: Sample, lot: Lot) =>
  couponsOf(sample).filter(
    ({ product_sale_type, product_type, seller_key = lot.seller.key, end_time }) =>
      [0, 2].includes(Number(product_sale_type)) &&
      [0, lot.bird ? 7 : 1].includes(Number(product_type)) &&
      seller_key === lot.seller.key &&
      end_time > sample.clock.now(),
  )

export function fullLot(viewer: Viewer, lot: Lot): FullAuctionGoods {
  const { bird, plan, index, pictures } = lot
  // listedLot does the common part. b_scene_end is taken out here, and the single image of a list
  // is replaced below by the whole array, which works only because listed is spread first.
  const { b_scene_end: _, ...listed } = listedLot(viewer.sample, lot)
  // Only lots that close one by one wait for another. In zt107 the lot of index 4 looks up
  // pp107004, its predecessor; index 0 asks for a number ending in 000, which no lot has, since
  // their numbers begin at 001.
  const before = plan.kind === 'one-by-one' ? lotOf(viewer.sample, lotKey(plan, index - 1)) : undefined
  // Must agree with the name made in waresOf: index 2 is named 3333 there and gives 1111 * 3 =
  // 3333 here. Adding 9 makes ten rings, the last included.
  const firstRing = 1111 * ((index % 9) + 1)
  return {
    ...listed,
    image: pictures,
    original: pictures,
    video: lot.hasVideo ? [{ url: clip('pigeon'), width: 640, height: 360, duration: CLIP_SECONDS }] : [],
    ...(bird
      ? {
          dove_footring: bird.ring,
          dove_gender: bird.hen ? 2 : 1,
          dove_feather: bird.plumage,
          dove_eye: bird.eye,
          dove_bloodline: picture('paper', index * 3 + 1, '血统书', bird.ring),
          dove_evaluation_image: index % 2 ? '' : picture('paper', index * 3 + 2, '测评报告', bird.ring),
          bDoveScore: index % 2 === 0,
          desc: `<p><strong>血统：</strong>${bird.bloodline}。</p><p>骨架匀称，肌肉饱满，羽质柔顺。已完成免疫，随鸽附足环证与血统书。</p>`,
          transport_desc:
            '<p>付款后七日内发鸽，可选空运、汽运或上门自取，运费到付。</p><p>收鸽时请当面核对足环，如有异常请在24小时内联系拍卖方。</p>',
        }
      : {
          attrList: [{ start_value: `2027-01-000${firstRing}`, end_value: `2027-01-000${firstRing + 9}` }],
          desc: '<p>全国统一足环，连号十枚，附足环证。</p>',
        }),
    coupon: couponsOfLot(viewer.sample, lot).map((offer) => shownCoupon(offer, userOf(viewer))),
    postage_type: bird ? 3 : 2,
    follow: isFollowed(viewer, 'auction', lot.key),
    pre_info: before && !before.closed ? { name: before.name, time: spanText(plan.gap) } : undefined,
    delayed_str: `${spanText(plan.extension)}/次`,
    first_auction_icon: leadingBid(lot)?.icon,
    auction_count: lot.bids.length,
  }
}

/** The newest first. */
export const bidRecords = ({ session }: Viewer, lot: Lot): AuctionBidRecord[] =>
  lot.bids.toReversed().map((bid, place) => ({
    offer_type: bid.onSite ? 2 : 1,
    account: bid.name,
    self: Boolean(bid.account) && bid.account === session.account,
    price: bid.price,
    is_proxy: Boolean(bid.proxy),
    status: place ? 2 : lot.closed ? 3 : 1,
    create_time: bid.time,
    icon: bid.icon ?? '',
  }))

const PROCESS =
  '<p><strong>一、交保证金</strong>　出价时按比例从账户余额中冻结保证金，被超过后立即退还。</p>' +
  '<p><strong>二、出价竞拍</strong>　价高者得。结束前有人出价的，结束时间按延时周期顺延。</p>' +
  '<p><strong>三、代理出价</strong>　系统按最小幅度替您加价，直到您设置的价格；价格相同时先设置者优先。</p>' +
  '<p><strong>四、付款收鸽</strong>　成交后请在三日内付清余款，拍卖方在七日内发鸽。</p>'

export function topicInfo(viewer: Viewer, session: AuctionSession): TopicInfo {
  const { key, name, seller, kind, cover } = session
  const now = viewer.sample.clock.now()
  const status = sessionStatus(viewer.sample, session)
  // True from one gap before the first lot's end, while status is 3: zt115 has a gap of 120
  // seconds, so two minutes ahead. The kind then decides whether increment_start or scene_start
  // carries it, never both.
  const isClosing = status === 3 && now >= session.firstEnd - session.gap
  const end = plannedEnd(session, now)
  // The live room's key goes out only while status is 3. cate is 1 for a child with its own lots
  // and 2 for a classified one; the test is against undefined because classifiedFrom may be 0, as
  // in zt102, which a plain truth test would miss.
  return {
    unique_key: key,
    name,
    auction_type: kind === 'on-site' ? 2 : 1,
    status,
    start_time: session.start,
    end_time: end,
    interval_times: Math.max(0, end - now),
    icon: cover,
    image: cover,
    desc: PROCESS,
    desc_title: `<p>${name}由${seller.name}举办，共${session.count}件拍品，均经协会核验。</p>`,
    follow: isFollowed(viewer, 'subject', key),
    share_url: `https://m.vexa.example/market-subject-${key}.html`,
    share_image: cover,
    tel: personOf(seller.owner).phone,
    service: '010-85550123',
    address: seller.province,
    type: session.wares === 'rings' ? 1 : 2,
    number: session.count,
    seller: {
      entity_name: seller.name,
      image: seller.logo,
      b_live: status === 3 && Boolean(session.liveKey),
    },
    v_style: 2,
    increment_start: kind === 'one-by-one' && isClosing,
    seller_live_key: (status === 3 && session.liveKey) || '',
    scene_start: kind === 'on-site' && isClosing,
    cate: session.parent ? (session.classifiedFrom === undefined ? 1 : 2) : undefined,
  }
}
