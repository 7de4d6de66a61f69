import { getHttpImageFullUrl } from '@/core/pictures'
import { runtime } from '@/runtime'
import { useAnswer } from '@/widgets/answers/answer'
import { hallNames } from '../series'
import { seasonTag, type HallAnswer } from './king_hall'
import type { HallDetailExtras } from './pages'

export const shareTitleOf = (year: HallAnswer['year'], type?: HallDetailExtras['Type']) =>
  `${year}${seasonTag(type)}${hallNames.hall}—Vexa协会`

/** The answer of a detail's content page, which tells its frame the title and what is shared. */
export function useHallDetail<Detail extends HallAnswer>(
  path: string,
  { Key, Year = '', Type = 1 }: HallDetailExtras,
  titleOf: (detail: Detail) => string,
) {
  const seasonTitleOf = ({ year }: Detail) => `${year}${hallNames.shortTitle}${seasonTag(Type)}`
  const answer = useAnswer<Detail>(path, {
    method: 'POST',
    expect: ['year'],
    body: { keyword: Key, year: Year, type: Type },
    onAnswer: (detail) =>
      runtime.window.parent?.fire('ShareVideo', {
        strShareTitle: shareTitleOf(detail.year, Type),
        strShareUrl: detail.share_url,
        strShareImg: getHttpImageFullUrl(detail.share_image) || null,
        king: titleOf(detail),
      }),
  })
  return { answer, type: Type, seasonTitleOf }
}
