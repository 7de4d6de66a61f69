import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

/** Chromium without its user interface, which starts and paints with less work. */
const SHELL = 'chromium-headless-shell'

const onPath = (name) =>
  process.env.PATH.split(delimiter)
    .map((folder) => join(folder, name))
    .find(existsSync)

/** The browser that page tests and benchmarks drive: CHROMIUM, or the lightest one on the PATH. */
export function findChromium() {
  const names = [SHELL, 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
  return process.env.CHROMIUM || names.map(onPath).find(Boolean)
}

/** Installs Debian's Chromium where that can be done without asking. */
export function ensureChromium() {
  if (process.env.CHROMIUM || onPath(SHELL)) return
  if (process.getuid?.() === 0 && onPath('apt-get')) {
    const apt = (...args) =>
      execFileSync('apt-get', args, {
        stdio: 'inherit',
        env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      })
    try {
      apt('update', '-qq')
      apt('install', '-y', '-qq', SHELL, 'fonts-noto-cjk')
    } catch {
      console.warn(`${SHELL} could not be installed.`)
    }
  }
  if (!findChromium()) {
    console.error(
      `The page tests need Chromium: install it (Debian: apt install ${SHELL}) or name it in CHROMIUM.`,
    )
    process.exit(1)
  }
}
