import type { Routes } from './sample'

interface Upload {
  type: string
  data: Buffer
}

const uploads: Upload[] = []

/** Keeps an uploaded file as long as the server runs; gives its path on the image server. */
export function keepUpload(upload: Upload): string {
  return `/uploads/${uploads.push(upload)}`
}

/** For pictures that come as data addresses in a form field. */
export function keepDataUrl(address: string): string {
  const [head = '', data = ''] = address.split(',')
  return keepUpload({
    type: /^data:([^;]+)/.exec(head)?.[1] ?? 'image/jpeg',
    data: Buffer.from(data, 'base64'),
  })
}

export const findUpload = (path: string) =>
  path.startsWith('/uploads/') ? uploads[Number(path.slice('/uploads/'.length)) - 1] : undefined

/** The pictures of articles. The server has put the path of the kept file into the form in the file's place. */
export const articleImages = (): Routes => ({
  // These become part of an article's text, where they need an address that leads to them from any page.
  'POST {author}-manager-image.html': ({ form }) => ({ icon: { url: `/static${form.myfile}` } }),
  'POST culture-image.html': ({ form }) => ({ icon: { url: `/static${form.myfile}` } }),
  'POST proposal-image.html': ({ form }) => ({ icon: { url: form.myfile } }),
})
