import type { Figure } from '@/core/format'

export const PrizeStatus = { issued: 1, awaitsReceipt: 2, awaitsAddress: 3, awaitsIssue: 4 } as const

export const prizeStatusText: Record<string, string> = {
  1: '已发放',
  2: '待确认',
  3: '待填写信息',
  4: '等待发放',
}

export interface ListedPrize {
  key: string
  name: string
  status: Figure
  time: number
}

export interface PrizeDetail extends Omit<ListedPrize, 'key'> {
  get_desc?: string
  /** 1 goods. */
  type?: number
  need_express?: boolean
  receive_name?: string
  receive_tel?: string
  receive_address?: string
  express_info?: string
}

/** The prize is claimed already, or is none to claim: no further try can change that. */
export const endsClaim = (code = 0) => code >= 4000 && code <= 4004

export const prizeConfirmPath = (key = '') => `prize-confirm-${encodeURIComponent(key)}.html`

/** A claim can't be taken back, so its question must be answered. */
export const claimQuestion = (ConfirmTipText: string) => ({
  ConfirmTipText,
  ShowClose: false,
  buttons: ['取消', '确定'],
  buttonsStyle: ['', 'background-color: #fa5642'],
})
export const receiptQuestion = claimQuestion('您是否已经确认现场领取了此奖励？')
