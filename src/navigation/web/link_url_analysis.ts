import { HTTP_VEXA_WAP_URL, HTTP_WAP_EXPOSITION_URL, HTTP_WAP_URL } from '@/core/settings'
import { gotoOtherView } from '../jump'
import * as Jump from '../jumps'
import { isOwnSite } from './sites'

/** Names a screen: a code of the jump router with the key of what it shows. */
export interface LinkTarget {
  type: number
  unique_key: string
  url: string
}

/** The pages of the association's web sites that the app has screens for: `<name><key>.html`. Lists have no key. */
const screens: [site: string, name: string, type: number][] = [
  [HTTP_WAP_EXPOSITION_URL, 'topics-detail-', Jump.exhibitionInterview],
  [HTTP_WAP_EXPOSITION_URL, 'notice-detail-', Jump.exhibitionNews],
  [HTTP_WAP_EXPOSITION_URL, 'activity-detail-', Jump.exhibitionActivity],
  [HTTP_VEXA_WAP_URL, 'award/news-detail-', Jump.ceremonyNews],
  [HTTP_WAP_URL, 'gold/news-detail-', Jump.certifiedNews],
  [HTTP_VEXA_WAP_URL, 'news-detail-', Jump.news],
  [HTTP_VEXA_WAP_URL, 'match-detail-', Jump.race],
  [HTTP_VEXA_WAP_URL, 'association-', Jump.association],
  [HTTP_VEXA_WAP_URL, 'goods-detail-', Jump.goods],
  [HTTP_VEXA_WAP_URL, 'auction-detail-', Jump.lot],
  [HTTP_VEXA_WAP_URL, 'market-subject-', Jump.session],
  [HTTP_VEXA_WAP_URL, 'market-subject', Jump.sessions],
  [HTTP_VEXA_WAP_URL, 'store-', Jump.seller],
  [HTTP_VEXA_WAP_URL, 'live-seller-list', Jump.sellerLives],
  [HTTP_VEXA_WAP_URL, 'live-seller-', Jump.sellerLive],
  [HTTP_VEXA_WAP_URL, 'point-market-', Jump.pointsGoods],
  [HTTP_VEXA_WAP_URL, 'exhibition-dove-detail-', Jump.showPigeon],
  [HTTP_VEXA_WAP_URL, 'loft-', Jump.loft],
  [HTTP_VEXA_WAP_URL, 'club-', Jump.club],
  [HTTP_VEXA_WAP_URL, 'activity-detail-', Jump.activity],
  [HTTP_VEXA_WAP_URL, 'live-detail-', Jump.live],
  [HTTP_VEXA_WAP_URL, 'race-line-', Jump.raceLine],
]

/** What a link brings along for the app. That of another site brings nothing: it could name its page as the app does. */
export const queryOf = (link: string): Record<string, string> =>
  isOwnSite(link) ? Object.fromEntries(new URL(link).searchParams) : {}

/** Where a link such as "#part" leads in its text. An address writes other letters than a name. */
const placeOf = ({ href, hash }: HTMLAnchorElement, text: Element) =>
  [...text.querySelectorAll('[id], [name]')].find((place) =>
    ['id', 'name'].some((name) => new URL(`#${place.getAttribute(name)}`, href).hash === hash),
  )

/** Makes the links in the server's rich text work inside the app. */
export class LinkUrlAnalysis {
  constructor(container?: Element | null) {
    container?.addEventListener('click', (event) => {
      const link = (event.target as Element).closest<HTMLAnchorElement>('a[href], area[href]')
      if (!link || event.defaultPrevented) return
      event.preventDefault()
      const target = this.Match(link.href)
      if (target) void gotoOtherView(target.type, target.unique_key, target.url, queryOf(link.href))
      else if (link.hash) placeOf(link, container)?.scrollIntoView()
    })
  }

  /** The screen that a link names; false for what is no address of the web. */
  Match(link: string): LinkTarget | false {
    if (!URL.canParse(link)) return false
    const { protocol, origin, host, pathname } = new URL(link)
    if (protocol === 'tel:')
      return { type: Jump.phoneCall, unique_key: decodeURIComponent(pathname), url: '' }
    // The app's own documents are no web pages: such a link leads to a place in the text.
    if (!/^https?:$/.test(protocol) || origin === location.origin) return false
    // Old texts still write the site's address with "http:".
    const page = `//${host}${pathname}`
    for (const [site, name, type] of screens) {
      const start = site.replace(/^https?:/, '') + name
      if (!page.startsWith(start)) continue
      const key = /^([\w-]*)\.html$/.exec(page.slice(start.length))?.[1]
      if (key !== undefined) return { type, unique_key: key, url: link }
    }
    return { type: Jump.outsideLink, unique_key: '', url: link }
  }
}
