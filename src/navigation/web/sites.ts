import { HTTP_VEXA_WAP_URL, HTTP_WAP_EXPOSITION_URL, HTTP_WAP_URL } from '@/core/settings'

/** The host of a web page's address; none for scripts, data and everything else that is no web page. */
export function webHost(address: string): string | undefined {
  if (!URL.canParse(address)) return
  const { protocol, host } = new URL(address)
  return protocol === 'https:' || protocol === 'http:' ? host : undefined
}

/** Those of the association's web sites. */
export const ownHosts = [HTTP_WAP_URL, HTTP_VEXA_WAP_URL, HTTP_WAP_EXPOSITION_URL].flatMap(
  (site) => webHost(site) ?? [],
)

export const isOwnSite = (address: string) => ownHosts.includes(webHost(address) ?? '')
