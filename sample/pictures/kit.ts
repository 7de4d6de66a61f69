export interface Label {
  title: string
  subtitle: string
}

/** One kind of picture: the same seed and label always give the same drawing. */
export type Draw = (seed: number, label: Label, name: string) => string

export const FONT = "'PingFang SC','Noto Sans SC','Noto Sans CJK SC','Microsoft YaHei',sans-serif"

/** A repeatable stream of numbers from 0 up to 1. */
export function randomOf(seed: number): () => number {
  let state = (Math.imul(seed + 1, 0x9e3779b1) ^ 0x5bd1e995) >>> 0
  return () => {
    state = (state + 0x6d2b79f5) >>> 0
    let mixed = Math.imul(state ^ (state >>> 15), state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
}

/** Numbers stand for themselves, names for a number made of their signs. */
export function seedOf(name: string): number {
  if (/^\d{1,9}$/.test(name)) return Number(name)
  return [...name].reduce((sum, sign) => (sum * 31 + sign.codePointAt(0)!) % 1_000_003, 7)
}

export function pick<T>(items: readonly T[], seed: number): T {
  return items[seed % items.length]!
}

const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
}

export function escapeText(text: string): string {
  return text.replace(/[&<>"']/g, (sign) => ENTITIES[sign]!)
}

/** Rounds for the markup: a tenth of a unit is finer than any screen shows. */
export function r(value: number): number {
  return Math.round(value * 10) / 10
}

/** Fills the box that a page gives it, as a photo with `object-fit: cover` would. */
export function svg(width: number, height: number, body: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" preserveAspectRatio="xMidYMid slice">${body}</svg>`
}

function stops(colors: string[]): string {
  return colors
    .map((entry, index) => {
      const [color, opacity] = entry.split('/')
      const offset = r((index / (colors.length - 1)) * 100)
      return `<stop offset="${offset}%" stop-color="${color}"${opacity ? ` stop-opacity="${opacity}"` : ''}/>`
    })
    .join('')
}

/** Evenly spread colours; a colour may carry its opacity as in `#fff/0.4`. Direction: x1 y1 x2 y2. */
export function linear(id: string, colors: string[], direction = '0 0 0 1'): string {
  const [x1, y1, x2, y2] = direction.split(' ')
  return `<linearGradient id="${id}" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}">${stops(colors)}</linearGradient>`
}

export function radial(id: string, colors: string[], circle = '.5 .5 .5'): string {
  const [cx, cy, radius] = circle.split(' ')
  return `<radialGradient id="${id}" cx="${cx}" cy="${cy}" r="${radius}">${stops(colors)}</radialGradient>`
}

/** The colour mixed with white (amount above 0) or black (below 0). */
export function shade(color: string, amount: number): string {
  const target = amount > 0 ? 255 : 0
  const part = Math.abs(amount)
  const channels = [1, 3, 5].map((at) => parseInt(color.slice(at, at + 2), 16))
  return (
    '#' +
    channels
      .map((value) =>
        Math.round(value + (target - value) * part)
          .toString(16)
          .padStart(2, '0'),
      )
      .join('')
  )
}

interface TextStyle {
  size: number
  fill?: string
  weight?: number
  anchor?: 'start' | 'middle' | 'end'
  spacing?: number
  /** Longest width; longer text is set smaller. */
  fit?: number
  extra?: string
}

/** Chinese signs are a full size wide, Latin ones a little over half. */
function textWidth(text: string, size: number): number {
  return [...text].reduce((sum, sign) => sum + (sign.charCodeAt(0) > 255 ? size : size * 0.58), 0)
}

export function text(x: number, y: number, content: string, style: TextStyle): string {
  const { fill = '#fff', weight = 400, anchor = 'start', spacing = 0, fit, extra = '' } = style
  const width = textWidth(content, style.size) + spacing * [...content].length
  const size = fit && width > fit ? (style.size * fit) / width : style.size
  return (
    `<text x="${x}" y="${y}" font-family="${FONT}" font-size="${r(size)}" font-weight="${weight}" fill="${fill}"` +
    `${anchor === 'start' ? '' : ` text-anchor="${anchor}"`}${spacing ? ` letter-spacing="${spacing}"` : ''}${extra}>` +
    `${escapeText(content)}</text>`
  )
}
