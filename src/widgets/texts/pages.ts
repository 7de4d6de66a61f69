/*
 * Types the extras of both text pages; the new one adds `HideBanner`.
 */
import type { CommonTextExtras } from './vexa_common_text_show'

declare module '@/core/windows' {
  interface PageExtras {
    vexa_common_text_show: CommonTextExtras
    vexa_common_text_show_new: CommonTextExtras & { HideBanner?: boolean }
  }
}
