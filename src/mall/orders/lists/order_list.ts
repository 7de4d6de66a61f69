import { runtime } from '@/runtime'
import { useJustMoved } from '@/widgets/lists/just_moved'
import { REQ_TYPE_NEXT, usePagedList } from '@/widgets/lists/paged_list'
import { computed, reactive, ref } from 'vue'
import { registeredPickup, type ListedOrder } from '../records/mall_order'
import { useOrderActions } from '../records/order_actions'
import { CANCELLED, COMPLETED } from '../records/order_states'

export type OrderTab = 'all' | 'wait' | 'payed' | 'send'
const titles: Record<OrderTab, string> = { all: '全部', wait: '待付款', payed: '待发货', send: '待收货' }

/** Keeps a list's rows in step with what is done to them, in it or on the pages that it opens. */
export function followOrders(
  list: ReturnType<typeof usePagedList<ListedOrder>>,
  kind: Parameters<typeof useOrderActions>[0],
  /** An order no longer belongs to that tab; true when its row goes with it. */
  onLeaves?: (tab: OrderTab) => boolean,
) {
  const actions = useOrderActions(kind)
  const justMoved = useJustMoved(list)
  const row = (key: string) => (order: ListedOrder) => order.unique_key === key
  function move(key: string, from: OrderTab, state: Partial<ListedOrder>) {
    const known = list.items.value.find(row(key))
    // The user has gone on to another tab.
    if (!known) return void list.renew()
    // A list that has heard of it has counted it, too.
    if (Number(known.status) === state.status) return
    if (onLeaves?.(from)) list.remove(row(key))
    else list.change(row(key), state)
  }

  runtime.on('DeleteOrder', ({ orderKey }) => list.remove(row(orderKey)))
  runtime.on('CancelOrder', ({ orderKey }) => move(orderKey, 'wait', CANCELLED))
  runtime.on('ChangeOrderStatus', ({ orderKey }) => move(orderKey, 'send', COMPLETED))
  runtime.on('PayOrderSuccess', list.renew)
  runtime.on('OrderRead', ({ orderKey, status }) => {
    const known = list.items.value.find(row(orderKey))
    if (known && Number(known.status) !== Number(status)) void list.renew()
  })
  runtime.on('SceneReceiveSucceed', (made) =>
    list.change(row(made.orderKey), { receive: registeredPickup(made) }),
  )

  // The questions don't name the order.
  return {
    cancel: async ({ unique_key: key }: ListedOrder) =>
      !justMoved() && (await actions.cancel(key)) && move(key, 'wait', CANCELLED),
    receive: async ({ unique_key: key }: ListedOrder) =>
      !justMoved() && (await actions.receive(key)) && move(key, 'send', COMPLETED),
    remove: async (order: ListedOrder) =>
      !justMoved() && (await actions.remove(order.unique_key, order)) && list.remove(row(order.unique_key)),
  }
}

interface OrderListOptions {
  points?: boolean
  path(tab: OrderTab, page: number): string
  /** The tabs after "all", with the members of the answer that count their orders. */
  counters: Partial<Record<OrderTab, string>>
  start?: OrderTab
}

export function useOrderList({ points, path, counters, start = 'all' }: OrderListOptions) {
  const tab = ref(start)
  const counts = reactive({ all: 0, wait: 0, payed: 0, send: 0 })
  const counted = Object.keys(counters) as OrderTab[]

  const list = usePagedList<ListedOrder>({
    method: points ? 'POST' : 'GET',
    path: ({ page }) => path(tab.value, page),
    items: 'list',
    isLast: ({ length }) => length <= 10,
    key: ({ unique_key }) => unique_key,
    onAnswer(answer, kind) {
      if (kind === REQ_TYPE_NEXT) return
      for (const id of counted) counts[id] = Number(answer[counters[id]!] ?? counts[id]) || 0
    },
  })

  return {
    list,
    tab,
    tabs: computed(() =>
      (['all', ...counted] as const).map((id) => ({
        id,
        label: titles[id] + (counts[id] > 0 ? `(${counts[id]})` : ''),
      })),
    ),
    ...followOrders(list, { points }, (left) => {
      counts[left]--
      return left === tab.value
    }),
  }
}

export type OrderList = ReturnType<typeof useOrderList>
