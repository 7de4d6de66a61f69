/*
 * Builds the tabs of a unit's portal as plain descriptions: a list component and the extras it is
 * given. The unit's number travels in the form body for news and races, and as Number for live
 * reports.
 */
import { encodeForm } from '@/core/exchange'
import NewsList from '@/news/NewsList.vue'
import ComponentMatchInfo from '@/races/ComponentMatchInfo.vue'
import ComponentMatchLive from '@/races/ComponentMatchLive.vue'
import type { NewsFeedOptions } from '@/news/news_feed'
import type { SlideTab } from '@/widgets/layout/VexaSlideControl.vue'
import type { Unit } from './unit'
import { unitNewsPaths } from './unit_news'

/** Makers for the tabs that all portals have. */
export function portalTabs({ kind, number }: Omit<Unit, 'name'>) {
  const RequestBody = encodeForm({ number }) as string
  return {
    // What own holds is spread last, so a portal can replace any of the other extras, the paths
    // and the body included.
    news: (id: string, label: string, column: string, own?: Partial<NewsFeedOptions>): SlideTab => ({
      id,
      label,
      list: NewsList,
      extras: { ...unitNewsPaths(kind, column), RequestBody, DecDataType: column, ...own },
    }),
    races: (id: string, label: string): SlideTab => ({
      id,
      label,
      list: ComponentMatchInfo,
      extras: { RequestUrl: `race-${kind}-{PAGE}.html`, RequestBody },
    }),
    // The live list knows an association as vexa; gp and club keep their word.
    liveReports: (id: string, label: string): SlideTab => ({
      id,
      label,
      list: ComponentMatchLive,
      extras: { Cate: kind === 'association' ? 'vexa' : kind, Number: number },
    }),
  }
}
