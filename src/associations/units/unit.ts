/** Associations, lofts and clubs, by the word that their requests carry. */
export type UnitKind = 'association' | 'gp' | 'club'

export interface Unit {
  kind: UnitKind
  /** Stays a text: it may begin with zeros. */
  number: string
  name: string
}

/** What the first answer of a portal's first tab holds besides its news. */
export interface PortalHead<Info = object> {
  image?: string
  share_image?: string
  info?: (Info & { name?: string; share_url?: string; share_title?: string }) | null
}
