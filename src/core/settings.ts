import { runtime } from '@/runtime'

/** Debug alerts, log output and addresses without version stamp. */
export const DEBUG = import.meta.env.DEV

const { settings } = runtime

/** The JSON API server; request paths are appended as they stand. */
export const HTTP_BASE_URL = settings.HTTP_BASE_URL
/** The image server; image paths from the server begin with "/". */
export const HTTP_STATIC_URL = settings.HTTP_STATIC_URL
export const HTTP_REPORT_URL = settings.HTTP_REPORT_URL
/** The association's web sites, shown in the in-app viewer. */
export const HTTP_WAP_URL = settings.HTTP_WAP_URL
export const HTTP_VEXA_WAP_URL = settings.HTTP_VEXA_WAP_URL
export const HTTP_WAP_EXPOSITION_URL = settings.HTTP_WAP_EXPOSITION_URL
export const HTTP_APP_STATIS_URL = settings.HTTP_APP_STATIS_URL
export const HTTP_VISIT_URL = settings.HTTP_VISIT_URL
export const HTTP_VIDEO_URL = settings.HTTP_VIDEO_URL
/** Cover images of recorded videos, by the video's `live_type`. */
export const HTTP_VOD_COVER_URL = ['', settings.HTTP_VOD_COVER_URL_1, settings.HTTP_VOD_COVER_URL_2]

export const commonWaitingText = '正在加载中...'
export const VEXA_WAITING_TEXT = '正在加载中,请稍候...'
export const VEXA_NETWORK_ERROR = '网络连接异常，请检查网络。'
export const nPageMaxCount = 20
export const VEXA_PAGE_MAX_COUNT = 20
export const EXCHANGE_SERVICE_TEL = settings.EXCHANGE_SERVICE_TEL
export const strLocalDirectory = '_doc/'

export const VEXA_INDEX_VIEW = 'vexa_index'
export const VEXA_FOLLOW_VIEW = 'vexa_follow_main'
export const VEXA_MY_CENTER_VIEW = 'vexa_my_center_main'
export const VEXA_ASSOC_CENTER_VIEW = 'vexa_assoc_center_sub'

/** Storage keys that clearing the cache keeps. */
export const notClearStorage = [
  'PrivacyPolicy',
  'PrivacyVersion',
  'FirstOpenApp',
  'LauchFlag',
  'LocationInfo',
  'HomeNewsArea',
  'HttpToken',
  'PasswordKV',
  'LoginState',
  'UserAccountId',
  'UserData',
  'Account',
  'Password',
  'LoginCode',
  'SystemFontSizeIndex',
  'OldFontSizeIndex',
  'BadWordVersion',
  'RegexpBadWord',
  'PersonalProgressTime',
  'LocationPermission',
]

/** New functions that the personal centre marks with a badge until they have been seen. */
export const newSystemFunTip: Record<string, boolean> = { MyCulture: false }

export const matchTypeName: Record<string, string> = {
  '-1': '多关赛(综)',
  0: '常规赛',
  1: '第一关',
  2: '第二关',
  3: '第三关',
  4: '第四关',
  5: '第五关',
  6: '第六关',
}
export const matchDetailsTableName: Record<string, string> = { ...matchTypeName, '-1': '资格赛' }

/** Outside race-clock platforms, by the `channel` of a live-data record. */
export const matchLivePlatformName: Record<string, string> = settings.LIVE_PLATFORM_NAMES
/** The platforms that the jump codes 41 to 44 lead to. */
export const LIVE_PLATFORM_KEYS = settings.LIVE_PLATFORM_KEYS

export const courierName: Record<string, string> = {
  1: '邮政快递',
  2: '顺丰快递',
  3: '圆通快递',
  4: '中通快递',
  5: '申通快递',
  6: '韵达快递',
  7: '汇通快递',
}

/** Whether the second version is newer than the first. */
export function compareSystemVersion(oldVersion?: string, newVersion?: string): boolean {
  if (!oldVersion || !newVersion) return false
  const before = oldVersion.split('.').slice(0, 4)
  const after = newVersion.split('.').slice(0, 4)
  for (const [index, part] of after.entries()) {
    const other = before[index]
    if (other === undefined) break
    if (parseInt(part) > parseInt(other) || part.length > other.length) return true
    if (parseInt(part) < parseInt(other)) return false
  }
  return after.length > before.length && newVersion.startsWith(oldVersion)
}

export const getJsonLength = (record?: object | null) => Object.keys(record ?? {}).length

export function debugAlert(message: unknown) {
  if (DEBUG) void runtime.dialogs.alert(`Debug[${new Date().toLocaleTimeString()}]:${String(message)}`)
}
