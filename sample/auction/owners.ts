/** Who stands behind the lots of a session, and how their birds flew in its race. */
import type {
  DoveOwnerRecord,
  OwnerRaceEntries,
  OwnerRaceEntry,
} from '../../src/auction/lots/owners/owner_records'
import { Failure, type Feature } from '../feature'
import { found } from '../kit'
import { entriesOf, type Entry } from '../races/entries'
import type { RacePlan } from '../races/plans'
import { collectedOf, resultsOf } from '../races/results'
import type { Sample } from '../sample'
import { lotsOf, priceOf } from './house'
import { sessionOf, type AuctionSession } from './sessions'

/**
 * Rounded to one decimal: 1 of 3 gives 33.3. An empty whole gives 0 instead of a division by zero.
 */
export const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 1000) / 10 : 0)

/** A row for each stage: `deposit` are the birds that came home, `rank` their places. */
export function stagesOfOwner(race: RacePlan, name: string, now: number): OwnerRaceEntry[] {
  // Birds are matched by the entrant's name, so entrants who share a name are counted together.
  const isOwn = ({ entry }: { entry: Entry }) => entry.entrant.name === name
  return race.stages.map((stage) => {
    const enter = collectedOf(stage, now).filter(isOwn).length
    const rank = resultsOf(stage, now)
      .filter(isOwn)
      .map((result) => result.rank)
    // With 4 birds entered, places 3, 40 and 120 and 100 admitted, `deposit` is 3 and `award` 2,
    // which makes the rates below 75 and 50.
    const [deposit, award] = [rank.length, rank.filter((place) => place <= race.admitted).length]
    const rates = { a_rate: percent(award, enter), rate: percent(deposit, enter) }
    return { name: stage.name, enter, deposit, award, ...rates, rank, num: rank.length }
  })
}

/** Nothing for a name without a lot in the session. */
export function ownerRecord(
  sample: Sample,
  session: AuctionSession,
  name: string,
): DoveOwnerRecord | undefined {
  const lots = lotsOf(sample, session).filter(({ bird }) => bird?.owner === name)
  if (!lots.length) return
  const { race } = session
  // Without a race there are no stages, and `give_num` below counts the lots instead of the race
  // entries.
  const stages = race ? stagesOfOwner(race, name, sample.clock.now()) : []
  // `unique_key` is the session's key with the name in hex behind it; the race route takes it
  // apart again. `max` is the first place in the stage's list, or 0 if no bird came home.
  return {
    unique_key: session.key + Buffer.from(name).toString('hex'),
    user_name: name,
    give_num: (race ? entriesOf(race).filter(({ entrant }) => entrant.name === name) : lots).length,
    area: lots[0]!.bird!.province,
    race: stages.map(({ name, enter, deposit, award, rank }) => ({
      name,
      enter,
      deposit,
      award,
      max: rank![0] ?? 0,
    })),
    dove: lots.map((lot) => ({
      unique_key: lot.key,
      name: lot.name,
      price: priceOf(lot),
      icon: lot.pictures[0],
    })),
  }
}

export default {
  routes: {
    'POST market-subject-dove-user-info-{key}.html': ({ sample, keys, form }) => ({
      info: ownerRecord(sample, found(sessionOf(keys.key), 1500), form.keyword),
    }),
    'POST market-subject-dove-user-race-{key}.html': ({ sample, keys }): OwnerRaceEntries => {
      // The cut after five characters relies on session keys of just that length: for the name Li,
      // `4c69` follows the session's key. A change to the form of the keys must be made here and
      // in `ownerRecord` together.
      const { race } = found(sessionOf(keys.key!.slice(0, 5)), 1500)
      const name = Buffer.from(keys.key!.slice(5), 'hex').toString()
      // Decoding stops at the first character that is not hex, so a key with nothing readable
      // behind the session's part ends here.
      if (!name) throw new Failure(200)
      return { name, list: race ? stagesOfOwner(race, name, sample.clock.now()) : [] }
    },
    // Only counts where the users of the DNA tests come from.
    'POST dna-jump.html': () => null,
  },
} satisfies Feature
