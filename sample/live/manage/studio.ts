/** What an account has for running lives: its time, its lives, and the encoder that uses the one up for the other. */
import { randomBytes } from 'node:crypto'
import type { LiveStatus } from '../../../src/live/live_data'
import type { LiveTimeExpenseRecord, LiveTimeRechargeRecord } from '../../../src/live/manage/time/live_time'
import type { User } from '../../account/users'
import { kept } from '../../feature'
import { DAY, found, MINUTE } from '../../kit'
import type { Sample } from '../../sample'
import { picture } from '../../world'
import { LIVES, livesOf, setLiveStatus, streamOfLive, type Live } from '../lives'
import { setStreamState } from '../streams'
import { ORGANISER } from './applications'

/**
 * `live` is the very object in the sample's list of lives, so a change here shows there too.
 */
export interface OwnLive {
  live: Live
  /** As it was typed. */
  desc: string
  created: number
  /**
   * Independent of the status: a live that was called off is closed with status 1.
   */
  isClosed: boolean
  seconds: number
  secret: string
}

export class Studio {
  seconds = 0
  /** All three have the newest first. */
  readonly lives: OwnLive[] = []
  readonly recharges: LiveTimeRechargeRecord[] = []
  readonly expenses: LiveTimeExpenseRecord[] = []
  /**
   * `record` also stands in `expenses`, so settling it updates that list. `cancelEnd` calls off
   * the planned stop.
   */
  private push?: { own: OwnLive; record: LiveTimeExpenseRecord; cancelEnd?: () => void }

  constructor(private sample: Sample) {}

  get openLive() {
    return this.lives.find(({ isClosed }) => !isClosed)
  }

  liveOf(key?: string) {
    return found(
      this.lives.find(({ live }) => live.key === key),
      1902,
    )
  }

  adopt(live: Live): OwnLive {
    const own = {
      live,
      desc: '',
      created: this.sample.clock.now(),
      isClosed: false,
      seconds: 0,
      secret: randomBytes(12).toString('hex'),
    }
    this.lives.unshift(own)
    return own
  }

  /** Announced and hidden. */
  create(title: string) {
    const lives = livesOf(this.sample)
    // The key and the cover go by the length of the list: with 30 lives the key is zb1031. Taking
    // lives out of the list could give a key twice.
    const own = this.adopt({
      key: `zb${1001 + lives.length}`,
      title,
      status: 1,
      start: this.sample.clock.now(),
      cover: picture('video', lives.length),
      desc: '',
      clip: 'homing',
      views: 0,
      isHidden: true,
    })
    lives.push(own.live)
    this.setStatus(own, 1)
    return own
  }

  /** A live on air has a picture only while its encoder pushes. */
  setStatus(own: OwnLive, status: LiveStatus) {
    // `setLiveStatus` puts the stream on for status 2, so the cut has to come after it.
    setLiveStatus(this.sample, own.live, status)
    if (status === 2 && this.push?.own !== own) setStreamState(streamOfLive(this.sample, own.live), 'cut')
  }

  /** An encoder that still pushes goes on using time. */
  close(own: OwnLive) {
    own.isClosed = true
    // Only an announced live or one on air becomes ended; a ban or a replay stays.
    if (own.live.status < 3) this.setStatus(own, 3)
  }

  addTime(minutes: number, desc: string, time = this.sample.clock.now()) {
    this.recharges.unshift({ desc, get: minutes, before: Math.ceil(this.seconds / MINUTE), time })
    this.seconds += minutes * MINUTE
    // More time moves the end of a running push, so its stop is planned anew.
    this.planEnd()
  }

  startPush(own: OwnLive) {
    this.stopPush()
    // The push must be in place before `setStatus`, which would otherwise cut the stream. The
    // record starts at 0 seconds and grows with each `settle`.
    this.push = { own, record: this.spend(own, this.sample.clock.now(), 0) }
    this.planEnd()
    if (own.live.status < 3) this.setStatus(own, 2)
  }

  /** Gives the record of the push, if there was one. */
  stopPush() {
    if (!this.push) return
    const { own, record, cancelEnd } = this.settle().push!
    cancelEnd?.()
    // Cleared before `setStatus`, which then finds no push and cuts the stream of a live on air.
    this.push = undefined
    this.setStatus(own, own.live.status)
    return record
  }

  /** Books what a running push has used until now. */
  settle() {
    if (!this.push) return this
    const { own, record } = this.push
    // `end_time` marks how far the use is booked. With 100 seconds gone by and 40 left, 40 are
    // booked; a second call at the same moment books 0.
    const used = Math.min(this.sample.clock.now() - record.end_time, this.seconds)
    record.end_time += used
    record.duration += used
    own.seconds += used
    this.seconds -= used
    return this
  }

  spend(own: OwnLive, start_time: number, duration: number) {
    const record = { title: own.live.title, start_time, end_time: start_time + duration, duration }
    this.expenses.unshift(record)
    own.seconds += duration
    this.seconds -= duration
    return record
  }

  private planEnd() {
    if (!this.push) return
    this.push.cancelEnd?.()
    // Settling moves `end_time` forward by what it takes from `seconds`, so their sum stands: 1000
    // + 600 becomes 1100 + 500. That is why `settle` needs no new plan.
    this.push.cancelEnd = this.sample.clock.at(this.push.record.end_time + this.seconds, () =>
      this.stopPush(),
    )
  }
}

/** The organiser has run the association's past lives, has called one off, and is trying out another. */
function furnish(sample: Sample, studio: Studio) {
  const all = livesOf(sample)
  const first = all.findIndex(({ key }) => key === LIVES.replay)
  // `adopt` puts each live in front, so going through the slice backwards leaves the studio's list
  // in the slice's order.
  for (const [index, live] of all
    .slice(first, first + 24)
    .toReversed()
    .entries()) {
    const desc = `${live.title}，现场全程播出。`
    const own = Object.assign(studio.adopt(live), {
      desc,
      created: live.start! - DAY,
      isClosed: true,
    })
    if (index % 6 === 0) studio.addTime(600, '购买直播时长：600分钟套餐', own.created)
    studio.spend(own, live.start!, 2400 + ((index * 1777) % 4000))
  }
  Object.assign(studio.create('春季开棚仪式'), { desc: '因天气原因取消。', isClosed: true })
  studio.setStatus(Object.assign(studio.create('决赛机位试播'), { desc: '调试归巢机位。' }), 2)
}

const studiosOf = kept(() => new Map<User, Studio>())

/**
 * The studio is made when first asked for. The organiser's is furnished only then, which also adds
 * two lives to the sample's list.
 */
export function studioOf(sample: Sample, user: User): Studio {
  const studios = studiosOf(sample)
  if (!studios.has(user)) {
    studios.set(user, new Studio(sample))
    if (user.data.account === ORGANISER) furnish(sample, studios.get(user)!)
  }
  return studios.get(user)!.settle()
}

export const pushAddressOf = ({ live, secret }: OwnLive) => ({
  push_url: 'rtmp://push.vexa.example/live/',
  push_query: `${live.key}?auth_key=${secret}`,
})

export const minutesOf = ({ seconds }: { seconds: number }) => Math.ceil(seconds / MINUTE)
