/*
 * Answers with an owner's profile and honours. Both honour routes draw on honoursOf, so the table
 * of counts and the paged list cover the same placings at a given moment.
 */
import type { Honor, HonorCounts } from '../../src/account/honors/honor'
import type { OwnerBaseInfo } from '../../src/races/owner/owner'
import type { Feature, SampleRequest } from '../feature'
import { found, pageOf } from '../kit'
import { associations, people } from '../world'
import { placingsOfOwner, stageCodeOf } from './results'

/** The last place of each row of the statistics. */
const BANDS = [1, 2, 3, 10, 50, 100, 200]

/** Of the account that is named, else of the user. */
function honoursOf(request: SampleRequest) {
  const { account } = request.user.data
  const placings = placingsOfOwner(request.form.account ?? account, request.sample.clock.now())
  // Ranks past 200 are dropped here, so the findIndex in the count below finds a row for each
  // placing.
  return placings.filter(({ rank }) => rank <= BANDS.at(-1)!)
}

export default {
  routes: {
    'POST user-base.html': ({ form, sample, session }): OwnerBaseInfo => {
      sample.userOf(session)
      const { icon, nickname, name } = found(sample.findUser(form.account)).data
      // An account may have a user but no person; then association, address and house stay
      // undefined. The Set shows a province and city of the same name once.
      const person = people.find(({ account }) => account === form.account)
      return {
        icon,
        nickname,
        name,
        association: associations.find(({ number }) => number === person?.association)?.name,
        address: person && [...new Set([person.province, person.city])].join(' '),
        house: person && `${person.district} ${person.loftName}`,
      }
    },

    'POST honor.html': (request): { honor: HonorCounts[] } => {
      const honor = BANDS.map((): [number, number, number] => [0, 0, 0])
      for (const placing of honoursOf(request)) {
        const code = stageCodeOf(placing)
        // Columns are 0 for regular and qualifying flights, 1 for numbered stages, 2 for the
        // combined result. Rank 7 in stage 2 goes to row 3, the first band that reaches it (10),
        // column 1.
        honor[BANDS.findIndex((last) => placing.rank <= last)]![code < 0 ? 2 : code > 0 ? 1 : 0]++
      }
      return { honor }
    },
    'POST honor-{page}.html': (request): { honor: Honor[] } => ({
      honor: pageOf(honoursOf(request), request.keys.page, 20).map((placing) => ({
        rank: placing.rank,
        name: placing.race.name,
        stage: stageCodeOf(placing),
        foot_ring: placing.entry.ring,
        speed: placing.speed.toFixed(3),
        unique_key: placing.race.key,
      })),
    }),
  },
} satisfies Feature
