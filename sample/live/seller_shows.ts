/** What a seller presents in a live. A show goes on only while somebody asks for its current item. */
import type { LiveProductInfo } from '../../src/live/seller/goods/live_product'
import { leadingBid, lotOf, statusOf } from '../auction/house'
import { listedLot, type Viewer } from '../auction/records'
import { lotKey, sessions } from '../auction/sessions'
import { times } from '../kit'
import { articleOf, articlesOf, statusOfArticle } from '../mall/catalogue'
import { isLot, listedArticle, type Ware } from '../mall/records'
import type { Sample } from '../sample'
import type { Seller } from '../world'

export interface ShowItem {
  rank: number
  /** Of a lot or an article. */
  key: string
}

export interface Show {
  items: ShowItem[]
  current?: ShowItem
  /** When the seller moves on, unless a lot is still to be knocked down. A test that wants no moves sets Infinity. */
  until: number
}

/** Seconds for an article, for a lot without late bids, and after the hammer. */
const [TALK, BIDDING, APPLAUSE] = [20, 50, 8]
const ARTICLES = 32
/** The seller has taken this rank's item out. */
const GAP = 8

/** The seller's own articles, then the association's; the lots of the live's session come in between. */
export function makeShow(sample: Sample, liveKey: string, seller: Seller): Show {
  const onSale = articlesOf(sample).filter((article) => statusOfArticle(article) === 2)
  const keys = [seller.key, 'dp301']
    .flatMap((shop) => onSale.filter((article) => article.seller.key === shop))
    .slice(0, ARTICLES)
    .map(({ key }) => key)
  const session = sessions.find((session) => session.liveKey === liveKey)
  if (session) times(session.count, (index) => keys.splice(index * 2, 0, lotKey(session, index)))
  return { items: keys.map((key, index) => ({ key, rank: index + (index + 1 < GAP ? 1 : 2) })), until: 0 }
}

export const wareOf = (sample: Sample, { key }: ShowItem): Ware =>
  lotOf(sample, key) ?? articleOf(sample, key)!

/** A lot that is called up closes within the minute, and draws its rivals' last bids. */
export function present(sample: Sample, show: Show, item: ShowItem) {
  const now = sample.clock.now()
  const ware = wareOf(sample, item)
  Object.assign(show, { current: item, until: now + TALK })
  if (!isLot(ware) || statusOf(ware, now) !== 2) return
  ware.end = Math.min(ware.end, now + BIDDING)
  if (ware.rivalTimes.length) ware.rivalTimes = [6, 17, 28].map((seconds) => now + seconds)
}

/** After the last item the seller starts again, with what is left. */
export function currentItem(sample: Sample, show: Show) {
  const now = sample.clock.now()
  const { items, current } = show
  const ware = current && wareOf(sample, current)
  const isLotUp = ware && isLot(ware) && (ware.closed ? now < ware.end + APPLAUSE : statusOf(ware, now) === 2)
  if (now < show.until || isLotUp) return current

  // Viewers come into a show that is under way.
  const from = current ? items.indexOf(current) + 1 : GAP
  const next = [...items.slice(from), ...items.slice(0, from)].find((item) => {
    const ware = wareOf(sample, item)
    return isLot(ware) ? !ware.closed : statusOfArticle(ware) === 2
  })
  if (next) present(sample, show, next)
  return show.current
}

export function productInfo({ sample, session }: Viewer, item: ShowItem): LiveProductInfo {
  const ware = wareOf(sample, item)
  if (!isLot(ware)) return { ...listedArticle(sample, ware), rank: item.rank }
  const top = leadingBid(ware)
  return {
    ...listedLot(sample, ware),
    rank: item.rank,
    image: ware.pictures,
    current_user: top?.name,
    self_top: Boolean(top?.account) && top?.account === session.account,
    record: ware.closed && top ? { user_name: top.name, user_icon: top.icon, amount: top.price } : undefined,
  }
}
