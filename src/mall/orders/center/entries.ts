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

export const orderEntries: Entry[] = [
  { text: '待付款', icon: 'pending-payment', type: 1017, OrderType: 'wait' },
  { text: '待发货', icon: 'send-gift-o', type: 1017, OrderType: 'payed' },
  { text: '待收货', icon: 'logistics', type: 1017, OrderType: 'send' },
  { text: '基因订单', icon: 'records-o', type: 1026 },
]

export const furtherEntries: Entry[] = [
  { text: '银行卡', icon: 'credit-pay', type: 1021, gate: 'authenticated' },
  { text: '支付密码', icon: 'shield-o', type: 1024, gate: 'authenticated' },
  { text: '我参拍的', icon: 'flag-o', type: 1018, gate: 'anyone' },
  { text: '关注拍卖', icon: 'star-o', type: 1019 },
  { text: '抽奖券', icon: 'coupon-o', type: 125 },
  { text: '我的奖品', icon: 'gift-o', type: 1028 },
  { text: '参赛券', icon: 'medal-o', type: 1030 },
  { text: '联系客服', icon: 'service-o', type: 1027, gate: 'anyone', forManagers: true },
  { text: '服务协议', icon: 'notes-o', type: 1048, gate: 'anyone', forManagers: true },
  { text: '系统设置', icon: 'setting-o', type: 1010, gate: 'anyone', forManagers: true },
]
