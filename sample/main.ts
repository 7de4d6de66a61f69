/*
 * Starts the server on `PORT`, or 4000, and prints its address. With `DEV` set, requests go
 * through Vite, which serves the sources; otherwise no app is passed.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { startServer, withSettings } from './server'

const port = Number(process.env.PORT ?? 4000)
const app = process.env.DEV ? await developApp() : undefined
const { address } = await startServer(port, app).catch((error) => {
  if (error.code !== 'EADDRINUSE') throw error
  console.error(`Port ${port} is taken. PORT=${port + 10} names another.`)
  process.exit(1)
})
console.log(`\n  Vexa协会: ${address}\n`)

/** The app as its sources stand, reloading with every change. */
async function developApp() {
  // Imported here so that a start without `DEV` doesn't load Vite.
  const { createServer } = await import('vite')
  const vite = await createServer({
    server: { middlewareMode: true, hmr: { port: port + 1 } },
    appType: 'custom',
  })
  return (request: IncomingMessage, response: ServerResponse) =>
    vite.middlewares(request, response, async () => {
      // Reached when Vite has no answer; only requests with this header get the page.
      if (!request.headers['x-settings']) return response.writeHead(404).end()
      const { readFileSync } = await import('node:fs')
      const page = await vite.transformIndexHtml('/', readFileSync('index.html', 'utf8'))
      response.setHeader('Content-Type', 'text/html; charset=utf-8')
      response.end(withSettings(page, request))
    })
}
