/*
 * Declares which extras the map pages are opened with and which data their events carry. It holds
 * types only and adds them to the interfaces of the windows module by declaration merging.
 */
import type { OlderMapPoint } from './older/older_point'
import type { PickerRequest, TrackLocation } from './picker/track_location'

/**
 * An object type without keys, for pages that take no extras.
 */
type NoExtras = Record<never, never>

/**
 * The imports above make this a module, so the block extends '@/core/windows' instead of declaring
 * it anew.
 */
declare module '@/core/windows' {
  interface PageExtras {
    /** Longitude and latitude of the release point, in GPS coordinates. */
    tools_track_query_main: { j?: string; w?: string }
    tools_track_query_sub: NoExtras
    tools_track_history: NoExtras
    /** In the map's coordinates. */
    flight_path_map: {
      StartLon: number | string
      StartLat?: number | string
      EndLon: number | string
      EndLat?: number | string
      /** 0 today, 1 tomorrow, 2 the day after. */
      DayIndex?: number
    }
    tools_track_map_location: NoExtras
    tools_track_map_area: NoExtras
    tools_lnglat_conversion: NoExtras
    gps_footring_main: NoExtras
    map_location: { InitLongitude?: string; InitLatitude?: string; WebviewId?: string }
    location_input_maps: NoExtras
  }
  interface PageEvents {
    OpenMapLocationView: PickerRequest
    LocationChooseArea: { area: string }
    SubmitLocation: TrackLocation
    /**
     * Either end may be absent, so a receiver has to check each one.
     */
    SetTrackLocationInfo: { start?: TrackLocation; end?: TrackLocation }
    MapLoadingComplete: void
    UpdateMapLocation: OlderMapPoint
  }
}
