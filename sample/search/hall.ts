/** The pigeon-king hall of a year: the world's pigeons that were hatched by then, and their owners. */
import type { HallPerson, HallPigeon } from '../../src/search/hits/vexa_search_result'
import { cycle, seeded } from '../kit'
import { lofts, people, personOf, pigeons } from '../world'

/**
 * A ring starts with its year, so one from 2023 is in the halls of 2023 and 2024 but not of 2022.
 * Both lists below number by position here, so their ranks agree only while a year gives the same
 * order each time.
 */
const rankedIn = (year: number) =>
  seeded(year).shuffled(pigeons.filter(({ ring }) => Number(ring.slice(0, 4)) <= year))

export const hallPigeons = (year: number): HallPigeon[] =>
  rankedIn(year).map(({ ring, picture, owner }, index) => {
    const { name, province, portrait } = personOf(owner)
    return {
      foot_ring: ring,
      image: picture,
      rank: index + 1,
      company: cycle(lofts, index).name,
      people_name: name,
      people_address: province,
      people_image: portrait,
    }
  })

/**
 * An owner whose pigeons come third and seventh gets `[3, 7]`, best first. Owners without a rank
 * must go before the sort, which reads `rank[0]`.
 */
export function hallPeople(year: number): HallPerson[] {
  const ranked = rankedIn(year)
  return people
    .map(({ account, name, portrait }) => ({
      key: account,
      name,
      image: portrait,
      rank: ranked.flatMap(({ owner }, index) => (owner === account ? index + 1 : [])),
    }))
    .filter(({ rank }) => rank.length)
    .sort((one, other) => one.rank[0]! - other.rank[0]!)
}
