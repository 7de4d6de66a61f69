import { getSafeDeviceBottom } from '@/core/page'
import { openAfterLogin, openPage, type Look } from './common'

const aboveSafeArea = (): Look => ({ styles: { bottom: `${getSafeDeviceBottom()}px` } })

export function OpenMatchDetailView(unique_key: string, strMatchName?: string) {
  openPage('match_detail/match_details_main', { unique_key, MatchName: strMatchName })
}

export function OpenLoftMatchDetail(unique_key: string, loftName?: string) {
  openPage('match_detail_loft/loft_match_detail_main', { unique_key, LoftName: loftName }, aboveSafeArea())
}

export function OpenMatchStatisMyJion() {
  openAfterLogin('match_statis/my_join_match_main', aboveSafeArea())
}

/** The live data of an outside race-clock platform: all of it, that of associations and clubs, or that of lofts. */
export function OpenMatchLiveListView(strPlatform: string, cateType?: string) {
  openPage('vexa_live_match_channel_main', {
    name: '',
    PlatformType: strPlatform,
    CateType: cateType || 'all',
  })
}
