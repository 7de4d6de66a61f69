/*
 * Adds a panel action that toggles the payment apps and returns their new state as text.
 */
import type { PhoneFeature } from '../phone/panel'
import { hasPaymentApps, installPaymentApps } from '../phone/payment'

export default {
  scenes: {
    钱包: {
      '卸载 / 安装微信、支付宝和银行App'() {
        installPaymentApps(!hasPaymentApps())
        return hasPaymentApps() ? '已安装' : '已卸载'
      },
    },
  },
} satisfies PhoneFeature
