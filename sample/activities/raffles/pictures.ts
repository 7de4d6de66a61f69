/*
 * Draws the SVG pictures of a raffle from its plan: the turntable, the strip of the reels,
 * pointers, grounds and the introduction. The raw route takes the part's name from the address,
 * looks the plan up and calls that entry of PARTS. Wheel and strip follow the order of `prizes`,
 * from which draws.ts also derives a winning position, so the two must change together.
 */
import type { Feature } from '../../feature'
import { DAY, times } from '../../kit'
import { drawPicture } from '../../pictures'
import { linear, r, svg, text } from '../../pictures/kit'
import { festiveGround } from '../../pictures/posters'
import { rafflePlanOf, type RafflePlan } from './plans'

const INK = '#a3161f'
const GOLD = linear('gold', ['#ffefc4', '#ffc552'])

/**
 * `x` is the centre and `y` the top edge. The icon is embedded as data because an SVG shown as an
 * image loads no outside files. `btoa` throws on characters beyond Latin-1, so the menu picture
 * must not hold Chinese text.
 */
const icon = (name: string, x: number, y: number, size: number) =>
  `<image x="${x - size / 2}" y="${y}" width="${size}" height="${size}" href="data:image/svg+xml;base64,${btoa(drawPicture(`/menu/${name}.svg`)!)}"/>`

const label = (x: number, y: number, content: string, size: number, fill = INK) =>
  text(x, y, content, { size, fill, weight: 700, anchor: 'middle' })

const heading = (name: string, y: number) =>
  text(375, y, name, { size: 84, weight: 800, fit: 660, fill: 'url(#ti)', anchor: 'middle' }) +
  text(375, y + 64, '好礼天天抽  惊喜转不停', { size: 30, anchor: 'middle', spacing: 4 })

const pointer = (word: string) =>
  svg(
    177,
    230,
    `<defs>${GOLD}${linear('red', ['#f0503c', '#c4161f'])}</defs><path d="M88.5 2L114 52H63Z" fill="#c4161f"/>` +
      `<circle cx="88.5" cy="115" r="76" fill="url(#red)"/><circle cx="88.5" cy="115" r="62" fill="url(#gold)"/>` +
      label(88.5, 130, word, 42),
  )

/** It ends in the red of the page below it. */
const fadingGround = (height: number) =>
  `${festiveGround(750, height)}<defs>${linear('end', ['#8e0f22/0', '#8e0f22'])}</defs>` +
  `<rect y="${height - 400}" width="750" height="400" fill="url(#end)"/>`

const PARTS: Record<string, (plan: RafflePlan) => string> = {
  ground: ({ name }) => svg(750, 1536, fadingGround(1536) + heading(name, 160)),

  /** The first prize lies under the pointer, the others follow clockwise. */
  wheel({ prizes }) {
    // Half a sector in radians. With 8 prizes the corners lie about 118.6 to either side and 286.4
    // above the centre.
    const half = Math.PI / prizes.length
    const [x, y] = [r(310 * Math.sin(half)), r(-310 * Math.cos(half))]
    // Each sector is drawn at the top and turned into place, index 3 of 8 by 135 degrees. An even
    // count keeps the two colours alternating where the last meets the first.
    const sectors = prizes.map(
      (prize, index) =>
        `<g transform="rotate(${(index * 360) / prizes.length})"><path d="M0 0L${-x} ${y}A310 310 0 0 1 ${x} ${y}Z" fill="${index % 2 ? '#ffe9c4' : '#fffaf0'}"/>` +
        `${label(0, -254, prize.name, 30)}${icon(prize.icon, 0, -232, 76)}</g>`,
    )
    const lamps = times(
      24,
      (index) =>
        `<circle cy="-329" r="8" fill="${index % 2 ? '#fff' : '#ffe27a'}" transform="rotate(${index * 15})"/>`,
    )
    return svg(
      700,
      700,
      `<g transform="translate(350 350)"><circle r="346" fill="#f2762e" stroke="#ffd98a" stroke-width="6"/>${sectors.join('')}${lamps.join('')}</g>`,
    )
  },

  pointer: () => pointer('抽奖'),
  receive: () => pointer('领奖'),

  /** The strip moves downward, so each prize lies above the one before it, and the last below the first. */
  strip({ prizes }) {
    const items = prizes.map((prize, index) => {
      // With 6 prizes index 0 gets top 0, index 1 gets 1080 and index 5 gets 216. The modulo keeps
      // the first from landing at 1296, below the strip.
      const top = ((prizes.length - index) % prizes.length) * 216
      return icon(prize.icon, 95, top + 32, 108) + label(95, top + 180, prize.name, 28)
    })
    return svg(190, prizes.length * 216, items.join(''))
  },

  introduction({ name, prizes }) {
    const shown = prizes.filter(({ category }) => category)
    const tiles = shown.map((prize, index) => {
      // Three columns, centred at 165, 375 and 585. Index 4 lands at 375, 900; a third row would
      // start at 1100 and run out of the panel, which ends at 1120.
      const [x, y] = [165 + (index % 3) * 210, 700 + Math.floor(index / 3) * 200]
      return icon(prize.icon, x, y, 112) + label(x, y + 156, prize.name, 27)
    })
    const rules = [
      '1. 每次抽奖消耗一张抽奖券，商城订单和积分都能换券。',
      '2. 现金、优惠券和抽奖券即时发放到个人账户。',
      '3. 实物奖品请填写收货地址，或在活动现场领取。',
      '4. 奖品数量有限，抽完即止。',
    ]
    const panel = (y: number, height: number, title: string) =>
      `<rect x="32" y="${y}" width="686" height="${height}" rx="28" fill="#fff8ec"/>${label(375, y + 68, title, 36)}`
    return svg(
      750,
      1680,
      fadingGround(1680) +
        heading(name, 280) +
        panel(590, 530, '活动奖品') +
        tiles.join('') +
        panel(1150, 380, '活动规则') +
        rules.map((rule, index) => text(64, 1290 + index * 60, rule, { size: 25, fill: '#5c3a2a' })).join(''),
    )
  },

  start: () =>
    svg(
      245,
      92,
      `<defs>${GOLD}</defs><rect y="8" width="245" height="84" rx="42" fill="#b5500e"/>` +
        `<rect width="245" height="84" rx="42" fill="url(#gold)"/>${label(122, 55, '立即抽奖', 36)}`,
    ),
}

export default {
  raw: {
    // The pattern is built from the keys of PARTS, so a matched `part` has a drawing and a new
    // entry gets its address by itself.
    [`static/raffle/{key}/{part:${Object.keys(PARTS).join('|')}}.svg`]: ({ keys }) => {
      const plan = rafflePlanOf(keys.key)
      return plan && { type: 'image/svg+xml', body: PARTS[keys.part!]!(plan), maxAge: DAY }
    },
  },
} satisfies Feature
