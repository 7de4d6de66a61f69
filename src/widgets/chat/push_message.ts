import type { JumpTarget } from '@/navigation/jump'

/** How to reach the message service. It holds a password: it is neither logged nor stored. */
export interface NotifyConfig {
  endPoint?: string
  parentTopic?: string
  clientid?: string
  username?: string
  password?: string
}

export interface ChatLine {
  key?: string
  /** 1 a viewer; 1000 and 10000 the system. */
  role: number | string
  nickname: string
  content: string
  /** The sender's `encode_account`. */
  account?: string
}

export interface InAppMessage {
  id: number
  type: number
  create_time: number
  source: { type: number; id: number | string; name?: string; icon?: string }
  message: any
}

/** The data of each type of message. */
export interface PushData {
  /** A viewer has entered. */
  1: { name: string; account: string; icon: string }
  /** The viewers that are online. */
  10: { count: number; time: number }
  101: ChatLine
  /** A chat line is withdrawn. */
  102: { key: string }
  /** A notice to pop up. */
  201: { title: string; desc: string; time: number; icon: string; jump_info: JumpTarget }
  /** Messages to store. */
  202: InAppMessage[]
  /** A bid on the current lot. */
  301: { user_name: string; amount: number | string; goods_name: string }
  /** A viewer is buying. */
  302: { user_name: string; goods_name: string }
  /** The live has started. */
  401: unknown
  /** The live has ended, after so many seconds. */
  402: { browses: number; duration: number }
  /** An announcement: 1 the next lot, 2 about to close, 3 sold or unsold, 4 a bid. */
  601: { type: number; path: string }
}

/** Its `type` is a number, also where the sender has written a text. Receivers ignore the types that they don't know. */
export type PushMessage = { [Type in keyof PushData]: { type: Type; data: PushData[Type] } }[keyof PushData]

export const isSystemLine = ({ role }: ChatLine) => [1000, 10000].includes(Number(role))

export type Marking = 'system' | 'own' | 'plain'

/** `viewer` is the `encode_account` of who is logged in. */
export function markingOf(line: ChatLine, viewer?: string): Marking {
  if (isSystemLine(line)) return 'system'
  return Number(line.role) === 1 && viewer && line.account === viewer ? 'own' : 'plain'
}
