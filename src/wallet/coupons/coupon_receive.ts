import { checkAuthenticationState } from '@/core/authentication'
import type { FromData } from '@/core/from_data'
import * as Code from '@/core/result_codes'
import { post } from '@/core/server'
import { OpenMyCounponsView } from '@/navigation/openers/coupons'
import { OpenCommonPaymentSuccess } from '@/navigation/openers/payment'
import { runtime } from '@/runtime'
import { confirm } from '@/widgets/dialogs/confirm'
import { oncePerTap } from '@/widgets/forms/form'
import { VexaPaymentLogic } from '../payment/vexa_payment_logic'
import { isCouponHeld, type Coupon } from './coupons_common_data'

/** Claims or buys the coupons of a page or a list, one at a time. A paid one fires `PaymentSucceed` at the page. */
export class CouponReceive {
  private isClaiming = false
  private payment?: VexaPaymentLogic

  /** `mark` hears after a free claim that the user holds the coupon, or that none is left. */
  constructor(
    private mark: (key: string, change: Partial<Coupon>) => void,
    /** The user reads every refusal's text, and one with too many coupons isn't asked to delete some. */
    private tellsRefusals = false,
  ) {}

  SendCouponReceiveReq = oncePerTap(async (key: string, price?: number | string) => {
    if (this.isClaiming || this.payment?.underWay.value || !checkAuthenticationState()) return
    this.isClaiming = true
    try {
      await (Number(price) > 0 ? this.onSendBuyCouponReq(key) : this.onSendReceiveCouponReq(key))
    } finally {
      this.isClaiming = false
    }
  })

  private async onSendBuyCouponReq(key: string) {
    this.payment ??= new VexaPaymentLogic()
    await this.payment.buy(post, `coupon-purchase-${encodeURIComponent(key)}.html`, null, {
      paySuccess(result) {
        runtime.window.fire('PaymentSucceed', { unique_key: key })
        OpenCommonPaymentSuccess(result)
      },
    })
  }

  private async onSendReceiveCouponReq(key: string) {
    const path = `coupon-receive-${encodeURIComponent(key)}.html`
    const reply = await post<Pick<Coupon, 'bReceive'> | null>(path, null, {
      expect: 'any',
      waiting: true,
      codes: this.tellsRefusals ? {} : { [Code.tooManyCoupons]: onOpenTipView },
      onFail: (code) => {
        if (code === Code.couponLimitReached) this.mark(key, { bReceive: true })
        else if (code === Code.couponsGone) this.mark(key, { surplus: 0 })
        else return false
        return !this.tellsRefusals
      },
    })
    if (!reply.ok) return
    if (isCouponHeld(reply.data ?? {})) this.mark(key, { bReceive: true })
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
