interface Size {
  width: number
  height: number
}

/** Looks for a code in one picture at a time, beside the pages. */
export class CodeReader {
  private worker = new Worker(new URL('./code_worker.ts', import.meta.url), { type: 'module' })
  private context = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!
  private broken = new Promise<never>((_resolve, reject) => (this.worker.onerror = reject))

  /** More `effort` than 1 also finds codes that were seen aslant. */
  constructor(private effort = 1) {
    this.broken.catch(() => {})
  }

  /** Draws the picture in that size, and reads the `middle` of it. */
  read(picture: CanvasImageSource, { width, height }: Size, middle: Size = { width, height }) {
    const { context } = this
    Object.assign(context.canvas, middle)
    context.fillStyle = '#fff'
    context.fillRect(0, 0, middle.width, middle.height)
    context.drawImage(picture, (middle.width - width) / 2, (middle.height - height) / 2, width, height)
    const pixels = context.getImageData(0, 0, middle.width, middle.height)
    const answer = new Promise<string | undefined>((resolve) => {
      this.worker.onmessage = ({ data }) => resolve(data)
    })
    this.worker.postMessage({ pixels, effort: this.effort }, [pixels.data.buffer])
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
  const { naturalWidth, naturalHeight } = picture
  const reader = new CodeReader(Infinity)
  try {
    // A code that fills a photo is read best small, one in its corner large.
    for (const side of [1024, 3072]) {
      const scale = Math.min(1, side / Math.max(naturalWidth, naturalHeight))
      const size = { width: Math.ceil(naturalWidth * scale), height: Math.ceil(naturalHeight * scale) }
      const text = await reader.read(picture, size)
      if (text !== undefined) return text
    }
  } finally {
    reader.close()
  }
}
