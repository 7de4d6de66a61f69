import { checkLogin } from '@/core/authentication'
import { endDoubt, isInDoubt } from '@/core/doubts'
import type { Figure } from '@/core/format'
import { rerequestAccountData } from '@/core/login'
import { post } from '@/core/server'
import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import { isHere } from '@/navigation/openers/common'
import { OpenIntegralMakeOrderView } from '@/navigation/openers/orders'
import type { Answer } from '@/widgets/answers/answer'
import { refuses } from '@/widgets/answers/up_to_date'
import { confirm } from '@/widgets/dialogs/confirm'
import { ref } from 'vue'
import type { ShippingAddress } from '../orders/records/mall_order'
import { exchangeButtonText, isOnSale, PointsGoodsType, type PointsGoodsDetail } from './points_goods'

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

interface OpenedExchange {
  path: string
  /** How many had been bought. */
  before: number
}

const OPENED = 'OpenedExchanges'
const openedExchanges = (): Record<string, OpenedExchange> => JSON.parse(plusStorageGetItem(OPENED) ?? '{}')

/** By goods, since each opening has a key of its own. Only those without an answer are kept beside the newest. */
function keepOpened(goodsKey: string, opened: OpenedExchange) {
  const inDoubt = Object.entries(openedExchanges()).filter(([, { path }]) => isInDoubt(path))
  plusStorageSetItem(OPENED, JSON.stringify({ ...Object.fromEntries(inDoubt), [goodsKey]: opened }))
}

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
  const obstacle = () => !isOnSale(detail.data!.goods) && exchangeButtonText(detail.data!.goods)

  /** False while it can't be told whether a lost exchange was made, and when it turns out that it was. */
  async function mayFollow(path: string, before: number) {
    if (!isInDoubt(path)) return true
    if (!(await detail.load())) return false
    if (bought() <= before) return true
    endDoubt(path)
    rerequestAccountData()
    onExchanged({ point: detail.data!.point })
    return false
  }

  async function exchangeAtOnce(key: string) {
    const before = bought()
    const reply = await post<PointsExchangeResult | null>(
      exchangePath(key),
      { count: 1 },
      {
        expect: 'any',
        adds: async () => ((await detail.load()) ? [bought()] : undefined),
        before: [`${before}`],
        isReady: () => agrees(detail.data!),
      },
    )
    if (!reply.ok) return
    rerequestAccountData()
    // Should the reload fail, this one must not pass for a later exchange whose answer is lost.
    detail.data!.goods.buy_num = Math.max(before + 1, bought())
    onExchanged(reply.data ?? { point: detail.data!.point })
    if (!reply.added) await detail.renew()
  }

  function shortage() {
    const { point, goods } = detail.data!
    return Number(point ?? Infinity) < Number(goods.sale_integral) && '账户积分不足'
  }

  async function openConfirmation(key: string, goodsType: number) {
    // Its confirmation may have been left without an answer, and so may the goods' page.
    const last = openedExchanges()[key]
    if (last && !(await mayFollow(last.path, last.before))) return
    // What the last one has bought may not show yet, and must not pass for this one.
    if (last && !(await detail.load())) return
    // Only now: a lost exchange that was made has taken the points, too.
    if (await refuses(shortage, detail.load)) return
    const before = bought()
    const path = `point-market-goods-${encodeURIComponent(key)}.html`
    const reply = await post<{ key: string }>(path, { count: 1 }, { expect: ['key'], changes: false })
    if (!reply.ok || !isHere()) return
    keepOpened(key, { path: exchangePath(reply.data.key), before })
    OpenIntegralMakeOrderView({ goodsKey: reply.data.key, goodsType })
  }

  async function exchange() {
    if (isBusy.value || !checkLogin() || (await refuses(obstacle, detail.load))) return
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
