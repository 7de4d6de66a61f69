export interface MemberLevelInfo {
  /** Explains the grades, as markup. */
  desc?: string
  level?: {
    /** 0 to 4. */
    level?: number | string
    title?: string
    /** The grade's rights. */
    info?: string
    /** The user's growth, and what the next grade takes. */
    amount?: number | string
    need_amount?: number | string
  }
}

export interface MemberLevelRecord {
  name: string
  desc: string
  /** 2 for growth that was taken away. */
  type: number | string
  need_amount: number | string
  /** Unix seconds. */
  create_time: number
  end_time?: number | null
}
