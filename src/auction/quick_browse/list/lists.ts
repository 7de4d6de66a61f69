import type { Figure } from '@/core/format'
import type { QuickBrowseItem } from '../records'

/** The answer of `shuping-init.html`. */
export interface QuickBrowseStart {
  /** The province for who can't be located. */
  state?: Figure
  label_list?: { type: Figure; name: string }[] | null
}

/** The answer of `shuping.html`. */
export interface QuickBrowseList {
  cursor: Figure
  list?: QuickBrowseItem[] | null
}

export interface QuickBrowseSession {
  key: string
  icon?: string
  name: string
}
