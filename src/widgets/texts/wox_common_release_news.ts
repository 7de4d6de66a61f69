import { AppHttpReqSend } from '@/core/http_handlers'
import { NO_ANSWER } from '@/core/request'
import { HTTP_BASE_URL } from '@/core/settings'
import { runtime } from '@/runtime'
import { UPLOAD_FAILED, woxUploadImage } from '../pictures/wox_upload_image'

export interface Article {
  title: string
  text: string
  /** Local addresses, in the order of the article. */
  pictures: string[]
}

export interface ReleaseTarget {
  releasePath: string
  uploadPath: string
  /** What is sent besides title, content and pictures. */
  fields?: Record<string, string | number>
  /** Whether the pictures become part of the text; else they travel as fields of their own. */
  textWithImages?: boolean
  /** Whether an earlier try has got through although its answer was lost; gives nothing when that can't be told. */
  isReleased(article: Article): Promise<boolean | undefined>
}

/**
 * Uploads an article's pictures and posts it. Gives whether it has been published, or nothing when the answer was lost.
 * The user has read of any failure and can try again.
 */
export async function woxReleaseNews(
  article: Article,
  target: Omit<ReleaseTarget, 'isReleased'>,
): Promise<boolean | undefined> {
  const { title, text, pictures } = article
  const { releasePath, uploadPath, fields = {}, textWithImages = true } = target
  const progress = (uploaded: number) => `图片上传中(${uploaded}/${pictures.length})，请耐心等待`
  const waiting = runtime.dialogs.waiting(progress(0))
  try {
    const images = await uploadPictures(pictures, HTTP_BASE_URL + uploadPath, (uploaded) =>
      waiting.setText(progress(uploaded)),
    )
    if (!images) return false
    waiting.setText('发布中，请耐心等待')
    const form = new URLSearchParams({ title, content: textWithImages ? articleMarkup(text, images) : text })
    if (!textWithImages) images.forEach((image, index) => form.append(`image[${index}]`, image))
    for (const [name, value] of Object.entries(fields)) form.append(name, `${value}`)
    return await post(HTTP_BASE_URL + releasePath, form.toString())
  } finally {
    waiting.close()
  }
}

/** Gives the pictures' addresses on the server, or nothing when one of them could not be uploaded. */
async function uploadPictures(pictures: string[], address: string, onProgress: (uploaded: number) => void) {
  const files = pictures.map((filePath) => ({ filePath, orientation: '1' as const }))
  let images: string[] | undefined
  await woxUploadImage<{ icon?: { url?: string } } | null | undefined>(
    address,
    files,
    (answers) => (images = answers.flatMap(({ data }) => data?.icon?.url || [])),
    null,
    onProgress,
  )
  if (!images || images.length === pictures.length) return images
  runtime.dialogs.toast(UPLOAD_FAILED)
}

function post(address: string, body: string) {
  return new Promise<boolean | undefined>((resolve) => {
    AppHttpReqSend(
      'POST',
      address,
      body,
      () => resolve(true),
      (code) => {
        resolve(code === NO_ANSWER ? undefined : false)
        return false
      },
    )
  })
}

/** What the user typed is text, and shows as typed. */
function articleMarkup(text: string, images: string[]): string {
  const typed = text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')
  const paragraph = `<p>${typed.replaceAll('\n', '<br />')}</p>`
  const picture = (address: string) =>
    `<p style="text-align: center;"><img style="max-width: 100%;" src="${address}" /></p>`
  return paragraph + images.map(picture).join('')
}
