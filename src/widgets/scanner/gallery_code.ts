import { debugAlert } from '@/core/settings'
import { runtime } from '@/runtime'

/** The text of a gallery picture's QR code. Nothing when the user picks none, or has read that it has no code. */
export async function readCodeFromGallery(): Promise<string | undefined> {
  const [picture] = await runtime.media.pick('image', false)
  if (!picture) return void debugAlert('Failed: 未选择图片')
  const waiting = runtime.dialogs.waiting('图片识别中...')
  const text = await runtime.scanner.readPicture(picture).catch(() => undefined)
  waiting.close()
  URL.revokeObjectURL(picture)
  if (text === undefined) await runtime.dialogs.alert('无法识别此图片')
  return text?.replaceAll('\n', '')
}
