/*
 * Keeps users' bank cards and takes card payments. Binding and paying both go in two steps: the
 * first checks the request, remembers what is pending in the user's wallet and sends a code; the
 * second checks the code against the card's phone number and only then adds the card or books the
 * payment. `startCardPayment` opens a payment for an order, and the `payment-adapay-sms` routes
 * resend its code and complete it.
 */
import type { BoundBankCard, PayOrderData, SupportBank } from '../../src/wallet/banks/bank_pay_data'
import type { MarketInfo } from '../../src/wallet/checkout/channel_rows'
import { PaymentChannelId } from '../../src/wallet/payment/payment_records'
import { checkCaptcha, sendCaptcha } from '../account/account'
import type { User } from '../account/users'
import { Failure, kept, keptForUser, type Feature, type SampleRequest } from '../feature'
import { found } from '../kit'
import type { Sample } from '../sample'
import { creditOfferOf } from './credit'
import { yuanOf, yuanText } from './ledger'
import { isWaiting, receivePayment, restOf, type PayOrder } from './order_book'

/** A card's number begins with its bank's prefix; any other is taken for one of the first bank. */
const BANKS: [name: string, code: string, prefix: string, single: number][] = [
  ['工商银行', '01020000', '6222', 50000],
  ['农业银行', '01030000', '6228', 20000],
  ['中国银行', '01040000', '6216', 10000],
  ['建设银行', '01050000', '6217', 50000],
  ['交通银行', '03010000', '6214', 15000],
  ['民生银行', '03050000', '6226', 5000],
  ['招商银行', '03080000', '6225', 30000],
  ['邮储银行', '01000000', '6210', 5000],
]

/**
 * Each bank gets an entry of type 1, and those at even positions one of type 2 too, whose limit
 * goes under other field names (`single`, `conversion`). 工商银行 at index 0 yields both, with a day
 * limit of 4 × 50000 = 200000; 农业银行 at index 1 yields the first alone.
 */
export const supportedBanks: SupportBank[] = BANKS.flatMap(([name, bank_code, , single], index) => [
  { name, bank_code, type: 1, singleLimit: single, dayLimit: single * 4, amountConversion: true },
  ...(index % 2 ? [] : [{ name, bank_code, type: 2, single, conversion: true }]),
])

interface Card extends BoundBankCard {
  tel: string
  cardid?: string
  /** The most that it pays at once, in yuan. */
  single: number
}

const walletOf = keptForUser(() => ({
  cards: [] as Card[],
  made: 0,
  /** What waits for the bank's code. */
  binding: undefined as Card | undefined,
  paying: undefined as { order: PayOrder; card: Card } | undefined,
}))
export const cardsOf = (user: User) => walletOf(user).cards

/** Credit cards are unbound with the holder's identity number. */
export function makeCard(
  user: User,
  number: string,
  type: number,
  holder?: { tel: string; cardid?: string },
): Card {
  const [bank_name, bank_code, , single] =
    BANKS.find(([, , prefix]) => number.startsWith(prefix)) ?? BANKS[0]!
  // Counts up and is not lowered by unbinding, so an id or token is not given twice to one user.
  // An abandoned binding uses up a number too.
  const id = ++walletOf(user).made
  const { tel, cardid } = holder ?? { tel: user.data.tel, cardid: user.data.origin_cardid }
  const token_no = `token${user.data.account}n${id}`
  return {
    id,
    bank_name,
    bank_code,
    type,
    card_id: number.slice(-4),
    token_no,
    bCardid: type === 2,
    tel,
    cardid,
    single,
  }
}

/**
 * Leaves out the holder's phone and identity number and the limit, so cards must pass through here
 * on their way into an answer.
 */
const shown = ({ tel: _tel, cardid: _cardid, single: _single, ...card }: Card): BoundBankCard => card

const routingOf = kept(() => ({ aggregated: false }))
/** WeChat and Alipay go through the aggregator, not the phone's payment service. */
export const isAggregated = (sample: Sample) => routingOf(sample).aggregated

/** The bank sends its code, unless the amount is over the card's limit. */
export function startCardPayment(
  { sample, session, user, form }: SampleRequest,
  order: PayOrder,
): PayOrderData {
  const card = found(
    cardsOf(user).find(({ token_no }) => token_no === form.token_no),
    237,
  )
  // Both sides are in yuan. An amount equal to the limit passes, and a refused one leaves an
  // earlier pending payment in place.
  if (yuanOf(restOf(order)) > card.single) throw new Failure(241)
  walletOf(user).paying = { order, card }
  sendCaptcha(sample, session, card.tel)
  const { out_trade_no, create_time, expires } = order
  const { bank_name, type, card_id } = card
  const interval_times = expires - sample.clock.now()
  return {
    pay_amount: yuanText(restOf(order)),
    out_trade_no,
    create_time,
    interval_times,
    bank_name,
    type,
    card_id,
  }
}

export default {
  routes: {
    'GET market-info.html': ({ sample, session }): MarketInfo => {
      // A visitor has no user here and still gets an answer, with no cards and a credit of 0.
      const user = sample.findUser(session.account)
      const aggregated = Number(isAggregated(sample))
      return {
        bank_list: supportedBanks,
        control: { adapay_wxa: aggregated, adapay_alipay: aggregated, adapay_bank: 1 },
        bind_card: user ? cardsOf(user).map(shown) : [],
        credit_amount: user ? yuanOf(creditOfferOf(user)) : 0,
      }
    },

    'GET adapay-card.html': ({ user }) => ({
      card_list: cardsOf(user).map((card) => ({ ...shown(card), token_no: undefined })),
    }),

    'POST adapay-bind-sms.html': ({ sample, session, user, form }) => {
      const type = Number(form.type)
      // Without an identity number in the form the user's own is taken, so the holder check below
      // then depends on the name.
      const cardid = form.cardid || user.data.origin_cardid
      if (!form.bank_card) throw new Failure(229)
      if (!form.tel) throw new Failure(230)
      if (type === 2 && !form.vip_code) throw new Failure(231)
      if (type === 2 && !/^\d{4}$/.test(form.expiration)) throw new Failure(232)
      if (!/^\d{16,19}$/.test(form.bank_card)) throw new Failure(233)
      const isHolder = cardid === user.data.origin_cardid && form.name === user.data.name
      // An association pays with somebody's card.
      if (user.data.ass_manager ? !cardid : !isHolder) throw new Failure(238)
      // Replaces an unfinished binding; the card joins `cards` after its code is confirmed.
      walletOf(user).binding = makeCard(user, form.bank_card, type, { tel: form.tel, cardid })
      sendCaptcha(sample, session, form.tel)
    },

    'POST adapay-bind.html': ({ sample, session, user, form }) => {
      const wallet = walletOf(user)
      const card = found(wallet.binding, 233)
      checkCaptcha(sample, session, form.sms, card.tel)
      wallet.cards.push(card)
      // Sending the same request again then fails with 233 instead of adding the card twice.
      wallet.binding = undefined
      return { token_no: card.token_no }
    },

    'POST adapay-unbind.html': ({ user, form }) => {
      const cards = cardsOf(user)
      const card = found(
        cards.find(({ id }) => `${id}` === form.id),
        237,
      )
      if (card.bCardid && form.cardid?.toUpperCase() !== card.cardid) throw new Failure(238)
      cards.splice(cards.indexOf(card), 1)
    },

    'POST payment-adapay-sms.html': ({ sample, session, user }) =>
      sendCaptcha(sample, session, found(walletOf(user).paying, 373).card.tel),

    'POST payment-adapay-sms-verify.html': ({ sample, session, user, form }) => {
      const { order, card } = found(walletOf(user).paying, 373)
      // `paying` stays set after a payment, so a repeated confirmation gets here again and is
      // answered as a success before a second payment could be booked.
      if (order.pay_time) return { unique_key: order.key }
      if (!isWaiting(order)) throw new Failure(406)
      checkCaptcha(sample, session, form.sms, card.tel, 390)
      receivePayment(sample, order, PaymentChannelId.bankCard, restOf(order))
      return { unique_key: order.key }
    },
  },
  scenes: {
    钱包: {
      'switch-aggregator': {
        label: '微信、支付宝：直连 / 聚合支付',
        play(sample) {
          routingOf(sample).aggregated = !isAggregated(sample)
          return isAggregated(sample) ? '现在经聚合支付' : '现在直连'
        },
      },
    },
  },
} satisfies Feature
