/*
 * Builds the sample's users from the people and associations of the world, fanciers first and
 * association offices after them. A person's index decides level, balances and pay password, so
 * reordering people changes who has what. Other features rely on the order too, such as the
 * guesses, which take the first user for a fancier.
 */
import type { HouseData, UserData } from '../../src/core/user_records'
import { associations, clubs, lofts, people, sellers, type Person } from '../world'

/** What the association knows of one of its users. */
export interface User {
  data: UserData & { account: string; tel: string }
  house: HouseData
  password: string
  /**
   * While this is missing, payPasswordOf falls back on the last six characters of the identity
   * number.
   */
  payPassword?: string
  /** Stands for the password in automatic logins. */
  loginCode: string
  /**
   * At five the password login is refused; a successful login or a recovery sets it back to 0.
   */
  failedLogins: number
}

/** Every sample account has this password. */
export const SAMPLE_PASSWORD = 'vexa2026'
export const SAMPLE_PAY_PASSWORD = '135790'

/** Whoever registers in the app hasn't won, been given or answered anything before. */
export const hasPast = ({ data }: User) => people.some(({ account }) => account === data.account)

const managersOf = (units: { manager: string }[]) => new Set(units.map((unit) => unit.manager))

export function createUsers(): User[] {
  const loftManagers = managersOf(lofts)
  const clubManagers = managersOf(clubs)
  const owners = new Set(sellers.map((seller) => seller.owner))
  const fanciers = people.map((person, index) =>
    userOf(person, index, {
      shack_manager: loftManagers.has(person.account),
      club_manager: clubManagers.has(person.account),
      bSeller: owners.has(person.account),
    }),
  )
  // ass_manager is what makes a password login ask for proof of the phone. Offices have neither a
  // pay password nor an identity number, so no entry passes as their pay password.
  const offices = associations.map(({ number, name, phone, emblem, address }): User => ({
    data: {
      account: `vexa${number}`,
      nickname: name,
      name,
      icon: emblem,
      tel: `1390000${number.slice(0, 4)}`,
      address,
      ass_manager: true,
      bVerifyCard: true,
      bRaceAppoint: true,
      mail: `office${phone}@vexa.example`,
    },
    house: {},
    password: SAMPLE_PASSWORD,
    loginCode: `code-${number}`,
    failedLogins: 0,
  }))
  return [...fanciers, ...offices]
}

function userOf(person: Person, index: number, roles: Partial<UserData>): User {
  const { account, name, nickname, gender, birthday, identityNumber, address, phone, portrait } = person
  const [longitude, latitude] = person.position
  const parts = (degrees: number) => {
    // Rounding the whole angle to seconds first keeps 60 from appearing as a part: 116.9999
    // degrees are 421200 seconds and give 117, 0, 0 rather than 116, 59, 60.
    const seconds = Math.round(degrees * 3600)
    return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60] as const
  }
  const [longitude_degree, longitude_minute, longitude_second] = parts(longitude)
  const [latitude_degree, latitude_minute, latitude_second] = parts(latitude)
  // Goes round the five titles below, so index 7 has level 2.
  const level = index % 5
  // Index 1 is the one fancier without a pay password, so bPayemntPwd and payPassword have to
  // change together. The roles are spread last and win over the fields before them.
  return {
    data: {
      account,
      encode_account: Buffer.from(account).toString('base64url'),
      tel: phone,
      nickname,
      icon: portrait,
      name,
      gender,
      birthday,
      cardid: identityNumber.replace(/^(.{4}).*(.{4})$/, '$1**********$2'),
      origin_cardid: identityNumber,
      entry_no: person.loftNumber,
      level: { level, title: ['青铜会员', '白银会员', '黄金会员', '铂金会员', '钻石会员'][level]! },
      // Only where the ledgers start: `points/ledger.ts` and `wallet/ledger.ts` have what a user holds.
      integral: 860 + index * 135,
      dcoin_amount: 1200 + index * 300,
      left_amount: 2680.5 + index * 410,
      freeze_amount: index % 3 ? 0 : 200,
      address,
      mail: `${account}@vexa.example`,
      signin_days: index % 7,
      bSignin: false,
      bPayemntPwd: index !== 1,
      ...roles,
    },
    house: {
      number: person.loftNumber,
      dovepos: address,
      longitude_degree,
      longitude_minute,
      longitude_second,
      latitude_degree,
      latitude_minute,
      latitude_second,
    },
    password: SAMPLE_PASSWORD,
    payPassword: index === 1 ? undefined : SAMPLE_PAY_PASSWORD,
    loginCode: `code-${account}`,
    failedLogins: 0,
  }
}
