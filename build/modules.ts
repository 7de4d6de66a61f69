import type { Plugin } from 'vite'

/** Around every `import()` of the built app stands `src/runtime/modules.ts`, which is told what files the module needs. */
export const lostModules = (): Plugin => ({
  name: 'lost-modules',
  apply: 'build',
  enforce: 'pre',
  config: () => ({
    build: {
      modulePreload: {
        polyfill: false,
        resolveDependencies: (file, files, { hostType }) =>
          hostType === 'js' ? [...new Set([file, ...files])] : files,
      },
    },
  }),
  load: (id) =>
    id === '\0vite/preload-helper.js'
      ? "export { importModule as __vitePreload } from '/src/runtime/modules.ts'"
      : undefined,
})
