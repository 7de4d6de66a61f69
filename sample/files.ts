/*
 * Turns a `Reply` into an HTTP response: the whole body, a part of it with 206, or 416 for a range
 * that starts past the end.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import type { Reply } from './feature'

/** The folder of the built app. */
export const dist = process.env.DIST ?? join(import.meta.dirname, '../dist')

export const HTML = 'text/html; charset=utf-8'
export const json = (value: unknown): Reply => ({ type: 'application/json', body: JSON.stringify(value) })

/** Sends a file that lies in memory, or the range of it that a player asks for. */
export function send({ type, body, maxAge }: Reply, request: IncomingMessage, response: ServerResponse) {
  // Ranges and lengths count bytes, not characters, so text is encoded first.
  const bytes = typeof body === 'string' ? Buffer.from(body) : body
  response.setHeader('Content-Type', type)
  response.setHeader('Cache-Control', maxAge ? `max-age=${maxAge}` : 'no-store')
  response.setHeader('Accept-Ranges', 'bytes')
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(request.headers.range ?? '') ?? []
  if (!from && !to) return void response.end(bytes)
  // Of 2000 bytes, `bytes=-500` gives 1500 to 1999, and `bytes=500-` gives 500 to 1999.
  const start = from ? Number(from) : Math.max(bytes.length - Number(to), 0)
  const end = from && to ? Math.min(Number(to), bytes.length - 1) : bytes.length - 1
  if (start > end) return void response.writeHead(416, { 'Content-Range': `bytes */${bytes.length}` }).end()
  response.statusCode = 206
  response.setHeader('Content-Range', `bytes ${start}-${end}/${bytes.length}`)
  // `subarray` leaves out its end, while a range includes it.
  response.end(bytes.subarray(start, end + 1))
}
