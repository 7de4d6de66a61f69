/*
 * Shows a web page in a child window and keeps the state of the screen around it: title, loading
 * sign, share data and error views. Loading starts in the constructor, and again when the network
 * is back or a link leads to another place in the same page. The child window stays hidden until
 * enough has loaded, and then its title or a request to the server completes title and share data.
 * A failure replaces the page with an empty view or a network error view. Taps on links go through
 * LinkUrlAnalysis to the app's own screens.
 */
import { plainTitle } from '@/core/format'
import { get } from '@/core/server'
import { getHttpImageFullUrl } from '@/core/pictures'
import { getCommonSuyStyle, GetTimeVersion, pageExtras, VexaCreateWebview } from '@/core/windows'
import { runtime, type AppWindow, type ShareContent } from '@/runtime'
import { reactive } from 'vue'
import { gotoOtherView } from '../jump'
import { LinkUrlAnalysis, queryOf } from './link_url_analysis'
import { isOwnSite, ownHosts } from './sites'

/**
 * Each column is one bit of a number. The first entry whose bit is set gives the title, so the
 * order decides for combined values: 6 is 2 + 4 and gives '资讯'.
 */
const columns: [bit: number, title: string][] = [
  [1, '公告'],
  [2, '资讯'],
  [4, '鸽友专栏'],
  [8, '岁月如鸽'],
  [16, '视频'],
  [32, '规程'],
  [64, '成绩'],
]

/** Where the title and the share data of a news page are asked for. An award page also looks like a news page. */
const newsReqMsg = [
  [/\/award\/news-detail-([^/]+)\.html$/, 'awards-news-'],
  [/\/news-detail-([^/]+)\.html$/, 'news-detail-'],
  [/\/topics-detail-([^/]+)\.html$/, 'exposition-news-'],
] as const
interface NewsMatch {
  word: (typeof newsReqMsg)[number][1]
  key: string
}

/** The answers to the three requests; each has some of these. */
export interface NewsShareInfo {
  title?: string
  image?: string
  column?: number
  info?: { title: string }
  news?: { title: string }
}

const pageOf = (address: string) => address.replace(/^https?:/, '').split(/[?#]/)[0]

/**
 * The query has to go before the anchor, or the server would never see it: 'a.html?x=1#top'
 * becomes 'a.html?x=1&from=app&v=…#top'.
 */
export function addressForApp(address: string): string {
  const [page = '', ...anchor] = address.split('#')
  const query = `${page.includes('?') ? '&' : '?'}from=app&v=${GetTimeVersion()}`
  return [page + query, ...anchor].join('#')
}

/** Shows a web page of the association below the title bar; its links lead to screens of the app. */
export class VexaWapView {
  private extras = pageExtras('vexa_wap_view_main')
  /** What the screen around the web page shows. */
  readonly screen = reactive({
    title: '',
    loading: true,
    /** There once the page can be shared. */
    share: undefined as ShareContent | undefined,
    /** The page may have refused to be shown in the app. */
    hidden: false,
    page: undefined as AppWindow | undefined,
  })
  /**
   * True when the opener supplied a title or a column. Then the page's news is not asked for, and
   * the given title stays.
   */
  private titled = false
  private share: ShareContent = { link: this.extras.WapUrl, title: this.extras.ShareTitle ?? '' }
  private address = ''
  /**
   * True from the start of a load until its page is first shown.
   */
  private waiting = false
  private timeout?: ReturnType<typeof setTimeout>
  private emptyView?: AppWindow
  private networkView?: AppWindow

  constructor() {
    runtime.on('NetworkErrorReconnect', () => this.onInitWapWebView())
    this.onInitViewTitle()
    this.share.image = this.extras.ShareImage
    this.onInitWapWebView()
  }

  private onInitViewTitle() {
    const { PlusTitle, Column } = this.extras
    this.screen.title = PlusTitle || (Column == null ? '' : this.onGetNormalNewsTitle(Column))
    this.titled = this.screen.title !== ''
  }

  onGetNormalNewsTitle(column = 0) {
    return columns.find(([bit]) => column & bit)?.[1] ?? '新闻'
  }

  private onInitWapWebView() {
    this.networkView?.hide()
    this.onRealLoadView(this.extras.WapUrl)
  }

  /**
   * The previous page and its timer go first, so that an old timeout cannot strike during the new
   * load.
   */
  private onRealLoadView(address: string) {
    this.onCloseWapWebview()
    this.address = addressForApp(address)
    this.waiting = true
    Object.assign(this.screen, { loading: true, share: undefined, hidden: false })
    const id = `wap_webview_sub_${GetTimeVersion()}`
    const page = runtime.windows.createWeb(this.address, id, getCommonSuyStyle(), {
      progress: (percent) => this.onProgressChanged(percent),
      loaded: (seen) => this.onWebviewLoaded(seen === 'hidden'),
      failed: (reason) => this.onLoadFailed(reason),
      link: isOwnSite(address) ? (link) => this.onJumpLinkUrlAnalysis(link) : undefined,
      forms: {
        hosts: ownHosts,
        refused: () => runtime.dialogs.toast('此表单要发往其他网站，无法从这里提交'),
      },
    })
    runtime.window.append(page)
    page.hide()
    this.screen.page = page
    this.timeout = setTimeout(() => this.onLoadTimeout(), 30000)
  }

  private onCloseWapWebview() {
    this.onClearTimeout()
    this.emptyView?.close()
    this.screen.page?.close()
    this.screen.page = undefined
  }

  private onClearTimeout() {
    clearTimeout(this.timeout)
  }

  /**
   * Shows the page from 20 percent on, without waiting for the rest of it.
   */
  private onProgressChanged(percent: number) {
    if (percent >= 20) this.onShowChildView()
  }

  /**
   * Called by both progress and loaded; after the first call of a load only the timer is cleared.
   */
  private onShowChildView() {
    this.onClearTimeout()
    if (!this.waiting) return
    this.waiting = false
    this.screen.page?.show()
    // Reads waiting when the delay ends instead of setting false, so a load begun within these 300
    // ms keeps its loading sign.
    setTimeout(() => (this.screen.loading = this.waiting), 300)
  }

  /**
   * For an untitled news page, title and sharing wait for the server's answer. In all other cases
   * the page's own title fills whatever is missing.
   */
  private onWebviewLoaded(hidden: boolean) {
    this.onShowChildView()
    this.screen.hidden = hidden
    const title = this.screen.page?.title ?? ''
    if (!this.titled) {
      const news = this.onGetNewsShareMsg(this.address)
      if (news) return this.onSendNewsShareInfoReq(news)
      this.screen.title = title
    }
    this.share.title ||= title
    this.onShowShare()
  }

  private onShowShare() {
    // A copy, so later changes to the private record do not show on the screen by themselves.
    this.screen.share = { ...this.share }
  }

  private onLoadFailed(reason: 'missing' | 'unreachable') {
    this.onCloseWapWebview()
    if (reason === 'unreachable') return this.onLoadTimeout()
    // Articles are deleted while lists still show them.
    const isNews = Boolean(this.onGetNewsShareMsg(this.address))
    this.screen.title = isNews ? this.screen.title || this.onGetNormalNewsTitle() : '错误'
    this.emptyView = VexaCreateWebview('wox_common_empty_view', 'news_main_empty_view', getCommonSuyStyle(), {
      TipText: isNews ? '未找到文章' : '该地址不存在',
    })
    runtime.window.append(this.emptyView)
  }

  private onLoadTimeout() {
    // The error view is created once and shown again on later failures; onInitWapWebView hides it
    // before the next attempt.
    if (this.networkView) return this.networkView.show()
    this.networkView = VexaCreateWebview('vexa_network_error', 'news_main_network_error')
    runtime.window.append(this.networkView)
  }

  private onJumpLinkUrlAnalysis(link: string) {
    // A link within the page, such as an anchor, loads here again and does not open a second
    // screen.
    if (pageOf(link) === pageOf(this.address)) return this.onRealLoadView(link)
    const target = new LinkUrlAnalysis().Match(link)
    if (target) void gotoOtherView(target.type, target.unique_key, target.url, queryOf(link))
  }

  private onGetNewsShareMsg(address: string): NewsMatch | null {
    // The pathname has no query, so the patterns, which end at '.html', still match after
    // addressForApp has added its parameters.
    const { pathname } = new URL(address)
    for (const [pattern, word] of newsReqMsg) {
      const key = pattern.exec(pathname)?.[1]
      if (key) return { word, key }
    }
    return null
  }

  private async onSendNewsShareInfoReq({ word, key }: NewsMatch) {
    // Page and request names differ: '/award/news-detail-a_1.html' asks for
    // 'awards-news-a_1.html'.
    const reply = await get<NewsShareInfo>(`${word}${key}.html`, { expect: 'record', silent: true })
    if (reply.ok) this.onNewsShareInfoSucceed(word, reply.data)
    else if (reply.kind === 'refused') runtime.dialogs.toast(reply.text)
  }

  private onNewsShareInfoSucceed(
    word: NewsMatch['word'],
    { title, image, column, info, news }: NewsShareInfo,
  ) {
    // An award answer puts the heading in info and the article's title in news. The new share
    // record keeps the link but has no image.
    if (word === 'awards-news-') {
      this.screen.title = info?.title ?? ''
      this.share = { link: this.share.link, title: plainTitle(news?.title) }
    } else {
      if (word === 'news-detail-') this.screen.title = this.onGetNormalNewsTitle(column)
      this.share = {
        link: this.share.link,
        title: plainTitle(title),
        image: image ? getHttpImageFullUrl(image) : null,
      }
    }
    this.onShowShare()
  }
}
