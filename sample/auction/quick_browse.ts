/** The feed that shows the lots one a screen. */
import type {
  QuickBrowseList,
  QuickBrowseSession,
  QuickBrowseStart,
} from '../../src/auction/quick_browse/list/lists'
import type { QuickBrowseDetail, QuickBrowseSearchHit } from '../../src/auction/quick_browse/records'
import { woxGetStateID } from '../../src/widgets/places/region_tables'
import { Failure, kept, type Feature, type SampleRequest } from '../feature'
import { DAY, dateText, found, matches, menuItem, pageOf } from '../kit'
import type { Sample } from '../sample'
import {
  allLots,
  leadingBid,
  lotOf,
  lotsBidOnBy,
  lotsOf,
  priceOf,
  sessionStatus,
  statusOf,
  type Lot,
} from './house'
import { followed } from './my_auctions'
import { fullLot, isFollowed, topicInfo } from './records'
import { sessionOf, sessions } from './sessions'

/**
 * Lots on one page of the feed; the cursor moves on by the number really sent, which is less on
 * the last page.
 */
const FEED_PAGE = 10
const SEARCH_PAGE = 20

/** `<lot's key> <account>` */
const likes = kept(() => new Set<string>())
/** How often each lot has been shared. */
export const sharesOf = kept(() => new Map<string, number>())
/** A list stays as it was at its first page, so that no lot comes twice while others close. */
const begunLists = kept(() => [] as { question: string; keys: string[] }[])

/**
 * The base is made from the views: 3000 views give 750 likes, 3001 give 12004. The users' own
 * likes are added to it. The space in the prefix keeps a key from matching a longer one that
 * begins with it.
 */
export const likesOf = (sample: Sample, { key, views }: Lot) =>
  (views > 3000 ? views * 4 : Math.floor(views / 4)) +
  [...likes(sample)].filter((like) => like.startsWith(`${key} `)).length

/**
 * The tabs that are plain filters over the running lots. The keys go out as `type` in the start
 * answer and come back as `form.type`, so a new entry here needs no other change to work as a tab.
 */
const labels: Record<string, { name: string; has(lot: Lot): unknown }> = {
  winners: { name: '获奖鸽', has: (lot) => lot.plan.wares === 'winners' },
  young: { name: '名家幼鸽', has: (lot) => lot.bird && lot.plan.wares === 'young' },
  live: { name: '直播中', has: (lot) => lot.plan.liveKey },
}

/**
 * The user's bids, the follows and a session come with their own choice and order of lots, which
 * may include closed ones. The other tabs start from the running lots, those with the most views
 * first.
 */
function lotsOfTab(request: SampleRequest): Lot[] {
  const { sample, form } = request
  const now = sample.clock.now()
  // Keeps a lot for one day after its end, so that the user still finds how it went.
  if (form.type === 'auction')
    return lotsBidOnBy(sample, request.user.data.account).filter(({ end }) => end > sample.clock.now() - DAY)
  if (form.type === 'follow') return followed(request.user, 'auction').map((key) => lotOf(sample, key)!)
  if (form.type === 'subject') return lotsOf(sample, found(sessionOf(form.subject), 1500))

  // `filter` makes a new array, so the sort leaves the house's list alone.
  const running = allLots(sample)
    .filter((lot) => statusOf(lot, now) === 2)
    .sort((one, other) => other.views - one.views)
  if (form.type === 'hot') return running
  // Compares calendar days, not a span of 24 hours: a lot that ends just after midnight is left
  // out even late in the evening. The soonest to end comes first.
  if (form.type === 'today')
    return running
      .filter(({ end }) => dateText(end) === dateText(now))
      .sort((one, other) => one.end - other.end)
  // A type that is neither handled here nor a label ends the request with 108.
  if (form.type !== 'address') return running.filter(found(labels[form.type], 108).has)
  // The bird's province counts, and the seller's only for a lot without one. A state of 0, or
  // none, lifts the filter.
  const isThere = ({ bird, seller }: Lot) => woxGetStateID(bird?.province ?? seller.province) === form.state
  return Number(form.state) ? running.filter(isThere) : running
}

/**
 * A cursor of `0` begins a new list and stores its keys; later cursors hold the list's index and
 * the offset, so that `0:10` asks for the second page of the first list. Past the end the answer
 * is an empty list with an unchanged offset.
 */
function pageOfFeed(request: SampleRequest): QuickBrowseList {
  const { sample, form } = request
  const lists = begunLists(sample)
  // Stored with the list and compared on each page, so a cursor can't be used with another tab,
  // session or state than it was made for.
  const question = [form.type, form.subject, form.state].join()
  let [list, offset] = Buffer.from(`${form.cursor}`, 'base64url').toString().split(':').map(Number)
  if (form.cursor === '0') {
    // Turns the list round to begin with the asked lot: of a, b, c, d with c asked, the order
    // becomes c, d, a, b. A key that is not in the list leaves the order as it was.
    const keys = lotsOfTab(request).map(({ key }) => key)
    // Those before the lot to start with come last.
    keys.push(...keys.splice(0, Math.max(0, keys.indexOf(form.key))))
    // `push` gives the new length, so one less is the index of this list. Lists must not be
    // removed or moved, since cursors point to them by index.
    list = lists.push({ question, keys }) - 1
    offset = 0
  }
  // Also catches an unreadable cursor, as its index finds no list.
  if (lists[list]?.question !== question) throw new Failure(108)
  // Only the keys are frozen; the lots are read anew, so names and likes are current.
  const lots = lists[list].keys.slice(offset, offset + FEED_PAGE).map((key) => lotOf(sample, key)!)
  return {
    cursor: Buffer.from(`${list}:${offset + lots.length}`).toString('base64url'),
    list: lots.map((lot) => ({
      key: lot.key,
      name: lot.name,
      icon: lot.pictures[0] ?? '',
      likes: likesOf(sample, lot),
    })),
  }
}

function liveOfLot(request: SampleRequest, { session }: Lot): QuickBrowseDetail['subject_show'] {
  // Nothing is shown for a lot outside a session, nor for a session that has neither a live key
  // nor a scene start.
  if (!session) return
  const { auction_type, seller_live_key, scene_start } = topicInfo(request, session)
  if (!seller_live_key && !scene_start) return
  return { auction_type, seller_live_key, subject: session.key, icon: session.cover, name: session.name }
}

const askedLot = ({ sample, form }: SampleRequest) => found(lotOf(sample, form.key), 1130)

function detailOf(request: SampleRequest): QuickBrowseDetail {
  const { account } = request.session
  const lot = askedLot(request)
  const { name, status, curr_price, dove_owner, dove_dna, subject_key, video, image } = fullLot(request, lot)
  const leading = leadingBid(lot)
  // The user's latest bid, or undefined for a visitor. It is compared with the leading bid as an
  // object below, so both must come from the same array. The status is 2 when passed, 3 when
  // leading a closed lot, and 1 when leading an open one.
  const mine = account ? lot.bids.findLast((bid) => bid.account === account) : undefined
  return {
    name,
    status,
    curr_price,
    dove_owner,
    dove_dna,
    subject_key,
    video,
    image,
    icon: lot.seller.logo,
    seller: { name: lot.seller.name },
    is_like: likes(request.sample).has(`${lot.key} ${account}`),
    follow: isFollowed(request, 'auction', lot.key),
    share: {
      share_title: name,
      share_url: `https://m.vexa.example/auction-detail-${lot.key}.html`,
      share_image: lot.pictures[0] ?? '',
    },
    subject_show: liveOfLot(request, lot),
    curr_auction: leading && { account: leading.name, self: leading === mine },
    my_auction: mine && {
      price: mine.price,
      is_proxy: Boolean(mine.proxy),
      status: mine !== leading ? 2 : lot.closed ? 3 : 1,
    },
  }
}

export default {
  home: { nav: [menuItem('快速看鸽', 'video', 149, 'hot')] },
  routes: {
    'POST shuping-init.html': (): QuickBrowseStart => ({
      state: woxGetStateID('河北'),
      label_list: Object.entries(labels).map(([type, { name }]) => ({ type, name })),
    }),
    'POST shuping.html': pageOfFeed,
    'POST shuping-detail.html': detailOf,

    'GET shuping-subject-{page}.html': ({ sample, keys }): QuickBrowseSession[] =>
      pageOf(
        sessions.filter((session) => sessionStatus(sample, session) === 3),
        keys.page,
        200,
      ).map(({ key, cover, name }) => ({ key, icon: cover, name })),

    'POST shuping-like.html': (request) => {
      // The set keeps one entry for a user and lot, so a second like changes nothing. Shares below
      // are counted each time.
      likes(request.sample).add(`${askedLot(request).key} ${request.user.data.account}`)
    },

    'POST shuping-share.html': (request) => {
      const shares = sharesOf(request.sample)
      const { key } = askedLot(request)
      shares.set(key, (shares.get(key) ?? 0) + 1)
    },

    'POST search-shupingAuction-{page}.html': ({ sample, keys, form }): QuickBrowseSearchHit[] =>
      pageOf(
        allLots(sample).filter((lot) => !lot.closed && matches(form.keyword, lot.name, lot.bird?.owner)),
        keys.page,
        SEARCH_PAGE,
      ).map((lot) => ({
        unique_key: lot.key,
        name: lot.name,
        image: lot.pictures[0] ?? '',
        image_original: lot.pictures[0] ?? '',
        likes: likesOf(sample, lot),
        curr_price: priceOf(lot),
        dove_owner: lot.session && lot.bird?.owner,
        seller_name: lot.seller.name,
        subject_key: lot.session?.key,
        dove_dna: lot.dna,
      })),
  },
} satisfies Feature
