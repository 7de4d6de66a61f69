/*
 * Answers the search pages by choosing finders from the path or the form and cutting down what
 * they return. An aggregate search runs several kinds and keeps a few hits of each type, while a
 * search for one kind is split into pages.
 */
import { Failure, type Feature, type SampleRequest } from '../feature'
import { found, pageOf } from '../kit'
import { finders } from './hits'

const PAGE = 20
/** Hits of each type in a search of several kinds. */
const FEW = 3
const SCOPE = '{scope:seller|gp|club|association|league}'

const hitsOf = (request: SampleRequest, kind?: string) => found(finders[kind ?? ''], 108)(request)

/**
 * Counts per group in a single pass and keeps the order: of the types 9, 9, 2, 9, 9 the last 9 is
 * dropped.
 */
function firstFew<Hit>(hits: Hit[], groupOf: (hit: Hit) => unknown) {
  const counts = new Map<unknown, number>()
  return hits.filter((hit) => {
    const count = (counts.get(groupOf(hit)) ?? 0) + 1
    counts.set(groupOf(hit), count)
    return count <= FEW
  })
}

function grouped(request: SampleRequest) {
  const { category } = request.form
  if (!Array.isArray(category)) throw new Failure(108)
  // Hits are joined before they are cut, so kinds that share a type share its three places, as
  // `subject` and `fameSubject` do with 53.
  const hits = category.flatMap((kind) => hitsOf(request, kind))
  return firstFew(hits, ({ type }) => type)
}

const paged = (request: SampleRequest, kind = request.keys.kind) =>
  pageOf(hitsOf(request, kind), request.keys.page, PAGE)

/**
 * A kind without an entry gets an undefined `recommend`.
 */
const hotKeywords: Record<string, string[]> = {
  goldSubject: ['名鸽', '种鸽', '专场'],
  goldNews: ['DNA', '认证鸽', '报告'],
  goldDna: ['亲子检测', 'DNA身份证', '飞行能力', '泰岳', '2026-01'],
  shupingAuction: ['冠军', '决赛', '2026', '雨点'],
}

export default {
  routes: {
    'POST search-aggr.html': grouped,
    [`POST search-${SCOPE}-aggr.html`]: grouped,
    'POST search-{scope:worldchampionship}-aggr.html': (request) =>
      firstFew(hitsOf(request, 'news'), (hit) => 'column' in hit && hit.column),
    'POST search-{kind}-{page}.html': paged,
    [`POST search-${SCOPE}-{kind}-{page}.html`]: paged,
    'POST search-{scope:worldchampionship}-{kind}-{page}.html': paged,
    'POST search-{kind}-info.html': ({ keys }) => ({
      recommend: hotKeywords[keys.kind!]?.map((title) => ({ title })),
    }),
  },
} satisfies Feature
