import type { Media, MediaKind } from '@/runtime/types'
import type { Outside } from '../outside'
import { keepScreenOn } from './wake_lock'

/** The browser's own file view, which on a phone offers its camera and its gallery. */
export function mediaFor(phone: { outside: Outside }): Media {
  return {
    permission: (name) => phone.outside.permission?.check([name]) ?? 'undetermined',
    capture: async (kind) => (await chooseFiles(kind, { capture: 'environment' }))[0],
    pick: (kind, several) => chooseFiles(kind, { multiple: several }),
    fileOf: (address) => files.get(address),
  }
}

/** The chosen ones, by their addresses. */
const files = new Map<string, File>()

function addressOf(file: File) {
  const address = URL.createObjectURL(file)
  files.set(address, file)
  return address
}

/** Both came to the browsers at about the same time. */
const tellsOfCancel = () => 'getSetCookie' in Headers.prototype

function chooseFiles(kind: MediaKind, options: { capture?: string; multiple?: boolean }): Promise<string[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input')
    Object.assign(input, { type: 'file', accept: `${kind}/*`, hidden: true, ...options })
    let timer: ReturnType<typeof setInterval> | undefined
    const end = () => {
      clearInterval(timer)
      resolve([...input.files!].map(addressOf))
      input.remove()
    }
    input.onchange = end
    input.oncancel = end
    document.body.append(input)
    // The upload needs it later, and an iPhone grants the first one only at a tap.
    keepScreenOn(input, true)
    keepScreenOn(input, false)
    input.click()
    // The phone may need longer to hand over several pictures, a new one or a video.
    if (tellsOfCancel() || options.multiple || options.capture || kind !== 'image') return
    // Counts only once the gallery has taken the focus.
    let secondsBack = NaN
    timer = setInterval(() => {
      secondsBack = document.hasFocus() ? secondsBack + 1 : 0
      if (secondsBack > 1) end()
    }, 1000)
  })
}
