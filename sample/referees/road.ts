import type { MapPoint } from '../../src/runtime/types'
import { apart, flat, pointOf, type Path, type Spot } from '../maps/atlas'
import { highways } from '../maps/roads'

const BEIJING = flat({ lng: 116.4, lat: 39.9 })
/** About 25 m: a second's drive. */
const STEP = 0.0003

/** The positions of a car that takes the highways south from Beijing, one for every so many seconds. */
export function driveSouth(count: number, seconds = 1): MapPoint[] {
  const ways = highways().flatMap(({ path }): Path[] => [path, path.toReversed()])
  const byStart = (spot: Spot) => (one: Path, other: Path) => apart(one[0]!, spot) - apart(other[0]!, spot)
  let here = ways.toSorted(byStart(BEIJING))[0]![0]!
  let ahead = 0
  const points: MapPoint[] = []
  while (points.length < count) {
    const [way] = ways
      .filter((way) => apart(way[0]!, here) < 1e-6)
      .sort((one, other) => one.at(-1)![1] - other.at(-1)![1])
    for (const to of way!.slice(1)) {
      const length = apart(here, to)
      for (; ahead < length; ahead += STEP * seconds)
        points.push(pointOf(here.map((from, axis) => from + ((to[axis]! - from) * ahead) / length) as Spot))
      ahead -= length
      here = to
    }
  }
  return points.slice(0, count)
}
