/*
 * Words a lot's reward as its condition, the price to reach and the amount.
 */
import type { TargetReward } from '@/auction/lots/auction_goods'
import { onFormatPrice } from '../offer/price_rules'

const CONDITIONS: Record<string, string> = {
  first: '首个网络出价',
  outstrip: '网络出价',
  final: '网络成交价',
}

/** Empty for a kind that the app doesn't know. */
export function rewardText({ type, target_price, amount }: TargetReward) {
  const price = Number(target_price)
  const condition = CONDITIONS[type]
  // 9999 stays "9999元"; from 10000 on `onFormatPrice` takes over, so 25000 reads "2.50万".
  return condition
    ? `${condition}≥${price < 10000 ? `${price}元` : onFormatPrice(price)}的用户奖励${amount}鸽币`
    : ''
}
