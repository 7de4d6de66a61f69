import { resolve } from 'node:path'
import { defineConfig } from 'vitest/config'
import { secondTries } from './tests/second_tries.ts'

const src = resolve(import.meta.dirname, 'src')
const phone = resolve(import.meta.dirname, 'tests/phone.ts')

export default defineConfig({
  test: {
    silent: 'passed-only',
    reporters: ['default', secondTries],
    // Every file with page tests has a browser, which keeps more than one core busy.
    maxWorkers: '60%',
    experimental: { fsModuleCache: true },
    projects: [
      {
        define: { __APP_VERSION__: '"test"' },
        resolve: {
          alias: [
            { find: /^@\/runtime$/, replacement: phone },
            { find: '@', replacement: src },
          ],
        },
        test: {
          name: 'modules',
          include: ['src/**/*.test.ts', 'sample/**/*.test.ts', 'tests/*.test.ts', 'build/*.test.ts'],
          // The first test that needs the sample's races makes them: seconds of work on a busy machine.
          testTimeout: 30000,
        },
      },
      {
        resolve: { alias: { '@': src } },
        test: {
          name: 'pages',
          include: ['tests/pages/**/*.test.ts'],
          globalSetup: 'tests/build_app.ts',
          testTimeout: 60000,
          hookTimeout: 60000,
          // A busy machine can miss a moment on the screen; the report names what took two tries.
          retry: 1,
        },
      },
    ],
  },
})
