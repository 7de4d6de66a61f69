import { request, type Failure } from '@/core/server'
import type { DecorationItem } from '@/navigation/jump'
import { openPage } from '@/navigation/openers/common'
import { runtime } from '@/runtime'

/** What the server says of the app's version, and what it wants to show at the start. */
export interface VersionCheckInfo {
  /** The full-screen advert and the pop-up advert. */
  full?: DecorationItem[]
  alert?: DecorationItem[]
  app?: { content?: string; download?: string }
  background_grey?: boolean
}

export interface VersionAnswer extends VersionCheckInfo {
  /** The newest version of the app; older ones than `lowest` must be replaced from the store. */
  version: string
  lowest: string
  /** A newer resource package, which the app installs by itself. */
  resource?: { version: string; runtime: string; url?: string; base: string; cdn?: string; sha256: string }
}

type OnSuccess = (
  bForceUpdate: boolean,
  strLocalVer: string,
  strServerVer: string,
  verJsonData: VersionCheckInfo,
) => void

export class VexaCheckVersion {
  /** Calls exactly one of the handlers, unless the app starts anew. */
  async RequestServerVersion(
    onSuccess: OnSuccess,
    onFail: (code: number) => void,
    onNetworkFail: (kind: Failure['kind']) => void,
  ) {
    const installed = runtime.app.version
    const reply = await request<VersionAnswer>('app-version.html', {
      body: { version: installed },
      expect: ({ version, lowest }) => typeof version === 'string' && typeof lowest === 'string',
      silent: true,
    })
    if (!reply.ok) return reply.code ? onFail(reply.code) : onNetworkFail(reply.kind)
    const answer = reply.data
    const { lowest } = answer
    // The server can write none as an empty list.
    const resource = answer.resource?.version ? answer.resource : undefined
    const { files, app } = runtime
    // Without files to keep them in, the phone has loaded the newest pages from the server anyway.
    const isNewer =
      resource &&
      isOlder(app.resourceVersion, resource.version) &&
      files?.takesPackage(resource.version, resource.runtime)
    // What is no longer announced has been taken back.
    if (!resource || isOlder(resource.version, app.resourceVersion)) files?.removePackage()
    const mustReplace = isOlder(isNewer ? resource.version : installed, lowest)
    if (mustReplace) {
      await mainPagesOnTop()
      if (app.startNewest()) return
    }
    onSuccess(mustReplace, installed, answer.version, answer)
    if (!isNewer || mustReplace) return
    await mainPagesOnTop()
    openPage('vexa_update', {
      HotFullDownloadUrl: resource.url ?? '',
      HotBaseUrl: resource.base,
      HotVersion: resource.version,
      HotCDNVersion: resource.cdn,
      HotPackageDigest: resource.sha256,
    })
  }
}

/** After an outage, or a message that has led on, the user may be in the middle of something. */
async function mainPagesOnTop() {
  if (runtime.window.parent?.onTop) return
  runtime.app.closeSplash()
  await new Promise<void>((resolve) => runtime.on('MainPagesOnTop', resolve))
}

/** Compares versions number by number: 1.9.0 is older than 1.10.0. */
export function isOlder(version: string, than: string): boolean {
  const mine = version.split('.').map(Number)
  for (const [index, number] of than.split('.').map(Number).entries()) {
    if ((mine[index] ?? 0) !== number) return (mine[index] ?? 0) < number
  }
  return false
}
