/** What is sold as each lot, and on what terms. */
import { cycle, seeded } from '../kit'
import { resultsOf } from '../races/results'
import { daysFromNow, personOf, picture, pigeons } from '../world'
import { lotKey, singleLots, type AuctionSession } from './sessions'

export interface Bird {
  ring: string
  hen: boolean
  plumage: string
  eye: string
  /** In a session with a race, the name of an entrant. */
  owner: string
  province: string
  bloodline: string
}

export interface Wares {
  name: string
  /** None, one, two, three or eight; one lot in 25 has one that is broken. */
  pictures: string[]
  /** None for foot rings. */
  bird?: Bird
  hasVideo: boolean
  /** The picture of the certificate. */
  dna?: string
  showOnly: boolean
  startPrice: number
  /** 1 a fixed step, 2 bands, 3 the 258 ladder, 1000 `OWN_LADDER`. */
  stepType: 1 | 2 | 3 | 1000
  /** Of the deposit table, 1 to 11. */
  depositRow: number
  fixedPrice?: number
}

const EYES = ['黄眼', '砂眼', '牛眼']
const PLACES = ['冠军', '亚军', '季军']
const LAST_FLIGHT = daysFromNow(365)
const PICTURE_COUNTS: Record<number, number> = { 5: 1, 7: 2, 9: 8, 14: 0 }

function winner({ race, soldElsewhere = 0 }: AuctionSession, index: number) {
  const { entry, rank } = cycle(resultsOf(race!.stages.at(-1)!, LAST_FLIGHT), soldElsewhere + index)
  const [sex, plumage, eye] = entry.info.split(' ') as [string, string, string]
  const { name: owner, association } = entry.entrant
  const like = entry.pigeon ?? pigeons.find((pigeon) => pigeon.plumage === plumage)!
  const { province } = association
  return {
    name: `决赛${PLACES[rank - 1] ?? `${rank}名`} ${entry.ring} ${plumage} ${sex}`,
    like: entry.pigeon ?? { ...like, picture: picture('pigeon', entry.serial * 16 + (like.feather % 16)) },
    bird: { ring: entry.ring, hen: sex === '雌', plumage, eye, owner, province, bloodline: like.bloodline },
  }
}

function bred({ key, wares }: AuctionSession, index: number) {
  const number = Number(key.slice(2))
  const isYoung = wares === 'young'
  const like = cycle(pigeons, index + (isYoung ? number * 7 : 0))
  const hen = isYoung ? index % 2 === 1 : like.sex === 1
  const ring = isYoung ? `2026-${like.ring.slice(5, 7)}-${2_000_000 + number * 5000 + index}` : like.ring
  const { name: owner, province } = personOf(like.owner)
  const { plumage, bloodline } = like
  return {
    name: `“${like.name}”${isYoung ? (hen ? '直女' : '直子') : ''} ${ring} ${plumage} ${hen ? '雌' : '雄'}`,
    like,
    bird: { ring, hen, plumage, eye: EYES[like.eye - 1]!, owner, province, bloodline },
  }
}

/** The first lot of every session has all there is to see, and the plainest terms. */
export function waresOf(session: AuctionSession, index: number): Wares {
  const chance = seeded(lotKey(session, index))
  const stepType = cycle([1, 2, 3, 1000] as const, index)
  const isDear = session.wares === 'pigeons' && index > 0 && index < 3
  // The champion starts highest, where the sample's people can still afford it.
  const [first, others] =
    session.wares === 'winners' ? [2000, [500]] : [1000, [500, 800, 1000, 1000, 2000, 3000]]
  const startPrice = isDear ? 120000 : index ? chance.pick(others) : first
  const terms = {
    startPrice,
    stepType,
    depositRow: ((index + 4) % 11) + 1,
    fixedPrice: stepType === 1 && (index % 12 === 4 || session === singleLots) ? startPrice * 12 : undefined,
    showOnly: !session.endless && index % 30 === 11,
  }

  if (session.wares === 'rings' || (session === singleLots && index % 4 === 3)) {
    const name = `2027年吉祥号足环 尾号${`${(index % 9) + 1}`.repeat(4)}起10枚`
    return { ...terms, name, pictures: [picture('goods', index * 12 + 1, '吉祥号足环')], hasVideo: false }
  }

  const { name, like, bird } = (session.wares === 'winners' ? winner : bred)(session, index)
  const views = [like.picture, like.eyePicture, like.wingPicture]
  const more = [1, 2, 3, 4, 5].map((step) => picture(step % 2 ? 'loft' : 'race', index + step))
  const pictures = [...views, ...more].slice(0, PICTURE_COUNTS[index % 25] ?? 3)
  if (index % 25 === 21) pictures[1] = BROKEN_PICTURE
  const dna = index % 3 === 0 ? picture('paper', index * 3, '信鸽DNA身份证', bird.ring) : undefined
  return { ...terms, name, pictures, bird, hasVideo: index % 4 === 0, dna }
}

export const BROKEN_PICTURE = '/pigeon/lost.jpg'
