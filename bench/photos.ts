import type { RequestListener } from 'node:http'
import { send } from '../sample/files'
import { drawPicture } from '../sample/pictures'
import { startPhone, type PhoneOptions } from '../tests/pages/phone'

/**
 * A phone whose image server sends photos, as a real one does. A browser decodes those beside the page, whereas
 * it builds a document for each of the sample's drawings, on the page's own thread.
 */
export async function startPhoneWithPhotos(options?: PhoneOptions) {
  const phone = await startPhone(options)
  const easel = await phone.host.context().newPage()
  await easel.setViewportSize({ width: 750, height: 500 })
  await easel.setContent(drawPicture('/news/1.svg')!)
  const photo = { type: 'image/jpeg', body: await easel.screenshot({ type: 'jpeg' }), maxAge: 3600 }
  await easel.close()

  const [serve] = phone.server.listeners('request') as RequestListener[]
  phone.server.removeAllListeners('request').on('request', (request, response) => {
    if (/^\/static\/.*\.svg/.test(request.url!)) send(photo, request, response)
    else serve!(request, response)
  })
  return phone
}
