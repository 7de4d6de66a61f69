/** In pixels. A long screenshot needs more height than a photo to stay readable. */
const LARGEST_AREA = 2048 * 1536

export const JPEG = { type: 'image/jpeg', quality: 0.9 }

/** Draws an upright picture small enough to upload. */
export function drawShrunk<Canvas extends HTMLCanvasElement | OffscreenCanvas>(
  canvas: Canvas,
  picture: ImageBitmap | HTMLImageElement,
): Canvas {
  const scale = Math.min(1, Math.sqrt(LARGEST_AREA / (picture.width * picture.height)))
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.round(picture.height * scale)
  const context = canvas.getContext('2d') as CanvasRenderingContext2D
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return canvas
}
