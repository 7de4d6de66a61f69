/*
 * Holds the sample's register of memberships and derives from it what the card routes show:
 * numbers, addresses and electronic codes. The provinces come from the associations and fix the
 * mode of an application; the seeds point to them by position and to cards by label. membershipsOf
 * turns the seeds into records kept with the sample, which the activation of a card later changes
 * in place. Lookups for a user go through heldBy, so they don't reach another account's
 * memberships.
 */
import type { MemberApplication } from '../../src/member_cards/application/application'
import type { CardStatus, EnrollType } from '../../src/member_cards/cards/member_card'
import { woxGetAddressText, woxGetCityData, woxGetStateID } from '../../src/widgets/places/region_tables'
import type { User } from '../account/users'
import { kept } from '../feature'
import { found } from '../kit'
import type { Sample } from '../sample'
import { associations, personOf, picture, type Association } from '../world'
import { digest } from './card_checks'
import { cardNamed, type PhysicalCard } from './card_stock'

export interface Membership {
  id: number
  account: string
  /**
   * Activation accepts 3 without a card, or 4 for a replacement, and leaves 3 behind.
   */
  status: CardStatus
  type: EnrollType
  application: MemberApplication
  /**
   * Missing while an application of mode 3 has no card; activation fills it in from the card.
   */
  association?: Association
  card?: PhysicalCard
  /** Lost cards that have been replaced. */
  formerCards: PhysicalCard[]
}

/** Beijing, Tianjin and Hebei have the modes 1, 2 and 3. Provinces without an association take no applications. */
export const provinces = associations.map((association, index) => ({
  association,
  state: Number(woxGetStateID(association.province)),
  mode: (association.number === '150000' ? 3 : (index % 3) + 1) as EnrollType,
}))

/** The account with a card in every status. */
export const CARD_HOLDER = '10026002'

/**
 * The second value is a position in provinces, so a new order of the associations would move the
 * seeds to other provinces. The card is a label from the stock.
 */
const SEEDS: [account: string, province: number, status: CardStatus, card?: string][] = [
  [CARD_HOLDER, 0, 3, '已使用的卡'],
  [CARD_HOLDER, 3, 1],
  [CARD_HOLDER, 0, 2],
  [CARD_HOLDER, 2, 4, '已挂失的卡'],
  [CARD_HOLDER, 1, 5, '被开除会员的卡'],
  ['10026004', 1, 3],
  ['10026006', 2, 3],
]

/**
 * Only mode 1 names an association in the application. The city is the first key that the region
 * table gives for the state.
 */
export function applicationOf(account: string, province = 0): MemberApplication {
  const { name, identityNumber, loftNumber, portrait } = personOf(account)
  const { state, mode, association } = provinces[province]!
  return {
    name,
    card_type: 1,
    cardid: identityNumber,
    state,
    city: Number(Object.keys(woxGetCityData(state))[0]),
    region: 0,
    address: '样例路15号',
    ...(mode === 1 && { association_id: association.number }),
    old_number: `J${loftNumber}`,
    house_number: loftNumber,
    longitude_degree: '116',
    longitude_minute: '39',
    longitude_second: '23.5',
    latitude_degree: '39',
    latitude_minute: '54',
    latitude_second: '36',
    icon: portrait,
    old_hicon: picture('paper', account, '会员证', '鸽棚信息页'),
  }
}

export const membershipsOf = kept(() =>
  SEEDS.map(([account, province, status, card], index): Membership => {
    const { mode, association } = provinces[province]!
    // The last seed has mode 3 and no card, so it starts without an association; the fourth has
    // the same mode, but its card brings one.
    return {
      id: index + 1,
      account,
      status,
      type: mode,
      application: applicationOf(account, province),
      association: mode === 3 && !card ? undefined : association,
      card: card ? cardNamed(card) : undefined,
      formerCards: [],
    }
  }),
)

export const heldBy = (sample: Sample, user?: User) =>
  membershipsOf(sample).filter(({ account }) => account === user?.data.account)

/**
 * An id of another account fails with 4300 just like an unknown one. A missing id becomes NaN,
 * which equals no id.
 */
export const ownMembership = (sample: Sample, user: User, id?: string) =>
  found(
    heldBy(sample, user).find((membership) => membership.id === Number(id)),
    4300,
  )

/**
 * Membership 1 has the number 20260001.
 */
export const memberNumber = ({ id }: Membership) => String(20260000 + id)

export const addressOf = ({ state, city, region, address }: MemberApplication) =>
  woxGetAddressText(1, state, city, region) + address

/** What the QR code of the electronic card says. */
export const electronicCode = ({ id, card }: Membership) =>
  `VEXA-MEMBER:${id}:${digest(`${id}:${card?.secret}`).slice(0, 12)}`

/** Pictures are kept as they came, so each is its own source. */
export const originsOf = ({ icon, old_picon, old_hicon }: MemberApplication) => ({
  icon_origin: icon,
  old_picon_origin: old_picon,
  old_hicon_origin: old_hicon,
})
