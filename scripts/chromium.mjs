import { execFileSync } from 'node:child_process'
import { accessSync } from 'node:fs'
import { delimiter, join } from 'node:path'

/** The browser that page tests and benchmarks drive: CHROMIUM, or the first one on the PATH. */
export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
  const places = process.env.PATH.split(delimiter).flatMap((folder) =>
    names.map((name) => join(folder, name)),
  )
  return places.find((place) => {
    try {
      accessSync(place)
      return true
    } catch {
      return false
    }
  })
}

/** Installs Debian's Chromium where that can be done without asking. */
export function ensureChromium() {
  if (findChromium()) return
  if (process.getuid?.() === 0) {
    const apt = (...args) =>
      execFileSync('apt-get', args, {
        stdio: 'inherit',
        env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      })
    apt('update', '-qq')
    apt('install', '-y', '-qq', 'chromium', 'fonts-noto-cjk')
  }
  if (!findChromium()) {
    console.error(
      'The page tests need Chromium: install it (Debian: apt install chromium) or name it in CHROMIUM.',
    )
    process.exit(1)
  }
}
