import { execSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

/** Installs the packages on a fresh clone, and again when the lock file has changed. */
export function installPackages() {
  const installed = 'node_modules/.package-lock.json'
  if (existsSync(installed) && statSync(installed).mtimeMs >= statSync('package-lock.json').mtimeMs) return
  console.log('Installing packages …')
  execSync('npm ci --no-audit --no-fund', { stdio: 'inherit' })
}
