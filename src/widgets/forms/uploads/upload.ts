import { CloseCommonWaitingTimer, ShowCommonWaitingTimer } from '@/core/network'
import type { ServerAnswer } from '@/core/request'
import { post } from '@/core/server'
import { HTTP_BASE_URL } from '@/core/settings'
import { runtime } from '@/runtime'
import { UPLOAD_FAILED, woxUploadImage, type UploadFile } from '@/widgets/pictures/wox_upload_image'
import { holdSubmit } from '../form'

/** What the server answers for a file. */
export interface Uploaded {
  url: string
  /** Some paths also give an address to show it from, or the source of a cropped picture. */
  share?: string
  origin?: string
}

export interface UploadTarget {
  path: string
  /** The form field that carries the file. */
  field?: string
  waitingText?: string
  /** What is sent with a cropped picture. */
  orientation?: number
}

/**
 * Uploads what the user has chosen for a form, behind the waiting dialog. An upload can outlast the dialog: `passes`
 * lets nothing be sent before it has ended. Gives an answer a file, or none at all after a failure, which the user
 * has read.
 */
export async function uploadFiles(files: string[], target: UploadTarget): Promise<Uploaded[]> {
  const { path, field, orientation, waitingText = '图片上传中，请等待......' } = target
  if (!files.length) return []
  const release = holdSubmit(waitingText)
  ShowCommonWaitingTimer(waitingText)
  try {
    const answers = await send(files, path, field, orientation)
    if (answers.every((answer) => answer?.url)) return answers as Uploaded[]
    runtime.dialogs.toast(UPLOAD_FAILED)
    return []
  } finally {
    release()
    CloseCommonWaitingTimer()
  }
}

async function send(
  files: string[],
  path: string,
  key = 'myfile',
  orientation = 1,
): Promise<(Uploaded | null | undefined)[]> {
  // A cropped picture is a data address, and travels as text.
  if (files[0]!.startsWith('data:')) {
    const body = { [key]: files[0], orientation }
    const options = { expect: 'any', waiting: false, changes: false, asksForLogin: true } as const
    const reply = await post<Uploaded | null>(path, body, options)
    return reply.ok ? [reply.data] : []
  }
  let answers: ServerAnswer<Uploaded | null>[] = []
  const chosen = files.map((filePath): UploadFile => ({ filePath, orientation: 1 }))
  await woxUploadImage(HTTP_BASE_URL + path, chosen, (all) => (answers = all), null, null, null, { key })
  return answers.map(({ data }) => data)
}
