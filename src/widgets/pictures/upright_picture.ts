import { runtime } from '@/runtime'
import { drawShrunk, JPEG } from './shrunk_picture'

/**
 * Makes a camera's picture fit for showing and uploading: a JPEG of some three million pixels at most, turned the way
 * its orientation mark says. Takes and gives a local address; gives nothing for what the browser can't read.
 */
export async function uprightPicture(address: string): Promise<string | undefined> {
  const picture =
    (await drawInWorker(address).catch(() => null)) ?? (await drawInPage(address).catch(() => null))
  return picture ? URL.createObjectURL(picture) : tellUnreadable(address)
}

/** Many cameras write HEIC, which hardly a browser reads outside iPhones. */
export async function tellUnreadable(address: string): Promise<undefined> {
  // What lies in a cloud may be out of reach.
  const kind = await fetch(address)
    .then(async (file) => (await file.blob()).slice(4, 12).text())
    .catch(() => '')
  const isHeic = /^ftyp(hei|hev|mif|msf)/.test(kind)
  const reason = isHeic
    ? '照片为HEIC格式，无法打开，请在相册中打开照片并截屏，再选择截屏图片'
    : '这张图片无法打开，请换一张'
  runtime.dialogs.toast(`读取文件错误：${reason}`)
}

async function drawInWorker(address: string) {
  const file = await (await fetch(address)).blob()
  const worker = new Worker(new URL('./picture_worker.ts', import.meta.url), { type: 'module' })
  const picture = await new Promise<Blob | undefined>((resolve) => {
    worker.onmessage = ({ data }) => resolve(data)
    worker.onerror = () => resolve(undefined)
    worker.postMessage(file)
  })
  worker.terminate()
  return picture
}

async function drawInPage(address: string) {
  const picture = Object.assign(new Image(), { src: address })
  await picture.decode()
  const canvas = drawShrunk(document.createElement('canvas'), picture)
  return new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, JPEG.type, JPEG.quality))
}
