/** The recorded rings that are not yet registered, by the code of their type. */
export type RecordedRingLists = Record<string, string[] | undefined>

export interface RingRecordResult {
  foot_ring: string
  /** 0 recorded, else a result code. */
  code: number
}

export interface RingAppealItem {
  foot_ring: string
  type: number
  checkcode: string
  evidence: string
  /** 0 awaiting review, 2 rejected, else passed. */
  audit_status: number
  audit_desc?: string | null
}

export interface RingAppeal {
  appeal_time: number
  /** 0 awaiting review. */
  appeal_status: number
  appeal_desc?: string | null
  item?: RingAppealItem[] | null
}

declare module '@/core/windows' {
  interface PageExtras {
    /** With `Status` 5 the ring is a recorded one, with any other a new one; without, none is preset. */
    add_pigeon_ring: { FootringNumber?: string; Status?: number | string }
    pigeon_ring_deng_ji: Record<never, never>
    pigeon_ring_deng_ji_sub: Record<never, never>
    pigeon_ring_deng_ji_result: { DengjiResultDatas: RingRecordResult[] }
    pigeon_ring_appeal: { FootringNumber?: string }
    pigeon_ring_appeal_sub: Record<never, never>
    pigeon_ring_appeal_list_main: Record<never, never>
    pigeon_ring_appeal_list_sub: Record<never, never>
    pigeon_ring_appeal_list_empty: Record<never, never>
    /** `DetailDatas` is the JSON text of the appeal's items. */
    pigeon_ring_appeal_result: { AppealDesc?: string | null; DetailDatas: string }
  }
  interface PageEvents {
    UpdatePigeonRingCount: { RingCount: number }
    RefreshPigeonRingDengji: void
    RefreshPigeonRingAppealList: void
  }
}
