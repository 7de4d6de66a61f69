/*
 * Supplies the working parts of a session page: a paged list of lots, and the "more" menu with its
 * sharing. `useSessionLots` requests the lots page by page and picks the session record out of the
 * answers. `summaryOf` cuts such a record down to a summary, and `useSessionMenu` works from a
 * summary that the page has to put into `session` first.
 */
import { getHttpImageFullUrl } from '@/core/pictures'
import { commonSubStyle } from '@/core/windows'
import { openPage } from '@/navigation/openers/common'
import { OpenNativeShareView } from '@/navigation/sharing/wox_native_share_view'
import { runtime } from '@/runtime'
import { usePagedList } from '@/widgets/lists/paged_list'
import { ref, shallowRef } from 'vue'
import type { AuctionGoods, RemindData } from '@/auction/lots/auction_goods'
import { optionsMenu } from '@/auction/lots/menus/menus'
import type { TopicInfo } from '@/auction/lots/topic_info'

/** A button that the server adds to a parent session. */
export interface TopicButton {
  title: string
  image?: string
  type: number | string
  unique_key?: string
  url?: string
  second_key?: string
}

export interface TopicDetailData {
  /** Always on the first page. */
  info?: TopicInfo
  product?: AuctionGoods[] | null
  sub_list?: TopicInfo[] | null
  auto_mode?: TopicButton[] | null
  remind?: RemindData | null
}

const LOTS_A_PAGE = 30

/**
 * Encoding keeps a key within its part of the path: page 2 of "a/b" is
 * `market-subject-a%2Fb-2.html`, or `market-subject-classis-a%2Fb-2.html` when classified.
 */
export function lotPagePath(sessionKey: string, page: number, classified = false) {
  const key = encodeURIComponent(sessionKey)
  return classified ? `market-subject-classis-${key}-${page}.html` : `market-subject-${key}-${page}.html`
}

/** The lots of a session in the chosen order, and the session as the latest answer has it. */
export function useSessionLots(key: string, given: { classified?: boolean; initial?: TopicDetailData }) {
  const order = ref('')
  // Shallow, so a new record has to be assigned whole; changing a field inside it updates nothing.
  const info = shallowRef<TopicInfo>()
  const list = usePagedList<AuctionGoods, TopicDetailData>({
    method: 'POST',
    path: ({ page }) => lotPagePath(key, page, given.classified),
    // A function, so that `order` is read when the body is built and not once at setup.
    body: () => ({ order: order.value }),
    items: 'product',
    key: (lot) => lot.unique_key,
    // A page of fewer than 30 lots is the last. With exactly 60 lots, the second page is full and
    // only an empty third one meets this test.
    isLast: (lots) => lots.length < LOTS_A_PAGE,
    initial: given.initial,
    // Later pages may come without `info`, in which case the last known record stays.
    onAnswer: (answer) => (info.value = answer.info ?? info.value),
  })
  return { list, order, info }
}

/** What a title bar needs of its session. */
export interface SessionSummary {
  unique_key: string
  Title: string
  TopicIntro?: string
  Follow?: boolean
  ShareUrl?: string
  ShareImage?: string
}

export const summaryOf = (info: TopicInfo): SessionSummary => ({
  unique_key: info.unique_key,
  Title: info.name,
  TopicIntro: info.desc,
  Follow: info.follow,
  ShareUrl: info.share_url,
  ShareImage: info.share_image,
})

/** The menu behind "more" and its sharing, for a page that fills in `session`. */
export function useSessionMenu() {
  // Empty at first. The two handlers and `openMenu` read it without a check, so the page must fill
  // it before any of them runs. It is a deep ref, so setting `Follow` alone is enough to update
  // what depends on it.
  const session = ref<SessionSummary>()

  runtime.on('RefreshFollowStatus', ({ FollowStatus }) => (session.value!.Follow = FollowStatus))
  runtime.on('ShowShareView', () => {
    const { ShareUrl, Title, ShareImage } = session.value!
    // An empty picture address is passed on as null.
    void OpenNativeShareView(ShareUrl, Title, getHttpImageFullUrl(ShareImage) || null)
  })

  function openMenu() {
    const { unique_key, TopicIntro, Follow } = session.value!
    optionsMenu.open({
      options: {
        unique_key,
        TopicIntro,
        Follow: Boolean(Follow),
        FollowType: 'subject',
        OffsetTop: commonSubStyle.top,
        FromViewId: runtime.window.id,
      },
    })
  }
  return { session, openMenu }
}

export const openText = (Title: string, Text = '') =>
  openPage('vexa_common_text_show_new', { Title, Text }, { id: 'vexa_common_text_show' })

export const openCustomerService = () => openPage('vexa_mall_customer_service')
