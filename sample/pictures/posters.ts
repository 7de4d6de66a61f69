/*
 * Composes promotional pictures: a themed backdrop, a hero figure and lettering over both. The
 * seed selects theme, hero and, when the label has no title, a stock text, so one number settles
 * the whole look. The backdrop also defines the gradients that titles and buttons fill themselves
 * with, so it has to be part of any picture that uses them. The heading and the voucher stand
 * apart from this, with colours of their own and no theme.
 */
import { DOVE, cup } from './emblems'
import { flyingPigeon } from './flight'
import { linear, pick, r, radial, randomOf, shade, svg, text } from './kit'
import type { Draw } from './kit'
import { standingPigeon } from './pigeon'
import { flock } from './scenery'

/**
 * The three ground colours run from light to deep, and the deep one also serves as the shadow
 * under titles. The ink is for text on the button gradient, so the two have to contrast.
 */
interface Theme {
  ground: [string, string, string]
  title: [string, string]
  button: [string, string]
  ink: string
}

/**
 * The first theme is also the one festiveGround uses, so it has to keep its place.
 */
const THEMES: Theme[] = [
  {
    ground: ['#f0503c', '#d3222c', '#8e0f22'],
    title: ['#fffbe8', '#ffd98a'],
    button: ['#ffe9b0', '#ffc552'],
    ink: '#a3161f',
  },
  {
    ground: ['#3f97f5', '#1d62d6', '#0f2f86'],
    title: ['#ffffff', '#cfe6ff'],
    button: ['#ffe08a', '#ffb833'],
    ink: '#123a8c',
  },
  {
    ground: ['#1fb59a', '#0b7f78', '#064a52'],
    title: ['#ffffff', '#d9fff0'],
    button: ['#ffffff', '#d8fff1'],
    ink: '#066058',
  },
  {
    ground: ['#8a6bf2', '#5a3ed0', '#2c1a7d'],
    title: ['#ffffff', '#e5dcff'],
    button: ['#ffdf9a', '#ffb65a'],
    ink: '#3a2291',
  },
  {
    ground: ['#ff9f45', '#f26a1b', '#b5350c'],
    title: ['#ffffff', '#fff0c4'],
    button: ['#ffffff', '#ffeccc'],
    ink: '#b5420e',
  },
  {
    ground: ['#2b4468', '#17294a', '#0a142b'],
    title: ['#fff2cc', '#e9b95c'],
    button: ['#f7dc9d', '#d9a441'],
    ink: '#3a2a08',
  },
]

const TITLES = [
  ['秋季特比环大奖赛', '千公里归巢 见证王者荣耀'],
  ['名家铭鸽专场拍卖', '百羽精品 零元起拍'],
  ['公棚赛季全面开启', '收鸽预约通道现已开放'],
  ['足环在线注册', '一环一证 血统可查'],
  ['年终鸽粮节', '满299减50 全国包邮'],
  ['年度颁奖盛典', '为最快的翅膀加冕'],
] as const

function backdrop(seed: number, width: number, height: number, theme: Theme): string {
  const random = randomOf(seed + 60)
  const [light, middle, deep] = theme.ground
  // The glow sits where the hero will stand: to the right on a wide picture, in the middle on a
  // tall one. 750 x 300 gives (570, 150), 750 x 1100 gives (375, 506).
  const centre = [width * (width > height ? 0.76 : 0.5), height * (width > height ? 0.5 : 0.46)] as const
  let rays = ''
  // Rays stand 360 / 14, about 25.7 degrees, apart. At 900 long they pass the farthest corner of a
  // 750 x 1100 picture, some 702 from the centre; a much larger one would show their ends.
  for (let index = 0; index < 14; index++) {
    rays += `<use href="#ry" transform="rotate(${r((index * 360) / 14)})"/>`
  }
  let dots = ''
  // A stroke of length .1 with round caps shows as a round dot, so all 22 fit in one path.
  for (let index = 0; index < 22; index++) {
    dots += `M${r(random() * width)} ${r(random() * height)}h.1`
  }
  return (
    `<defs>${linear('g', [light, middle, deep], '0 0 1 1')}${radial('gl', ['#fff/.5', '#fff/.14', '#fff/0'])}${linear('ti', theme.title)}${linear('bt', theme.button)}` +
    `<path id="ry" d="M0 0L-46 -900H46Z" fill="#fff" opacity=".055"/></defs><rect width="${width}" height="${height}" fill="url(#g)"/>` +
    `<g transform="translate(${r(centre[0])} ${r(centre[1])})">${rays}<circle r="${r(Math.min(width, height) * 0.62)}" fill="url(#gl)"/></g>` +
    `<path d="M0 ${r(height * 0.8)}C${r(width * 0.3)} ${r(height * 0.66)} ${r(width * 0.55)} ${height} ${width} ${r(height * 0.76)}V${height}H0Z" fill="${deep}" opacity=".38"/>` +
    `<path d="M0 ${r(height * 0.9)}C${r(width * 0.3)} ${r(height * 0.76)} ${r(width * 0.6)} ${r(height * 1.05)} ${width} ${r(height * 0.88)}V${height}H0Z" fill="${light}" opacity=".3"/>` +
    `<path d="${dots}" stroke="#fff" stroke-width="5" stroke-linecap="round" opacity=".4"/>`
  )
}

/** The red ground of a celebration. */
export const festiveGround = (width: number, height: number) => backdrop(0, width, height, THEMES[0]!)

/** The picture's hero, drawn around (0, 0) and about 300 high. */
function hero(seed: number): string {
  // The quotient selects the coat and the remainder the figure: seed 4 gives coat 1 on a standing
  // bird. These numbers are places in the plumage list of the pigeon drawing and change meaning if
  // that list is reordered. The cup ignores them.
  const plumage = pick([7, 1, 0, 3, 9, 13, 2, 8], Math.floor(seed / 3))
  if (seed % 3 === 0) return `<g transform="translate(-10 66)scale(.5)rotate(8)">${flyingPigeon(plumage)}</g>`
  if (seed % 3 === 1) {
    return `<g transform="translate(-242 -176)scale(.56)"><ellipse cx="430" cy="546" rx="190" ry="17" opacity=".25"/>${standingPigeon(plumage)}</g>`
  }
  return `<g transform="translate(-186 -192)scale(.62)"><ellipse cx="300" cy="512" rx="170" ry="16" opacity=".3"/>${cup(0)}</g>`
}

/** A tall one leaves room at its top for what lies over it. */
const banner =
  (height: number): Draw =>
  (seed, label) => {
    const theme = pick(THEMES, seed)
    // The stock pair is taken whole: a label with an empty title loses its subtitle as well. With
    // a title of its own, an empty subtitle is kept, and then the button is left out and the title
    // moves down from 138 to 168.
    const [title, subtitle] = label.title ? [label.title, label.subtitle] : pick(TITLES, seed)
    // Spreading counts code points, not UTF-16 units. Each counts as 23, the font size, plus 40
    // for the ends: nine characters give 247. From 16 characters on, the cap of 400 applies, and
    // the text's fit of 364 leaves 18 at each side.
    const width = [...subtitle].length * 23 + 40
    // Everything but the backdrop moves down by 55 % of the height beyond 300: nothing for the
    // banner, 77 for the carousel. The title is drawn twice, first as an offset shadow, so the
    // gradient copy must come second.
    return svg(
      750,
      height,
      backdrop(seed, 750, height, theme) +
        `<g transform="translate(0 ${(height - 300) * 0.55})">` +
        flock(randomOf(seed), '#ffffff66', [7, 0.7, 330, 24, 380, 110]) +
        `<g transform="translate(590 152)scale(.9)">${hero(seed)}</g>` +
        text(40, subtitle ? 138 : 168, title, {
          size: 56,
          weight: 800,
          fit: 400,
          fill: theme.ground[2],
          extra: ' opacity=".45" transform="translate(2 4)"',
        }) +
        text(40, subtitle ? 138 : 168, title, { size: 56, weight: 800, fit: 400, fill: 'url(#ti)' }) +
        (subtitle
          ? `<rect x="40" y="168" width="${Math.min(width, 400)}" height="44" rx="22" fill="url(#bt)"/>` +
            text(40 + Math.min(width, 400) / 2, 198, subtitle, {
              size: 23,
              weight: 600,
              fit: 364,
              fill: theme.ink,
              anchor: 'middle',
            })
          : '') +
        '</g>',
    )
  }

export const drawBanner = banner(300)
export const drawCarousel = banner(440)

/** Half as wide as the phone, so with larger signs. */
export const drawTile: Draw = (seed, { title, subtitle }) => {
  // There is no stock text here, so a tile without a title shows none.
  const theme = pick(THEMES, seed)
  return svg(
    750,
    300,
    backdrop(seed, 750, 300, theme) +
      `<g transform="translate(640 165)scale(.68)">${hero(seed)}</g>` +
      text(36, 140, title, { size: 84, weight: 800, fit: 490, fill: 'url(#ti)' }) +
      text(36, 226, subtitle, { size: 54, weight: 600, fit: 480 }),
  )
}

export const drawAdvert: Draw = (seed, label) => {
  const theme = pick(THEMES, seed)
  const [title, subtitle] = label.title ? [label.title, label.subtitle] : pick(TITLES, seed)
  // The hero is enlarged 1.62 times around y 690. A standing bird's feet come to about y 899,
  // which keeps them clear of the button that begins at 968.
  return svg(
    750,
    1100,
    backdrop(seed, 750, 1100, theme) +
      `<path d="${DOVE}" fill="#fff" opacity=".9" transform="translate(325 66)"/>` +
      text(375, 200, 'Vexa协会', { size: 30, weight: 600, anchor: 'middle', spacing: 6 }) +
      text(375, 322, title, {
        size: 92,
        weight: 800,
        fit: 640,
        fill: theme.ground[2],
        anchor: 'middle',
        extra: ' opacity=".45" transform="translate(3 6)"',
      }) +
      text(375, 322, title, { size: 92, weight: 800, fit: 640, fill: 'url(#ti)', anchor: 'middle' }) +
      text(375, 392, subtitle, { size: 36, weight: 500, fit: 620, anchor: 'middle', spacing: 2 }) +
      flock(randomOf(seed), '#ffffff66', [10, 1.1, 60, 420, 630, 180]) +
      `<g transform="translate(375 690)scale(1.62)">${hero(seed)}</g>` +
      `<rect x="185" y="968" width="380" height="88" rx="44" fill="${shade(theme.ground[2], -0.3)}" opacity=".4" transform="translate(0 8)"/><rect x="185" y="968" width="380" height="88" rx="44" fill="url(#bt)"/>` +
      text(375, 1025, '立即查看', { size: 38, weight: 700, fill: theme.ink, anchor: 'middle', spacing: 4 }),
  )
}

/** The line above a block of a decorated page, without a ground; named "dark" for a dark page. */
export const drawHeading: Draw = (_seed, label, name) => {
  // Only the exact name "dark" gives light lettering; any other name, or none, gets the dark ink
  // meant for a light page.
  const [ink, accent] = name === 'dark' ? ['#fff', '#ffd76a'] : ['#1f2329', '#d41f16']
  return svg(
    750,
    76,
    `<rect x="24" y="32" width="7" height="32" rx="3.5" fill="${accent}"/>` +
      text(44, 61, label.title, { size: 34, weight: 700, fill: ink, fit: 440 }) +
      text(724, 58, label.subtitle, {
        size: 25,
        fill: ink,
        anchor: 'end',
        fit: 220,
        extra: ' opacity=".65"',
      }),
  )
}

/** The square picture of a coupon or a ticket as goods: the title is its worth, the subtitle its kind. */
export const drawVoucher: Draw = (seed, label) => {
  const color = pick(['#2f6fd0', '#dd3b2c', '#d9820b'], seed)
  // The half-round notches in the ticket's sides span y 423 to 471, and the dashed tear line at
  // 447 runs through their middle, so the two must be moved together. The paler card behind is
  // turned by 8 degrees about the picture's centre.
  return svg(
    750,
    750,
    `<defs>${linear('ground', [shade(color, 0.9), shade(color, 0.72)])}${linear('paper', [shade(color, 0.18), color], '0 0 1 1')}</defs>` +
      '<rect width="750" height="750" fill="url(#ground)"/>' +
      `<rect x="110" y="215" width="540" height="330" rx="28" fill="${shade(color, 0.5)}" transform="rotate(-8 375 375)"/>` +
      '<path d="M123 215h504a28 28 0 0 1 28 28v180a24 24 0 0 0 0 48v56a28 28 0 0 1-28 28H123a28 28 0 0 1-28-28v-56a24 24 0 0 0 0-48V243a28 28 0 0 1 28-28" fill="url(#paper)"/>' +
      '<path d="M139 447h472" stroke="#fff" stroke-opacity=".6" stroke-width="4" stroke-dasharray="14 12"/>' +
      text(375, 380, label.title, { size: 130, weight: 700, anchor: 'middle', fit: 460 }) +
      text(375, 518, label.subtitle, { size: 46, anchor: 'middle', spacing: 6, fit: 460 }),
  )
}
