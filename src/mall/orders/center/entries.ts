/*
 * Two fixed lists of tappable entries, one that leads to the user's orders and one for the rest of
 * the personal centre. Each entry is plain data: a label, an icon and a jump code, plus conditions
 * that whoever draws the list has to apply. Nothing here checks a login or performs a jump.
 */
import * as Jump from '@/navigation/jumps'

export interface Entry {
  text: string
  icon: string
  /** The jump code. */
  type: number
  OrderType?: 'wait' | 'payed' | 'send'
  /** What the user must be; by default logged in. */
  gate?: 'anyone' | 'authenticated'
  /** An association's manager sees it too. */
  forManagers?: true
}

/**
 * None of these sets `gate`, so the default of a logged-in user holds. Three share one jump code
 * and differ in `OrderType`, which names the tab; `dnaOrders` takes none.
 */
export const orderEntries: Entry[] = [
  { text: '待付款', icon: 'pending-payment', type: Jump.myOrders, OrderType: 'wait', forManagers: true },
  { text: '待发货', icon: 'send-gift-o', type: Jump.myOrders, OrderType: 'payed', forManagers: true },
  { text: '待收货', icon: 'logistics', type: Jump.myOrders, OrderType: 'send', forManagers: true },
  { text: '基因订单', icon: 'records-o', type: Jump.dnaOrders, forManagers: true },
]

/**
 * An entry without `gate` needs a login.
 */
export const furtherEntries: Entry[] = [
  { text: '银行卡', icon: 'credit-pay', type: Jump.bankCards, gate: 'authenticated' },
  { text: '支付密码', icon: 'shield-o', type: Jump.payPassword, gate: 'authenticated' },
  { text: '我参拍的', icon: 'flag-o', type: Jump.lotsWithMyBids, gate: 'anyone' },
  { text: '关注拍卖', icon: 'star-o', type: Jump.followedLots },
  { text: '抽奖券', icon: 'coupon-o', type: Jump.raffleTickets },
  { text: '我的奖品', icon: 'gift-o', type: Jump.myPrizes },
  { text: '参赛券', icon: 'medal-o', type: Jump.entryCoupons },
  { text: '联系客服', icon: 'service-o', type: Jump.customerService, gate: 'anyone', forManagers: true },
  { text: '服务协议', icon: 'notes-o', type: Jump.agreements, gate: 'anyone', forManagers: true },
  { text: '系统设置', icon: 'setting-o', type: Jump.settings, gate: 'anyone', forManagers: true },
]
