/** In module tests, what is uploaded reaches the stubbed `fetch` like everything else. */
export class FetchingUpload {
  /** The one under way. */
  static latest: FetchingUpload

  upload: { onprogress?(): void } = {}
  onload?: () => void
  onerror?: () => void
  status = 0
  responseText = ''
  private url = ''
  private readonly flight = new AbortController()

  open(_method: 'POST', url: string) {
    this.url = url
    FetchingUpload.latest = this
  }
  setRequestHeader() {}
  getAllResponseHeaders = () => 'content-type: application/json\r\n'
  abort = () => this.flight.abort()

  async send(body: FormData) {
    try {
      const response = await fetch(this.url, { method: 'POST', body, signal: this.flight.signal })
      this.status = response.status
      this.responseText = await response.text()
      this.onload!()
    } catch {
      this.onerror!()
    }
  }
}
