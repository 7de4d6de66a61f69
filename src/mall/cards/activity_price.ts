import { useCountDown } from '@/core/count_down'
import { computed, shallowRef } from 'vue'
import { activityOf, type MallGoods } from './vexa_mall_common'

/** The goods of a card with the price that they have now: once its activity has ended, the one from before it. */
export function usePricedGoods(goods: () => MallGoods) {
  const ended = shallowRef<MallGoods>()
  useCountDown(
    () => {
      const { activity_interval } = goods()
      return activityOf(goods()) === 'running' && Number(activity_interval) > 0 && activity_interval
    },
    { onEnd: () => (ended.value = goods()) },
  )
  return computed((): MallGoods => {
    const given = goods()
    return ended.value === given
      ? { ...given, sale_price: given.sale_init_price!, sale_init_price: null }
      : given
  })
}
