import { runtime, type PullReports, type VideoReports } from '@/runtime'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import type { PlayerCore } from './player_core'
import { VexaVideoPlayer as NativePlayer } from './vexa_video_player'
import { VexaVideoPlayer as StreamPlayer, type StreamPlayerOption } from './vexa_video_player_new'

/** What the phone's view and pull client are playing. */
let view: { source: string; plays: string; reports: VideoReports } | undefined
let pull: { plays: string; reports: PullReports } | undefined
let canPull = true

beforeEach(() => {
  vi.useFakeTimers()
  phone.reset()
  view = pull = undefined
  canPull = true
  runtime.video.createView = (_area, _styles, reports) => {
    const made = (view = { source: '', plays: '', reports })
    const rest = () => (made.plays = '')
    const nothing = () => {}
    return {
      setSource: (address) => (made.source = address),
      play: () => (made.plays = made.source),
      pause: rest,
      stop: rest,
      close: rest,
      show: nothing,
      hide: nothing,
      sendDanmu: nothing,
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

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const drawn = <Player extends PlayerCore>(player: Player) => (player.drawIn({} as HTMLElement), player)

function cover(isCovered: boolean) {
  phone.page.onTop = !isCovered
  phone.page.fire(isCovered ? 'WindowCovered' : 'WindowOnTop')
}

async function comes() {
  await pass(200)
  view!.reports.play()
  view!.reports.progress(1)
  await pass(500)
}

async function leaveAndReturn() {
  phone.page.fire('pause')
  expect(view!.plays).toBe('')
  phone.page.fire('resume')
  await pass(1200)
}

describe.each([
  ['older', NativePlayer, '直播超时'],
  ['newer', StreamPlayer, '直播结束'],
] as const)('the %s player', (_name, Player, frozenText) => {
  function started(option = {}) {
    const player = drawn(new Player({ src: 'a.m3u8', showPlayIcon: true, ...option }))
    player.startPlayer()
    return player
  }

  test('gives up on a stream that never comes, without a word', async () => {
    const player = started()
    await pass(14900)
    expect([view!.plays, player.shown.icon]).toEqual(['a.m3u8', false])
    await pass(200)
    expect([view!.plays, player.shown.icon, phone.toasts]).toEqual(['', true, []])
  })

  test('ends a picture that stands still for two checks, and starts again at a tap', async () => {
    const player = started()
    await comes()
    await pass(10000)
    view!.reports.progress(9)
    await pass(10000)
    expect(player.bPlaying).toBe(true)
    await pass(10000)
    expect([view!.plays, phone.toasts]).toEqual(['', [frozenText]])
    player.onTapIcon()
    await pass(200)
    expect(view!.plays).toBe('a.m3u8')
  })

  test('comes back when a stalled line works again, but not after its end', async () => {
    started()
    view!.reports.error()
    expect(phone.calls).toEqual([['lost']])
    // The line may have come back just before: that is worth one try.
    phone.page.fire('online', { wasThere: true })
    await comes()
    expect(view!.plays).toBe('a.m3u8')
    view!.reports.error()
    phone.page.fire('online', { wasThere: true })
    await pass(1000)
    expect(view!.plays).toBe('')
    phone.page.fire('online')
    await comes()
    expect(view!.plays).toBe('a.m3u8')
    view!.reports.ended()
    phone.page.fire('online')
    await pass(1000)
    expect(view!.plays).toBe('')
  })

  test.each(['online', 'resume'] as const)(
    'below a window, %s brings no sound until it shows',
    async (event) => {
      started()
      view!.reports.error()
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
    await pass(30000)
    expect([view!.plays, phone.toasts]).toEqual(['', []])
    cover(false)
    await comes()
    expect(view!.plays).toBe('a.m3u8')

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
    needs = true
    await pass(500)
    expect(view!.plays).toBe('')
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
    expect([view!.plays, vi.getTimerCount()]).toEqual(['', 0])
  })
})

describe('the low-latency path', () => {
  async function started(option: StreamPlayerOption = {}) {
    const player = drawn(new StreamPlayer({ isRTC: true, ...option }))
    player.startPlayer({ rtsSrc: 'a.ts', src: 'a.m3u8' })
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
    expect([pull!.plays, view, phone.toasts]).toEqual(['b.ts', undefined, ['清除旧的播放数据']])

    pull!.reports.error(10410)
    expect([pull!.plays, view!.plays]).toEqual(['', 'b.m3u8'])
    player.startPlayer({ rtsSrc: 'a.ts', src: 'a.m3u8' })
    await pass(200)
    expect([pull!.plays, view!.plays, onCreateBack.mock.calls.length]).toEqual(['', 'a.m3u8', 1])
  })

  test('is left out on a phone that lacks it; a page that stops the new view is obeyed', async () => {
    canPull = false
    await started()
    expect(view!.plays).toBe('a.m3u8')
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
