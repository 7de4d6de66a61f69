import type Mpegts from 'mpegts.js'

/**
 * Fetches a live stream for the player. In Chromium the library's own loader keeps its connection after the end
 * until more data comes, and throws if the connection breaks first.
 */
export function streamLoaderOf({ BaseLoader, LoaderErrors, LoaderStatus }: typeof Mpegts) {
  return class extends BaseLoader {
    private request = new AbortController()

    constructor() {
      super('stream-loader')
    }

    override open({ url }: Mpegts.MediaSegment) {
      const { signal } = (this.request = new AbortController())
      this._status = LoaderStatus.kConnecting
      this.read(url, signal).catch((error: Error) => {
        if (signal.aborted) return
        this.abort()
        // The library's types name the table of errors where they mean one of them.
        this.onError(LoaderErrors.EXCEPTION as never, { code: -1, msg: error.message })
      })
    }

    override abort() {
      this._status = LoaderStatus.kIdle
      this.request.abort()
    }

    private async read(url: string, signal: AbortSignal) {
      const response = await fetch(url, { signal })
      if (!response.ok) throw new Error(`status ${response.status}`)
      const reader = response.body!.getReader()
      let received = 0
      for (;;) {
        const { value } = await reader.read()
        if (signal.aborted) return
        if (!value) break
        this.onDataArrival(value.slice().buffer, received, (received += value.length))
      }
      this._status = LoaderStatus.kComplete
      this.onComplete(0, received - 1)
    }
  }
}
