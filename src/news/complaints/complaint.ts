export const COMPLAINTS_A_DAY = 2

export interface Complaint {
  unique_key: string
  /** What is complained of. */
  title: string
  create_time: number
  account: string
}

export interface ComplaintListAnswer {
  /** How many the user has sent today. */
  haved?: number | null
  list?: Complaint[] | null
}

export interface ComplaintDetail {
  title?: string
  account?: string
  content?: string
  /** The association's, as markup. */
  reply?: string | null
  image?: string[] | null
}
