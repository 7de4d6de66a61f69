// npm run bench -- [feature …] [options of vitest, such as -t <name>]
import { ensureChromium } from './chromium.mjs'
import { readArguments, run } from './features.mjs'
import { installPackages } from './install.mjs'

const { features, options } = readArguments()
installPackages()
ensureChromium()
const files = features.flatMap((feature) => [`bench/${feature}.bench`, `bench/${feature}/`])
const reached = await run('vitest', ['run', '--config', 'bench/vitest.config.ts', ...files, ...options])
process.exit(reached ? 0 : 1)
