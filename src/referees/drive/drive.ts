import { post, reportFailure } from '@/core/server'
import { debugAlert } from '@/core/settings'
import { addressOf } from '@/maps/map/geography'
import { runtime, type DrivenPoint, type ForecastDay, type MapPoint } from '@/runtime'
import { computed, onScopeDispose, ref, shallowReactive, shallowRef, watchEffect } from 'vue'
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

/** Seconds between two fixes. */
export const realTimeLocationSpace = 5
/** A point that the server keeps refusing must not hold up the rest. */
const MOST_REFUSALS = 3

/** Records a release drive: takes the fixes, posts them in order, and keeps what the map and the panel show. */
export function useDrive({ GameID, PathData, point_end, is_end }: DriveExtras) {
  const graspRoadPointList = (PathData ?? []).map(({ long, lat, apart }): DrivenPoint => ({
    lng: Number(long),
    lat: Number(lat),
    apart: Number(apart),
  }))
  const path = shallowRef<MapPoint[]>([])
  const weather = shallowRef<{ address: string; day: ForecastDay }>()
  const curLocalType = ref<Phase | ''>('')
  const isFinished = ref(Boolean(is_end || point_end))
  const unsent = shallowReactive<DrivenPoint[]>([])
  const isMonitoring = computed(() => curLocalType.value === 'start' || curLocalType.value === 'point')

  /** The start or the end is under way, from its fix to its answer. */
  let isPending = false
  /** The end fix is there: no point may follow it. */
  let isClosed = false
  let sending: Promise<void> | undefined
  let refusals = 0
  let timer: ReturnType<typeof setInterval> | undefined
  let [corrections, drawn] = [0, 0]

  watchEffect(() => {
    runtime.window.busy = curLocalType.value !== '' && !isFinished.value
    runtime.keepScreenOn(runtime.window.busy)
  })
  onScopeDispose(() => clearInterval(timer))

  const takeFix = () =>
    runtime.location.position().catch((error): undefined => {
      runtime.dialogs.toast('定位失败，请到空旷的地方重试！')
      debugAlert(error)
    })

  const pointAt = ({ lng, lat }: MapPoint): DrivenPoint => ({
    lng,
    lat,
    apart: graspRoadPointList.length ? realTimeLocationSpace : Math.floor(Date.now() / 1000),
  })

  const onSendPathPointReq = (phase: Phase, { lng, lat, apart }: DrivenPoint) =>
    post(
      `referee-race-wait-release-${phase}-${GameID}.html`,
      { long: lng, lat, apart },
      { silent: phase === 'point', waiting: false },
    )

  async function sendInOrder() {
    while (unsent[0]) {
      const reply = await onSendPathPointReq('point', unsent[0])
      if (!reply.ok) {
        if (reply.kind === 'offline') return
        reportFailure(reply)
        if (++refusals < MOST_REFUSALS) return
      }
      refusals = 0
      unsent.shift()
    }
  }
  const sendUnsent = () => (sending ??= sendInOrder().finally(() => (sending = undefined)))

  async function onUpdateCarLocation() {
    if (!graspRoadPointList.length) return
    const turn = ++corrections
    const track = [...graspRoadPointList]
    const corrected = await runtime.location.correctTrack(track).catch(() => [])
    if (turn < drawn) return
    drawn = turn
    path.value = corrected.length ? corrected : track
  }

  function onAddNewMovePathPoint(point: DrivenPoint) {
    graspRoadPointList.push(point)
    void onUpdateCarLocation()
  }

  async function onUpdateWeather(fix: MapPoint) {
    const place = await addressOf(fix)
    if (!place) return debugAlert('定位结果没有城市信息')
    const { province, city, district, street, streetNumber, adcode } = place
    const [day] = await runtime.location.forecast(city || adcode).catch(() => [])
    const address = [province, city === province ? '' : city, district, street, streetNumber].join('')
    if (day) weather.value = { address, day }
  }

  /** Gives the fix. One that is asked for while the drive is monitored is a point of it. */
  async function locate() {
    const isPoint = curLocalType.value === 'point'
    const fix = await takeFix()
    if (!fix || isFinished.value) return fix
    const last = graspRoadPointList.at(-1)
    if (isPoint && (isClosed || (fix.lng === last?.lng && fix.lat === last.lat))) return fix
    void onUpdateWeather(fix)
    if (isPoint) {
      const point = pointAt(fix)
      onAddNewMovePathPoint(point)
      unsent.push(point)
      void sendUnsent()
    }
    return fix
  }

  async function alone(step: () => Promise<void>) {
    if (isPending) return
    isPending = true
    await step().finally(() => (isPending = false))
  }

  async function askStart() {
    const fix = await takeFix()
    if (!fix) return
    const point = pointAt(fix)
    const reply = await onSendPathPointReq('start', point)
    if (!reply.ok) {
      // Asking again by itself wouldn't change the server's mind.
      if (reply.kind === 'refused') curLocalType.value = ''
      return
    }
    curLocalType.value = 'point'
    onAddNewMovePathPoint(point)
    runtime.dialogs.toast('定位成功，开启司放路线实时监测')
    void onUpdateWeather(fix)
  }

  async function askEnd() {
    const fix = await takeFix()
    if (!fix) return
    isClosed = true
    await sendUnsent()
    if (unsent.length) return runtime.dialogs.toast('还有轨迹点未上传，请检查网络后重试')
    const point = pointAt(fix)
    if (!(await onSendPathPointReq('end', point)).ok) return
    clearInterval(timer)
    isFinished.value = true
    onAddNewMovePathPoint(point)
    runtime.dialogs.toast('已到达放飞地放，关闭路线监测')
  }

  function tick() {
    if (curLocalType.value === 'start') void alone(askStart)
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
    onInitPathData: onUpdateCarLocation,
    start() {
      curLocalType.value = 'start'
      clearInterval(timer)
      timer = setInterval(tick, realTimeLocationSpace * 1000)
      return alone(askStart)
    },
    arrive() {
      curLocalType.value = 'end'
      return alone(askEnd)
    },
  }
}
