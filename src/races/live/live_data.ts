import type { MaybeFigure } from '@/core/format'
import type { DecorationItem } from '@/navigation/jump'

export interface LiveHubAnswer {
  /** The platforms. */
  channel?: DecorationItem[] | null
  tooles?: DecorationItem[] | null
}

/** A race that a platform's clocks time. */
export interface LiveRaceRow {
  release_time: string
  /** Who has published it. */
  company: string
  name: string
  distance: MaybeFigure
  collect_count: MaybeFigure
  homing_count: MaybeFigure
  channel_name: string
  /** The platform's page of it. */
  share_url: string
}

export interface LiveListAnswer {
  info?: { share_title: string; share_url: string; share_image?: string } | null
  list?: LiveRaceRow[] | null
}

export interface RaceLiveReport {
  name: string
  /** The time of the release, as it is shown. */
  release: string
  /** The platform's name. */
  channel: string
  share_url: string
}

/** Tells the platform that its page is shown in the app. */
export const liveAddressOf = (url: string) => `${url}${url.indexOf('?') > 0 ? '&' : '?'}from=app`
