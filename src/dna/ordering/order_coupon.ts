import { moneyText } from '@/core/money'
import { post, reportFailure } from '@/core/server'
import { runtime } from '@/runtime'
import type { Coupon } from '@/wallet/coupons/coupons_common_data'
import { useLoadingAgain } from '@/widgets/answers/loads_again'
import { halfScreen } from '@/widgets/dialogs/half_screen'
import { computed, reactive, ref, shallowRef, watch } from 'vue'

const picker = halfScreen('dna/dna_confirm_order_coupons_list', 'ShowCouponsSelectList', {
  host: () => runtime.window,
})

/** The coupons that the server offers for the present total. The first is chosen, until the user picks another. */
export function useOrderCoupon(productKey: string, total: () => number) {
  /** None while it is asked for, or after a failure. */
  const offer = shallowRef<Coupon[]>()
  const picked = ref<string>()
  const chosen = computed(() =>
    picked.value === undefined
      ? offer.value?.[0]
      : offer.value?.find(({ unique_key }) => unique_key === picked.value),
  )
  let underWay: Promise<void> | undefined
  // What is there stays: the order that is being paid has taken its coupon from the server's offer.
  const again = useLoadingAgain(() => offer.value || renew(true))

  function renew(isSilent = false) {
    const path = `genetesting-product-coupon-${encodeURIComponent(productKey)}.html`
    again.asking()
    const asked: Promise<void> = post<Coupon[]>(path, `amount=${moneyText(total())}`, {
      expect: 'list',
      silent: true,
      changes: false,
    }).then((reply) => {
      if (asked !== underWay) return
      underWay = undefined
      again.answered(reply)
      if (reply.ok) offer.value = reply.data
      else reportFailure(reply, { silent: isSilent, asksForLogin: true })
    })
    return (underWay = asked)
  }

  async function settle() {
    while (underWay) await underWay
  }

  watch(
    total,
    () => {
      offer.value = picked.value = undefined
      void renew()
    },
    { immediate: true },
  )
  runtime.on('SelectCoupons', ({ CouponsKey }) => (picked.value = CouponsKey))

  return reactive({
    chosen,
    isOffered: computed(() => Boolean(offer.value?.length)),
    text: computed(() =>
      chosen.value ? `-￥${chosen.value.amount}` : offer.value ? '不使用优惠券' : '-￥0.00',
    ),
    renew,
    settle,
    async openPicker() {
      if (!offer.value && !underWay) void renew()
      await settle()
      if (!offer.value) return
      const CouponsDatas = offer.value.map((coupon) => ({ ...coupon, selected: coupon === chosen.value }))
      picker.open({ Title: '优惠券', CouponsDatas, CouponCate: 'common' })
    },
  })
}
