/*
 * Describes a referee's card, personal data and experience as the pages exchange them. Once a card
 * is accepted, its Binding is handed to the page for editing personal data through
 * openPersonalData, which adds what GetFromData returns.
 */
import { GetFromData } from '@/core/from_data'
import { openPage } from '@/navigation/openers/common'
import type { Id } from '../stage/stage'

/**
 * `info` can be absent, so check it before reading the card's fields.
 */
export interface RefereeCardInfo {
  is_bind: boolean
  info?: {
    name: string
    level_name: string
    association: string
    card_no: string
    qr?: string
    wait_count: number
    total_count: number
  }
}

/** A card that the server has accepted. */
export interface Binding {
  type: 'card' | 'qr'
  cardUID: string
  puf_auth?: string
}

export interface RefereePersonalData {
  name: string
  tel: string
  cardid: string
  state: Id
  city: Id
  region: Id
  address: string
  before_no: string
  icon: string
}

export interface RefereedRace {
  id: Id
  company: string
  game: string
  name: string
  time: number
}

export interface RefereeExperience {
  info?: {
    icon: string
    name: string
    level: string
    association: string
    card_no: string
    count_list: { name: string; count: number }[]
  }
  list: RefereedRace[]
}

export const openPersonalData = (binding: Binding) =>
  void openPage('referee_card/referee_info_edit_main', { ...binding, FromData: GetFromData() })
