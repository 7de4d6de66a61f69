/*
 * Checks that whatever costs or gives money, points, coupons or goods happens once, however the
 * network and the user behave. `ways` describes each purchase as steps with the requests they
 * send, the change in the ledgers and the sign of success; `troubles` carries a step through
 * double taps, lost requests, slow answers or lost answers. The large table test runs each way
 * with each trouble and compares ledgers, receipts and counts of requests. The tests after it take
 * single ways further: pages opened anew, restarts, payments that arrive late and changed orders.
 */
import type { Locator } from 'playwright-core'
import { describe, expect, test } from 'vitest'
import { fixNextPrizes } from '../../../sample/activities/raffles/draws'
import { lotOf } from '../../../sample/auction/house'
import { ADVERTISED_LOT } from '../../../sample/auction/lots'
import { smsAccountOf } from '../../../sample/associations/group_sms'
import { placeFeeOrder } from '../../../sample/associations/membership'
import { ORGANISER } from '../../../sample/live/manage/applications'
import { applicationOf, heldBy } from '../../../sample/member_cards/register'
import { pointsOf } from '../../../sample/points/ledger'
import { addressesOf } from '../../../sample/account/personal'
import type { User } from '../../../sample/account/users'
import { cartOf } from '../../../sample/mall/catalogue'
import { heldCouponsOf } from '../../../sample/wallet/coupons'
import { lend } from '../../../sample/wallet/credit'
import { balanceOf, book, coinsOf } from '../../../sample/wallet/ledger'
import { ordersOf, paymentDataOf, receivePayment } from '../../../sample/wallet/order_book'
import type { PagePath } from '../../../src/core/windows'
import { PaymentChannelId } from '../../../src/wallet/payment/payment_records'
import { chooseFromSheet, LOFT_MANAGER } from '../associations/steps'
import { bidBy, plain as plainLot } from '../auction/bidding/bidder'
import { buy, ordersOf as mallOrdersOf, pickMode, plain } from '../mall/orders/ordering'
import { eventually, startPhone, type TestPhone } from '../phone'
import { doubleTap, loseBoth } from '../steps'
import {
  answerDialog,
  answerPayer,
  fancier,
  giveCard,
  OFFLINE,
  order,
  PAY_PASSWORD,
  see,
  tap,
  typeKeys,
  userOf,
} from '../wallet/paying'

/**
 * How a button is pressed. A step never decides this itself: the trouble hands it in, as one tap,
 * as two, or as a tap that is followed by another while the answer is out.
 */
type Press = (button: Locator) => Promise<void>
type Act = (press: Press) => Promise<unknown>

/** One request on the way, with what the user does to send it. */
interface Step {
  /**
   * Picks the step's requests from those of the sample, both to count them and to choose whose
   * answer is lost or delayed.
   */
  path: RegExp
  /** It moves money or points, so it may be carried out only once. */
  spends?: boolean
  /** It only reads whether the money has moved. */
  reads?: boolean
  /** The repeat of a later step begins with it. */
  resent?: boolean
  /**
   * Leads up to the sending. It gets the press too, so in the run with double taps its buttons are
   * tapped twice as well.
   */
  before?: Act
  act: Act
  /** After "no network"; by default `act`. */
  again?: Act
  /** In place of `again`, when the association has acted. */
  afterLoss?: Act
  /** What the app reads after a lost answer. That gets lost too, once. */
  readUp?: RegExp
}

/**
 * In cents, coins and points; `outside` is what payers and banks have taken. Then the short messages left to send, the
 * member cards held or applied for, the coupons, used ones too, and the goods in the cart.
 */
type Ledgers = Record<
  'deposit' | 'coins' | 'points' | 'outside' | 'texts' | 'cards' | 'coupons' | 'cart',
  number
>

interface Way {
  /**
   * In the order in which the user meets them; each starts on the screen that the one before has
   * left.
   */
  steps: Step[]
  /**
   * Has to name every ledger that moves, since it is compared with all changes that aren't zero.
   * One that moves without being named fails the test.
   */
  changes: Partial<Ledgers>
  /** The page, the toast or the row in a list that says it is done. */
  receipt: PagePath | { toast: string } | { row: Locator }
  /** What the user reads in its place, where the app can't find out what a lost answer said. */
  unsure?: string | Locator
}

const PAYMENT = /^payment-\w+\.html/
const STATUS = /^order-\w+\.html/
const ORDER_PAID = 'mall/order/order_payment_success'

/**
 * The last match is taken because the same words may also stand further up on the page.
 */
const button = (phone: TestPhone, page: PagePath, text: string) =>
  phone.screen(page).getByText(text, { exact: true }).last()

/** Taps through the buttons; the last one sends. */
const taps = (path: RegExp, ...buttons: Locator[]): Step => ({
  path,
  async act(press) {
    // The buttons on the way are tapped once in any trouble; the given press is kept for the one
    // that sends.
    for (const one of buttons.slice(0, -1)) await once(one)
    await press(buttons.at(-1)!)
  },
})

/**
 * Splits the typing of the password: `before` enters all digits but the last, and `act` presses
 * that one, which sends the payment without a further button. Of six digits, five are typed ahead.
 * This lets a trouble treat the last digit like a button, tapped twice or during a slow answer.
 */
function password(phone: TestPhone, page: PagePath, switchText: string, opener?: Locator): Step {
  const sheet = phone.screen(page)
  const act: Act = (press) => press(sheet.locator('.number-keyboard').getByText(PAY_PASSWORD.at(-1)!))
  return {
    path: PAYMENT,
    spends: true,
    readUp: STATUS,
    async before(press) {
      // The button that opens the sheet, for ways where the sheet isn't open yet.
      if (opener) await press(opener)
      await tap(sheet, switchText)
      await typeKeys(sheet, PAY_PASSWORD.slice(0, -1))
    },
    act,
    // After a failure the digits are still there. Taking the last one off and entering it again
    // completes the password once more, and so sends it again.
    again: (press) => once(sheet.getByLabel('删除')).then(() => act(press)),
  }
}

const onSheet = (phone: TestPhone) => button(phone, 'wallet/payment_channel_list', '确认支付')
const fromDeposit = (phone: TestPhone) =>
  password(phone, 'wallet/payment_password_verify', '密码支付', onSheet(phone))

function fromAccount(phone: TestPhone, page: PagePath): Step {
  const pay = button(phone, page, '确认支付')
  const step = password(phone, 'payment/pay_password_verify_sub', '使用支付密码', pay)
  // The button works only with a way to pay, so this waits until the account is shown before the
  // wrapped `before` presses it.
  return { ...step, before: (press) => see(phone.screen(page), '我的账户').then(() => step.before!(press)) }
}

/**
 * `choose` has to bring the page with the field for the code, which is then filled; the confirm
 * button is the one that sends.
 */
function cardCode(phone: TestPhone, page: PagePath, confirm: string, choose: Act): Step {
  return {
    ...taps(/^payment-adapay-sms-verify/, button(phone, page, confirm)),
    spends: true,
    readUp: STATUS,
    before: (press) => choose(press).then(() => phone.screen(page).getByPlaceholder('验证码').fill('1234')),
  }
}

/**
 * A payer that is on its way out is still in the document for a moment, and would otherwise be
 * taken for the next one.
 */
const payer = ({ host }: TestPhone) => host.locator('.outside.payment:not(.leaving)').getByText('确认支付')

/**
 * Chooses ￥100, the 10000 cents of the top-ups below, and gives the button without pressing it,
 * since that sends the order.
 */
async function topUpForm(phone: TestPhone) {
  await tap(await phone.open('wallet/exchange_money_index'), '￥100')
  return button(phone, 'wallet/exchange_money_index', '交纳拍卖保证金')
}

const freshLot = ({ sample }: TestPhone) => plainLot(lotOf(sample, ADVERTISED_LOT)!)

/**
 * Each `start` prepares the sample and the page, and stops before the first request of its steps.
 * The ledgers are read after it, so what it books, lends or bids isn't part of `changes`. Other
 * tests call it a second time on the same phone, which has to work as well.
 */
const ways: Record<string, { as?: string; start(phone: TestPhone, user: User): Promise<Way> }> = {
  'an order of the mall': {
    async start(phone) {
      const page = 'mall/order/order_submit_by_normal'
      const total = (await phone.open(page, { OrderData: buy(phone, plain(phone)) })).locator(
        '.pay-bar .price',
      )
      const submit = button(phone, page, '提交订单')
      const place: Step = {
        ...taps(/^trade\.html/, submit, button(phone, 'vexa_common_confirm', '确认')),
        spends: true,
        readUp: /^order-wait-1/,
        // The app has by then learnt that the order exists, so the submit button leads straight on
        // to paying, without the question.
        afterLoss: (press) => press(submit),
      }
      // Takes the sign off and turns yuan into cents. Rounding is needed because 19.99 * 100 gives
      // 1998.9999999999998.
      const cents = Math.round(Number((await total.textContent())!.slice(1)) * 100)
      return { steps: [place, fromDeposit(phone)], changes: { deposit: -cents }, receipt: ORDER_PAID }
    },
  },

  'goods for the cart': {
    async start(phone) {
      const page = await phone.open('mall_details_main', { GoodsId: plain(phone).key })
      const add = taps(/^cart-take-y/, button(phone, 'mall_details_main', '加入购物车'))
      return {
        // Whoever has read that it failed sees the goods in the cart, and need not tap again.
        steps: [{ ...add, spends: true, afterLoss: async () => {} }],
        changes: { cart: 1 },
        receipt: { toast: '添加成功' },
        unsure: page.locator('.cart .van-badge', { hasText: '1' }),
      }
    },
  },

  'a coupon for a code': {
    async start(phone) {
      const form = phone.screen('coupons_exchange_sub')
      await phone.open('coupons_exchange_main')
      await form.getByRole('textbox').fill('VEXA1001')
      // Not marked as spending: after a lost answer the code is sent again, and the coupon must
      // still be there only once.
      const redeem = taps(/^coupon-code-recevie/, form.getByText('兑换', { exact: true }))
      return {
        steps: [redeem],
        changes: { coupons: 1 },
        receipt: { row: form.getByText('继续兑换') },
      }
    },
  },

  'a bid': {
    async start(phone) {
      const page = await phone.open('mall/sc_auction_offer_bid_page', { GoodsId: freshLot(phone).key })
      const offer = page.getByRole('button', { name: /^出价竞拍/ })
      await offer.waitFor()
      // The 20000 cents held for it are a fifth of a bid of 1000 yuan. The first request may fail
      // and be repeated, yet the sum is held once.
      const bid = taps(/^auction-offer-/, offer, button(phone, 'auction_offer_price_confirm', '确定'))
      // Once the page knows of the bid, its button only says so.
      return {
        steps: [{ ...bid, readUp: /^auction-detail-/, afterLoss: (press) => press(offer) }],
        changes: { deposit: -20000 },
        receipt: { toast: '出价成功' },
        unsure: '最高',
      }
    },
  },

  'a proxy bid': {
    async start(phone) {
      await phone.open('mall/sc_auction_proxy_bid_main', { GoodsId: freshLot(phone).key })
      const page = 'mall/sc_auction_proxy_bid_sub'
      const offer = phone.screen(page).getByRole('button', { name: '确认系统代理出价' })
      await offer.waitFor()
      const bid = taps(/^auction-proxy-/, offer, button(phone, 'auction_offer_price_confirm', '确定'))
      // After the lost answer the user does nothing: the page has read the lot again and shows the
      // bid as the present one.
      return {
        steps: [{ ...bid, readUp: /^auction-detail-/, afterLoss: async () => {} }],
        changes: { deposit: -20000 },
        receipt: { toast: '系统代理出价成功' },
        unsure: phone.screen(page).getByText('原系统代理出价￥1000'),
      }
    },
  },

  'a won lot': {
    async start(phone) {
      const { sample } = phone
      const lot = freshLot(phone)
      // The bid is made here, so its held 20000 cents are gone before the ledgers are read and
      // don't show in the changes.
      bidBy(phone, fancier.account, lot, 1000)
      lot.end = sample.clock.now()
      // The result isn't used; the call is made for what it does with a lot whose end has come.
      lotOf(sample, lot.key)
      const page = 'mall/order/wait_payment_order'
      await pickMode(await phone.open(page, { orderKey: `dd${lot.key}` }), '汽运：￥60.00')
      await see(phone.screen(page), '应付总额：￥860.00')
      const fix = taps(
        /^order-pay-/,
        button(phone, page, '支付订单'),
        button(phone, 'vexa_common_confirm', '确认'),
      )
      // The 86000 are the open 80000 of a bid of 1000 yuan and 6000 for the transport. The order
      // also brings a coupon, which has to be named as a change.
      return {
        steps: [fix, fromDeposit(phone)],
        changes: { deposit: -86000, coupons: 1 },
        receipt: ORDER_PAID,
      }
    },
  },

  'a coupon, with coins and the deposit': {
    async start(phone) {
      await phone.open('coupons_center_main')
      const card = phone.screen('coupons_center_recommend').locator('.coupon-card', { hasText: '满300可用' })
      const pay = fromDeposit(phone)
      const coins = phone.screen('wallet/payment_channel_list').getByText('鸽币抵扣', { exact: true })
      // The price of 990 cents is shared: 495 coins and 495 cents from the deposit. The coins have
      // to be chosen before the sheet goes on to the password, so their tap is put in front of the
      // step's own `before`.
      return {
        steps: [
          taps(/^coupon-purchase-/, card.getByText('立即抢购')),
          { ...pay, before: (press) => once(coins).then(() => pay.before!(press)) },
        ],
        changes: { deposit: -495, coins: -495, coupons: 1 },
        receipt: 'wallet/common_payment_success',
      }
    },
  },

  coins: {
    async start(phone) {
      await phone.open('pigeon_coin/pigeon_coin_exchange')
      const place = taps(/^dcoin-recharge\.html/, button(phone, 'pigeon_coin/pigeon_coin_exchange', '下一步'))
      // A coin costs a cent, so both ledgers move by 600 in opposite directions.
      return {
        steps: [place, fromDeposit(phone)],
        changes: { deposit: -600, coins: 600 },
        receipt: ORDER_PAID,
      }
    },
  },

  'a top-up by WeChat': {
    async start(phone) {
      const submit = await topUpForm(phone)
      const place = taps(/^recharge\.html/, submit)
      // Three steps: the order, the hand-over to the payer and the user's confirmation there. When
      // the second fails, its repeat starts at the submit button and sends the order request
      // again; hence `resent`, which frees the first step from the exact count. The third only
      // reads the state, and after a failure the user looks again by submitting the form.
      return {
        steps: [
          { ...place, resent: true },
          { ...taps(PAYMENT, onSheet(phone)), again: taps(PAYMENT, submit, onSheet(phone)).act },
          { ...taps(STATUS, payer(phone)), reads: true, again: place.act },
        ],
        changes: { deposit: 10000, outside: 10000 },
        receipt: 'wallet/exchange_money_suc',
      }
    },
  },

  'a top-up by card': {
    async start(phone) {
      giveCard(phone)
      // Done here and not as a step, so that the order and the choice of the card stay out of the
      // troubles, which then concern the code alone.
      await once(await topUpForm(phone))
      await once(phone.screen('wallet/payment_channel_list').getByText('工商银行（1234）'))
      return {
        steps: [cardCode(phone, 'wallet/bank_card_payment', '支付', (press) => press(onSheet(phone)))],
        changes: { deposit: 10000, outside: 10000 },
        receipt: 'wallet/exchange_money_suc',
      }
    },
  },

  'a refund': {
    async start(phone) {
      await tap(await phone.open('wallet_balance'), '退还保证金')
      await phone.screen('wallet/withdrawals_index').getByRole('textbox').fill('80')
      // The movements, which are read on the way, reach back to what was bought long ago.
      phone.sample.makePast()
      // The sheet works as for a payment, but sends the withdrawal, so the path is replaced. What
      // reads it up is the list of movements, where the refund appears if it went through.
      const verify = password(phone, 'wallet/withdrawals_password_verify', '密码支付')
      return {
        steps: [
          taps(/^withdrawals-submit/, button(phone, 'wallet/withdrawals_index', '确认提交')),
          { ...verify, path: /^withdrawals\.html/, readUp: /^transaction-pay/ },
        ],
        changes: { deposit: -8000 },
        receipt: 'wallet/withdrawals_success',
      }
    },
  },

  'received credit': {
    async start(phone) {
      const page = 'credit_limit/credit_limit_receive_main'
      await (await phone.open(page)).getByRole('checkbox').click()
      const receive = taps(/^credit-transfer-get/, button(phone, page, '领取'))
      return {
        steps: [{ ...receive, spends: true, readUp: /^user-sync/ }],
        changes: { deposit: 500000 },
        receipt: 'credit_limit/credit_limit_receive_success',
      }
    },
  },

  'returned credit': {
    async start(phone, user) {
      // The credit is lent before the ledgers are read, so giving it back shows as 500000 less
      // although the user ends where he began.
      lend(phone.sample, user)
      await phone.open('credit_limit/credit_limit_repay_payment')
      return {
        steps: [fromAccount(phone, 'credit_limit/credit_limit_repay_payment')],
        changes: { deposit: -500000 },
        receipt: 'credit_limit/credit_limit_repay_success',
      }
    },
  },

  'a DNA test': {
    // The first order costs 94.5 yuan, the 9450 cents of the change. When `start` runs again on
    // the same phone the full 100 may be shown, and either is accepted before the form is
    // submitted.
    async start(phone) {
      await phone.open('dna/dna_confirm_order_main', { unique_key: 'identity' })
      await tap(phone.screen('vexa_common_confirm'), '确定')
      const page = 'dna/dna_confirm_order_sub1'
      const form = phone.screen(page)
      await form.getByLabel('足环号', { exact: true }).fill('2026-01-0000001')
      await form.getByLabel('客户名称').fill('张三')
      // Without its coupon, which the first order has taken.
      await eventually(() => form.locator('.payable').textContent()).toMatch(/^￥(94.5|100)$/)
      const agree = button(phone, 'dna/dna_letter_attorney', '同意')
      const place = taps(/^genetesting-product-buy-/, button(phone, page, '提交订单'), agree)
      return {
        steps: [{ ...place, readUp: /^genetesting-order-wait/ }, fromDeposit(phone)],
        changes: { deposit: -9450 },
        receipt: 'wallet/common_payment_success',
      }
    },
  },

  'live time': {
    as: ORGANISER,
    async start(phone, user) {
      // Gives the account just what the package costs, so there would be nothing left to pay it
      // twice from.
      book(phone.sample, user, 13500, '交纳保证金')
      await phone.open('live_manage/live_time_buy_main')
      const page = 'live_manage/live_time_buy_sub'
      await tap(phone.screen(page), '300分钟套餐')
      return {
        steps: [
          taps(/^live-timer\.html/, button(phone, page, '购买')),
          fromAccount(phone, 'common_payment_sub'),
        ],
        changes: { deposit: -13500 },
        receipt: ORDER_PAID,
      }
    },
  },

  'the conference': {
    async start(phone) {
      await phone.open('ban_jiang/ceremony_signup_index_main', { SignupUniqueKey: 'luntan' })
      await tap(phone.screen('ban_jiang/ceremony_signup_index_sub'), '我要报名')
      const page = 'ban_jiang/ceremony_signup_info_sub'
      const form = phone.screen(page)
      await form.getByPlaceholder('请输入姓名').fill('张三')
      await form.getByPlaceholder('请输入手机号').fill(fancier.phone)
      await form.getByLabel('姓名1').fill('张三')
      await once(form.getByPlaceholder('请选择地区'))
      for (const place of [/^河北/, /^石家庄/]) await form.locator('.van-cascader').getByText(place).click()
      // The list of places covers the foot of the form until it has gone.
      await form.locator('.van-cascader').waitFor({ state: 'hidden' })
      const signUp = taps(/^activity-signup-/, form.locator('.foot-bar').getByText('确定'))
      const confirm = phone.host.locator('.van-dialog').getByRole('button', { name: '确定' })
      // The key of the lost order can't be had: the user decides on another one.
      const afterLoss: Act = (press) => signUp.act(press).then(() => press(confirm))
      // The sign-up may reach the association twice, as the user agrees to that in the dialog, so
      // it isn't marked as spending. What counts is the payment: one of 63500 cents and 500 coins.
      return {
        steps: [
          { ...signUp, readUp: /^activity-exists-/, afterLoss },
          fromAccount(phone, 'common_payment_sub'),
        ],
        changes: { deposit: -63500, coins: -500 },
        receipt: ORDER_PAID,
      }
    },
  },

  'the older checkout by card': {
    async start(phone) {
      giveCard(phone)
      // The order exists before the checkout opens, so this way has one step, and the money comes
      // from the card: nothing leaves the deposit.
      await phone.open('common_payment_main', { PaymentData: paymentDataOf(order(phone)) })
      await once(phone.screen('common_payment_sub').getByText('1234'))
      const pay = button(phone, 'common_payment_sub', '确认支付')
      return {
        steps: [cardCode(phone, 'bank_payment/bank_payment_main', '确定', (press) => press(pay))],
        changes: { outside: 10000 },
        receipt: ORDER_PAID,
      }
    },
  },

  "a member's fee by WeChat": {
    async start(phone, user) {
      await phone.open('association_cost', { CostData: placeFeeOrder(phone.sample, user, '010000') })
      await tap(phone.screen('association_cost_sub'), '微信')
      const pay = taps(PAYMENT, button(phone, 'association_cost_sub', '确认支付'))
      // The payer's confirmation changes the money outside the app; the app then only asks for the
      // state. When that answer is lost, the user presses the pay button again and must be shown
      // the result, not a second payer.
      return {
        steps: [pay, { ...taps(STATUS, payer(phone)), reads: true, again: pay.act }],
        changes: { outside: 12000 },
        receipt: 'mall_payfor_success',
      }
    },
  },

  'text messages': {
    as: LOFT_MANAGER,
    async start(phone, user) {
      // As with the live time, the account gets the exact price first. The change shows it leaving
      // again, with 500 messages in return.
      book(phone.sample, user, 4500, '交纳保证金')
      await phone.open('messaging_number_payment', { Cate: 'gp', BuyId: 1 })
      return {
        steps: [fromAccount(phone, 'messaging_number_payment')],
        changes: { deposit: -4500, texts: 500 },
        receipt: { toast: '支付成功' },
      }
    },
  },

  'a group message': {
    as: LOFT_MANAGER,
    async start(phone) {
      await phone.open('messaging_list_main')
      const list = phone.screen('messaging_list_sub')
      await see(list, '当前剩余短信：30条')
      await tap(phone.screen('messaging_list_main'), '群发短信')
      const form = phone.screen('messaging_send_sub')
      await tap(form, '请选择号码')
      await chooseFromSheet(phone, '本地会员')
      const member = phone.screen('messaging_select_member_sublist').getByRole('checkbox')
      // Two members are chosen, and a message to each uses up one text, hence the change of -2.
      for (const place of [0, 2]) await member.nth(place).click()
      await tap(phone.screen('messaging_select_member_main'), '确定')
      await form.getByLabel('短信内容').fill('明日集鸽')
      const confirm = phone.host.locator('.van-dialog').getByRole('button', { name: '确定' })
      const send = taps(/^gp-groupSms-add/, button(phone, 'messaging_send_main', '发送'), confirm)
      return {
        steps: [{ ...send, spends: true, readUp: /^gp-groupSms-1/ }],
        changes: { texts: -2 },
        receipt: { row: list.locator('.message', { hasText: '明日集鸽' }) },
      }
    },
  },

  'a member card': {
    async start(phone, user) {
      const page = 'member_card/member_info_confirm_main'
      await phone.open(page, { BodyData: applicationOf(user.data.account), CardsBefore: [] })
      const confirm = button(phone, 'vexa_common_confirm', '确定')
      const apply = taps(/^membercard-apply-add/, button(phone, page, '确认'), confirm)
      return {
        steps: [{ ...apply, spends: true, readUp: /^membercard-list/ }],
        changes: { cards: 1 },
        receipt: 'member_card/member_info_submit_result',
      }
    },
  },

  'goods for points': {
    async start(phone) {
      await tap(await phone.open('mall/integral/integral_goods_detail', { GoodsId: 'jf4005' }), '立即兑换')
      const exchange = button(phone, 'mall/integral/integral_exchange_confirm', '立即兑换')
      const step = taps(/^point-market-order-/, exchange, button(phone, 'vexa_common_confirm', '确定'))
      return {
        // Whoever is told that it is done needs no question.
        steps: [
          { ...step, spends: true, readUp: /^personal-point\.html/, afterLoss: (press) => press(exchange) },
        ],
        changes: { points: -150 },
        receipt: 'mall/integral/integral_exchange_success',
      }
    },
  },

  "a raffle's draw": {
    async start(phone) {
      // The prize is otherwise drawn by chance; fixed at 8.8 yuan it gives a known change of 880
      // cents.
      fixNextPrizes(phone.sample, '8.8元现金')
      const page = await phone.open('raffle/raffle_draw_turntable', { unique_key: 'welcome' })
      await see(page, '剩余抽奖次数：3')
      const draw = taps(/^raffle-draw-/, page.getByAltText('开始抽奖'))
      return {
        steps: [{ ...draw, spends: true, readUp: /^raffle-welcome/, afterLoss: async () => {} }],
        changes: { deposit: 880 },
        receipt: { row: page.locator('.prize-box') },
      }
    },
  },

  'a raffle ticket for points': {
    async start(phone) {
      const page = 'mall/integral/integral_goods_detail'
      await see(await phone.open(page, { GoodsId: 'jf6001' }), '幸运大转盘抽奖券')
      const exchange = button(phone, page, '立即兑换')
      const step = taps(/^point-market-order-/, exchange, button(phone, 'vexa_common_confirm', '确定'))
      // The repeat after a lost answer is a tap on the first button alone. The state of the goods,
      // read again, tells the app that the exchange is done.
      return {
        steps: [{ ...step, spends: true, readUp: /^point-market-jf/, afterLoss: (press) => press(exchange) }],
        changes: { points: -20 },
        receipt: { toast: '积分兑换成功' },
      }
    },
  },
}

/**
 * Takes a snapshot of all that a way could move. `outside` adds up the parts of the user's orders
 * that weren't paid from the account: an order of 990 with 495 by WeChat and 495 from the account
 * counts as 495. The quota of texts is read for the loft manager alone and is 0 for others, so it
 * never shows as a change for them.
 */
function ledgersOf({ sample }: TestPhone, user: User): Ledgers {
  const outside = [...ordersOf(sample).values()]
    .flatMap((order) => (order.user === user ? order.parts : []))
    .reduce((sum, { channel, cents }) => sum + (channel === PaymentChannelId.account ? 0 : cents), 0)
  return {
    deposit: balanceOf(user),
    coins: coinsOf(user),
    points: pointsOf(user),
    outside,
    texts: user.data.account === LOFT_MANAGER ? smsAccountOf(sample, user).quota : 0,
    cards: heldBy(sample, user).length,
    coupons: heldCouponsOf(user).length,
    cart: [...cartOf(user).values()].reduce((sum, count) => sum + count, 0),
  }
}

/**
 * These two are used by functions further up, which is possible because none of those runs before
 * the module has loaded.
 */
const once: Press = (target) => target.click()
const twice: Press = (target) => doubleTap(target, 40)

/**
 * Counts what the app has sent, including requests that never took effect; the expected numbers
 * allow for those separately.
 */
const countOf = ({ sample }: TestPhone, paths: RegExp) =>
  sample.requests.filter(({ path }) => paths.test(path)).length

/** The user reads that something went wrong, until the message goes. */
async function readFailure({ host }: TestPhone) {
  // Waits until the message has gone as well, so that the next failure or receipt can't be
  // mistaken for this one.
  const toast = host.locator('.van-toast', { hasText: new RegExp(`${OFFLINE}|操作失败|暂未查到支付结果`) })
  await toast.waitFor()
  await toast.waitFor({ state: 'hidden' })
}

interface Run {
  phone: TestPhone
  /** Nothing has moved, and nothing says that it has. */
  expectUnpaid(): Promise<void>
}

/** Each takes a step through its trouble, and gives how many of its requests never reached the association. */
const troubles: Record<string, (step: Step, run: Run) => Promise<number>> = {
  // Both taps fall on the same button in quick succession, in `before` too. One request may
  // result, so nothing is added to the expected count.
  async 'double taps'({ before, act }) {
    await before?.(twice)
    await act(twice)
    return 0
  },

  // Two troubles in a row. First the request fails without any effect and the user reads that;
  // nothing may have moved. Then it is sent again, and while its answer is held back the user taps
  // the same place. A step that only reads skips the first part.
  async 'a request that is lost, then a slow answer with another tap'(step, { phone, expectUnpaid }) {
    const { sample, host } = phone
    const { path, reads, before, act, again = act } = step
    await before?.(once)
    if (!reads) {
      sample.answer(path, { code: 108 })
      // Together with the refusal above, this makes a request that had no effect and whose answer
      // doesn't arrive either: the app can't tell it from one that was carried out.
      sample.lose(path)
      await act(once)
      await readFailure(phone)
      // Without an answer given, the sample is back to its own behaviour, which the repeat needs.
      sample.answer(path)
      await expectUnpaid()
    }

    const sent = countOf(phone, path)
    let answer = () => {}
    // The function given to a promise runs at once, so `answer` is already the one that releases
    // the request when the step is pressed.
    sample.delay(path, new Promise<void>((resolve) => (answer = resolve)))
    await (reads ? act : again)(async (target) => {
      await once(target)
      // The second tap has to fall while the request is out: earlier it would be a double tap,
      // later a new purchase.
      await eventually(() => countOf(phone, path)).toBe(sent + 1)
      // The pointer is still where the button was.
      await host.mouse.down()
      // The raw mouse hits whatever is there by now, a covering layer too, where a click on the
      // locator would wait for the button to be free.
      await host.mouse.up()
    })
    answer()
    return reads ? 0 : 1
  },

  async 'answers that are lost after the association has acted'(step, { phone }) {
    // The defaults build on each other: without `afterLoss` the user does what he does after no
    // network, and without `again` the same as the first time.
    const { path, readUp, before, act, again = act, afterLoss = again } = step
    await before?.(once)
    // The app reads up a lost answer by itself, so that read has to be lost as well before the
    // user sees a failure.
    if (readUp) loseBoth(phone, path, readUp)
    else phone.sample.lose(path)
    await act(once)
    await readFailure(phone)
    await afterLoss(once)
    // The request did reach the association, so no further one is expected, even after the user's
    // repeat.
    return 0
  },
}

describe.each(Object.entries(ways))('%s', (_way, { as = fancier.account, start }) => {
  test.each(Object.entries(troubles))('is paid once despite %s', async (name, trouble) => {
    // The stored mark stands for a letter of commitment already accepted; the bids here tap
    // through no such page.
    const phone = await startPhone({ as, storage: { AuctionLetter: '1' } })
    const user = phone.sample.findUser(as)!
    const { steps, changes, receipt, unsure } = await start(phone, user)
    // Read after `start`, so that its preparations are part of the starting point.
    const held = ledgersOf(phone, user)
    // The ledgers that differ from the start, with the difference: a deposit going from 20000 to
    // 12000 gives `{ deposit: -8000 }`. Zeros are left out, so `{}` means that nothing has moved.
    const moved = () =>
      Object.fromEntries(
        Object.entries(ledgersOf(phone, user))
          .map(([ledger, amount]) => [ledger, amount - held[ledger as keyof Ledgers]])
          .filter(([, change]) => change),
      )
    // Counts the signs of success instead of looking for one, so that a receipt shown twice fails
    // too.
    const receipts = async () => {
      if (typeof receipt === 'string') return (await phone.pages()).filter((page) => page === receipt).length
      if ('row' in receipt) return receipt.row.count()
      return phone.host.locator('.van-toast:visible', { hasText: receipt.toast }).count()
    }
    const expectUnpaid = async () => expect([moved(), await receipts()]).toEqual([{}, 0])

    // The sample association forgives some repeats; a real server needn't.
    const sentOnce: [path: RegExp, expected: number][] = []
    for (const step of steps) {
      // Earlier steps may have used the same path, so the expected number starts from what was
      // sent so far.
      const before = countOf(phone, step.path)
      const dropped = await trouble(step, { phone, expectUnpaid })
      // Spending steps are held to one effective request in any trouble. Other steps are held to
      // it only when no answer was lost, since their repeat is harmless. With none sent before and
      // one dropped, 2 are expected.
      if (step.spends || (!step.reads && !step.resent && !name.startsWith('answers')))
        sentOnce.push([step.path, before + dropped + 1])
    }

    if (unsure && name.startsWith('answers'))
      await (typeof unsure === 'string' ? phone.toast(unsure) : unsure.waitFor())
    else await eventually(receipts).toBe(1)
    // The receipt is awaited first, so all steps have had their effect when the ledgers are
    // compared.
    expect(moved()).toEqual(changes)
    // Counted at the end and not after each step, so a late repeat by a later step is found as
    // well.
    expect(sentOnce.map(([path]) => [path, countOf(phone, path)])).toEqual(sentOnce)
  })
})

test.each(['a DNA test', 'a top-up by card', 'a refund', 'returned credit', 'goods for points'])(
  'a lost answer to %s is read up at once, without a word of failure',
  async (name) => {
    const phone = await startPhone({ as: fancier })
    const { steps, receipt } = await ways[name]!.start(phone, userOf(phone))
    // A toast may come and go between two looks of the test, so an observer in the page collects
    // the texts of all that appear. The handle refers to that live set, which is read at the end.
    const toasts = await phone.host.evaluateHandle(() => {
      const seen = new Set<string>()
      const note = () =>
        document.querySelectorAll('.van-toast').forEach((toast) => seen.add(toast.textContent))
      new MutationObserver(note).observe(document.body, {
        subtree: true,
        childList: true,
        characterData: true,
      })
      return seen
    })
    for (const { path, readUp, before, act } of steps) {
      await before?.(once)
      // Only the answer itself is lost here and not the read after it, so the app can find out the
      // result and has no reason to report a failure.
      if (readUp) phone.sample.lose(path)
      await act(once)
    }
    await eventually(phone.pages).toContain(receipt)
    expect(await toasts.evaluate((seen) => [...seen].join())).not.toContain(OFFLINE)
  },
)

test.each(['a coupon for a code', 'a raffle ticket for points'])(
  'a lost answer to %s is found by a page that is opened anew',
  async (name) => {
    const phone = await startPhone({ as: fancier })
    const { steps, changes, receipt } = await ways[name]!.start(phone, userOf(phone))
    const held = ledgersOf(phone, userOf(phone))
    const { path, readUp, act } = steps[0]!
    phone.sample.lose(path)
    // The function is asked for each request: until the purchase is sent it gives nothing and the
    // sample answers as usual, then it refuses. The page can thus open normally, but can't read up
    // the loss.
    if (readUp) phone.sample.answer(readUp, () => (countOf(phone, path) ? { code: 108 } : undefined))
    await act(once)
    await readFailure(phone)
    if (readUp) phone.sample.answer(readUp)
    const before = (await phone.pages()).length
    await phone.back()
    // The old page must have gone before the same one is opened, or its buttons and texts could be
    // taken for the new ones.
    await eventually(async () => (await phone.pages()).length).toBeLessThan(before)
    const [again] = (await ways[name]!.start(phone, userOf(phone))).steps
    // The user repeats the purchase on the new page, which knows nothing of the failure but what
    // the app has stored or reads again.
    await (again!.afterLoss ?? again!.act)(once)
    if ('toast' in (receipt as object)) await phone.toast((receipt as { toast: string }).toast)
    else await (receipt as { row: Locator }).row.waitFor()
    const [ledger, change] = Object.entries(changes)[0]! as [keyof Ledgers, number]
    // `held` dates from before the first attempt, so two attempts have to add up to one change.
    expect(ledgersOf(phone, userOf(phone))[ledger]).toBe(held[ledger] + change)
  },
)

test.each([
  ['coins', 'the state of their order'],
  ['coins', 'the answer, too,'],
  ['live time', 'the answer, too,'],
  ['text messages', 'the answer, too,'],
  ['a DNA test', 'the answer, too,'],
  ['returned credit', 'the answer, too,'],
])('%s whose page has closed after %s got lost are not paid for again', async (name, lost) => {
  const { as = fancier.account, start } = ways[name]!
  const phone = await startPhone({ as })
  const user = phone.sample.findUser(as)!
  const { steps, receipt } = await start(phone, user)
  const held = ledgersOf(phone, user)
  // A way with two steps first places its order; one with a single step pays for an order that its
  // page makes.
  if (steps.length > 1) await steps[0]!.act(once)
  const { before, act } = steps.at(-1)!
  await before!(once)
  if (lost === 'the answer, too,') phone.sample.lose(PAYMENT)
  // The state stays refused for as long as the page is open, in both cases, so it closes without
  // having learnt of the payment.
  phone.sample.answer(STATUS, () => ({ code: 108 }))
  await act(once)
  // The app has to have asked in vain before the pages are closed, or the loss wouldn't have
  // happened yet.
  await eventually(() => countOf(phone, STATUS)).toBeGreaterThan(0)
  while ((await phone.pages()).some((page) => page !== 'wox_common_error')) await phone.back()
  phone.sample.answer(STATUS)
  // Makes sure that the payment did go through; without that, the rest would prove nothing.
  expect(ledgersOf(phone, user)).not.toEqual(held)

  const again = await start(phone, user)
  // Read only after the second `start`, which books money again for some ways, such as the 13500
  // for live time.
  const paid = ledgersOf(phone, user)
  // The same purchase is tried again, by placing the order or, where the page does that itself, by
  // the pay button. It has to end with the receipt and with unchanged ledgers.
  if (steps.length > 1) await again.steps[0]!.act(once)
  else await tap(phone.screen((await phone.pages()).at(-1) as PagePath), '确认支付')
  if (typeof receipt === 'string') await eventually(phone.pages).toContain(receipt)
  else await phone.toast((receipt as { toast: string }).toast)
  expect(ledgersOf(phone, user)).toEqual(paid)
})

/** They are encrypted first, one after the other; a user is with his payer for longer. */
const secretsAreWritten = ({ host }: TestPhone) =>
  host.evaluate(async () => {
    // As the secrets are written in order, this mark being in the database means that all set
    // before it are there too.
    window.phone.secrets.setItem('last', '1')
    const opening = indexedDB.open('secrets')
    await new Promise((resolve) => (opening.onsuccess = resolve))
    const table = () => opening.result.transaction('secrets').objectStore('secrets')
    const keyOfLast = () =>
      new Promise((resolve) => {
        const asking = table().getKey('last')
        asking.onsuccess = () => resolve(asking.result)
      })
    while (!(await keyOfLast())) await new Promise((resolve) => setTimeout(resolve, 20))
    // An open connection would stand in the way of a later upgrade or deletion of the database.
    opening.result.close()
  })

test('an order that was with a payer when the app ended is paid from the deposit only after a question', async () => {
  const phone = await startPhone({ as: fancier })
  const placed = order(phone)
  const checkout = phone.screen('common_payment_sub')
  const pay = async (channel: string) => {
    await tap(checkout, channel)
    await tap(checkout, '确认支付')
  }
  await phone.open('common_payment_main', { PaymentData: paymentDataOf(placed) })
  await pay('微信')
  await payer(phone).waitFor()
  await secretsAreWritten(phone)
  // Ends the app while the payer is open, so the only trace of the attempt is what was written
  // before.
  await phone.host.reload()
  await phone.host.waitForFunction(() => window.phone.windows.list[0]?.ready && window.phone.secrets)

  await phone.open('common_payment_main', { PaymentData: paymentDataOf(placed) })
  await pay('我的账户')
  // The outcome at the payer isn't known, so taking the deposit might pay twice; the user is asked
  // and declines.
  await answerDialog(phone, '暂未查到支付结果', '取消')
  // The first payment arrives late. The next try finds it and shows the order as paid, with WeChat
  // as its single part.
  receivePayment(phone.sample, placed, PaymentChannelId.wechat, placed.cents)
  await pay('我的账户')
  await eventually(phone.pages).toContain(ORDER_PAID)
  expect(placed.parts).toEqual([{ channel: PaymentChannelId.wechat, cents: placed.cents }])
})

test.each(['closes the sheet', 'repeats it too early'])(
  'a refund whose answer was lost is reported when the user %s, whatever another phone has spent meanwhile',
  async (how) => {
    const phone = await startPhone({ as: fancier })
    const { steps, receipt } = await ways['a refund']!.start(phone, userOf(phone))
    const { path, readUp, before, act, again } = steps[1]!
    await steps[0]!.act(once)
    await before!(once)
    // Another phone changes the balance in the meantime, so the app can't conclude from the amount
    // left whether the refund went through.
    book(phone.sample, userOf(phone), -600, '鸽币充值')
    phone.sample.lose(path)
    phone.sample.lose(readUp!)
    await act(once)
    await readFailure(phone)
    if (how === 'closes the sheet')
      await once(phone.screen('wallet/withdrawals_password_verify').getByLabel('关闭'))
    else {
      // The read before the repeat doesn't find it yet.
      phone.sample.answer(readUp!, () => (countOf(phone, path) < 2 ? { code: 0, data: [] } : undefined))
      await again!(once)
    }
    await eventually(phone.pages).toContain(receipt)
    // One refund of 8000 and the other phone's 600 are gone: 268050 - 8600. A second refund would
    // leave 251450.
    expect(balanceOf(userOf(phone))).toBe(259450)
  },
)

test('an order is placed anew with a corrected address, once the user wants both', async () => {
  const phone = await startPhone({ as: fancier })
  const page = 'mall/order/order_submit_by_normal'
  const detail = await phone.open('mall_details_main', { GoodsId: plain(phone).key })
  const submit = async () => {
    await tap(phone.screen(page), '提交订单')
    await tap(phone.screen('vexa_common_confirm'), '确认')
  }
  await tap(detail, '立即购买')
  // The order is placed, but the app learns neither from the answer nor from the read after it.
  loseBoth(phone, /^trade/, /^order-wait-1/)
  await submit()
  await readFailure(phone)
  await phone.back()

  // With another telephone number the order is no longer the one sent before, so the app can't
  // take the lost one for it and has to ask.
  addressesOf(userOf(phone))[0]!.tel = '13911112222'
  await tap(detail, '立即购买')
  await see(phone.screen(page), '13911112222')
  await tap(phone.screen(page), '提交订单')
  await answerDialog(phone, '刚才提交的内容可能已经送达，是否再次提交？')
  await tap(phone.screen('vexa_common_confirm'), '确认')
  await once(onSheet(phone))
  // The newest order comes first. Both exist, since the user agreed to send it again, and each
  // keeps the address it was placed with.
  const [placed, lost] = mallOrdersOf(phone)
  expect([placed, lost].map((order) => order!.basket.address!.tel)).toEqual(['13911112222', '13800001001'])
})

test('a purchase that coins have paid in part is carried on, through a lost answer and a refused status', async () => {
  const phone = await startPhone({ as: fancier })
  const { sample } = phone
  const user = userOf(phone)
  // Empties the deposit, so that after the coins have paid their 495 the other 495 have to come
  // from outside.
  book(sample, user, -balanceOf(user), '出价保证金')
  const held = ledgersOf(phone, user)
  const [place, pay] = (await ways['a coupon, with coins and the deposit']!.start(phone, user)).steps
  await place!.act(once)
  await pay!.before!(once)
  sample.lose(PAYMENT)
  await pay!.act(once)
  // The coins were taken although the answer got lost; the app offers to pay the rest, and the
  // user then cancels at the payer, which leaves the order paid in part.
  await tap(phone.screen('vexa_common_confirm'), '继续支付')
  await answerPayer(phone, '4.95', '取消支付')

  // While the state can't be read, the app must not place a new order, which would leave the coins
  // in the old one. The user sees a failure and tries again.
  sample.answer(STATUS, { code: 108 })
  await place!.act(once)
  await readFailure(phone)
  sample.answer(STATUS)
  await place!.act(once)
  await once(onSheet(phone))
  await answerPayer(phone, '4.95')
  await eventually(phone.pages).toContain('wallet/common_payment_success')
  // Coins and the payer have each given 495 once, over three visits, for a single coupon.
  expect(ledgersOf(phone, user)).toEqual({
    ...held,
    coins: held.coins - 495,
    outside: held.outside + 495,
    coupons: held.coupons + 1,
  })
})

test('coins whose last order was paid after all are reported once, also to a double tap', async () => {
  const phone = await startPhone({ as: fancier })
  const [place] = (await ways.coins!.start(phone, userOf(phone))).steps
  await place!.act(once)
  await onSheet(phone).waitFor()
  // Leaves the order unpaid, as a user does who closes the sheet; the app remembers it for the
  // next time.
  await phone.back()
  await onSheet(phone).waitFor({ state: 'hidden' })
  const placed = [...ordersOf(phone.sample).values()].at(-1)!
  receivePayment(phone.sample, placed, PaymentChannelId.wechat, placed.cents)
  await place!.act(twice)
  await eventually(phone.pages).toContain(ORDER_PAID)
  // Gives a second report, set off by the second tap, the time to appear before the pages are
  // counted.
  await phone.host.waitForTimeout(1500)
  expect((await phone.pages()).filter((page) => page === ORDER_PAID)).toHaveLength(1)
  // Only the first order was ever sent: both taps were answered with the one that had been paid.
  expect(countOf(phone, place!.path)).toBe(1)
})
