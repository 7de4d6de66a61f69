import { resolve } from 'node:path'
import { defineConfig } from 'vitest/config'

const src = resolve(import.meta.dirname, 'src')
const phone = resolve(import.meta.dirname, 'tests/phone.ts')

export default defineConfig({
  test: {
    silent: 'passed-only',
    // Every file with page tests has a browser, which keeps more than one core busy.
    maxWorkers: '60%',
    projects: [
      {
        define: { __APP_VERSION__: '"test"' },
        resolve: {
          alias: [
            { find: /^@\/runtime$/, replacement: phone },
            { find: '@', replacement: src },
          ],
        },
        test: { name: 'modules', include: ['src/**/*.test.ts', 'sample/**/*.test.ts'] },
      },
      {
        resolve: { alias: { '@': src } },
        test: {
          name: 'pages',
          include: ['tests/pages/**/*.test.ts'],
          testTimeout: 30000,
          // A busy machine can miss a moment on the screen; the report marks what took two tries.
          retry: 1,
        },
      },
    ],
  },
})
