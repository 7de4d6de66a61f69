import type { IncomingMessage } from 'node:http'
import { buffer } from 'node:stream/consumers'
import qs from 'qs'
import type { Form } from './feature'
import { keepUpload } from './uploads'

/** The fields of the query and of the body. The path of a kept file takes the file's place. */
export async function readForm(request: IncomingMessage): Promise<Form> {
  const fields = new URL(request.url!, 'http://localhost').searchParams
  const type = request.headers['content-type'] ?? ''
  const body = request.method === 'GET' ? Buffer.alloc(0) : await buffer(request)
  const sent = type.startsWith('multipart/')
    ? await new Response(new Uint8Array(body), { headers: { 'Content-Type': type } }).formData()
    : new URLSearchParams(body.toString())
  for (const [name, value] of sent) {
    if (typeof value === 'string') fields.append(name, value)
    else fields.append(name, keepUpload(value.type, Buffer.from(await value.arrayBuffer()), value.name))
  }
  const limits = { depth: 10, arrayLimit: 10000, parameterLimit: Infinity }
  return withKeys(qs.parse(fields.toString(), { ...limits, allowSparse: true }))
}

/** Numbers that don't count up from 0 are keys, as in `transport[207]`. */
function withKeys(value: any): any {
  if (typeof value !== 'object') return value
  const entries = Object.entries(value).map(([key, member]) => [key, withKeys(member)])
  const isList = Array.isArray(value) && entries.length === value.length
  return isList ? entries.map(([, member]) => member) : Object.fromEntries(entries)
}
