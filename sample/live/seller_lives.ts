/*
 * Runs the sellers' lives of a sample: lists them, gives their details and goods, and tells the
 * room who comes, bids and buys. `sellerLivesOf` makes the lives once for each sample, and the
 * routes, scenes and listeners change those same objects. A change of status sets the video
 * stream, and a start or an end is published on the live's topic, as are visits, bids and
 * purchases. The show is made when first needed, and a request for the current goods moves it on
 * while the live is on air. A viewer counts until it leaves or its heartbeats stop.
 */
import type { LiveStatus } from '../../src/live/live_data'
import type { CurrentGoodsAnswer } from '../../src/live/seller/goods/live_product'
import type { SellerLiveData, SellerLiveListAnswer } from '../../src/live/seller/seller_live_data'
import type { LiveSellerCountData } from '../../src/mall/browsing/homes/mall_home'
import { listeners } from '../auction/house'
import { named } from '../auction/sessions'
import { kept, type Feature, type Form, type SampleRequest, type Scene } from '../feature'
import { cycle, found, HOUR, menuItem, MINUTE, pageOf } from '../kit'
import { cartOf, pigeonSellers } from '../mall/catalogue'
import { buyListeners } from '../mall/orders/checkout'
import { isLot } from '../mall/records'
import type { Sample, Session } from '../sample'
import { picture, sellerOf, type Seller } from '../world'
import { publish, whileListened } from './broker'
import { chatRoomOf, enterChatRoom, passerBy } from './chat_rooms'
import { currentItem, makeShow, productInfo, wareOf, type Show } from './seller_shows'
import { addressesOf, setStreamState, streamOf } from './streams'

export interface SellerLive {
  key: string
  title: string
  seller: Seller
  /** Change it with `setSellerLiveStatus`, which tells the room. */
  status: LiveStatus
  /**
   * Set anew each time the live goes on air, so after a resumption the duration counts from there.
   */
  start: number
  cover: string
  /** "read-only" has notices and lines, "none" neither. */
  chat: 'open' | 'read-only' | 'none'
  /** When each app that watches was last heard of. */
  viewers: Map<Session, number>
  /** The sample's own people who watch; with none, nobody comes or buys. */
  crowd: number
  /**
   * Also the turn that picks the next passer-by in `stirCrowd`.
   */
  browses: number
  /** Of the last viewer count. */
  stamp: number
  show?: Show
}

/**
 * Each key also leads to its seller: zb303 belongs to dp303.
 */
export const SELLER_LIVES = {
  /** With the lots of its session. */
  onAir: named.live.liveKey!,
  withoutChat: 'zb302',
  readOnly: 'zb303',
  announced: 'zb306',
  ended: 'zb304',
  banned: 'zb309',
}

/** Without a heartbeat for so many seconds a viewer has gone. */
const SILENCE = 60
const PAGE_SIZE = 10

const SHOP_TALK = [
  '主播，能看一下眼睛吗？',
  '这个价格很实在',
  '发河北几天能到？',
  '上次买的收到了，很满意',
  '麻烦再讲讲血统',
  '已下单，等发货',
  '下一件什么时候上？',
  '老客户来捧场了',
]

export const sellerLivesOf = kept((sample): SellerLive[] => {
  // Starts are set from the last full hour: 30, 60, 90 minutes and so on before it by place in the
  // list, but 3 hours after it for the announced live.
  const hour = sample.clock.now() - (sample.clock.now() % HOUR)
  const plans: [keyof typeof SELLER_LIVES, string, LiveStatus, cover: string, SellerLive['chat']?][] = [
    ['onAir', '三关鸽王后代直播专场，边看边拍', 2, picture('pigeon', 3)],
    ['readOnly', '新款鸽具开箱，冬季鸽舍好物', 2, picture('loft', 2), 'read-only'],
    ['withoutChat', '配对期鸽粮怎么选？仓库现场看货', 2, picture('goods', 0), 'none'],
    ['announced', '泽润名鸽新春种鸽鉴赏会', 1, picture('pigeon', 8)],
    ['ended', '赛后恢复与保健问答', 3, picture('goods', 3)],
    ['banned', '鸽舍消毒用品清仓', 4, picture('loft', 5)],
  ]
  // Crowd and browses shrink with the place in the list: the first live has 236 people, the second
  // 118, the third 79.
  return plans.map(([name, title, status, cover, chat = 'open'], index) => ({
    key: SELLER_LIVES[name],
    title,
    seller: sellerOf(SELLER_LIVES[name].replace('zb', 'dp')),
    status,
    start: status === 1 ? hour + 3 * HOUR : hour - (index + 1) * 30 * MINUTE,
    cover,
    chat,
    viewers: new Map(),
    crowd: Math.round(236 / (index + 1)),
    browses: Math.round(3180 / (index + 1)),
    stamp: 0,
  }))
})

export const sellerLiveOf = (sample: Sample, key: string) =>
  found(
    sellerLivesOf(sample).find((live) => live.key === key),
    1902,
  )

/**
 * Kept on the live once made; until then `livesWith` finds nothing in it, so bids and purchases
 * aren't told there.
 */
export const showOf = (sample: Sample, live: SellerLive) =>
  (live.show ??= makeShow(sample, live.key, live.seller))

const streamFor = (sample: Sample, { key }: SellerLive) => streamOf(sample, key, 'upright')
const topicOf = (sample: Sample, { key }: SellerLive) => chatRoomOf(sample, key).liveTopic

export function setSellerLiveStatus(sample: Sample, live: SellerLive, status: LiveStatus) {
  const now = sample.clock.now()
  const topic = topicOf(sample, live)
  // Repeating a status does nothing, so a live on air isn't started anew and keeps its `start`.
  if (live.status === status) return
  live.status = status
  setStreamState(streamFor(sample, live), status === 2 ? 'on' : status === 3 ? 'ended' : 'cut')
  // The announced live can be ended before its start, hence the floor of 0 for the duration.
  if (status === 3)
    publish(sample, topic, 402, { browses: live.browses, duration: Math.max(0, now - live.start) })
  if (status !== 2) return
  live.start = now
  publish(sample, topic, 401, {})
  tellCount(sample, live)
}

function countOf(sample: Sample, { viewers, crowd }: SellerLive) {
  // Counting also drops the silent: a viewer heard of 60 seconds ago still counts, at 61 it is
  // removed.
  for (const [viewer, heard] of viewers) if (sample.clock.now() - heard > SILENCE) viewers.delete(viewer)
  return crowd + viewers.size
}

function tellCount(sample: Sample, live: SellerLive) {
  // Rises with every count, even within one second, so that the later one can be told: two counts
  // at second 1000 get 1000 and 1001.
  live.stamp = Math.max(live.stamp + 1, sample.clock.now())
  publish(sample, topicOf(sample, live), 10, { count: countOf(sample, live), time: live.stamp })
}

function welcome(sample: Sample, live: SellerLive, name: string, account: string, icon = '') {
  live.browses++
  publish(sample, topicOf(sample, live), 1, { name, account, icon })
  tellCount(sample, live)
}

/** People come, leave, and go to buy what is presented. */
function stirCrowd(sample: Sample, live: SellerLive) {
  if (live.status !== 2 || !live.crowd) return
  const turn = live.browses
  const { nickname, portrait } = passerBy(turn)
  const ware = live.show?.current && wareOf(sample, live.show.current)
  // A passer-by buys on odd turns only, and never a lot, as lots go by bids.
  if (turn % 2 && ware && !isLot(ware))
    publish(sample, topicOf(sample, live), 302, { user_name: nickname, goods_name: ware.name })
  // Changed before `welcome`, whose count then includes it. The four steps add up to 0.
  live.crowd += cycle([1, 2, 1, -4], turn)
  welcome(sample, live, nickname, `visitor ${nickname}`, portrait)
}

/** The lives on air whose shows have that lot or article. */
const livesWith = (sample: Sample, key: string) =>
  sellerLivesOf(sample).filter(
    ({ status, show }) => status === 2 && show?.items.some((item) => item.key === key),
  )

// A bid is told only where the lot is the current item. A lot whose session has no live skips the
// search.
listeners.bid.push((sample, lot, { name, price }) => {
  for (const live of lot.plan.liveKey ? livesWith(sample, lot.key) : [])
    if (live.show!.current?.key === lot.key)
      publish(sample, topicOf(sample, live), 301, { user_name: name, amount: price, goods_name: lot.name })
})

// Unlike a bid, a purchase is told in each live on air whose show has the article, whether or not
// it is being presented.
buyListeners.push((sample, { data }, { key, name }) => {
  for (const live of livesWith(sample, key))
    publish(sample, topicOf(sample, live), 302, { user_name: `${data.nickname}`, goods_name: name })
})

function chatOf(request: SampleRequest, live: SellerLive) {
  const { sample } = request
  const room = chatRoomOf(sample, live.key)
  room.isOpen = live.chat === 'open'
  // Only a room that has talk gets the shop's lines; one without stays without.
  if (room.talk.length) room.talk = SHOP_TALK
  // Passers-by are stirred from here alone, so a live with chat "none" gets none.
  whileListened(sample, room.liveTopic, 8, () => stirCrowd(sample, live))
  return enterChatRoom(request, room)
}

/**
 * For chat "none" the last spread adds nothing, and no room is entered.
 */
function detail(request: SampleRequest): SellerLiveData {
  const { sample, keys, origins } = request
  const live = sellerLiveOf(sample, keys.key)
  return {
    unique_key: live.key,
    status: live.status,
    title: live.title,
    start_time: live.start,
    share_url: `https://m.vexa.example/live-seller-${live.key}.html`,
    share_desc: `${live.seller.name}的直播间`,
    share_icon: live.cover,
    entity_name: live.seller.name,
    entity_icon: live.seller.logo,
    online_count: countOf(sample, live),
    is_chat: live.chat === 'open',
    play_url: addressesOf(streamFor(sample, live), origins).src,
    ...(live.chat !== 'none' && chatOf(request, live)),
  }
}

const listed = (sample: Sample, { show }: Form) =>
  sellerLivesOf(sample)
    .filter(({ status, seller }) => status <= 2 && (show !== 'auth' || pigeonSellers.includes(seller)))
    .sort((one, other) => other.status - one.status)

const sceneOf = (label: string, name: keyof typeof SELLER_LIVES, status: LiveStatus): Scene => ({
  label,
  play(sample) {
    const live = sellerLiveOf(sample, SELLER_LIVES[name])
    setSellerLiveStatus(sample, live, status)
    return `${live.seller.name}：${label}`
  },
})

export default {
  routes: {
    'GET live-seller-list-{page}.html': ({ sample, keys, form }): SellerLiveListAnswer => ({
      list: pageOf(listed(sample, form), keys.page, 20).map(
        ({ key, cover, status, title, seller, start }) => ({
          unique_key: key,
          cover,
          status,
          title,
          company: seller.name,
          start_time: start,
        }),
      ),
      share_url: 'https://m.vexa.example/live-seller-list.html',
      share_desc: '名鸽好物，边看边买',
      share_icon: picture('menu', 'live'),
    }),

    'GET live-seller-count-info.html': ({ sample, form }): LiveSellerCountData => {
      // `listed` lets announced lives through as well, so they are taken out here.
      const onAir = listed(sample, form).filter(({ status }) => status === 2)
      return { count: onAir.length, icon_list: onAir.map(({ seller }) => seller.logo) }
    },

    'GET live-seller-detail-{key}.html': detail,

    'GET live-seller-current-goods-{key}.html': (request): CurrentGoodsAnswer => {
      const { sample, keys, session } = request
      const live = sellerLiveOf(sample, keys.key)
      const show = showOf(sample, live)
      // Off air the show isn't asked, so it stands still and `info` is empty; `count` still tells
      // all its items.
      const item = live.status === 2 && currentItem(sample, show)
      const user = sample.findUser(session.account)
      return {
        info: item ? productInfo(request, item) : {},
        count: show.items.length,
        trolly: user ? cartOf(user).size : 0,
      }
    },

    'POST live-seller-goods-list-{way:next|prev}-{key}.html': (request) => {
      const { sample, keys, form } = request
      const { items } = showOf(sample, sellerLiveOf(sample, keys.key))
      // Pages go by rank, not by position, as rank 8 is missing. In a long enough show "next" from
      // 5 gives 5, 6, 7 and 9 to 15; "prev" from 25 gives 15 to 24, the ten nearest before it.
      const page =
        keys.way === 'next'
          ? items.filter(({ rank }) => rank >= Number(form.rank)).slice(0, PAGE_SIZE)
          : items.filter(({ rank }) => rank < Number(form.rank)).slice(-PAGE_SIZE)
      return { product: page.map((item) => productInfo(request, item)) }
    },

    'POST live-enter-{key}.html': ({ sample, keys, session }) => {
      const live = sellerLiveOf(sample, keys.key)
      const {
        nickname = '游客',
        encode_account = 'guest',
        icon,
      } = sample.findUser(session.account)?.data ?? {}
      // Comes before `welcome`, so that the count sent there has the newcomer. A visitor without
      // an account comes as 游客.
      live.viewers.set(session, sample.clock.now())
      welcome(sample, live, nickname, encode_account, icon)
    },

    'POST live-heart-{key}.html': ({ sample, keys, session }) => {
      const live = sellerLiveOf(sample, keys.key)
      // Also brings back a viewer already dropped for silence, without another browse.
      live.viewers.set(session, sample.clock.now())
      tellCount(sample, live)
    },

    'POST live-exit-{key}.html': ({ sample, keys, session }) => {
      const live = sellerLiveOf(sample, keys.key)
      // One who wasn't counted leaves without a new count being sent.
      if (live.viewers.delete(session)) tellCount(sample, live)
    },
  },
  home: { nav: [menuItem('商家直播', 'live', 127)] },
  scenes: {
    商家直播: {
      'seller live started': sceneOf('预告的直播开播', 'announced', 2),
      'announced seller live ended': sceneOf('预告的直播结束', 'announced', 3),
      'seller live ended': sceneOf('专场直播结束', 'onAir', 3),
      'seller live resumed': sceneOf('专场直播重开', 'onAir', 2),
    },
  },
} satisfies Feature
