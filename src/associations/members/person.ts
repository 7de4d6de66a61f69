/*
 * Describes members and applicants and turns their raw fields into display text, with a fixed
 * result where a field is missing.
 */
import type { HouseData } from '@/core/user_records'

export interface AssocMemberRow {
  account: string
  name?: string
  gender?: string | null
  tel?: string
  icon?: string | null
}

/**
 * The house's own `number` is left out because here that name holds the member number.
 */
export interface AssocMemberInfo extends AssocMemberRow, Omit<HouseData, 'number'> {
  nickname?: string
  /** The member number. */
  number?: string
  birthday?: number | null
  cardid?: string
  add_time?: number
  house_number?: string
  express_address?: string
  desc?: string
}

export interface JoinApplication extends AssocMemberRow {
  apply_time?: number
  nickname?: string
  cardid?: string
}

/** A row of a person's record. */
export type Fact = [label: string, value: string | number | null | undefined]

/**
 * Anything but "m" that isn't empty reads as female.
 */
export const genderText = (gender?: string | null) => (!gender ? '--' : gender === 'm' ? '男' : '女')

/**
 * Only a card number shorter than 15 characters gets the permit label; a missing one keeps the
 * identity card label.
 */
export const cardFact = (cardid?: string): Fact => [
  cardid && cardid.length < 15 ? '港澳回乡证' : '身份证号',
  cardid,
]

/** Whoever was born this year counts as one year old. */
export function jsGetAge(birthday: Date, today = new Date()): number {
  const years = today.getFullYear() - birthday.getFullYear()
  // A birth year in the future gives -1.
  if (years <= 0) return years ? -1 : 1
  // The days are compared only when the months are equal, since a difference of 0 falls through. A
  // birthday still ahead takes one year off.
  const isAhead = (birthday.getMonth() - today.getMonth() || birthday.getDate() - today.getDate()) > 0
  return years - Number(isAhead)
}

/** Half a position is none. */
export function coordinateText(house: Omit<HouseData, 'number'>, axis: 'longitude' | 'latitude'): string {
  // Both degrees must be above 0 whichever axis is asked for; missing ones become NaN and fail as
  // well.
  if (!(Number(house.longitude_degree) > 0 && Number(house.latitude_degree) > 0)) return ''
  return `${house[`${axis}_degree`]}度${house[`${axis}_minute`] ?? 0}分${house[`${axis}_second`] ?? 0}秒`
}
