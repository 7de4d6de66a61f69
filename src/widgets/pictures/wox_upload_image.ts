import { exchange, type FailHandler, type ServerAnswer } from '@/core/request'
import { replyOf, reportFailure } from '@/core/server'

/** For an answer that reports success without the address that the page needs. */
export const UPLOAD_FAILED = '上传失败，请重新上传'

export interface UploadFile {
  /** The local address that the picture chooser gave. */
  filePath: string
  /** Chosen pictures are upright. */
  orientation?: 1 | '1'
}

/** Files are named after their kind, where the two differ. */
const endings: Record<string, string> = { quicktime: 'mov', '3gpp': '3gp', 'x-m4v': 'm4v' }

interface UploadOptions {
  /** The form field that carries the file. */
  key?: string
  changes?: boolean
}

export async function uploadFile<Data = any>(
  address: string,
  { filePath, orientation }: UploadFile,
  { key = 'myfile', changes }: UploadOptions = {},
) {
  const form = new FormData()
  const file = await (await fetch(filePath)).blob()
  const kind = file.type.split('/')[1] ?? 'jpeg'
  form.append(key, file, `${key}.${endings[kind] ?? kind}`)
  if (orientation) form.append('orientation', `${orientation}`)
  return replyOf<Data>(await exchange(address, { method: 'POST', body: form, changes }))
}

/** Uploads files one after the other; the success handler gets the server's answers in the same order. */
export async function woxUploadImage<Data = any>(
  address: string,
  files: UploadFile[],
  onSuccess?: ((answers: ServerAnswer<Data>[]) => void) | null,
  onFail?: FailHandler | null,
  onProgress?: ((uploaded: number) => void) | null,
  onNetworkFail?: (() => void) | null,
  options?: UploadOptions,
) {
  const answers: ServerAnswer<Data>[] = []
  for (const file of files) {
    const reply = await uploadFile<Data>(address, file, options)
    if (!reply.ok) {
      if (reply.kind === 'offline' && onNetworkFail) onNetworkFail()
      else reportFailure(reply, { onFail: onFail ?? undefined, asksForLogin: true })
      return
    }
    answers.push(reply)
    onProgress?.(answers.length)
  }
  onSuccess?.(answers)
}
