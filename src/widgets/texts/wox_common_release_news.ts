import type { HttpBody } from '@/core/exchange'
import type { ChangeOptions, ReadKnown } from '@/core/server'
import { runtime } from '@/runtime'
import { uploadEach, woxUploadImage } from '../pictures/wox_upload_image'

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

type Uploaded = { icon: { url: string } }

/** Posts an article by `send`. Its pictures are uploaded before, once it is certain that it has to be sent. */
export async function woxReleaseNews<Sent>(
  send: (path: string, body: HttpBody, options: ChangeOptions) => Promise<Sent>,
  article: Article,
  { releasePath, uploadPath, fields, textWithImages = true, readKeys: adds }: ReleaseTarget,
) {
  const { title, text, pictures } = article
  const body = { title, content: text, image: [] as string[], ...fields }
  const images = () => pictures.flatMap((picture) => kept.get(picture) ?? [])
  const progress = () => `图片上传中(${images().length}/${pictures.length})，请耐心等待`
  let waiting: ReturnType<typeof runtime.dialogs.waiting> | undefined

  async function upload(picture: string) {
    const options = { orientation: 1, expect: ({ icon }: Uploaded) => icon.url }
    const reply = await woxUploadImage<Uploaded>(uploadPath, picture, options)
    if (reply.ok) kept.set(picture, reply.data.icon.url)
    waiting!.setText(progress())
    return reply
  }

  async function isReady() {
    waiting = runtime.dialogs.waiting(progress())
    const left = pictures.filter((picture) => !kept.has(picture))
    await uploadEach(left, upload)
    if (images().length < pictures.length) return false
    waiting.setText('发布中，请耐心等待')
    if (textWithImages) body.content = articleMarkup(text, images())
    else body.image = images()
    return true
  }
  const subject = JSON.stringify([article, fields])
  const sent = await send(releasePath, body, { adds, subject, isReady, queued: true, waiting: false })
  waiting?.close()
  return sent
}

/** By their local addresses: what is up stays so for the next try. */
const kept = new Map<string, string>()

/**
 * An item of a list copied from Word: "1.", "（一）", "第三条" or a bullet, then its only tab. The bullets of a symbol font
 * arrive as letters.
 */
const ITEM = String.raw` *[(（第]?(?:\d{1,3}(?:[.．]\d{1,3})*|[零一二三四五六七八九十百]+|[ivx]+|[^\s\d\p{Script=Han}])[)）章节条款项]?[.．、:：]? *\t[^\t\n]*(?:\n|$)`

/** Lines with tabs, as copied from a table. One that only indents a line makes none. */
const TABLE = new RegExp(String.raw`(?:^|\n)(?!${ITEM})(.*\S *\t.*\S.*(?:\n.*\t.*)*)(?:\n|$)`, 'u')

/** What the user typed is text, and shows as typed. */
function articleMarkup(text: string, images: string[]): string {
  const typed = text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')
  const paragraph = (lines: string) => `<p>${lines.replaceAll('\n', '<br />')}</p>`
  const row = (line: string) => `<tr><td>${line.replaceAll('\t', '</td><td>')}</td></tr>`
  const table = (lines: string) => `<table>${lines.split('\n').map(row).join('')}</table>`
  const picture = (address: string) =>
    `<p style="text-align: center;"><img style="max-width: 100%;" src="${address}" /></p>`
  const parts = typed.split(TABLE).map((part, index) => (index % 2 ? table(part) : part && paragraph(part)))
  return [...parts, ...images.map(picture)].join('')
}
