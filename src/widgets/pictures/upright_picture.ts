import { drawShrunk, JPEG } from './shrunk_picture'

/**
 * Makes a camera's picture fit for showing and uploading: a JPEG of at most 2048 pixels a side, turned the way
 * its orientation mark says. Takes and gives a local address.
 */
export async function uprightPicture(address: string): Promise<string> {
  const picture = (await drawInWorker(address)) ?? (await drawInPage(address).catch(() => null))
  if (!picture) throw new Error('这不是有效的图片')
  return URL.createObjectURL(picture)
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
