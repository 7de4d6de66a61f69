import { Chosen, listKeys } from './award_tables'
import type { AwardCandidate, AwardRanking } from './records'

export const prizePath = (key?: string) => `awards-prize-${key}.html`

export const chosenTypeOf = ({ prize }: AwardRanking) => Number(prize?.chosen_type)

/** The list of one kind of candidates, by default of the prize's own, as it has come. */
export function entriesOf(answer: AwardRanking, kind = chosenTypeOf(answer)): object[] {
  const listKey = listKeys[kind as keyof typeof listKeys]
  return (listKey && answer[listKey]) || []
}

/** Products come by their makers, and are drawn as one list. */
export function candidatesOf(answer: AwardRanking, kind = chosenTypeOf(answer)): AwardCandidate[] {
  if (kind !== Chosen.product) return entriesOf(answer, kind)
  return (answer.manufacturer_list ?? []).flatMap(({ info, product_list }) =>
    (product_list ?? []).map((product) => ({
      ...product,
      company_name: info?.title,
      prizeName: answer.prize?.title,
    })),
  )
}
