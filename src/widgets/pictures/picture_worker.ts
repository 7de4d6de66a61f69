import type { PictureTask } from './upright_picture'

/** Decodes, turns and shrinks a picture beside the page, which stays responsive meanwhile. */
onmessage = async ({ data }: MessageEvent<PictureTask>) => {
  try {
    // The bitmap is upright: its orientation mark has been followed.
    const picture = await createImageBitmap(data.file)
    const scale = Math.min(1, data.longestSide / Math.max(picture.width, picture.height))
    const canvas = new OffscreenCanvas(Math.round(picture.width * scale), Math.round(picture.height * scale))
    const context = canvas.getContext('2d')!
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.imageSmoothingQuality = 'high'
    context.drawImage(picture, 0, 0, canvas.width, canvas.height)
    postMessage(await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 }))
  } catch {
    postMessage(undefined)
  }
}
