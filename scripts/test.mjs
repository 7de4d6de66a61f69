import { spawn } from 'node:child_process'
import { ensureChromium } from './chromium.mjs'
import { installPackages } from './install.mjs'

installPackages()
ensureChromium()

const run = (name, ...args) =>
  new Promise((resolve) => {
    const child = spawn('npx', [name, ...args], { stdio: 'inherit', shell: process.platform === 'win32' })
    child.on('exit', (code) => resolve(code === 0))
  })

const checks = [
  run('vue-tsc', '--noEmit', '-p', '.'),
  run('oxlint', '--quiet'),
  run('prettier', '--check', '--cache', '--log-level', 'warn', '.'),
]
const built = await run('vite', 'build', '--logLevel', 'warn')
const passed = await Promise.all([...checks, built && run('vitest', 'run', ...process.argv.slice(2))])
process.exit(passed.every(Boolean) ? 0 : 1)
