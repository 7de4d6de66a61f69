import type { Figure } from '@/core/format'

export interface LoftStageItem {
  unique_key: string
  /** Of its live-data page. */
  url?: string
  name: string
  type?: string
  time: string
  homing_num?: Figure
  /** In km. */
  distance?: Figure
  /** The release place. */
  address?: string
  company?: string
}

export interface LoftMatchLiveAnswer {
  race_name?: string
  year: Figure
  type_char: string
  num_char: string
  reg_fee: Figure
  get_num?: Figure
  clear_num?: Figure
  my_num?: Figure
  list?: LoftStageItem[]
}

export interface LoftMatchInfo {
  name: string
  reg_fee: Figure
  year: Figure
  bonus: Figure
  admit_num: Figure
  max_bonus: Figure
  min_bonus: Figure
  host_list?: { name: string }[]
  judge_list?: { name: string }[]
  /** With their release points. */
  level_list?: { name: string; level_lon?: Figure; level_lat?: Figure }[]
  homing_lon?: Figure
  homing_lat?: Figure
  rule?: string
}

export interface AwardDoveItem {
  images_url?: string
  width?: Figure
  height?: Figure
  foot_ring: string
  user_name: string
  /** Its rank. */
  number: Figure
}

export interface HistoryStageResult {
  name: string
  num_get: Figure
  num_homing?: Figure
  /** The share of birds home, in percent. */
  prop?: Figure
}

export interface LoftHistoryItem {
  unique_key: string
  name: string
  year: Figure
  judge_list?: string[]
  /** Codes of `BrandRaceBits`. */
  brand_list?: Figure[]
  reg_fee: Figure
  admit_num: Figure
  collect_num: Figure
  clear_num: Figure
  min_bonus: Figure
  result_list?: HistoryStageResult[]
}

/** The server sends a count of nothing also as a text. */
export const getNullData = (value: Figure | null | undefined, none = '--') =>
  value && Number(value) !== 0 ? value : none

export const getAddressData = (address?: string) => [...`${getNullData(address)}`].slice(0, 6).join('')
