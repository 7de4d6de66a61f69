import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { VexaAudioManager } from './vexa_audio_manager'

/** Plays nothing: tests say when a sound ends or fails. */
class TestAudio {
  paused = true
  currentTime = 0
  onended?: () => void
  onerror?: () => void
  constructor(readonly address: string) {
    sounds.push(this)
  }
  async play() {
    this.paused = false
  }
  pause() {
    this.paused = true
  }
}

let sounds: TestAudio[]
beforeEach(() => {
  sounds = []
  vi.stubGlobal('Audio', TestAudio)
})
afterEach(() => vi.unstubAllGlobals())

test('one sound plays at a time, and each address is loaded once', () => {
  const onend = vi.fn()
  const audio = new VexaAudioManager({ onend })
  audio.stopAudio()
  audio.playAudio('')
  audio.playAudio('a.mp3')
  audio.playAudio('b.mp3')
  expect(sounds.map(({ address, paused }) => [address, paused])).toEqual([
    ['a.mp3', true],
    ['b.mp3', false],
  ])
  sounds[1]!.onended!()
  expect(onend.mock.calls).toEqual([['b.mp3']])

  audio.playAudio('a.mp3')
  sounds[0]!.currentTime = 3
  audio.playAudio('a.mp3')
  expect(sounds).toHaveLength(2)
  expect(sounds[0]).toMatchObject({ paused: false, currentTime: 0 })
})

test('a recording that could not be loaded is reported, and loaded anew the next time', () => {
  const onloaderror = vi.fn()
  const audio = new VexaAudioManager({ onloaderror })
  audio.playAudio('a.mp3')
  sounds[0]!.onerror!()
  expect(onloaderror).toHaveBeenCalledOnce()
  audio.playAudio('a.mp3')
  expect(sounds).toHaveLength(2)
})
