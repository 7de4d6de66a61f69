/*
 * Runs `fetchWhole` against a stubbed `fetch` on a faked clock. Files are asked for in a fixed
 * order, since the patience with one depends on those before it. Then the clock moves on, and what
 * has come is compared.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fetchWhole } from './modules'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'clearInterval'] }))
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** Files whose pieces come so many seconds after they were asked for; without a last one, they never end. */
function serve(files: Record<string, { pieces: number[]; ends?: boolean }>) {
  vi.stubGlobal('fetch', async (name: string) => {
    const { pieces, ends = true } = files[name]!
    const send = (controller: ReadableStreamDefaultController<Uint8Array>) => {
      for (const second of pieces)
        setTimeout(() => controller.enqueue(new TextEncoder().encode('.')), second * 1000)
      // A millisecond later, so that the last piece is in before the stream closes.
      if (ends) setTimeout(() => controller.close(), pieces.at(-1)! * 1000 + 1)
    }
    return new Response(new ReadableStream({ start: send }), { status: 203 })
  })
  return Object.keys(files).map((name) =>
    fetchWhole(name).then(
      async (answer) => `${answer.status} ${await answer.text()}`,
      (error: Error) => error.name,
    ),
  )
}

it('a file has all the time that it needs while it, or one before it, brings something', async () => {
  const outcomes = serve({
    slow: { pieces: [25, 50, 75, 100] },
    waiting: { pieces: [120] },
    stalled: { pieces: [1, 2], ends: false },
  })
  // `waiting` hears `slow` until 100 s, so only 20 s are silent before its own piece. `stalled`
  // hears both until 120, breaks off at about 150, and its second try at about 182.
  await vi.advanceTimersByTimeAsync(200_000)
  expect(await Promise.all(outcomes)).toEqual(['203 ....', '203 .', 'TypeError'])
})

it.each([0, 20])('files that have broken off come together, %d s after their second try', async (seconds) => {
  const asked = new Set<string>()
  vi.stubGlobal('fetch', async (name: string) => {
    const isFirst = !asked.has(name)
    asked.add(name)
    await new Promise((resolve) => isFirst || setTimeout(resolve, seconds * 1000))
    return new Response(name)
  })
  const came: string[] = []
  for (const name of ['spare frame', 'tab', 'dialog']) {
    void fetchWhole(name).then(() => came.push(name))
    await vi.advanceTimersByTimeAsync(500)
  }
  // The last, asked for at 1 s, breaks off at 31 and, with 20 s for the second try, comes at 51;
  // the clock stops at 51.5.
  await vi.advanceTimersByTimeAsync((30 + seconds) * 1000)
  expect(came).toHaveLength(3)
})
