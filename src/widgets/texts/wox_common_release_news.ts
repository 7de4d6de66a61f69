import type { HttpBody } from '@/core/request'
import { reportFailure, type ChangeOptions, type ReadKnown } from '@/core/server'
import { HTTP_BASE_URL } from '@/core/settings'
import { runtime } from '@/runtime'
import { holdSubmit } from '../forms/form'
import { UPLOAD_FAILED, uploadFile } from '../pictures/wox_upload_image'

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
  /** Reads the keys of what the user has published there. */
  readKeys: ReadKnown
}

const RELEASING = '发布中，请耐心等待'

/** Posts an article by `send`. Its pictures are uploaded before, once it is certain that it has to be sent. */
export async function woxReleaseNews<Sent>(
  send: (path: string, body: HttpBody, options: ChangeOptions) => Promise<Sent>,
  article: Article,
  { releasePath, uploadPath, fields, textWithImages = true, readKeys: adds }: ReleaseTarget,
) {
  const { title, text, pictures } = article
  const body = { title, content: text, image: [] as string[], ...fields }
  const progress = (uploaded: number) => `图片上传中(${uploaded}/${pictures.length})，请耐心等待`
  let waiting: ReturnType<typeof runtime.dialogs.waiting> | undefined

  async function isReady() {
    const dialog = (waiting = runtime.dialogs.waiting(progress(0)))
    const images = await uploadPictures(pictures, HTTP_BASE_URL + uploadPath, (uploaded) =>
      dialog.setText(progress(uploaded)),
    )
    if (!images) return false
    dialog.setText(RELEASING)
    if (textWithImages) body.content = articleMarkup(text, images)
    else body.image = images
    return true
  }
  // It goes on when the user has taken the dialog away.
  const release = holdSubmit(RELEASING)
  try {
    const subject = JSON.stringify([article, fields])
    return await send(releasePath, body, { adds, subject, isReady, queued: true, waiting: false })
  } finally {
    release()
    waiting?.close()
  }
}

/** By their local addresses: what is up stays so for the next try. */
const kept = new Map<string, string>()

/** Gives the pictures' addresses on the server, or nothing when one of them could not be uploaded. */
async function uploadPictures(pictures: string[], address: string, onProgress: (uploaded: number) => void) {
  for (const [index, filePath] of pictures.entries()) {
    if (!kept.has(filePath)) {
      const file = { filePath, orientation: '1' } as const
      const reply = await uploadFile<{ icon?: { url?: string } } | null | undefined>(address, file)
      if (!reply.ok) return void reportFailure(reply, { asksForLogin: true })
      const url = reply.data?.icon?.url
      if (!url) return void runtime.dialogs.toast(UPLOAD_FAILED)
      kept.set(filePath, url)
    }
    onProgress(index + 1)
  }
  return pictures.map((filePath) => kept.get(filePath)!)
}

/** What the user typed is text, and shows as typed. */
function articleMarkup(text: string, images: string[]): string {
  const typed = text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')
  const paragraph = `<p>${typed.replaceAll('\n', '<br />')}</p>`
  const picture = (address: string) =>
    `<p style="text-align: center;"><img style="max-width: 100%;" src="${address}" /></p>`
  return paragraph + images.map(picture).join('')
}
