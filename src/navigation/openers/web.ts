import { HTTP_VEXA_WAP_URL, HTTP_WAP_EXPOSITION_URL, HTTP_WAP_URL } from '@/core/settings'
import { openPage } from './common'

/** The host of a web page's address; none for scripts, data and everything else that is no web page. */
function webHost(address: string): string | undefined {
  if (!URL.canParse(address)) return
  const { protocol, host } = new URL(address)
  return protocol === 'https:' || protocol === 'http:' ? host : undefined
}

const ownHosts = [HTTP_WAP_URL, HTTP_VEXA_WAP_URL, HTTP_WAP_EXPOSITION_URL].map(webHost)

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
  const host = strLinkUrl && webHost(strLinkUrl)
  if (!host) return
  if (ownHosts.includes(host)) return OpenWapWebview(strLinkUrl, strTitle, strShareTitle)
  openPage('external_links_main', {
    linkUrl: strLinkUrl,
    title: strTitle,
    shareTitle: strShareTitle,
    shareUrl: strShareUrl,
  })
}

export const openPrivacyPolicy = () =>
  OpenWapNewsView(HTTP_WAP_URL + 'about-statement.html', '隐私政策', { ShareTitle: '隐私政策' })
