import { checkAuthenticationState } from '@/core/authentication'
import type { FromData } from '@/core/from_data'
import { post } from '@/core/server'
import { OpenMyCounponsView } from '@/navigation/openers/coupons'
import { OpenCommonPaymentSuccess } from '@/navigation/openers/payment'
import { runtime } from '@/runtime'
import { confirm } from '@/widgets/dialogs/confirm'
import { VexaPaymentLogic } from '../payment/vexa_payment_logic'

export interface ClaimAnswer {
  /** 1 when the user can claim no more of it. */
  bReceive?: number | boolean
}

export const COUPON_LIMIT_REACHED = 2602
export const COUPON_SOLD_OUT = 2603
const TOO_MANY_COUPONS = 2605

/** Claims or buys the coupons of a page or a list, one at a time. A paid one fires `PaymentSucceed` at the page. */
export class CouponReceive {
  private isClaiming = false
  private payment?: VexaPaymentLogic

  /** Both hear of free claims only. The user reads a refusal's text when `onFail` is absent or returns false. */
  constructor(
    private onSucceed?: ((answer: ClaimAnswer, key: string) => void) | null,
    private onFail?: ((code: number, key: string) => boolean | void) | null,
    /** False: a user with too many coupons is not asked to delete some, but refused like any other. */
    private asksToDelete = true,
  ) {}

  async SendCouponReceiveReq(key: string, price?: number | string) {
    if (this.isClaiming || this.payment?.underWay.value || !checkAuthenticationState()) return
    this.isClaiming = true
    try {
      await (Number(price) > 0 ? this.onSendBuyCouponReq(key) : this.onSendReceiveCouponReq(key))
    } finally {
      this.isClaiming = false
    }
  }

  private async onSendBuyCouponReq(key: string) {
    const path = `coupon-purchase-${encodeURIComponent(key)}.html`
    const reply = await post<{ unique_key: string }>(path, null, { expect: ['unique_key'] })
    if (!reply.ok) return
    this.payment ??= new VexaPaymentLogic()
    this.payment.startPayment({
      orderKey: reply.data.unique_key,
      purchase: key,
      paySuccess(result) {
        runtime.window.fire('PaymentSucceed', { unique_key: key })
        OpenCommonPaymentSuccess(result)
      },
    })
  }

  private async onSendReceiveCouponReq(key: string) {
    const reply = await post<ClaimAnswer | null>(`coupon-receive-${encodeURIComponent(key)}.html`, null, {
      expect: 'any',
      waiting: true,
      codes: this.asksToDelete ? { [TOO_MANY_COUPONS]: onOpenTipView } : {},
      onFail: (code) => (this.onFail ? this.onFail(code, key) : false),
    })
    if (!reply.ok) return
    this.onSucceed?.(reply.data ?? {}, key)
    runtime.dialogs.toast('领取优惠券成功')
  }
}

async function onOpenTipView() {
  const answer = await confirm({
    ConfirmTipText: '您拥有的优惠券已经超过50张了，请先去【我的优惠券】里删除一些不用的优惠券。',
    buttons: ['取消', '我的优惠券'],
  })
  if (answer !== 1) return
  const from = runtime.window.parent?.extras.FromData as FromData | undefined
  if (from?.From === 'my_coupons') runtime.back()
  else OpenMyCounponsView()
}
