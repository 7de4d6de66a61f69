import { HTTP_STATIC_URL, HTTP_VOD_COVER_URL } from '@/core/settings'
import type { LiveListItem } from '../live_data'

/** A cover that was neither uploaded nor is the default one is a still of the recording, in its video cloud. */
export function liveCoverUrl({ cover, manual_cover, is_default_cover, live_type }: LiveListItem) {
  const isOwn = Number(manual_cover) === 1 || is_default_cover
  return `${isOwn ? HTTP_STATIC_URL : (HTTP_VOD_COVER_URL[live_type] ?? '')}${cover ?? ''}`
}
