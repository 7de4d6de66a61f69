/** A session's catalogue, by lot and by owner. */
import type { ManualGoodsData } from '../../src/auction/sessions/catalogue/manual'
import { woxGetStateID } from '../../src/widgets/places/region_tables'
import type { Feature } from '../feature'
import { found, matches, pageOf } from '../kit'
import { entriesOf } from '../races/entries'
import { resultsOf } from '../races/results'
import { lotsOf, type Lot } from './house'
import { ownerRecord } from './owners'
import { tally } from './race_statistics'
import { lotMatches } from './session_lists'
import { sessionOf } from './sessions'

export default {
  routes: {
    'POST market-subject-manual-{key}-{page}.html': ({ sample, keys, form }): ManualGoodsData => {
      const session = found(sessionOf(keys.key), 1500)
      const rankings = (session.race?.stages ?? []).map((stage) => {
        // Ranks by ring, built once for each stage, so that placing a lot is a lookup and not a
        // search through the results.
        const places = new Map(
          resultsOf(stage, sample.clock.now()).map(({ entry, rank }) => [entry.ring, rank]),
        )
        return {
          name: stage.name,
          unique_key: stage.key,
          // 0 means not placed, and the filters below drop it. The `!` needs every lot of a
          // session with a race to have a bird.
          placeOf: ({ bird }: Lot) => places.get(bird!.ring) ?? 0,
        }
      })
      // A missing or unknown category chooses no stage, and the catalogue then keeps the order of
      // the lots.
      const chosen = rankings.find(({ unique_key }) => unique_key === form.category)
      const lots = lotsOf(sample, session)
      // Ranks are given before the keyword filters, so a hit keeps its number: the third lot,
      // found alone, is still 3. With a stage chosen, birds that it didn't place drop out.
      const ranked = lots
        .map((lot, index) => ({ lot, rank: chosen ? chosen.placeOf(lot) : index + 1 }))
        .filter(({ lot, rank }) => rank && lotMatches(form.keyword, lot))
        .sort((one, other) => one.rank - other.rank)
      // `has_user` looks at all lots, not just the hits, so a search without results doesn't
      // change it.
      return {
        groups: rankings.map(({ name, unique_key }) => ({ name, unique_key })),
        has_user: lots.some(({ bird }) => bird),
        record: pageOf(ranked, keys.page, 20).map(({ lot, rank }) => ({
          unique_key: lot.key,
          name: lot.name,
          group_name: chosen?.name ?? '',
          rank,
          dove_owner: lot.bird?.owner ?? '',
          dove_desc: lot.bird ? `${lot.bird.plumage} ${lot.bird.eye}` : '',
          dove_footring: lot.bird?.ring ?? '',
          group_list: rankings
            .filter((ranking) => ranking !== chosen && ranking.placeOf(lot))
            .map(({ name, placeOf }) => ({ name, rank: placeOf(lot) })),
        })),
      }
    },

    'POST market-subject-dove-user-list-{key}.html': ({ sample, keys, form }) => {
      const session = found(sessionOf(keys.key), 1500)
      const state = Number(form.state)
      // Lots without a bird vanish through the empty array. A state of 0 or one that is no number
      // lets every province pass.
      const birds = lotsOf(sample, session)
        .flatMap(({ bird }) => bird ?? [])
        .filter(
          ({ owner, province }) =>
            matches(form.keyword, owner) && (!state || Number(woxGetStateID(province)) === state),
        )
      const sold = tally(birds, ({ owner }) => owner)
      // Birds entered in the race, by entrant. Without a race the lots' own counts stand in, so
      // both orders are the same.
      const given = session.race ? tally(entriesOf(session.race), ({ entrant }) => entrant.name) : sold
      const counts = { dove: sold, give: given }[form.order_field as string]
      // Names come from the lots, so an entrant who has none here isn't listed. An unknown
      // `order_field` leaves them in this order.
      const names = [...sold.keys()]
      if (counts) names.sort((one, other) => counts.get(other)! - counts.get(one)!)
      return { list: pageOf(names, form.page).map((name) => ownerRecord(sample, session, name)) }
    },
  },
} satisfies Feature
