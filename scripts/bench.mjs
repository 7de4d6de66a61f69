import { execSync } from 'node:child_process'
import { ensureChromium } from './chromium.mjs'
import { installPackages } from './install.mjs'

installPackages()
ensureChromium()
const env = { ...process.env, EXTRA_PAGES: 'bench/pages', DIST: 'dist-bench' }
execSync('npx vite build --logLevel warn --outDir dist-bench', { stdio: 'inherit', env })
execSync('npx tsx bench/bench.ts', { stdio: 'inherit', env })
