import { CloseCommonWaitingTimer, ShowCommonWaitingTimer } from '@/core/network'
import { uploadEach, woxUploadImage } from '@/widgets/pictures/wox_upload_image'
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
 * lets nothing be sent before it has ended.
 */
export async function uploadFiles(
  files: string[],
  { path, field, orientation = 1, waitingText = '图片上传中，请等待......' }: UploadTarget,
  onUploaded: (answer: Uploaded, file: string) => void,
) {
  const release = holdSubmit(waitingText)
  if (files.length) ShowCommonWaitingTimer(waitingText)
  const upload = async (file: string) => {
    const options = { field, orientation, expect: ({ url }: Uploaded) => url }
    const reply = await woxUploadImage<Uploaded>(path, file, options)
    if (!reply.ok) return reply
    onUploaded(reply.data, file)
    URL.revokeObjectURL(file)
    return reply
  }
  await uploadEach(files, upload, '取消后，未存入相册的照片或视频将丢失。')
  CloseCommonWaitingTimer()
  release()
}
