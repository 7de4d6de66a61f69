/*
 * Turns a seed and a title into a 600 by 600 picture of one article on a pale ground. The seed
 * starts a random stream that gives the main colour and then the ground, while the seed itself
 * selects a function from the list. That function gets the main colour, the title and the same
 * stream, and returns a fragment that is painted over the ground and its shadow. The gradient m is
 * defined by the frame, so the fragments work only inside it.
 */
import { DOVE } from './emblems'
import { linear, pick, r, radial, randomOf, shade, svg, text } from './kit'
import type { Draw } from './kit'

/**
 * SVG applies the scale first and the shift second, so x and y are plain picture units, whatever
 * the scale.
 */
const dove = (x: number, y: number, scale: number, fill: string) =>
  `<path d="${DOVE}" fill="${fill}" transform="translate(${x} ${y})scale(${scale})"/>`
/**
 * All printed words pass through here, so text escapes a title before it enters the markup. The
 * limit of 212 keeps them on the article: five Chinese signs at size 40 are taken as 200 wide and
 * stay as they are, six as 240, so their size drops to 40 * 212 / 240, about 35.3.
 */
const word = (x: number, y: number, content: string, size: number, fill = '#fff') =>
  text(x, y, content, { size, fill, weight: 700, anchor: 'middle', fit: 212 })

/** What is printed on an article may come from the label; each has words of its own. */
type Article = (main: string, name: string, random: () => number) => string

/** Every article stands around x = 300 on y = 500; `url(#m)` is its main colour, lit from the left. */
const ARTICLES: Article[] = [
  // feed bag
  (main, name, random) => {
    // Gathered before the bag is drawn but added at the end of its markup, so that the grains lie
    // in front of its foot.
    let grains = ''
    for (let index = 0; index < 60; index++) {
      // The colour follows the index and uses up no random number; each of the five comes up 12
      // times in 60 grains.
      const color = pick(['#e9b949', '#c98a3a', '#8fa35a', '#f1dca0', '#b5533a'], index)
      // Each grain takes two numbers from the stream, first x, then y. Centres fall between 140
      // and 470 across and 488 and 514 down, so some lie beside the bag and some below its base at
      // 502.
      grains += `<ellipse cx="${r(140 + random() * 330)}" cy="${r(488 + random() * 26)}" rx="9" ry="6.5" fill="${color}"/>`
    }
    return (
      `<path d="M176 130Q300 112 424 130L438 470Q440 500 410 502H190Q160 500 162 470Z" fill="url(#m)"/><path d="M176 130Q300 112 424 130L420 166Q300 150 180 166Z" fill="${shade(main, -0.3)}"/>` +
      `<path d="M184 200H416V420H184Z" fill="#fffaf0"/>${dove(248, 206, 1.05, main)}${word(300, 346, name || '赛鸽专用粮', 40, main)}${word(300, 392, '精选原粮 科学配比', 24, '#7b6a52')}` +
      `<path d="M196 134C186 260 184 380 190 498" fill="none" stroke="#fff" stroke-width="12" opacity=".2"/>${grains}`
    )
  },
  // foot rings
  (main) =>
    [
      [190, 300, main, '2026'],
      [400, 270, '#e8a91e', '2027'],
      [300, 420, '#2d8f6b', 'VEXA'],
    ]
      .map(([x, y, color, mark]) => {
        // The rows mix numbers and strings, so the compiler knows an entry only as one or the
        // other. The cast checks nothing at run time: the colour has to stay third in its row.
        const tone = color as string
        // Each ring is drawn around its own origin and then moved into place. The dark ellipse
        // must follow the light one, as it cuts the opening into the rim. The third ring overlaps
        // the others and is painted last, which puts it in front.
        return (
          `<g transform="translate(${x} ${y})"><ellipse cx="0" cy="74" rx="96" ry="16" opacity=".12"/><path d="M-86 -40V44C-86 84 86 84 86 44V-40Z" fill="${tone}"/><path d="M-86 -40V44C-86 58 -66 66 -50 69V-18Z" fill="#fff" opacity=".22"/>` +
          `<ellipse cy="-40" rx="86" ry="30" fill="${shade(tone, 0.35)}"/><ellipse cy="-38" rx="68" ry="21" fill="${shade(tone, -0.45)}"/>${word(4, 36, String(mark), 40)}</g>`
        )
      })
      .join(''),
  // carrying basket
  (main) => {
    // All strips go into a single path, so the opacity applies to the whole weave at once and the
    // crossings do not turn darker. The rows run from y = 262 to 262 + 5 * 38 = 452, the columns
    // from x = 124 to 124 + 11 * 32 = 476.
    let weave = ''
    for (let line = 0; line < 6; line++) weave += `M108 ${262 + line * 38}H492`
    for (let column = 0; column < 12; column++) weave += `M${124 + column * 32} 244V490`
    // The order hides loose ends: the basket covers the feet of the handle, and the two bands
    // cover the upper and lower ends of the columns at 244 and 490. The door comes last, over the
    // weave.
    return (
      `<path d="M210 230C210 130 390 130 390 230" fill="none" stroke="${shade(main, -0.3)}" stroke-width="18"/><rect x="92" y="222" width="416" height="280" rx="18" fill="#caa06a"/>` +
      `<path d="${weave}" stroke="#8f6534" stroke-width="9" opacity=".55"/><rect x="84" y="212" width="432" height="38" rx="12" fill="url(#m)"/><rect x="84" y="474" width="432" height="32" rx="12" fill="url(#m)"/>` +
      `<rect x="220" y="300" width="160" height="120" rx="10" fill="#3e2c18"/><path d="M252 300v120M284 300v120M316 300v120M348 300v120" stroke="#e9cfa4" stroke-width="8"/>`
    )
  },
  // supplement bottle
  (main, name) =>
    `<rect x="232" y="96" width="136" height="76" rx="12" fill="${shade(main, -0.25)}"/><path d="M250 100v68M272 100v68M294 100v68M316 100v68M338 100v68" stroke="#fff" stroke-width="4" opacity=".2"/>` +
    `<path d="M222 176H378C420 196 430 226 430 260V470Q430 504 396 504H204Q170 504 170 470V260C170 226 180 196 222 176Z" fill="url(#m)"/><path d="M170 270H430V450H170Z" fill="#fff"/>` +
    `${dove(256, 268, 0.86, main)}${word(300, 390, name || '电解多维', 44, main)}${word(300, 428, '信鸽专用 易吸收', 22, '#6b7686')}<path d="M196 240V480" stroke="#fff" stroke-width="14" opacity=".3" stroke-linecap="round"/>`,
  // drinker
  (main) =>
    `<path d="M186 200C186 120 414 120 414 200V410H186Z" fill="#d8eefb"/><path d="M186 270Q300 286 414 270V410H186Z" fill="#7cc3ee" opacity=".8"/><circle cx="300" cy="128" r="22" fill="${shade(main, -0.2)}"/>` +
    `<path d="M206 190V400" stroke="#fff" stroke-width="18" opacity=".7" stroke-linecap="round"/><path d="M130 400H470L450 486Q446 504 424 504H176Q154 504 150 486Z" fill="url(#m)"/>` +
    `<g fill="${shade(main, -0.5)}"><ellipse cx="196" cy="436" rx="22" ry="18"/><ellipse cx="265" cy="440" rx="22" ry="18"/><ellipse cx="335" cy="440" rx="22" ry="18"/><ellipse cx="404" cy="436" rx="22" ry="18"/></g>`,
  // race clock
  () =>
    `<rect x="128" y="150" width="344" height="354" rx="34" fill="#2c333d"/><rect x="140" y="160" width="320" height="334" rx="28" fill="url(#m)"/><rect x="172" y="196" width="256" height="122" rx="12" fill="#12261d"/>` +
    `<text x="300" y="266" font-family="monospace" font-size="48" font-weight="700" text-anchor="middle" fill="#7dffb4">08:26:31</text><text x="300" y="300" font-family="monospace" font-size="21" text-anchor="middle" fill="#4bbd84">2026-01-0012356</text>` +
    '<g fill="#f4f6f8"><rect x="176" y="346" width="70" height="46" rx="10"/><rect x="265" y="346" width="70" height="46" rx="10"/><rect x="354" y="346" width="70" height="46" rx="10"/><rect x="176" y="410" width="70" height="46" rx="10"/><rect x="265" y="410" width="70" height="46" rx="10"/></g><rect x="354" y="410" width="70" height="46" rx="10" fill="#f2a531"/>',
  // book
  (main, name) =>
    `<path d="M170 120H424V500H170Q146 500 146 476V144Q146 120 170 120Z" fill="${shade(main, -0.35)}"/><path d="M166 470H432V494H166Z" fill="#f7f2e6"/><path d="M174 104H440V474H174Q150 474 150 450V128Q150 104 174 104Z" fill="url(#m)"/>` +
    `<path d="M182 104V474" stroke="#000" stroke-width="6" opacity=".16"/>${dove(246, 142, 1.24, '#fff')}${word(312, 366, name || '养鸽手册', 50)}<path d="M232 416h160" stroke="#fff" stroke-width="3" opacity=".6"/>${word(312, 448, 'Vexa协会 编', 20)}`,
  // trough
  (main) =>
    `<path d="M90 330L300 220L510 330L500 356H100Z" fill="${shade(main, 0.35)}"/><path d="M300 220L510 330L500 356H300Z" fill="#000" opacity=".08"/><path d="M104 356H496V400H104Z" fill="#5a4027"/>` +
    '<path d="M112 356h22v50h-22zM166 356h22v50h-22zM220 356h22v50h-22zM274 356h22v50h-22zM328 356h22v50h-22zM382 356h22v50h-22zM436 356h22v50h-22z" fill="#f0dcb8"/>' +
    `<path d="M120 384Q300 364 480 384V410H120Z" fill="#e7b748"/><path d="M84 402H516L496 492Q492 504 478 504H122Q108 504 104 492Z" fill="url(#m)"/>${dove(262, 410, 0.78, '#fff')}`,
  // nest bowl with eggs
  (main) =>
    `<path d="M96 330H504C496 450 430 504 300 504S104 450 96 330Z" fill="url(#m)"/><ellipse cx="300" cy="330" rx="204" ry="62" fill="${shade(main, 0.3)}"/><ellipse cx="300" cy="334" rx="178" ry="48" fill="#8a6436"/>` +
    '<path d="M140 330q60 30 130 20t190 -14M160 350q80 20 150 6t130 -10M150 316q90 -22 160 0t150 6" fill="none" stroke="#d7b274" stroke-width="8"/>' +
    '<ellipse cx="260" cy="318" rx="50" ry="38" fill="#fffdf8" transform="rotate(-14 260 318)"/><ellipse cx="346" cy="322" rx="50" ry="38" fill="#f6f0e6" transform="rotate(12 346 322)"/>',
  // mineral grit tub
  (main, name) =>
    `<path d="M150 190H450L432 476Q430 504 400 504H200Q170 504 168 476Z" fill="url(#m)"/><ellipse cx="300" cy="190" rx="158" ry="34" fill="${shade(main, -0.3)}"/><ellipse cx="300" cy="180" rx="158" ry="34" fill="#fff"/><ellipse cx="300" cy="178" rx="140" ry="27" fill="#eef1f4"/>` +
    `<path d="M158 270Q300 300 442 270L436 420Q300 446 166 420Z" fill="#fffaf0"/>${word(300, 354, name || '红土保健砂', 42, main)}${word(300, 400, '补充矿物质 助消化', 21, '#7b6a52')}`,
  // test box
  (main) =>
    `<path d="M120 210L300 150L480 210V450L300 510L120 450Z" fill="${shade(main, -0.12)}"/><path d="M120 210L300 270L480 210L300 150Z" fill="${shade(main, 0.45)}"/><path d="M120 210L300 270V510L120 450Z" fill="url(#m)"/>` +
    `<g transform="matrix(1 .333 0 1 0 -70)">${word(210, 396, 'DNA', 56)}${word(210, 440, '亲子鉴定采样盒', 20)}</g><path d="M350 290l96 -32v110l-96 32z" fill="#fff" opacity=".9"/><path d="M362 376l72 -90M362 300l72 60" stroke="${main}" stroke-width="7" stroke-linecap="round"/>`,
  // disinfectant sprayer
  (main, name) =>
    `<path d="M268 190H332V150H268Z" fill="#dfe5ea"/><path d="M196 96H360Q392 96 392 126V152H262L236 200H214L226 148H196Z" fill="${shade(main, -0.2)}"/><rect x="168" y="100" width="32" height="34" rx="6" fill="#39424e"/>` +
    `<path d="M262 190H338C350 240 410 250 410 320V474Q410 504 380 504H220Q190 504 190 474V320C190 250 250 240 262 190Z" fill="url(#m)"/><rect x="190" y="320" width="220" height="130" fill="#fff"/>${word(300, 382, name || '鸽舍消毒液', 36, main)}${word(300, 424, '温和 无刺激', 22, '#6b7686')}`,
]

/**
 * Write these with six digits. Shade cuts out two digits for each channel, so a short form such as
 * #fff would leave the last channel empty and give NaN.
 */
const MAINS = ['#d8433a', '#2f74c9', '#27936a', '#e2852a', '#6a55c2', '#1d8fa8', '#b5384f']
const GROUNDS = ['#f3f6f9', '#fbf5ea', '#eef6f1', '#f8f0ef', '#f1f0f9']

/** The article is the seed modulo 12, in the order above; the rest of the seed gives its colours. */
export const drawGoods: Draw = (seed, label) => {
  // One stream serves the whole picture, and the order of its calls is part of the result: main
  // colour, ground, then the grains of the feed bag. A further call in between would change the
  // pictures of existing seeds.
  const random = randomOf(seed)
  // The stream stays below 1, so with seven colours the index runs from 0 to 6. Seeds 3 and 15
  // both show the bottle, yet each draws its colours from its own stream.
  const main = pick(MAINS, Math.floor(random() * MAINS.length))
  const ground = pick(GROUNDS, Math.floor(random() * GROUNDS.length))
  // The shadow is painted before the article, which therefore stands on it. The seed must be a
  // whole number from 0 up, or pick finds no entry to call. An empty title makes the articles that
  // print one fall back to their own words.
  return svg(
    600,
    600,
    `<defs>${radial('g', ['#fff', ground, shade(ground, -0.07)], '.5 .42 .75')}${linear('m', [shade(main, 0.2), main, shade(main, -0.2)], '0 0 1 .2')}${radial('s', ['#000/.3', '#000/0'])}</defs>` +
      `<rect width="600" height="600" fill="url(#g)"/><ellipse cx="300" cy="506" rx="230" ry="22" fill="url(#s)"/>${pick(ARTICLES, seed)(main, label.title, random)}`,
  )
}
