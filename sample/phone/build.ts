import { join } from 'node:path'
import { build, type Rolldown } from 'vite'

let script: Promise<string> | undefined

/** The outside world of the phone as one script for the host page. */
export const phoneScript = () => (script ??= bundle())

async function bundle() {
  const [result] = (await build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    build: { write: false, lib: { entry: join(import.meta.dirname, 'main.ts'), formats: ['es'] } },
  })) as Rolldown.RolldownOutput[]
  return result!.output[0].code
}
