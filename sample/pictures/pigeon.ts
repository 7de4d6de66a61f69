/*
 * Draws a pigeon standing before a photographic ground. A seed selects a plumage record, whose
 * colours fill fixed outlines of body, wing and flight feathers, while its pattern and white
 * fields decide which markings are added inside those outlines. Ground, bird and facing each start
 * their own random stream, so a new draw in one does not disturb the others. The parts share one
 * SVG and refer to gradients, clips and shapes by short fixed ids, so an id used by the bird must
 * not be reused by the ground around it.
 */
import { linear, pick, r, radial, randomOf, shade, svg } from './kit'
import type { Draw } from './kit'

export interface Plumage {
  body: string
  wing: string
  flight: string
  tail: string
  /**
   * Colours the bars or checks on the wing and, more faintly, the tip of the tail, so it shows
   * even on a plain bird.
   */
  mark: string
  pattern: 'bars' | 'checks' | 'dark' | 'plain'
  /**
   * Two stops of the neck's sheen. An opacity such as "/.95" is appended to them later, so they
   * must be bare colours.
   */
  neck: [string, string]
  /**
   * A splash adds scattered flecks; pied whitens the head and adds patches to breast and wing.
   */
  white?: 'splash' | 'pied'
}

/**
 * Typed as a pair because an inferred string[] would not fit the neck field of Plumage.
 */
const GREEN: [string, string] = ['#2f7d6b', '#7a4f86']
const RED: [string, string] = ['#8b4a52', '#b07a78']

/**
 * Has no pattern, so each entry that spreads it must name one. Fields written after the spread
 * replace the base colour, which is how an entry gets white flights or a darker body.
 */
const BLUE = {
  body: '#7d8a9b',
  wing: '#b4becb',
  flight: '#4a525e',
  tail: '#5d6877',
  mark: '#2b3039',
  neck: GREEN,
}
const ASH = {
  body: '#c0a59c',
  wing: '#ddcdc4',
  flight: '#b79a8e',
  tail: '#cdb9b0',
  mark: '#8f3d2c',
  neck: RED,
}
const RECESSIVE = {
  body: '#8f4430',
  wing: '#a24f36',
  flight: '#7c3d2d',
  tail: '#8c4633',
  mark: '#6f2f20',
  neck: RED,
}

/** By feather code of the pigeon records; code 16 (another colour) is a white bird and stands at 0. */
const PLUMAGES: Plumage[] = [
  {
    body: '#eceef1',
    wing: '#fbfcfd',
    flight: '#e6e9ee',
    tail: '#e9ecf0',
    mark: '#fff',
    neck: ['#dfe6e6', '#e8e2ea'],
    pattern: 'plain',
  },
  { ...BLUE, pattern: 'checks' },
  { ...BLUE, pattern: 'checks', flight: '#f0f2f5' },
  { ...BLUE, body: '#5f6977', pattern: 'dark' },
  { ...BLUE, pattern: 'checks', white: 'splash' },
  { ...BLUE, pattern: 'checks', white: 'pied', flight: '#f0f2f5' },
  {
    body: '#333741',
    wing: '#3b404b',
    flight: '#25282f',
    tail: '#2a2d35',
    mark: '#22252c',
    neck: ['#1f6b58', '#5b3a73'],
    pattern: 'plain',
  },
  { ...BLUE, pattern: 'bars' },
  { ...BLUE, pattern: 'bars', flight: '#f0f2f5' },
  { ...BLUE, pattern: 'bars', white: 'splash' },
  { ...RECESSIVE, pattern: 'plain' },
  { ...ASH, pattern: 'checks' },
  { ...RECESSIVE, pattern: 'plain', flight: '#f6efea' },
  { ...ASH, pattern: 'bars' },
  { ...ASH, body: '#b08f84', wing: '#cfb5a9', mark: '#742c1e', pattern: 'bars' },
  { ...RECESSIVE, pattern: 'plain', white: 'pied', flight: '#f6efea' },
]

/**
 * The place in the list is the meaning of the number, so a new coat put in the middle would change
 * every bird after it.
 */
export function plumageOf(seed: number): Plumage {
  return pick(PLUMAGES, seed)
}

/**
 * Serves twice in standingPigeon, as the painted shape and as the clip that keeps tail, neck sheen
 * and white patches inside the bird.
 */
const BODY =
  'M251 128C254 105 273 92 294 93C319 94 333 112 336 136C340 168 354 198 384 226C420 256 478 288 530 320' +
  'C590 352 650 392 712 432Q712 450 698 458C640 450 596 442 552 436C520 452 470 460 428 454' +
  'C364 446 308 412 280 360C260 320 250 282 256 242C260 212 270 192 267 170C264 160 256 154 250 150Z'
const WING =
  'M296 290C300 252 342 232 392 248C450 270 520 312 578 346Q604 362 612 380Q602 389 586 386Q592 399 580 404Q566 409 550 404' +
  'Q550 416 536 420Q516 424 500 416Q492 427 468 426C444 424 426 418 410 412C344 394 292 344 296 290Z'
const FLIGHTS = 'M470 330C560 344 640 392 692 436C640 438 560 430 500 414C470 404 450 340 470 330Z'

/** Checks lie in rows along the wing, like the tips of its covert feathers. */
function checks(color: string, dense: boolean): string {
  // Both tips are closed shapes in relative coordinates, so the loop only has to move to a start
  // point. The dense one is larger and leaves less of the wing colour between neighbours.
  const tip = dense ? 'q15 -8 27 9q-10 15 -20 8z' : 'q13 -7 24 7q-8 14 -17 7z'
  let path = ''
  for (let row = 0; row < 6; row++) {
    for (let column = 0; column < 9; column++) {
      // Columns step 31 right and 14 down, following the slope of the wing; rows step 27 down and
      // 9 left, with odd rows pushed 14 right to stagger them. The first tips of rows 0, 1 and 2
      // start at (322, 250), (327, 277) and (304, 304). The last, at (539, 497), lies below the
      // wing, so the caller's clip is needed.
      const x = 322 + column * 31 + row * -9 + (row % 2) * 14
      const y = 250 + column * 14 + row * 27
      path += `M${x} ${y}${tip}`
    }
  }
  return `<path d="${path}" fill="${color}" opacity=".88"/>`
}

function bars(color: string): string {
  return (
    `<path d="M548 318C524 350 496 384 462 430L486 432C520 392 552 358 576 336Z" fill="${color}"/>` +
    `<path d="M494 286C470 318 440 360 404 420L426 424C462 372 494 332 518 302Z" fill="${color}"/>`
  )
}

/** Small white feathers over head, neck and breast. */
function flecks(random: () => number): string {
  let path = ''
  for (let index = 0; index < 38; index++) {
    // One draw sets the height and also moves the fleck up to 30 right, as the breast slopes back
    // on the way down. At 0.5 the fleck starts at y 258 and x 277 to 339. The caller supplies the
    // white fill and the clip to the body.
    const down = random()
    const x = Math.round(262 + random() * 62 + down * 30)
    const y = Math.round(98 + down * 320)
    path += `M${x} ${y}q${Math.round(3 + random() * 5)} 1 ${Math.round(4 + random() * 4)} ${Math.round(9 + random() * 8)}q-8 -2 -9 -11z`
  }
  return `<path d="${path}"/>`
}

/** Iris colours of bull, yellow and pearl eyes. */
const IRISES = ['#5a2a18', '#e59a1c', '#eadfd0']

/** The standing bird facing left on an 800 x 600 ground, its feet at (400, 545). */
export function standingPigeon(seed: number): string {
  const coat = plumageOf(seed)
  const head = coat.white === 'pied' ? '#f1f2f4' : shade(coat.body, -0.12)
  // Compares strings: a flight colour starting with c to f, such as '#f0f2f5', gets the milder
  // change, and '#4a525e' the stronger one, so that the feather lines stand out on both. It relies
  // on lower-case hex.
  const line = shade(coat.flight, coat.flight > '#c' ? -0.25 : -0.4)
  // The ring takes the first draw and the flecks the rest; swapping them would change the ring of
  // splashed birds.
  const random = randomOf(seed)
  const ring = pick(['#e23b3b', '#2f74d0', '#f2b01e', '#28a06a'], Math.floor(random() * 4))
  // The far leg is drawn first with a darker shade, then the near one at 378. The ring is fixed to
  // the near leg: its shank runs at 378 + 15 = 393, the middle of the ring from 385 to 401.
  const leg = (x: number, dark: number) =>
    `<path d="M${x + 15} 480V530M${x + 15} 530L${x - 24} 543M${x + 15} 530L${x - 4} 547M${x + 15} 530L${x + 14} 548M${x + 15} 530L${x + 38} 541" ` +
    `fill="none" stroke="${shade('#cf5a58', dark)}" stroke-width="8.5" stroke-linecap="round" stroke-linejoin="round"/>` +
    `<path d="M${x - 26} 420H${x + 66}C${x + 56} 462 ${x + 32} 474 ${x + 25} 492Q${x + 15} 503 ${x + 6} 492C${x + 2} 474 ${x - 16} 456 ${x - 26} 420Z" fill="${shade(coat.body, dark - 0.14)}"/>`
  // Painted from back to front: legs, ring, body with its clipped markings, flights, the wing's
  // shadow, the wing, then the face. The legs come before the body because their tops at y 420
  // must vanish under the belly. The iris changes once per 16 seeds, the length of the plumage
  // list, so seeds 0 to 15 share the first eye colour.
  return (
    `<defs>${linear('b', [shade(coat.body, 0.16), coat.body, shade(coat.body, -0.28)], '.3 0 .5 1')}` +
    linear('w', [shade(coat.wing, 0.12), coat.wing, shade(coat.wing, -0.16)], '.3 0 .5 1') +
    linear(
      'n',
      [`${head}/0`, `${coat.neck[0]}/.95`, `${coat.neck[1]}/.85`, `${coat.neck[1]}/0`],
      '.35 0 .6 1',
    ) +
    linear('a', [head, head, `${head}/0`]) +
    radial('h', ['#fff/.3', '#fff/0']) +
    '<pattern id="e" width="26" height="22" patternUnits="userSpaceOnUse" patternTransform="rotate(-64)"><path d="M0 0Q13 17 26 0M-13 11Q0 28 13 11Q26 28 39 11" fill="none" stroke="#141a28" stroke-width="1.6"/></pattern>' +
    `<path id="x" d="${BODY}"/><path id="y" d="${WING}"/><clipPath id="c"><use href="#x"/></clipPath><clipPath id="d"><use href="#y"/></clipPath></defs>` +
    leg(422, -0.22) +
    leg(378, 0) +
    `<rect x="385" y="503" width="16" height="16" rx="3" fill="${ring}"/><path d="M389 504v14" stroke="#fff" stroke-width="2.5" opacity=".6"/>` +
    '<use href="#x" fill="url(#b)"/>' +
    `<g clip-path="url(#c)"><path d="M540 330L720 420L700 470L540 440Z" fill="${coat.tail}"/>` +
    `<path d="M664 390L690 470L720 460V420Z" fill="${coat.mark}" opacity=".55"/>` +
    '<path d="M230 80H360V214H230Z" fill="url(#a)"/>' +
    '<path d="M240 130L345 130C350 200 400 230 420 260C380 300 300 330 240 330Z" fill="url(#n)"/>' +
    (coat.white === 'pied'
      ? '<path d="M230 330C300 300 330 380 420 400L560 420V470H230Z" fill="#f3f4f6" opacity=".92"/>'
      : '') +
    (coat.white === 'splash' ? `<g fill="#f6f7f9" opacity=".9">${flecks(random)}</g>` : '') +
    '<path d="M240 170H420V460H240Z" fill="url(#e)" opacity=".1"/><ellipse cx="296" cy="300" rx="66" ry="96" fill="url(#h)"/></g>' +
    `<path d="${FLIGHTS}" fill="${coat.flight}"/>` +
    `<path d="M520 372C580 388 640 412 690 435M510 388C570 402 630 420 676 436M506 402C560 414 610 426 650 436" fill="none" stroke="${line}" stroke-width="2.5" opacity=".7"/>` +
    '<use href="#y" fill="#1a2030" opacity=".22" transform="translate(-2 7)"/>' +
    '<use href="#y" fill="url(#w)"/><g clip-path="url(#d)">' +
    (coat.pattern === 'bars' ? bars(coat.mark) : '') +
    (coat.pattern === 'checks' ? checks(coat.mark, false) : '') +
    (coat.pattern === 'dark' ? checks(coat.mark, true) : '') +
    (coat.white === 'pied'
      ? '<path d="M280 230L400 240Q350 290 372 330T420 420L300 400Z" fill="#f3f4f6" opacity=".9"/>'
      : '') +
    '<path d="M290 230H560L440 430H290Z" fill="url(#e)" opacity=".16"/>' +
    '<path d="M404 372C470 388 540 392 612 380M420 392C480 404 530 408 586 402" fill="none" stroke="#1a2030" stroke-width="2" opacity=".22"/></g>' +
    // bill, cere and eye
    '<path d="M256 132C238 134 221 142 214 155C213 162 216 164 221 161C233 157 246 157 257 154Z" fill="#3b3d45"/>' +
    '<path d="M218 157C230 151 242 150 256 148" stroke="#15161a" stroke-width="1.8" fill="none"/>' +
    '<path d="M262 130C254 121 238 127 234 137C238 144 256 145 262 139Q266 134 262 130Z" fill="#ece8e4"/>' +
    '<ellipse cx="284" cy="127" rx="13.5" ry="12" fill="#d8d6d4"/>' +
    `<circle cx="284" cy="127" r="9.5" fill="${pick(IRISES, Math.floor(seed / 16))}"/><circle cx="284" cy="127" r="5" fill="#111"/><circle cx="281.5" cy="124.5" r="2" fill="#fff"/>`
  )
}

/** Grounds of loft photographs: a lit studio wall, a garden out of focus, the boards of a loft. */
function ground(seed: number): string {
  const random = randomOf(seed + 77)
  // Eight equal chances: 0 to 4 give a wall, 5 and 6 a garden, 7 the boards. For a wall the number
  // is also the index of its colour pair, so adding a pair means moving the limits below.
  const style = Math.floor(random() * 8)
  if (style < 5) {
    const [wall, floor] = pick(
      [
        ['#7fb2d9', '#4e86b4'],
        ['#e9dfcd', '#cdbb9d'],
        ['#8fb7a4', '#5d8f7b'],
        ['#c9d3de', '#9fadbd'],
        ['#54657c', '#38465a'],
      ] as const,
      style,
    )
    return (
      `<defs>${radial('g', [shade(wall, 0.55), wall, shade(wall, -0.22)], '.46 .42 .75')}${linear('f', [shade(floor, 0.12), shade(floor, -0.18)])}</defs>` +
      '<rect width="800" height="600" fill="url(#g)"/><path d="M0 500Q400 478 800 500V600H0Z" fill="url(#f)"/>'
    )
  }
  if (style < 7) {
    let blur = ''
    for (let index = 0; index < 16; index++) {
      // Each disc takes three draws, for x, y and radius. Centres stay above y 420, and the floor
      // painted afterwards covers whatever hangs below 520.
      blur += `<circle cx="${r(random() * 800)}" cy="${r(random() * 420)}" r="${r(30 + random() * 60)}" fill="url(#o)"/>`
    }
    const [top, bottom] = style === 5 ? ['#dfeecb', '#7ea866'] : ['#f6e3bd', '#a9a05c']
    return (
      `<defs>${linear('g', [top!, bottom!])}${radial('o', ['#fff/.34', '#fff/.2', '#fff/0'])}${linear('f', ['#b98d5f', '#8c6440'])}</defs>` +
      `<rect width="800" height="600" fill="url(#g)"/>${blur}<path d="M0 520H800V600H0Z" fill="url(#f)"/><path d="M0 520H800v7H0Z" fill="#fff" opacity=".25"/>`
    )
  }
  let boards = ''
  // Eight boards, each 100 wide, fill the 800 exactly, with a seam on each left edge.
  for (let x = 0; x < 800; x += 100) {
    boards += `<path d="M${x} 0h100v520h-100z" fill="${pick(['#d9b88c', '#d2af82', '#deBF95'], Math.floor(random() * 3))}"/><path d="M${x} 0v520" stroke="#a98457" stroke-width="3"/>`
  }
  return (
    `<defs>${linear('f', ['#a87b4c', '#7d5833'])}${radial('o', ['#fff/.4', '#fff/0', '#5a3a18/.35'], '.4 .35 .8')}</defs>${boards}` +
    '<rect width="800" height="600" fill="url(#o)"/><path d="M0 515H800V600H0Z" fill="url(#f)"/><path d="M0 515H800v7H0Z" fill="#fff" opacity=".2"/>'
  )
}

export const drawPigeon: Draw = (seed) => {
  // About a third of the birds are mirrored to face right. The matrix maps x to 860 - x, so the
  // shadow's centre at 430 stays where it is. The ground lies outside the group and is not
  // mirrored.
  const facing = randomOf(seed + 5)() < 0.35 ? ' transform="matrix(-1 0 0 1 860 0)"' : ''
  return svg(
    800,
    600,
    `${ground(seed)}<defs>${radial('s', ['#000/.42', '#000/.2', '#000/0'])}</defs>` +
      `<g${facing}><ellipse cx="430" cy="546" rx="200" ry="20" fill="url(#s)"/>${standingPigeon(seed)}</g>`,
  )
}
