import { endsLogin } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { get, post, reportFailure, type Failure, type Reply } from '@/core/server'
import { debugAlert } from '@/core/settings'
import { plusStorageGetNewest, plusStorageSetItem } from '@/core/storage'
import { getAccountId, loginNow } from '@/core/user_records'
import { addressOf } from '@/maps/map/geography'
import { isHere } from '@/navigation/openers/common'
import { runtime, type DrivenPoint, type Fix, type ForecastDay, type MapPoint } from '@/runtime'
import { locationFailure, ROUGH_PLACE } from '@/widgets/places/vexa_map_location'
import { computed, onScopeDispose, ref, shallowReactive, shallowRef, watch, watchEffect } from 'vue'
import type { Id } from '../stage/stage'

export interface ReleaseTrackPoint {
  long: number | string
  lat: number | string
  /** The Unix time for the first point of the whole track; the interval for all others. */
  apart: number | string
}

interface DriveState {
  /** The drive has reached the release point. */
  point_end?: boolean
  is_end?: boolean
  is_allow?: boolean
}

export interface ReleaseAnswer extends DriveState {
  list?: ReleaseTrackPoint[] | null
  name?: string
}

export interface DriveExtras extends DriveState {
  GameID: Id
  PathData?: ReleaseTrackPoint[] | null
  RefereeName?: string
}

type Phase = 'start' | 'point' | 'end'

interface HeldPoint extends DrivenPoint {
  phase: Phase
}

/** What a page had not sent when the phone threw it away. */
interface KeptDrive {
  /** How many points the server had. */
  known: number
  points: HeldPoint[]
}

const UNSENT = 'UnsentDrives'
const keptDrives = (): Record<string, KeptDrive> => JSON.parse(plusStorageGetNewest(UNSENT) ?? '{}')

/** Seconds between two fixes. */
export const realTimeLocationSpace = 5
/** A point that the server keeps refusing must not hold up the rest. */
const MOST_REFUSALS = 3
/** Of a point, in ms: the next ones wait for it. */
const TIMEOUT = 10000

const isAt = (point?: MapPoint, other?: MapPoint) => point?.lng === other?.lng && point?.lat === other?.lat

const drivenPoint = ({ long, lat, apart }: ReleaseTrackPoint): DrivenPoint => ({
  lng: Number(long),
  lat: Number(lat),
  apart: Number(apart),
})

/** Records a release drive: takes the fixes, posts them in order, and keeps what the map and the panel show. */
export function useDrive(extras: DriveExtras) {
  const { GameID, PathData, point_end, is_end } = extras
  /** The track that the server has. */
  let recorded = (PathData ?? []).map(drivenPoint)
  /** It may have another: the page has just started, or an answer was lost. */
  let isInDoubt = true
  const unsent = shallowReactive<HeldPoint[]>([])
  const graspRoadPointList = () => [...recorded, ...unsent]

  /** The line that the map service has made of so many points of the track. */
  let road: { line: MapPoint[]; points: number } = { line: [], points: 0 }
  let isCorrecting = false
  const path = shallowRef<MapPoint[]>([])
  const weather = shallowRef<{ address: string; day: ForecastDay }>()
  const curLocalType = ref<Phase | ''>('')
  const isFinished = ref(Boolean(is_end || point_end))
  const isMonitoring = computed(() => curLocalType.value === 'start' || curLocalType.value === 'point')

  let asking: Promise<void> | undefined
  /** The start is asked for again by itself: the user reads once for each tap why there is none yet. */
  let isTold = false
  let reading: Promise<Reply> | undefined
  let sending: Promise<void> | undefined
  let refusals = 0
  /** The server wants another login than this one before it takes more. */
  let endedLogin: string | undefined
  /** Whose points they are: no other login sends them. */
  let driver = getAccountId()
  let timer: ReturnType<typeof setInterval> | undefined

  /** Until the server has told what it has: the track that the page was given can be older. */
  let kept = isFinished.value ? undefined : keptDrives()[`${driver} ${GameID}`]
  if (kept) {
    unsent.push(...kept.points)
    kept = dropTaken(kept)
  }
  if (unsent.length) {
    if (unsent.at(-1)!.phase === 'end') curLocalType.value = 'end'
    timer = setInterval(tick, realTimeLocationSpace * 1000)
  }
  /** What the server has got since are the first of them, or another phone has gone on. */
  function dropTaken({ known, points }: KeptDrive): KeptDrive {
    const left = points.filter(({ phase }, index) => phase === 'end' || index >= recorded.length - known)
    unsent.splice(0, points.length, ...left)
    return { known: Math.max(known, recorded.length), points: left }
  }
  function keepUnsent() {
    // A start belongs to the place and time at which it is confirmed.
    const isKept = unsent.length && unsent[0]!.phase !== 'start'
    const left = isKept ? { known: kept?.known ?? recorded.length, points: unsent } : undefined
    plusStorageSetItem(UNSENT, JSON.stringify({ ...keptDrives(), [`${driver} ${GameID}`]: left }))
  }
  watch(unsent, keepUnsent)
  if (isFinished.value) keepUnsent()

  watchEffect(() => {
    runtime.window.busy = curLocalType.value !== '' && !isFinished.value
    runtime.keepScreenOn(runtime.window.busy)
  })
  onScopeDispose(() => clearInterval(timer))

  const takeFix = () =>
    runtime.location.position({ isExact: curLocalType.value !== '' }).catch((error): undefined => {
      runtime.dialogs.toast(locationFailure(error))
      debugAlert(error)
    })

  function mayRecord({ isRough }: Fix) {
    if (isRough) runtime.dialogs.toast(ROUGH_PLACE)
    return !isRough
  }

  const onDarwCarPath = () => void (path.value = [...road.line, ...graspRoadPointList().slice(road.points)])

  /** Has each point corrected once, and none while others wait to be sent: on a weak line, those go first. */
  async function onUpdateCarLocation() {
    if (unsent.length) onDarwCarPath()
    if (isCorrecting) return
    isCorrecting = true
    while (!unsent.length && recorded.length > road.points) {
      const before = road
      const from = Math.max(0, before.points - 1)
      const apart = recorded.slice(0, from + 1).reduce((time, { apart }) => time + apart, 0)
      const stretch = recorded.slice(from).map((point, index) => (index ? point : { ...point, apart }))
      const corrected = await runtime.location.correctTrack(stretch).catch(() => [])
      if (road !== before) continue
      const line = [...before.line.slice(0, -1), ...(corrected.length ? corrected : stretch)]
      road = { line, points: from + stretch.length }
      onDarwCarPath()
    }
    isCorrecting = false
  }

  async function onUpdateWeather(fix: MapPoint) {
    const place = await addressOf(fix)
    if (!place) return debugAlert('定位结果没有城市信息')
    const { province, city, district, street, streetNumber, adcode } = place
    const [day] = await runtime.location.forecast(city || adcode).catch(() => [])
    const address = [province, city === province ? '' : city, district, street, streetNumber].join('')
    if (day) weather.value = { address, day }
  }

  /** Whoever only looks on reads where the truck is, once it has set out. */
  async function showPlace(fix: MapPoint) {
    if (!extras.is_allow) await reading
    if (extras.is_allow || !recorded.length) await onUpdateWeather(fix)
  }

  function finish() {
    clearInterval(timer)
    unsent.length = 0
    isFinished.value = true
  }

  const warnOfHoles = () =>
    void runtime.dialogs.alert('锁屏、接听电话或打开其他应用时无法记录路线，监测期间请让本页面留在屏幕上。')

  /** The server has the first of the unsent points. */
  function onTaken() {
    const { phase } = unsent.shift()!
    refusals = 0
    if (phase === 'point') return
    if (phase === 'end') finish()
    else curLocalType.value = 'point'
    runtime.dialogs.toast(phase === 'end' ? '已到达放飞地，关闭路线监测' : '定位成功，开启司放路线实时监测')
    if (phase === 'start') warnOfHoles()
  }

  async function askTrack() {
    const reply = await get<ReleaseAnswer>(`referee-race-wait-release-${GameID}.html`, {
      expect: 'record',
      silent: true,
    })
    if (!reply.ok) return reply
    const { list, point_end, is_end } = reply.data
    const before = recorded
    recorded = (list ?? []).map(drivenPoint)
    isInDoubt = false
    // Somebody else may record the drive as well: his points lie between.
    if (!isAt(recorded[road.points - 1], before[road.points - 1])) road = { line: [], points: 0 }
    if (kept) dropTaken(kept)
    const isTaken = unsent[0]?.phase === 'end' ? point_end : !kept && recorded.length > before.length
    kept = undefined
    if (unsent.length && isTaken) onTaken()
    if (point_end || is_end) finish()
    return reply
  }
  const readTrack = () => (reading ??= askTrack().finally(() => (reading = undefined)))

  /** Whether the points have to wait for the next login, to which the user is led once he looks at the page. */
  function waitsForLogin(failure: Failure) {
    if (!endsLogin(failure.code) && failure.code !== Code.loginNeeded) return false
    if (isHere()) {
      endedLogin = loginNow()
      reportFailure(failure, { asksForLogin: true })
    }
    return true
  }

  /** Tells whether the next point may follow. */
  async function sendFirst() {
    if (endedLogin === loginNow() || driver !== getAccountId()) return false
    if (isInDoubt) {
      const track = await readTrack()
      if (!track.ok) {
        waitsForLogin(track)
        return false
      }
    }
    const point = unsent[0]
    if (!point) return false
    const { phase, lng, lat, apart } = point
    const reply = await post(
      `referee-race-wait-release-${phase}-${GameID}.html`,
      { long: lng, lat, apart },
      // No page has to load again for each point of the way.
      { silent: true, timeout: TIMEOUT, tells: phase !== 'point' },
    )
    if (reply.ok) {
      recorded.push(point)
      onTaken()
    } else if (reply.kind === 'lost') {
      isInDoubt = true
      await readTrack()
    } else if (!waitsForLogin(reply)) {
      reportFailure(reply)
      if (phase === 'point' && ++refusals < MOST_REFUSALS) return false
      refusals = 0
      unsent.shift()
      // Asking again by itself wouldn't change the server's mind.
      if (phase === 'start') curLocalType.value = ''
    }
    return unsent[0] !== point
  }

  async function sendInOrder() {
    while (unsent.length && (await sendFirst()));
  }
  const sendUnsent = () =>
    (sending ??= sendInOrder().finally(() => {
      sending = undefined
      void onUpdateCarLocation()
    }))

  function onAddNewMovePathPoint(phase: Phase, { lng, lat }: MapPoint) {
    const apart = graspRoadPointList().length ? realTimeLocationSpace : Math.floor(Date.now() / 1000)
    unsent.push({ lng, lat, apart, phase })
  }

  /** Gives the fix. One that is asked for while the drive is monitored is a point of it. */
  async function locate() {
    const isPoint = curLocalType.value === 'point'
    const fix = await takeFix()
    if (!fix || isFinished.value) return fix
    const last = graspRoadPointList().at(-1)
    const isClosed = unsent.at(-1)?.phase === 'end'
    if (isPoint && (isClosed || isAt(fix, last))) return fix
    void showPlace(fix)
    if (isPoint && mayRecord(fix)) {
      onAddNewMovePathPoint('point', fix)
      if (unsent.length > 1) onDarwCarPath()
      void sendUnsent()
    }
    return fix
  }

  /** Takes the first or the last fix, which then is sent until the server has it. */
  async function takeStep(phase: 'start' | 'end') {
    if (unsent.at(-1)?.phase !== phase) {
      if (isInDoubt && !unsent.length) {
        const reply = await readTrack()
        if (!reply.ok) {
          if (reply.kind === 'refused' && phase === 'start') curLocalType.value = ''
          reportFailure(reply, { silent: isTold && isMonitoring.value, asksForLogin: true })
          isTold = true
          return
        }
      }
      const fix = await takeFix()
      if (!fix || isFinished.value) return
      if (phase === 'start') void onUpdateWeather(fix)
      if (!mayRecord(fix)) return
      onAddNewMovePathPoint(phase, fix)
    }
    const sent = sendUnsent()
    // Those of a stretch without network take their time, and the user sees how many they still are.
    if (unsent.length === 1) await sent
    if (unsent.length && endedLogin !== loginNow())
      runtime.dialogs.toast('还有部分路线未上传，将自动继续上传')
  }
  const ask = (phase: 'start' | 'end') => (asking ??= takeStep(phase).finally(() => (asking = undefined)))

  function tick() {
    if (curLocalType.value === 'start' && !unsent.length) void ask('start')
    if (curLocalType.value === 'point') void locate()
    void sendUnsent()
  }

  return {
    path,
    weather,
    phase: curLocalType,
    isMonitoring,
    isFinished,
    unsent,
    locate,
    async onInitPathData() {
      void onUpdateCarLocation()
      if (isFinished.value) return
      const reply = await readTrack()
      void onUpdateCarLocation()
      const last = recorded.at(-1)
      if (!extras.is_allow && last) void onUpdateWeather(last)
      return reply
    },
    async start() {
      // An earlier page has begun the drive, and its points are still on their way.
      const goesOn = unsent.at(-1)?.phase === 'point'
      curLocalType.value = goesOn ? 'point' : 'start'
      isTold = false
      endedLogin = undefined
      driver = getAccountId()
      clearInterval(timer)
      timer = setInterval(tick, realTimeLocationSpace * 1000)
      if (!goesOn) return ask('start')
      warnOfHoles()
      await locate()
    },
    arrive() {
      curLocalType.value = 'end'
      endedLogin = undefined
      return ask('end')
    },
  }
}
