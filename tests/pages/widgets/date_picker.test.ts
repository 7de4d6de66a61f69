/*
 * Bundles the date picker in memory, puts it into a page that is already running and turns its
 * drums with the mouse. `pickerScript` yields the style and the script; the script collects each
 * reported date in `window.dates`, from which the test reads the latest. Every turn starts from
 * the date the one before it left, so the order of the expectations matters.
 */
import vue from '@vitejs/plugin-vue'
import { resolve } from 'node:path'
import { expect, test } from 'vitest'
import { build, type Rolldown } from 'vite'
import { startPhone } from '../phone'

/** No page has the picker yet: it is shown over one that is there. */
async function pickerScript() {
  // The entry exists only as this text: the plugin below claims the id `entry` and loads the text
  // for it.
  const entry = `
    import { createApp, h } from 'vue'
    import Picker from '@/widgets/forms/VexaDateRangePicker.vue'
    window.dates = []
    const place = document.body.appendChild(document.createElement('div'))
    place.style.cssText = 'position:fixed;inset:auto 0 0'
    createApp(() => h(Picker, { onChange: (parts, date) => window.dates.push(date) })).mount(place)`
  const { output } = (await build({
    configFile: false,
    logLevel: 'warn',
    plugins: [
      vue(),
      {
        name: 'entry',
        resolveId: (id) => (id === 'entry' ? id : undefined),
        load: (id) => (id === 'entry' ? entry : undefined),
      },
    ],
    resolve: { alias: { '@': resolve('src') } },
    build: { write: false, rolldownOptions: { input: 'entry' } },
  })) as Rolldown.RolldownOutput
  // With `write: false` the build returns its files instead of storing them, and the entry chunk
  // comes first.
  const style = output.find(({ fileName }) => fileName.endsWith('.css')) as Rolldown.OutputAsset
  return { style: String(style.source), script: output[0].code }
}

test('a finger turns the drums, whose days end with the month', async () => {
  const [phone, { style, script }] = await Promise.all([startPhone({ isOwn: true }), pickerScript()])
  // Months count from zero, so this is 31 March, the date the picker must start with; the clock is
  // therefore set before the script loads.
  await phone.host.clock.setFixedTime(new Date(2024, 2, 31))
  const frame = phone.host.frame('wox_common_error')!
  await frame.addStyleTag({ content: style })
  await phone.host.route('**/picker.js', (route) =>
    route.fulfill({ body: script, contentType: 'text/javascript' }),
  )
  await frame.addScriptTag({ url: '/picker.js', type: 'module' })
  await frame.locator('.drum').first().waitFor()
  const dates = () => frame.evaluate(() => (window as any).dates as string[])
  expect(await dates()).toEqual(['20240331'])

  /** Pulls a drum up by so many rows. */
  const turn = async (drum: number, rows: number) => {
    // A drum shows three rows, so one row is a third of its height.
    const box = (await frame.locator('.drum').nth(drum).boundingBox())!
    const { mouse } = phone.host
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
    await mouse.move(x, y)
    await mouse.down()
    await mouse.move(x, y - rows * (box.height / 3), { steps: 3 })
    await mouse.up()
    return (await dates()).at(-1)
  }
  // 1.3 rows down count as one: March turns to February, and day 31 becomes 29 in a leap year.
  expect(await turn(1, -1.3)).toBe('20240229')
  // 0.7 of a row counts as a whole one, and in 2025 February ends with 28.
  expect(await turn(0, 0.7)).toBe('20250228')
  expect(await turn(2, 4)).toBe('20250228')
  expect(await turn(1, 1)).toBe('20250328')
  expect(await turn(2, 9)).toBe('20250331')
  // Twenty rows back from 2025 stop at 2019, the first year on the drum.
  expect(await turn(0, -20)).toBe('20190331')
})
