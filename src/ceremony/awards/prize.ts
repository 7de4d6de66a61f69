import { Chosen, listKeys } from './award_tables'
import type { AwardCandidate, AwardPrizeDetail } from './records'

export const prizePath = (key?: string) => `awards-prize-${key}.html`

export const chosenTypeOf = ({ prize }: AwardPrizeDetail) => Number(prize.chosen_type)

/** The list of the prize's kind, as it has come. */
export function entriesOf(answer: AwardPrizeDetail): object[] {
  const listKey = listKeys[chosenTypeOf(answer) as keyof typeof listKeys]
  return (listKey && answer[listKey]) || []
}

/** Products come by their makers, and are drawn as one list. */
export function candidatesOf(answer: AwardPrizeDetail): AwardCandidate[] {
  if (chosenTypeOf(answer) !== Chosen.product) return entriesOf(answer)
  return (answer.manufacturer_list ?? []).flatMap(({ info, product_list }) =>
    (product_list ?? []).map((product) => ({
      ...product,
      company_name: info?.title,
      prizeName: answer.prize.title,
    })),
  )
}
