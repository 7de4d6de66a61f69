/*
 * Serves the checkout: lists the ways to pay an order, takes coins and deposit money at once, and
 * hands out charges for payers outside the app. Requests that pay go through `payable`, which ends
 * them for closed orders and for users who owe credit. `deduct` settles inside the request, while
 * `chargeFor` only records what a payer is asked to take. The money for such a charge arrives
 * later through the outside payment route, which passes it to `receivePayment` in the order book.
 */
import {
  bankApps,
  ChannelType,
  OrderPayStatus,
  PaymentChannelId,
  type OrderChannelInfo,
  type OrderPayState,
  type PaymentChannelItem,
  type PaymentInfo,
} from '../../src/wallet/payment/payment_records'
import { sendCaptcha } from '../account/account'
import { Failure, kept, type Feature, type SampleRequest } from '../feature'
import { found } from '../kit'
import type { Sample } from '../sample'
import { picture } from '../world'
import { cardsOf, isAggregated, startCardPayment } from './bank_cards'
import { refuseWhileOwing } from './credit'
import { balanceOf, coinsOf, yuanOf, yuanText } from './ledger'
import {
  coinOfferOf,
  isWaiting,
  orderOf,
  payByBalance,
  payByCoins,
  paymentDataOf,
  receivePayment,
  restOf,
  settle,
  type PayOrder,
} from './order_book'
import { checkProof } from './proof'

const { account, wechat, alipay, bankCard, alipayAddress, wechatProgram } = PaymentChannelId

/** What the payers have been asked to take; a charge's number is its place here. */
const chargesOf = kept((): { order: PayOrder; channel: number; cents: number; isPaid?: boolean }[] => [])

/** An order that can be paid, or has been. */
function payable({ sample, user, keys }: SampleRequest) {
  const order = orderOf(sample, user, keys.key!)
  // A paid order passes, so that a repeated request can still be answered; closed ones end with a
  // code of their own.
  if (order.status === OrderPayStatus.cancelled) throw new Failure(405)
  if (order.status === OrderPayStatus.timedOut) throw new Failure(406)
  // Debt stops a new payment only; an order that is already paid stays readable.
  if (isWaiting(order) && !order.despiteCredit) refuseWhileOwing(user)
  return order
}

function channelsOf(sample: Sample, order: PayOrder): PaymentChannelItem[] {
  // Both ways of using the deposit depend on this: the balance entry and the account channel
  // appear together or not at all.
  const fromDeposit = !order.outsideOnly && !order.user.data.ass_manager
  const aggregated = isAggregated(sample)
  return [
    ...(order.coinLimit ? [{ type: ChannelType.coins }] : []),
    ...(fromDeposit ? [{ type: ChannelType.balance }] : []),
    { type: ChannelType.wechat, channel: aggregated ? wechatProgram : wechat },
    { type: ChannelType.alipay, channel: aggregated ? alipayAddress : alipay },
    ...(fromDeposit ? [{ type: ChannelType.account, channel: account }] : []),
    ...cardsOf(order.user).map(({ bank_code, bank_name, card_id, token_no }) => ({
      type: ChannelType.boundCard,
      channel: bankCard,
      extra: { bank_code, bank_name: `${bank_name}（${card_id}）`, token_no },
    })),
    { type: ChannelType.newCard },
    { type: ChannelType.huabei, channel: alipayAddress, extend: 'huabei', marketing: '可分期' },
    ...Object.keys(bankApps).map((channel) => ({ type: ChannelType.bankApp, channel: Number(channel) })),
  ]
}

/** What a payer is handed: `phone/payment.ts` reads the charge and the amount from it. */
function chargeFor(sample: Sample, order: PayOrder, channel: number) {
  // The amount is fixed when the charge is made. If the order needs less by the time the money
  // arrives, `receivePayment` leaves the surplus in the deposit.
  const cents = restOf(order)
  const amount = yuanText(cents)
  // `push` returns the new length, so one less is the index under which the outside payment route
  // finds the charge again.
  const charge = chargesOf(sample).push({ order, channel, cents }) - 1
  const text = `charge=${charge}&amount=${amount}`
  if (channel === wechat || channel === alipay) return text
  if (channel === wechatProgram) return { jump_url: `pages/pay/index?${text}` }
  if (bankApps[channel]) return { charge, amount, bank: bankApps[channel].text }
  if (channel !== alipayAddress) throw new Failure(376)
  // Encoded as a whole, since the inner address has its own "?" and "&", which would otherwise
  // split the outer query.
  const qrcode = encodeURIComponent(`https://qr.payer.example/pay?${text}`)
  return { jump_url: `https://pay.aggregator.example/open?app=1&qrcode=${qrcode}` }
}

function deduct(request: SampleRequest, order: PayOrder, channel: number): PaymentInfo {
  const { sample, form, user } = request
  // `channelsOf` leaves the account channel out in these two cases, but a request can still name
  // it, so the rule is applied here as well.
  if (channel === account && user.data.ass_manager) throw new Failure(1116)
  if (channel === account && order.outsideOnly) throw new Failure(376)
  // A request that is repeated after a lost answer finds its order paid.
  if (isWaiting(order)) {
    // Has to come before any booking: it throws on a wrong or absent proof, and nothing has been
    // taken by then.
    checkProof(request)
    // Coins go first and the deposit covers what they leave. An empty deposit is refused only when
    // no coins are used; with coins, `payByBalance` then takes 0 and adds no part.
    if (form.bDcoin === '1') payByCoins(sample, order)
    else if (channel === account && !balanceOf(user)) throw new Failure(359)
    if (channel === account) payByBalance(sample, order)
  }
  // Worked out after the bookings: an order of 300000 cents, paid with 500 coins and 268050 cents,
  // answers 314.5 and 5. A surplus above 0 means that the order still waits for the rest.
  return { result: { surplus_amount: yuanOf(restOf(order)), dcoin_discount: yuanOf(order.coins) } }
}

export default {
  routes: {
    'POST order-channel-{key}.html': (request): OrderChannelInfo => {
      const order = payable(request)
      // Nothing more is asked for a paid order.
      if (!isWaiting(order)) return { pay_amount: 0, list: [] }
      // The surplus stays 0 until a part has been paid. Coins drop out of the list when none can
      // be used, for instance once some have been paid.
      return {
        ...paymentDataOf(order),
        surplus_amount: restOf(order) < order.cents ? yuanOf(restOf(order)) : 0,
        dcoin_amount: coinsOf(order.user),
        list: channelsOf(request.sample, order).filter(
          ({ type }) => type !== ChannelType.coins || coinOfferOf(order),
        ),
      }
    },

    'POST payment-{key}-sms.html': (request) =>
      sendCaptcha(request.sample, request.session, payable(request).user.data.tel),

    'POST payment-{key}.html': (request): PaymentInfo => {
      const { sample, form } = request
      const order = payable(request)
      const channel = Number(form.channel)
      // Runs before anything is charged, so a feature can refuse by throwing or still change the
      // price.
      if (isWaiting(order)) order.beforePayment?.(form, order)
      // An order with nothing left to pay, such as one of 0 cents, becomes paid here without any
      // money moving.
      settle(sample, order)
      if (channel === account || form.bDcoin === '1') return deduct(request, order, channel)
      // Deposit and coin requests have been answered by `deduct`, even for a paid order; the other
      // channels have nothing left to charge.
      if (!isWaiting(order)) throw new Failure(394)
      const result =
        channel === bankCard ? startCardPayment(request, order) : chargeFor(sample, order, channel)
      return { unique_key: order.key, result }
    },

    // A payer has taken the money; its notice needs a moment to arrive.
    'POST outside-payment.html': ({ sample, form }) => {
      const charge = found(chargesOf(sample)[form.charge], 373)
      // The flag is set in the same request and not when the notice arrives, so a second report in
      // between books nothing.
      if (!charge.isPaid)
        sample.clock.after(1, () => receivePayment(sample, charge.order, charge.channel, charge.cents))
      charge.isPaid = true
    },

    'GET order-{key}.html': ({ sample, user, keys }): OrderPayState => {
      // Read through `orderOf` and not `payable`, so that a cancelled or timed out order can still
      // show its status.
      const { key, status, out_trade_no, pay_time, cents } = orderOf(sample, user, keys.key!)
      const amounts = { total_amount: yuanText(cents), left_amount: yuanText(balanceOf(user)) }
      return { status, order_key: key, unique_key: key, out_trade_no, pay_time, ...amounts }
    },

    'POST payment-{key}-activity.html': ({ sample, user, keys }) => ({
      activity: orderOf(sample, user, keys.key!).rewards,
    }),

    'GET advertisement-payment.html': () => ({
      top: [
        {
          title: '领券中心',
          image: picture('banner', 31, '领券中心', '满减优惠天天领'),
          width: 750,
          type: 75,
        },
      ],
    }),
  },
} satisfies Feature
