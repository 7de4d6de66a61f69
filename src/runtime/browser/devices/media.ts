import type { Media, MediaKind } from '@/runtime/types'
import type { Outside } from '../outside'

/** The browser's own file view, which on a phone offers its camera and its gallery. */
export function mediaFor(phone: { outside: Outside }): Media {
  return {
    permission: (name) => phone.outside.permission?.check([name]) ?? 'undetermined',
    capture: async (kind) => (await chooseFiles(kind, { capture: 'environment' }))[0],
    pick: (kind, several) => chooseFiles(kind, { multiple: several }),
  }
}

function chooseFiles(kind: MediaKind, options: { capture?: string; multiple?: boolean }): Promise<string[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input')
    Object.assign(input, { type: 'file', accept: `${kind}/*`, hidden: true, ...options })
    const end = () => {
      resolve([...input.files!].map((file) => URL.createObjectURL(file)))
      input.remove()
    }
    input.onchange = end
    input.oncancel = end
    document.body.append(input)
    input.click()
  })
}
