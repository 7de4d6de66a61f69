import { encodeForm } from '@/core/request'
import NewsList from '@/news/NewsList.vue'
import ComponentMatchInfo from '@/races/ComponentMatchInfo.vue'
import ComponentMatchLive from '@/races/ComponentMatchLive.vue'
import type { NewsFeedOptions } from '@/news/news_feed'
import type { SlideTab } from '@/widgets/layout/VexaSlideControl.vue'
import type { Unit } from './unit'

/** The first page of each column of news. */
const columnPaths: Record<Unit['kind'], Record<string, string>> = {
  association: {
    notice: 'association-notice.html',
    rule: 'association-rule.html',
    score: 'association-score.html',
    album: 'association-album.html',
    video: 'association-video.html',
    policy: 'association-policy.html',
  },
  gp: {
    all: 'gp-home.html',
    notice: 'gp-notice.html',
    rule: 'gp-rule.html',
    score: 'gp-score.html',
    album: 'gp-album.html',
    video: 'gp-video.html',
  },
  club: {
    all: 'club-home.html',
    notice: 'club-notice.html',
    rule: 'club-rule.html',
    score: 'club-score.html',
    album: 'club-album.html',
    video: 'club-video.html',
  },
}

/** Makers for the tabs that all portals have. */
export function portalTabs({ kind, number }: Omit<Unit, 'name'>) {
  const RequestBody = encodeForm({ number }) as string
  return {
    /** A column goes on with paths such as gp-prev-notice-{TIME}.html and gp-next-notice-{PAGE}.html. */
    news: (id: string, label: string, column: string, own?: Partial<NewsFeedOptions>): SlideTab => ({
      id,
      label,
      list: NewsList,
      extras: {
        RequestUrl: columnPaths[kind][column],
        RequestBody,
        PrevRequestUrl: `${kind}-prev-${column}-{TIME}.html`,
        NextRequestUrl: `${kind}-next-${column}-{PAGE}.html`,
        DecDataType: column,
        ...own,
      },
    }),
    races: (id: string, label: string): SlideTab => ({
      id,
      label,
      list: ComponentMatchInfo,
      extras: { RequestUrl: `race-${kind}-{PAGE}.html`, RequestBody },
    }),
    liveReports: (id: string, label: string): SlideTab => ({
      id,
      label,
      list: ComponentMatchLive,
      extras: { Cate: kind === 'association' ? 'vexa' : kind, Number: number },
    }),
  }
}
