import type { PaymentData } from '@/wallet/checkout/checkout_records'

export const GroupSmsState = { partlyFailed: -2, failed: -1, sent: 1, waiting: 2, sending: 3 } as const

/** The text of each state, and the colour of its tag. */
export const smsStates: Record<number | string, { text: string; look: string } | undefined> = {
  [GroupSmsState.partlyFailed]: { text: '部分失败', look: 'red' },
  [GroupSmsState.failed]: { text: '发送失败', look: 'red' },
  [GroupSmsState.sent]: { text: '发送成功', look: 'green' },
  [GroupSmsState.waiting]: { text: '待发送', look: 'orange' },
  [GroupSmsState.sending]: { text: '发送中', look: '' },
}

export const SmsSendType = { now: 1, scheduled: 2 } as const
/** An association's members on the web site, its local ones, and a loft's local ones of one year. */
export const SmsMemberType = { website: 1, local: 2, loft: 3 } as const

export interface GroupSms {
  sms_id: string
  consignee: string
  person: number
  send_time: number
  content: string
  state: number | string
}

export interface GroupSmsList {
  sum_usable_sms_num?: number | string | null
  /** The signature, which counts into every message's length. */
  company_name?: string | null
  list?: GroupSms[] | null
}

export interface GroupSmsDetail extends Pick<GroupSms, 'state' | 'send_time' | 'content'> {
  /** The state "-1" marks a failed one. */
  tels?: { uname: string; tel: string; state?: number | string }[] | null
  error_message?: string[] | null
}

export interface SmsPackage {
  product_id: number | string
  /** The number of SMS. */
  duration: number
  price: number | string
}

export interface SmsPackageOrder extends PaymentData {
  out_trade_no?: string
}

export interface SmsMember {
  username: string
  tel: string
}

export interface SmsRecipient {
  name: string
  tel: string
}

/** By the members' places in their list; those of the others are empty. */
export type SmsChoice = (SmsRecipient | null)[]

export const smsCount = (characters: number) => Math.ceil(characters / 70)

export const telsOf = (choice: SmsChoice) =>
  Object.fromEntries(choice.flatMap((one, place) => (one ? [[place, `${one.name}(${one.tel})`]] : [])))
