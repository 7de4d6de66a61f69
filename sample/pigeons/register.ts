/** Which rings there are, and whose pigeons wear them. */
import { ancestors, type DoveInDetail, type Pedigree } from '../../src/pigeons/detail/pigeon_detail'
import {
  footRingNumber,
  formatPigeonFootringNumber,
  ringText,
  ringTypeOf,
  type FootringData,
} from '../../src/pigeons/rings/footring'
import { Failure, kept } from '../feature'
import { cycle, DAY, times } from '../kit'
import type { Sample } from '../sample'
import { daysFromNow, people, picture, pigeons, type Pigeon } from '../world'

/**
 * The pigeon has lost its ring to another; it stays in its owner's loft but no longer counts as
 * the wearer.
 */
export const INVALID = -1
/**
 * Holds a ring without registering it: registerRing still lets any account take it over.
 */
export const RECORDED = 5
/**
 * The last year accepted for ring types whose year isn't fixed.
 */
const NEWEST_YEAR = 2027

/**
 * The ring alone doesn't identify a bird, since invalid ones keep theirs; look it up by owner or
 * through wearerOf.
 */
export interface Bird extends DoveInDetail {
  owner_account: string
  pedigree: Pedigree
}

/** Ends the request unless the association has issued such a ring: all but those whose serial begins with 9. */
export function issued(ring: FootringData): string {
  const { year, area, number } = ring
  const type = ringTypeOf(ring.type)
  if (!ring.type) throw new Failure(506)
  if (!type) throw new Failure(507)
  if (!number) throw new Failure(500)
  if (!/^\d{5,10}$/.test(number)) throw new Failure(501)
  // A type either has a fixed year, which needs no check, or a first year from which the ring's
  // own year must count. A year that isn't a number fails both comparisons.
  const isOfYear =
    typeof type.year === 'string' || (Number(year) >= type.year.from && Number(year) <= NEWEST_YEAR)
  if (!isOfYear) throw new Failure(508)
  // The area is looked up only if the type doesn't fix it.
  if (type.area === undefined && !footRingNumber.some((row) => row.number === area)) throw new Failure(509)
  if (number.startsWith('9')) throw new Failure(504)
  // Fixed parts of the type replace what was entered, so the same ring always gets the same text.
  return ringText({ year: typeof type.year === 'string' ? type.year : year, area: type.area ?? area, number })
}

export const issuedText = (text = '') => issued(formatPigeonFootringNumber(text))

/** Texts of the profile hold no punctuation. */
const plain = (text: string) => text.replace(/[“”]/g, '').replaceAll('，', ' ')

/**
 * Makes up three fields for each ancestor, the same ones for the same ring and seed. The first two
 * ancestors are 2 years older than the pigeon, the others 5: for a ring of 2026, seed 1 and index
 * 2 the year is 2021 and the serial 0412719.
 */
export function pedigreeOf(ring: string, seed: number): Pedigree {
  const { year, area } = formatPigeonFootringNumber(ring)
  const feats = ['500公里亚军', '公棚决赛第18名', '作出多羽入赏鸽', '千公里当日归', '基础种鸽']
  return Object.fromEntries(
    ancestors.flatMap(({ prefix }, index) => [
      [
        `${prefix}ring`,
        `${Number(year) - (index < 2 ? 2 : 5)}-${area}-0${410000 + seed * 97 + index * 1311}`,
      ],
      [`${prefix}blood`, plain(cycle(pigeons, seed + index * 5).bloodline)],
      [`${prefix}info`, cycle(feats, seed + index)],
    ]),
  )
}

/**
 * The index only seeds the pedigree. Feather 16 is the one value described in words, so just there
 * featherOther is filled.
 */
const birdOf = (pigeon: Pigeon, index: number): Bird => ({
  foot_ring: pigeon.ring,
  name: pigeon.name,
  gender: pigeon.sex,
  eye: pigeon.eye,
  feather: pigeon.feather,
  featherOther: pigeon.feather === 16 ? pigeon.plumage : null,
  bloodline: plain(pigeon.bloodline),
  body_icon: pigeon.picture,
  eye_icon: pigeon.eyePicture,
  wing_icon: pigeon.wingPicture,
  status: 1,
  owner_account: pigeon.owner,
  pedigree: pedigreeOf(pigeon.ring, index),
})

const unnamed = (foot_ring: string, owner_account: string, status: number): Bird => ({
  foot_ring,
  name: null,
  gender: 0,
  eye: 0,
  feather: 0,
  status,
  owner_account,
  pedigree: {},
})

/** The first fancier's loft is filled up to 150, in every state; the second has registered his invalid ones. */
function bigLoft(): Bird[] {
  const [{ account }, rival] = people as [(typeof people)[0], (typeof people)[0]]
  // Counts what the first fancier already owns. The rival's pigeons made below don't add to the
  // 150.
  const count = 150 - pigeons.filter(({ owner }) => owner === account).length
  return times(count, (index): Bird[] => {
    // The year goes back by one after every 16 rings: index 20 gives 2025-01-0230120.
    const ring = `${2026 - Math.floor(index / 16)}-01-0${230100 + index}`
    const status = cycle([RECORDED, INVALID, 2, 1, 3, 4, 1, 1, RECORDED, 1, 1, 1, 1], index)
    if (status === RECORDED) return [unnamed(ring, account, status)]
    const like = cycle(pigeons, index * 7)
    const name =
      cycle([...'青金银紫玉墨飞追凌傲小大'], index) + cycle([...'云风霜羽翎电星岚鸿影川月雪'], index)
    // The status must follow the spread, because birdOf sets 1.
    const bird = { ...birdOf({ ...like, ring, name, owner: account }, index), status }
    if (status !== INVALID) return [bird]
    // The rival's pigeon wears the same ring with a valid status, so wearerOf finds it instead of
    // the invalid one.
    const taken = { ...unnamed(ring, rival.account, 1), body_icon: picture('pigeon', index) }
    return [{ ...bird, delete_time: daysFromNow(60) }, taken]
  }).flat()
}

/** The newest first. A ring can have several pigeons, of which all but one are invalid. */
export const birdsOf = kept(() => [...pigeons.map(birdOf), ...bigLoft()])

/**
 * Returns a new array of the shared birds, invalid ones included: changing a bird lasts, adding to
 * or removing from this array doesn't. No account gives no birds.
 */
export const loftOf = (sample: Sample, account?: string) =>
  birdsOf(sample).filter(({ owner_account }) => owner_account === account)

/** The pigeon of whoever has recorded or registered the ring. */
export const wearerOf = (sample: Sample, ring: string) =>
  birdsOf(sample).find(({ foot_ring, status }) => foot_ring === ring && status !== INVALID)

/** Gives the ring to the account; another's pigeon with it becomes invalid. */
export function giveRing(sample: Sample, ring: string, account: string, status = 1) {
  // The former wearer is made invalid first, so the ring never has two valid pigeons. If it is the
  // account's own, the next step finds it again, sets the new status and clears the delete_time,
  // and its name and pictures survive.
  const former = wearerOf(sample, ring)
  if (former) Object.assign(former, { status: INVALID, delete_time: sample.clock.now() + 90 * DAY })
  const own = loftOf(sample, account).find(({ foot_ring }) => foot_ring === ring)
  if (own) Object.assign(own, { status, delete_time: undefined })
  else birdsOf(sample).unshift(unnamed(ring, account, status))
}

export function registerRing(sample: Sample, ring: string, account: string) {
  const wearer = wearerOf(sample, ring)
  // A free or merely recorded ring passes. A registered one fails with 510 if it is the account's
  // own and 505 if it is another's.
  if (wearer && wearer.status !== RECORDED) throw new Failure(wearer.owner_account === account ? 510 : 505)
  giveRing(sample, ring, account)
  return { foot_ring: ring }
}
