/*
 * Hands the shared tour a list of map and location screens, each entry with the extras, stored
 * data or taps it needs. Entries that spread `query` state only what they add to it.
 */
import { enter, tour } from '../tour'
import { fromAnyang, withLines } from './lines'

/**
 * `as const` keeps the page name a literal type through the spreads below.
 */
const query = { page: 'tools_track_query_main', optional: true } as const
const picker = 'tools_track_map_location'

tour([
  query,
  { ...query, name: 'from a link', extras: fromAnyang },
  { ...query, taps: ['放飞地'], shows: picker },
  { page: picker, taps: [enter('杭州'), '历史记录'] },
  { page: picker, taps: ['地区'], shows: 'tools_track_map_area' },
  { page: 'tools_track_history', name: 'empty' },
  { page: 'tools_track_history', storage: withLines, taps: ['编辑', '490公里赛线'] },
  {
    page: 'flight_path_map',
    extras: { StartLon: 114.0913, StartLat: 32.1469, EndLon: '116.6531', EndLat: '40.1302' },
  },
  { page: 'tools_lnglat_conversion', taps: ['转换'] },
  { page: 'gps_footring_main', as: '10026001' },
  { page: 'map_location', extras: { InitLongitude: '121.49', InitLatitude: '31.24' } },
  { page: 'location_input_maps' },
])
