import type { Device } from '@/runtime/types'

/** Browsers allow it in full screen and to installed apps. */
export const setOrientation: Device['setOrientation'] = (orientation) =>
  void screen.orientation?.lock?.(orientation).catch(() => {})
