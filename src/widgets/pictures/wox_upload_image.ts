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

/** Uploads files one after the other; the success handler gets the server's answers in the same order. */
export async function woxUploadImage<Data = any>(
  address: string,
  files: UploadFile[],
  onSuccess?: ((answers: ServerAnswer<Data>[]) => void) | null,
  onFail?: FailHandler | null,
  onProgress?: ((uploaded: number) => void) | null,
  onNetworkFail?: (() => void) | null,
  { key = 'myfile', changes }: { key?: string; changes?: boolean } = {},
) {
  const answers: ServerAnswer<Data>[] = []
  for (const { filePath, orientation } of files) {
    const form = new FormData()
    const file = await (await fetch(filePath)).blob()
    const kind = file.type.split('/')[1] ?? 'jpeg'
    form.append(key, file, `${key}.${endings[kind] ?? kind}`)
    if (orientation) form.append('orientation', `${orientation}`)
    const reply = replyOf<Data>(await exchange(address, { method: 'POST', body: form, changes }))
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
