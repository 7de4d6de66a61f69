/*
 * Draws pictures as SVG strings: landscapes, birds, trucks, lofts and captions, joined into the
 * two 800 by 450 scenes drawRace and drawLoft. What varies comes from the seed, either directly or
 * through generators made from it, so the order of the random() calls is part of the picture: an
 * added or moved call shifts every later value. Later strings paint over earlier ones, which is
 * how the ground hides the feet of the hills. Gradients and bird shapes have fixed ids, shared by
 * everything placed in one document.
 */
import { linear, pick, r, radial, randomOf, shade, svg, text } from './kit'
import type { Draw } from './kit'

/**
 * The colours of one time of day. The first sky colour also tints the sea, while near is needed
 * only for hills. The sun's x and y are fractions of the picture's width and height, so 0.8 stands
 * at 640 in a picture 800 wide.
 */
interface Light {
  sky: [string, string, string]
  far: string
  near: string
  land: string
  /** Where the sun stands and how it glows. */
  sun: [x: number, y: number, color: string]
}

/**
 * One is drawn by list length, so 0.5 gives floor(0.5 * 5) = 2, the third. Adding one changes the
 * light that many seeds get.
 */
const LIGHTS: Light[] = [
  {
    sky: ['#3f93dd', '#8cc6f2', '#e6f5fc'],
    far: '#8fb4cf',
    near: '#5b8f86',
    land: '#8cbf63',
    sun: [0.8, 0.16, '#fffbe6'],
  },
  {
    sky: ['#35508f', '#e88d63', '#ffe0a8'],
    far: '#93779a',
    near: '#5f5576',
    land: '#6d7a4f',
    sun: [0.3, 0.52, '#fff0bf'],
  },
  {
    sky: ['#3b3f7f', '#c26a86', '#fbbd80'],
    far: '#7d5d8b',
    near: '#4c4468',
    land: '#5d6650',
    sun: [0.68, 0.55, '#ffe2a6'],
  },
  {
    sky: ['#7fb0cf', '#c9dfe8', '#f8f3e3'],
    far: '#a9c3cc',
    near: '#7ba199',
    land: '#a3bd78',
    sun: [0.55, 0.28, '#ffffff'],
  },
  {
    sky: ['#2d7fc9', '#72b8ea', '#d7eefa'],
    far: '#7ba6c6',
    near: '#4b7f93',
    land: '#d9c07c',
    sun: [0.2, 0.18, '#fffdf0'],
  },
]

/** A flying bird about 40 units wide, facing left. */
const BIRD_UP =
  'M-20 3C-16 -1 -11 -1 -7 -1C-9 -8 -6 -17 3 -23C2 -15 5 -9 7 -6C9 -11 14 -15 19 -17C16 -10 14 -4 9 1L21 5L10 7C2 9 -8 8 -13 5Z'
/**
 * The other wing position, around the same origin and with nearly the same body length, so flock
 * can swap the two under one transform.
 */
const BIRD_DOWN =
  'M-20 0C-15 -4 -9 -4 -5 -2L8 -2L22 0L11 4C10 12 5 19 -3 23C-2 16 -4 10 -7 5C-11 5 -15 4 -20 0Z'

/**
 * The box is given by its left top corner, width and height; size multiplies the random scale of
 * each bird.
 */
type Swarm = [count: number, size: number, x: number, y: number, width: number, height: number]

/**
 * Takes six random values per bird from the caller's generator, so a change in a swarm's count
 * shifts what the caller draws afterwards.
 */
export function flock(random: () => number, color: string, ...swarms: Swarm[]): string {
  let birds = ''
  for (const [count, size, left, top, width, height] of swarms) {
    for (let index = 0; index < count; index++) {
      // Gives each bird its own slice of the width, so they never all clump at one side: with 4
      // birds over 400, the second lands between 100 and 200.
      const x = left + ((index + random()) / count) * width
      // The mean of two draws gathers the birds around the middle height of the box.
      const y = top + ((random() + random()) / 2) * height
      // Two decimals are enough here; a size of 0.75 gives scales from 0.34 to 0.9.
      const scale = Math.round(size * (45 + random() * 75)) / 100
      birds += `<use href="#${random() < 0.6 ? 'bu' : 'bd'}" transform="translate(${r(x)} ${r(y)})rotate(${Math.round(random() * 24 - 12)})scale(${scale})"/>`
    }
  }
  return `<defs><path id="bu" d="${BIRD_UP}"/><path id="bd" d="${BIRD_DOWN}"/></defs><g fill="${color}">${birds}</g>`
}

/**
 * Returns a closed outline with one hump per step. Each hump rises to its peak halfway; the S
 * curve mirrors the control point before it, which keeps the top rounded. It takes two random
 * values per step, one for the peak and one for the height where the next hump starts.
 */
function ridge(random: () => number, width: number, base: number, height: number, steps: number): string {
  let path = `M0 ${r(base)}`
  for (let index = 0; index < steps; index++) {
    const from = (width * index) / steps
    const to = (width * (index + 1)) / steps
    // At least 35% of the height, so no hump vanishes: base 306 and height 135 put the peak
    // between 258.75 and 171.
    const peak = base - height * (0.35 + random() * 0.65)
    path += `C${r(from + (to - from) * 0.3)} ${r(base - height * 0.2)} ${r(from + (to - from) * 0.4)} ${r(peak)} ${r((from + to) / 2)} ${r(peak)}S${r(to - (to - from) * 0.25)} ${r(base - height * 0.25)} ${r(to)} ${r(base - height * 0.1 * random())}`
  }
  // Runs well below the base, so no gap opens above the ground that is painted over it.
  return `${path}V${base + 200}H0Z`
}

/** Sky, sun, clouds, two ranges of hills and the land (or the sea) in front. */
export function landscape(
  seed: number,
  width: number,
  height: number,
  land: 'hills' | 'plain' | 'sea' = 'hills',
): string {
  // The offset keeps this generator apart from the one drawRace makes from the same seed;
  // otherwise the truck's colour and the light would follow from the same first number.
  const random = randomOf(seed + 311)
  const light = pick(LIGHTS, Math.floor(random() * LIGHTS.length))
  // Sky above, ground below: 306 in a picture 450 high.
  const horizon = height * 0.68
  const [sunX, sunY, sunColor] = light.sun
  let clouds = ''
  for (let index = 0; index < 4; index++) {
    const x = random() * width
    const y = height * (0.08 + random() * 0.3)
    const size = width * (0.04 + random() * 0.05)
    // Three arcs and a straight closing line. Their vertical steps, -0.3, 0.05 and 0.25 of the
    // size, add up to zero, which keeps the underside level.
    clouds += `<path d="M${r(x)} ${r(y)}a${r(size * 0.5)} ${r(size * 0.4)} 0 0 1 ${r(size * 0.8)} ${r(-size * 0.3)}a${r(size * 0.7)} ${r(size * 0.6)} 0 0 1 ${r(size * 1.3)} ${r(size * 0.05)}a${r(size * 0.4)} ${r(size * 0.35)} 0 0 1 ${r(size * 0.6)} ${r(size * 0.25)}z"/>`
  }
  // Hills get a far range with a nearer one over it, set 6 lower. Plain and sea get a single low
  // range, lowest behind the sea.
  const hills =
    land === 'hills'
      ? `<path d="${ridge(random, width, horizon, height * 0.3, 3)}" fill="${light.far}"/><path d="${ridge(random, width, horizon + 6, height * 0.17, 4)}" fill="${light.near}"/>`
      : `<path d="${ridge(random, width, horizon, height * (land === 'sea' ? 0.07 : 0.1), 5)}" fill="${light.far}"/>`
  let front = `<rect y="${r(horizon)}" width="${width}" height="${r(height - horizon)}" fill="url(#ld)"/>`
  if (land === 'sea') {
    // Short pale strokes for waves, starting at least 6 below the horizon; at width 800 they are
    // 20 to 116 long.
    for (let index = 0; index < 14; index++) {
      front += `<path d="M${r(random() * width)} ${r(horizon + 6 + random() * (height - horizon))}h${r(20 + random() * width * 0.12)}" stroke="#fff" stroke-width="2.5" opacity=".3"/>`
    }
  } else {
    front += `<path d="M0 ${r(horizon + height * 0.1)}Q${r(width * 0.4)} ${r(horizon + height * 0.02)} ${width} ${r(horizon + height * 0.14)}V${height}H0Z" fill="#1d3a12" opacity=".1"/>`
  }
  // The sea takes its colour from the sky, so it changes with the light.
  const ground = land === 'sea' ? shade(light.sky[0], -0.1) : light.land
  return (
    `<defs>${linear('ls', light.sky)}${linear('ld', [shade(ground, 0.18), shade(ground, -0.22)])}${radial('lo', [sunColor, `${sunColor}/.5`, `${sunColor}/0`])}</defs>` +
    `<rect width="${width}" height="${r(horizon + 4)}" fill="url(#ls)"/><circle cx="${r(width * sunX)}" cy="${r(height * sunY)}" r="${r(height * 0.28)}" fill="url(#lo)"/>` +
    `<g fill="#fff" opacity=".62">${clouds}</g>${hills}${front}`
  )
}

/** A release truck, its crates open; 300 wide, standing on y = 0. */
export function truck(color: string): string {
  // All 28 crates go into one path, used once for the fill and once for the outlines. The last
  // column ends at 209 and the last row at -35, just inside the box.
  let crates = ''
  for (let line = 0; line < 4; line++) {
    for (let column = 0; column < 7; column++) {
      crates += `M${10 + column * 29} ${-122 + line * 23}h25v18h-25z`
    }
  }
  return (
    '<ellipse cx="150" cy="2" rx="160" ry="9" opacity=".25"/>' +
    `<rect x="4" y="-130" width="212" height="104" rx="4" fill="#e9edf2"/><path d="${crates}" fill="#3f4a58"/><path d="${crates}" fill="none" stroke="#aeb8c4" stroke-width="2"/>` +
    `<path d="M220 -26V-104Q220 -112 228 -112H262Q272 -112 277 -102L294 -66V-26Z" fill="${color}"/><path d="M232 -102H260Q266 -102 270 -94L281 -68H232Z" fill="#cfe8f7"/>` +
    `<rect y="-30" width="298" height="14" rx="4" fill="${shade(color, -0.35)}"/><rect x="286" y="-50" width="9" height="12" rx="3" fill="#ffe9a0"/>` +
    [46, 88, 252]
      .map(
        (x) =>
          `<circle cx="${x}" cy="-14" r="17" fill="#22272e"/><circle cx="${x}" cy="-14" r="7.5" fill="#c6ced8"/>`,
      )
      .join('')
  )
}

/**
 * The order matters: sea has index 2, and drawRace lays its strip of land for seeds that leave 2
 * when divided by 3.
 */
const RACE_LANDS = ['hills', 'plain', 'sea'] as const
/**
 * drawRace draws an index below 4, so a fifth colour needs that number raised too.
 */
const TRUCKS = ['#d8382f', '#2b6fc4', '#1f9267', '#e68a1c']

export const drawRace: Draw = (seed, label) => {
  const random = randomOf(seed)
  const color = pick(TRUCKS, Math.floor(random() * 4))
  // Gives the trucks ground to stand on in front of the sea; hence it is painted before them.
  const quay = seed % 3 === 2 ? '<path d="M0 392Q420 372 800 398V450H0Z" fill="#e6d3a3"/>' : ''
  const trucks = 1 + Math.floor(random() * 3)
  let row = ''
  for (let index = 0; index < trucks; index++) {
    // A truck scaled by .68 is 204 wide, so steps of 215 leave a small gap, and a third one ends
    // at 694, within the picture.
    row += `<g transform="translate(${60 + index * 215} ${410 + index * 4})scale(.68)">${truck(color)}</g>`
  }
  return svg(
    800,
    450,
    landscape(seed, 800, 450, pick(RACE_LANDS, seed)) +
      flock(random, '#33404e', [26, 0.75, 180, 40, 560, 190], [9, 1.7, 60, 150, 660, 130]) +
      quay +
      row +
      caption(label.title, 800, 450),
  )
}

/** The title over a darkened lower edge, as on covers. */
export function caption(title: string, width: number, height: number): string {
  // Without a title the lower edge isn't darkened either.
  if (!title) return ''
  return (
    `<defs>${linear('cp', ['#000/0', '#000/.72'])}</defs><rect y="${height - 130}" width="${width}" height="130" fill="url(#cp)"/>` +
    text(28, height - 30, title, { size: 36, weight: 700, fit: width - 56 })
  )
}

const ROOFS = ['#c0453a', '#2f6fb3', '#3d8b6d', '#7a5240', '#d98a2b']

/** A loft with landing board, aviary and windows; about 420 wide, standing on y = 0. */
export function loftHouse(seed: number): string {
  const random = randomOf(seed + 9)
  const roof = pick(ROOFS, seed)
  const wall = pick(['#f6f1e6', '#eef3f6', '#e9d3b2', '#f3e3cf'], Math.floor(random() * 4))
  // One floor for even seeds, two for odd ones. With 4 or 5 bays the walls are 384 or 476 wide and
  // 110 or 202 high.
  const floors = 1 + (seed % 2)
  const bays = 4 + Math.floor(random() * 2)
  const width = bays * 92 + 16
  const height = floors * 92 + 18
  let house = `<rect x="0" y="${-height}" width="${width}" height="${height}" fill="url(#lw)"/>`
  for (let floor = 0; floor < floors; floor++) {
    for (let bay = 0; bay < bays; bay++) {
      const x = 14 + bay * 92
      // Floors count from the top, and y is negative because the house rises from 0: two floors
      // start their windows at -182 and -90.
      const y = -height + 20 + floor * 92
      let bars = ''
      for (let bar = 1; bar < 8; bar++) bars += `M${x + bar * 9.4} ${y}v52`
      house +=
        `<rect x="${x}" y="${y}" width="76" height="52" rx="3" fill="#41566b"/><path d="M${x} ${y + 52}L${x + 44} ${y}H${x + 60}L${x + 18} ${y + 52}Z" fill="#fff" opacity=".14"/>` +
        `<path d="${bars}" stroke="#f4f7f9" stroke-width="2.4"/><rect x="${x - 5}" y="${y + 52}" width="86" height="8" rx="2" fill="${shade(roof, 0.12)}"/>`
    }
  }
  return (
    `<defs>${linear('lw', [wall, shade(wall, -0.14)])}${linear('lr', [shade(roof, 0.2), shade(roof, -0.15)])}</defs>` +
    `<ellipse cx="${width / 2}" cy="2" rx="${width / 2 + 26}" ry="12" opacity=".2"/>${house}` +
    `<path d="M-26 ${-height + 4}L${24} ${-height - 52}H${width - 24}L${width + 26} ${-height + 4}Z" fill="url(#lr)"/><rect x="-26" y="${-height + 2}" width="${width + 52}" height="9" fill="${shade(roof, -0.35)}"/>` +
    `<path d="M${width / 2 - 34} ${-height - 50}V${-height - 88}L${width / 2} ${-height - 112}L${width / 2 + 34} ${-height - 88}V${-height - 50}Z" fill="${wall}"/>` +
    `<path d="M${width / 2 - 44} ${-height - 84}L${width / 2} ${-height - 118}L${width / 2 + 44} ${-height - 84}" fill="none" stroke="${shade(roof, -0.2)}" stroke-width="9" stroke-linejoin="round"/><circle cx="${width / 2}" cy="${-height - 74}" r="13" fill="#41566b"/>`
  )
}

/**
 * The foot of the trunk is the origin, so scaling leaves the tree standing at x, y.
 */
function tree(x: number, y: number, size: number): string {
  return `<g transform="translate(${r(x)} ${r(y)})scale(${r(size)})"><path d="M-4 0V-40H4V0Z" fill="#6d4c33"/><circle cx="0" cy="-62" r="32" fill="#4d8a4a"/><circle cx="-16" cy="-48" r="22" fill="#5b9c54"/><circle cx="12" cy="-72" r="18" fill="#6cad60"/></g>`
}

/**
 * The house moves left for odd seeds, which have two floors. Scaled by 1.08 the taller one reaches
 * up to about y = 42, still inside the picture. The green strip comes after house and trees to
 * cover their feet.
 */
export const drawLoft: Draw = (seed, label) => {
  const random = randomOf(seed)
  return svg(
    800,
    450,
    landscape(seed + 40, 800, 450, seed % 3 === 1 ? 'plain' : 'hills') +
      flock(random, '#36434f', [16, 0.8, 60, 40, 660, 130]) +
      tree(70, 372, 1.5) +
      tree(735, 366, 1.8) +
      `<g transform="translate(${seed % 2 ? 150 : 190} 388)scale(1.08)">${loftHouse(seed)}</g>` +
      '<path d="M0 404Q400 388 800 408V450H0Z" fill="#3e6b34" opacity=".45"/>' +
      caption(label.title, 800, 450),
  )
}
