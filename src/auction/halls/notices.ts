import type { HallNotice } from './hall_detail'

/** Runs notices one after the other; the last one again and again, if it asks for that. `run` ends with the run. */
export function noticeQueue(run: (text: string) => Promise<unknown>) {
  const queue: HallNotice[] = []
  let lastText: string | undefined
  let isShowing = false
  let repeat: ReturnType<typeof setTimeout> | undefined

  async function show(notice: HallNotice) {
    clearTimeout(repeat)
    isShowing = true
    await run(notice.horse_lamp!)
    isShowing = false
    if (queue.length) void show(queue.shift()!)
    else if (notice.horse_loop)
      repeat = setTimeout(() => show(notice), (Number(notice.horse_times) || 1) * 60000)
  }

  return ({ horse_lamp, horse_loop, horse_times }: HallNotice) => {
    if (horse_lamp === lastText) return
    lastText = horse_lamp
    if (horse_lamp) queue.push({ horse_lamp, horse_loop, horse_times })
    if (!isShowing && queue.length) void show(queue.shift()!)
  }
}
