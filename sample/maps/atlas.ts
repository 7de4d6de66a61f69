import { polygonContains } from 'd3-polygon'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { MapPoint } from '../../src/runtime/types'

export type Spot = [east: number, north: number]
export type Path = Spot[]
export type Box = [west: number, south: number, east: number, north: number]

/** A city's seat, a county's seat, or a town whose name isn't known. */
export type Rank = 0 | 1 | 2

/** `china.json`, written by `scripts/update_map.ts`, in degrees. */
export interface AtlasFile {
  sources: string[]
  countries: Path[]
  /** The land border, closed far from the coast. */
  inland: Path
  islands: Path[]
  provinces: Path[]
  rivers: Path[]
  lakes: Path[]
  /** By region code. */
  names: Record<string, string>
  towns: [lng: number, lat: number, city: string, county: string, rank: Rank][]
  /** Pairs of towns, by their places in the list. */
  highways: [number, number][]
  roads: [number, number][]
}

export interface Shape {
  path: Path
  box: Box
}

export interface Town {
  at: Spot
  city: string
  county: string
  rank: Rank
}

const RADIANS = Math.PI / 180

/** Shapes and towns lie on the flat map, whose degrees are as high as wide. */
export const flat = ({ lng, lat }: MapPoint): Spot => [
  lng,
  Math.asinh(Math.tan(Math.max(-85, Math.min(85, lat)) * RADIANS)) / RADIANS,
]
export const pointOf = ([east, north]: Spot): MapPoint => ({
  lng: Number(east.toFixed(6)),
  lat: Number((Math.atan(Math.sinh(north * RADIANS)) / RADIANS).toFixed(6)),
})

export const apart = (one: Spot, other: Spot) =>
  Math.sqrt((one[0] - other[0]) ** 2 + (one[1] - other[1]) ** 2)
export const around = ([east, north]: Spot, reach: number): Box => [
  east - reach,
  north - reach,
  east + reach,
  north + reach,
]
export const meet = (one: Box, other: Box) =>
  one[0] <= other[2] && one[2] >= other[0] && one[1] <= other[3] && one[3] >= other[1]

export function shapeOf(path: Path): Shape {
  const [easts, norths] = [path.map(([east]) => east), path.map(([, north]) => north)]
  return { path, box: [Math.min(...easts), Math.min(...norths), Math.max(...easts), Math.max(...norths)] }
}

/** From 0 up to 1, always the same for the same whole numbers. */
export function noise(one: number, other: number, salt = 0) {
  let mixed = Math.imul(one, 374761393) ^ Math.imul(other, 668265263) ^ Math.imul(salt + 1, 1442695041)
  mixed = Math.imul(mixed ^ (mixed >>> 13), 1274126177)
  return ((mixed ^ (mixed >>> 16)) >>> 0) / 2 ** 32
}

/** Made when it is first asked for: most tests need no map. */
export function once<Value>(make: () => Value) {
  let value: Value | undefined
  return () => (value ??= make())
}

export const atlas = once(() => {
  const file: AtlasFile = JSON.parse(readFileSync(join(import.meta.dirname, 'china.json'), 'utf8'))
  const shapes = (paths: Path[]) => paths.map((path) => shapeOf(path.map(([lng, lat]) => flat({ lng, lat }))))
  const provinces = shapes(file.provinces)
  return {
    ...file,
    countries: shapes(file.countries),
    islands: shapes(file.islands),
    provinces,
    china: [...shapes([file.inland]), ...provinces],
    rivers: shapes(file.rivers),
    lakes: shapes(file.lakes),
    towns: file.towns.map(([lng, lat, city, county, rank]): Town => ({
      at: flat({ lng, lat }),
      city,
      county,
      rank,
    })),
  }
})

export function nearestTown([east, north]: Spot): Town {
  let [nearest, least] = [atlas().towns[0]!, Infinity]
  for (const town of atlas().towns) {
    const square = (town.at[0] - east) ** 2 + (town.at[1] - north) ** 2
    if (square < least) [nearest, least] = [town, square]
  }
  return nearest
}

/** The outlines leave some harbours and islands in the sea. */
export const isInChina = (spot: Spot) =>
  atlas().china.some(({ box, path }) => meet(box, around(spot, 0)) && polygonContains(path, spot)) ||
  apart(nearestTown(spot).at, spot) < 0.04

export const provinceOf = ({ city }: Town) => atlas().names[`${city.slice(0, 2)}0000`]!
export const nameOf = ({ city, county, rank }: Town) => atlas().names[rank ? county : city]!
export const shortName = (name: string) =>
  name.replace(/(?<=..)(省|市|地区|(壮族|回族|维吾尔)?自治区|特别行政区)$/, '')
