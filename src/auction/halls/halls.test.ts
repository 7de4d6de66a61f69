/*
 * Checks the hall's two queues, of sounds and of notices, on fake timers. The audio manager is
 * replaced by a recorder whose end and failure the test fires by hand, and a notice's run is a
 * promise that takes 10 seconds.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { noticeQueue } from './notices'
import { announcer } from './one_by_one/announcements'

/**
 * Hoisted, since vi.mock moves above the imports and its factory uses this object.
 */
const audio = vi.hoisted(() => ({ played: [] as string[], end() {}, fail() {} }))
vi.mock('./one_by_one/vexa_audio_manager', () => ({
  VexaAudioManager: class {
    constructor({ onend, onloaderror }: Record<string, () => void>) {
      Object.assign(audio, { played: [], end: onend, fail: onloaderror })
    }
    playAudio = (path: string) => audio.played.push(path)
    stopAudio() {}
  },
}))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a result cuts in behind the latest bid, a late warning is dropped, and a broken sound skipped', () => {
  const announce = announcer()
  announce(1, 'lot')
  announce(4, 'bid 1')
  announce(4, 'bid 2')
  vi.advanceTimersByTime(500)
  announce(2, 'warning')
  announce(3, 'sold')
  announce(1, 'next lot')
  // The result has kept only 'bid 2' of the queue, which now reads 'bid 2', 'sold', 'next lot'.
  vi.advanceTimersByTime(500)
  audio.end()
  expect(audio.played).toEqual(['lot', 'bid 2'])
  vi.advanceTimersByTime(500)
  audio.fail()
  expect(audio.played).toEqual(['lot', 'bid 2', 'sold', 'next lot'])
})

test('a notice runs once for all its answers, and repeats until another text comes', async () => {
  const run: string[] = []
  const add = noticeQueue((text) => new Promise((resolve) => (run.push(text), setTimeout(resolve, 10000))))
  for (const horse_lamp of ['甲', '甲', '']) add({ horse_lamp, horse_loop: true, horse_times: 0 })
  // The first run takes 0 to 10 s; the repeat comes a minute later, as 0 minutes count as 1, and
  // lasts from 70 to 80 s. At 75 s the new text must therefore wait.
  await vi.advanceTimersByTimeAsync(75000)
  add({ horse_lamp: '乙' })
  expect(run).toEqual(['甲', '甲'])
  await vi.advanceTimersByTimeAsync(300000)
  expect(run).toEqual(['甲', '甲', '乙'])
})
