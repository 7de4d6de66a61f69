import { HttpAjaxRequest, type FailHandler, type HttpBody } from '@/core/request'
import { HTTP_BASE_URL } from '@/core/settings'
import { runtime } from '@/runtime'
import { onMounted, ref } from 'vue'

const holds = new Set<[failed: true, text: string]>()

/** Lets no form of the page pass until the returned function is called. */
export function holdSubmit(reason: string) {
  const hold: [true, string] = [true, reason]
  holds.add(hold)
  return () => void holds.delete(hold)
}

/** Checks in order, after any upload under way: the user reads the text of the first one that fails. */
export function passes(...checks: [failed: boolean, text: string][]): boolean {
  const failure = [...holds, ...checks].find(([failed]) => failed)
  if (failure) runtime.dialogs.toast(failure[1])
  return !failure
}

/** The app doesn't start anew over what the user has typed. */
export const keepTyped = () =>
  onMounted(() => document.addEventListener('input', () => (runtime.window.busy = true)))

const DOUBLE_TAP = 500

/**
 * Sends a form once at a time: `sending` locks its button from the tap to whatever ends the request,
 * so that a double tap sends nothing twice and no failure leaves the form locked.
 */
export function useSending() {
  const sending = ref(false)
  let justSent = ''
  keepTyped()

  function send<Answer = unknown>(
    path: string,
    body: HttpBody,
    onSuccess: (answer: Answer) => void,
    onFail?: FailHandler,
  ) {
    if (sending.value || path === justSent) return
    sending.value = true
    HttpAjaxRequest<Answer>(
      'POST',
      HTTP_BASE_URL + path,
      body,
      (answer) => {
        // A fast answer comes between the taps of a double tap.
        justSent = path
        setTimeout(() => (justSent = ''), DOUBLE_TAP)
        onSuccess(answer)
      },
      null,
      onFail,
      { onEnd: () => (sending.value = false) },
    )
  }
  return { sending, send }
}
