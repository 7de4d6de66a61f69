import { createReadStream, readFileSync, statSync } from 'node:fs'
import { createServer, type IncomingMessage, type RequestListener, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { extname, join, normalize } from 'node:path'
import settings from '../settings.json'
import type { Settings } from '../src/runtime/types'
import { answerMap } from './maps/map_service'
import { phoneScript } from './phone/build'
import { drawPicture } from './pictures'
import { Sample, type Form } from './sample'
import { playScene, systemScript } from './scenes'
import { findUpload, keepUpload } from './uploads'
import { outsidePages, webPage } from './navigation/web_pages'

const dist = process.env.DIST ?? join(import.meta.dirname, '../dist')

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.json': 'application/json',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.mp3': 'audio/mpeg',
}

/**
 * Serves the app and the sample association on one port. The association's web pages have an origin of their own,
 * as in real life: 127.0.0.1 in place of localhost.
 */
export async function startServer(port = 0, app: RequestListener = serveApp) {
  const sample = new Sample()
  const server = createServer((request, response) => {
    const { pathname, searchParams } = new URL(request.url!, 'http://localhost')
    const [, area, ...rest] = pathname.split('/')
    if (area === 'api') return void answerApi(sample, rest.join('/'), request, response)
    if (area === 'static' || area === 'report') return sendPicture(`/${rest.join('/')}`, request, response)
    if (area === 'phone.js') return void sendPhoneScript(response)
    if (area === 'wap') return sendWebPage(rest.join('/'), request, response)
    if (area === 'outside') return sendPage(outsidePages[rest.join('/')], response)
    if (area === 'map') return void response.end(JSON.stringify(answerMap(searchParams)))
    if (area === 'scene') return sendScene(sample, rest.join('/'), response)
    if (area === 'statistics') return void response.writeHead(204).end()
    if (pathname === '/' || pathname === '/index.html')
      request.headers['x-settings'] = JSON.stringify(settingsFor(request))
    app(request, response)
  })
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, resolve))
  const { port: taken } = server.address() as AddressInfo
  return { sample, server, address: `http://localhost:${taken}` }
}

function settingsFor(request: IncomingMessage): Settings {
  const here = `http://${request.headers.host}`
  const web = here.replace('localhost', '127.0.0.1')
  return {
    ...settings,
    HTTP_BASE_URL: `${here}/api/`,
    HTTP_STATIC_URL: `${here}/static`,
    HTTP_REPORT_URL: `${here}/report`,
    HTTP_WAP_URL: `${web}/wap/`,
    HTTP_VEXA_WAP_URL: `${web}/wap/`,
    HTTP_WAP_EXPOSITION_URL: `${web}/wap/exposition/`,
    HTTP_APP_STATIS_URL: `${here}/statistics/`,
    HTTP_USAGE_EVENT_URL: `${here}/statistics/events`,
    HTTP_VISIT_URL: `${here}/static/`,
    HTTP_VIDEO_URL: `${here}/static`,
    HTTP_VOD_COVER_URL_1: `${here}/static`,
    HTTP_VOD_COVER_URL_2: `${here}/static`,
    MAP_SERVICE_URL: `${here}/map`,
  }
}

async function answerApi(sample: Sample, path: string, request: IncomingMessage, response: ServerResponse) {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk)
  const { searchParams } = new URL(request.url!, 'http://localhost')
  const fields = request.method === 'GET' ? searchParams : await readForm(request, Buffer.concat(chunks))
  const session = sample.session(request.headers['--token--'] as string)
  const answer = sample.handle(request.method!, path, Object.fromEntries(fields) as Form, session)
  if (!answer) console.warn(`The sample association has no answer to ${request.method} ${path}`)
  response.writeHead(answer ? 200 : 404, {
    'Content-Type': 'application/json',
    'Cache-Control': 'no-store',
    __token__: session.token,
    __passwdKV__: JSON.stringify(session.passwordKey),
  })
  response.end(JSON.stringify(answer))
}

/** The path of a kept file takes the file's place in the form. */
async function readForm(request: IncomingMessage, body: Buffer<ArrayBuffer>) {
  const type = request.headers['content-type'] ?? ''
  if (!type.startsWith('multipart/')) return new URLSearchParams(body.toString())
  const form = await new Response(body, { headers: { 'Content-Type': type } }).formData()
  const fields = new URLSearchParams()
  for (const [name, value] of form) {
    const isFile = typeof value !== 'string'
    fields.append(
      name,
      isFile ? keepUpload({ type: value.type, data: Buffer.from(await value.arrayBuffer()) }) : value,
    )
  }
  return fields
}

function sendPicture(path: string, request: IncomingMessage, response: ServerResponse) {
  const upload = findUpload(path)
  if (upload) return void response.writeHead(200, { 'Content-Type': upload.type }).end(upload.data)
  const picture = drawPicture(path + new URL(request.url!, 'http://localhost').search)
  response.writeHead(picture ? 200 : 404, { 'Content-Type': types['.svg'], 'Cache-Control': 'max-age=86400' })
  response.end(picture)
}

function sendWebPage(path: string, request: IncomingMessage, response: ServerResponse) {
  const outside = `http://weather.localhost:${request.socket.localPort}/outside`
  response.setHeader('Access-Control-Allow-Origin', '*')
  sendPage(webPage(path, outside), response)
}

function sendPage(page: string | undefined, response: ServerResponse) {
  response.writeHead(page ? 200 : 404, { 'Content-Type': types['.html'] })
  response.end(page)
}

function sendScene(sample: Sample, name: string, response: ServerResponse) {
  const answer = playScene(sample, name, dist)
  response.writeHead(answer === undefined ? 404 : 200, { 'Cache-Control': 'no-store' })
  response.end(answer)
}

async function sendPhoneScript(response: ServerResponse) {
  response.writeHead(200, { 'Content-Type': types['.js'], 'Cache-Control': 'no-cache' })
  response.end(await phoneScript())
}

/** Puts this server's addresses into the host page, and the outside world of the phone. */
export const withSettings = (page: string, request: IncomingMessage) =>
  page
    .replace(/(<script id="settings"[^>]*>)[^<]*/, (_all, tag) => tag + request.headers['x-settings'])
    .replace('<head>', `<head><script>${systemScript}</script>`)
    .replace('</head>', '<script type="module" src="/phone.js"></script></head>')

/** The built app. */
export function serveApp(request: IncomingMessage, response: ServerResponse) {
  const { pathname } = new URL(request.url!, 'http://localhost')
  const file = join(dist, normalize(pathname === '/' ? '/index.html' : decodeURI(pathname)))
  const stats = statSync(file, { throwIfNoEntry: false })
  if (!file.startsWith(dist) || !stats?.isFile()) return void response.writeHead(404).end()
  const headers = { 'Content-Type': types[extname(file)] ?? 'application/octet-stream' }
  if (request.headers['x-settings']) {
    response.writeHead(200, { ...headers, 'Cache-Control': 'no-cache' })
    return void response.end(withSettings(readFileSync(file, 'utf8'), request))
  }
  // Built files carry a digest in their names; the documents of the pages are asked for again after a while.
  const lasting = pathname.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'max-age=60'
  response.writeHead(200, { ...headers, 'Cache-Control': lasting, 'Content-Length': stats.size })
  createReadStream(file).pipe(response)
}
