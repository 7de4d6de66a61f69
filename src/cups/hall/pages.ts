import type { FromData } from '@/core/from_data'

type NoExtras = Record<never, never>

export interface HallDetailExtras {
  /** A pigeon's ring, or a person's key. */
  Key: string
  Year?: number | string
  /** 1 autumn, 2 spring. */
  Type?: number | string
  FromData?: FromData | null
}

declare module '@/core/windows' {
  interface PageExtras {
    vexa_king_dove_main: NoExtras
    vexa_king_dove_sub: NoExtras
    vexa_king_dove_detail_main: HallDetailExtras
    vexa_king_dove_detail_sub: NoExtras
    vexa_king_people_main: HallDetailExtras
    vexa_king_people_sub: NoExtras
  }
  interface PageEvents {
    /** The user has switched the music. */
    VexaKingAudioPause: { Pause: boolean }
    /** Whether the music goes on below a page of the hall that lies over it, and has this id. */
    VexaKingAudioHold: { Hold: boolean; Id: string }
    /** `king` is the frame's title. */
    ShareVideo: { strShareTitle: string; strShareUrl?: string; strShareImg: string | null; king: string }
    /** A video starts, and the last one rests. */
    EdVideo: void
    cLoseVideo: void
  }
}
