/*
 * Recognises spreadsheets by their address, and opens one by downloading it and handing the local
 * path to the phone. Failures on the way, a wrong file type among them, end in one toast that
 * names the official site's host.
 */
import { isIosSystem } from '@/core/page'
import { strLocalDirectory } from '@/core/settings'
import { webHost } from '@/navigation/web/sites'
import { runtime } from '@/runtime'

const isTable = (path: string) => /\.xlsx?$/i.test(path)

/**
 * `webHost` goes first: `new URL` would throw on a bare ".xls".
 */
export const isSpreadsheet = (address: string) =>
  Boolean(webHost(address)) && isTable(new URL(address).pathname)

export async function openSpreadsheet(address: string) {
  if (runtime.files && !runtime.files.open)
    return runtime.dialogs.toast('此处无法下载文件，请在手机浏览器中打开本应用')
  try {
    // Thrown only to reach the toast below.
    if (isIosSystem() || !runtime.files?.open) throw new Error('No program for it')
    const path = await runtime.files.download(address, strLocalDirectory, {
      signal: AbortSignal.timeout(60000),
      progress() {},
    })
    // The site may have led on to another file.
    if (!isTable(path)) throw new Error('No spreadsheet')
    await runtime.files.open(path)
  } catch {
    const { host } = new URL(runtime.settings.OFFICIAL_SITE_URL)
    runtime.dialogs.toast(`请至官网（${host}）下载此文件`)
  }
}
