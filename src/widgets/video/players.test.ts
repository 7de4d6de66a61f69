/*
 * Drives both generations of the video player with fake timers and a fake phone. The stubs for the
 * view and the pull client note what is playing in `view` and `pull`, and hand out the player's
 * `reports`, through which a test plays the part of the stream. The steps follow the delays of the
 * player: 200 ms until it plays, 500 ms until playing is confirmed, 10 s between two looks at the
 * progress and 15 s for a start. Most tests run for both players; the last group is about the
 * low-latency path of the newer one.
 */
import { runtime, type PullReports, type VideoReports } from '@/runtime'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import type { PlayerCore } from './player_core'
import { VexaVideoPlayer as NativePlayer } from './vexa_video_player'
import { VexaVideoPlayer as StreamPlayer, type StreamPlayerOption } from './vexa_video_player_new'

/** What the phone's view and pull client are playing. */
let view: { source: string; plays: string; isShown: boolean; reports: VideoReports } | undefined
let pull: { plays: string; reports: PullReports } | undefined
let canPull = true

beforeEach(() => {
  vi.useFakeTimers()
  phone.reset()
  view = pull = undefined
  canPull = true
  runtime.video.createView = (_area, _styles, reports) => {
    // Holds the view made last; `view` stays undefined until a player makes one.
    const made = (view = { source: '', plays: '', isShown: false as boolean, reports })
    const rest = () => (made.plays = '')
    return {
      setSource: (address) => (made.source = address),
      // Without a source it fails at once, within the call.
      play: () => (made.source ? void (made.plays = made.source) : reports.error()),
      pause: rest,
      // Forgets the source too, while `pause` keeps it for the next `play`.
      stop: () => (made.source = made.plays = ''),
      close: rest,
      show: () => void (made.isShown = true),
      hide: () => void (made.isShown = false),
      sendDanmu() {},
    }
  }
  runtime.video.createPullClient = (_area, _styles, reports) => {
    const made = (pull = { plays: '', reports })
    const rest = () => (made.plays = '')
    return {
      isSupported: async () => canPull,
      subscribe: (url) => (made.plays = url),
      unsubscribe: rest,
      close: rest,
    }
  }
})
afterEach(() => void vi.useRealTimers())

/**
 * The async form also lets promises settle between the timers.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const drawn = <Player extends PlayerCore>(player: Player) => (player.drawIn({} as HTMLElement), player)

/**
 * `onTop` changes before the event, because the player reads it while handling the event.
 */
function cover(isCovered: boolean) {
  phone.page.onTop = !isCovered
  phone.page.fire(isCovered ? 'WindowCovered' : 'WindowOnTop')
}

/**
 * The play report is what confirms the picture, after 500 ms. The one progress report can't: the
 * time before it is NaN after a reset, and 1 > NaN is false.
 */
async function comes() {
  await pass(200)
  view!.reports.play()
  view!.reports.progress(1)
  await pass(500)
}

function fail() {
  view!.reports.error()
  expect(view!.plays).toBe('')
}

/**
 * Neither event may bring the sound back at once. The 1200 ms leave room for the return, which the
 * caller then checks.
 */
async function leaveAndReturn() {
  phone.page.fire('pause')
  expect(view!.plays).toBe('')
  phone.page.fire('resume')
  phone.page.fire('online')
  expect(view!.plays).toBe('')
  await pass(1200)
}

describe.each([
  ['older', NativePlayer],
  ['newer', StreamPlayer],
] as const)('the %s player', (_name, Player) => {
  // With `showPlayIcon` the icon appears exactly when the view is covered.
  function started(option = {}) {
    const player = drawn(new Player({ src: 'a.m3u8', showPlayIcon: true, ...option }))
    player.startPlayer()
    return player
  }

  test('a stream that does not come lies behind its cover, and is asked for until it does', async () => {
    const player = started()
    // Just short of the 15 s. The look at the progress after 10 s doesn't cover the view either:
    // with no report the time is NaN, which never equals itself.
    await pass(14900)
    expect([view!.isShown, player.shown.icon]).toEqual([true, false])
    await pass(200)
    fail()
    // The next look at the progress asks the view again. There is no toast, since nobody has seen
    // a picture yet.
    await pass(10000)
    expect([view!.plays, view!.isShown, player.shown.icon, phone.toasts]).toEqual(['a.m3u8', false, true, []])
    await comes()
    expect([view!.isShown, player.shown.icon, player.bPlaying]).toEqual([true, false, true])
  })

  test('a picture that stands still is covered, but goes on, however often', async () => {
    const player = started()
    for (const _time of [1, 2, 3]) {
      await comes()
      expect([view!.isShown, player.shown.icon]).toEqual([true, false])
      // One look at the progress notes second 1 and the next finds it unchanged. The view is then
      // covered but not paused.
      await pass(20000)
      expect([view!.plays, view!.isShown, player.shown.icon]).toEqual(['a.m3u8', false, true])
    }
    expect(phone.toasts).toEqual(['直播超时', '直播超时', '直播超时'])
    // Covering has set the time to NaN, so second 2 only gives a measure; second 3 is greater and
    // uncovers at once.
    for (const second of [2, 3]) view!.reports.progress(second)
    expect([view!.isShown, player.bPlaying]).toEqual([true, true])
    await pass(30000)
    player.onTapIcon()
    await pass(200)
    expect([view!.plays, view!.isShown]).toEqual(['a.m3u8', true])
  })

  test('a picture that the user has paused in the player of his phone does not stand still', async () => {
    started()
    await comes()
    // NaN is never equal to the time noted before, so no look at the progress finds a stand-still.
    view!.reports.progress(NaN)
    await pass(60000)
    expect([view!.isShown, phone.toasts]).toEqual([true, []])
    view!.reports.progress(1)
    await pass(20000)
    expect([view!.isShown, phone.toasts]).toEqual([false, ['直播超时']])
  })

  test('what breaks off comes back at once after an outage, but not after its end', async () => {
    started()
    await comes()
    fail()
    phone.page.fire('online')
    expect(view!.plays).toBe('a.m3u8')
    // The end clears the mark of a broken stream and the waiting timers, so neither `online` nor
    // the watches ask again.
    view!.reports.ended()
    phone.page.fire('online')
    await pass(20000)
    expect(view!.plays).toBe('')
  })

  test.each(['online', 'resume'] as const)(
    'below a window, %s brings no sound until it shows',
    async (event) => {
      started()
      fail()
      cover(true)
      if (event === 'resume') phone.page.fire('pause')
      phone.page.fire(event)
      await pass(1200)
      expect(view!.plays).toBe('')
      cover(false)
      await pass(200)
      expect(view!.plays).toBe('a.m3u8')
    },
  )

  // 100 ms lies before the delayed play, 400 ms between the play and its confirmation. The stop
  // has to call off either timer.
  test.each([100, 400])(
    'stopped %i ms after its start, it neither plays nor counts as playing',
    async (ms) => {
      const player = started()
      await pass(ms)
      if (view!.plays) view!.reports.play()
      player.stopPlayer()
      await pass(1000)
      expect([view!.plays, player.bPlaying]).toEqual(['', false])
    },
  )

  test('goes on after the background and below a window, but not once the page has stopped it', async () => {
    const player = started()
    await comes()
    await leaveAndReturn()
    expect(view!.plays).toBe('a.m3u8')
    await comes()
    cover(true)
    // Longer than both watches. The cover sets the time to NaN, so a paused picture doesn't count
    // as standing still.
    await pass(30000)
    expect([view!.plays, phone.toasts]).toEqual(['', []])
    cover(false)
    // Uncovering starts the 15 s anew, and no report comes within them.
    await pass(15500)
    expect(view!.isShown).toBe(false)
    await comes()
    expect([view!.plays, view!.isShown]).toEqual(['a.m3u8', true])

    cover(true)
    player.stopPlayer()
    cover(false)
    await leaveAndReturn()
    player.onTapIcon()
    await pass(1000)
    expect(view!.plays).toBe('')
  })

  test('covered before it plays, it pauses as soon as the page wants that', async () => {
    let needs = false
    started({ need_pause: () => needs })
    cover(true)
    await comes()
    expect(view!.plays).toBe('a.m3u8')
    // A stutter reports play again. A player that is already playing ignores it, so the watches
    // must not multiply.
    const timers = vi.getTimerCount()
    for (const _stutter of [1, 2]) await comes()
    expect(vi.getTimerCount()).toBe(timers)
    // No event tells of this change; the check every 500 ms finds it.
    needs = true
    await pass(500)
    expect(view!.plays).toBe('')
  })

  test('comes back below a page that opens just after the return from the background', async () => {
    started()
    await comes()
    phone.page.fire('pause')
    phone.page.fire('resume')
    phone.page.fire('online')
    // `resume` has marked the stream as broken off, so the cover counts as an interruption
    // although nothing plays yet.
    cover(true)
    await pass(20000)
    cover(false)
    await pass(200)
    expect(view!.plays).toBe('a.m3u8')
  })

  test('covered before it comes, it is not asked for below the window for long', async () => {
    started()
    cover(true)
    // A stream that has neither played nor broken off isn't paused by the cover. After 15 s it
    // counts as broken off, and the next check, 500 ms later, pauses it.
    await pass(15500)
    expect(view!.plays).toBe('')
    cover(false)
    await pass(200)
    expect(view!.plays).toBe('a.m3u8')
  })

  test('waits for its area, and is over after `CloseVideo`', async () => {
    const player = new Player({ src: 'a.m3u8' })
    player.startPlayer()
    drawn(player)
    await comes()
    expect(player.bPlaying).toBe(true)
    phone.page.fire('CloseVideo')
    player.startPlayer()
    await leaveAndReturn()
    // A timer left over would show that a watch had outlived the player.
    expect([view!.plays, vi.getTimerCount()]).toEqual(['', 0])
  })
})

describe('the low-latency path', () => {
  async function started(option: StreamPlayerOption = {}) {
    const player = drawn(new StreamPlayer({ isRTC: true, ...option }))
    player.startPlayer({ rtsSrc: 'a.ts', src: 'a.m3u8' })
    // Lets the promise of `isSupported` settle, on which the choice of the path waits.
    await pass(0)
    return player
  }

  test('changes cameras, and gives way to the ordinary view for good at 10410 only', async () => {
    const onCreateBack = vi.fn()
    const player = await started({ onCreateBack })
    pull!.reports.play()
    player.startPlayer({ rtsSrc: 'b.ts', src: 'b.m3u8' })
    await pass(200)
    pull!.reports.error(10400)
    // Error 10400 leaves the pull client playing, and no ordinary view has been made.
    expect([pull!.plays, view, phone.toasts]).toEqual(['b.ts', undefined, ['清除旧的播放数据']])

    pull!.reports.error(10410)
    expect([pull!.plays, view!.plays]).toEqual(['', 'b.m3u8'])
    // The new camera goes to the view that is there, though it brings an `rtsSrc`; `onCreateBack`
    // isn't called again.
    player.startPlayer({ rtsSrc: 'a.ts', src: 'a.m3u8' })
    await pass(200)
    expect([pull!.plays, view!.plays, onCreateBack.mock.calls.length]).toEqual(['', 'a.m3u8', 1])
  })

  test('is left out on a phone that lacks it; a page that stops the new view is obeyed', async () => {
    canPull = false
    await started()
    expect(view!.plays).toBe('a.m3u8')
    // The type is written out because the callback names `player` inside its own initializer.
    // `drawIn` starts nothing before the page does, so the callback runs only after the
    // assignment.
    const player: StreamPlayer = drawn(
      new StreamPlayer({ src: 'a.m3u8', onCreateBack: () => player.stopPlayer() }),
    )
    player.startPlayer()
    expect(view!.plays).toBe('')
  })

  test('is not pulled again after the background once the page has stopped it', async () => {
    const player = await started()
    player.stopPlayer()
    phone.page.fire('pause')
    phone.page.fire('resume')
    await pass(2000)
    expect(pull!.plays).toBe('')
  })
})
