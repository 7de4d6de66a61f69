/*
 * Tests the audio manager without a browser: a stub takes the place of the global Audio and
 * records each element made, and a bare EventTarget stands in for the document on which the
 * manager listens for taps. The tests then call the handlers that the manager has set on the
 * element.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { VexaAudioManager } from './vexa_audio_manager'

/** Plays nothing: tests say when a sound ends or fails. */
class TestAudio {
  src = ''
  paused = true
  onended?: () => void
  onerror?: () => void
  constructor() {
    sounds.push(this)
  }
  /**
   * The flag changes within the call itself, before the promise settles, as the manager reads
   * `paused` synchronously.
   */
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
  vi.stubGlobal('document', new EventTarget())
})
afterEach(() => vi.unstubAllGlobals())

test('one element plays all sounds, one at a time', () => {
  const onend = vi.fn()
  const audio = new VexaAudioManager({ onend })
  audio.stopAudio()
  audio.playAudio('')
  expect([sounds.length, sounds[0]!.paused]).toEqual([1, true])
  audio.playAudio('a.mp3')
  audio.playAudio('b.mp3')
  expect(sounds).toMatchObject([{ src: 'b.mp3', paused: false }])
  expect([audio.onGetAudioObj('a.mp3'), audio.onGetAudioObj('b.mp3')]).toEqual([undefined, sounds[0]])
  sounds[0]!.onended!()
  expect(onend.mock.calls).toEqual([['b.mp3']])
})

test('a recording that could not be loaded is reported, unless it was stopped', () => {
  const onloaderror = vi.fn()
  const audio = new VexaAudioManager({ onloaderror })
  audio.playAudio('a.mp3')
  sounds[0]!.onerror!()
  expect(onloaderror).toHaveBeenCalledOnce()
  audio.stopAudio()
  // The element is paused by now, and that is how the manager tells a stopped sound from a failed
  // one.
  sounds[0]!.onerror!()
  expect(onloaderror).toHaveBeenCalledOnce()
})

test('taps start the element until that has succeeded', async () => {
  new VexaAudioManager()
  const play = vi.spyOn(sounds[0]!, 'play')
  // A refusal keeps the listeners. AbortError means that play was allowed and only the pause cut
  // it short, so the third click removes them and the fourth is not heard.
  for (const name of ['NotAllowedError', 'NotSupportedError', 'AbortError', 'AbortError']) {
    play.mockRejectedValueOnce(new DOMException('', name))
    document.dispatchEvent(new Event('click'))
    // Lets the rejection reach its handler before the next click.
    await new Promise(setImmediate)
  }
  expect(play).toHaveBeenCalledTimes(3)
})
