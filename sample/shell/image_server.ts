/*
 * Answers picture addresses of the `static` and `report` servers: uploads come from the memory of
 * the running server, and other addresses are drawn as SVG.
 */
import type { Feature } from '../feature'
import { DAY } from '../kit'
import { drawPicture } from '../pictures'
import { findUpload } from '../uploads'

export default {
  raw: {
    '{server:static|report}/uploads/{name:any}': ({ keys, response }) => {
      // A page among them must not run as one of the app's.
      response.setHeader('Content-Security-Policy', 'sandbox')
      return findUpload(keys.name)
    },
    '{server:static|report}/{kind}/{name:any}': ({ keys, request }) => {
      // `request.url` lacks a host, so `URL` needs a base to parse it.
      const { search } = new URL(request.url!, 'http://localhost')
      const body = drawPicture(`/${keys.kind}/${keys.name}${search}`)
      return body ? { type: 'image/svg+xml', body, maxAge: DAY } : undefined
    },
  },
} satisfies Feature
