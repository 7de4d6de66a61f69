import { moneyFormat, type Figure } from '@/core/format'
import { moneyText } from '@/core/money'
import { gotoOtherView } from '@/navigation/jump'
import * as Jump from '@/navigation/jumps'
import { OpenMallAuctionGoodsDetail, type LotData } from '@/navigation/openers/auction'
import {
  fixedEndText,
  hasStart,
  isDeal,
  isSettled,
  isStartPending,
  phaseOf,
  startText,
  type AuctionGoods,
  type LotPhase,
} from '../auction_goods'

export interface CardStatus {
  look?: LotPhase
  word: string
  /** Bids are taken: the time that is left counts down. */
  runs?: true
  /** A time that doesn't count down. */
  time?: string
  /** A second word, after the time. */
  mark?: string
}

/** How one kind of list draws a lot. */
export interface CardVariant {
  status(lot: AuctionGoods): CardStatus
  /** The word once the time has run out. */
  ended: string
  label(lot: AuctionGoods): string
  amount(price: Figure): Figure
  /** Before the names. */
  owner: string
  seller: string
  /** Whether bids and popularity show: when they aren't 0, or always. */
  counts?: 'some' | 'all'
  /** The text of the DNA mark; no mark without it. */
  dna?: string
  /** A tap on the owner or the mark of a lot outside a session does nothing, unless it opens the lot or the sheet. */
  withoutSession?: 'lot' | 'sheet'
  /** The lot is asked for in its last minutes. */
  refreshes?: boolean
  /** The user's own bid. */
  offer?(lot: AuctionGoods): { text: string; standing?: string; won?: boolean }
  olderPanel?: boolean
  open(lot: AuctionGoods, data?: LotData): unknown
}

const bidding = (lot: AuctionGoods, pending: string): CardStatus => ({
  look: 'bidding',
  word: '拍卖中',
  runs: true,
  time: fixedEndText(lot, pending),
})
const asSent = (price: Figure) => price
const openLot: CardVariant['open'] = (lot, data) =>
  OpenMallAuctionGoodsDetail(lot.unique_key, { ...data, Known: { name: lot.name, image: lot.image } })

const session: CardVariant = {
  status(lot) {
    const look = phaseOf(lot)
    if (look === 'bidding') return bidding(lot, '结拍时间待定')
    return { look, word: look === 'ended' ? '拍卖结束' : look && hasStart(lot) ? '未开始' : '' }
  },
  ended: '拍卖结束',
  label: (lot) => (isDeal(lot, lot.auction_number) ? '成交价' : '出价'),
  amount: moneyFormat,
  owner: '鸽主：',
  seller: '商家：',
  counts: 'some',
  dna: '基因认证',
  refreshes: true,
  open: (lot, data) => openLot(lot, { Classis: false, ClassisKey: '', ...data, second_key: 'v2' }),
}

const follow: CardVariant = {
  status(lot) {
    const look = phaseOf(lot) ?? 'ended'
    if (look === 'bidding') return bidding(lot, '结拍时间待定')
    return { look, word: look === 'ended' ? '拍卖结束' : '未开始' }
  },
  ended: '拍卖结束',
  label: (lot) => (isDeal(lot, lot.offer ? 1 : lot.auction_number) ? '成交价：' : '当前：'),
  amount: moneyFormat,
  owner: '鸽主：',
  seller: '商家：',
  counts: 'all',
  dna: '',
  withoutSession: 'lot',
  open: openLot,
}

const bid: CardVariant = {
  ...follow,
  counts: undefined,
  refreshes: true,
  offer: ({ offer, status }) => ({
    text: `${offer?.proxy ? '系统代理出价' : '我的出价'} ￥${offer?.price ?? '--'}`,
    standing:
      { 1: '领先中', 2: Number(status) === 2 ? '竞拍出局' : '竞拍失败', 3: '竞拍成功' }[
        Number(offer?.status)
      ] ?? '--',
    won: Number(offer?.status) === 3,
  }),
}

const olderBid: CardVariant = {
  status: (lot) => ({ ...bidding(lot, '结束时间待定'), mark: Number(lot.offer?.status) === 2 ? '出局' : '' }),
  ended: '已结束',
  label: () => '当前出价：',
  amount: asSent,
  owner: '查鸽主 ',
  seller: '',
  dna: '基因认证',
  withoutSession: 'sheet',
  refreshes: true,
  offer: ({ offer }) => ({
    text: `${offer?.proxy ? '我的代理出价' : '我的出价'}：￥${offer?.price ?? '--'}`,
  }),
  olderPanel: true,
  open: openLot,
}

const outcomes: Record<string, CardStatus> = {
  2: { look: 'ended', word: '竞拍失败' },
  3: { look: 'bidding', word: '竞拍成功' },
}

const mall: CardVariant = {
  status(lot) {
    const look = phaseOf(lot)
    if (look === 'bidding') return bidding(lot, '结束时间待定')
    if (look !== 'waiting') return { look, word: look ? '已结束' : '' }
    return { look, word: '未开始', time: startText(lot, 'yyyy-MM-dd hh:mm', '开始时间待定') }
  },
  ended: '已结束',
  label: (lot) => (isSettled(lot) ? '成交价：' : '出价：'),
  amount: moneyText,
  owner: '查鸽主 ',
  seller: '',
  counts: 'all',
  dna: '基因认证',
  withoutSession: 'lot',
  open: (lot, data) => gotoOtherView(lot.gottype || Jump.lot, lot.unique_key, lot.url, { ...data }),
}

const mallDouble: CardVariant = {
  ...mall,
  status: (lot) => ({
    ...mall.status(lot),
    ...(phaseOf(lot) === 'waiting' && !isStartPending(lot) && { time: '' }),
  }),
  label: (lot) => (isSettled(lot) ? '成交价:' : '出价:'),
  amount: (price) => moneyText(price).slice(0, -3),
  owner: '',
}

export const cardVariants = {
  /** The lots of a session, and search hits. */
  session,
  helper: { ...session, label: () => '', amount: asSent, dna: undefined },
  follow,
  /** The lots that the user has bid on. */
  bid,
  /** The same on the first-generation page: its running and its ended ones. */
  'older-bid': olderBid,
  'older-outcome': { ...olderBid, status: ({ offer }) => outcomes[`${offer?.status}`] ?? { word: '' } },
  /** In the mall's lists, one or two a row. */
  mall,
  'mall-double': mallDouble,
} satisfies Record<string, CardVariant>
