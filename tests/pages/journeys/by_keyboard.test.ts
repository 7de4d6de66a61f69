/*
 * Walks through a login, a bid and a purchase with keys alone. `goTo` presses Tab or Shift+Tab
 * until the focus stands on the wanted name, and `press` adds Enter. After each key `seenFocus`
 * runs in the host page and holds the test up until the focused element is visible and marked, so
 * a stop that the user couldn't see fails the test even when it is only passed on the way.
 */
import { test } from 'vitest'
import { leadingBid, lotOf } from '../../../sample/auction/house'
import { ADVERTISED_LOT } from '../../../sample/auction/lots'
import type { PagePath } from '../../../src/core/windows'
import { plain } from '../auction/bidding/bidder'
import { closed } from '../news/steps'
import { eventually, startPhone } from '../phone'
import { fancier, PAY_PASSWORD, see } from '../wallet/paying'

/** Runs in the host page: the page and the name of what has the focus, once the user sees that. */
function seenFocus() {
  // With the focus inside an app page, the host's active element is that page's iframe. Anything
  // else has no `contentDocument`, and the host document itself is examined.
  const frame = document.activeElement as HTMLIFrameElement
  const page = frame.contentDocument ?? document
  const focused = page.activeElement as HTMLInputElement
  const name = focused.getAttribute('aria-label') || focused.placeholder || focused.textContent!.trim()
  const area = page === document ? { left: 0, top: 0 } : frame.getBoundingClientRect()
  const { left, top, right, bottom } = focused.getBoundingClientRect()
  // The browser is content with a part of it.
  const isInSight = [left + 3, (left + right) / 2, right - 3].some((x) => {
    const y = (top + bottom) / 2
    // The element's place is relative to its frame, while the host looks from its own corner, so
    // the frame's offset is added. This finds what covers the whole frame; the next line finds
    // what covers the element within it.
    const isOnTop = document.elementFromPoint(area.left + x, area.top + y) === document.activeElement
    return isOnTop && (page === document || focused.contains(page.elementFromPoint(x, y)))
  })
  const isMarked = getComputedStyle(focused).outlineStyle !== 'none' || focused.matches('[role=dialog]')
  // False keeps `waitForFunction` polling; the text ends the wait and tells `goTo` where it is.
  return isInSight && isMarked && `${frame.name}: ${name}`
}

test('a login, a bid and a purchase by keyboard alone', { timeout: 180000 }, async () => {
  const phone = await startPhone({ isDesktop: true, start: '' })
  const { host, sample } = phone
  const { keyboard } = host

  async function goTo(page: PagePath, name: string, key = 'Tab') {
    const screen = phone.screen(page)
    const named = screen.getByText(name).or(screen.getByLabel(name)).or(screen.getByPlaceholder(name))
    await named.first().waitFor()
    // The start of the text is enough, so a label that goes on with a price or a count still
    // matches. The counter ends a walk that circles without meeting the name.
    for (let stop = '', count = 0; !stop.startsWith(`${page}: ${name}`); count++) {
      if (count > 100) throw new Error(`The focus doesn't come to ${name}`)
      await keyboard.press(key)
      stop = String(await (await host.waitForFunction(seenFocus)).jsonValue())
    }
  }
  async function press(page: PagePath, name: string, key?: string) {
    await goTo(page, name, key)
    await keyboard.press('Enter')
  }

  await press('vexa_index', '我的')
  await press('vexa_my_center_main', '登录/注册')
  const login = 'account_login_sub'
  await goTo(login, '手机号')
  await keyboard.type(fancier.phone)
  await press(login, '点击获取')
  // The code field comes before the button that requests the code, so the way to it is backwards.
  await goTo(login, '验证码', 'Shift+Tab')
  await keyboard.type('1234')
  await press(login, '我已阅读')
  await press(login, '登录')
  await closed(phone, 'account_login')

  const lot = plain(lotOf(sample, ADVERTISED_LOT)!)
  await press('vexa_index', '首页', 'Shift+Tab')
  await press('vexa_home', '冠军鸽拍卖')
  await press('mall/sc_auction_goods_detail', '我要竞拍')
  await press('mall/sc_auction_offer_bid_page', '出价竞拍')
  await press('auction_letter_commitment', '确定')
  await closed(phone, 'auction_letter_commitment')
  // The focus is back on the button.
  await keyboard.press('Enter')
  await press('auction_offer_price_confirm', '确定')
  await eventually(() => leadingBid(lot)?.account).toBe(fancier.account)
  await closed(phone, 'mall/sc_auction_offer_bid_page')
  await keyboard.press('Escape')
  await closed(phone, 'mall/sc_auction_goods_detail')

  await press('vexa_home', '网上商城', 'Shift+Tab')
  await press('vexa_online_mall_new', '红土保健砂')
  await press('mall_details_main', '立即购买')
  await press('mall/order/order_submit_by_normal', '提交订单')
  await press('vexa_common_confirm', '确认')
  await press('wallet/payment_channel_list', '确认支付')
  const verify = 'wallet/payment_password_verify'
  await press(verify, '密码支付')
  await keyboard.type(PAY_PASSWORD)
  await see(phone.screen('mall/order/order_payment_success'), '恭喜您，支付成功')
})
