// npm run screens -- [feature …] [--width 375] [--height 664] [--font 0-3] [--refused] [--only <part of a line's name>]
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { parseArgs } from 'node:util'
import { ensureChromium, findChromium } from './chromium.mjs'
import { readArguments, run, toursOf } from './features.mjs'
import { installPackages } from './install.mjs'

const PER_SHEET = 10
const COLUMNS = 5

const { features, options } = readArguments()
const text = { type: 'string' }
const { values } = parseArgs({
  args: options,
  options: { width: text, height: text, font: text, only: text, refused: { type: 'boolean' } },
})
// By default as much as a browser leaves of a usual phone.
const { width = '375', height = '664', font, only, refused } = values
installPackages()
ensureChromium()

const folder = mkdtempSync(join(tmpdir(), 'screens-'))
/**
 * Without features the filter matches every tour; features without a tour give an empty list.
 */
const tables = features.length ? features.flatMap(toursOf) : ['/tour.test.ts']
const env = {
  FEATURES: features.join(','),
  SCREENS: JSON.stringify({ folder, width: Number(width), height: Number(height), fontSize: font, refused }),
}
const limits = ['--maxWorkers=2', '--reporter=dot', ...(only ? ['-t', only] : [])]
/**
 * The length is checked first because vitest without a filter would run all tests.
 */
const isWhole = tables.length > 0 && (await run('vitest', ['run', ...tables, ...limits], env))
/**
 * The run leaves a JSON file and a PNG of the same name for each screen. Both are read into memory
 * here, so the folder can go before the sheets are made.
 */
const screens = readdirSync(folder)
  .filter((file) => file.endsWith('.json'))
  .toSorted()
  .map((file) => ({
    ...JSON.parse(readFileSync(join(folder, file), 'utf8')),
    picture: readFileSync(join(folder, file.replace(/json$/, 'png')), 'base64'),
  }))
rmSync(folder, { recursive: true })
for (const { name, faults } of screens) for (const fault of faults) console.log(`${name}: ${fault}`)
if (screens.length) await saveSheets()
else
  console.error('There is no screen to show: is there a line for it in tests/pages/<feature>/tour.test.ts?')
// Succeeds only when the tests passed and at least one screen was taken.
process.exit(isWhole && screens.length ? 0 : 1)

async function saveSheets() {
  // Takes `values.width` and `values.height`, not the defaults, so only sizes asked for show in
  // the name: feature `a/b` with `--height 800` gives `a-b-high800`.
  const title = [
    features.join('+').replaceAll('/', '-') || 'all',
    values.width,
    values.height && `high${height}`,
    font && `font${font}`,
  ]
  const name = [...title, refused && 'refused', only && 'some'].filter(Boolean).join('-')
  mkdirSync('screens', { recursive: true })
  // A new run may have fewer sheets than the last. The dot after the name spares others: clearing
  // `all` leaves `all-320.1.png`.
  for (const old of readdirSync('screens')) if (old.startsWith(`${name}.`)) rmSync(join('screens', old))

  // Imported only here, as a static import would be resolved before `installPackages` has run.
  const { chromium } = await import('playwright-core')
  const browser = await chromium.launch({ executablePath: findChromium() })
  const page = await browser.newPage()
  for (let first = 0; first < screens.length; first += PER_SHEET) {
    // 23 screens make sheets 1, 2 and 3, with 10, 10 and 3 screens.
    const path = `screens/${name}.${first / PER_SHEET + 1}.png`
    await page.setContent(sheetOf(screens.slice(first, first + PER_SHEET)))
    await page.locator('body').screenshot({ path })
    console.log(path)
  }
  await browser.close()
}

function sheetOf(screens) {
  // The ampersand goes first; otherwise the one in `&lt;` would be escaped again.
  const escape = (text) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')
  const figures = screens.map(
    ({ name, faults, picture }) =>
      `<figure><figcaption>${escape(name)}<b>${escape(faults.join('; '))}</b></figcaption>` +
      `<img src="data:image/png;base64,${picture}"></figure>`,
  )
  // A sheet with fewer screens than COLUMNS gets only as many columns, and so no empty space at
  // its side.
  return `<style>
    body { display: grid; grid-template-columns: repeat(${Math.min(COLUMNS, screens.length)}, ${width}px); gap: 12px;
      align-items: end; width: max-content; margin: 0; padding: 12px; color: #fff; background: #333; }
    figure { margin: 0; font: 16px/1.3 sans-serif; overflow-wrap: anywhere; }
    b { display: block; margin-bottom: 4px; color: #ff8a80; }
    img { display: block; }
  </style>${figures.join('')}`
}
