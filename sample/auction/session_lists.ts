/** The lists of sessions, a session's lots, and the hot lots of all of them. */
import type { TopicDetailData } from '../../src/auction/sessions/detail/topic_detail'
import type { HotLotsData } from '../../src/auction/sessions/helper/hot_lots'
import type { SessionListData } from '../../src/auction/sessions/list/session_list'
import { woxGetStateID } from '../../src/widgets/places/region_tables'
import type { Feature, SampleRequest } from '../feature'
import { DAY, found, matches, menuItem, momentText, pageOf } from '../kit'
import type { Sample } from '../sample'
import { picture } from '../world'
import { allLots, lotsOf, plannedEnd, sessionStatus, statusOf, type Lot } from './house'
import { listedLot, remindOffer, topicInfo } from './records'
import { childrenOf, sessionOf, sessions, type AuctionSession } from './sessions'

const ACTIVITIES =
  '<p><strong>拍鸽有礼：</strong>成交价前三名各赠下届参赛名额一个。</p><p>拍得两羽以上的，免收运费。</p>'

/**
 * Eight digits, year first, so that comparing them as text is comparing dates.
 */
const dayOf = (time: number) => momentText(time).slice(0, 10).replaceAll('-', '')

/** "today", "tomorrow" or two days run together; every other word stands for all days. */
function daysOf(date: string, now: number) {
  // 2026120120261205 means from 20261201 to 20261205, both days included.
  if (/^\d{16}$/.test(date)) return [date.slice(0, 8), date.slice(8)] as const
  const day = { today: dayOf(now), tomorrow: dayOf(now + DAY) }[date]
  return day ? ([day, day] as const) : undefined
}

/** Those that bid and close first, then the coming ones, then the ended from the latest on. Children are not listed. */
export function findSessions(sample: Sample, { date = '', keyword = '' } = {}) {
  const now = sample.clock.now()
  const days = daysOf(date, now)
  // filter makes a new array, so sorting leaves the shared sessions in their order. Status 3, 2
  // and 4 become groups 0, 1 and 2; within a group the smallest distance from now goes first, so a
  // session that ended a day ago precedes one that ended four days ago.
  return sessions
    .filter(({ parent, name, seller }) => !parent && matches(keyword, name, seller.name))
    .map((session) => ({
      session,
      end: plannedEnd(session, now),
      group: [3, 2, 4].indexOf(sessionStatus(sample, session)),
    }))
    .filter(({ end }) => !days || (dayOf(end) >= days[0] && dayOf(end) <= days[1]))
    .sort((one, other) => one.group - other.group || Math.abs(one.end - now) - Math.abs(other.end - now))
    .map(({ session }) => session)
}

const sessionList = (request: SampleRequest, listed: AuctionSession[]): SessionListData => ({
  subject: pageOf(listed, request.keys.page).map((session) => topicInfo(request, session)),
  share_url: 'https://m.vexa.example/market-subject.html',
  share_image: picture('banner', 51, '拍卖专场'),
})

export const lotMatches = (keyword: string | undefined, { name, bird }: Lot) =>
  matches(keyword, name, bird?.owner)

/**
 * An order not named here leaves the lots of lotPage as the session has them. hot settles equal
 * bid counts by views; soon puts closed lots behind the open ones.
 */
const orders: Record<string, (one: Lot, other: Lot) => number> = {
  hot: (one, other) => other.bids.length - one.bids.length || other.views - one.views,
  soon: (one, other) => Number(one.closed) - Number(other.closed) || one.end - other.end,
}

function lotPage(request: SampleRequest, session: AuctionSession): TopicDetailData {
  const { sample, keys, form } = request
  // filter also gives a copy, which the sort below may rearrange without touching what lotsOf
  // returned.
  const lots = lotsOf(sample, session).filter((lot) => lotMatches(form.keyword, lot))
  if (orders[form.order]) lots.sort(orders[form.order])
  const product = pageOf(lots, keys.page, 30).map((lot) => listedLot(sample, lot))
  // Later pages carry lots alone; the session's own data, its children and the reminder come with
  // the first.
  if (Number(keys.page) > 1) return { product }

  const children = childrenOf(session)
  const info = topicInfo(request, session)
  // The race link needs children as well as a race, and an ended session, status 4, gets no offer
  // of a reminder.
  return {
    info: { ...info, awards_desc: children.length ? ACTIVITIES : '' },
    product,
    sub_list: children.map((child) => topicInfo(request, child)),
    auto_mode: children.length && session.race ? [menuItem('赛事统计', 'rank', 150, session.race.key)] : [],
    remind: info.status === 4 ? undefined : remindOffer(request, 1, session.key),
  }
}

function hotLots({ sample, keys, form }: SampleRequest, ofOwners: boolean): HotLotsData {
  const open = allLots(sample).filter((lot) => statusOf(lot, sample.clock.now()) === 2 && lot.bids.length)
  // Foot rings and lots without a session drop out here, which is why bird! holds in the lines
  // below.
  const owned = open.filter(({ bird, session }) => bird && session)
  // Provinces are gathered before keyword and state are applied, so the choices do not shrink as
  // the user filters. 省 or 市 is cut from the end: 河北省 becomes 河北.
  const state = [...new Set(owned.map(({ bird }) => bird!.province))].map((province) => ({
    id: Number(woxGetStateID(province)),
    name: province.replace(/[省市]$/, ''),
  }))
  // The form sends an id but birds carry province names, so the id is turned back into one.
  // startsWith then fits the shortened name to the full one.
  const province = state.find(({ id }) => id === Number(form.state))?.name ?? ''
  const lots = (ofOwners ? owned.filter(({ bird }) => bird!.province.startsWith(province)) : open)
    .filter((lot) => lotMatches(form.keyword, lot))
    .sort(ofOwners ? (one, other) => other.views - one.views : orders.hot)
  return {
    product: pageOf(lots, keys.page, 20).map((lot) => listedLot(sample, lot)),
    state,
    share_url: 'https://m.vexa.example/market-recommend.html',
    share_title: '名家热拍-Vexa协会',
  }
}

export default {
  home: { nav: [menuItem('名家热拍', 'cup', 158), menuItem('结拍日历', 'auction', 137, 'normal')] },
  routes: {
    'POST {cate:market|exhibition}-subject-{page}.html': (request) => {
      const listed = findSessions(request.sample, { date: request.form.date })
      // Only the exhibition list is narrowed so; the market list keeps young birds and rings too.
      const isFamous = ({ wares }: AuctionSession) => wares === 'winners' || wares === 'pigeons'
      return sessionList(request, request.keys.cate === 'market' ? listed : listed.filter(isFamous))
    },
    'POST market-simple-subject-{date}-{page}.html': (request) =>
      sessionList(
        request,
        findSessions(request.sample, { date: request.keys.date, keyword: request.form.keyword }),
      ),

    'POST market-subject-{key}-{page}.html': (request) =>
      lotPage(request, found(sessionOf(request.keys.key), 1500)),
    'POST market-subject-classis-{key}-{page}.html': (request) => {
      // An unknown key and a session that is not classified fail alike with 1500. zt102 passes
      // with classifiedFrom 0, since only undefined is refused; zt104 does not.
      const session = sessionOf(request.keys.key)
      return lotPage(request, found(session?.classifiedFrom === undefined ? undefined : session, 1500))
    },

    'POST market-recommend-{page}.html': (request) => hotLots(request, true),
    'POST market-hot-{page}.html': (request) => hotLots(request, false),
  },
} satisfies Feature
