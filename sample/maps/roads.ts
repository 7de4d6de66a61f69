/*
 * Computes roads and streets from noise and sines, so that the same place gives the same network
 * on each tile and in each address. Long roads join pairs of towns from the atlas; streets come
 * from a grid, by way of `blocksIn` and then `streetsOf`. Drawing, naming and snapping all use
 * these same pieces, so a change to the grid moves all three together.
 */
import type { MapPoint } from '../../src/runtime/types'
import { apart, around, atlas, flat, meet, noise, once, pointOf, shapeOf } from './atlas'
import type { Box, Path, Spot, Town } from './atlas'

/** A road from town to town, with gentle bends. */
function roadBetween([one, other]: [number, number]) {
  const { towns } = atlas()
  const [[east, north], [toEast, toNorth]] = [towns[one]!.at, towns[other]!.at]
  const [across, up] = [toEast - east, toNorth - north]
  // More waves get smaller bends. Whole numbers of half waves are zero at both ends, so the road
  // still starts and ends at its towns.
  const bends = [1, 2, 5].map((waves) => [waves, ((noise(one, other, waves) - 0.5) * 0.16) / waves] as const)
  return shapeOf(
    Array.from({ length: 21 }, (_, step) => {
      const share = step / 20
      const aside = bends.reduce((sum, [waves, size]) => sum + size * Math.sin(share * waves * Math.PI), 0)
      // (-up, across) stands at a right angle to the road and is as long as it, so bends grow with
      // the distance.
      return [east + across * share - up * aside, north + up * share + across * aside]
    }),
  )
}

export const highways = once(() => atlas().highways.map(roadBetween))
export const roads = once(() => atlas().roads.map(roadBetween))

// Streets follow one slightly warped grid: closely in towns, every eighth line of it in the country.
const BLOCK = 0.005

/**
 * Depends on nothing but column and row, so neighbouring blocks share their corners. The warp
 * moves a corner by at most 0.9 + 0.25 = 1.15 blocks along each axis.
 */
export const corner = (column: number, row: number): Spot => [
  BLOCK * (column + 0.9 * Math.sin(row / 9 + column / 31) + 0.25 * Math.sin(column * 1.9)),
  BLOCK * (row + 0.9 * Math.sin(column / 11 - row / 37) + 0.25 * Math.sin(row * 2.3)),
]

export const isCapital = ({ city, rank }: Town) => !rank && city.endsWith('0100')
/**
 * Must stay the largest reach, as `townsIn` first drops towns by this distance alone.
 */
const WIDEST = 0.17
const reachOf = (town: Town) => (isCapital(town) ? WIDEST : [0.075, 0.035, 0.016][town.rank]!)

/** How far the houses of a town reach in a direction. */
const edgeOf = (town: Town, angle: number) =>
  reachOf(town) *
  (0.82 + 0.11 * Math.sin(3 * angle + town.at[0] * 90) + 0.07 * Math.sin(5 * angle + town.at[1] * 90))

export function townsIn(box: Box) {
  const near = atlas().towns.filter(({ at }) => at[0] > box[0] - WIDEST && at[0] < box[2] + WIDEST)
  // An outline reaches at most 0.82 + 0.11 + 0.07 = 1 times `reachOf`, so this box holds the whole
  // town.
  return near.filter((town) => meet(box, around(town.at, reachOf(town))))
}

export const outlineOf = (town: Town): Path =>
  Array.from({ length: 40 }, (_, step) => {
    const angle = (step / 20) * Math.PI
    const edge = edgeOf(town, angle)
    return [town.at[0] + edge * Math.cos(angle), town.at[1] + edge * Math.sin(angle)]
  })

export interface Block {
  column: number
  row: number
  isInTown: boolean
}

export function blocksIn(box: Box): Block[] {
  // The loops go a few lines beyond the rounded edges, because warped corners can bring a block
  // from outside into the box.
  const [west, south, east, north] = box.map((edge) => Math.round(edge / BLOCK)) as Box
  // The outermost corners lie up to 3.5 + 1.15 blocks outside the box, about 0.023, so 0.03 more
  // finds the towns they may belong to.
  const towns = townsIn([box[0] - 0.03, box[1] - 0.03, box[2] + 0.03, box[3] + 0.03])
  const blocks: Block[] = []
  for (let column = west - 3; column <= east + 2; column++) {
    for (let row = south - 3; row <= north + 2; row++) {
      const spot = corner(column, row)
      const isIn = (town: Town) =>
        apart(town.at, spot) < edgeOf(town, Math.atan2(spot[1] - town.at[1], spot[0] - town.at[0]))
      // The south-west corner alone decides for the whole block.
      blocks.push({ column, row, isInTown: towns.some(isIn) })
    }
  }
  return blocks
}

export interface Street {
  path: [Spot, Spot]
  /** One of every fourth in a town. */
  isMain: boolean
  isInTown: boolean
  /** Half-way between two main streets, where a name has room. */
  isMidway: boolean
  name: string
}

const NAMES =
  '人民 解放 建设 和平 中山 文化 迎宾 新华 胜利 朝阳 长江 黄河 育才 幸福 友谊 光明 振兴 永安 青年 学府 环城 滨河 兴业'.split(
    ' ',
  )

/** The streets at the south and the west side of a block, where it has them. */
export function streetsOf({ column, row, isInTown }: Block): Street[] {
  return [0, 1].flatMap((upwards) => {
    const [line, step] = upwards ? [column, row] : [row, column]
    const isMain = isInTown && line % 4 === 0
    // The shift gives eight steps in a row the same noise, so a lane runs on for eight blocks or
    // is missing for eight.
    const isLane = line % 8 === 0 && noise(line, step >> 3, upwards) < 0.7
    if (!isMain && !isLane && !(isInTown && noise(line, step, upwards) < 0.86)) return []
    // A name holds for 16 steps of a line, so steps 32 to 47 share one.
    const name = NAMES[Math.floor(noise(line, step >> 4, upwards + 2) * NAMES.length)]!
    const path: Street['path'] = [corner(column, row), corner(column + 1 - upwards, row + upwards)]
    return {
      path,
      isMain,
      isInTown,
      isMidway: step % 4 === 1,
      name: name + (isMain ? '大道' : upwards ? '街' : '路'),
    }
  })
}

/** The point of a straight piece that is nearest to a spot. */
function footOf(spot: Spot, [from, to]: [Spot, Spot]): Spot {
  const [across, up] = [to[0] - from[0], to[1] - from[1]]
  // 0 at the start of the piece and 1 at its end. A piece without length would divide by zero,
  // hence the 1.
  const along = ((spot[0] - from[0]) * across + (spot[1] - from[1]) * up) / (across ** 2 + up ** 2 || 1)
  const share = Math.max(0, Math.min(1, along))
  return [from[0] + across * share, from[1] + up * share]
}

function nearestOf<Piece extends { path: [Spot, Spot] }>(pieces: Piece[], spot: Spot) {
  let nearest: { piece: Piece; foot: Spot; far: number } | undefined
  for (const piece of pieces) {
    const foot = footOf(spot, piece.path)
    const far = apart(foot, spot)
    if (!nearest || far < nearest.far) nearest = { piece, foot, far }
  }
  return nearest
}

export const streetAt = (spot: Spot) =>
  nearestOf(blocksIn(around(spot, 0.04)).flatMap(streetsOf), spot)?.piece.name ?? ''

const SQUARE = 0.04
/** About 100 m. */
const SNAP = 0.001

/** A point that is far from every road stays where it is. */
export function snapToRoads(track: MapPoint[]): MapPoint[] {
  const squares = new Map<string, Pick<Street, 'path'>[]>()
  function piecesNear(spot: Spot) {
    // Points in the same square share one list of pieces, gathered once per track. The key is the
    // centre as text, since two equal arrays would count as different keys.
    const middle = spot.map((part) => Math.round(part / SQUARE) * SQUARE) as Spot
    if (!squares.has(`${middle}`)) {
      // Wider than the square by the snapping distance, so that a point at its edge still finds a
      // road just across it.
      const box = around(middle, SQUARE / 2 + SNAP)
      const pieces = [highways(), roads()]
        .flatMap((all) => all.filter((road) => meet(road.box, box)))
        .flatMap(({ path }) =>
          path.slice(1).map((to, index) => ({ path: [path[index]!, to] as [Spot, Spot] })),
        )
      squares.set(`${middle}`, [...pieces, ...blocksIn(box).flatMap(streetsOf)])
    }
    return squares.get(`${middle}`)!
  }
  return track.map((point) => {
    const nearest = nearestOf(piecesNear(flat(point)), flat(point))
    return nearest && nearest.far < SNAP ? pointOf(nearest.foot) : point
  })
}
