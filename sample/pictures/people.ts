/*
 * Draws a portrait from a seed in two steps: the seed is first turned into a plain record of
 * looks, and that record is then turned into markup. Sex and age follow from the seed by
 * arithmetic, while colours, style, glasses and cap come from a random stream. The bust is a
 * fragment without an svg element of its own, so it can be placed in another picture, and
 * drawPerson sets it on a coloured wall. The wall uses a separate stream from the looks, so a
 * change to one leaves the other as it was.
 */
import { linear, pick, r, radial, randomOf, shade, svg } from './kit'
import type { Draw } from './kit'

export interface Looks {
  woman: boolean
  /** 0 young, 1 middle-aged, 2 old. */
  age: number
  skin: string
  hair: string
  cloth: string
  /**
   * From 0 to 2. The one number selects hair and collar together, and 2 also gives a woman a bun.
   */
  style: number
  glasses: boolean
  cap: boolean
}

/** Even seeds are men, odd ones women; each next pair is a generation older, three in turn. */
export function looksOf(seed: number): Looks {
  const random = randomOf(seed + 1000)
  const woman = seed % 2 === 1
  // Seed 5 gives floor(5 / 2) = 2, an old woman; seed 6 gives 3 % 3 = 0, a young man.
  const age = Math.floor(seed / 2) % 3
  // Drawn for old people too, though they don't use it. Their grey takes a further draw after the
  // skin, so cloth, style, glasses and cap come one draw later in the stream for them. The cap's
  // draw is skipped for women, which shifts nothing because it is the last.
  const dark = pick(['#23201f', '#2e2622', '#1c1d24'], Math.floor(random() * 3))
  return {
    woman,
    age,
    skin: pick(['#f6cfae', '#f0c09a', '#e9b48c', '#fad9be'], Math.floor(random() * 4)),
    hair: age === 2 ? pick(['#b9bcc1', '#8e9298', '#d9dbde'], Math.floor(random() * 3)) : dark,
    cloth: pick(
      ['#2f5d9b', '#b8423a', '#2d7d6b', '#4a5568', '#d99a2b', '#6a4c93', '#e6e9ee', '#1f3a5f'],
      Math.floor(random() * 8),
    ),
    style: Math.floor(random() * 3),
    glasses: random() < 0.16 + age * 0.14,
    cap: !woman && random() < 0.28,
  }
}

const MEN_HAIR = [
  'M130 178C120 104 156 74 206 76C258 78 286 108 270 178C266 156 262 142 252 130C222 142 172 138 148 126C138 138 134 156 130 178Z',
  'M130 176C122 112 148 70 212 72C262 74 284 112 270 176C266 152 260 140 254 134C240 122 216 116 190 128C166 138 146 134 142 130C134 144 132 160 130 176Z',
  'M130 172C128 112 154 84 200 84C246 84 272 112 270 172C264 144 254 122 232 112C210 106 190 106 168 112C146 122 136 144 130 172Z',
]
/**
 * Matched by index with WOMEN_FRONT, so both lists must keep the same order. The second shape
 * hangs down to y 360, but the shoulders are painted later and cover what lies behind them.
 */
const WOMEN_BACK = [
  'M118 200C104 108 146 66 200 66C254 66 296 108 282 200C282 244 292 268 272 280H128C108 268 118 244 118 200Z',
  'M120 196C106 108 146 66 200 66C254 66 294 108 280 196C286 260 300 320 286 360H114C100 320 114 260 120 196Z',
  'M124 180C114 106 150 70 200 70C250 70 286 106 276 180L266 220H134Z',
]
const WOMEN_FRONT = [
  'M130 184C126 118 158 86 206 88C256 90 278 126 270 184C264 154 248 136 228 120C206 146 160 156 130 184Z',
  'M130 184C124 122 150 86 200 86C250 86 276 122 270 184C262 150 236 124 200 112C164 124 138 150 130 184Z',
  'M130 176C124 116 152 84 200 84C248 84 276 116 270 176C266 160 262 150 256 142H144C138 150 134 160 130 176Z',
]

/** Head and shoulders on a 400 x 400 ground, the shoulders cut off by its lower edge. */
export function bust(looks: Looks, id = ''): string {
  // The id is added to the name of the cloth gradient. Several busts in one SVG need different
  // ids, or they would all refer to the same gradient name.
  const { woman, age, skin, hair, cloth, style } = looks
  const shadow = shade(skin, -0.16)
  // A comparison of strings, not of brightness: '#e6e9ee' sorts after '#e' and counts as light,
  // '#d99a2b' does not. It works for lower-case hex only, since a capital E sorts before e. Only
  // the collar of style 0 uses it.
  const light = cloth > '#e'
  const back = woman ? `<path d="${pick(WOMEN_BACK, style)}" fill="${shade(hair, -0.12)}"/>` : ''
  const bun = woman && style === 2 ? `<circle cx="200" cy="62" r="27" fill="${hair}"/>` : ''
  const front = woman ? pick(WOMEN_FRONT, style) : pick(MEN_HAIR, style)
  const collar =
    style === 0
      ? `<path d="M164 292L200 338L236 292L250 304L214 366L200 344L186 366L150 304Z" fill="${light ? '#c9d2dc' : shade(cloth, 0.82)}"/>`
      : style === 1
        ? `<path d="M154 296L186 330L200 400H140Z" fill="${shade(cloth, -0.2)}"/><path d="M246 296L214 330L200 400H260Z" fill="${shade(cloth, -0.2)}"/><path d="M166 292L200 350L234 292Z" fill="#fff"/>`
        : `<path d="M158 296Q200 340 242 296L250 306Q200 358 150 306Z" fill="${shade(cloth, -0.22)}"/>`
  const eye = (x: number) =>
    `<ellipse cx="${x}" cy="184" rx="6.2" ry="7.4" fill="#2a211f"/><circle cx="${x + 2}" cy="181.5" r="2" fill="#fff"/>` +
    `<path d="M${x - 13} ${woman ? 164 : 165}Q${x} ${woman ? 156 : 158} ${x + 13} ${woman ? 164 : 165}" fill="none" stroke="${shade(hair, -0.15)}" stroke-width="${woman ? 3.6 : 5.4}" stroke-linecap="round"/>`
  // Later shapes cover earlier ones, so the order is the depth: back hair and bun, shoulders, neck
  // and collar, ears, face and features, front hair, then cap and glasses. Moving the front hair
  // before the face would hide its lower edge on the forehead.
  return (
    `<defs>${linear(`k${id}`, [shade(cloth, 0.12), shade(cloth, -0.18)])}</defs>${back}${bun}` +
    `<path d="M46 400C48 330 104 306 164 294H236C296 306 352 330 354 400Z" fill="url(#k${id})"/>` +
    `<path d="M170 236H230V296Q200 330 170 296Z" fill="${shadow}"/>${collar}` +
    `<circle cx="130" cy="188" r="14" fill="${shadow}"/><circle cx="270" cy="188" r="14" fill="${shadow}"/>` +
    `<path d="M130 160C130 108 160 90 200 90C240 90 270 108 270 160C272 214 250 264 200 266C150 264 128 214 130 160Z" fill="${skin}"/>` +
    `<ellipse cx="154" cy="212" rx="15" ry="9" fill="#ef8d78" opacity=".3"/><ellipse cx="246" cy="212" rx="15" ry="9" fill="#ef8d78" opacity=".3"/>` +
    eye(170) +
    eye(230) +
    `<path d="M200 190Q193 208 202 210" fill="none" stroke="${shade(skin, -0.28)}" stroke-width="3.5" stroke-linecap="round"/>` +
    (woman
      ? '<path d="M180 229Q200 236 220 229Q200 252 180 229Z" fill="#cf5750"/>'
      : '<path d="M176 228Q200 248 224 228" fill="none" stroke="#a4473d" stroke-width="5" stroke-linecap="round"/>') +
    (age === 2
      ? `<path d="M148 200q-7 4 -9 10M252 200q7 4 9 10M168 224q-8 8 -6 16M232 224q8 8 6 16M176 132q24 -7 48 0" fill="none" stroke="${shade(skin, -0.22)}" stroke-width="2.6" stroke-linecap="round"/>`
      : '') +
    `<path d="${front}" fill="${hair}" stroke="${hair}" stroke-width="5" stroke-linejoin="round"/>` +
    (looks.cap
      ? `<path d="M126 150C122 92 158 64 202 64C248 64 280 92 274 150Q200 126 126 150Z" fill="${shade(cloth, -0.28)}"/><path d="M118 152Q200 112 282 152Q290 166 276 166Q200 138 124 166Q110 166 118 152Z" fill="${shade(cloth, -0.45)}"/><circle cx="200" cy="100" r="11" fill="#f2c14e"/>`
      : '') +
    (looks.glasses
      ? '<g fill="#fff" fill-opacity=".16" stroke="#3a3f49" stroke-width="4"><rect x="147" y="169" width="44" height="32" rx="13"/><rect x="209" y="169" width="44" height="32" rx="13"/><path d="M191 182q9 -6 18 0M147 180l-14 -4M253 180l14 -4"/></g>'
      : '')
  )
}

const WALLS = ['#bfe0f2', '#fbe0c3', '#cdebd6', '#e3d9f4', '#fbd5d3', '#d5e3ea', '#f7ebb6']

export const drawPerson: Draw = (seed) => {
  const wall = pick(WALLS, Math.floor(randomOf(seed)() * WALLS.length))
  // Scaling by 1.07 alone would move the middle to x 214; the shift of -14 brings it back to 200.
  // The bust's lower edge lands at 400 * 1.07 + 8 = 436, below the picture, so no gap shows under
  // the shoulders.
  return svg(
    400,
    400,
    `<defs>${radial('g', [shade(wall, 0.5), wall, shade(wall, -0.1)], '.5 .35 .8')}</defs><rect width="400" height="400" fill="url(#g)"/>` +
      `<g transform="translate(${r(-14)} ${r(8)})scale(1.07)">${bust(looksOf(seed))}</g>`,
  )
}
