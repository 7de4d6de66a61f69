import { getCommonShowMode } from '@/core/windows'
import { runtime } from '@/runtime'

/** A point of the race line tools. */
export interface TrackLocation {
  /** True the release point, false the loft, null neither. */
  bStart: boolean | null
  /** In the map's coordinates: numbers from the picker, texts in the history. */
  LocLng: number | string
  LocLat: number | string
  LocPos: string
  LocCityName: string
  LocCityCode: string
  /** A point counts as set when it has one. */
  LocAdcode: string
}

export interface PickerRequest {
  bStart: boolean | null
  /** False leaves only the map. */
  bShowHistory?: boolean
  lon?: number | string
  lat?: number | string
  /** Who gets the point, as `SubmitLocation`. */
  WebviewId: string
}

const PICKER = 'tools_track_map_location'

/** One window for the whole app, which keeps its map between uses. */
const picker = () =>
  runtime.windows.find(PICKER) ?? runtime.windows.create(PICKER, PICKER, getCommonShowMode().styles)

/** Not before the asking page has been drawn and has slid in. */
export const preloadPicker = () => void setTimeout(picker, 600)

export function openPicker(request: Omit<PickerRequest, 'WebviewId'>) {
  const { aniShow, duration } = getCommonShowMode().show
  const window = picker()
  window.fire('OpenMapLocationView', { ...request, WebviewId: runtime.window.id })
  window.show(aniShow, duration)
}
