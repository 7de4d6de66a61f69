import { extname } from 'node:path'
import type { Reply } from './feature'

const ENDINGS: Record<string, string> = {
  'image/jpeg': '.jpg',
  'image/png': '.png',
  'image/gif': '.gif',
  'image/webp': '.webp',
  'image/svg+xml': '.svg',
  'video/mp4': '.mp4',
  'video/webm': '.webm',
  'video/quicktime': '.mov',
}

const uploads: Reply[] = []

/** Keeps an uploaded file as long as the server runs; gives its path on the image server. */
export function keepUpload(type: string, body: Buffer, name = ''): string {
  const ending = ENDINGS[type] ?? (/^\.\w+$/.exec(extname(name))?.[0] || '.bin')
  return `/uploads/${uploads.push({ type: type || 'application/octet-stream', body })}${ending}`
}

/** For pictures that come as data addresses in a form field. */
export function keepDataUrl(address: string): string {
  const [head = '', data = ''] = address.split(',')
  return keepUpload(/^data:([^;]+)/.exec(head)?.[1] ?? 'image/jpeg', Buffer.from(data, 'base64'))
}

/** A thumbnail, such as `7.jpg_w160.jpg`, is the file itself. */
export const findUpload = (name: string): Reply | undefined => uploads[parseInt(name) - 1]
