/*
 * Draws an open wing and a close view of an eye as SVG text. The wing is made of rows of one
 * feather shape, reused by id and spread evenly between a first and a last position, with the
 * colours taken from a plumage. The eye scatters rays and grains around the pupil with numbers
 * drawn from the seed. In both, later fragments cover the rough ends of earlier ones.
 */
import { linear, pick, r, radial, randomOf, shade, svg } from './kit'
import type { Draw } from './kit'
import { plumageOf } from './pigeon'
import type { Plumage } from './pigeon'

/**
 * `from` places the first feather and `to` the last. The angle is in degrees, the length in
 * hundredths of the feather shape's own size, and `feather` is the id of a definition in the same
 * picture.
 */
interface Row {
  count: number
  from: [x: number, y: number, angle: number, length: number]
  to: [x: number, y: number, angle: number, length: number]
  width: number
  feather: string
}

function row({ count, from, to, width, feather }: Row): string {
  let feathers = ''
  for (let index = 0; index < count; index++) {
    // Moves all four values in equal steps. In a row of 11 from x 120 and length 190 to x 400 and
    // length 262, the feather at index 5 gets 260 and 226, so a scale of 2.26. A row needs at
    // least two feathers, since a count of 1 would divide zero by zero.
    const [x, y, angle, length] = from.map((start, at) => start + ((to[at]! - start) * index) / (count - 1))
    feathers += `<use href="#${feather}" transform="translate(${r(x!)} ${r(y!)})rotate(${r(angle!)})scale(${Math.round(length!) / 100} ${width})"/>`
  }
  return feathers
}

function feather(id: string, color: string, bar = ''): string {
  // The quill starts at the origin and the feather points right, nearly 100 long. So `row` can
  // turn it about its root and use length / 100 as the scale.
  const shape = 'M0 -5C30 -13 78 -15 96 -6Q103 1 96 7C74 14 30 11 0 5Z'
  // The outline is painted twice, in its colour and then with the gradient `v` as shading.
  // `openWing` defines that gradient, so a feather depends on it.
  return (
    `<g id="${id}"><path d="${shape}" fill="${color}"/>` +
    (bar ? `<path d="M66 -13C78 -14 84 -13 89 -11L88 11C82 12 74 12 65 12Z" fill="${bar}"/>` : '') +
    `<path d="${shape}" fill="url(#v)"/><path d="M0 0L97 1" stroke="#fff" stroke-width=".9" opacity=".4"/></g>`
  )
}

/** An open wing from the shoulder at (110, 250) to the tip at about (770, 250). */
export function openWing(coat: Plumage): string {
  // An empty mark makes `feather` leave out the bar, so plain coats have none.
  const bar = coat.pattern === 'plain' ? '' : coat.mark
  const lesser = shade(coat.wing, -0.04)
  let spots = ''
  if (coat.pattern === 'checks' || coat.pattern === 'dark') {
    for (let index = 0; index < 18; index++) {
      // Two lines of nine spots, the second 34 lower, both rising towards the tip: index 10 is the
      // second spot of the lower line, at (180, 257).
      const along = index % 9
      spots += `M${150 + along * 30} ${r(232 - along * 9 + (index > 8 ? 34 : 0))}q14 -6 20 8q-10 10 -20 -8z`
    }
  }
  // The long feathers come first, the shorter rows cover their roots, and the smooth shape at the
  // shoulder covers the roots of those. The second row starts near where the first ends, so they
  // read as one edge. The ids v, u, p, q and t are taken here, so a picture around the wing must
  // use others.
  return (
    `<defs>${linear('v', ['#fff/.16', '#fff/0', '#000/.34'])}${linear('u', [shade(lesser, 0.18), lesser, `${lesser}/.85`])}` +
    feather('p', coat.flight) +
    feather('q', shade(coat.wing, -0.06), bar) +
    feather('t', coat.wing, bar) +
    '</defs>' +
    row({ count: 11, from: [120, 262, 104, 190], to: [400, 170, 72, 262], width: 2.1, feather: 'q' }) +
    row({ count: 10, from: [410, 168, 68, 282], to: [492, 150, 6, 290], width: 1.8, feather: 'p' }) +
    row({ count: 8, from: [404, 160, 66, 130], to: [486, 146, 6, 120], width: 1.4, feather: 'p' }) +
    row({ count: 11, from: [120, 246, 102, 118], to: [404, 160, 70, 142], width: 2, feather: 't' }) +
    '<path d="M92 262C110 214 250 150 392 122C440 112 500 128 520 146C500 166 450 172 416 186C330 214 220 262 130 300C104 306 88 288 92 262Z" fill="url(#u)"/>' +
    (spots ? `<path d="${spots}" fill="${coat.mark}" opacity=".85"/>` : '')
  )
}

export const drawWing: Draw = (seed) => {
  const wall = pick(['#dfe8ee', '#e9e2d6', '#dcebe2', '#3f5068', '#c8daea'], Math.floor(randomOf(seed)() * 5))
  // The shift puts the shoulder at (100, 320) and the tip at about (760, 320), inside the 800 x
  // 600 ground.
  return svg(
    800,
    600,
    `<defs>${radial('g', [shade(wall, 0.5), wall, shade(wall, -0.18)], '.5 .45 .8')}</defs><rect width="800" height="600" fill="url(#g)"/>` +
      `<g transform="translate(-10 70)">${openWing(plumageOf(seed))}</g>`,
  )
}

/** Iris colours from the pupil outwards, by eye code of the pigeon records: 3 bull, 1 yellow, 2 pearl. */
const IRISES = [
  ['#2b120c', '#4a2015', '#6d3320', '#3a1a12'],
  ['#8c3d10', '#e39a1c', '#f4c233', '#b0441c'],
  ['#6e2f2a', '#f1ead9', '#e2d7cf', '#b3453d'],
]

export const drawEye: Draw = (seed) => {
  // One sequence feeds the skin, the rays and the grains in turn, so a change in the number of
  // draws alters all that follows for that seed.
  const random = randomOf(seed)
  const [inner, middle, outer, rim] = pick(IRISES, seed) as [string, string, string, string]
  const skin = pick(['#6b7686', '#59626f', '#8b4a38', '#3b3f49', '#a9b0ba'], Math.floor(random() * 5))
  let rays = ''
  let grains = ''
  for (let index = 0; index < 96; index++) {
    // The jitter of up to 0.05 is less than the step of about 0.065 between two rays, so they keep
    // their order around the pupil.
    const angle = (index / 96) * Math.PI * 2 + random() * 0.05
    const start = 92 + random() * 16
    const end = 132 + random() * 56
    // The outer end is turned a further 0.04, which makes the rays lean instead of pointing
    // straight out.
    rays += `M${r(400 + Math.cos(angle) * start)} ${r(300 + Math.sin(angle) * start)}L${r(400 + Math.cos(angle + 0.04) * end)} ${r(300 + Math.sin(angle + 0.04) * end)}`
  }
  for (let index = 0; index < 70; index++) {
    const angle = random() * Math.PI * 2
    const away = 150 + random() * 42
    // With round caps a line of length 0.1 shows as a dot. At a stroke width of 8 the farthest
    // grains, 192 out, just reach the iris edge at 196.
    grains += `M${r(400 + Math.cos(angle) * away)} ${r(300 + Math.sin(angle) * away)}h.1`
  }
  let plumes = ''
  for (let ring = 0; ring < 3; ring++) {
    for (let index = 0; index < 26; index++) {
      // The 26 plumes of a ring stand about 13.8 degrees apart, and the middle ring is turned by
      // half a step, so its plumes fall into the gaps of its neighbours. The translation follows
      // the rotation and so pushes along the turned axis, 62 outwards per ring.
      const angle = (index + ring / 2) * (360 / 26)
      plumes += `<use href="#p" transform="rotate(${r(angle)} 400 300)translate(${ring * 62} 0)"/>`
    }
  }
  // Painted from the skin inwards, with the reflections last. The ring of radius 100 covers the
  // distances 95 to 105, where many rays begin, and hides their uneven starts.
  return svg(
    800,
    600,
    `<defs>${radial('k', [shade(skin, 0.16), skin, shade(skin, -0.45)], '.45 .4 .75')}` +
      radial('i', [inner, inner, middle, outer, middle, rim], '.5 .5 .5') +
      radial('l', ['#fff/.85', '#fff/0']) +
      `<path id="p" d="M655 282Q700 278 712 300Q700 322 655 318Z" fill="${shade(skin, 0.12)}" stroke="${shade(skin, -0.3)}" stroke-width="2" opacity=".5"/></defs>` +
      `<rect width="800" height="600" fill="url(#k)"/>${plumes}` +
      '<ellipse cx="400" cy="300" rx="262" ry="236" fill="#d9d2cb"/><ellipse cx="400" cy="300" rx="244" ry="220" fill="#c3b8b0"/><ellipse cx="400" cy="300" rx="222" ry="206" fill="#a89a93"/>' +
      '<circle cx="400" cy="300" r="201" fill="#1b1413"/><circle cx="400" cy="300" r="196" fill="url(#i)"/>' +
      `<path d="${rays}" stroke="${inner}" stroke-width="3.4" stroke-linecap="round" opacity=".5"/><path d="${grains}" stroke="${rim}" stroke-width="8" stroke-linecap="round" opacity=".55"/>` +
      `<circle cx="400" cy="300" r="100" fill="none" stroke="${shade(inner, -0.3)}" stroke-width="10" opacity=".6"/>` +
      '<circle cx="400" cy="300" r="90" fill="#08090b"/><ellipse cx="346" cy="228" rx="56" ry="38" fill="url(#l)" transform="rotate(-32 346 228)"/><circle cx="352" cy="236" r="15" fill="#fff" opacity=".95"/>' +
      '<path d="M245 395A190 190 0 0 0 520 450" fill="none" stroke="#fff" stroke-width="9" opacity=".14" stroke-linecap="round"/>',
  )
}
