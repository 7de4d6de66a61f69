import type { Answered } from '@/runtime'

const FILE_TOO_LARGE = 902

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
    request.onload = () => {
      const { status, responseText: text } = request
      // The server's front lets no file of that size through.
      if (status === 413) return resolve({ status: 200, text: `{"code":${FILE_TOO_LARGE}}`, headers: {} })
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
