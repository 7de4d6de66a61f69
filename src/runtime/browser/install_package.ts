import { unzipSync } from 'fflate'
import { keepPackage } from './versions'

const types: Record<string, string> = {
  html: 'text/html; charset=utf-8',
  js: 'text/javascript',
  css: 'text/css',
  svg: 'image/svg+xml',
  json: 'application/json',
  wasm: 'application/wasm',
  woff2: 'font/woff2',
  mp3: 'audio/mpeg',
  png: 'image/png',
  jpg: 'image/jpeg',
}

/** Takes a ZIP file with the built app in it. */
export async function installPackage(file: Blob, version: string) {
  // Not in a worker: where the server's policy forbids that, it would never end.
  const files = Object.entries(unzipSync(new Uint8Array(await file.arrayBuffer())))
    .filter(([path]) => !path.endsWith('/'))
    .map(([path, content]): [string, Response] => {
      const type = types[path.split('.').at(-1)!] ?? 'application/octet-stream'
      return [
        `/${path}`,
        new Response(content as Uint8Array<ArrayBuffer>, { headers: { 'Content-Type': type } }),
      ]
    })
  await keepPackage(version, files)
}
