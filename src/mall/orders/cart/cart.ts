import type { Figure } from '@/core/format'
import { addMoney, type Amount } from '@/core/money'
import type { PagePath } from '@/core/windows'
import { computed, reactive } from 'vue'

export const OrderGoodsStatus = {
  orderable: 0,
  tooFew: 1,
  soldOut: 2,
  offSale: 3,
  gone: 4,
  overLimit: 5,
} as const
const labels = ['', '无货', '无货', '无效', '无效', '限购']

export interface CartItem {
  unique_key: string
  seller: string
  icon?: string
  name: string
  start_value?: string
  end_value?: string
  sale_price: Amount
  buy_count: Figure
  /** Of the whole row. */
  price: Amount
  /** In stock. */
  surplus: Figure
  status: Figure
}

export type CartAnswer = { product?: CartItem[] | null } | null

export const isOrderable = ({ status }: { status?: Figure }) => !Number(status)
export const labelOf = ({ status }: CartItem) => labels[Number(status)] ?? '无效'

/** No list of goods shows the cart. */
export const SHOW_CART: PagePath[] = ['shopping_cart', 'mall_details_main', 'vexa_shopping_main']

/** A seller's box and the one for all are ticked only by a tap on them or above them, never by their rows. */
export function useCartTicks(rows: () => CartItem[]) {
  const ticks = reactive({ all: false, sellers: new Set<string>(), keys: new Set<string>() })
  const ticked = computed(() => rows().filter(({ unique_key }) => ticks.keys.has(unique_key)))
  const orderable = computed(() => ticked.value.filter(isOrderable))

  function tickRow({ unique_key, seller }: CartItem, on: boolean) {
    if (on) return void ticks.keys.add(unique_key)
    ticks.keys.delete(unique_key)
    ticks.sellers.delete(seller)
    ticks.all = false
  }

  function tickSeller(seller: string, on: boolean) {
    for (const row of rows()) if (row.seller === seller) tickRow(row, on)
    if (on) ticks.sellers.add(seller)
  }

  function tickAll(on: boolean) {
    ticks.all = on
    ticks.keys = new Set(on ? rows().map(({ unique_key }) => unique_key) : [])
    ticks.sellers = new Set(on ? rows().map(({ seller }) => seller) : [])
  }

  /** A box for several rows says nothing of those that have come since its tap. */
  function tickNoNewRows() {
    for (const row of rows()) if (!ticks.keys.has(row.unique_key)) tickRow(row, false)
  }

  const total = computed(() => addMoney(...orderable.value.map(({ price }) => price)))
  return { ticks, ticked, orderable, total, tickRow, tickSeller, tickAll, tickNoNewRows }
}
