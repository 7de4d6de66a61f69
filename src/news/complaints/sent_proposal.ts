/*
 * Looks for a complaint or letter in two steps: the list gives a candidate by author and title,
 * then its detail is read to compare the text.
 */
import { get, listOf, type RequestOptions } from '@/core/server'
import { getAccountInfoData } from '@/core/user_records'
import type { Complaint, ComplaintDetail, ComplaintListAnswer } from './complaint'

/** Whether that list has the user's complaint or letter; gives nothing when that can't be told. */
export async function hasProposal(
  listPath: string,
  { title, content }: { title: string; content: string },
  options?: RequestOptions,
) {
  const list = await get<ComplaintListAnswer>(listPath, { ...options, expect: 'record' })
  // Undefined means unknown, so a failed request is not mistaken for a missing complaint, which
  // gives false.
  if (!list.ok) return undefined
  const account = getAccountInfoData().account
  // List entries carry no text, so the content can't be compared yet. Accounts are compared as
  // strings, so a number and its text match.
  const own = listOf<Complaint>(list.data.list)?.find(
    (one) => `${one.account}` === `${account}` && one.title === title,
  )
  if (!own) return false
  const path = `proposal-detail-${encodeURIComponent(own.unique_key)}.html`
  const detail = await get<ComplaintDetail>(path, { ...options, expect: 'record' })
  return detail.ok ? detail.data.content === content : undefined
}
