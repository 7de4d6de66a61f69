import { drawAssoc, drawSeller, drawTrophy } from './emblems'
import { drawEye, drawWing } from './feathers'
import { drawGoods } from './goods'
import { seedOf, type Draw } from './kit'
import { drawMenu } from './menu'
import { drawNews, drawVideo } from './news'
import { drawPaper, drawReport } from './papers'
import { drawPerson } from './people'
import { drawPigeon } from './pigeon'
import { drawAdvert, drawBanner, drawCarousel, drawHeading, drawTile, drawVoucher } from './posters'
import { drawLoft, drawRace } from './scenery'

const KINDS: Record<string, Draw> = {
  advert: drawAdvert,
  assoc: drawAssoc,
  banner: drawBanner,
  carousel: drawCarousel,
  eye: drawEye,
  goods: drawGoods,
  heading: drawHeading,
  loft: drawLoft,
  menu: drawMenu,
  news: drawNews,
  paper: drawPaper,
  person: drawPerson,
  pigeon: drawPigeon,
  race: drawRace,
  sheet: drawReport,
  seller: drawSeller,
  tile: drawTile,
  trophy: drawTrophy,
  video: drawVideo,
  voucher: drawVoucher,
  wing: drawWing,
}

export const PICTURE_KINDS = Object.keys(KINDS)

/** The label comes from outside: control signs would break the markup, long texts the layout. */
function labelText(value: string | null): string {
  return [...(value ?? '').replace(/[\p{Cc}\p{Cs}\uFFFE\uFFFF]/gu, '')].slice(0, 40).join('')
}

/**
 * The SVG for a path of the form `/<kind>/<seed or name>.svg`, with an optional title `t` and
 * subtitle `s` in the query; null when there is no such picture.
 */
export function drawPicture(path: string): string | null {
  const [address = '', query = ''] = path.split('?', 2)
  const match = /^\/(\w+)\/([\w-]{1,40})\.svg$/.exec(address)
  if (!match || !Object.hasOwn(KINDS, match[1]!)) return null
  const label = new URLSearchParams(query)
  return KINDS[match[1]!]!(
    seedOf(match[2]!),
    { title: labelText(label.get('t')), subtitle: labelText(label.get('s')) },
    match[2]!,
  )
}
