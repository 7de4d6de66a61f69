/*
 * Lends a user a fixed sum into the deposit and gets it back, by hand through a repayment order or
 * automatically when it falls due. The debt is what was lent less what was returned, and `lend`,
 * `takeBack` and `collect` change it and write its records. Dates and delays run on the sample's
 * clock. Other code can ask `creditOfferOf` for what may be borrowed and call `refuseWhileOwing`
 * to hold back a user in debt.
 */
import type { CreditReceipt, CreditRecord, CreditSummary } from '../../src/wallet/credit/credit'
import type { User } from '../account/users'
import { Failure, keptForUser, type Feature } from '../feature'
import { documentPage } from '../html'
import { DAY, momentText, pageOf } from '../kit'
import type { Sample } from '../sample'
import { balanceOf, book, centsOf, yuanOf, yuanText } from './ledger'
import { cancelOrder, paymentDataOf, placeOrder, type PayOrder } from './order_book'

/**
 * In cents, so 5000 yuan.
 */
const LIMIT = 500000
const TERM = 30 * DAY

const creditOf = keptForUser(() => ({
  lent: 0,
  returned: 0,
  due: 0,
  isBooking: false,
  receipt: undefined as CreditReceipt | undefined,
  order: undefined as PayOrder | undefined,
  /** Returned automatically since the last login. */
  untold: 0,
  records: [] as CreditRecord[],
}))

const owedBy = (user: User) => creditOf(user).lent - creditOf(user).returned
const timeText = (time: number) => momentText(time).slice(0, 16)

/** In cents. */
export const creditOfferOf = (user: User) =>
  user.data.cardid && !owedBy(user) && !creditOf(user).isBooking ? LIMIT : 0

/** For refunds and purchases. */
export function refuseWhileOwing(user: User) {
  if (owedBy(user)) throw new Failure(5203, { balance: yuanText(owedBy(user)) })
}

/** For the answer to a login. */
export function takeCreditTip(user: User) {
  // Resetting the sum means that a return is told once; `undefined` says that nothing was
  // collected since the last telling.
  const credit = creditOf(user)
  const repayment = yuanOf(credit.untold)
  credit.untold = 0
  return repayment ? { repayment, lack: yuanOf(owedBy(user)) } : undefined
}

/**
 * Call it after `lent` or `returned` has changed, because `surplus` is the debt at the moment of
 * the call.
 */
function record(sample: Sample, user: User, name: string, cents: number) {
  creditOf(user).records.unshift({
    name,
    amount: `${cents > 0 ? '+' : ''}${yuanText(cents)}`,
    status: Number(cents > 0),
    date: timeText(sample.clock.now()),
    surplus: yuanText(owedBy(user)),
  })
}

/**
 * Overwrites `lent` and `returned`, so nothing may be owed when it runs. The deposit is booked
 * before the receipt is built, whose `amount` is the balance with the loan in it.
 */
export function lend(sample: Sample, user: User) {
  const due = sample.clock.now() + TERM
  book(sample, user, LIMIT, '领取信用额度')
  const receipt = {
    date: timeText(due).slice(0, 10),
    transfer: yuanText(LIMIT),
    amount: yuanText(balanceOf(user)),
  }
  Object.assign(creditOf(user), { lent: LIMIT, returned: 0, due, isBooking: false, receipt })
  record(sample, user, '领取信用额度', LIMIT)
  sample.clock.at(due, () => collect(sample, user, due))
}

/** What has been returned meanwhile in another way goes into the deposit. */
function takeBack(sample: Sample, user: User, cents: number, name: string) {
  // If 500000 cents arrive when 300000 are still owed, 300000 count as returned and 200000 go into
  // the deposit, so the debt can't fall below zero.
  const owed = Math.min(cents, owedBy(user))
  book(sample, user, cents - owed, '多还的信用额度')
  creditOf(user).returned += owed
  if (owed) record(sample, user, name, -owed)
}

/** Takes what the deposit has, and comes again the next day for the rest. */
function collect(sample: Sample, user: User, due: number) {
  const credit = creditOf(user)
  // A timer belongs to the loan whose due time it carries. A newer loan, or the scene that moves
  // the date, changes `due` and so silences older timers.
  if (credit.due !== due) return
  if (credit.order) cancelOrder(sample, credit.order)
  // With 500000 owed and 120000 in the deposit, 120000 are taken and 380000 wait for the next day.
  const cents = Math.min(owedBy(user), balanceOf(user))
  book(sample, user, -cents, '自动归还信用额度')
  takeBack(sample, user, cents, '自动归还信用额度')
  credit.untold += cents
  if (owedBy(user)) sample.clock.after(DAY, () => collect(sample, user, due))
}

export default {
  records: (user) => ({
    credit: {
      credit: yuanOf(creditOfferOf(user)),
      repayment: yuanOf(owedBy(user)),
      count: creditOf(user).records.length,
    },
  }),
  routes: {
    'POST credit-transfer.html': ({ user }) => ({ balance: yuanOf(creditOfferOf(user)) }),

    'POST credit-transfer-get.html': ({ sample, user, form }) => {
      if (!creditOfferOf(user) || centsOf(form.amount) !== creditOfferOf(user)) throw new Failure(5204)
      // Set at once, so the offer is 0 while the loan is on its way and a second request fails
      // with 5204.
      Object.assign(creditOf(user), { isBooking: true, receipt: undefined })
      sample.clock.after(3, () => lend(sample, user))
    },

    'POST credit-transfer-info.html': ({ user }) => ({ credit: creditOf(user).receipt }),

    'POST credit-record.html': ({ user, form }) => {
      const isWanted = ({ status }: CreditRecord) => form.type === '0' || form.type === (status ? '1' : '2')
      return { list: pageOf(creditOf(user).records.filter(isWanted), form.page, 20) }
    },

    'POST credit-repayment.html': ({ user }): { credit?: CreditSummary } => {
      const { lent, returned, due } = creditOf(user)
      if (!owedBy(user)) return {}
      const date = timeText(due).slice(0, 10)
      return {
        credit: {
          transfer: yuanText(lent),
          repayment: yuanText(returned),
          lack: yuanText(owedBy(user)),
          date,
        },
      }
    },

    'POST credit-repayment-pay.html': ({ sample, user }) => {
      const credit = creditOf(user)
      if (!owedBy(user)) throw new Failure(373)
      if (credit.order) cancelOrder(sample, credit.order)
      credit.order = placeOrder(sample, user, {
        name: '归还信用额度',
        cents: owedBy(user),
        despiteCredit: true,
        // The debt stands for another second after the payment. A collection in that gap is what
        // `takeBack` allows for.
        onPaid: ({ cents }) =>
          void sample.clock.after(1, () => takeBack(sample, user, cents, '手动归还信用额度')),
      })
      return paymentDataOf(credit.order)
    },
  },
  web: {
    'credit-transfer-rule.html': documentPage(
      '信用额度使用协议',
      '信用额度是协会根据您的消费情况免费提供的竞拍额度。',
      {
        '一、领取': '额度领取后立即转入账户保证金，可用于竞拍出价，不收取任何费用。',
        '二、归还':
          '额度应在三十日内归还。到期时系统从账户保证金中自动归还，不足的部分每日继续归还；您也可以随时手动归还。',
        '三、限制': '额度归还之前，不能退还保证金，也不能购买商品。',
      },
    ),
  },
  scenes: {
    钱包: {
      'credit-due': {
        label: '信用额度到期，自动归还',
        restarts: true,
        play(sample, user) {
          if (!user || !owedBy(user)) return '请先登录并领取信用额度'
          // The due time moves to now, so that `collect` accepts it and the timer for the old date
          // no longer matches.
          collect(sample, user, (creditOf(user).due = sample.clock.now()))
        },
      },
    },
  },
} satisfies Feature
