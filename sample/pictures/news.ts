/*
 * Composes 800 by 450 news and video pictures from people, birds, rooms and landscapes. The seed
 * selects a scene function, which returns a fragment painted from back to front, and the exported
 * functions wrap it in the svg root. Helpers bring their own gradients under fixed ids, so a scene
 * may use room and screen once each. For a video the title goes into a caption instead of the
 * scene.
 */
import { DOVE, cup } from './emblems'
import { flyingPigeon } from './flight'
import { linear, pick, r, radial, randomOf, shade, svg, text } from './kit'
import type { Draw } from './kit'
import { bust, looksOf } from './people'
import { standingPigeon } from './pigeon'
import { caption, flock, landscape, loftHouse } from './scenery'

/**
 * Many scenes also hold these measures as plain numbers, such as the floor at 350 + 100 = 450, so
 * changing the constants alone would pull the pictures apart.
 */
const W = 800
const H = 450

/** A person behind a table or in a row, head and shoulders, `size` wide. */
function person(seed: number, x: number, y: number, size: number, cloth?: string): string {
  // Works on a copy, so the object from looksOf stays unchanged.
  const looks = { ...looksOf(seed), cap: false }
  // The scale is size / 400, rounded to hundredths: 180 gives 0.45, while 250 gives 6.25, then
  // 6.3, and so 0.63.
  return `<g transform="translate(${r(x)} ${r(y)})scale(${r(size / 40) / 10})">${bust(cloth ? { ...looks, cloth } : looks, String(seed))}</g>`
}

function room(wall: string, floor: string): string {
  return (
    `<defs>${radial('rw', [shade(wall, 0.3), wall, shade(wall, -0.2)], '.5 .3 .8')}${linear('rf', [shade(floor, 0.15), shade(floor, -0.2)])}</defs>` +
    `<rect width="${W}" height="${H}" fill="url(#rw)"/><rect y="350" width="${W}" height="100" fill="url(#rf)"/>`
  )
}

/**
 * The title's baseline is 118 below the top, so height must exceed that. At a width of 400 the
 * limit is 350: nine Chinese signs would take 378, so size 42 drops to about 38.9.
 */
function screen(x: number, y: number, width: number, height: number, title: string, color: string): string {
  return (
    `<rect x="${x - 8}" y="${y - 8}" width="${width + 16}" height="${height + 16}" rx="8" fill="#1d2430"/><defs>${linear('sc', [shade(color, 0.25), shade(color, -0.25)], '0 0 1 1')}</defs>` +
    `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="url(#sc)"/><path d="${DOVE}" fill="#fff" opacity=".9" transform="translate(${x + width / 2 - 30} ${y + 12})scale(.6)"/>` +
    text(x + width / 2, y + 118, title, {
      size: 42,
      weight: 800,
      anchor: 'middle',
      fit: width - 50,
      fill: '#ffe9b0',
    })
  )
}

/**
 * The tiles are counted from the origin of the filled shape's own coordinates. That is why crates
 * moves its rectangle by a transform: with x and y set instead, the pattern would be cut at the
 * edges.
 */
const CRATE =
  '<defs><pattern id="ct" width="86" height="50" patternUnits="userSpaceOnUse"><rect width="86" height="50" fill="#85592c"/><rect x="3" y="3" width="80" height="44" fill="#c99c62"/>' +
  '<path d="M15 10v30M26 10v30M37 10v30M48 10v30M59 10v30M70 10v30" stroke="#5c3b1b" stroke-width="4.5"/></pattern></defs>'

/** A stack of crates; the scene holds `CRATE` once. */
const crates = (x: number, y: number, columns: number, rows: number) =>
  `<rect width="${columns * 86}" height="${rows * 50}" fill="url(#ct)" transform="translate(${x} ${y})"/>`

const bird = (seed: number, x: number, y: number, scale: number) =>
  `<g transform="translate(${x} ${y})scale(${scale})">${standingPigeon(seed)}</g>`

type Scene = (seed: number, title: string) => string

const ceremony: Scene = (seed, title) => {
  const random = randomOf(seed)
  let confetti = ''
  for (let index = 0; index < 32; index++) {
    confetti += `<path d="M${r(random() * W)} ${r(random() * 300)}l7 3 -3 7 -7 -3z" fill="${pick(['#ffd65a', '#ff8a8a', '#8ed0ff', '#fff'], index)}"/>`
  }
  // The podium comes after the people and hides their lower parts; its middle block overlaps both
  // neighbours by 10 and so follows them. The confetti falls in front of everything.
  return (
    room('#a31d28', '#6a2a20') +
    '<path d="M120 0L-40 350H220ZM680 0L580 350H840Z" fill="#fff" opacity=".1"/>' +
    screen(200, 24, 400, 160, title || '年度颁奖典礼', '#c9303a') +
    `${person(seed * 2, 150, 196, 180, '#1f3a5f')}${person(seed * 2 + 5, 470, 196, 180, '#1f3a5f')}${person(seed * 2 + 4, 303, 152, 204, '#2b2f3a')}` +
    '<path d="M130 376H320V450H130ZM490 376H680V450H490Z" fill="#e6b84c"/><path d="M310 350H500V450H310Z" fill="#f4cf6c"/>' +
    text(405, 426, '1', { size: 64, weight: 800, fill: '#9a5a0c', anchor: 'middle' }) +
    text(225, 432, '2', { size: 46, weight: 800, fill: '#8a5410', anchor: 'middle' }) +
    text(585, 432, '3', { size: 46, weight: 800, fill: '#8a5410', anchor: 'middle' }) +
    `<g transform="translate(363 290)scale(.14)">${cup(0)}</g>${confetti}`
  )
}

/**
 * The table covers the judges from y = 350 down, and the bird is added after it. Its seed stays
 * between 1 and 9: seed 8 gives 1 + 8 = 9.
 */
const judging: Scene = (seed) =>
  room('#d9e6ee', '#9fb0bd') +
  `<rect x="40" y="40" width="200" height="130" rx="6" fill="#fff" opacity=".7"/><path d="M60 70h150M60 96h130M60 122h150" stroke="#9db4c4" stroke-width="8" stroke-linecap="round"/>` +
  person(seed * 2 + 2, 80, 120, 250, '#e6e9ee') +
  person(seed * 2 + 3, 480, 130, 240, '#e6e9ee') +
  '<path d="M30 350H770V372H30Z" fill="#a8713d"/><path d="M30 372H770V450H30Z" fill="#2b6fb3"/>' +
  text(400, 424, '评 鸽 席', { size: 36, weight: 700, anchor: 'middle' }) +
  bird(1 + (seed % 9), 250, 130, 0.405)

const basketing: Scene = (seed) =>
  room('#cfdac9', '#8f9a86') +
  CRATE +
  crates(13, 40, 9, 5) +
  person(seed * 2 + 4, 60, 180, 272, '#e2662a') +
  person(seed * 2 + 1, 478, 186, 266, '#e2662a') +
  crates(250, 352, 3, 2) +
  bird(7 + (seed % 4), 290, 172, 0.33)

const training: Scene = (seed) =>
  landscape(seed, W, H, 'plain') +
  `<g transform="translate(30 386)scale(.62)">${loftHouse(seed)}</g>` +
  flock(randomOf(seed), '#33404e', [24, 1.1, 250, 30, 500, 190]) +
  person(seed * 2, 560, 250, 200)

/**
 * The instrument is drawn with its base at y = 0, so moving it to 362 sets it on the table's edge.
 */
const veterinary: Scene = (seed) =>
  room('#bfe3df', '#8cb8b4') +
  '<path d="M560 40H760V190H560Z" fill="#fff" opacity=".75"/><path d="M650 66h20v38h38v20h-38v38h-20v-38h-38v-20h38z" fill="#2aa592"/>' +
  person(seed * 2 + 3, 90, 90, 290, '#e6e9ee') +
  '<path d="M0 362H800V450H0Z" fill="#dbe6ea"/><path d="M0 362H800v10H0Z" fill="#a9bcc4"/>' +
  bird(8 + (seed % 5), 330, 112, 0.47) +
  '<g transform="translate(716 362)"><path d="M-46 0H36V-12H-46ZM-8 -12C40 -30 36 -96 -6 -104L-2 -88C20 -74 18 -36 -16 -26V-12Z" fill="#47566a"/><path d="M-30 -128L-8 -136L10 -76L-12 -68Z" fill="#2d3848"/></g>'

const seminar: Scene = (seed, title) => {
  let heads = ''
  for (let index = 0; index < 9; index++) {
    const x = 50 + index * 90
    // Shoulders are 92 wide at a spacing of 90, which closes the row; every second head sits 6
    // lower.
    heads += `<path d="M${x - 46} 460Q${x - 44} 402 ${x} 400T${x + 46} 460Z"/><circle cx="${x}" cy="${374 + (index % 2) * 6}" r="27"/>`
  }
  // The tallest bar ends at y = 172, just below the title's baseline at 40 + 118 = 158.
  return (
    room('#e8dfd0', '#9c7f5c') +
    screen(300, 40, 440, 220, title || '赛鸽科学训练讲座', '#2a62b0') +
    '<path d="M350 236V206M400 236V190M450 236V200M500 236V180M550 236V192M600 236V172M650 236V182" stroke="#8fc3ff" stroke-width="22"/>' +
    person(seed * 2 + 2, 60, 110, 220, '#2b3f63') +
    `<path d="M90 308H250L236 400H104Z" fill="#8a5a30"/><g fill="#2b303b">${heads}</g>`
  )
}

/**
 * The bird comes from a short list by the seed modulo 4: seed 13 takes entry 1, which is bird 1.
 */
const homing: Scene = (seed) =>
  landscape(seed + 3, W, H) +
  flock(randomOf(seed), '#33404e', [18, 0.9, 40, 40, 700, 170]) +
  `<g transform="translate(420 290)scale(.62)">${flyingPigeon(pick([7, 1, 3, 8], seed))}</g>`

/**
 * Built when the module loads, so it must stand below the scenes it names.
 */
const SCENES = [ceremony, judging, basketing, training, veterinary, seminar, homing]

/** The scene is the seed modulo 7: ceremony, judging, basketing, training, veterinary, seminar, homing. */
export const drawNews: Draw = (seed, label) => svg(W, H, pick(SCENES, seed)(seed, label.title))

export const drawVideo: Draw = (seed, label) => {
  // This list has its own order. Seed 28 gives a ceremony here and in drawNews, but the 11 added
  // below makes it a different one.
  const scene = pick([homing, training, judging, ceremony, basketing], seed)
  // The scene gets an empty title and shows its own words, if it has a screen. The caption follows
  // the dark edge, so it is not dimmed.
  return svg(
    W,
    H,
    `${scene(seed + 11, '')}<defs>${radial('vg', ['#000/0', '#000/0', '#000/.45'], '.5 .5 .75')}</defs><rect width="${W}" height="${H}" fill="url(#vg)"/>${caption(label.title, W, H)}`,
  )
}
