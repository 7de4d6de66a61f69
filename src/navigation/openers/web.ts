/*
 * Opens web addresses, either in the view for the association's own sites or in the one for
 * outside links. `OpenExternalLinkUrlView` chooses between them with `isOwnSite`, while the news
 * and privacy openers go straight to `OpenWapWebview`. An address without a `webHost` opens
 * neither.
 */
import { HTTP_WAP_URL } from '@/core/settings'
import { isOwnSite, webHost } from '../web/sites'
import { openPage } from './common'

export interface NewsData {
  ShareTitle?: string
  ShareImage?: string
  column?: number
}

export function OpenWapNewsView(strWapUrl: string, strPlusTitle?: string, plusData?: NewsData | null) {
  const { ShareTitle, ShareImage, column } = plusData ?? {}
  OpenWapWebview(strWapUrl, strPlusTitle, ShareTitle, ShareImage, { Column: column })
}

/** Shows a page of the association's web sites; its links lead to screens of the app. */
export function OpenWapWebview(
  strUrl: string,
  strViewTitle?: string,
  strShareTitle?: string,
  strShareImage?: string | null,
  options?: { Column?: number },
) {
  // Tested here as well, because callers also arrive without passing through
  // `OpenExternalLinkUrlView`.
  if (!webHost(strUrl)) return
  openPage('vexa_wap_view_main', {
    WapUrl: strUrl,
    PlusTitle: strViewTitle,
    ShareTitle: strShareTitle,
    ShareImage: strShareImage,
    Column: options?.Column,
  })
}

export function OpenExternalLinkUrlView(
  strLinkUrl?: string | null,
  strTitle?: string,
  strShareTitle?: string,
  strShareUrl?: string,
) {
  if (!strLinkUrl || !webHost(strLinkUrl)) return
  // `strShareUrl` is left out for own sites, since `OpenWapWebview` has no parameter for it.
  if (isOwnSite(strLinkUrl)) return OpenWapWebview(strLinkUrl, strTitle, strShareTitle)
  openPage('external_links_main', {
    linkUrl: strLinkUrl,
    title: strTitle,
    shareTitle: strShareTitle,
    shareUrl: strShareUrl,
  })
}

export const openPrivacyPolicy = () =>
  OpenWapNewsView(HTTP_WAP_URL + 'about-statement.html', '隐私政策', { ShareTitle: '隐私政策' })
