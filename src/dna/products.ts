export const DnaType = { identity: 1, parentChild: 2, individual: 3, enquiry: 4, flight: 5, sex: 6 } as const
export type DnaTypeCode = (typeof DnaType)[keyof typeof DnaType]

/** Where the samples go. */
export interface SampleAddress {
  inspection_man?: string
  inspection_tel?: string
  inspection_address?: string
}

export interface DnaProduct extends SampleAddress {
  unique_key: string
  title: string
  type: DnaTypeCode | `${DnaTypeCode}`
  /** For each pigeon, in yuan. */
  price?: number | string
  desc?: string
  /** When to send the samples. */
  buy_tips?: string
}

export interface Shared {
  app_share_title?: string
  app_share_image?: string
}

/** "足环号" alone, or "足环号2" among several. */
export const numbered = (label: string, index: number, count: number, joint = '') =>
  count > 1 ? `${label}${joint}${index + 1}` : label
