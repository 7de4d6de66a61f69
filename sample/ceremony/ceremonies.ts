import { Chosen, Stage } from '../../src/ceremony/awards/award_tables'
import type { AwardRecManufacturer } from '../../src/ceremony/awards/records'
import { kept } from '../feature'
import { found, seeded } from '../kit'
import type { Sample } from '../sample'
import { prizePlans, type Entry, type PrizePlan } from './prizes'

export const CEREMONY = 'ylj'
export const VOTES_A_DAY = 5

export interface Ceremony {
  key: string
  year: number
  step: number
  title: string
  /** Ends the keys of all that belongs to it. */
  suffix: string
}

export interface Prize extends PrizePlan {
  award: string
  key: string
  ceremony: Ceremony
  entries: Entry[]
  /** The companies that users have registered, by account. */
  makers: Map<string, NonNullable<AwardRecManufacturer['info']>>
  /** The last number given to an entry. */
  serial: number
}

/** This year's, and the finished one of 2018. */
export const ceremoniesOf = kept((sample): [Ceremony, Ceremony] => {
  const year = new Date(sample.clock.now() * 1000).getFullYear()
  return [
    { key: CEREMONY, year, step: Stage.announcement, title: `${year}曜翎奖颁奖盛典`, suffix: '' },
    { key: `${CEREMONY}2018`, year: 2018, step: Stage.results, title: '2018曜翎奖颁奖盛典', suffix: '2018' },
  ]
})

/** A user's entry stands first and, so that it can be followed to the end, wins. */
export function enter(prize: Prize, fields: Entry) {
  const serial_number = ++prize.serial
  const unique_key = `${prize.key}n${serial_number}`
  const chance = seeded(unique_key)
  const entry: Entry = {
    ...fields,
    unique_key,
    serial_number,
    ...(prize.kind === Chosen.product && { product_key: unique_key }),
    // Round figures, so that some ranks are tied.
    ...(prize.voted && { vote_number: fields.account ? 9000 + serial_number : 120 * chance.whole(1, 60) }),
    ...(prize.kind === Chosen.house && { score: fields.account ? 98 : chance.whole(60, 95) }),
  }
  if (fields.account) prize.entries.unshift(entry)
  else prize.entries.push(entry)
}

export const prizesOf = kept((sample) =>
  ceremoniesOf(sample).flatMap((ceremony) =>
    Object.entries<PrizePlan>(prizePlans).map(([award, plan]) => {
      const prize: Prize = {
        ...plan,
        award,
        key: award + ceremony.suffix,
        ceremony,
        entries: [],
        makers: new Map(),
        serial: 0,
      }
      for (const entry of plan.named()) enter(prize, entry)
      return prize
    }),
  ),
)

export const prizeOf = (sample: Sample, key?: string) =>
  found(
    prizesOf(sample).find((prize) => prize.key === key),
    2702,
  )

/** Equal figures share a rank. */
export function rankingOf({ entries }: Prize): Entry[] {
  const figureOf = ({ vote_number, score }: Entry) => Number(vote_number ?? score ?? 0)
  const sorted = entries.toSorted((one, other) => figureOf(other) - figureOf(one))
  return sorted.map((entry) => ({
    ...entry,
    rank: 1 + sorted.findIndex((other) => figureOf(other) === figureOf(entry)),
  }))
}

export const winnersOf = (prize: Prize) => rankingOf(prize).slice(0, prize.winners)

export const entriesBy = ({ entries }: Prize, account?: string) =>
  entries.filter((entry) => account && entry.account === account).toReversed()
