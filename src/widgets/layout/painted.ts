import { ref, watch } from 'vue'

/** Becomes true a moment after what `isDrawn` tells of has been painted. */
export function usePainted(isDrawn = () => true, ms = 50) {
  const isPainted = ref(false)
  watch(
    isDrawn,
    (drawn) => {
      isPainted.value = false
      if (drawn) requestAnimationFrame(() => setTimeout(() => (isPainted.value = isDrawn()), ms))
    },
    { immediate: true },
  )
  return isPainted
}
