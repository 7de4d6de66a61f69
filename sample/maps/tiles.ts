/*
 * Draws one map tile as SVG text. `drawTile` works out the tile's box on the flat map, picks the
 * shapes that meet it, clips them and turns them into pixels, and adds more detail as the zoom
 * grows. Place names are chosen once per zoom for the whole map and kept in `labelsByZoom`; the
 * rest is computed anew for each tile. Whatever depends on chance uses noise of grid or map
 * positions, so neighbouring tiles agree where they meet.
 */
import { clipPolygon, clipPolyline } from 'lineclip'
import {
  apart,
  around,
  atlas,
  flat,
  meet,
  nameOf,
  noise,
  once,
  provinceOf,
  shapeOf,
  shortName,
} from './atlas'
import type { Box, Path, Shape, Spot } from './atlas'
import { blocksIn, corner, highways, isCapital, outlineOf, roads, streetsOf, townsIn } from './roads'

const SIZE = 256
const WATER = '#b4d5f5'

interface Label {
  at: Spot
  text: string
  size: number
  color: string
  /**
   * Both ends count.
   */
  zooms: [from: number, to: number]
  dot?: boolean
}

const ABROAD = `中华人民共和国 101 37.5,蒙古 103 46.8,俄罗斯 105 57,哈萨克斯坦 68 48,印度 79 22,缅甸 96 21,泰国 101 15.5,\
越南 105.4 21.2,日本 138.5 36.4,韩国 128 36.2,朝鲜 127 40,菲律宾 122 13,巴基斯坦 69 29.5,尼泊尔 84 28.1`
const SEAS = '渤海 119.9 38.7,黄海 123.3 35.4,东海 125 29,南海 114.5 15,太平洋 140 20'

/** The more important first. */
const labels = once((): Label[] => {
  const { towns } = atlas()
  const listed = (list: string, color: string, zooms: Label['zooms']) =>
    list.split(',').map((entry): Label => {
      const [text, lng, lat] = entry.split(' ') as [string, string, string]
      return { at: flat({ lng: Number(lng), lat: Number(lat) }), text, size: 13, color, zooms }
    })
  const ofRank = (rank: number) => towns.filter((town) => town.rank === rank)
  const capitals = towns.filter(isCapital).sort((one, other) => one.city.localeCompare(other.city))
  const provinces = capitals.map((capital): Label => {
    // Holds at least the capital itself, so the mean below never divides by zero.
    const own = ofRank(0).filter((town) => provinceOf(town) === provinceOf(capital))
    const at = [0, 1].map((axis) => own.reduce((sum, town) => sum + town.at[axis]!, 0) / own.length) as Spot
    return { at, text: shortName(provinceOf(capital)), size: 12, color: '#8d8477', zooms: [4, 6] }
  })
  const named = (some: typeof towns, size: number, color: string, from: number) =>
    some.map((town): Label => {
      const text = town.rank ? nameOf(town) : shortName(nameOf(town))
      return { at: town.at, text, size, color, zooms: [from, 18], dot: true }
    })
  const [country, ...neighbours] = listed(ABROAD, '#8a8f99', [3, 7])
  // The order decides who gets room: `labelsAt` walks this list from the front, and a later label
  // gives way to an earlier one.
  return [
    { ...country!, color: '#a8453c', zooms: [2, 3] },
    ...named(capitals.slice(0, 1), 13, '#b5352c', 3),
    ...named(capitals.slice(1), 13, '#2b313b', 5),
    ...provinces,
    ...neighbours,
    ...listed(SEAS, '#5b8fc7', [4, 9]),
    ...named(
      ofRank(0).filter((town) => !isCapital(town)),
      12,
      '#414855',
      6,
    ),
    ...named(ofRank(1), 11, '#687080', 8),
  ]
})

const labelsByZoom = new Map<number, Label[]>()

/** Chosen for the whole map, so that neighbouring tiles agree on which have room. */
function labelsAt(zoom: number) {
  if (labelsByZoom.has(zoom)) return labelsByZoom.get(zoom)!
  // The size of a pixel on the flat map: 360 / 256 / 8, about 0.176, at zoom 3.
  const pixel = 360 / SIZE / 2 ** zoom
  const taken: Box[] = []
  const chosen = labels().filter(({ at: [east, north], text, size, zooms }) => {
    // Half the width and height of the label's box. Two characters of size 13 take 2 * 13 * 0.5 +
    // 5 = 18 pixels to each side.
    const [wide, high] = [(text.length * size * 0.5 + 5) * pixel, size * 0.8 * pixel]
    const box: Box = [east - wide, north - high, east + wide, north + high]
    // `push` returns the new length, which is never 0, so it passes the filter while it reserves
    // the room. It has to come last, or labels that aren't shown would take room too.
    return zoom >= zooms[0] && zoom <= zooms[1] && !taken.some((other) => meet(box, other)) && taken.push(box)
  })
  labelsByZoom.set(zoom, chosen)
  return chosen
}

export function drawTile(zoom: number, column: number, row: number): string {
  const { countries, china, provinces, islands, rivers, lakes } = atlas()
  const span = 360 / 2 ** zoom
  // Rows count from the north. At zoom 1 the span is 180, so column 0, row 0 has its middle at
  // -90, 90.
  const middle: Spot = [(column + 0.5) * span - 180, 180 - (row + 0.5) * span]
  // Reaches a twentieth of a tile beyond each edge, so that the cut ends of lines and outlines
  // stay out of sight.
  const box = around(middle, span * 0.55)

  // Pixels from the top left corner, rounded to halves to keep the text short. The middle of the
  // tile becomes 128, 128.
  const place = ([east, north]: Spot) =>
    [east - middle[0], middle[1] - north].map((part) => Math.round((part / span + 0.5) * SIZE * 2) / 2)
  /** Leaves out the points that lie within a pixel of the last one drawn. */
  function trace(path: Path) {
    // Needs at least one point, so `areas` drops the empty paths that clipping leaves.
    const drawn = [path[0]!]
    for (const spot of path) if (apart(spot, drawn.at(-1)!) > span / SIZE) drawn.push(spot)
    return `M${drawn.flatMap(place).join(' ')}`
  }
  const within = (shapes: Shape[]) => shapes.filter((shape) => meet(shape.box, box))
  const areas = (shapes: Shape[]) =>
    within(shapes)
      .map(({ path }) => clipPolygon(path, box))
      .flatMap((path) => (path.length ? `<path d="${trace(path)}Z"/>` : []))
      .join('')
  const lines = (shapes: Shape[]) => within(shapes).flatMap(({ path }) => clipPolyline(path, box))
  const fill = (content: string, color: string) => content && `<g fill="${color}">${content}</g>`
  const stroke = (paths: Path[], color: string, width: number, more = '') =>
    paths.length
      ? `<path d="${paths.map(trace).join('')}" stroke="${color}" stroke-width="${width}" ${more}/>`
      : ''
  // The edge is the same line drawn 1.2 pixels wider underneath, which leaves 0.6 on each side.
  const road = (paths: Path[], color: string, edge: string, width: number) =>
    stroke(paths, edge, width + 1.2) + stroke(paths, color, width)
  const write = (text: string, size: number, color: string, where: string) =>
    `<text ${where} font-size="${size}" fill="${color}">${text}</text>`

  const blocks = zoom >= 11 ? blocksIn(box) : []
  // At zoom 11 the lesser streets of towns are left out; country lanes stay.
  const streets = blocks
    .flatMap(streetsOf)
    .filter(({ isMain, isInTown }) => zoom >= 12 || isMain || !isInTown)
  const ways = (isMain: boolean) =>
    streets.flatMap((street) => (street.isMain === isMain ? [street.path] : []))
  // 1 at zoom 12 and 1.45 times more with each further step. Below 11 it stays at 1 / 1.45, about
  // 0.69.
  const wider = 1.45 ** (Math.max(zoom, 11) - 12)

  /** A part of a block, by its shares from the south-west corner. */
  const plot = (east: number, north: number, wide: number, high = wide) =>
    shapeOf([
      corner(east, north),
      corner(east + wide, north),
      corner(east + wide, north + high),
      corner(east, north + high),
    ])
  const townBlocks = blocks.filter(({ isInTown }) => isInTown)
  // The 9 keeps this draw apart from those of the houses, which use 10 to 29.
  const isPark = ({ column, row }: (typeof blocks)[0]) => noise(column, row, 9) < 0.07
  const parks = townBlocks.filter(isPark).map(({ column, row }) => plot(column, row, 1))
  // Up to 20 houses in four columns and five rows. The chance that keeps a house also sets its
  // width, and the last column ends at 0.1 + 0.63 + 0.18 = 0.91 at most, inside the block.
  const houses = (zoom >= 15 ? townBlocks.filter((block) => !isPark(block)) : []).flatMap(({ column, row }) =>
    Array.from({ length: 20 }, (_, index) => [index % 4, index >> 2, noise(column, row, index + 10)] as const)
      .filter(([, , chance]) => chance > 0.25)
      .map(([across, up, chance]) =>
        plot(column + 0.1 + across * 0.21, row + 0.11 + up * 0.17, 0.18 * chance, 0.09),
      ),
  )

  const streetNames = streets
    .filter(({ isMain, isMidway, path: [[east, north]] }) => {
      const share = zoom >= 16 ? 0.8 : zoom === 15 ? 0.35 : isMain && isMidway && zoom >= 13 ? 0.4 : 0
      // Takes the noise from the street's first corner, so each tile that holds the street makes
      // the same choice.
      return noise(Math.round(east * 1e4), Math.round(north * 1e4)) < share
    })
    .map(({ name, path }) => {
      const [[x, y], [toX, toY]] = path.map(place) as [Spot, Spot]
      const turn = ((Math.atan2(toY - y, toX - x) * 180) / Math.PI).toFixed()
      const where = `transform="translate(${(x + toX) / 2} ${(y + toY) / 2})rotate(${turn})" y="3.5"`
      return write(name, 10, '#737b88', where)
    })
  // Includes labels whose point lies outside the tile, since their text may reach in. Without them
  // names would be cut off at tile edges.
  const names = labelsAt(zoom)
    .filter(({ at }) => meet(around(at, span * 0.4), box))
    .map(({ at, text, size, color, dot }) => {
      const [x, y] = place(at) as Spot
      if (!dot) return write(text, size, color, `x="${x}" y="${y + 4}"`)
      const mark = `<circle cx="${x}" cy="${y}" r="2.4" fill="#fff" stroke="${color}" stroke-width="1.2"/>`
      return mark + write(text, zoom >= 10 ? size + 2 : size, color, `x="${x}" y="${y + size + 5}"`)
    })

  const land = areas(china)
  const towns = zoom >= 8 ? townsIn(box).map((town) => shapeOf(outlineOf(town))) : []
  // Parks, houses and streets come from a grid that knows no coast, so they are clipped to the
  // land below.
  const onLand = [
    fill(areas(parks), '#cfe8c9'),
    fill(areas(houses), '#dfdedb'),
    road(ways(false), '#fff', '#e2dfd8', 1.3 * wider),
    road(ways(true), '#fff', '#d6d2c8', 2.6 * wider),
  ]
  // Later parts cover earlier ones: water, land, streets, borders, rivers, long roads and finally
  // the names.
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}" viewBox="0 0 ${SIZE} ${SIZE}"`,
    ` fill="none" stroke-linecap="round" stroke-linejoin="round">`,
    `<rect width="${SIZE}" height="${SIZE}" fill="${WATER}"/>`,
    fill(areas(countries), '#e9eaea') + stroke(lines(countries), '#c6c9cf', 0.7),
    fill(land, '#f7f5ef') + fill(areas(towns), '#eeebe5'),
    fill(areas(islands), '#b9a58f') + stroke(lines(islands), '#b9a58f', 1),
    blocks.length
      ? `<clipPath id="land">${land}</clipPath><g clip-path="url(#land)">${onLand.join('')}</g>`
      : '',
    stroke(lines(provinces), '#c4b9a8', zoom < 6 ? 0.7 : 1.2, zoom < 6 ? '' : 'stroke-dasharray="5 3"'),
    stroke(lines(rivers), WATER, Math.min(0.35 * 1.45 ** (zoom - 2), 40)) + fill(areas(lakes), WATER),
    zoom >= 8 ? road(lines(roads()), '#fff4cf', '#e8d9a8', zoom < 10 ? 0.8 : 2.8 * wider) : '',
    zoom === 6 ? stroke(lines(highways()), '#f3d9ae', 0.9) : '',
    zoom > 6 ? road(lines(highways()), '#fdd594', '#ecbb72', zoom < 10 ? (zoom - 6) * 0.6 : 3.6 * wider) : '',
    `<g font-family="'PingFang SC','Noto Sans CJK SC','Microsoft YaHei',sans-serif" text-anchor="middle"`,
    ` stroke="#fff" stroke-width="2.5" paint-order="stroke">${streetNames.join('')}${names.join('')}</g></svg>`,
  ].join('')
}
