import type { Plugin } from 'vite'

/** The UI kit's icon font comes inside its styles, which every page would read anew: it goes into a file. */
export function iconFontFile(): Plugin {
  return {
    name: 'icon-font-file',
    apply: 'build',
    generateBundle(_options, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== 'asset' || !file.fileName.endsWith('.css')) continue
        file.source = `${file.source}`.replace(
          /url\(data:font\/woff2;[^,]*,([^)]+)\)/g,
          (_url, font: string) => {
            const name = this.emitFile({
              type: 'asset',
              name: 'icons.woff2',
              source: Buffer.from(font, 'base64'),
            })
            return `url(/${this.getFileName(name)})`
          },
        )
      }
    },
  }
}
