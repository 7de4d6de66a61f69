import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import { existsSync, readdirSync } from 'node:fs'
import { resolve } from 'node:path'
import pxToRem from 'postcss-pxtorem'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vite'
import { deployedVersion } from './build/deployed.ts'
import { iconFontFile } from './build/icon_font.ts'
import { lostModules } from './build/modules.ts'
import { oldPhones } from './build/old_phones.ts'
import { pageDocuments } from './build/pages.ts'
import { sharedFiles } from './build/shared.ts'
import project from './package.json' with { type: 'json' }

const kit = 'node_modules/vant/es'
const kitStyles = readdirSync(kit)
  .filter((name) => existsSync(`${kit}/${name}/style/index.mjs`))
  .map((name) => `vant/es/${name}/style/index`)

export default defineConfig({
  plugins: [
    pageDocuments(),
    sharedFiles(),
    lostModules(),
    oldPhones(),
    iconFontFile(),
    deployedVersion(),
    vue({ features: { optionsAPI: false } }),
    components({ dirs: [], dts: false, resolvers: [VantResolver()] }),
  ],
  worker: { plugins: () => [oldPhones()] },
  resolve: { alias: { '@': resolve(import.meta.dirname, 'src') } },
  define: { __APP_VERSION__: JSON.stringify(project.version) },
  // Styles are written in px of a 375 px wide phone and grow with the root font size, the UI kit's included.
  css: {
    postcss: {
      plugins: [
        pxToRem({ rootValue: 16, propList: ['*'], minPixelValue: 2 }),
        // It leaves out what stands within `var()`.
        {
          postcssPlugin: 'fallbacks-to-rem',
          Declaration: (style) => {
            style.value = style.value.replace(
              /(?<=var\(--[\w-]+, )[\d.]+px(?=\))/g,
              (px) => `${parseFloat(px) / 16}rem`,
            )
          },
        },
      ],
    },
  },
  // Every screen brings components of its own: found one by one, each would reload the app.
  optimizeDeps: {
    entries: ['src/**/*.{ts,vue}', '!**/*.test.ts'],
    include: ['vant/es', ...kitStyles],
  },
  build: { assetsInlineLimit: 2048 },
})
