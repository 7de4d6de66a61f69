/*
 * Sends a form by `XMLHttpRequest`, which reports upload progress, and settles a promise with
 * status, text and headers.
 */
import type { Answered } from '@/runtime'

/** `fetch` for a form with files, which can take long: it tells whenever more of it is on its way. */
export const fetchWithFiles = (
  url: string,
  { headers, body, signal }: { headers: Record<string, string>; body: FormData; signal: AbortSignal },
  onProgress: () => void,
) =>
  new Promise<Answered>((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open('POST', url)
    request.withCredentials = true
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.upload.onprogress = onProgress
    // Runs for error statuses too, so a 500 resolves and the caller must look at `status`.
    request.onload = () => {
      const { status, responseText: text } = request
      // Header lines end in CRLF; the lazy first group splits at the first ": ", so values may
      // contain colons.
      const lines = request.getAllResponseHeaders().matchAll(/^(.+?): (.*)\r$/gm)
      resolve({
        status,
        text,
        headers: Object.fromEntries([...lines].map(([, name, value]) => [name!, value!])),
      })
    }
    request.onerror = () => reject(new TypeError('Failed to upload'))
    signal.addEventListener('abort', () => {
      request.abort()
      reject(signal.reason as Error)
    })
    request.send(body)
  })
