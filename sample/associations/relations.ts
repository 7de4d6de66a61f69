/** Who belongs to which association. Every list, count and badge is read from here. */
import type { AssocMemberInfo } from '../../src/associations/members/person'
import type { HouseData } from '../../src/core/user_records'
import type { User } from '../account/users'
import { kept, keptForUser } from '../feature'
import { cycle, DAY, found, HOUR, MINUTE, seeded, times } from '../kit'
import type { Sample } from '../sample'
import { associations, people, picture, timeOf } from '../world'
import { EMPTY_ASSOCIATION, followsOf } from './units'

/** With 3,000 members and 45 applications. */
export const BIG_ASSOCIATION = '010000'

export interface Relation {
  account: string
  state: 'joined' | 'applied'
  /** Of the application, or of joining. */
  time: number
  house?: HouseData
  /** The fee is paid until then. */
  cost_end?: number
}

/**
 * A missing number matches no association and ends like an unknown one, with 700.
 */
export const associationBy = (number?: string) =>
  found(
    associations.find((association) => association.number === number),
    700,
  )

/** The others review every application. */
export const admitsAtOnce = (number: string) => Number(number.slice(0, 2)) % 2 === 0

/** Fanciers without a login of their own. */
export const madeAccount = (series: string, index: number) => `2${series}${`${index}`.padStart(5, '0')}`

/**
 * Rolls by association number, each filled when it is first asked for.
 */
const rollsOf = kept(() => new Map<string, Map<string, Relation>>())

/**
 * Builds the starting roll in order of time, which `rollOf` and `relationsIn` depend on: made
 * members, then the cast, then applicants. A number starting with 17 gives 40 + 51 = 91 members
 * and, being odd, 17 % 14 = 3 applicants.
 */
function firstRoll(sample: Sample, number: string): Relation[] {
  if (number === EMPTY_ASSOCIATION) return []
  const now = sample.clock.now()
  const code = number.slice(0, 2)
  const isBig = number === BIG_ASSOCIATION
  const cast = people.filter(({ association }) => association === number)
  // The cast is taken off here because it is added below, so the total includes it.
  const members = (isBig ? 3000 : 40 + Number(code) * 3) - cast.length
  const applicants = isBig ? 45 : admitsAtOnce(number) ? 0 : Number(code) % 14
  return [
    ...times(members, (index): Relation => {
      // The first joined longest ago and the last 31 days ago, which keeps them all older than the
      // cast with its 20 days.
      const time = now - (members - index + 30) * DAY
      return { account: madeAccount(code, index), state: 'joined', time }
    }),
    ...cast.map(({ account }): Relation => {
      const { house } = sample.findUser(account) ?? {}
      // Ten paid days are left, so the fee of these members is already due for renewal.
      return { account, state: 'joined', time: now - 20 * DAY, house, cost_end: now + 10 * DAY }
    }),
    ...times(applicants, (index): Relation => {
      // The gaps widen with age: three applicants applied about 3 hours, 72 minutes and 12 minutes
      // ago. Even the first of 45 comes to some 12 days, still later than the cast.
      const time = now - 12 * MINUTE - Math.round((applicants - 1 - index) ** 1.5 * HOUR)
      // Continues the index after the members, so that an applicant never shares an account with
      // one.
      return { account: madeAccount(code, members + index), state: 'applied', time }
    }),
  ]
}

/** An association's relations by account, the oldest first. */
export function rollOf(sample: Sample, number: string) {
  const rolls = rollsOf(sample)
  // A `Map` keeps the order of insertion, so the order of the first roll carries over.
  if (!rolls.has(number))
    rolls.set(number, new Map(firstRoll(sample, number).map((one) => [one.account, one])))
  return rolls.get(number)!
}

/** The newest first. */
export const relationsIn = (sample: Sample, number: string, state: Relation['state']) =>
  [...rollOf(sample, number).values()].filter((relation) => relation.state === state).reverse()

export function relate(sample: Sample, number: string, account: string, state: Relation['state']) {
  const roll = rollOf(sample, number)
  // Setting an existing key would keep its old place in the `Map`. Deleting it first moves the
  // person to the end, so someone just admitted comes first among the newest. The new relation
  // starts without a position or a paid fee.
  roll.delete(account)
  roll.set(account, { account, state, time: sample.clock.now() })
}

export const relationTo = (sample: Sample, user: User | undefined, number: string) =>
  user && rollOf(sample, number).get(user.data.account)

/** 1 joined, 2 applied, 4 followed; a member follows without having asked to. */
export function statusOf(sample: Sample, user: User | undefined, number: string): number {
  const state = relationTo(sample, user, number)?.state
  // 5 is 1 and 4 together: the follow is implied and isn't looked up in the set.
  if (state === 'joined') return 5
  // Someone who has applied and also follows gets 2 | 4 = 6.
  return (state ? 2 : 0) | (user && followsOf(user).association.has(number) ? 4 : 0)
}

/**
 * Starts with the association given in `people`, or undefined for a user who isn't there, and is
 * changed in place when the user picks another.
 */
export const mainOf = keptForUser(({ data }) => ({
  number: people.find(({ account }) => account === data.account)?.association,
}))

const SURNAMES = [...'王李张刘陈杨黄周徐孙马朱胡何高罗郑谢唐许邓冯曹彭曾']
const GIVEN_NAMES = [...'建志文永海国春金玉德立宏']
const LAST_NAMES = [...'军华明平强峰生民成林东英兰']

/** What is known of a fancier without a login, by rule. */
export function madePerson(account: string): AssocMemberInfo & { name: string; tel: string } {
  // Seeded by the account, so a person looks the same in lists, details and messages. The draws
  // depend on their order: one inserted in between would change what follows it.
  const random = seeded(account)
  const name = random.pick(SURNAMES) + random.pick(GIVEN_NAMES) + random.pick(LAST_NAMES)
  const serial = Number(account.slice(-5))
  // These two endings are the ones treated as women's names, so gender and portrait agree with the
  // name.
  const isWoman = /[英兰]$/.test(name)
  const year = random.whole(1955, 1999)
  // The serial spreads the special cases: 7 has no gender, multiples of 5 have no icon and
  // multiples of 3 no house number. Portraits are even for men and odd for women. The month stays
  // within 1 to 9 because a 0 is put before it, and the day within 10 to 28, so the date is valid
  // in any month.
  return {
    account,
    name,
    nickname: `${name[0]}家鸽舍`,
    gender: serial % 29 === 7 ? null : isWoman ? 'f' : 'm',
    tel: `137${account}`,
    icon: serial % 5 ? picture('person', (serial % 60) * 2 + Number(isWoman)) : '',
    birthday: timeOf(`${year}-0${random.whole(1, 9)}-${random.whole(10, 28)}`),
    cardid: serial % 23 === 5 ? `H${account}` : `1100**********${account.slice(-4)}`,
    house_number: serial % 3 ? account.slice(1) : '',
    desc: cycle(['', '', '协会义务裁判，集鸽当天可到场协助验鸽。'], serial),
  }
}

export function personOf(
  sample: Sample,
  { account, house }: Relation,
): AssocMemberInfo & { name: string; tel: string } {
  // Made accounts start with 2, so the users needn't be searched for them. Another account without
  // a user also gets a made person.
  const user = account.startsWith('2') ? undefined : sample.findUser(account)
  if (!user) return madePerson(account)
  const { name = '', nickname, gender, tel, icon, birthday, cardid, address } = user.data
  // The association's own position wins over the user's, field by field. `number` is renamed
  // because here it means the house, not the association.
  const { number: house_number, ...position } = { ...user.house, ...house }
  return {
    account,
    name,
    nickname,
    gender,
    tel,
    icon,
    cardid,
    house_number,
    ...position,
    birthday: birthday ? timeOf(`${birthday} 12:00`) : null,
    express_address: address,
  }
}
