/*
 * Draws the 96 by 96 menu icons: a rounded tile with a colour gradient, a gloss and a mostly white
 * glyph on top. The name is looked up in a table whose entries hold both gradient colours and the
 * finished markup of the glyph. Only when the name is not there does the seed matter: it then
 * selects one of the entries. Nothing is kept between calls, and the label plays no part.
 */
import { linear, randomOf, svg } from './kit'
import type { Draw } from './kit'

/**
 * The two colours run from the upper left to the lower right corner of the tile. The drawing goes
 * into the picture as it stands, without escaping, so it has to be well-formed markup in the 96 by
 * 96 grid.
 */
type Glyph = [from: string, to: string, drawing: string]

/**
 * Already in tile coordinates, from x = 23 to 76, so it is used without a transform.
 */
const BIRD =
  'M23 47C28 41 34 41 39 43C38 34 42 26 52 21C51 29 53 34 56 37C60 31 66 27 73 26C70 34 69 41 63 47L76 53L65 56C58 67 42 69 33 58C30 53 28 50 23 50Z'
/**
 * Attributes to paste into a tag, here for the paler second part of a glyph. The opacity is
 * included, so a tag that takes this must not set its own: an attribute given twice makes the SVG
 * invalid.
 */
const SOFT = 'fill="#fff" opacity=".55"'
/**
 * Leaves the opacity open, so a tag may add one to make a line fainter. Width and line ends are
 * fixed here; a stroke that needs another width, such as the handle in auction, writes out its
 * attributes instead of using this.
 */
const LINE = 'fill="none" stroke="#fff" stroke-width="5" stroke-linecap="round" stroke-linejoin="round"'

/**
 * In each pair the first colour starts the gradient and the second ends it. Glyphs use the second
 * again for details on their white shapes, which then look cut through to the tile. The const
 * assertion keeps the pair a tuple of exactly two strings; as a plain string array it could not be
 * spread into a Glyph, which needs three entries.
 */
const RED = ['#ff8a72', '#ee4b44'] as const
const ORANGE = ['#ffb65c', '#fb8220'] as const
const YELLOW = ['#ffd257', '#f6a513'] as const
const GREEN = ['#5fd6a0', '#1fae78'] as const
const CYAN = ['#5bd0e6', '#1a9fc6'] as const
const BLUE = ['#6db3ff', '#2f78ee'] as const
const VIOLET = ['#a99bff', '#6f5be8'] as const
const PINK = ['#ff93b4', '#ee4d84'] as const

/**
 * The order of the keys counts, not just their names: an unknown name is given an entry by its
 * position, so adding, removing or moving one can change the icon that such a name gets. A key
 * made only of digits would also jump to the front, because JavaScript lists those first. Each
 * entry spreads a colour pair and adds its drawing, except more, which brings two greys of its
 * own.
 */
const GLYPHS: Record<string, Glyph> = {
  race: [...BLUE, `<path d="${BIRD}" fill="#fff"/><path d="M22 66h16M28 74h22" ${LINE} opacity=".6"/>`],
  ring: [
    ...ORANGE,
    `<ellipse cx="48" cy="34" rx="21" ry="10" fill="none" stroke="#fff" stroke-width="6"/><path d="M24 36V62C24 72 72 72 72 62V36C68 50 28 50 24 36Z" fill="#fff"/><path d="M36 58v6M43 60v6M53 60v6M60 58v6" stroke="${ORANGE[1]}" stroke-width="3.5"/>`,
  ],
  mall: [
    ...RED,
    `<path d="M26 38H70L74 74H22Z" fill="#fff"/><path d="M37 44V34A11 11 0 0 1 59 34V44" ${LINE}/><path d="M38 54Q48 66 58 54" fill="none" stroke="${RED[1]}" stroke-width="5" stroke-linecap="round"/>`,
  ],
  auction: [
    ...YELLOW,
    `<path d="M43 22L64 43L53 54L32 33Z" fill="#fff"/><path d="M40 19l-11 11M67 40L56 51" ${LINE}/><path d="M44 46L24 66" stroke="#fff" stroke-width="8" stroke-linecap="round"/><rect x="46" y="66" width="28" height="8" rx="4" ${SOFT}/>`,
  ],
  assoc: [
    ...RED,
    `<path d="M48 20L76 36H20Z" fill="#fff"/><path d="M27 42h8v22h-8zM44 42h8v22h-8zM61 42h8v22h-8z" ${SOFT}/><rect x="21" y="67" width="54" height="8" rx="3" fill="#fff"/>`,
  ],
  loft: [
    ...GREEN,
    `<path d="M48 19L77 43H68V74H28V43H19Z" fill="#fff"/><path d="M37 46h22v7H37zM37 59h22v7H37z" fill="${GREEN[1]}"/>`,
  ],
  club: [
    ...VIOLET,
    `<circle cx="37" cy="36" r="11" fill="#fff"/><path d="M18 70C18 54 28 50 37 50S56 54 56 70Z" fill="#fff"/><g ${SOFT}><circle cx="61" cy="38" r="9"/><path d="M61 50C71 50 78 56 78 70H61C61 60 58 54 55 51Z"/></g>`,
  ],
  live: [
    ...PINK,
    `<rect x="19" y="32" width="41" height="34" rx="8" fill="#fff"/><path d="M64 44L77 35V63L64 54Z" ${SOFT}/><path d="M35 41L47 49L35 57Z" fill="${PINK[1]}"/>`,
  ],
  dna: [
    ...CYAN,
    `<path d="M34 20C34 38 62 40 62 52S34 64 34 77" ${LINE}/><path d="M62 20C62 38 34 40 34 52S62 64 62 77" ${LINE} opacity=".6"/><path d="M39 30h18M39 69h18M44 48h9" stroke="#fff" stroke-width="3.5" stroke-linecap="round"/>`,
  ],
  referee: [
    ...BLUE,
    `<circle cx="41" cy="53" r="19" fill="#fff"/><path d="M41 34H75V46H58Z" fill="#fff"/><circle cx="41" cy="53" r="8" fill="${BLUE[1]}"/><path d="M34 19l3 7M46 17v8M58 20l-4 7" ${LINE} opacity=".6"/>`,
  ],
  ticket: [
    ...ORANGE,
    `<path d="M19 32H77V43A6 6 0 0 0 77 55V66H19V55A6 6 0 0 0 19 43Z" fill="#fff"/><path d="M58 36v26" stroke="${ORANGE[1]}" stroke-width="3" stroke-dasharray="4 4"/><path d="M29 44h20M29 54h14" stroke="${ORANGE[1]}" stroke-width="4" stroke-linecap="round"/>`,
  ],
  vote: [
    ...PINK,
    `<path d="M20 50H76V75H20Z" fill="#fff"/><path d="M33 20H63V50H33Z" ${SOFT}/><path d="M40 33l7 7 12 -13" ${LINE}/><path d="M32 57h32" stroke="${PINK[1]}" stroke-width="4" stroke-linecap="round"/>`,
  ],
  column: [
    ...CYAN,
    `<path d="M24 20H62Q68 20 68 26V76H30Q24 76 24 70Z" fill="#fff"/><path d="M33 33h26M33 44h26M33 55h14" stroke="${CYAN[1]}" stroke-width="4.5" stroke-linecap="round"/><path d="M54 66L73 46L79 52L60 72L52 74Z" fill="#fff" stroke="${CYAN[1]}" stroke-width="2.5"/>`,
  ],
  tools: [
    ...VIOLET,
    `<g fill="#fff"><rect x="21" y="21" width="24" height="24" rx="7"/><rect x="21" y="51" width="24" height="24" rx="7"/><rect x="51" y="51" width="24" height="24" rx="7"/></g><rect x="53" y="23" width="20" height="20" rx="5" ${SOFT} transform="rotate(45 63 33)"/>`,
  ],
  map: [
    ...GREEN,
    `<path d="M48 18A20 20 0 0 1 68 38C68 52 48 68 48 68S28 52 28 38A20 20 0 0 1 48 18Z" fill="#fff"/><circle cx="48" cy="38" r="8" fill="${GREEN[1]}"/><path d="M30 64C16 68 18 78 48 78S80 68 66 64" ${LINE} opacity=".6"/>`,
  ],
  hall: [
    ...YELLOW,
    `<path d="M20 66L16 34L34 47L48 24L62 47L80 34L76 66Z" fill="#fff"/><rect x="20" y="70" width="56" height="7" rx="3.5" ${SOFT}/><circle cx="48" cy="54" r="6" fill="${YELLOW[1]}"/>`,
  ],
  points: [
    ...YELLOW,
    `<ellipse cx="48" cy="64" rx="26" ry="11" ${SOFT}/><circle cx="48" cy="42" r="23" fill="#fff"/><path d="M48 28L52 38L62 38L54 45L57 55L48 49L39 55L42 45L34 38L44 38Z" fill="${YELLOW[1]}"/>`,
  ],
  coupon: [
    ...RED,
    `<path d="M22 28H74V68L67 62L59 68L48 62L37 68L29 62L22 68Z" fill="#fff"/><path d="M39 36L48 45L57 36M48 45V59M39 47H57M39 53H57" fill="none" stroke="${RED[1]}" stroke-width="4" stroke-linecap="round"/>`,
  ],
  rank: [
    ...ORANGE,
    `<rect x="38" y="26" width="20" height="48" rx="3" fill="#fff"/><rect x="17" y="42" width="18" height="32" rx="3" ${SOFT}/><rect x="61" y="50" width="18" height="24" rx="3" ${SOFT}/><path d="M45 39L50 36V50" fill="none" stroke="${ORANGE[1]}" stroke-width="4" stroke-linecap="round"/>`,
  ],
  more: [
    '#b6c2d2',
    '#8192a8',
    '<g fill="#fff"><circle cx="27" cy="48" r="7"/><circle cx="48" cy="48" r="7"/><circle cx="69" cy="48" r="7"/></g>',
  ],
  cup: [
    ...YELLOW,
    `<path d="M32 21H64V40C64 52 57 58 48 58S32 52 32 40Z" fill="#fff"/><path d="M32 27H20C20 40 26 45 34 45M64 27H76C76 40 70 45 62 45" ${LINE} opacity=".6"/><path d="M45 58h6v10h-6z" fill="#fff"/><rect x="33" y="67" width="30" height="8" rx="3" fill="#fff"/>`,
  ],
  card: [
    ...BLUE,
    `<rect x="17" y="27" width="62" height="42" rx="7" fill="#fff"/><rect x="17" y="36" width="62" height="8" fill="${BLUE[1]}" opacity=".75"/><path d="M26 57h18" stroke="${BLUE[1]}" stroke-width="5" stroke-linecap="round"/>`,
  ],
  gift: [
    ...PINK,
    `<rect x="19" y="34" width="58" height="13" rx="3" fill="#fff"/><path d="M24 51H72V75H24Z" ${SOFT}/><path d="M48 34V75" ${LINE}/><path d="M48 33C36 34 30 26 35 21S48 24 48 33C48 24 56 16 61 21S60 34 48 33Z" ${LINE}/>`,
  ],
  news: [
    ...BLUE,
    `<rect x="20" y="23" width="48" height="52" rx="6" fill="#fff"/><path d="M72 38h6v30a7 7 0 0 1 -10 7z" ${SOFT}/><rect x="28" y="32" width="15" height="14" rx="2" fill="${BLUE[1]}"/><path d="M49 34h11M49 43h11M28 54h32M28 64h22" stroke="${BLUE[1]}" stroke-width="4" stroke-linecap="round"/>`,
  ],
  video: [
    ...VIOLET,
    `<circle cx="48" cy="48" r="29" ${SOFT}/><circle cx="48" cy="48" r="22" fill="#fff"/><path d="M42 37L60 48L42 59Z" fill="${VIOLET[1]}"/>`,
  ],
  search: [
    ...CYAN,
    `<circle cx="43" cy="43" r="19" fill="#fff"/><circle cx="43" cy="43" r="10" fill="${CYAN[1]}"/><path d="M59 59L74 74" stroke="#fff" stroke-width="9" stroke-linecap="round"/>`,
  ],
  verify: [
    ...GREEN,
    `<path d="M48 18L74 27V47C74 63 62 73 48 79C34 73 22 63 22 47V27Z" fill="#fff"/><path d="M36 47L45 56L61 38" fill="none" stroke="${GREEN[1]}" stroke-width="6.5" stroke-linecap="round" stroke-linejoin="round"/>`,
  ],
  pigeon: [
    ...CYAN,
    `<path d="M20 35L30 31C30 22 45 20 47 32C48 40 58 42 79 66L62 64C54 72 36 70 32 56C29 48 32 42 29 38Z" fill="#fff"/><path d="M46 66v11M40 77h12" ${LINE} opacity=".7"/><circle cx="38" cy="32" r="2.8" fill="${CYAN[1]}"/>`,
  ],
  activity: [
    ...RED,
    `<path d="M26 20V78" ${LINE}/><path d="M30 24C42 16 52 34 74 25V54C52 63 42 45 30 53Z" fill="#fff"/>`,
  ],
  service: [
    ...GREEN,
    `<path d="M24 52V46A24 24 0 0 1 72 46V52" ${LINE}/><rect x="18" y="48" width="15" height="22" rx="6" fill="#fff"/><rect x="63" y="48" width="15" height="22" rx="6" fill="#fff"/><path d="M70 70Q66 78 52 78" ${LINE} opacity=".6"/>`,
  ],
  wallet: [
    ...ORANGE,
    `<path d="M24 34L62 20V34" ${SOFT}/><rect x="18" y="32" width="60" height="42" rx="8" fill="#fff"/><path d="M58 45H78V61H58A8 8 0 0 1 58 45Z" fill="${ORANGE[1]}"/><circle cx="61" cy="53" r="3.5" fill="#fff"/>`,
  ],
  order: [
    ...BLUE,
    `<rect x="23" y="24" width="50" height="53" rx="7" fill="#fff"/><rect x="36" y="18" width="24" height="12" rx="5" fill="#dcebff"/><path d="M33 42h30M33 53h30M33 64h18" stroke="${BLUE[1]}" stroke-width="4.5" stroke-linecap="round"/>`,
  ],
}

/** The icon of that name; an unknown name gets one of the family, always the same. */
export const drawMenu: Draw = (seed, _label, name) => {
  // Taken from the table at each call, so the range of the fallback follows the number of entries.
  const names = Object.keys(GLYPHS)
  // The own-property check matters because a name such as constructor would otherwise be found on
  // the prototype and fail when it is unpacked below. For an unknown name the first number of a
  // fresh stream is scaled to the 32 entries: 0.5 gives index 16, which is points. The stream
  // stays below 1, so the index never passes 31. A name of digits is no position either: 5 takes
  // this same way.
  const known = Object.hasOwn(GLYPHS, name) ? name : names[Math.floor(randomOf(seed)() * names.length)]!
  // Both branches above yield a key of the table, so the entry is there.
  const [from, to, drawing] = GLYPHS[known]!
  // The gloss lies between tile and glyph, so it lightens the colour but not the drawing. It
  // follows the upper corners with the same radius of 29 and fades from 28 percent white to
  // nothing at y = 50, the lowest point of its curved edge. The ids g and l belong to this frame;
  // a glyph with definitions of its own would need others.
  return svg(
    96,
    96,
    `<defs>${linear('g', [from, to], '0 0 1 1')}${linear('l', ['#fff/.28', '#fff/0'])}</defs>` +
      `<rect x="2" y="2" width="92" height="92" rx="29" fill="url(#g)"/><path d="M2 46V31A29 29 0 0 1 31 2H65A29 29 0 0 1 94 31V34Q50 58 2 46Z" fill="url(#l)"/>${drawing}`,
  )
}
