import { runtime } from '@/runtime'

/** Shares through the phone; where it has no sharing of its own, the user gets the link to pass on. */
export async function OpenNativeShareView(
  link: string | undefined,
  title = '',
  image?: string | null,
  description?: string,
) {
  if (!link || (await runtime.device.share({ link, title, image, description }))) return
  const copy = () =>
    runtime.device.copyText(link).then(
      () => true,
      () => false,
    )
  let copied = await copy()
  if (!copied) {
    // The link has taken so long that its tap no longer counts.
    if ((await runtime.dialogs.confirm('分享链接已生成', undefined, ['取消', '复制'])) !== 1) return
    copied = await copy()
  }
  runtime.dialogs.toast(copied ? '链接已复制，可粘贴到微信中发送' : '分享失败')
}
