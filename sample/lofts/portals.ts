/*
 * Serves the portals of lofts and clubs: their front pages, feeds, details, directories and follow
 * buttons. `routesOf` builds the same set of routes for either kind, and the kind picks both the
 * register to search and the user's set of follows. Following changes that set directly, and
 * `followersOf` counts from it, so the number on the head and the order of popular units move with
 * it.
 */
import type { CentreHome } from '../../src/lofts/centres/centre'
import type { LoftKind } from '../../src/lofts/kinds'
import type { LoftClubDetail } from '../../src/lofts/portals/ComponentLoftClubIntro.vue'
import type { LoftClubHead } from '../../src/lofts/portals/LoftClubPortal.vue'
import { unitFeedRoutes } from '../associations/unit_news'
import { followsOf } from '../associations/units'
import { Failure, type Feature, type Routes, type SampleRequest } from '../feature'
import { matches, menuItem, pageOf } from '../kit'
import { people, personOf, picture } from '../world'
import { followersOf, listedUnit, registerOf, unitOf } from './register'

const PAGE = 20

/**
 * Without a user `follow` is false. An unknown number fails in `unitOf` before anything else is
 * read.
 */
function headOf(kind: LoftKind, { sample, session, form }: SampleRequest): LoftClubHead {
  const unit = unitOf(kind, form.number)
  const user = sample.findUser(session.account)
  return {
    image: unit.cover,
    share_image: unit.logo,
    info: {
      name: unit.name,
      follow: Boolean(user && followsOf(user)[kind].has(unit.number)),
      follow_number: followersOf(sample, unit),
      share_url: `https://m.vexa.example/${kind === 'gp' ? 'loft' : 'club'}-${unit.number}.html`,
      share_title: unit.name,
    },
  }
}

function centreOf(kind: LoftKind, { sample, session }: SampleRequest): CentreHome {
  const units = registerOf[kind]
  // Visitors, and accounts that aren't among `people`, get Beijing as their province.
  const { province = '北京市' } = people.find(({ account }) => account === session.account) ?? {}
  // `toSorted` makes a copy; sorting in place would reorder the register that all requests share.
  const popular = units.toSorted((one, other) => followersOf(sample, other) - followersOf(sample, one))
  // `place` counts from 0 in the order of popularity and also picks the picture: place 0 uses
  // banner 44, place 1 banner 45.
  const advert = (place: number, subtitle: string) => ({
    title: popular[place]!.name,
    image: picture('banner', 44 + place, popular[place]!.name, subtitle),
    width: 750,
    height: 250,
    type: listedUnit(popular[place]!).type,
    unique_key: popular[place]!.number,
  })
  // Lofts advertise the most followed unit at the top, clubs the second in the middle. `list` has
  // up to three units of the user's province in register order, `company` the three most followed
  // of all.
  return {
    menu: [
      menuItem('公棚赛事', 'race', 34),
      menuItem('俱乐部赛事', 'cup', 35),
      menuItem('公棚大全', 'loft', 36),
      menuItem('俱乐部大全', 'club', 37),
    ],
    advertisement:
      kind === 'gp' ? { top: [advert(0, '春季收鸽进行中')] } : { middle: [advert(1, '特比环开售')] },
    list: units
      .filter((unit) => unit.province === province)
      .slice(0, 3)
      .map(({ number, name, cover }) => ({ number, name, image: cover })),
    company: popular
      .slice(0, 3)
      .map(({ number, name, cover }) => ({ unique_key: number, title: name, image: cover })),
  }
}

/**
 * With a number, the feed is that of one unit and comes with its head. Without one, it joins the
 * units that have a manager and comes with the front page.
 */
const routesOf = (kind: LoftKind): Routes => ({
  ...unitFeedRoutes(
    kind,
    ({ form }) =>
      form.number ? [unitOf(kind, form.number)] : registerOf[kind].filter((unit) => unit.manager),
    (request) => (request.form.number ? headOf(kind, request) : centreOf(kind, request)),
  ),

  // `type` runs from 1 to 3 by the founding year: 2008 leaves 1 when divided by 3 and gives 2. A
  // unit without a manager has no `linkman`.
  [`POST ${kind}-detail-{number}.html`]: ({ keys }: SampleRequest): LoftClubDetail => {
    const { manager, phone, address, introduction, founded, cover } = unitOf(kind, keys.number)
    return {
      category: kind === 'gp' ? 1 : 2,
      type: 1 + (founded % 3),
      linkman: manager && personOf(manager).name,
      tel: phone,
      address,
      info: `<p>${introduction}</p><p><img src="/static${cover}" alt=""></p>`,
    }
  },

  [`POST follow-${kind}-{number}-{action:follow|cancel}.html`]: ({ keys, user }: SampleRequest) => {
    const follows = followsOf(user)[kind]
    // Looked up before the set is touched, so an unknown number can't be followed.
    const { number } = unitOf(kind, keys.number)
    if (keys.action === 'cancel') {
      // `delete` returns false if the number wasn't in the set, so one call both cancels and
      // detects a cancel without a follow.
      if (!follows.delete(number)) throw new Failure(802)
    } else if (follows.has(number)) throw new Failure(801)
    else follows.add(number)
  },

  // The page comes from the path, but the keyword from the form.
  [`POST ${kind}-{page}.html`]: ({ keys, form }: SampleRequest) => {
    const hits = registerOf[kind].filter(({ name }) => matches(form.keyword, name))
    return pageOf(hits, keys.page, PAGE).map(listedUnit)
  },
})

export default {
  routes: {
    ...routesOf('gp'),
    ...routesOf('club'),
  },
} satisfies Feature
