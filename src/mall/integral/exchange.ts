import { checkLogin } from '@/core/authentication'
import type { Figure } from '@/core/format'
import { rerequestAccountData } from '@/core/login'
import { post } from '@/core/server'
import { getAccountId } from '@/core/user_records'
import { OpenIntegralMakeOrderView } from '@/navigation/openers/orders'
import type { Answer } from '@/widgets/answers/answer'
import { confirm } from '@/widgets/dialogs/confirm'
import { ref } from 'vue'
import type { ShippingAddress } from '../orders/records/mall_order'
import { PointsGoodsType, type PointsGoodsDetail } from './points_goods'

export interface ExchangeRow {
  icon?: string
  name: string
  /** For one piece. */
  point: Figure
  buy_count: Figure
  /** 1: only one piece may be taken. */
  limit?: Figure
  tips?: string
}

export interface PendingPointsExchange {
  address?: (ShippingAddress & { id?: Figure }) | null
  seller: { name: string; product: ExchangeRow[] }[]
  /** What it costs, and what the user holds. */
  c_point: Figure
  u_point: Figure
}

export interface PointsExchangeResult {
  /** What is left. */
  point?: Figure
  order_no?: string
  pay_time?: Figure
}

export const totalsOf = (rows: ExchangeRow[]) => ({
  pieces: rows.reduce((sum, { buy_count }) => sum + Number(buy_count), 0),
  points: rows.reduce((sum, { point, buy_count }) => sum + Number(point) * Number(buy_count), 0),
})

export async function agreesToSpend(cost: Figure, held: Figure, lineBreak = '') {
  const ConfirmTipText = `是否确定使用${cost}积分兑换此物${lineBreak}（账户当前积分：${held}）`
  return (await confirm({ ConfirmTipText, buttons: ['取消', '确定'], ShowClose: true })) === 1
}

/** The key is that of a pending exchange, or of goods that are exchanged at once. */
export const exchangePath = (key: string) => `point-market-order-${encodeURIComponent(key)}.html`

interface ExchangeAtOnce {
  agrees(detail: PointsGoodsDetail): Promise<boolean>
  onExchanged(result: PointsExchangeResult): unknown
}

/** The button of a detail page: goods and entry tickets go to the confirmation, all else is exchanged at once. */
export function useExchangeButton(
  detail: Answer<PointsGoodsDetail>,
  { agrees, onExchanged }: ExchangeAtOnce,
) {
  const isBusy = ref(false)
  const bought = () => Number(detail.data!.goods.buy_num ?? 0)
  /** What a user had bought before an exchange whose answer never came. */
  let lost: { account: Figure; bought: number } | undefined

  /** False while it can't be told whether the lost exchange was made, and when it turns out that it was. */
  async function lostOneFailed() {
    if (!(await detail.load())) return false
    if (bought() <= lost!.bought) return true
    lost = undefined
    rerequestAccountData()
    onExchanged({ point: detail.data!.point })
    return false
  }

  async function exchangeAtOnce(key: string) {
    const account = getAccountId()
    if (lost?.account === account && !(await lostOneFailed())) return
    if (!(await agrees(detail.data!))) return
    const mine = { account, bought: bought() }
    const body = { count: 1 }
    const reply = await post<PointsExchangeResult | null>(exchangePath(key), body, { expect: 'any' })
    lost = !reply.ok && reply.kind === 'offline' ? mine : undefined
    if (lost) await lostOneFailed()
    if (!reply.ok) return
    rerequestAccountData()
    // Should the reload fail, this one must not pass for a later exchange whose answer is lost.
    detail.data!.goods.buy_num = mine.bought + 1
    onExchanged(reply.data ?? {})
    await detail.load()
  }

  async function openConfirmation(key: string, goodsType: number) {
    const path = `point-market-goods-${encodeURIComponent(key)}.html`
    const reply = await post<{ key: string }>(path, { count: 1 }, { expect: ['key'] })
    if (reply.ok) OpenIntegralMakeOrderView({ goodsKey: reply.data.key, goodsType })
  }

  async function exchange() {
    if (isBusy.value || !checkLogin()) return
    isBusy.value = true
    const { goods, goods_type } = detail.data!
    const type = Number(goods_type)
    if (type === PointsGoodsType.physical || type === PointsGoodsType.entryTicket)
      await openConfirmation(goods.unique_key, type)
    else await exchangeAtOnce(goods.unique_key)
    isBusy.value = false
  }

  return { exchange, isBusy }
}
