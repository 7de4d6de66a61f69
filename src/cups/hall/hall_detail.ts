import { getHttpImageFullUrl } from '@/core/pictures'
import { runtime } from '@/runtime'
import { useAnswer } from '@/widgets/answers/answer'
import { hallNames } from '../series'
import { seasonTag, type HallAnswer } from './king_hall'
import type { HallDetailExtras } from './pages'

export const shareTitleOf = (year: HallAnswer['year'], type?: HallDetailExtras['Type']) =>
  `${year}${seasonTag(type)}${hallNames.hall}—Vexa协会`

/** Tells the frame, whose music rests meanwhile. */
function tellOfVideos() {
  const playing = new Set<EventTarget>()
  function onPlay({ target }: Event) {
    playing.add(target!)
    runtime.window.parent?.fire('EdVideo')
    // On the video itself: it may have left the page by then.
    target!.addEventListener('pause', () => onPause(target!), { once: true })
  }
  function onPause(video: EventTarget) {
    playing.delete(video)
    if (!playing.size) runtime.window.parent?.fire('cLoseVideo')
  }
  document.addEventListener('play', onPlay, true)
}

/** The answer of a detail's content page, which tells its frame the title and what is shared. */
export function useHallDetail<Detail extends HallAnswer>(
  path: string,
  { Key, Year = '', Type = 1 }: HallDetailExtras,
  titleOf: (detail: Detail) => string,
) {
  tellOfVideos()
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
