import type { DecorationItem } from '@/navigation/jump'

export interface RelatedUnit {
  number: string
  name: string
  image?: string
}

/** What the first answer of a centre's first tab holds besides its news. */
export interface CentreHome {
  advertisement?: { top?: DecorationItem[] | null; middle?: DecorationItem[] | null } | null
  /** Units that may concern the user. */
  list?: RelatedUnit[] | null
  /** Units that many follow. */
  company?: { unique_key: string; title: string; image?: string }[] | null
  menu?: DecorationItem[] | null
}
