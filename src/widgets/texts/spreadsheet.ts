import { isAndroidSystem } from '@/core/page'
import { strLocalDirectory } from '@/core/settings'
import { runtime } from '@/runtime'

export const isSpreadsheet = (address: string) => /^https?:.*\.xls/i.test(address)

export async function openSpreadsheet(address: string) {
  try {
    if (!isAndroidSystem() || !runtime.files) throw new Error('No program for it')
    const path = await runtime.files.download(address, strLocalDirectory, {
      signal: AbortSignal.timeout(60000),
      progress() {},
    })
    await runtime.files.open(path)
  } catch {
    const { host } = new URL(runtime.settings.OFFICIAL_SITE_URL)
    runtime.dialogs.toast(`请至官网（${host}）下载此文件`)
  }
}
