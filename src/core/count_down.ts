import { computed, reactive, readonly, ref, watchEffect } from 'vue'
import { usePageClock, type Hand } from './clock'

export interface CountDownOptions {
  /** Waits while the page is out of sight. With no time left from the start it runs after a second. */
  onEnd?(): void
  /** Below so many seconds it counts in tenths. */
  tenthsBelow?: number
}

/**
 * The seconds that are left, never below 0: `useCountDown(() => lot.data?.interval_times, { onEnd: lot.renew })`.
 * It starts anew whenever something that `seconds` reads is replaced, as with each answer; nothing means no count-down.
 */
export function useCountDown(
  seconds: () => number | string | false | null | undefined,
  { onEnd, tenthsBelow = 0 }: CountDownOptions = {},
) {
  const clock = usePageClock()
  const left = ref(0)

  watchEffect((onCleanup) => {
    const given = Math.ceil(parseFloat(`${seconds()}`))
    left.value = given > 0 ? given : 0
    if (Number.isNaN(given) || (given <= 0 && !onEnd)) return

    const total = Math.max(given, 1) * 1000
    // It shows the seconds of the page, but ends no earlier than its time: the server would still count.
    const due = Date.now() + total
    const end = clock.second() + total
    const hand: Hand = (now) => {
      const step = end - now <= tenthsBelow * 1000 ? 100 : 1000
      if (given > 0) left.value = Math.max(0, Math.ceil((end - now) / step) * step) / 1000
      if (now < end) return step
      if (now < due) return 100
      clock.remove(hand)
      // After the tick: a fault in it must not stop the other hands.
      if (onEnd) queueMicrotask(onEnd)
      return Infinity
    }
    clock.add(hand)
    onCleanup(() => clock.remove(hand))
  })
  return readonly(left)
}

/** A timer of its own, which also runs out of sight; what a page shows counts with `useCountDown`. Times are in ms. */
export class CountDown {
  private left: number
  private timer?: ReturnType<typeof setInterval>

  constructor(
    private total: number,
    private interval: number,
    private onTick?: ((left: number) => void) | null,
    private onEnd?: (() => void) | null,
  ) {
    this.left = total
  }

  start() {
    this.stop()
    this.left = this.total
    const started = Date.now()
    const lastStep = Math.ceil(this.total / this.interval)
    let step = 0
    this.timer = setInterval(() => {
      // A phone that slept or was busy has skipped ticks.
      step = Math.min(lastStep, Math.max(step + 1, Math.floor((Date.now() - started) / this.interval)))
      this.left = this.total - step * this.interval
      this.onTick?.(this.left)
      if (step < lastStep) return
      this.stop()
      this.onEnd?.()
    }, this.interval)
  }

  stop() {
    clearInterval(this.timer)
  }

  isCounting = () => this.timer !== undefined && this.left > 0
  isTimeout = () => this.timer !== undefined && this.left <= 0
}

export function createTimer(
  total: number,
  interval: number,
  onTick?: ((left: number) => void) | null,
  onEnd?: (() => void) | null,
  startNow = false,
): CountDown {
  const countDown = new CountDown(total, interval, onTick, onEnd)
  if (startNow) countDown.start()
  return countDown
}

/**
 * The state of a button that asks for an SMS code; `start` locks it for a minute.
 * `<van-button :disabled="codeButton.disabled" @click="getCode">{{ codeButton.label }}</van-button>`
 */
export function startGetCodeTimer(label = '点击获取') {
  const starts = ref(0)
  const left = useCountDown(() => starts.value > 0 && 60)
  return reactive({
    label: computed(() => (left.value ? `${left.value}秒后重新获取` : starts.value ? '点击获取' : label)),
    disabled: computed(() => left.value > 0),
    start: () => void starts.value++,
  })
}
