import type { Extras } from '@/runtime'

declare module '@/core/windows' {
  interface PageExtras {
    network_connection: { WebviewId?: string }
    vexa_network_error: Extras
    vexa_wap_view_main: {
      WapUrl: string
      /** Without it, the title comes from `Column`, from the server or from the page. */
      PlusTitle?: string
      Column?: number | null
      ShareTitle?: string
      ShareImage?: string | null
    }
    external_links_main: { linkUrl: string; title?: string; shareTitle?: string; shareUrl?: string }
    wox_common_empty_view: EmptyViewTip & {
      OpenUrl?: string
      OpenId?: string
      OpenExtras?: Extras
      GoTo?: string | number
    }
  }
  interface PageEvents {
    NetworkErrorReconnect: void
    SetTipText: EmptyViewTip | undefined
  }
}

/** What an empty view shows; sizes are given in pixels of a 750 px wide design. */
export interface EmptyViewTip {
  TipText?: string
  TipIcon?: string
  TipIconSize?: number
  TipTextColor?: string
  BackColor?: string
}
