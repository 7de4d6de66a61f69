import * as Code from '@/core/result_codes'
import type { Reply } from '@/core/server'

export interface EntryTicketCheck {
  /** The name under which the entrant races. */
  name: string
  tel: string
  /** In yuan. */
  price: number | string
}

/** An entrant's total, with a `key`, or one scan, with its `date`. */
export interface EntryTicketRecordRow extends EntryTicketCheck {
  key?: string
  date?: string
}

export interface EntryTicketRecords {
  yearList?: number[]
  selected?: number
  /** Of the whole year. */
  price?: number | string
  list?: EntryTicketRecordRow[]
}

export interface EntryTicketRecordDetail extends EntryTicketCheck {
  list?: { date: string; price: number | string }[]
}

/** Pictures are sometimes read with quotes around their text. */
export function ticketCodeOf(text: string) {
  const bare = text.replace(/"([^"]*)"/g, '$1')
  return bare.slice(bare.indexOf('?') + 1)
}

export interface Verdict {
  outcome: 'passed' | 'failed' | 'unknown'
  text: string
}

export const NO_TICKET: Verdict = { outcome: 'failed', text: '验证失败！参赛券不存在或已使用' }
const TICKET_CODES = [Code.ticketUnknown, Code.ticketUsed, Code.ticketInvalid]

/** A success without data: the ticket is used, perhaps by an earlier request whose answer was lost. */
export function verdictOf(reply: Reply<EntryTicketCheck | null>): Verdict {
  if (reply.ok) {
    if (!reply.data)
      return { outcome: 'unknown', text: '参赛券已使用，刚才的验证可能已成功，请到“记录”中查看' }
    const { name, tel, price } = reply.data
    return { outcome: 'passed', text: `验证成功！${name ?? ''} ${tel ?? ''} ￥${price}` }
  }
  if (reply.kind !== 'refused') return { outcome: 'unknown', text: '验证结果未知，请到“记录”中查看' }
  return TICKET_CODES.includes(reply.code!)
    ? NO_TICKET
    : { outcome: 'failed', text: `验证失败！${reply.text}` }
}
