/*
 * Installs packages, builds the app unless `--dev` is given, then runs the sample and passes on
 * its exit code.
 */
import { execSync, spawn } from 'node:child_process'
import { installPackages } from './install.mjs'

installPackages()
if (process.argv.includes('--dev')) process.env.DEV = '1'
else execSync('npx vite build --logLevel warn', { stdio: 'inherit' })
spawn(process.execPath, ['--import', 'tsx', 'sample/main.ts'], { stdio: 'inherit' }).on('exit', (code) =>
  process.exit(code ?? 0),
)
