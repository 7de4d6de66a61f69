/** Who has signed up which birds. Made by rule when first asked for, and the same in every association. */
import { cycle, seeded, times } from '../kit'
import {
  associationOf,
  associations,
  daysFromNow,
  people,
  pigeonsOf,
  type Association,
  type Person,
  type Pigeon,
  type Position,
} from '../world'
import { championship, racePlans, type RacePlan } from './plans'

export interface Entrant {
  /** Once in a race; the same name in another race is the same fancier. */
  name: string
  /** Of the member's loft. */
  number: string
  association: Association
  position: Position
  /** For the people of the world. */
  account?: string
  /** For the guests from abroad, as `BE`. */
  country?: string
}

export interface Entry {
  /** From 1, in the order of signing up. */
  serial: number
  entrant: Entrant
  ring: string
  /** As `雄 灰 黄眼`. */
  info: string
  plumage: string
  signedUp: number
  /** How well it flies, from 0 to about 1. */
  talent: number
  /** For the pigeons of the world: only these have a page in the app. */
  pigeon?: Pigeon
}

/** For what follows from a plan alone, and so never changes. */
export function once<Key extends object, Value>(make: (key: Key) => Value): (key: Key) => Value {
  const made = new WeakMap<Key, Value>()
  return (key) => {
    if (!made.has(key)) made.set(key, make(key))
    return made.get(key)!
  }
}

const SURNAMES = [...'王李张刘陈杨黄周徐孙马朱胡何高罗郑谢唐许邓冯曹彭曾肖田董潘袁蔡余杜叶魏吕丁任姚']
const GIVEN_NAMES = [...'建志国文永海德振立金'].flatMap((first) =>
  [...'军强华明平峰东'].map((last) => first + last),
)
const STRANGERS = SURNAMES.length * GIVEN_NAMES.length
const GUESTS = [
  ['BE', 'Luc Verhaegen'],
  ['NL', 'Daan Hoekstra'],
  ['DE', 'Jonas Reuter'],
  ['PT', 'Rui Salgado'],
  ['PL', 'Marek Wolny'],
  ['JP', 'Kenji Morita'],
  ['GB', 'Owen Hartley'],
] as const
const PLUMAGES = ['灰', '雨点', '灰', '雨点', '深雨点', '灰白条', '雨白条', '绛', '花', '黑']
const EYES = ['黄眼', '砂眼', '牛眼']
const FIRST_SERIAL = 1_000_000
const SERIALS_OF_A_RACE = 10_000

export const strangerName = (who: number) =>
  cycle(SURNAMES, who) + cycle(GIVEN_NAMES, Math.floor(who / SURNAMES.length))

/** People fly in their own province and in every fourth race elsewhere; in a loft, the first six under two names. */
export const castOf = once((race: RacePlan): Entrant[] =>
  people.flatMap((person: Person, index) => {
    if (person.province !== race.province && (index + race.index) % 4) return []
    const { name, loftName, loftNumber, position, account } = person
    const entrant = {
      name,
      number: loftNumber,
      association: associationOf(person.province),
      position,
      account,
    }
    return race.category === 2 && index < 6 ? [entrant, { ...entrant, name: loftName }] : [entrant]
  }),
)

/** A loft takes the young birds of a year only. */
const fitFor = (race: RacePlan, { ring }: Pigeon) =>
  race.category === 2 ? parseInt(ring) === race.ringYear : parseInt(ring) <= race.ringYear

/** The world's pigeons in a race, without making its other entries. */
export const pigeonsIn = once((race: RacePlan) =>
  [...new Set(castOf(race).map(({ account }) => account!))]
    .flatMap(pigeonsOf)
    .filter((pigeon) => fitFor(race, pigeon)),
)

/** The people of the world, then strangers, about one for every six birds, or the championship's guests. */
export const entrantsOf = once((race: RacePlan): Entrant[] => {
  if (race === championship) {
    const host = { association: associationOf(race.province), position: race.position }
    const guests = GUESTS.map(([country, name]) => ({ ...host, name, country, number: `${country}01` }))
    return [...castOf(race), ...guests]
  }
  const chance = seeded(`${race.key} entrants`)
  const near = (degrees: number) => +(degrees + (chance.next() - 0.5) * 0.5).toFixed(4)
  const strangers = times(Math.ceil(race.entries / 6), (index): Entrant => {
    // 37 shares no factor with the number of names, so none comes twice.
    const who = ((race.index * 211 + index) * 37) % STRANGERS
    const association = race.category === 2 ? cycle(associations, who) : associationOf(race.province)
    return {
      name: strangerName(who),
      number: `${association.ringCode}${5000 + who}`,
      association,
      position: [near(race.position[0]), near(race.position[1])],
    }
  })
  return [...castOf(race), ...strangers]
})

/** `race.entries` birds, each entrant's together. */
export const entriesOf = once((race: RacePlan): Entry[] => {
  const chance = seeded(`${race.key} entries`)
  const entries: Entry[] = []
  const period = Math.min(race.signupEnd, daysFromNow(0)) - race.signupStart
  const enter = (entrant: Entrant, pigeon?: Pigeon) => {
    const serial = entries.length + 1
    const plumage = pigeon?.plumage ?? chance.pick(PLUMAGES)
    const hen = pigeon ? pigeon.sex === 1 : chance.chance(0.5)
    const ringSerial = FIRST_SERIAL + race.index * SERIALS_OF_A_RACE + serial
    entries.push({
      serial,
      entrant,
      ring:
        pigeon?.ring ?? `${race.ringYear}-${entrant.country ?? entrant.association.ringCode}-${ringSerial}`,
      info: `${hen ? '雌' : '雄'} ${plumage} ${EYES[pigeon ? pigeon.eye - 1 : chance.whole(0, 1)]}`,
      plumage,
      signedUp: race.signupStart + Math.floor((period * serial) / race.entries),
      talent: pigeon ? 0.95 + chance.next() * 0.1 : chance.next(),
      pigeon,
    })
  }

  const cast = castOf(race)
  for (const [index, entrant] of cast.entries()) {
    if (cast[index - 1]?.account !== entrant.account)
      for (const pigeon of pigeonsIn(race)) if (pigeon.owner === entrant.account) enter(entrant, pigeon)
    times(race.category === 2 ? 4 : 1, () => enter(entrant))
  }
  const strangers = entrantsOf(race).slice(cast.length)
  const left = race.entries - entries.length
  times(left, (index) => enter(strangers[Math.floor((index * strangers.length) / left)]!))
  return entries
})

/** The races in which a ring is entered, without making any entries but theirs. */
export function racesOfRing(ring: string): RacePlan[] {
  const named = racePlans[Math.floor((Number(ring.split('-')[2]) - FIRST_SERIAL) / SERIALS_OF_A_RACE)]
  if (named) return entriesOf(named).some((entry) => entry.ring === ring) ? [named] : []
  return racePlans.filter((race) => pigeonsIn(race).some((pigeon) => pigeon.ring === ring))
}

export const hasEntered = (race: RacePlan, account?: string) =>
  castOf(race).some((entrant) => entrant.account === account)
