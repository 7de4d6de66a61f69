/*
 * Draws two sheets as SVG markup from a seed and a label. The seed picks the certificate's ink and
 * starts one random stream per picture, and rows take their draws from it in order, so a draw
 * added in the middle changes what later marks or peaks receive. Each sheet builds its rows as
 * strings first, then lays ground, frame, headings, rows and seal on top of each other. Title and
 * subtitle pass through escapeText on their way into the markup.
 */
import { escapeText, FONT, pick, randomOf, svg, type Draw } from './kit'

const INKS = ['#1d5fa8', '#8a6116', '#137a46']

/** A certificate: its title, what it is about, a table of marks and a seal. */
export const drawPaper: Draw = (seed, { title, subtitle }) => {
  const ink = pick(INKS, seed)
  const random = randomOf(seed)
  const words = (x: number, y: number, size: number, fill: string, text: string) =>
    `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}">${escapeText(text)}</text>`
  const rows = Array.from({ length: 8 }, (_, row) => {
    const y = 290 + row * 52
    // Bars are 40 to 130 wide on a pitch of 160, so neighbours keep at least 30 between them, and
    // the last, starting at x 520, ends by 650, short of the row line's end at 670.
    const marks = [0, 1, 2].map((column) => {
      const width = 40 + Math.round(random() * 90)
      return `<rect x="${200 + column * 160}" y="${y + 20}" width="${width}" height="12" rx="6" fill="${ink}" opacity=".45"/>`
    })
    return `<path d="M80 ${y}H670" stroke="${ink}" opacity=".25"/>${words(125, y + 34, 22, '#555', `0${row + 1}`)}${marks.join('')}`
  })
  return svg(
    750,
    900,
    `<rect width="750" height="900" fill="#fdfaf2"/>` +
      `<g fill="none" stroke="${ink}"><path d="M24 24H726V876H24Z" stroke-width="8"/><path d="M42 42H708V858H42Z"/></g>` +
      `<g text-anchor="middle" font-family="${FONT}">${words(375, 160, 54, ink, title)}${words(375, 228, 28, '#444', subtitle)}` +
      `${rows.join('')}<circle cx="580" cy="775" r="62" fill="none" stroke="#d3222c" stroke-width="5"/>` +
      `${words(580, 784, 24, '#d3222c', 'Vexa协会')}</g>`,
  )
}

/** A page of a laboratory's report, A4 on its side: the peaks of four markers and a seal. */
export const drawReport: Draw = (seed, { title, subtitle }) => {
  const random = randomOf(seed)
  const words = (x: number, y: number, size: number, fill: string, text: string) =>
    `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}">${escapeText(text)}</text>`
  const traces = [0, 1, 2, 3].map((row) => {
    const y = 1010 + row * 330
    // An absolute H followed by a spike 60 wide keeps the line running to the right: the first
    // peak ends by 620 + 280 + 60 = 960, and the second starts at 1040 or later. Heights of 90 to
    // 260 stay below the row pitch of 330.
    const peaks = Array.from({ length: 6 }, (_, place) => {
      const height = 90 + Math.round(random() * 170)
      return `H${620 + place * 420 + Math.round(random() * 280)}l30 -${height}l30 ${height}`
    })
    const ink = pick(INKS, row)
    return `${words(390, y, 64, '#555', `位点${row + 1}`)}<path d="M540 ${y}${peaks.join('')}H3220" fill="none" stroke="${ink}" stroke-width="9"/>`
  })
  return svg(
    3508,
    2480,
    `<rect width="3508" height="2480" fill="#f7faff"/><path d="M90 90H3418V2390H90Z" fill="none" stroke="${INKS[0]}" stroke-width="28"/>` +
      `<g text-anchor="middle" font-family="${FONT}">${words(1754, 420, 170, INKS[0]!, title)}${words(1754, 590, 84, '#444', subtitle)}` +
      `${traces.join('')}<circle cx="2980" cy="2160" r="170" fill="none" stroke="#d3222c" stroke-width="14"/>` +
      `${words(2980, 2184, 64, '#d3222c', 'Vexa协会')}</g>`,
  )
}
