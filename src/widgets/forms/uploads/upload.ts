import { CloseCommonWaitingTimer, ShowCommonWaitingTimer } from '@/core/network'
import { post, reportFailure } from '@/core/server'
import { HTTP_BASE_URL } from '@/core/settings'
import { runtime } from '@/runtime'
import { UPLOAD_FAILED, uploadFile } from '@/widgets/pictures/wox_upload_image'
import { agrees } from '../../dialogs/agrees'
import { added, holdSubmit } from '../form'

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
 * lets nothing be sent before it has ended. Gives the answers of those that are up: what a weak line has lost is sent again
 * if the user wants that, and of another failure he has read.
 */
export async function uploadFiles(files: string[], target: UploadTarget): Promise<Uploaded[]> {
  const { waitingText = '图片上传中，请等待......' } = target
  const uploaded: Uploaded[] = []
  const release = holdSubmit(waitingText)
  added.add(files)
  try {
    while (uploaded.length < files.length) {
      ShowCommonWaitingTimer(waitingText)
      const reply = await send(files[uploaded.length]!, target).finally(CloseCommonWaitingTimer)
      if (reply.ok && reply.data?.url) uploaded.push(reply.data)
      else if (reply.ok || reply.kind !== 'offline') {
        if (reply.ok) runtime.dialogs.toast(UPLOAD_FAILED)
        else reportFailure(reply, { asksForLogin: true })
        break
      } else if (!(await agrees(lostText(files.length - uploaded.length)))) break
    }
    return uploaded
  } finally {
    release()
    if (!uploaded.length) added.delete(files)
  }
}

const lostText = (left: number) => `网络连接异常，还有${left}个文件未上传，是否重新上传？`

/** A cropped picture is a data address, and travels as text. */
const send = (filePath: string, { path, field = 'myfile', orientation = 1 }: UploadTarget) =>
  filePath.startsWith('data:')
    ? post<Uploaded | null>(path, { [field]: filePath, orientation }, AS_TEXT)
    : uploadFile<Uploaded | null>(HTTP_BASE_URL + path, { filePath, orientation: 1 }, { key: field })
const AS_TEXT = { expect: 'any', waiting: false, changes: false, reportsLater: true } as const
