import type { Figure } from '@/core/format'
import type { DecorationItem, JumpTarget } from '@/navigation/jump'
import type { NewsItem } from '@/news/vexa_common_news_item'
import type { AwardKey, PartnerKey } from './award_tables'

/** A candidate or a winner of a prize. */
export interface AwardCandidate extends JumpTarget {
  title?: string
  icon?: string
  /** The organiser of a race, or who has made an innovation. */
  company?: string
  /** The maker of a product, which the app fills in. */
  company_name?: string
  desc?: string
  tel?: string
  address?: string
  score?: Figure
  level?: Figure
  team?: string
  serial_number?: Figure
  vote_number?: Figure
  product_key?: string
  prizeName?: string
  rank?: Figure
}

/** A stage of a race: the birds collected and the birds home. */
export interface Checkpoint {
  dove?: Figure
  homing?: Figure
}

/** What the page of one candidate or winner is answered. */
export interface AwardCandidateDetail extends AwardCandidate {
  prize?: { title?: string; unique_key?: string; vote?: Figure }
  award?: { title?: string }
  share_url?: string
  share_image?: string
  /** The votes that the user has left. */
  voted?: Figure
  content?: string
  reason?: string
  manufacturer_title?: string
  urlInfo?: JumpTarget
  number?: Figure
  amount?: Figure
  people?: Figure
  model?: Figure
  superior?: string
  checkpoint?: Checkpoint[]
}

export interface AwardRecUnit extends AwardCandidate {
  amount?: Figure
  number?: Figure
  superior?: string
  license?: string
  checkpoint?: Checkpoint[]
}

export interface AwardRecProduct extends AwardCandidate {
  content?: string
  production_license?: string
  approval_number?: string
  trademark_image?: string[]
  inspect_report?: string[]
  material?: string[]
}

export interface AwardRecManufacturer {
  info?: { manufacturer_key?: string; title?: string; business_license?: string }
  product_list?: AwardRecProduct[]
}

export interface AwardRecAuctioneer extends AwardCandidate {
  number?: Figure
  content?: string
  license?: string
}

export interface AwardRecHouse extends AwardCandidate {
  number?: Figure
  names?: string[]
  content?: string
  country?: Figure
  state?: Figure
  city?: Figure
}

export interface AwardRecInnovation extends AwardCandidate {
  content?: string
  introduce?: string
  material?: string[]
}

export interface AwardRecRace extends AwardCandidate {
  amount?: Figure
  number?: Figure
  people?: Figure
  model?: Figure
  license?: string
}

type Filter = { title: string }[]

/** In the announcement stage its lists hold the user's own entries. */
export interface AwardPrizeDetail {
  info?: { step?: Figure; year?: Figure }
  prize: {
    unique_key?: string
    title?: string
    content?: string
    chosen_type?: Figure
    /** 1 the association names the candidates, 2 users recommend themselves. */
    source?: Figure
    source_limit?: Figure
    show_chosen?: Figure
    show_detail?: Figure | boolean
    vote?: Figure
    /** Where the ceremony can be watched. */
    url_info?: string | JumpTarget | (string | JumpTarget)[] | null
    share_url?: string
    share_image?: string
  }
  vote_limit?: Figure
  house_score?: Figure
  company_list?: AwardRecUnit[]
  house_list?: AwardRecHouse[]
  manufacturer_list?: AwardRecManufacturer[]
  referee_list?: AwardCandidate[]
  race_list?: AwardRecRace[]
  science_list?: AwardRecInnovation[]
  auctioneer_list?: AwardRecAuctioneer[]
  filter_company?: Filter
  filter_manufacturer?: Filter
  filter_race?: Filter
  filter_autioneer?: Filter
}

/** A page of a prize's ranking need not say whose it is. */
export type AwardRanking = Partial<AwardPrizeDetail>

/** An award, a candidate or a judge as the ceremony's home is told of it. */
export interface HomeEntry extends JumpTarget {
  title?: string
  info?: string
  image?: string
  serial_number?: Figure
  vote_number?: Figure
}

export interface AwardRecord extends HomeEntry {
  vote_limit?: Figure
  btn_url?: string
}

/** A list in the announcement stage, a record afterwards. */
export type AwardBlock = AwardRecord[] | { base?: AwardRecord; list?: HomeEntry[] }

export type AwardCeremonyHome = {
  info: {
    year?: Figure
    step?: Figure
    title?: string
    share_url?: string
    share_image?: string
    signup_activity_unique_key?: string
  }
  theme?: { image?: string }[]
  carousel?: (NewsItem & DecorationItem)[]
  menu?: DecorationItem[]
  activity?: { title?: string }[]
  judges?: HomeEntry[]
} & Partial<Record<Exclude<AwardKey, PartnerKey>, AwardBlock> & Record<PartnerKey, DecorationItem[]>>
