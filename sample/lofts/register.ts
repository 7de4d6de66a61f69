/** Every loft and club: those of the world, which hold its races and have managers, then others made by rule. */
import type { Unit } from '../../src/associations/units/unit'
import type { LoftClubItem, LoftKind } from '../../src/lofts/kinds'
import { woxGetCityData, woxGetStateID } from '../../src/widgets/places/region_tables'
import { followsOf } from '../associations/units'
import { cycle, found, times } from '../kit'
import type { Sample } from '../sample'
import { associations, clubs, lofts, picture, type RaceUnit } from '../world'

/**
 * `number` takes the place of the omitted `key`. `manager` is optional because units made by rule
 * have none.
 */
export interface Registered extends Unit, Omit<RaceUnit, 'key' | 'position' | 'manager'> {
  kind: LoftKind
  manager?: string
}

const COUNT = 60
/**
 * The lists have 7 and 8 characters. Stepping through both at once repeats a pair only after 56
 * units: index 7 gives 金峰, index 8 gives 银翼.
 */
const [FIRST, SECOND] = [[...'金银瑞鸿凌云翔'], [...'翼羽翎程霄风鹏峰']]
const words = { gp: '公棚', club: '俱乐部' }

/**
 * Fills the register up to `COUNT`, known units included. What is made depends only on the index,
 * so numbers and names are the same after each start.
 */
function registered(kind: LoftKind, known: RaceUnit[], firstKey: number): Registered[] {
  const made = times(COUNT - known.length, (index): Registered => {
    const { province } = cycle(associations, index)
    const cities = Object.values(woxGetCityData(woxGetStateID(province)))
    // The shift moves on to the next city after every 16 units: indexes 0 to 15 take the first, 16
    // to 31 the second.
    const city = cycle(cities, index >> 4)
    const title = cycle(FIRST, index) + cycle(SECOND, index)
    const name = `${province.replace(/省|市|自治区/, '')}${title}赛鸽${words[kind]}`
    const founded = 2008 + (index % 15)
    // Numbering goes on after the known units: with 3 of them and a first key of 101, the first
    // made is gp104. Phone numbers end in 4020 upwards for key 101 and 6020 upwards for 201, so
    // the two kinds don't collide.
    return {
      kind,
      number: `${kind === 'gp' ? 'gp' : 'jlb'}${firstKey + known.length + index}`,
      name,
      province,
      city,
      address: `${province}${city}样例路${index + 20}号`,
      phone: `400000${firstKey * 20 + 2000 + index}`,
      founded,
      followers: 120 + ((index * 137) % 1200),
      introduction: `${name}创办于${founded}年，坚持公开、公平、公正办赛，欢迎各地鸽友参观交流。`,
      logo: picture('seller', index + 40, title),
      cover: kind === 'gp' ? picture('loft', index + 12) : picture('race', index * 3 + 1),
    }
  })
  // `number` is the key from the world, so races and follows that use the key find the same unit.
  return [...known.map((unit) => ({ ...unit, kind, number: unit.key })), ...made]
}

export const registerOf = { gp: registered('gp', lofts, 101), club: registered('club', clubs, 201) }

/**
 * A missing number matches no unit and ends in the error code of the kind.
 */
export const unitOf = (kind: LoftKind, number?: string) =>
  found(
    registerOf[kind].find((unit) => unit.number === number),
    kind === 'gp' ? 1600 : 108,
  )

/**
 * A fixed base plus the users of this sample who follow the unit, so one follow raises the count
 * by exactly one.
 */
export const followersOf = (sample: Sample, { kind, number, followers }: Registered) =>
  followers + sample.users.filter((user) => followsOf(user)[kind].has(number)).length

/** As directories and searches show it. */
export function listedUnit({ kind, number, name, province, city, cover }: Registered): LoftClubItem {
  // The register holds the city by name, so its code is found by searching the state's table
  // backwards; a name not in it gives undefined.
  const state = woxGetStateID(province)
  return {
    number,
    name,
    type: kind === 'gp' ? 19 : 45,
    category: kind === 'gp' ? 1 : 2,
    association: `${province}信鸽协会`,
    country: 1,
    state,
    city: Object.entries(woxGetCityData(state)).find(([, other]) => other === city)?.[0],
    image: cover,
  }
}
