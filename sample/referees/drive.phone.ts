/*
 * Adds phone panel scenes that hold a sign-in code before the camera and play a release van's
 * drive. The drive fetches a road and writes one point a second to local storage under POSITION,
 * with a halt and a stretch without network on the way. One module-wide timer carries it, so
 * starting a drive ends the one before.
 */
import { POSITION } from '../maps/position.phone'
import { holdBeforeCamera } from '../phone/camera'
import type { PhoneFeature } from '../phone/panel'

/** In seconds of the drive. */
const STOP = [20, 35]
const DEAD_ZONE = [50, 80]

let timer: ReturnType<typeof setInterval> | undefined

/** The phone's own idea of its network, and the map service with it. */
function setNetwork(isThere: boolean) {
  // An own onLine property on navigator hides the browser's inherited one, so its presence means
  // that the network is off. Nothing happens when the wanted state already holds, which keeps the
  // map service from being told again each second. The property must be configurable, or it
  // couldn't be deleted later.
  if (Object.hasOwn(navigator, 'onLine') !== isThere) return
  if (isThere) Reflect.deleteProperty(navigator, 'onLine')
  else Object.defineProperty(navigator, 'onLine', { value: false, configurable: true })
  void fetch(`/scene/map-service-${isThere ? 'up' : 'down'}`, { method: 'POST' })
}

/**
 * Also restores the network, so a drive stopped in the dead zone doesn't leave the phone offline.
 */
function park() {
  clearInterval(timer)
  setNetwork(true)
}

async function drive() {
  const road: number[][] = await (await fetch('/referees/road')).json()
  park()
  let second = 0
  const isIn = ([from, to]: number[]) => second >= from! && second < to!
  const move = () => {
    setNetwork(!isIn(DEAD_ZONE))
    // During the stop no point is taken from the road, so the van later goes on from where it
    // stood. The end of a range is excluded: with [20, 35] it stands still in seconds 20 to 34.
    if (!isIn(STOP)) localStorage.setItem(POSITION, road.shift()!.join(','))
    if (!road.length) park()
    second++
  }
  move()
  timer = setInterval(move, 1000)
  return `出发：第${STOP.join('至')}秒停车，第${DEAD_ZONE.join('至')}秒没有网络`
}

export default {
  scenes: {
    裁判: {
      出示最近打开的签到二维码: async () => {
        const code: string = await (await fetch('/referees/last-code')).json()
        return code ? holdBeforeCamera(code, '签到二维码') : '总裁判长还没有打开赛事'
      },
      司放车沿公路行驶: drive,
      司放车停下: park,
    },
  },
} satisfies PhoneFeature
