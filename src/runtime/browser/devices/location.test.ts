/*
 * Checks how long locationFor() searches and what it settles for, on a simulated phone and a
 * simulated clock. playGeolocation() replaces the browser's navigator with one whose watches are
 * served every 100 ms. The tests then start searches, move the clock on by 20 seconds and compare
 * the answers, in the table also with the whole seconds they took.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import settings from '../../../../settings.json'
import type { FixOptions } from '../../types'
import { locationFor } from './location'

interface Phone {
  /** When the user answers the question for his consent, in ms. */
  agrees?: number
  refuses?: boolean
  /** How long the satellites take once the phone looks for them, and how far off they are then. */
  satellites?: [ms: number, accuracy: number]
  /** How far off is what the phone tells once, when it begins to look. */
  guess?: number
}

/** Asks the satellites for everybody while anybody wants them; without them, a place is there after a second. */
function playGeolocation({ agrees = 0, refuses, satellites = [Infinity, 0], guess }: Phone) {
  const start = Date.now()
  const watches = new Map<number, [PositionCallback, PositionErrorCallback, PositionOptions]>()
  let looks: 'exactly' | 'roughly' | undefined
  let since: number
  let last = 0
  setInterval(() => {
    const asked = [...watches.values()]
    const before = looks
    // A single watch that wants exactness makes the phone look exactly for all of them.
    looks = asked.some(([, , { enableHighAccuracy }]) => enableHighAccuracy) ? 'exactly' : 'roughly'
    if (!asked.length) looks = undefined
    // Only a change of mode starts the search afresh. A watch that joins in the same mode gets no
    // guess, but profits from the time already spent.
    const begins = looks !== before
    if (begins) since = Date.now()
    const [ms, accuracy] = looks === 'exactly' ? satellites : [1000, 40]
    for (const [found, failed] of asked) {
      const tell = (accuracy: number) =>
        found({ coords: { longitude: 116, latitude: 40, accuracy } } as GeolocationPosition)
      // Code 1 is the refusal of permission, after which the rough search isn't tried.
      if (refuses) failed({ code: 1 } as GeolocationPositionError)
      else if (Date.now() - Math.max(since, start + agrees) >= ms) tell(accuracy)
      else if (guess && begins) tell(guess)
    }
  }, 100)
  vi.stubGlobal('navigator', {
    geolocation: {
      watchPosition(...asked: [PositionCallback, PositionErrorCallback, PositionOptions]) {
        watches.set(++last, asked)
        return last
      },
      clearWatch: (watch: number) => watches.delete(watch),
    } satisfies Partial<Geolocation>,
  })
}

// The simulated clock covers Date as well, on which both the phone and the measured seconds
// depend.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  // This also discards the phone's interval, which nothing else clears.
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

// Indoors, the exact search gives up after 7 s and the rough one answers 1 s later, hence 8; its
// 40 m count as rough because of the way they were found. Who never answers waits 7 + 3 s. An
// exact search has 10 s in all, after which it takes a guess if there was one. Answers within the
// first ticks count as 0 s.
test.for<[string, Phone, FixOptions | undefined, answer: object, seconds: number]>([
  ['in the open', { satellites: [3000, 10] }, undefined, { isRough: false }, 3],
  ['indoors', {}, undefined, { isRough: true }, 8],
  ['indoors, for an exact place', {}, { isExact: true }, { message: 'timeout' }, 10],
  ['where only an approximate place is allowed', { guess: 3000 }, undefined, { isRough: true }, 0],
  ['there, for an exact place', { guess: 3000 }, { isExact: true }, { isRough: true }, 10],
  ['after a guess', { guess: 3000, satellites: [4000, 10] }, { isExact: true }, { isRough: false }, 4],
  ['indoors, by a user who agrees late', { agrees: 5000 }, undefined, { isRough: true }, 8],
  ['by a user who never answers', { agrees: Infinity }, undefined, { message: 'timeout' }, 10],
  ['by a user who refuses', { refuses: true }, undefined, { code: 1 }, 0],
])('a phone is located %s', async ([, phone, options, answer, seconds]) => {
  playGeolocation(phone)
  const start = Date.now()
  // The empty object offers no satellites of its own, so the browser is asked. An error is turned
  // into a value, so that the table can describe failures, too.
  const asked = locationFor(settings, () => ({}))
    .position(options)
    .catch((error) => error)
    .then((found) => ({ found, seconds: Math.floor((Date.now() - start) / 1000) }))
  // Longer than the longest search of 10 s. The clock has to move before the answer is awaited, or
  // it would never come.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await asked).toMatchObject({ found: answer, seconds })
})

// The guess comes at the first tick, to the first search alone. That ends with it at 10 s, while
// the second is still open and so keeps it until its own end at 15 s.
test('a phone that tells its guess only once has it for all who ask meanwhile', async () => {
  playGeolocation({ guess: 3000 })
  const { position } = locationFor(settings, () => ({}))
  const first = position({ isExact: true })
  await vi.advanceTimersByTimeAsync(5000)
  const second = position({ isExact: true })
  // Listens before the clock moves on, so that no rejection goes unhandled.
  const answers = Promise.allSettled([first, second])
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await answers).toMatchObject([{ value: { isRough: true } }, { value: { isRough: true } }])
})

// The first search fails at 10 s. The second, begun at 5 s, has kept the phone looking without a
// break, so the satellites answer it soon after 12 s, before its end at 15 s.
test('satellites that take longer than one search are found by who goes on asking', async () => {
  playGeolocation({ satellites: [12_000, 10] })
  const { position } = locationFor(settings, () => ({}))
  const first = position({ isExact: true })
  await vi.advanceTimersByTimeAsync(5000)
  const second = position({ isExact: true })
  const answers = Promise.allSettled([first, second])
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await answers).toMatchObject([{ status: 'rejected' }, { value: { isRough: false } }])
})
