import { drawShrunk, JPEG } from './shrunk_picture'

/** Spares the page the decoding and packing. Gives nothing where the browser has no canvas for it. */
onmessage = async ({ data }: MessageEvent<Blob>) => postMessage(await shrink(data).catch(() => undefined))

async function shrink(file: Blob) {
  if (!('OffscreenCanvas' in self)) return
  // The bitmap is upright: its orientation mark has been followed.
  const picture = await createImageBitmap(file)
  return drawShrunk(new OffscreenCanvas(0, 0), picture).convertToBlob(JPEG)
}
