/*
 * Shows the birds entered in a loft's races with their pictures, as a list for one race and as a
 * page for one bird. Both routes build on `listed`, whose `id` joins the race's key and the
 * entry's serial; the detail route takes that address apart again. Races of earlier years are open
 * only to the account that entered the bird, and each route checks this for itself.
 */
import type { VisitDetail, VisitItem, VisitListAnswer } from '../../src/lofts/visits/visits'
import { EXPIRED_LOFT } from '../associations/units'
import { Failure, type Feature } from '../feature'
import { cycle, found, matches, momentText, pageOf } from '../kit'
import { clip, CLIP_SECONDS } from '../live/clips'
import { entriesOf, hasEntered, type Entry } from '../races/entries'
import { planOf, racePlans, type RacePlan } from '../races/plans'
import { picture } from '../world'
import { unitOf } from './register'

/** Earlier years are shown to their owners only. */
const isPrivate = ({ year }: RacePlan) => year < 2026

function listed(race: RacePlan, { serial, ring, entrant, pigeon }: Entry): VisitItem {
  // The world's picture stands in where the entry has no pigeon or the pigeon no picture. Serials
  // divisible by 7 lack `input`, those by 3 lack `output`, so 21 has neither.
  const photo = (path = picture('pigeon', serial % 96)) => ({ path, width: 800, height: 800 })
  return {
    id: `${race.key}v${serial}`,
    foot_ring: ring,
    name: entrant.name,
    input: serial % 7 ? photo(pigeon?.picture) : undefined,
    output: serial % 3 ? photo(pigeon?.picture) : undefined,
  }
}

export default {
  routes: {
    'POST visit-{number}-{page}.html': ({ keys, form, session: { account } }): VisitListAnswer => {
      const { number } = unitOf('gp', keys.number)
      if (number === EXPIRED_LOFT.key) throw new Failure(1603)
      const races = racePlans.filter(({ organiser }) => organiser === number)
      const race = form.unique_key
        ? found(
            races.find(({ key }) => key === form.unique_key),
            1803,
          )
        : races[0]
      // A loft without races is no failure, whereas a key that isn't among its races gives 1803.
      if (!race) return { race: [] }
      const ownOnly = form.self === '1' || isPrivate(race)
      // The test for `account` keeps a visitor who isn't signed in from matching entrants without
      // an account; with `ownOnly` they get an empty list.
      const shown = entriesOf(race).filter(
        ({ entrant, ring }) =>
          (!ownOnly || (account && entrant.account === account)) && matches(form.keyword, entrant.name, ring),
      )
      return {
        race: races.map((one) => ({ unique_key: one.key, name: one.name, only_self_visit: isPrivate(one) })),
        visit: pageOf(shown, keys.page, 20).map((entry) => listed(race, entry)),
        in_visit_tel: hasEntered(race, account),
      }
    },

    'GET visit-{race:ss\\d+}v{serial:number}.html': ({ keys, session: { account } }): VisitDetail => {
      const race = found(planOf(keys.race), 1800)
      const entry = found(
        entriesOf(race).find(({ serial }) => `${serial}` === keys.serial),
        1800,
      )
      if (isPrivate(race) && (!account || entry.entrant.account !== account)) throw new Failure(1801)
      const { serial } = entry
      const visit = listed(race, entry)
      // The clip changes with every four serials: 1 to 3 show the pigeon, 5 to 7 the flight, and 4
      // has no video.
      return {
        ...visit,
        dove_info: entry.plumage,
        input_time: momentText(entry.signedUp).slice(0, 16),
        video:
          serial % 4
            ? {
                path: clip(cycle(['pigeon', 'flight'] as const, serial >> 2)),
                cover: picture('pigeon', serial % 96),
                start_time: (serial * 2) % CLIP_SECONDS,
              }
            : undefined,
        dove: entriesOf(race)
          .filter((other) => other !== entry && other.entrant === entry.entrant)
          .map((other) => listed(race, other))
          .map(({ id, foot_ring, input, output }) => ({ id, foot_ring, image: output ?? input })),
      }
    },
  },
} satisfies Feature
