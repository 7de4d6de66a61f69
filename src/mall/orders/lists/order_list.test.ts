/*
 * Checks that the list ignores a tap on an order that has just moved into another's place, and
 * takes the same tap a moment later.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { phone } from '../../../../tests/phone'
import { useOrderList } from './order_list'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test.each(['receive', 'cancel', 'remove'] as const)(
  'a tap to %s an order that has only just come under the finger asks nothing',
  async (action) => {
    phone.reset()
    vi.useFakeTimers()
    let list = [{ unique_key: 'a' }, { unique_key: 'b' }]
    vi.stubGlobal('fetch', async () => Response.json({ code: 0, data: { list } }))
    const orders = useOrderList({ path: () => 'orders.html', counters: {} })
    const tapFirst = () => void orders[action](orders.list.items.value[0]!)
    await vi.advanceTimersByTimeAsync(1000)
    // With "a" gone, the renewed list has "b" in first place, where the finger was.
    list = list.slice(1)
    await orders.list.renew()
    tapFirst()
    expect(phone.dialogs).toEqual([])
    // Once the rows have rested, the same tap has to ask, which shows that the first was held back
    // by its timing alone.
    await vi.advanceTimersByTimeAsync(1000)
    tapFirst()
    expect(phone.dialogs).toHaveLength(1)
  },
)
