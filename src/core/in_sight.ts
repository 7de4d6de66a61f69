import { runtime, type AppWindow } from '@/runtime'
import { computed, effectScope, ref } from 'vue'

/** What all components of a page share: made for the first that asks, and kept for the life of the window. */
export function oncePerPage<Shared>(create: () => Shared) {
  const made = new WeakMap<AppWindow, Shared>()
  return () => {
    if (!made.has(runtime.window)) made.set(runtime.window, effectScope(true).run(create)!)
    return made.get(runtime.window)!
  }
}

/** Whether the user can see the page: its window is on top, and the app is not in the background. */
export const useInSight = oncePerPage(() => {
  const onTop = ref(runtime.window.onTop)
  const inBackground = ref(false)
  // One event can come after the next change.
  for (const event of ['WindowOnTop', 'WindowCovered'] as const)
    runtime.on(event, () => (onTop.value = runtime.window.onTop))
  runtime.on('pause', () => (inBackground.value = true))
  runtime.on('resume', () => (inBackground.value = false))
  return { onTop, inSight: computed(() => onTop.value && !inBackground.value), inBackground }
})

/** For a page whose content may change on the pages above it, which don't tell it. */
export function onShownAgain(renew: () => unknown) {
  let wasCovered = false
  runtime.on('WindowCovered', () => (wasCovered = true))
  runtime.on('WindowOnTop', () => wasCovered && renew())
}
