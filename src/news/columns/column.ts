import { isFollowSettled } from '@/core/follow_reply'
import { getCommonShowMode, openFixedWindow } from '@/core/windows'
import { checkLogin } from '@/core/authentication'
import { useSending } from '@/widgets/forms/form'
import type { NewsItem } from '../vexa_common_news_item'

export interface ColumnWriter {
  account: string
  name?: string
  real_icon?: string
  /** The writer's level. */
  culture?: number
  intro?: string
  article_number?: number
  follow_number?: number
}

export interface ColumnAuthorInfo extends Omit<ColumnWriter, 'article_number'> {
  /** Of articles. */
  number?: number
  follow?: boolean
}

export interface ColumnAuthorPage {
  self?: boolean
  /** May be empty on later pages. */
  info?: ColumnAuthorInfo | null
  news?: NewsItem[]
}

/** One window for all: the reader, which a column leads to, leads back to the column. */
export const openColumn = ({ account }: Pick<ColumnWriter, 'account'>) =>
  openFixedWindow('culture_personal_special_look_main', undefined, getCommonShowMode({ account }))

/** Gives a function that follows a writer or stops to, and tells whether the server has done so. */
export function useFollowWriter() {
  const { send } = useSending()
  return async (account: string, follow: boolean) => {
    if (!checkLogin()) return
    const writer = encodeURIComponent(account)
    const path = follow ? `follow-author-${writer}-follow.html` : `follow-author-${writer}-cancel.html`
    return isFollowSettled(await send(path), follow)
  }
}
