export interface OwnerRequest {
  /** Of the session. */
  unique_key: string
  OwnerName: string
}

export interface DnaRequest {
  GoodsName: string
  /** The whole address of the certificate. */
  Image: string
  /** The session. */
  second_key?: string
  /** 2: from a lot's certificate. */
  FromType?: number
}

/** In px; the first opening's stays. */
type Height = { ViewHeight?: number }

declare module '@/core/windows' {
  interface PageExtras {
    'mall/sc_half_dove_owner_info': OwnerRequest & Height
    'mall/sc_half_dove_owner_game_info': { unique_key: string } & Height
    /** With `CanQuery` false the name is no link. */
    'auction_topic/half_dove_owner_info': OwnerRequest & { CanQuery?: boolean }
    'auction_topic/half_dove_owner_game_info': { unique_key: string }
    'auction_topic/half_dna_prove_exhibition': DnaRequest
  }
  interface PageEvents {
    ShowDoveDownerView: OwnerRequest
    ShowDoveGameInfoView: { unique_key: string }
    ShowDnaProveExhibitionView: DnaRequest
  }
}
