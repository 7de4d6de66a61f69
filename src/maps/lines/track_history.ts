/*
 * Keeps the saved race lines as one stored list. Saving reads the whole list, stops if the same
 * line is in it, and otherwise writes the list back with the new record at its end.
 */
import type { TrackLocation } from '../picker/track_location'
import { storedList } from '../stored'

export interface TrackHistoryRecord {
  /** The time of saving, in ms. */
  key: number
  name: string
  start: TrackLocation
  end: TrackLocation
}

/** The oldest first. */
export const trackHistory = storedList<TrackHistoryRecord>(
  'ToolsTrackHistory',
  ({ start, end }) => start && end,
)

/**
 * Sets bStart by the point's role in the line, whatever it was before.
 */
const asTexts = (point: TrackLocation, bStart: boolean): TrackLocation => ({
  bStart,
  LocLng: `${point.LocLng}`,
  LocLat: `${point.LocLat}`,
  LocPos: point.LocPos,
  LocCityName: point.LocCityName,
  LocCityCode: point.LocCityCode,
  LocAdcode: point.LocAdcode,
})

/**
 * Joining makes numbers and texts compare alike. The order of the ends counts, so the way back is
 * a line of its own.
 */
const coordinates = (start: TrackLocation, end: TrackLocation) =>
  [start.LocLng, start.LocLat, end.LocLng, end.LocLat].join()

/**
 * A distance of 150.9 is named 150公里赛线.
 */
export function onSaveTrackHistory(distance: number, start: TrackLocation, end: TrackLocation) {
  const records = trackHistory.read()
  if (records.some((record) => coordinates(record.start, record.end) === coordinates(start, end))) return
  const name = `${Math.floor(distance)}公里赛线`
  trackHistory.write([
    ...records,
    { key: Date.now(), name, start: asTexts(start, true), end: asTexts(end, false) },
  ])
}
