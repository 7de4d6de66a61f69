/** Looks for a code in one picture at a time, beside the pages. */
export class CodeReader {
  private worker = new Worker(new URL('./code_worker.ts', import.meta.url), { type: 'module' })
  private context = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!
  private broken = new Promise<never>((_resolve, reject) => (this.worker.onerror = reject))

  constructor() {
    this.broken.catch(() => {})
  }

  read(picture: CanvasImageSource, width: number, height: number, longestSide: number) {
    const scale = Math.min(1, longestSide / Math.max(width, height))
    const { context } = this
    const size = { width: Math.ceil(width * scale), height: Math.ceil(height * scale) }
    Object.assign(context.canvas, size)
    context.fillStyle = '#fff'
    context.fillRect(0, 0, size.width, size.height)
    context.drawImage(picture, 0, 0, size.width, size.height)
    const pixels = context.getImageData(0, 0, size.width, size.height)
    const answer = new Promise<string | undefined>((resolve) => {
      this.worker.onmessage = ({ data }) => resolve(data)
    })
    this.worker.postMessage(pixels, [pixels.data.buffer])
    return Promise.race([answer, this.broken])
  }

  close() {
    this.worker.terminate()
  }
}

export async function readPicture(address: string): Promise<string | undefined> {
  const picture = Object.assign(new Image(), { src: address })
  const isPicture = await picture.decode().then(
    () => true,
    () => false,
  )
  if (!isPicture) return
  const reader = new CodeReader()
  try {
    // A code that fills a photo is read best small, one in its corner large.
    for (const side of [1024, 3072]) {
      const text = await reader.read(picture, picture.naturalWidth, picture.naturalHeight, side)
      if (text !== undefined) return text
    }
  } finally {
    reader.close()
  }
}
