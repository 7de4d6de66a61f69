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

/** Runs in the host page before the phone: the panel's choice of a system is the browser's then. */
export const systemScript = `{
  const agents = { ios: '(iPhone; CPU iPhone OS 18_5 like Mac OS X)', android: '(Linux; Android 15; Pixel 9)' }
  const agent = agents[localStorage.getItem('sample:system')]
  if (agent) Object.defineProperty(navigator, 'userAgent', { value: 'Mozilla/5.0 ' + agent })
}`
