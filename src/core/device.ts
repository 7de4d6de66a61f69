import { runtime } from '@/runtime'
import { getLocalTime } from './format'
import { DEBUG } from './settings'

export function consoleLog(data: unknown, kind: 'text' | 'json' = 'text') {
  if (!DEBUG) return
  const text = kind === 'json' ? JSON.stringify(data) : String(data)
  console.log(`【${new Date().toLocaleTimeString()}-${getLocalTime()}】:${text}`)
}

export async function copyToClipboard(text: string) {
  const copied = await runtime.device.copyText(text).then(
    () => true,
    () => false,
  )
  runtime.dialogs.toast(copied ? '复制成功' : '复制失败')
}

/** Re-encodes a loaded image, shrunk to fit the given size. */
export function imageObjToBase64(
  image: HTMLImageElement,
  type = 'jpeg',
  maxWidth = 0,
  maxHeight = 0,
  quality = 1,
): string {
  let { naturalWidth: width, naturalHeight: height } = image
  if (maxWidth > 0 && width > maxWidth) {
    height = Math.floor((height * maxWidth) / width)
    width = maxWidth
  }
  if (maxHeight > 0 && height > maxHeight) {
    width = Math.floor((width * maxHeight) / height)
    height = maxHeight
  }
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  canvas.getContext('2d')!.drawImage(image, 0, 0, width, height)
  return canvas.toDataURL(`image/${type}`, quality)
}

/** Takes the picture as a base64 data address. */
export async function saveImageToGallery(image: string, savedText = '保存图片成功') {
  try {
    if (await runtime.device.saveToGallery(image, `vexa_${getLocalTime()}.jpg`))
      runtime.dialogs.toast(savedText)
    return true
  } catch (error) {
    consoleLog(error)
    return false
  }
}

/** Tells inline image data from a path on the image server. */
export const isBase64Image = (source: string) => source.length > 1024

/** Reads a parameter, still encoded, out of a query text or a whole address. */
export function getQueryVariable(address: string, name: string): string | false {
  const query = address.slice(address.indexOf('?') + 1)
  const pair = query.split('&').find((pair) => pair.split('=')[0] === name)
  return pair === undefined ? false : (pair.split('=')[1] ?? '')
}
