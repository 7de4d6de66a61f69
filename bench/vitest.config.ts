import { resolve } from 'node:path'
import { defineConfig } from 'vitest/config'

const root = resolve(import.meta.dirname, '..')

export default defineConfig({
  root,
  resolve: { alias: { '@': resolve(root, 'src') } },
  test: {
    include: ['bench/**/*.bench.ts'],
    globalSetup: 'bench/setup.ts',
    // Windows slide in as they do for a user, which the page tests skip.
    env: { SLIDES: '1' },
    fileParallelism: false,
    disableConsoleIntercept: true,
    testTimeout: 300000,
    hookTimeout: 60000,
  },
})
