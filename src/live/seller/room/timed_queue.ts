import { shallowRef } from 'vue'

/** Times are in ms. */
export interface QueueSettings {
  shownFor: number
  /** Before the next one. */
  pause: number
  /** So many of the newest wait; older ones are never shown. */
  waiting: number
}

/** Shows its items one at a time. `turn` tells two equal ones apart. */
export function useTimedQueue<Item>({ shownFor, pause, waiting }: QueueSettings) {
  const shown = shallowRef<{ item: Item; turn: number }>()
  const queue: Item[] = []
  let isBusy = false
  let turn = 0

  function showNext() {
    isBusy = queue.length > 0
    if (!isBusy) return
    shown.value = { item: queue.shift()!, turn: ++turn }
    setTimeout(() => {
      shown.value = undefined
      setTimeout(showNext, pause)
    }, shownFor)
  }

  function add(item: Item) {
    if (queue.push(item) > waiting) queue.shift()
    if (!isBusy) showNext()
  }

  return { shown, add }
}
