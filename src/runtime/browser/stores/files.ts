/*
 * Keeps downloaded documents in the browser's cache storage, each under a slash and its path. The
 * path that `download` returns has no leading slash and is what reading, digesting, opening and
 * installing expect. `files` is undefined without service workers or storage, so callers must
 * check for it.
 */
import type { Files } from '@/runtime/types'
import { download } from '../devices/system'
import { removePackage, takesPackage } from '../versions'
import { digestOf } from './digest'
import { hasStorage } from './storage'

const store = () => caches.open('documents')

/**
 * A plain prefix match: `directory` needs its closing slash, or "doc" would also find
 * "docs/a.pdf".
 */
async function below(directory: string): Promise<Request[]> {
  const all = await (await store()).keys()
  return all.filter(({ url }) => new URL(url).pathname.startsWith(`/${directory}`))
}

export async function readFile(path: string): Promise<Blob> {
  const file = await (await store()).match(`/${path}`)
  if (!file) throw new Error(`There is no file ${path}`)
  return file.blob()
}

const canKeepFiles = 'serviceWorker' in navigator && hasStorage()

/** The app's documents lie in the browser's cache storage. */
export const files: Files | undefined = canKeepFiles
  ? {
      async download(address, directory, { signal, progress }) {
        const answer = await fetch(address, { signal, cache: 'no-store' })
        if (answer.status !== 200) throw new Error(`status ${answer.status}`)
        // A missing header gives 0, which becomes undefined: the total is unknown, not empty.
        const total = Number(answer.headers.get('Content-Length')) || undefined
        let received = 0
        const counter = new TransformStream<Uint8Array, Uint8Array>({
          transform(part, controller) {
            controller.enqueue(part)
            progress((received += part.length), total)
          },
        })
        // The name comes from the address after redirects and stays percent-encoded: "docs/" and
        // ".../v2/a%20b.pdf" give "docs/a%20b.pdf". A file of the same path is replaced.
        const path = directory + new URL(answer.url).pathname.split('/').at(-1)
        // The store takes a file as a whole: one that breaks off leaves nothing behind.
        await (await store()).put(`/${path}`, new Response(answer.body!.pipeThrough(counter)))
        return path
      },
      digest: async (path) => digestOf(await readFile(path)),
      async size(directory) {
        const paths = await below(directory)
        // The slash is cut off because `readFile` puts its own in front.
        const sizes = paths.map(async ({ url }) => (await readFile(new URL(url).pathname.slice(1))).size)
        return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
      },
      async remove(directory) {
        const documents = await store()
        for (const file of await below(directory)) await documents.delete(file)
      },
      open:
        download &&
        (async (path) => download!(await readFile(path), decodeURIComponent(path.split('/').at(-1)!))),
      takesPackage,
      removePackage,
      async installPackage(path, version) {
        const { installPackage } = await import('../install_package')
        await installPackage(await readFile(path), version)
      },
    }
  : undefined
