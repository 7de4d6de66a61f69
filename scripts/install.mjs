import { execSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'

/** Installs the packages on a fresh clone, and again when the lock file has changed. */
export function installPackages() {
  const lock = readFileSync('package-lock.json', 'utf8')
  const installed = 'node_modules/.installed.json'
  if (existsSync(installed) && readFileSync(installed, 'utf8') === lock) return
  console.log('Installing packages …')
  // Only what has changed, where there are packages already.
  const command = existsSync('node_modules') ? 'install --no-save' : 'ci'
  execSync(`npm ${command} --no-audit --no-fund`, { stdio: 'inherit' })
  writeFileSync(installed, lock)
}
