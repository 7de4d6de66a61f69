import { get, type RequestOptions } from '@/core/server'
import { getAccountInfoData } from '@/core/user_records'

export const COMPLAINTS_A_DAY = 2

export interface Complaint {
  unique_key: string
  /** What is complained of. */
  title: string
  create_time: number
  account: string
}

export interface ComplaintListAnswer {
  /** How many the user has sent today. */
  haved?: number | null
  list?: Complaint[] | null
}

export interface ComplaintDetail {
  title?: string
  account?: string
  content?: string
  /** The association's, as markup. */
  reply?: string | null
  image?: string[] | null
}

/** Reads the keys of the user's own complaints, or letters, of that list. */
export const readOwnProposals = (listPath: string) => async (options: RequestOptions) => {
  const reply = await get<ComplaintListAnswer>(listPath, { ...options, expect: 'record' })
  if (!reply.ok) return
  const own = `${getAccountInfoData().account}`
  return (reply.data.list ?? []).flatMap(({ account, unique_key }) =>
    `${account}` === own ? unique_key : [],
  )
}
