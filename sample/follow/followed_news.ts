/*
 * Serves news of what a user follows, either for one kind of loft or for everything at once. Both
 * sets of routes have a first page, further pages by number, and a `prev` route that gives,
 * unpaged, whatever is strictly later than the time in the path. The list is worked out anew for
 * each request, so an item added between two requests can shift the later pages.
 */
import type { LoftKind } from '../../src/lofts/kinds'
import { unitNews } from '../associations/unit_news'
import { followsOf } from '../associations/units'
import { topicInfo } from '../auction/records'
import { Failure, type Feature, type SampleRequest } from '../feature'
import { pageOf } from '../kit'
import { unitOf } from '../lofts/register'
import { listedMallLot } from '../mall/records'
import { daysFromNow } from '../world'
import { followedLots, followedSessions, followedUnits } from './followed'

const PAGE = 20

function followedNews({ sample, user, keys }: SampleRequest) {
  const kind = keys.kind as LoftKind
  const units = [...followsOf(user)[kind]].map((number) => unitOf(kind, number))
  // Ends all three routes of a kind when the user follows none of it; `newestItems` has no such
  // check.
  if (!units.length) throw new Failure(802)
  return unitNews(sample, units)
}

/** With the followed sessions and lots among the news. */
function newestItems(request: SampleRequest) {
  const { sample } = request
  // Sessions and lots share this one time, set after the spread to replace any `add_time` of the
  // record. The sort is stable, so at equal times news comes first, then sessions, then lots.
  const add_time = daysFromNow(-1)
  return [
    ...unitNews(sample, followedUnits(request)),
    ...followedSessions(request).map((session) => ({ ...topicInfo(request, session), type: 53, add_time })),
    ...followedLots(request).map((lot) => ({ ...listedMallLot(sample, lot), type: 16, add_time })),
  ].sort((one, other) => Number(other.add_time) - Number(one.add_time))
}

export default {
  routes: {
    'GET follow-info-{kind:gp|club}.html': (request) => pageOf(followedNews(request), 1, PAGE),
    'GET follow-info-next-{kind:gp|club}-{page}.html': (request) =>
      pageOf(followedNews(request), request.keys.page, PAGE),
    'GET follow-info-prev-{kind:gp|club}-{time}.html': (request) =>
      followedNews(request).filter(({ add_time }) => Number(add_time) > Number(request.keys.time)),

    'GET follow-info-all.html': (request) => ({ news: pageOf(newestItems(request), 1, PAGE) }),
    'GET follow-info-next-all-{page}.html': (request) => ({
      news: pageOf(newestItems(request), request.keys.page, PAGE),
    }),
    'GET follow-info-prev-all-{time}.html': (request) => ({
      news: newestItems(request).filter(({ add_time }) => Number(add_time) > Number(request.keys.time)),
    }),
  },
} satisfies Feature
