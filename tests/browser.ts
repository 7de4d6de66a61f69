import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { findChromium } from '../scripts/chromium.mjs'

declare module 'vitest' {
  interface ProvidedContext {
    browser: string
  }
}

/** One browser for all page tests; every phone in it has a context of its own. */
export default async function launchBrowser(project: TestProject) {
  const server = await chromium.launchServer({ executablePath: findChromium() })
  project.provide('browser', server.wsEndpoint())
  return () => server.close()
}
