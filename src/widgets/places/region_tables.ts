import type { PickerOption } from '../forms/pickers/picker'
import { regionData } from './region_data'

/** Id to name. Keys are whole numbers, so the entries always stand in ascending order of id. */
export type RegionMap = Record<string, string>

export interface RegionTables {
  /** By country id; the one country is 1. */
  state: Record<string, RegionMap>
  /** By state id. */
  city: Record<string, RegionMap>
  /** By city id; a city without districts has an empty map. */
  region: Record<string, RegionMap>
}

type RegionId = string | number | null | undefined

/** The region tables. Every call gives a copy of its own, which the caller may add entries to. */
export function woxGetAddressData(): RegionTables {
  const tables: RegionTables = { state: { 1: {} }, city: {}, region: {} }
  let stateId = 0
  let cityId = 0
  let regionId = 0
  for (const line of regionData.trim().split('\n')) {
    const [first, ...regions] = line.split(' ').map((entry) => entry.match(/^(#?)(\d*)(.+)$/)!)
    const [, isState, id, name] = first
    if (isState) {
      stateId = Number(id)
      tables.state[1][stateId] = name
      tables.city[stateId] = {}
      continue
    }
    cityId = id ? Number(id) : cityId + 1
    tables.city[stateId][cityId] = name
    tables.region[cityId] = {}
    for (const [, , id, name] of regions) {
      regionId = id ? Number(id) : regionId + 1
      tables.region[cityId][regionId] = name
    }
  }
  return tables
}

const tables = woxGetAddressData()

export function woxGetStateData(): RegionMap {
  return { ...tables.state[1] }
}

export function woxGetCityData(stateId: RegionId): RegionMap {
  return { ...tables.city[Number(stateId)] }
}

/** For a picker of linked columns: the provinces with their cities, and with three columns their districts. */
export function regionColumns(count: 2 | 3): PickerOption<number>[] {
  const levels = [tables.state, tables.city, tables.region]
  const column = (level: number, parent: string): PickerOption<number>[] =>
    Object.entries(levels[level]![parent] ?? {}).map(([id, text]) => ({
      text,
      value: Number(id),
      ...(level + 1 < count && { children: column(level + 1, id) }),
    }))
  return column(0, '1')
}

/** The names of state, city and district run together, as the region pickers show a choice. */
export function woxGetAddressText(_country: RegionId, state: RegionId, city?: RegionId, region?: RegionId) {
  const stateName = tables.state[1][Number(state)]
  if (!stateName) return ''
  const cityName = woxGetCityName(state, city)
  if (!cityName) return stateName
  return stateName + cityName + (tables.region[Number(city)][Number(region)] ?? '')
}

export function woxGetCityName(state: RegionId, city: RegionId) {
  return tables.city[Number(state)]?.[Number(city)] ?? ''
}

/**
 * The id of the state that a place lies in: a province, city or district, with or without "省" or "市".
 * "0" when there is no such place or when several states have one.
 */
export function woxGetStateID(name: string) {
  const withoutSuffix = (place: string) => place.replace(/[省市]$/, '')
  const isPlace = (place: string) => withoutSuffix(place) === withoutSuffix(name)
  const states = Object.entries(tables.state[1])
  const state = states.find(([, stateName]) => isPlace(stateName))
  if (state) return state[0]

  const holders = states.filter(([id]) =>
    Object.entries(tables.city[id]).some(
      ([cityId, cityName]) => isPlace(cityName) || Object.values(tables.region[cityId]).some(isPlace),
    ),
  )
  return holders.length === 1 ? holders[0][0] : '0'
}

/** By the ids of the region tables. */
export interface Place {
  state: number | string
  city: number | string
  region?: number | string
}
