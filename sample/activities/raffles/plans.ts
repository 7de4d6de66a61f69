import { daysFromNow } from '../../world'

/** `category` as in a draw's answer. `amount` is yuan of cash or of a coupon. */
export interface PlannedPrize {
  name: string
  category: 0 | 1 | 2 | 3 | 4
  /** One of `pictures/menu.ts`. */
  icon: string
  weight: number
  stock: number
  amount?: number
  express?: boolean
}

export interface RafflePlan {
  key: string
  name: string
  /** 1 turntable, 3 slot machine. */
  mode: 1 | 3
  /** Draws granted to every account; without them a draw spends a ticket. */
  draws?: number
  introduced?: boolean
  start: number
  end: number
  /** In the order of the picture. The reels need a count that divides 60. */
  prizes: PlannedPrize[]
}

const GOODS: PlannedPrize[] = [
  { name: '智能计时钟', category: 1, express: true, icon: 'cup', weight: 4, stock: 2 },
  { name: '8.8元现金', category: 2, amount: 8.8, icon: 'wallet', weight: 14, stock: 200 },
  { name: '纪念足环', category: 1, icon: 'ring', weight: 14, stock: 50 },
  { name: '15元优惠券', category: 3, amount: 15, icon: 'coupon', weight: 20, stock: 500 },
  { name: '抽奖券1张', category: 4, icon: 'ticket', weight: 12, stock: 500 },
  { name: '比赛混合粮', category: 1, express: true, icon: 'gift', weight: 12, stock: 30 },
]
const BLANK: PlannedPrize = { name: '谢谢参与', category: 0, icon: 'pigeon', weight: 12, stock: Infinity }
const SECTORS = [...GOODS.slice(0, 3), BLANK, ...GOODS.slice(3), BLANK]

const during = (from: number, to: number) => ({ start: daysFromNow(from), end: daysFromNow(to) })

export const rafflePlans: RafflePlan[] = [
  { key: 'wheel', name: '鸽友幸运大转盘', mode: 1, introduced: true, ...during(-20, 60), prizes: SECTORS },
  { key: 'tiger', name: '好运摇摇乐', mode: 3, ...during(-20, 60), prizes: GOODS },
  { key: 'welcome', name: '会员见面礼', mode: 1, draws: 3, ...during(-20, 60), prizes: SECTORS },
  { key: 'newyear', name: '新春摇好礼', mode: 3, introduced: true, ...during(20, 50), prizes: GOODS },
  { key: 'autumn', name: '秋赛庆功转盘', mode: 1, ...during(-90, -30), prizes: SECTORS },
]

export const rafflePlanOf = (key?: string) => rafflePlans.find((plan) => plan.key === key)
