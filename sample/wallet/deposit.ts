/*
 * Shows the deposit with its trades and frozen sums, takes top-ups and pays refunds. A refund
 * passes through several requests that share the state of `refundOf`: start resets it, account
 * marks a channel as named, submit stores the amount, and the last request checks the proof and
 * books it. The stored amount is used at the end, not one from the form.
 */
import {
  isTopUpAmount,
  type WalletFreezeRecord,
  type WalletTradeRecord,
} from '../../src/wallet/deposit/deposit'
import { sendCaptcha } from '../account/account'
import { Failure, keptForUser, type Feature, type SampleRequest } from '../feature'
import { dayNumber, found, menuItem, pageOf } from '../kit'
import { refuseWhileOwing } from './credit'
import { balanceOf, book, centsOf, coinsOf, frozenOf, ledgerOf, yuanOf, yuanText, type Entry } from './ledger'
import { placeOrder } from './order_book'
import { checkProof } from './proof'

const refundOf = keptForUser(() => ({
  /** The channel of the latest top-up. */
  channel: undefined as number | undefined,
  isNamed: false,
  cents: 0,
  lastDay: 0,
}))

/**
 * Apart from `all`, an amount of 0 counts as `pay`, since a kind other than `income` asks for
 * amounts that are not above 0.
 */
export const isOfKind = (kind: string | undefined, { amount }: Pick<Entry, 'amount'>) =>
  kind === 'all' || (kind === 'income') === amount > 0

/**
 * `id` is the entry's place in the whole deposit ledger, counted from 1, and the detail route
 * finds the entry by it. Number the entries before filtering or reversing them.
 */
const tradeOf = ({ name, amount, left, time, out_trade_no }: Entry, index: number): WalletTradeRecord => ({
  id: index + 1,
  name,
  amount: yuanText(amount),
  bIncom: amount > 0,
  left_amount: yuanText(left),
  create_time: time,
  out_trade_no,
})

function tradesOf({ sample, user }: SampleRequest) {
  sample.makePast()
  return ledgerOf(user).deposit.map(tradeOf)
}

export default {
  home: { nav: [menuItem('我的账户', 'wallet', 157), menuItem('我的鸽币', 'points', 1025)] },
  records(user, sample) {
    const frozen = frozenOf(sample, user).reduce((sum, { cents }) => sum + cents, 0)
    return {
      user: {
        left_amount: yuanOf(balanceOf(user)),
        freeze_amount: yuanOf(frozen),
        dcoin_amount: coinsOf(user),
      },
    }
  },
  routes: {
    'GET transaction-{kind:all|income|pay}-{page}.html': (request) => {
      const { keys } = request
      const trades = tradesOf(request).reverse()
      return pageOf(
        trades.filter(({ amount }) => isOfKind(keys.kind, { amount: Number(amount) })),
        keys.page,
        20,
      )
    },

    'GET transaction-detail-{id:number}.html': (request) =>
      found(tradesOf(request)[Number(request.keys.id) - 1], 373),

    'GET transaction-freeze-{page}.html': ({ sample, user, keys }): WalletFreezeRecord[] =>
      pageOf(frozenOf(sample, user), keys.page, 20).map(({ name, cents, until, out_trade_no }) => ({
        name,
        amount: yuanText(cents),
        unfreeze_time: until,
        out_trade_no,
      })),

    'POST recharge.html': ({ sample, user, form }) => {
      // An empty amount gives 383, and one that is filled in but not allowed gives 384.
      if (!isTopUpAmount(form.amount ?? '')) throw new Failure(form.amount ? 384 : 383)
      const { key } = placeOrder(sample, user, {
        name: '交纳保证金',
        cents: centsOf(form.amount),
        outsideOnly: true,
        despiteCredit: true,
        isTopUp: true,
        onPaid: ({ parts }) => void (refundOf(user).channel = parts[0]?.channel),
      })
      return { unique_key: key }
    },

    'GET recharge-explain.html': () => ({
      name: 'Vexa协会',
      account: '0200 0045 0920 0026 001',
      bank: '工商银行北京天坛支行',
      address: '北京市东城区',
    }),

    'POST recharge-record.html': ({ sample, session, form }) => {
      sample.userOf(session)
      return { url: found(form.myfile, 206) }
    },

    'POST withdrawals-start.html': ({ user }) => {
      refuseWhileOwing(user)
      // `Object.assign` returns the stored state itself. Starting again drops a half-finished
      // refund but keeps the channel and the day of the last one.
      const { channel } = Object.assign(refundOf(user), { isNamed: false, cents: 0 })
      // Spreading `undefined` adds nothing, so without a known top-up channel the answer has no
      // entry `0`.
      const topUp = channel && { 0: { channel, account: user.data.tel } }
      return { left_amount: yuanText(balanceOf(user)), free_amount: 0, ...topUp }
    },

    'POST withdrawals-account.html': ({ user, form }) => {
      if (!form.channel) throw new Failure(375)
      refundOf(user).isNamed = true
    },

    'POST withdrawals-submit.html': ({ user, form }) => {
      const cents = centsOf(form.amount)
      if (!refundOf(user).isNamed) throw new Failure(410)
      // The least is 200 cents, 2 yuan. Written with `!` so that NaN is refused as well; 0 and NaN
      // give 378, and 150 gives 380.
      if (!(cents >= 200)) throw new Failure(cents ? 380 : 378)
      if (cents > balanceOf(user)) throw new Failure(379)
      if (cents > 100000000) throw new Failure(385)
      refundOf(user).cents = cents
      return { tel: user.data.tel }
    },

    'POST withdrawals-sms.html': ({ sample, session, user }) => sendCaptcha(sample, session, user.data.tel),

    'POST withdrawals.html': (request) => {
      const { sample, user } = request
      const refund = refundOf(user)
      const today = dayNumber(sample.clock.now())
      // Debt and, further down, balance are checked again, as both may have changed since the
      // amount was submitted.
      refuseWhileOwing(user)
      if (!refund.cents) throw new Failure(410)
      checkProof(request)
      if (refund.lastDay === today) throw new Failure(387)
      if (refund.cents > balanceOf(user)) throw new Failure(379)
      book(sample, user, -refund.cents, '退还保证金')
      // With `cents` back at 0 a repeated request fails with 410, and a new refund on the same day
      // fails with 387.
      Object.assign(refund, { cents: 0, lastDay: today })
    },
  },
} satisfies Feature
