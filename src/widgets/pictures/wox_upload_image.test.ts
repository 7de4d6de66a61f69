/*
 * Checks under which file name a picked file goes out, and that a run of uploads stops when the
 * login has ended. The real fetch still reads blob addresses, while the stub keeps the form of
 * every other request.
 */
import { phone } from '../../../tests/phone'
import { FetchingUpload } from '../../../tests/upload'
import { afterEach, expect, test, vi } from 'vitest'
import { replyOf } from '@/core/server'
import { uploadEach, woxUploadImage } from './wox_upload_image'

afterEach(() => vi.unstubAllGlobals())

// An empty type has nothing after a slash, so its ending falls back to jpeg.
test.each([
  ['image/jpeg', 'myfile.jpeg'],
  ['video/quicktime', 'myfile.mov'],
  ['video/3gpp', 'myfile.3gp'],
  ['', 'myfile.jpeg'],
])('a file of the kind "%s" goes out as %s', async (type, name) => {
  phone.reset()
  const realFetch = fetch
  let sent: FormData | undefined
  vi.stubGlobal('XMLHttpRequest', FetchingUpload)
  vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
    if (address.startsWith('blob:')) return realFetch(address)
    sent = options!.body as FormData
    return Response.json({ code: 0 })
  })
  await woxUploadImage('upload.html', URL.createObjectURL(new Blob([''], { type })))
  expect((sent!.get('myfile') as File).name).toBe(name)
})

test.each([300, 302])('the files after one that needs a login (%i) would be refused, too', async (code) => {
  phone.reset()
  const upload = vi.fn(async () => replyOf({ code, data: null }))
  await uploadEach(['one', 'other'], upload)
  expect(upload).toHaveBeenCalledOnce()
  // Both files leave `notUp` without a reason, so no closing alert follows the toast.
  expect([phone.toasts.length, phone.dialogs]).toEqual([1, []])
})
