/*
 * Measures how long the release drive's map takes to draw one more point on a track of 4,000. The
 * track is in place before the page opens; then the phone is moved point by point while the page's
 * map service is wrapped for one call at a time.
 */
import { test } from 'vitest'
import { SECOND } from '../sample/referees/register'
import { driveSouth } from '../sample/referees/road'
import { WAITING_STAGE as GameID } from '../sample/referees/stages'
import { startPhone } from '../tests/pages/phone'
import { answer, readyToDrive } from '../tests/pages/referees/steps'
import { placePhone } from '../tests/pages/steps'
import { median, report } from './measure'

/** Runs in the page: the ms from the map service's next corrected track to the painted frame that shows it. */
function nextDrawing(map: Element) {
  const { location } = (frameElement as HTMLIFrameElement).runtime!
  const { correctTrack } = location
  const line = map.querySelector('.leaflet-overlay-pane path')!
  return new Promise<number>((resolve) => {
    location.correctTrack = async (track) => {
      // Putting the service back at once limits the wrapper to a single call.
      location.correctTrack = correctTrack
      const corrected = await correctTrack(track)
      // The clock starts after the correction has come, so the service's own time is not counted.
      const start = performance.now()
      // A frame callback runs before the paint, the timeout set in it afterwards.
      const painted = () => requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)))
      // The observer is in place before the page receives the corrected track, so it can't miss
      // the redraw.
      new MutationObserver((_changes, observer) => (observer.disconnect(), painted())).observe(line, {
        attributes: true,
      })
      return corrected
    }
  })
}

test('a new point is drawn after five hours of driving', async () => {
  const phone = await startPhone({ as: SECOND })
  const road = driveSouth(4010, 5)
  readyToDrive(phone).track = road.slice(0, 4000).map(({ lng, lat }) => ({ long: lng, lat, apart: 5 }))
  const driveTo = (index: number) => placePhone(phone, `${road[index]!.lng},${road[index]!.lat}`)
  await driveTo(4000)
  await phone.open('referee_card/fly_car_path_survey_main', { GameID, is_allow: true })
  const page = phone.screen('referee_card/fly_car_path_survey_sub')
  await page.getByLabel('司放车').waitFor()
  await page.getByText('开启司放路线监测').click()
  await answer(phone, '您是否确认开启')
  await page.getByText('到达放飞点').waitFor()
  await phone.host.waitForTimeout(2000)

  const runs: number[] = []
  for (let point = 1; point <= 5; point++) {
    // Both must run together: awaited alone, the drawing would never come, as nothing would move
    // the phone.
    const [ms] = await Promise.all([page.locator('.map-view').evaluate(nextDrawing), driveTo(4000 + point)])
    runs.push(Math.round(ms))
  }
  report('release drive of 4,000 points: ms to draw one more', median(runs), 50, runs.join(', '))
})
