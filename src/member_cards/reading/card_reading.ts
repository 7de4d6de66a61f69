/*
 * Runs the steps of a card reading in order over one shared `Reading`. `run` starts a fresh one; a
 * notice ends it, and `tell` shows the text, then leaves the page or clears the reading and calls
 * `again`. A 'done' skips the remaining steps but still reaches the `done` hook.
 */
import { CloseCommonWaitingTimer } from '@/core/network'
import { runtime } from '@/runtime'
import { confirm } from '@/widgets/dialogs/confirm'
import { onUnmounted, ref } from 'vue'
import type { Notice, Reading, Step } from './steps'

interface Hooks {
  /** The user has read a notice. */
  again(): void
  beforeNotice?(): void
  done?(): void
}

/** Takes a card through the steps, up to the first one that gives a notice. */
export function useCardReading(steps: Step[], { again, beforeNotice, done }: Hooks) {
  const reading = ref<Reading>()
  // Keeps a step that finishes after the user has left from opening a dialog.
  let hasLeft = false
  const leave = () => {
    hasLeft = true
    CloseCommonWaitingTimer()
  }
  runtime.onBack(leave)
  onUnmounted(leave)

  async function run(card_id = '') {
    reading.value = { card_id, answers: {} }
    for (const step of steps) {
      if (hasLeft) return
      // Steps receive the reactive object, so a page watching `reading` sees what they set on it,
      // such as `consent`.
      const outcome = await step(reading.value)
      if (outcome === 'done') break
      if (outcome && !hasLeft) return tell(outcome)
    }
    CloseCommonWaitingTimer()
    done?.()
  }

  async function tell({ text, button = '确定', leaves, offersBack }: Notice) {
    CloseCommonWaitingTimer()
    beforeNotice?.()
    const buttons = [offersBack ? '返回' : '', button]
    const choice = text ? await confirm({ ConfirmTipText: text, buttons, ShowClose: false }) : 1
    if (leaves || (offersBack && choice !== 1)) return runtime.back()
    reading.value = undefined
    again()
  }

  return { reading, run }
}
