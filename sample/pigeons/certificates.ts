/** What is printed on a ring's certificate. The panel beside the phone uses it too. */
import { seedOf, svg, text } from '../pictures/kit'

export const checkCodeOf = (ring: string) => `${100000 + ((seedOf(`code ${ring}`) * 7919) % 900000)}`

export const qrTextOf = (ring: string) =>
  `https://ring.vexa.example/c?${btoa(`${ring}/${seedOf(`seal ${ring}`)}`)}`

/** Nothing for a code that the association hasn't made. */
export function ringOfQr(encrypted: string): string | undefined {
  try {
    const [ring = ''] = atob(encrypted).split('/')
    return qrTextOf(ring).endsWith(`?${encrypted}`) ? ring : undefined
  } catch {
    return undefined
  }
}

/** One of every type; nobody has claimed them. */
export const freeRings = [
  '2026-01-0880001',
  '2026-00-0880002',
  '1984-2014-088003',
  '2019-70-0880004',
  '2019-088005',
  '2026-99-0880006',
  '2022-2022-0880007',
]

/** Its mark is three steps darker than the paper. */
export const certificateBack = svg(
  1800,
  1200,
  `<path fill="#d6e2d2" stroke="#4f8563" stroke-width="60" d="M0 0h1800v1200H0z"/>` +
    text(900, 190, 'Vexa协会足环证', { size: 84, fill: '#2f6b45', weight: 700, anchor: 'middle' }) +
    text(900, 580, '复印　无效', { size: 230, fill: '#d3dfcf', weight: 900, anchor: 'middle' }) +
    text(900, 860, 'COPY', { size: 250, fill: '#d3dfcf', weight: 900, anchor: 'middle', spacing: 40 }) +
    text(900, 1090, '本证是足环所有权的凭证，请妥善保管，遗失不补。', {
      size: 46,
      fill: '#2f6b45',
      anchor: 'middle',
    }),
)
