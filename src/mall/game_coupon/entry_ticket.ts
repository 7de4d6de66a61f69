export const TicketStatus = { coming: 1, usable: 2, used: 3, expired: 4 } as const

export interface EntryTicket {
  key: string
  /** In yuan. */
  price: string
  /** Its first and its last day. */
  start: string
  end: string
  status: number | string
  /** Names the organisers that accept it. */
  company_key: string
  /** Where it was used. */
  company?: string
  used_date?: string
  /** Under which its holder races; empty until given. */
  race_name?: string
  /** A path on the image server; only a single ticket has it. */
  qr?: string
}

export const ticketTabs = [
  { id: 'available', name: '可用' },
  { id: 'used', name: '已使用' },
  { id: 'invalid', name: '已失效' },
]

export interface EntryTicketPage {
  list: EntryTicket[]
  /** Counts by tab. */
  info?: Record<string, number | string> | null
}

export interface SupportCompany {
  name: string
}

export function ticketTexts({ status, start }: EntryTicket) {
  const texts: Record<number, { validity: string; button: string }> = {
    [TicketStatus.coming]: { validity: `${start}开始`, button: '时间未到' },
    [TicketStatus.usable]: { validity: `${start}开始`, button: '立即使用' },
    [TicketStatus.used]: { validity: '已使用', button: '使用详情' },
  }
  return texts[Number(status)] ?? { validity: '已失效', button: '失效未用' }
}
