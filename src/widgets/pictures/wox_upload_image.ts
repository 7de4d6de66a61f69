import { HttpAjaxRequest } from '@/core/http_handlers'
import type { FailHandler, ServerAnswer } from '@/core/request'
import { VEXA_NETWORK_ERROR } from '@/core/settings'
import { runtime } from '@/runtime'

/** For an answer that reports success without the address that the page needs. */
export const UPLOAD_FAILED = '上传失败，请重新上传'

export interface UploadFile {
  /** The local address that the picture chooser gave. */
  filePath: string
  /** Chosen pictures are upright. */
  orientation?: 1 | '1'
}

/** Uploads files one after the other; the success handler gets the server's answers in the same order. */
export async function woxUploadImage<Data = any>(
  address: string,
  files: UploadFile[],
  onSuccess?: ((answers: ServerAnswer<Data>[]) => void) | null,
  onFail?: FailHandler | null,
  onProgress?: ((uploaded: number) => void) | null,
  onNetworkFail?: (() => void) | null,
  { key = 'myfile' }: { key?: string } = {},
) {
  const answers: ServerAnswer<Data>[] = []
  for (const { filePath, orientation } of files) {
    const form = new FormData()
    const file = await (await fetch(filePath)).blob()
    form.append(key, file, `${key}.${file.type.split('/')[1] ?? 'jpeg'}`)
    if (orientation) form.append('orientation', `${orientation}`)
    const answer = await upload<Data>(address, form, onFail, onNetworkFail)
    if (!answer) return
    answers.push(answer)
    onProgress?.(answers.length)
  }
  onSuccess?.(answers)
}

/** Gives nothing after a failure, which its handler has heard of. */
function upload<Data>(
  address: string,
  form: FormData,
  onFail: FailHandler | null = null,
  onNetworkFail: (() => void) | null = null,
) {
  return new Promise<ServerAnswer<Data> | undefined>((resolve) => {
    HttpAjaxRequest<Data>(
      'POST',
      address,
      form,
      (data) => resolve({ code: 0, data }),
      () => {
        if (onNetworkFail) onNetworkFail()
        else runtime.dialogs.toast(VEXA_NETWORK_ERROR)
        resolve(undefined)
      },
      (code, data) => {
        resolve(undefined)
        return onFail ? onFail(code, data) : false
      },
      { waiting_show: false, timeout_time: 180000 },
    )
  })
}
