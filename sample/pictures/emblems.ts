/*
 * Draws association badges, shop signs and trophies as SVG text. A seed selects colours and
 * motifs, and a label can supply the name. The drawers gather fragments into one string and wrap
 * it with a fixed size, so the order of the fragments is the order of painting. Gradients and
 * repeated shapes are defined under short ids that must stay unique within a picture.
 */
import { FONT, escapeText, linear, pick, r, radial, randomOf, shade, svg, text } from './kit'
import type { Draw } from './kit'

/** A pigeon with raised wings on a 100 x 100 ground, facing left. */
export const DOVE =
  'M6 47L16 42C20 35 30 33 36 39C38 41 41 43 45 43C40 30 45 13 60 3C59 12 61 19 64 24C69 15 77 8 88 5C83 14 85 20 82 27C80 35 75 42 69 47C78 52 88 55 98 54C95 59 90 62 84 63L92 69C84 72 75 71 68 67C58 78 39 79 28 68C21 61 19 54 15 50Z'

/**
 * Pairs of main colour and accent, shared by the badges and the shop signs.
 */
const COLORS = [
  ['#c8242b', '#f7d488'],
  ['#1f5fae', '#e8f1fb'],
  ['#0f7f62', '#f3e3a6'],
  ['#8a2a4d', '#f6d9b8'],
  ['#20406f', '#f2c65e'],
  ['#c35a12', '#fff1d6'],
  ['#4a3a8c', '#f0d98f'],
  ['#176f8a', '#e9f7f5'],
] as const

/** Round badge: the name runs along its rim, its first sign stands for the place. */
export const drawAssoc: Draw = (seed, label) => {
  const [main, accent] = pick(COLORS, seed)
  const name = label.title || '信鸽协会'
  // Longer names are set tighter, between 12 and 0: 4 signs hit the cap of 12, 12 signs give 7.2,
  // and from 15 on nothing is added. Spreading the name counts a sign outside the basic plane
  // once, not twice.
  const spacing = r(Math.min(12, Math.max(0, 36 - [...name].length * 2.4)))
  // Leaves on each side of the rim, fewer as the name needs more of it: 4 signs leave 7, and from
  // 10 signs on it stays at 3.
  const leafCount = Math.max(3, 10 - Math.round([...name].length * 0.7))
  let leaves = ''
  for (let index = 0; index < leafCount; index++) {
    // Degrees from the bottom of the badge, mirrored to both sides. Three leaves end at 58, seven
    // climb to 118, which is above the middle.
    const angle = 28 + index * 15
    leaves += `<use href="#l" transform="rotate(${angle} 200 200)"/><use href="#l" transform="rotate(${-angle} 200 200)"/>`
  }
  const scene = pick(
    [
      '<path d="M110 252L160 200L196 234L232 190L290 252Z" opacity=".35"/>',
      '<path d="M105 236q24 -16 48 0t48 0t48 0t48 0v14H105Z" opacity=".35"/><path d="M115 258q21 -12 42 0t42 0t42 0t42 0" fill="none" stroke-width="6" opacity=".4"/>',
      '<path d="M200 120l10 84h-20zM200 120l66 70-14 12zM200 120l-66 70 14 12z" opacity=".22"/>',
    ],
    seed,
  )
  // The name follows the upper half circle `r` of radius 138, centred at its top. The leaf `l` is
  // defined at the bottom of that same radius, so turning it about the centre (200, 200) moves it
  // along the rim. Both lie in the coloured ring between the radii 122 and 184; changing one
  // radius means changing the others.
  return svg(
    400,
    400,
    `<defs>${linear('m', [shade(main, 0.22), shade(main, -0.2)], '.2 0 .8 1')}${linear('a', [shade(accent, 0.35), shade(accent, -0.22)], '0 0 1 1')}` +
      '<path id="r" d="M62 200A138 138 0 0 1 338 200"/><path id="l" d="M200 338Q188 350 194 366Q210 356 200 338Z"/></defs>' +
      '<circle cx="200" cy="200" r="194" fill="url(#a)"/><circle cx="200" cy="200" r="184" fill="url(#m)"/><circle cx="200" cy="200" r="122" fill="url(#a)"/><circle cx="200" cy="200" r="115" fill="#fff"/>' +
      `<g fill="${accent}">${leaves}</g><g fill="${main}" stroke="${main}" stroke-width="0">${scene}</g>` +
      `<path d="${DOVE}" fill="url(#m)" transform="translate(118 112)scale(1.62)"/>` +
      `<text font-family="${FONT}" font-size="${[...name].length > 11 ? 30 : 36}" font-weight="700" fill="${shade(accent, 0.5)}" letter-spacing="${spacing}" text-anchor="middle"><textPath href="#r" startOffset="50%">${escapeText(name)}</textPath></text>` +
      text(200, 300, 'VEXA', { size: 22, fill: main, weight: 700, anchor: 'middle', spacing: 3 }),
  )
}

/**
 * Centred on x = 150 and ending near y = 153, which leaves the space below for the name. They set
 * no fill, so they take the ink of the group around them.
 */
const SHOP_MOTIFS = [
  `<path d="${DOVE}" transform="translate(90 44)scale(1.2)"/>`,
  '<path d="M150 46L206 92H192V150H108V92H94Z"/>',
  '<path d="M150 44C190 70 190 120 150 152C110 120 110 70 150 44Z"/><path d="M150 70V150M150 96l18 -14M150 116l-18 -14" stroke-width="5"/>',
  '<path d="M96 140L88 76L122 100L150 54L178 100L212 76L204 140Z"/>',
  '<path d="M150 44L166 82L208 86L176 113L186 153L150 131L114 153L124 113L92 86L134 82Z"/>',
]

export const drawSeller: Draw = (seed, label) => {
  // Shifted by two against the badge, which uses the seed itself as its index.
  const [main, accent] = pick(COLORS, seed + 2)
  const name = label.title || pick(['鸽具', '良种', '赛鸽', '保健', '鸽粮'], seed)
  // Even seeds get a deep ground with a light ink made from the accent, odd seeds a pale ground
  // with the main colour as ink.
  const dark = seed % 2 === 0
  const ink = dark ? shade(accent, 0.3) : main
  return svg(
    300,
    300,
    `<defs>${dark ? linear('m', [shade(main, 0.2), shade(main, -0.22)], '0 0 1 1') : radial('m', ['#fff', shade(main, 0.86)])}</defs>` +
      `<rect width="300" height="300" fill="url(#m)"/><rect x="14" y="14" width="272" height="272" rx="26" fill="none" stroke="${ink}" stroke-width="3" opacity=".45"/>` +
      `<g fill="${ink}" stroke="${dark ? main : '#fff'}" stroke-width="0">${pick(SHOP_MOTIFS, seed)}</g>` +
      text(150, 226, name, { size: 54, fill: ink, weight: 700, anchor: 'middle', spacing: 2, fit: 246 }) +
      `<path d="M70 250h160" stroke="${ink}" stroke-width="3" opacity=".5"/>`,
  )
}

/**
 * Light, middle and dark tone of each metal; `cup` takes them apart in this order.
 */
const METALS = [
  ['#fff3b8', '#f2bd3a', '#a86a10'],
  ['#ffffff', '#c3ccd6', '#6f7b89'],
  ['#ffe0c2', '#d08a50', '#7e4519'],
] as const

/** A winner's cup; every third one is gold, silver or bronze. */
export function cup(seed: number): string {
  const [light, metal, dark] = pick(METALS, seed)
  // The metal changes with each seed, the bowl after every three, so the seeds 0 to 8 give all
  // nine combinations: seed 4 is the second metal with the second bowl.
  const bowl = pick(
    [
      'M190 130H410C410 270 370 350 300 360C230 350 190 270 190 130Z',
      'M200 120H400C392 220 396 300 330 352Q300 368 270 352C204 300 208 220 200 120Z',
      'M180 150C230 170 370 170 420 150C420 280 360 352 300 356C240 352 180 280 180 150Z',
    ],
    Math.floor(seed / 3),
  )
  // A fragment with its own definitions, laid out for a 600 x 600 picture. The remainders 6 to 8
  // of `seed % 9` belong to the third bowl, whose mouth is wider and lower, hence the other
  // ellipse sizes. Reordering the bowls would put the rims in the wrong place.
  return (
    `<defs>${linear('cm', [dark, metal, light, metal, dark], '0 0 1 0')}${linear('cb', ['#6a2b22', '#3a1512'])}</defs>` +
    `<path d="M196 160C110 140 110 270 226 290M404 160C490 140 490 270 374 290" fill="none" stroke="${metal}" stroke-width="18" stroke-linecap="round"/>` +
    `<path d="${bowl}" fill="url(#cm)"/><ellipse cx="300" cy="${seed % 9 > 5 ? 152 : 128}" rx="${seed % 9 > 5 ? 120 : 108}" ry="15" fill="${dark}"/><ellipse cx="300" cy="${seed % 9 > 5 ? 149 : 125}" rx="${seed % 9 > 5 ? 120 : 108}" ry="13" fill="${metal}"/>` +
    `<path d="M284 352H316L324 420H276Z" fill="url(#cm)"/><path d="M236 420H364L376 446H224Z" fill="url(#cm)"/>` +
    '<path d="M214 446H386V508H214Z" fill="url(#cb)"/><rect x="252" y="460" width="96" height="32" rx="4" fill="#f3cf7a"/>' +
    `<path d="${DOVE}" fill="${dark}" opacity=".75" transform="translate(246 180)scale(1.08)"/>`
  )
}

export const drawTrophy: Draw = (seed) => {
  // The numbers are drawn in a fixed order, first the colours, then three for each spark. A draw
  // added in between would change everything after it for the same seed.
  const random = randomOf(seed)
  const [light, deep] = pick(
    [
      ['#d93a3a', '#6d0f1d'],
      ['#3a76c8', '#0f2a5c'],
      ['#2f9a7b', '#0c4436'],
      ['#7a5bd0', '#2c1c66'],
    ] as const,
    Math.floor(random() * 4),
  )
  let rays = ''
  // Twelve rays 30 degrees apart close the full circle around (300, 260).
  for (let index = 0; index < 12; index++)
    rays += `<use href="#y" transform="rotate(${index * 30} 300 260)"/>`
  let sparks = ''
  for (let index = 0; index < 26; index++) {
    sparks += `<circle cx="${r(random() * 600)}" cy="${r(random() * 560)}" r="${r(1.5 + random() * 4)}"/>`
  }
  // Ground, rays and sparks come first, then the shadow at y = 514 just under the foot of the cup,
  // which ends at 508, and the cup on top.
  return svg(
    600,
    600,
    `<defs>${radial('g', [shade(light, 0.25), light, deep], '.5 .43 .7')}<path id="y" d="M300 260L270 -200H330Z" fill="#fff" opacity=".07"/>${radial('s', ['#000/.5', '#000/0'])}</defs>` +
      `<rect width="600" height="600" fill="url(#g)"/>${rays}<g fill="#ffe7a6" opacity=".75">${sparks}</g><ellipse cx="300" cy="514" rx="190" ry="22" fill="url(#s)"/>${cup(seed)}`,
  )
}
