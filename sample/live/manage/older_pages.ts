/*
 * Serves the older management pages from the same studio that `studioOf` gives for the user. The
 * routes list and show lives, create one, and end, ban or allow one; they convert the studio's
 * seconds to minutes and the live's state to the fields these pages know. The time packages get a
 * price per minute, which is the amount divided by the minutes.
 */
import type { LegacyLiveDetail, LegacyLiveList } from '../../../src/live/manage/older/legacy_live'
import type { LiveTimePackage } from '../../../src/live/manage/time/live_time'
import type { Feature } from '../../feature'
import { HOUR, MINUTE, pageOf } from '../../kit'
import { refuseFirst } from './applications'
import { packages } from './own_lives'
import { minutesOf, pushAddressOf, studioOf, type OwnLive } from './studio'

/** These pages know no replay, and no closing but the end. */
const commonOf = (own: OwnLive) => ({
  title: own.live.title,
  status: own.isClosed ? 3 : own.live.status,
  duration: minutesOf(own),
})

export default {
  routes: {
    'GET {owner:gp|club|company}-manage-live-{page}.html': ({ sample, user, keys }): LegacyLiveList => {
      const { seconds, lives } = studioOf(sample, user)
      const listed = (own: OwnLive) => ({
        ...commonOf(own),
        unique_key: own.live.key,
        create_time: own.created,
      })
      // With 5400 seconds left, the page shows 90 minutes.
      return { info: { live_times: seconds / MINUTE }, list: pageOf(lives, keys.page, 20).map(listed) }
    },
    'GET company-manage-live-{key:zb\\d+}.html': ({ sample, user, keys }): LegacyLiveDetail => {
      const studio = studioOf(sample, user)
      const own = studio.liveOf(keys.key)
      return { ...commonOf(own), ...pushAddressOf(own), surplus_times: studio.seconds / MINUTE }
    },
    'POST company-manage-live-create.html': ({ sample, user, form: { title = '' } }) => {
      const studio = studioOf(sample, user)
      // A new live needs a title of 1 to 30 characters, no other live open, and at least an hour
      // of time left.
      refuseFirst(
        [!title, 1900],
        [title.length > 30, 1901],
        [studio.openLive, 108],
        [studio.seconds < HOUR, 1904],
      )
      studio.create(title)
    },
    'POST company-manage-live-{operation:end|ban|allow}.html': ({ sample, user, form, keys }) => {
      const studio = studioOf(sample, user)
      const own = studio.liveOf(form.key)
      // A closed live takes no operation, not even `allow`.
      refuseFirst([own.isClosed, 1903])
      // Ending and banning both stop the push before the state changes. `allow` leaves the push
      // alone and sets status 1, so the live is announced again, not on air.
      if (keys.operation !== 'allow') studio.stopPush()
      if (keys.operation === 'end') studio.close(own)
      else studio.setStatus(own, keys.operation === 'ban' ? 4 : 1)
    },
    'GET gp-live-timerlist.html': (): LiveTimePackage[] =>
      packages.map(({ minutes, ...offer }) => ({ ...offer, price: offer.amount / minutes })),
  },
} satisfies Feature
