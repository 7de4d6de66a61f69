import type Danmaku from 'danmaku'
import type { Danmu } from '@/runtime/types'

/** More at a time could not be read. */
const MOST = 24
/** In ms: the last comment has left the picture by then, and nothing need be drawn any more. */
const IDLE = 10000
const KEPT = 4 * MOST
const SPENT = {}

/** The comments that run across a picture. */
export function createComments(container: HTMLElement) {
  let stage: Promise<Danmaku | undefined> | undefined
  let comments: object[] = []
  let idle: ReturnType<typeof setTimeout> | undefined

  async function start() {
    const library = await import('danmaku').catch(() => {})
    if (!library) return void (stage = undefined)
    const danmaku = new library.default({ container, comments: (comments = []), speed: 90 })
    resized.observe(container)
    return danmaku
  }
  const resized = new ResizeObserver(() => void stage?.then((danmaku) => danmaku?.resize()))

  async function send({ text, color }: Danmu) {
    clearTimeout(idle)
    idle = setTimeout(clear, IDLE)
    const danmaku = await (stage ??= start())
    if (!danmaku || container.firstElementChild!.childElementCount >= MOST) return
    danmaku.emit({ text, style: { color } })
    // The library forgets no comment by itself.
    if (comments.length > KEPT) comments[comments.length - KEPT] = SPENT
  }

  function clear() {
    clearTimeout(idle)
    void stage?.then((danmaku) => {
      resized.disconnect()
      danmaku?.destroy()
    })
    stage = undefined
  }

  return { send, clear }
}
