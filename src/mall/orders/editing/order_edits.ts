import { computed, shallowRef } from 'vue'
import type { Figure } from '@/core/format'
import type { TransportChoices } from './shipping'

/** What the buyer has chosen. An edit has the same form, and names only what it changes. */
export interface Choices {
  address?: Figure
  remarks?: string
  transport?: TransportChoices
  /** Coupon keys by seller key; "0" stands for the platform, and for no coupon. */
  coupon?: Record<string, string>
}

const edited = (choices: Choices, edit: Choices): Choices => ({
  ...choices,
  ...edit,
  transport: { ...choices.transport, ...edit.transport },
  coupon: { ...choices.coupon, ...edit.coupon },
})

/** Sends edits one after the other, each on top of those that the server has taken. One that fails is forgotten. */
export function useOrderEdits() {
  const taken = shallowRef<Choices>({})
  const pending = shallowRef<Choices[]>([])
  let last = Promise.resolve(true)

  return {
    taken,
    /** With the edits that are still under way. */
    shown: computed(() => pending.value.reduce(edited, taken.value)),
    /** `send` gives the choices that hold once the server has answered, or nothing after a failure. */
    edit(edit: Choices, send: (choices: Choices) => Promise<Choices | undefined>) {
      const before = pending.value.length ? last : true
      pending.value = [...pending.value, edit]
      return (last = Promise.resolve(before).then(async (wentWell) => {
        const held = await send(edited(taken.value, edit))
        if (held) taken.value = held
        pending.value = pending.value.slice(1)
        return wentWell && Boolean(held)
      }))
    },
    /** Waits for the edits under way; false when one of them has failed. */
    async settled() {
      let wentWell = true
      while (pending.value.length) wentWell = (await last) && wentWell
      return wentWell
    },
  }
}
