/** Films the sample association's clips anew: `npx tsx scripts/make_clips.ts`. Each ends where it begins. */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { times } from '../sample/kit'
import { CLIP_RATE, CLIP_SECONDS, CLIPS, clipFile, type Clip } from '../sample/live/clips'
import { flyingPigeon } from '../sample/pictures/flight'
import { randomOf, svg } from '../sample/pictures/kit'
import { standingPigeon } from '../sample/pictures/pigeon'
import { flock, landscape, loftHouse, truck } from '../sample/pictures/scenery'
import { findChromium } from './chromium.mjs'

/**
 * Counts in whole turns: wave(0) is 0, wave(0.25) is 1. A scene closes its loop because whole
 * multiples of time bring every value back at time 1.
 */
const wave = (turns: number) => Math.sin(turns * 2 * Math.PI)
const at = (x: number, y: number, scale: number | string, drawing: string) =>
  `<g transform="translate(${x} ${y})scale(${scale})">${drawing}</g>`

/** Birds that beat their wings; `way` gives each its place and its scale. */
function birds(count: number, time: number, way: (chance: () => number) => [number, number, string]) {
  // Made anew for each frame, so a bird keeps its course only as long as equal counts give equal
  // sequences and `way` draws in the same order.
  const chance = randomOf(count)
  // Twenty beats a clip, a whole number for the loop; the index shifts the phase, so that the
  // birds don't beat as one.
  const bird = (index: number) => `<use href="#${wave(time * 20 + index * 0.37) > 0 ? 'bu' : 'bd'}"/>`
  const all = times(count, (index) => at(...way(chance), bird(index)))
  return `${flock(chance, '')}<g fill="#33404e">${all.join('')}</g>`
}

/** The picture of 800 by 450, or upright, at a time from 0 up to 1. */
const scenes: Record<Clip, (time: number) => string> = {
  release: (time) =>
    landscape(3, 800, 450, 'plain') +
    birds(46, time, (chance) => {
      // Each bird flies its course twice a clip, from 0 up to 1: a chance of 0.3 at time 0.4 gives
      // 1.1, and so 0.1.
      const way = (time * 2 + chance()) % 1
      const [from, rise, size] = [380 + chance() * 330, 200 + chance() * 220, 0.6 + chance() * 0.7]
      // The square lets a bird gather speed: halfway it has covered 200 of the 800. It ends
      // between -420 and -90, left of the picture, where its jump back to the start begins.
      return [from - way * way * 800, 370 - way * rise, `${size * (0.4 + way)}`]
    }) +
    at(330, 420, 0.72, truck('#d8382f')) +
    at(560, 426, 0.72, truck('#2b6fc4')),
  homing: (time) =>
    landscape(8, 800, 450) +
    at(230, 415, 0.85, loftHouse(1)) +
    birds(28, time, (chance) => {
      const turn = time + chance() * 0.3
      const size = (0.85 + wave(turn + 0.25) * 0.3) * (0.7 + chance() * 0.5)
      const y = 70 + chance() * 70 + wave(turn + 0.25) * 30
      // A quarter turn ahead, the wave tells the direction of flight; its sign mirrors the bird
      // where it turns back.
      return [400 - wave(turn) * (250 + chance() * 110), y, `${size * Math.sign(wave(turn + 0.25))} ${size}`]
    }),
  // The replacement needs the literal `scale(.62)` in the drawing; without that text the drawing
  // would stay still.
  flight: (time) =>
    landscape(5, 800, 450) +
    birds(14, time, (chance) => [((time + chance()) % 1) * 900 - 50, 40 + chance() * 200, '0.8']) +
    at(
      400 + wave(time) * 60,
      215 + wave(time * 3) * 12,
      0.55,
      flyingPigeon(2).replace('scale(.62)', `scale(${0.45 + wave(time * 16) * 0.17} .62)`),
    ),
  pigeon(time) {
    // Half a turn, squared, goes from 0 to 1 and back, so the zoom runs 1, 1.6, 1.
    const zoom = 1 + 0.6 * wave(time / 2) ** 2
    const seen = landscape(12, 800, 450) + at(110, 25, 0.7, standingPigeon(4))
    // Moving by 300 and 60 times (1 - zoom) holds the point (300, 60) in place: at 1.6, 300 × 1.6
    // - 180 is 300 again.
    return at(300 * (1 - zoom), 60 * (1 - zoom), zoom, seen)
  },
  upright(time) {
    const zoom = 1.06 + 0.06 * wave(time)
    const seen = landscape(12, 450, 800) + at(-15, 150, 0.66, standingPigeon(4))
    return at(225 * (1 - zoom) + wave(time * 2) * 4, 300 * (1 - zoom), zoom, seen)
  },
}

const browser = await chromium.launch({ executablePath: findChromium() })
const page = await browser.newPage()
// Only a safe origin may encode.
await page.route('**', (route) => route.fulfill({ contentType: 'text/html', body: '' }))
// Needs no server, as the route above answers. The script tag has to come after this, since going
// to a page drops earlier scripts.
await page.goto('http://localhost/')
await page.addScriptTag({
  path: join(import.meta.dirname, '../node_modules/mediabunny/dist/bundles/mediabunny.cjs'),
})

declare const Mediabunny: typeof import('mediabunny')

for (const name of CLIPS) {
  const count = CLIP_SECONDS * CLIP_RATE
  const [width, height] = name === 'upright' ? [450, 800] : [800, 450]
  // The time stops one step short of 1, so the first picture isn't shown twice when the clip
  // repeats.
  const frames = times(count, (frame) => svg(width, height, scenes[name](frame / count)))
  // This function runs inside the browser: it sees only the arguments handed over, not the
  // variables of this script.
  const bytes = await page.evaluate(
    async ({ frames, rate, width, height }) => {
      const { BufferTarget, CanvasSource, Mp4OutputFormat, Output } = Mediabunny
      // Gives 480 by 270, or upright 270 by 480.
      const canvas = new OffscreenCanvas(width * 0.6, height * 0.6)
      const target = new BufferTarget()
      const output = new Output({ format: new Mp4OutputFormat({ fastStart: 'in-memory' }), target })
      const film = new CanvasSource(canvas, {
        codec: 'avc',
        fullCodecString: 'avc1.42001e',
        bitrate: 160_000,
        keyFrameInterval: 1,
      })
      output.addVideoTrack(film, { frameRate: rate })
      await output.start()
      for (const [index, frame] of frames.entries()) {
        const picture = new Image()
        picture.src = `data:image/svg+xml,${encodeURIComponent(frame)}`
        // A picture drawn before it is decoded would leave the canvas without it.
        await picture.decode()
        canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
        await film.add(index / rate, 1 / rate, { keyFrame: index % rate === 0 })
      }
      await output.finalize()
      // The buffer is filled only once the output is finalized. A plain array of numbers survives
      // the way back to Node.
      return [...new Uint8Array(target.buffer!)]
    },
    { frames, rate: CLIP_RATE, width, height },
  )
  writeFileSync(clipFile(name), Uint8Array.from(bytes))
  console.log(`${name}: ${Math.round(bytes.length / 1024)} KB`)
}
await browser.close()
