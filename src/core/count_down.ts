import { reactive } from 'vue'

/** Times are in milliseconds. */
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
  const countDown = new CountDown(
    60000,
    1000,
    (left) => (button.label = `${Math.ceil(left / 1000)}秒后重新获取`),
    () => Object.assign(button, { label: '点击获取', disabled: false }),
  )
  const button = reactive({
    label,
    disabled: false,
    start() {
      Object.assign(button, { label: '60秒后重新获取', disabled: true })
      countDown.start()
    },
  })
  return button
}
