/*
 * Saved lines for the map tests, both ending at one loft, along with the storage that holds them
 * and a starting point in Anyang.
 */
import type { TrackHistoryRecord } from '../../../src/maps/lines/track_history'

const loft = {
  bStart: false,
  LocLng: '116.6531',
  LocLat: '40.1302',
  LocPos: '北京市顺义区赛鸽路1号',
  LocCityName: '顺义区',
  LocCityCode: '1101',
  LocAdcode: '110113',
}

/**
 * Keys count from 1. The city code is the first four digits of the area code, so 410502 gives
 * 4105.
 */
export const savedLines: TrackHistoryRecord[] = [
  ['490公里赛线', '114.3924', '36.0976', '河南省安阳市文峰区', '文峰区', '410502'],
  ['912公里赛线', '114.0913', '32.1469', '河南省信阳市浉河区', '浉河区', '411502'],
].map(([name, LocLng, LocLat, LocPos, LocCityName, LocAdcode], index) => ({
  key: index + 1,
  name,
  start: { bStart: true, LocLng, LocLat, LocPos, LocCityName, LocCityCode: LocAdcode.slice(0, 4), LocAdcode },
  end: loft,
}))

export const withLines = { ToolsTrackHistory: JSON.stringify(savedLines) }
export const fromAnyang = { j: '114.3864', w: '36.0979' }
