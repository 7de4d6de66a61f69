import type { LoftKind } from '../../src/lofts/kinds'
import { unitNews } from '../associations/unit_news'
import { followsOf } from '../associations/units'
import { Failure, type Feature, type SampleRequest } from '../feature'
import { pageOf } from '../kit'
import { unitOf } from '../lofts/register'

const PAGE = 20

function followedNews({ sample, user, keys }: SampleRequest) {
  const kind = keys.kind as LoftKind
  const units = [...followsOf(user)[kind]].map((number) => unitOf(kind, number))
  if (!units.length) throw new Failure(802)
  return unitNews(sample, units)
}

export default {
  routes: {
    'GET follow-info-{kind:gp|club}.html': (request) => pageOf(followedNews(request), 1, PAGE),
    'GET follow-info-next-{kind:gp|club}-{page}.html': (request) =>
      pageOf(followedNews(request), request.keys.page, PAGE),
    'GET follow-info-prev-{kind:gp|club}-{time}.html': (request) =>
      followedNews(request).filter(({ add_time }) => Number(add_time) > Number(request.keys.time)),
  },
} satisfies Feature
