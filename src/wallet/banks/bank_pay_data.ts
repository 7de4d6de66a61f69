import type { Amount } from '@/core/money'
import { VexaFileLocalURL } from '@/core/pictures'

export const DEBIT_CARD = 1
export const CREDIT_CARD = 2

/** A bank that takes both kinds of card is listed twice. The limits are yuan, each under one of two names. */
export interface SupportBank {
  name: string
  type: number | string
  bank_code: string
  singleLimit?: Amount
  single?: Amount
  dayLimit?: Amount
  day?: Amount
  monthLimit?: Amount
  month?: Amount
  /** Limits are shown in units of ten thousand. */
  amountConversion?: boolean | number
  conversion?: boolean | number
}

export interface BoundBankCard {
  id: number | string
  bank_name: string
  bank_code: string
  type: number | string
  /** As much of the number as is shown. */
  card_id: string
  token_no?: string
  /** Unbinding it needs the holder's identity number. */
  bCardid?: boolean | number
}

/** An order that waits for the bank's code. */
export interface PayOrderData {
  pay_amount?: Amount
  out_trade_no?: string
  create_time?: number
  /** The seconds left to pay. */
  interval_times?: number | string
  bank_name?: string
  type?: number | string
  card_id?: string
}

export const GetBankLogoPath = ({ bank_code }: { bank_code: string }) =>
  VexaFileLocalURL(`bank_logo/${encodeURIComponent(bank_code)}.png`, 'images')

export const GetCardTypeName = (type: number | string) => (Number(type) === DEBIT_CARD ? '储蓄卡' : '信用卡')

export const FromeLimitAmount = (amount: number, conversion?: boolean | number) =>
  conversion && amount >= 10000 ? `${amount / 10000}万` : `${amount}`

export function GetBankLimitText(bank?: Partial<SupportBank> | null) {
  const limits = {
    单笔限额: Number(bank?.singleLimit) || Number(bank?.single),
    单日限额: Number(bank?.dayLimit) || Number(bank?.day),
    单月限额: Number(bank?.monthLimit) || Number(bank?.month),
  }
  return Object.entries(limits)
    .filter(([, limit]) => limit)
    .map(([label, limit]) => label + FromeLimitAmount(limit, bank?.amountConversion || bank?.conversion))
    .join('，')
}

export const cardText = ({ bank_name, type, card_id }: BoundBankCard) =>
  `${bank_name}${GetCardTypeName(type)}（${card_id}）`

export const payingCardText = ({ bank_name = '', type = DEBIT_CARD, card_id = '' }: PayOrderData) =>
  `${bank_name}${GetCardTypeName(type)}(${card_id})`
