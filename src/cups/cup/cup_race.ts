export const ENDED = 3
export const LIVE = 4

export interface CupRaceItem {
  title: string
  /** 1 sign-up, 2 racing, 3 ended, 4 live. */
  raceStatus: number | string
  /** Collection and release, as they are shown. */
  open_time?: string
  end_time?: string
  /** The live video, its replay and the arrival data. */
  live_url?: string
  btn_url?: string
  url?: string
}

export interface CupScheduleItem {
  name: string
  collect_time?: string
  release_time?: string
  collect_number?: number | string
  homing_number?: number | string
  /** 1 not started, 3 ended, any other running. */
  status: number | string
  video_url?: string
  vod_url?: string
  url?: string
}

export interface LiveChoice {
  MatchName: string
  Status: number | string
  LiveUrl?: string
  BtnUrl?: string
  Url?: string
}

export const choiceOf = (race: CupRaceItem): LiveChoice => ({
  MatchName: race.title,
  Status: race.raceStatus,
  LiveUrl: race.live_url,
  BtnUrl: race.btn_url,
  Url: race.url,
})

/** The links that a race has: its video, then its arrival data. */
export function linksOf({ Status, LiveUrl, BtnUrl, Url }: Omit<LiveChoice, 'MatchName'>) {
  const isEnded = Number(Status) === ENDED
  return [
    { label: isEnded ? '回放' : '视频直播', url: isEnded ? BtnUrl : LiveUrl, icon: 'play-circle-o' },
    { label: isEnded ? '报到' : '报到直播', url: Url, icon: 'orders-o' },
  ].filter(({ url }) => url)
}

export function linkLabelOf({ raceStatus, live_url, btn_url, url }: CupRaceItem) {
  if (Number(raceStatus) === ENDED) return url ? '报到' : btn_url ? '回放' : ''
  return live_url ? '视频直播' : url ? '报到数据' : ''
}
