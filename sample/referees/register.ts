/*
 * Builds the 200 referees of a sample and finds them by account, and gives the other referee code
 * its shared helpers for refusing requests and for picture paths. Two of the generated referees
 * are overwritten with the data of the accounts `CHIEF` and `SECOND`, so the list starts with just
 * these two bound to an account. A lookup by account therefore finds nobody among the rest.
 */
import { woxGetCityData, woxGetStateID } from '../../src/widgets/places/region_tables'
import { Failure, kept, type Form } from '../feature'
import { cycle, found, seeded, times } from '../kit'
import { cardNamed } from '../member_cards/card_stock'
import { drawPicture } from '../pictures'
import type { Sample } from '../sample'
import { findUpload } from '../uploads'
import { associations, personOf, picture, type Association } from '../world'

export interface Referee {
  id: number
  name: string
  level: number
  association: Association
  state: number
  city: number
  icon: string
  tel: string
  /** Of those who have bound a card. */
  account?: string
  card?: { no: string; qr: string }
}

export const ORGANISER = 'vexa010000'
export const CHIEF = '10026003'
export const SECOND = '10026002'

/** How long a review or an assignment takes. */
export const REVIEW_SECONDS = 30

/**
 * Level 1 is the highest and stands first, hence the `- 1`; a level outside 1 to 3 would give
 * undefined in spite of the `!`.
 */
export const levelName = ({ level }: Referee) => ['国家级裁判', '一级裁判', '二级裁判'][level - 1]!

const SURNAMES = '王李张刘陈杨黄周徐孙马朱胡何高罗郑谢唐许邓冯曹'
const MEN = '建国 志强 海峰 文斌 立新 振宇 永康 德明 庆丰 国栋 卫东'.split(' ')
const WOMEN = '秀兰 丽华 晓燕 静怡 雪梅 慧敏 春玲'.split(' ')

export const refereesOf = kept(() => {
  const { pick, whole, chance } = seeded('referees')
  const referees = times(200, (index): Referee => {
    // The first four share one association; they are also the referees that `crewFor` takes by id.
    const association = cycle(associations, index < 4 ? 0 : index)
    const state = Number(woxGetStateID(association.province))
    const isWoman = chance(0.2)
    return {
      id: index + 1,
      name: cycle([...SURNAMES], index * 7) + pick(isWoman ? WOMEN : MEN),
      level: pick([1, 2, 2, 3, 3, 3]),
      association,
      state,
      city: Number(pick(Object.keys(woxGetCityData(state)))),
      icon: index % 37 === 11 ? '' : picture('person', (index + 30) * 6 + whole(0, 2) * 2 + Number(isWoman)),
      tel: `1370000${2001 + index}`,
    }
  })
  const holder = (account: string) => {
    const { name, portrait, phone } = personOf(account)
    return { account, name, icon: portrait, tel: phone }
  }
  // Assigning in place keeps the id, association, state and city generated above, while name, icon
  // and phone become those of the account's person.
  Object.assign(referees[0]!, holder(CHIEF), { level: 1, card: cardNamed('已绑定的裁判卡') })
  Object.assign(referees[1]!, holder(SECOND), {
    level: 2,
    card: { no: '015902', qr: 'VEXA-CARD:015902:71C4' },
  })
  return referees
})

export const findReferee = (sample: Sample, account: string) =>
  refereesOf(sample).find((referee) => referee.account === account)

export const refereeOf = (sample: Sample, account: string) => found(findReferee(sample, account), 5500)

/** Ends the request with the code of the first fault that is there. */
export function refuse(...faults: [isThere: unknown, code: number][]) {
  // Order matters, as the first truthy entry decides the code. The conditions themselves have all
  // been evaluated before the call, so each must cope with input that an earlier one rejects.
  const fault = faults.find(([isThere]) => isThere)
  if (fault) throw new Failure(fault[1])
}

/** The path on the image server of what comes as a path or a full address; nothing for a picture that isn't there. */
export function storedPath(value: Form[string] = '') {
  // A full address loses everything through its first `/static`, which leaves for example
  // `/uploads/a.jpg`; a bare path stays as it is.
  const path = `${value}`.replace(/^http.*?\/static/, '')
  return findUpload(path.replace('/uploads/', '')) || drawPicture(path) ? path : undefined
}

/**
 * Hex of the UTF-8 bytes keeps signs such as `:` or `/` out of the path: `VE` becomes
 * `/member-codes/5645.svg`.
 */
export const codePicture = (text: string) => `/member-codes/${Buffer.from(text).toString('hex')}.svg`
