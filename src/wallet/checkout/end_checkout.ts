import { fireRefreshEvent, GetFromData } from '@/core/from_data'
import { laterWindows, rootWindow } from '@/core/windows'
import { OpenPaymentSucceedView } from '@/navigation/openers/payment'
import { runtime } from '@/runtime'
import type { OrderPayState } from '../payment/payment_records'

let isEnded = false

/** The order is paid: its success page opens, the page where it began hears of it, and no form is left to pay it again. */
export function endCheckout(orderKey: string, orderInfo?: OrderPayState) {
  if (isEnded) return
  isEnded = true
  const from = GetFromData()
  const start = from && runtime.windows.find(from.FromViewId)
  const passed = start ? laterWindows(start) : [rootWindow()]

  OpenPaymentSucceedView(orderKey, orderInfo && { orderInfo }, from)
  // The success page of returned credit fires the event itself, once the return is booked.
  if (from?.From !== 'credit_limit') fireRefreshEvent(from)
  setTimeout(() => passed.forEach((window) => window.close()), 500)
}
