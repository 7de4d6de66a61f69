/*
 * Keeps two histories in storage: places searched for and areas chosen. Both store the oldest
 * first and show the newest first, and an entry that is already known keeps its place. They differ
 * in form: places are a list, areas an object with numbered keys.
 */
import { plusStorageRemoveItem, plusStorageSetItem } from '@/core/storage'
import type { MapPoint } from '@/runtime'
import { readStored, storedList } from '../stored'

export interface PickedPoint extends MapPoint {
  posText: string
  cityName: string
  cityCode?: string
  /** Absent while the point isn't resolved. */
  adcode?: string
}

const PLACES = 'ToolsLocationHistory'
/**
 * Coordinates stored as texts are left out as well, since adding them gives a text and not a
 * finite number.
 */
const places = storedList<PickedPoint>(PLACES, ({ lng, lat }) => Number.isFinite(lng + lat))
/**
 * Exact equality, so the slightest difference in a coordinate makes another place.
 */
const liesAt = (point: MapPoint) => (other: MapPoint) => other.lng === point.lng && other.lat === point.lat

/** The newest first. */
export const searchedPlaces = () => places.read().reverse()

export function onSaveHistory(point: PickedPoint) {
  const known = places.read()
  if (!known.some(liesAt(point))) places.write([...known, point])
}

export const onDeleteHistory = (point: MapPoint) =>
  places.write(places.read().filter((other) => !liesAt(point)(other)))
export const clearSearchedPlaces = () => plusStorageRemoveItem(PLACES)

export interface Area {
  CountryId: string
  StateId: string
  CityId: string
  Name: string
}

const AREAS = 'ToolsAreaHistory'

/** Under the keys "0", "1" and so on. */
function storedAreas(): Record<string, Area | null> {
  const areas = readStored(AREAS)
  // A stored null passes the check too, but spreading it gives an empty object.
  return typeof areas === 'object' ? { ...areas } : {}
}

/** The last six, the newest first. */
export function onInitAreaHistory(): Area[] {
  const areas = storedAreas()
  const recent: Area[] = []
  // Counts down from the highest key and stops at the first gap or nameless entry: with eight
  // areas it reads keys 7 to 2.
  for (let key = Object.keys(areas).length - 1; areas[key]?.Name && recent.length < 6; key--)
    recent.push(areas[key]!)
  return recent
}

export function saveArea(area: Area) {
  const areas = storedAreas()
  // Only the name is compared, not the ids. The next key is the number of keys so far, which keeps
  // them without gaps.
  if (!Object.values(areas).some((known) => known?.Name === area.Name))
    areas[Object.keys(areas).length] = area
  plusStorageSetItem(AREAS, JSON.stringify(areas))
}
