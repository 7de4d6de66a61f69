import { getHttpImageFullUrl } from '@/core/pictures'
import type { DecorationItem } from '@/navigation/jump'
import { OpenClassifySearchView } from '@/navigation/openers/search'
import { runtime } from '@/runtime'
import { usePagedList, type PagedListOptions } from '@/widgets/lists/paged_list'
import type { RefreshEvent } from './pages'

/** Every answer of the certified-pigeon mall may have these. */
export interface Shared {
  share_title?: string
  share_url?: string
  share_image?: string
}

type Items = DecorationItem[] | null

export interface CorvelHome extends Shared {
  carousel?: Items
  /** The whole address of a video, and its poster. */
  media?: { url?: string; image?: string } | null
  hot?: Items
  recommend?: Items
  /** The slides on quality control. */
  image?: Items
  /** The partners. */
  banner?: Items
  tel?: { gold?: string; dna?: string } | null
}

export interface ReportHit {
  type_name?: string
  name?: string
  /** Foot rings. */
  flag?: string
  compare_flag?: string
  /** Paths on the report server, with their sizes in pixels. */
  image_list?: { image: string; width?: number; height?: number }[] | null
}

export interface ReportShowcase extends Shared {
  image?: string
  list?: ReportHit[] | null
}

export interface PartnerIntro extends Shared {
  image?: string
  /** Both are markup. */
  title?: string
  content?: string
}

export const shareOf = ({ share_title, share_url, share_image }: Shared = {}) => ({
  link: share_url ?? '',
  title: share_title ?? '',
  image: getHttpImageFullUrl(share_image) || undefined,
})

export const openCorvelSearch = (SearchType: 'goldSubject' | 'goldDna' | 'goldNews') =>
  OpenClassifySearchView({ SearchType, OpenKeyboard: false, second_key: 'v2' })

/** The list below a `<ListFrame>`. */
export function useCorvelList<Item>(event: RefreshEvent, options: PagedListOptions<Item, Shared>) {
  const list = usePagedList<Item, Shared>({
    ...options,
    onAnswer(answer) {
      const { link: ShareUrl, title: ShareTitle, image: ShareImage } = shareOf(answer)
      if (ShareUrl) runtime.window.parent?.fire('UpdateShareInfo', { ShareTitle, ShareUrl, ShareImage })
    },
  })
  runtime.on(event, () => list.state.loading || list.renew())
  return list
}
