import { showLoadingToast } from 'vant'
import 'vant/es/toast/style'

/** Covers the paying page but for the title's arrow, for a minute at most; gives the function that takes it away. */
export function showPaymentMask(onGone: () => void) {
  // A page that lies within another has no title of its own.
  const bar = document.querySelector<HTMLElement>('.title-bar')
  const overlayStyle = { top: `${bar?.offsetHeight ?? 0}px` }
  const mask = showLoadingToast({ message: '支付中', overlay: true, overlayStyle, duration: 0 })
  const limit = setTimeout(hide, 60000)
  function hide() {
    clearTimeout(limit)
    mask.close()
    onGone()
  }
  return hide
}
