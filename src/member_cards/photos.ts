import { getHttpImageFullUrl } from '@/core/pictures'
import { OpenPhotoSwipeView } from '@/navigation/openers/content'

export const photoKeys = ['icon', 'old_picon', 'old_hicon'] as const
export type PhotoKey = (typeof photoKeys)[number]

/** Shows the given photos, from the first of the tapped ones that is there. The viewer loads each by itself. */
export function openPhotos(
  photos: Record<PhotoKey, [path: string | null | undefined, title: string]>,
  ...tapped: PhotoKey[]
) {
  const given = photoKeys.filter((key) => photos[key][0])
  const OpenIndex = given.findIndex((key) => tapped.includes(key))
  if (OpenIndex < 0) return
  const PhotoItems = given.map((key) => {
    const src = getHttpImageFullUrl(photos[key][0])
    return { src, msrc: src, title: photos[key][1] }
  })
  OpenPhotoSwipeView({ PhotoItems, OpenIndex })
}
