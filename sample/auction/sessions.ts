/** The sessions as they are planned. Nothing here makes a lot, so lists of sessions cost nothing. */
import { cycle, DAY, HOUR, MINUTE, times } from '../kit'
import { racePlans, type RacePlan } from '../races/plans'
import { daysFromNow, picture, sellerOf, sellers, type Seller } from '../world'

export interface AuctionSession {
  key: string
  name: string
  seller: Seller
  /** Over the network, each lot by its own time; the same, closing one by one in a hall; under the hammer. */
  kind: 'network' | 'one-by-one' | 'on-site'
  /** The best birds of its `race`, the world's pigeons, their young, or foot rings. */
  wares: 'winners' | 'pigeons' | 'young' | 'rings'
  race?: RacePlan
  /** So many of the race's best birds are sold in another session. */
  soldElsewhere?: number
  /** Unix seconds: the bidding starts, and the first lot is to close. */
  start: number
  firstEnd: number
  /** Seconds from one lot's end to the next one's. */
  gap: number
  /** A bid within so many seconds of the end leaves so many. */
  extension: number
  /** Lots; for an endless session, those listed at a time. */
  count: number
  /** New lots come as the old ones close. */
  endless?: boolean
  /** The key of the seller's live room. */
  liveKey?: string
  /** The key of the session that lists it as a child. */
  parent?: string
  /** A classified child has no lots of its own, but its parent's from this index on. */
  classifiedFrom?: number
  cover: string
}

const NOW = daysFromNow(0)
const [OWN_SHOP, BREEDER, RACER] = ['dp301', 'dp306', 'dp307'].map(sellerOf) as [Seller, Seller, Seller]

type Plan = Partial<AuctionSession> & Pick<AuctionSession, 'key' | 'name' | 'count'>

/** Starts and ends are seconds from the start of the server. */
const session = (start: number, firstEnd: number, plan: Plan): AuctionSession => ({
  seller: BREEDER,
  kind: 'network',
  wares: plan.race ? 'winners' : 'young',
  start: NOW + start,
  firstEnd: NOW + firstEnd,
  gap: 2 * MINUTE,
  extension: 10 * MINUTE,
  cover: picture('banner', Number(plan.key.slice(2)), plan.name.slice(0, 12), (plan.seller ?? BREEDER).name),
  ...plan,
})

const race = (name: string) => racePlans.find((plan) => plan.name === name)!
const hall = { count: 30, endless: true, gap: MINUTE, extension: 20 }
const ofFinal = { race: race('2026年燕赵长风秋季大奖赛'), parent: 'zt101' }
const runnersUp = { race: race('2026年沪苏浙联赛第二站'), soldElsewhere: 300, seller: OWN_SHOP, gap: 30 }
/** The last of 200 lots closes a day from the start of the server. */
const RUNNERS_UP_END = DAY - 199 * runnersUp.gap

/** The sessions that journeys and tests go through. */
export const named = {
  /** With three children, and a race of five stages. */
  parent: session(-2 * DAY, 3 * DAY, {
    key: 'zt101',
    name: '燕赵长风获奖鸽拍卖',
    count: 60,
    race: ofFinal.race,
  }),
  classified: session(-2 * DAY, 3 * DAY, {
    ...ofFinal,
    key: 'zt102',
    name: '燕赵长风决赛前十名',
    count: 10,
    classifiedFrom: 0,
  }),
  classifiedRest: session(-2 * DAY, 3 * DAY + 20 * MINUTE, {
    ...ofFinal,
    key: 'zt103',
    name: '燕赵长风决赛优胜鸽',
    count: 50,
    classifiedFrom: 10,
  }),
  child: session(-DAY, 3 * DAY, { key: 'zt104', name: '燕赵长风冠军后代', count: 12, parent: 'zt101' }),
  /** With a race of seven stages. */
  large: session(-3 * DAY, DAY + 2 * HOUR, {
    key: 'zt105',
    name: '沪苏浙联赛获奖鸽拍卖',
    count: 300,
    race: race('2026年沪苏浙联赛第二站'),
    seller: OWN_SHOP,
  }),
  videoHall: session(-DAY, -4 * MINUTE, {
    ...hall,
    key: 'zt106',
    name: '云栖秋季决赛现场拍卖',
    kind: 'on-site',
    race: race('2026年秋季决赛'),
    seller: OWN_SHOP,
  }),
  oneByOneHall: session(-DAY, -4 * MINUTE + 30, {
    ...hall,
    key: 'zt107',
    name: '运河白帆鸽王逐羽结拍',
    kind: 'one-by-one',
    race: race('2026年运河白帆秋季第三关'),
    seller: RACER,
  }),
  /** Some lot of it is always in its last minutes. */
  rolling: session(-DAY, -18 * MINUTE, {
    key: 'zt108',
    name: '名家幼鸽天天拍',
    count: 30,
    endless: true,
    gap: 3 * MINUTE,
    extension: 2 * MINUTE,
  }),
  live: session(-DAY, 5 * HOUR, {
    key: 'zt109',
    name: '云帆赛鸽直播专场',
    count: 12,
    seller: RACER,
    extension: 20,
    liveKey: 'zb307',
  }),
  pigeons: session(-DAY, 6 * DAY, { key: 'zt110', name: '全国名家种鸽联拍', count: 60, wares: 'pigeons' }),
  rings: session(-DAY, 2 * DAY, {
    key: 'zt111',
    name: '吉祥号足环专场',
    count: 8,
    wares: 'rings',
    seller: OWN_SHOP,
  }),
  coming: session(2 * HOUR, 4 * DAY, { key: 'zt112', name: '泽润名鸽新春专场', count: 12 }),
  startPending: session(90 * DAY, 95 * DAY, { key: 'zt113', name: '春季幼鸽预展', count: 6, seller: RACER }),
  endPending: session(-DAY, 200 * DAY, { key: 'zt114', name: '种鸽长期竞价专场', count: 6 }),
  onSiteLater: session(-DAY, 5 * DAY, {
    key: 'zt115',
    name: '泽润名鸽现场拍卖会',
    count: 8,
    kind: 'on-site',
  }),
  onSitePending: session(-DAY, 210 * DAY, {
    key: 'zt116',
    name: '年度铭鸽现场拍卖会',
    count: 4,
    kind: 'on-site',
  }),
  ended: session(-9 * DAY, -4 * DAY, { key: 'zt117', name: '云帆赛鸽初冬专场', count: 12, seller: RACER }),
  /** A parent with a long catalogue. */
  catalogued: session(-2 * DAY, RUNNERS_UP_END, {
    ...runnersUp,
    key: 'zt118',
    name: '沪苏浙联赛优胜鸽拍卖',
    count: 200,
  }),
  cataloguedChild: session(-2 * DAY, RUNNERS_UP_END, {
    ...runnersUp,
    key: 'zt119',
    name: '决赛301至500名',
    count: 200,
    parent: 'zt118',
    classifiedFrom: 0,
  }),
}

const THEMES = ['冠军后代', '速度系幼鸽', '远程系种鸽', '鸽王血统', '精选赛鸽']

/** Small ones that close every fourth day, from two months ago until two months ahead. */
export const further = times(32, (index) => {
  const seller = cycle([BREEDER, RACER, sellers[9]!], index)
  const end = (index - 15) * 4 * DAY + 3 * HOUR
  return session(end - 9 * DAY, end, {
    key: `zt${121 + index}`,
    name: `${cycle(THEMES, index)}第${index + 1}期`,
    count: 3,
    seller,
    kind: index % 4 === 1 ? 'on-site' : 'network',
  })
})

export const sessions: AuctionSession[] = [...Object.values(named), ...further]

/** Plans the lots that belong to no session, and is listed nowhere. */
export const singleLots = session(-DAY, 8 * HOUR, { key: 'zt100', name: '单品拍卖', count: 8, gap: DAY })

export const sessionOf = (key?: string) => sessions.find((session) => session.key === key)
export const childrenOf = ({ key }: AuctionSession) => sessions.filter(({ parent }) => parent === key)

/** Of the lot with this index, from 0; needs no association. */
export const lotKey = ({ key }: AuctionSession, index: number) =>
  `pp${key.slice(2)}${`${index + 1}`.padStart(3, '0')}`
