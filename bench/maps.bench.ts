/*
 * Measures the map picker while it is dragged, and the opening of the query page from the tools.
 */
import { test } from 'vitest'
import { startPhone } from '../tests/pages/phone'
import { median, opensQuickly, report } from './measure'

/** Runs in the page: the frames that come too late while the map is dragged in a wide circle for two seconds. */
async function droppedFrames(map: Element) {
  const send = (type: string, turn: number) =>
    map.dispatchEvent(
      new MouseEvent(type, { bubbles: true, clientX: 400 * Math.cos(turn), clientY: 400 * Math.sin(turn) }),
    )
  let [dropped, turn] = [0, 0]
  send('mousedown', turn)
  let last = await new Promise<number>(requestAnimationFrame)
  const before = map.querySelector<HTMLElement>('.leaflet-map-pane')!.style.transform
  for (const end = last + 2000; last < end;) {
    // On a radius of 400 pixels, 0.03 radians move the mouse by about 12 pixels a frame.
    send('mousemove', (turn += 0.03))
    const now = await new Promise<number>(requestAnimationFrame)
    // A gap of 50 ms spans three frames of 16.7 ms, so two were dropped. The maximum keeps a very
    // short gap from counting as -1.
    dropped += Math.max(0, Math.round((now - last) / (1000 / 60)) - 1)
    last = now
  }
  send('mouseup', turn)
  // A map that ignores the mouse would drop no frames and pass, hence the error.
  if (map.querySelector<HTMLElement>('.leaflet-map-pane')!.style.transform === before)
    throw new Error('The map has not moved')
  return dropped
}

test('the map is dragged', async () => {
  const phone = await startPhone()
  const picker = await phone.open('tools_track_map_location')
  await picker.getByText('北京市').waitFor()
  await phone.host.waitForTimeout(1000)
  const runs: number[] = []
  for (let round = 0; round < 3; round++) runs.push(await picker.locator('.map-area').evaluate(droppedFrames))
  // With a reach of 0, at least two of the three runs must drop nothing.
  report('dragged map: frames dropped of 120', median(runs), 0, runs.join(', '))
})

test('the query page opens, although it preloads the picker', async () => {
  const phone = await startPhone()
  const tools = await phone.open('my_tools')
  await opensQuickly(phone, {
    kind: 'title bar with content page',
    tap: tools.getByText('赛线查看'),
    shows: ['tools_track_query_sub', '.block'],
  })
})
