import type { JumpTarget } from '@/navigation/jump'

export interface ActivityCollectDetail {
  title?: string
  share_title?: string
  share_url?: string
  share_icon?: string
  content?: string
  is_end?: boolean
  button_words?: string
  /** With it the button leads there, and not to the form. */
  button_url?: JumpTarget | null
  write_title?: string
  write_tip?: string
  submit_tip?: string
  /** The user may send no more topics. */
  is_enough?: boolean
}
