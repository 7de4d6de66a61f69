/*
 * Opens the pigeon tools: queries, ring pages, the track query and the flight map. The track query
 * and the map ask for no login; the others open only when their check passes.
 */
import { checkAuthenticationState, checkLogin } from '@/core/authentication'
import type { PageExtras } from '@/core/windows'
import { openPage } from './common'

export function OpenFootringQueryView(keyword = '') {
  if (checkLogin()) openPage('tools/footring_score_query_main', { Keyword: keyword })
}

export function OpenDoveOwnerQueryView(keyword?: string) {
  if (checkLogin()) openPage('tools/owner_score_query_main', { Keyword: keyword })
}

export function OpenOwnerTradeRecordQueryView(keyword?: string) {
  if (checkLogin()) openPage('tools/owner_trade_query_main', { Keyword: keyword })
}

export function OpenFootringAppealView() {
  if (checkAuthenticationState()) openPage('pigeon_ring_appeal_list_main')
}

export function OpenAddNewPigeonView() {
  if (checkAuthenticationState()) openPage('add_pigeon_ring')
}

export function OpenGPSFootringView() {
  if (checkLogin()) openPage('gps_footring_main')
}

export function OpenToolsTrackQuery(plusData?: PageExtras['tools_track_query_main']) {
  openPage('tools_track_query_main', plusData)
}

export function OpenToolsFlightPathMap(extras?: Partial<PageExtras['flight_path_map']>) {
  const { StartLon, EndLon } = extras ?? {}
  // Nothing opens without both longitudes, and 0 counts as missing. They are repeated after the
  // spread because the type checker knows only these two constants, not the fields of `extras`, to
  // be present.
  if (StartLon && EndLon) openPage('flight_path_map', { ...extras, StartLon, EndLon })
}
