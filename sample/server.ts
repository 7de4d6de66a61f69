/*
 * Puts a sample association behind an HTTP server that also delivers the app. A request passes
 * through compression and then goes to the API, to a raw or web page of a feature, or to the app,
 * in that order; sockets come in by the upgrade event instead. Links to the association's public
 * web site are rewritten to this server on the way out, and the start page receives settings with
 * this server's addresses. The association lives as long as its server: closing the one closes the
 * other.
 */
import compression from 'compression'
import { readFileSync } from 'node:fs'
import { createServer, type IncomingMessage, type RequestListener, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { constants } from 'node:zlib'
import sirv from 'sirv'
import { WebSocketServer } from 'ws'
import settings from '../settings.json'
import { webPageByMouse } from '../src/runtime/dragging'
import type { Settings } from '../src/runtime/types'
import { Failure, type Feature, type Origins, type Page, type RawVisit } from './feature'
import { dist, HTML, send } from './files'
import { features as allFeatures } from './find_features'
import { readForm } from './form'
import { systemScript } from './phone/build'
import { createRouter } from './router'
import { originsOf, Sample } from './sample'

const compress = compression({
  brotli: { params: { [constants.BROTLI_PARAM_QUALITY]: 6 } },
  // A range counts bytes of the file as it is stored, so a compressed body would not fit the
  // positions that the answer names.
  filter: (request, response) => !request.headers.range && compression.filter(request, response),
}) as (request: IncomingMessage, response: ServerResponse, next: () => void) => void

/**
 * `request.url` has no host, so one is lent to `URL`; '/wap/a.html?x=1' becomes 'wap/a.html'. A
 * broken percent sign throws a URIError, which ends as a 404 below.
 */
const pathOf = (request: IncomingMessage) =>
  decodeURIComponent(new URL(request.url!, 'http://localhost').pathname.slice(1))

/**
 * Serves the app and the sample association on one port. The association's web pages have an origin of their own,
 * as in real life: 127.0.0.1 in place of localhost.
 */
export async function startServer(port = 0, app: RequestListener = serveApp, features = allFeatures) {
  const sample = new Sample(features)
  // One router knows the raw pages of all features, and web and outside pages under a prefix of
  // their own.
  const findRaw = createRouter(
    features.flatMap(({ raw, web, outside }) => [raw, asRaw('wap', web), asRaw('outside', outside)]),
  )

  async function serve(request: IncomingMessage, response: ServerResponse) {
    const path = pathOf(request)
    const origins = originsOf(request.headers.host!)
    if (path.startsWith('api/')) return answerApi(sample, path.slice('api/'.length), request, response)
    // The app runs on another origin than these pages and could not read them without this header.
    // It is set before the page is looked up, so it goes out with whatever answer follows.
    if (path.startsWith('wap/')) response.setHeader('Access-Control-Allow-Origin', '*')
    const raw = findRaw(path)
    if (raw) {
      const form = await readForm(request)
      const reply = await raw.handler({ sample, path, keys: raw.keys, form, origins, request, response })
      // A handler that returns nothing has either begun the answer itself or found no page;
      // whether headers went out tells the two apart.
      if (reply) send(reply, request, response)
      else if (!response.headersSent) response.writeHead(404).end()
      return
    }
    if (path === '' || path === 'index.html')
      request.headers['x-settings'] = JSON.stringify(settingsFor(origins, features))
    app(request, response)
  }

  const server = createServer((request, response) =>
    compress(request, response, () =>
      serve(request, response).catch((error) => {
        // A `Failure` or an undecodable path counts as a page not found and is not logged. Other
        // errors are logged, unless the visitor has already gone.
        const isMissing = error instanceof Failure || error instanceof URIError
        if (!isMissing && !response.destroyed) console.error(`${request.method} ${request.url}`, error)
        // Once headers are out the status cannot change, so breaking the connection is the way
        // left to show that the answer is incomplete.
        if (response.headersSent) response.destroy()
        else response.writeHead(isMissing ? 404 : 500).end()
      }),
    ),
  )
  acceptSockets(server, sample)

  // The association ends with its server, which open sockets would otherwise keep from closing.
  const close = server.close.bind(server)
  // Closing the association first ends the sockets. The result is that of the original `close`,
  // the server, so that calls can be chained to it.
  server.close = (done) => (sample.close(), close(done))

  // Without the error listener a port in use would leave this promise waiting instead of failing
  // the start.
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, resolve))
  const { port: taken } = server.address() as AddressInfo
  return { sample, server, address: `http://localhost:${taken}` }
}

function settingsFor(origins: Origins, features: Feature[]): Settings {
  const { app, web } = origins
  const addresses: Partial<Settings> = {
    HTTP_BASE_URL: `${app}/api/`,
    HTTP_STATIC_URL: `${app}/static`,
    HTTP_REPORT_URL: `${app}/report`,
    HTTP_WAP_URL: `${web}/wap/`,
    HTTP_VEXA_WAP_URL: `${web}/wap/`,
    HTTP_WAP_EXPOSITION_URL: `${web}/wap/exposition/`,
    HTTP_APP_STATIS_URL: `${app}/statistics/`,
    HTTP_USAGE_EVENT_URL: `${app}/statistics/events`,
    HTTP_VISIT_URL: `${app}/static/`,
    HTTP_VIDEO_URL: `${app}/static`,
    HTTP_VOD_COVER_URL_1: `${app}/static`,
    HTTP_VOD_COVER_URL_2: `${app}/static`,
  }
  // Later sources win: the file, then this server's addresses, then each feature in its order. The
  // empty object in front keeps the imported settings unchanged, and a feature without settings
  // adds nothing.
  return Object.assign({}, settings, addresses, ...features.map((feature) => feature.settings?.(origins)))
}

/** The association's web site is named as in real life. Here it is this server's. */
const withOwnLinks = (text: string, { web }: Origins) =>
  text.replaceAll('https://m.vexa.example/', `${web}/wap/`)

/** The association's server writes a record without members as an empty list. */
const isEmptyRecord = (value: unknown) =>
  value instanceof Object && Object.values(value).every((member) => member === undefined)

async function answerApi(sample: Sample, path: string, request: IncomingMessage, response: ServerResponse) {
  // The phone only looks whether anybody answers.
  if (request.method === 'HEAD') return void response.end()
  const form = await readForm(request)
  const session = sample.session(request.headers['--token--'] as string)
  const origins = originsOf(request.headers.host!)
  // The request is carried out before `travel` delays or loses the answer, so its effects remain
  // even when the phone hears nothing.
  const answer = sample.handle(request.method!, path, form, session, origins)
  if (!answer) console.warn(`The sample association has no answer to ${request.method} ${path}`)
  // The replacer sees a record before its members, so { a: {} } becomes { a: [] } and not an empty
  // list as a whole. null is no `Object` and stays.
  const body = JSON.stringify(answer ?? null, (_name, value) => (isEmptyRecord(value) ? [] : value))
  // A lost answer promises two bytes, sends one and ends the connection, so the client's reading
  // fails.
  if (!(await sample.travel(path))) {
    // A browser asks again by itself when a connection breaks before the first byte.
    response.writeHead(200, { 'Cache-Control': 'no-store', 'Content-Length': 2 })
    response.write('{')
    return void response.socket?.end()
  }
  response.statusCode = answer ? 200 : 404
  response.setHeader('Content-Type', 'application/json')
  response.setHeader('Cache-Control', 'no-store')
  response.setHeader('__token__', session.token)
  response.setHeader('__passwdKV__', JSON.stringify(session.passwordKey))
  // Links are exchanged in the finished text and so are reached however deep they lie in the data.
  response.end(withOwnLinks(body, origins))
}

/**
 * Turns pages into raw handlers, with the area put before the path: 'trial-{key}.html' becomes
 * 'wap/trial-{key}.html'. A page may be a text or a function, and one that gives undefined ends as
 * a 404 in `serve`.
 */
function asRaw(area: 'wap' | 'outside', pages: Record<string, Page> = {}): Feature['raw'] {
  const handlerOf = (page: Page) => (visit: RawVisit) => {
    const body = typeof page === 'string' ? page : page(visit)
    if (body === undefined) return
    // The app brings it along only to pages that it may read.
    const isInPhone = visit.request.headers['sec-fetch-dest'] === 'iframe'
    return { type: HTML, body: withOwnLinks(body, visit.origins) + (isInPhone ? webPageByMouse : '') }
  }
  return Object.fromEntries(Object.entries(pages).map(([path, page]) => [`${area}/${path}`, handlerOf(page)]))
}

function acceptSockets(server: ReturnType<typeof createServer>, sample: Sample) {
  const find = createRouter(sample.features.map(({ sockets }) => sockets))
  const sockets = new WebSocketServer({ noServer: true })
  // `terminate` cuts a socket without waiting for the other side to agree.
  sample.onClose(() => sockets.clients.forEach((socket) => socket.terminate()))
  server.on('upgrade', (request, connection, head) => {
    const path = new URL(request.url!, 'http://localhost').pathname.slice(1)
    const route = find(path)
    if (!route) return void connection.destroy()
    sockets.handleUpgrade(request, connection, head, async (socket) => {
      socket.on('error', () => socket.terminate())
      // Nothing is read while the handler starts, since a message that came before its listeners
      // would be lost. Reading goes on once the handler's promise is fulfilled, so a handler must
      // not wait for a message before it returns.
      socket.pause()
      try {
        const origins = originsOf(request.headers.host!)
        await route.handler(socket, {
          sample,
          path,
          keys: route.keys,
          form: await readForm(request),
          origins,
        })
        socket.resume()
      } catch (error) {
        if (!(error instanceof Failure)) console.error(request.url, error)
        socket.terminate()
      }
    })
  })
}

/** Puts this server's addresses into the host page, and the outside world of the phone. */
export const withSettings = (page: string, request: IncomingMessage) =>
  page
    .replace(/(<script id="settings"[^>]*>)[^<]*/, (_all, tag) => tag + request.headers['x-settings'])
    .replace('<head>', `<head><script>${systemScript}</script>`)
    .replace('</head>', '<script type="module" src="/phone.js"></script></head>')

// `dev` looks a file up when it is asked for, and so finds a newer build.
const serveBuilt = sirv(dist, {
  dev: true,
  etag: true,
  extensions: [],
  // Built files carry a digest in their names; the documents of the pages are asked for again after a while.
  setHeaders: (response, path) =>
    response.setHeader(
      'Cache-Control',
      path.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'max-age=60',
    ),
})

/** The built app. */
export function serveApp(request: IncomingMessage, response: ServerResponse) {
  // `serve` sets this header for the start page; other requests get the built files as they are.
  if (!request.headers['x-settings']) return serveBuilt(request, response)
  // The page is read anew for every request, so a newer build shows without a restart.
  const page = withSettings(readFileSync(join(dist, 'index.html'), 'utf8'), request)
  response.writeHead(200, { 'Content-Type': HTML, 'Cache-Control': 'no-cache' }).end(page)
}
