/*
 * Describes three duties of a referee in a race as plain data, and derives from such a description
 * what a form starts with, how its texts are checked and which facts can be read from a record.
 * The server's answer goes through recordsOf, which files it under the names that pages carry as
 * extras. From there formOf makes editable values of a record, checksOf tells which texts are
 * still empty, and factsOf pairs labels with texts for reading. The functions keep no state, so a
 * further text of an existing kind needs just an entry in texts.
 */
import { HTTP_VIDEO_URL } from '@/core/settings'
import { getHttpImageFullUrl } from '@/core/pictures'
import type { Id, MatchInfo } from '../stage/stage'

/** Texts as they were typed, and lists of pictures. */
export type DutyRecord = Record<string, any>

interface Rights {
  is_end?: boolean
  is_allow?: boolean
}

/**
 * The names under which records travel between pages. The server uses others, and recordsOf
 * translates them.
 */
interface Records {
  CollectData?: DutyRecord | null
  WatchData?: DutyRecord | null
  SignupData?: DutyRecord | null
  MatchInfo?: Partial<MatchInfo>
}

export interface DutyExtras extends Rights, Records {
  GameID: Id
}

/**
 * What info holds depends on the duty that asked: the collect record for collect, the signup
 * record for signup. The watch duty reads collect and watch instead.
 */
export interface DutyAnswer extends Rights, Partial<MatchInfo> {
  info?: DutyRecord | null
  collect?: DutyRecord | null
  watch?: DutyRecord | null
}

/** In the order in which they are checked. */
const TEXT_KINDS = ['time', 'degrees', 'line', 'area'] as const

interface TextField {
  kind: (typeof TEXT_KINDS)[number]
  /**
   * For the kind degrees this is a prefix: longitude stands for longitude_degree, longitude_minute
   * and longitude_second.
   */
  key: string
  label: string
  /** Also what the user reads while it is empty. */
  hint: string
  inputmode?: 'numeric'
  rows?: number
}

export interface MediaField {
  key: string
  label: string
  /** On the show page, where that differs. */
  shownAs?: string
  chooser: string
  path: string
  field?: string
}

type DutyName = 'collect' | 'watch' | 'signup'

export interface Duty {
  title: string
  /**
   * Names the duty's own record among the Records. It must match a key that recordsOf fills: watch
   * fills two, but its own is WatchData.
   */
  record: 'CollectData' | 'WatchData' | 'SignupData'
  editPage: `referee_card/referee_${DutyName}_info_edit_main`
  showPage: `referee_card/referee_${DutyName}_info_show_main`
  answerPath(GameID: Id): string
  submitPath(GameID: Id): string
  recordsOf(answer: DutyAnswer): Records
  /** For a referee who finds no record and may enter none. */
  waitingText: string
  successText: string
  /** What stands above the record. */
  head?(extras: Records): Record<string, string | undefined>
  /**
   * Their order is that of the facts. The checks group them by kind first and keep this order
   * within a kind.
   */
  texts: TextField[]
  video?: MediaField
  pictures: (MediaField & { max: number })[]
}

const collect: Duty = {
  title: '集鸽执裁',
  record: 'CollectData',
  editPage: 'referee_card/referee_collect_info_edit_main',
  showPage: 'referee_card/referee_collect_info_show_main',
  answerPath: (GameID) => `referee-race-wait-collect-${GameID}.html`,
  submitPath: (GameID) => `referee-race-wait-collect-submit-${GameID}.html`,
  recordsOf: ({ info }) => ({ CollectData: info }),
  waitingText: '暂无数据信息，请等待总裁判长录入',
  successText: '集鸽执裁信息提交成功',
  texts: [
    { kind: 'time', key: 'time', label: '集鸽时间', hint: '请选择集鸽时间' },
    { kind: 'line', key: 'number', label: '集鸽羽数', hint: '请输入集鸽总羽数', inputmode: 'numeric' },
    { kind: 'line', key: 'cage', label: '分装笼数', hint: '请输入分装笼数', inputmode: 'numeric' },
    { kind: 'line', key: 'mode', label: '笼封方式', hint: '请输入笼封方式' },
    { kind: 'line', key: 'mode_number', label: '铅封编号', hint: '请输入铅封编号' },
    { kind: 'area', key: 'desc', label: '集鸽情况说明', hint: '请输入集鸽情况描述', rows: 3 },
  ],
  pictures: [
    {
      key: 'icon',
      label: '集鸽照片',
      max: 9,
      chooser: '选择集鸽照片',
      path: 'referee-race-upload-collect.html',
    },
  ],
}

const watch: Duty = {
  title: '监放执裁',
  record: 'WatchData',
  editPage: 'referee_card/referee_watch_info_edit_main',
  showPage: 'referee_card/referee_watch_info_show_main',
  answerPath: (GameID) => `referee-race-wait-watch-${GameID}.html`,
  submitPath: (GameID) => `referee-race-wait-watch-submit-${GameID}.html`,
  // Here collect is the record from the answer and hides the constant of that name. It is carried
  // along because head reads it.
  recordsOf: ({ collect, watch }) => ({ CollectData: collect, WatchData: watch }),
  waitingText: '暂无数据信息，请等待监放裁判录入',
  successText: '监放执裁信息提交成功',
  // This collect is the constant above again. Its long description is left out, so five of its six
  // texts stand above the watch record.
  head: ({ CollectData }) =>
    factsOf(
      collect.texts.filter(({ kind }) => kind !== 'area'),
      CollectData,
    ),
  texts: [
    { kind: 'area', key: 'desc', label: '途中运输情况', hint: '请输入途中运输情况', rows: 3 },
    { kind: 'time', key: 'time', label: '司放时间', hint: '请选择司放时间' },
    { kind: 'area', key: 'address', label: '司放地点', hint: '请输入司放地点', rows: 2 },
    { kind: 'degrees', key: 'longitude', label: '司放经度', hint: '请输入经纬度' },
    { kind: 'degrees', key: 'latitude', label: '司放纬度', hint: '请输入经纬度' },
    { kind: 'line', key: 'cage', label: '实查笼数', hint: '请输入实查笼数', inputmode: 'numeric' },
    { kind: 'line', key: 'number', label: '实查羽数', hint: '请输入实查羽数', inputmode: 'numeric' },
    { kind: 'line', key: 'seal', label: '笼封情况', hint: '请输入笼封情况' },
    { kind: 'line', key: 'weather', label: '天气情况', hint: '请输入天气情况' },
    { kind: 'line', key: 'unit', label: '监放单位', hint: '请输入监放单位' },
  ],
  video: {
    key: 'video',
    label: '监放视频',
    chooser: '选择监放视频',
    path: 'referee-race-upload-watch.html',
    field: 'myfile',
  },
  pictures: [
    {
      key: 'icon',
      label: '监放图片',
      shownAs: '监放照片',
      max: 9,
      chooser: '选择监放照片',
      path: 'referee-race-upload-watchicon.html',
      field: 'uploadImage',
    },
  ],
}

const signup: Duty = {
  title: '报到执裁',
  record: 'SignupData',
  editPage: 'referee_card/referee_signup_info_edit_main',
  showPage: 'referee_card/referee_signup_info_show_main',
  answerPath: (GameID) => `referee-race-wait-signup-${GameID}.html`,
  submitPath: (GameID) => `referee-race-wait-signup-submit-${GameID}.html`,
  // The name and the game lie directly in the answer, beside info, and are gathered into MatchInfo
  // here.
  recordsOf: ({ name, game, info }) => ({ MatchInfo: { name, game }, SignupData: info }),
  waitingText: '暂无数据信息，请等待总裁判长录入',
  successText: '报到执裁信息提交成功',
  head: ({ MatchInfo }) => ({ 赛事名称: MatchInfo?.name, 比赛关卡: MatchInfo?.game }),
  texts: [{ kind: 'area', key: 'desc', label: '报到情况说明', hint: '请输入本次比赛报到情况说明', rows: 3 }],
  pictures: [
    {
      key: 'check',
      label: '查棚/验鸽照片',
      max: 30,
      chooser: '选择查棚/验鸽照片',
      path: 'referee-race-upload-check.html',
    },
    {
      key: 'score',
      label: '成绩认定照片',
      max: 30,
      chooser: '选择成绩认定照片',
      path: 'referee-race-upload-score.html',
    },
  ],
}

export const duties = { collect, watch, signup }

/** A coordinate is three texts. */
export const partsOf = (key: string) => [
  { key: `${key}_degree`, unit: '度' },
  { key: `${key}_minute`, unit: '分' },
  { key: `${key}_second`, unit: '秒' },
]
/**
 * Both the form and its checks get their keys here, so a coordinate can't be stored under one set
 * of keys and checked under another.
 */
const keysOf = ({ kind, key }: TextField) => (kind === 'degrees' ? partsOf(key).map(({ key }) => key) : [key])

/**
 * Nothing stays an empty text instead of becoming the bare prefix. A value that contains "http"
 * counts as complete, so a full address passes unchanged. No slash is added in between: "/a.mp4"
 * has to bring its own.
 */
export const videoAddress = (value?: string) =>
  !value ? '' : value.includes('http') ? value : HTTP_VIDEO_URL + value

/** What the form starts with and sends: earlier pictures and videos go back as full addresses. */
export const formOf = ({ texts, video, pictures }: Duty, record?: DutyRecord | null): DutyRecord =>
  Object.fromEntries([
    ...texts.flatMap(keysOf).map((key) => [key, `${record?.[key] ?? ''}`]),
    ...(video ? [[video.key, videoAddress(record?.[video.key])]] : []),
    ...pictures.map(({ key }) => [key, (record?.[key] || []).map(getHttpImageFullUrl)]),
  ])

/**
 * The flag is true where the check fails. For watch the order is the time, both coordinates, the
 * five lines, then the two areas, although desc comes first in texts. A coordinate fails as soon
 * as one of its three parts is empty. A single blank passes, and so does the text "0". Pictures
 * and the video are not looked at.
 */
export const checksOf = ({ texts }: Duty, form: DutyRecord) =>
  TEXT_KINDS.flatMap((kind) => texts.filter((field) => field.kind === kind)).map(
    (field): [boolean, string] => [keysOf(field).some((key) => !form[key]), field.hint],
  )

/**
 * The labels become the keys of the result, so two texts of one duty must not share a label: the
 * later would replace the earlier.
 */
export function factsOf(texts: TextField[], record?: DutyRecord | null): Record<string, string> {
  // Null and undefined read as empty, while the number 0 stays "0".
  const textOf = (key: string) => `${record?.[key] ?? ''}`
  // An empty part drops out together with its unit: 30, nothing and 5 give "30度5秒". A part that is
  // 0 is kept, since "0" is a text that isn't empty.
  const degreesOf = (key: string) =>
    partsOf(key)
      .map(({ key, unit }) => textOf(key) && textOf(key) + unit)
      .join('')
  return Object.fromEntries(
    texts.map(({ kind, key, label }) => [label, kind === 'degrees' ? degreesOf(key) : textOf(key)]),
  )
}

/**
 * Leaves is_end and is_allow behind. Records that are absent still appear as keys with undefined,
 * so spreading the result over another object would overwrite what that one has.
 */
export const recordsIn = ({ GameID, CollectData, WatchData, SignupData, MatchInfo }: DutyExtras) => ({
  GameID,
  CollectData,
  WatchData,
  SignupData,
  MatchInfo,
})
