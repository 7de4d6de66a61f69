import { getHttpImageFullUrl } from '@/core/pictures'
import { PrizeStatus, type ListedPrize } from './prizes'

/** In pixels of a 750 px wide design. */
export interface DesignSize {
  width: number
  height: number
}

export interface RaffleActivity {
  /** 1: the introduction comes first. */
  introduce?: number
  /** 1 turntable, 3 slot machine. */
  mode: number
  /** A draw spends 1 a ticket, 2 a granted draw. */
  condition: number
  surplus_count: number
  number_is_empty?: boolean
  number_color?: string
  prize_number?: number
  turntable_background?: string
  turntable_prize_image?: string
  pointer_image?: string
  receive_pointer_image?: string
  image_info?: {
    turntable_prize_image?: DesignSize & { top?: number }
    pointer_image?: DesignSize
    receive_pointer_image?: DesignSize
  }
  slotmachine_icon?: string
  /** Of the introduction. */
  background?: string
  button?: string
  share_title?: string
  share_url?: string
  share_image?: string
  share_desc?: string
}

export const Category = { nothing: 0, goods: 1, cash: 2, coupon: 3, ticket: 4 } as const

export interface RafflePrize {
  /** Degrees clockwise from the pointer, or the index on the reels' strip. */
  position?: number | null
  category: number | string
  name?: string
  prize_key?: string
  raffle_key?: string
  /** The goods are shipped; others are handed over on site. */
  express?: boolean
}

export interface RaffleShareInfo {
  shareTitle: string
  shareUrl?: string
  shareImage: string | null
  shareDesc?: string
}

export function shareInfoOf(raffle?: RaffleActivity): RaffleShareInfo | undefined {
  if (!raffle?.share_title) return
  return {
    shareTitle: raffle.share_title,
    shareUrl: raffle.share_url,
    shareImage: getHttpImageFullUrl(raffle.share_image) || null,
    shareDesc: raffle.share_desc,
  }
}

/** The answer of a draw, from the list of what it has won. */
export function wonPrizeOf({ key: prize_key, name, status }: ListedPrize): RafflePrize {
  const express = Number(status) === PrizeStatus.awaitsAddress
  const isGoods = express || Number(status) === PrizeStatus.awaitsReceipt
  return { prize_key, name, express, category: isGoods ? Category.goods : Category.cash }
}

export const rafflePath = (key: string) => `raffle-${encodeURIComponent(key)}.html`
export const spendsDraws = (raffle?: RaffleActivity) => Number(raffle?.condition) === 2

/** 750 design pixels span the shorter side of the screen. */
export const designPx = (size: number) => `${size / 7.5}vmin`
export const designBox = ({ width, height }: DesignSize) => ({
  width: designPx(width),
  height: designPx(height),
})

export interface OverlayLook {
  tip?: string
  button: string
  /** What the button does besides closing. */
  claim?: 'address' | 'receipt'
  isWin?: boolean
}

export function overlayLookOf(prize?: RafflePrize): OverlayLook {
  switch (Number(prize?.category)) {
    case Category.goods:
      return prize?.express === true
        ? { button: '前往领奖', claim: 'address', isWin: true }
        : { tip: '请勿关闭此页面，由现场兑奖后再关闭', button: '我已领奖', claim: 'receipt', isWin: true }
    case Category.cash:
    case Category.coupon:
    case Category.ticket:
      return { tip: '奖励已经发放到您的个人账户', button: '关闭', isWin: true }
    default:
      return { button: '关闭' }
  }
}
