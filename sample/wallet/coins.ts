/*
 * Shows a user's coins and their records, and sells packages of coins. A purchase places an order,
 * and its coins are booked once that order is paid. The rules text feeds both the agreement and
 * the web page.
 */
import type { CoinRecord, CoinSummary } from '../../src/wallet/coins/coins'
import type { Feature } from '../feature'
import { documentPage } from '../html'
import { found, pageOf } from '../kit'
import { isOfKind } from './deposit'
import { bookCoins, coinsOf, ledgerOf } from './ledger'
import { placeOrder } from './order_book'

/** The larger ones come with some more. */
const packages = [6, 30, 68, 128, 328, 648].map((amount, index) => {
  // Amounts are in yuan at 100 coins each, or 105 above 100 yuan: 68 gives 6800 coins, 128 gives
  // 13440.
  const coins = amount * (amount > 100 ? 105 : 100)
  return { id: index + 1, name: `${coins}鸽币`, amount, coins }
})

const rules = {
  '一、鸽币是什么': '鸽币是协会平台的虚拟币，100鸽币可抵扣1元。',
  '二、如何使用': '支付订单时勾选“鸽币抵扣”即可。每笔订单只能抵扣一次，可抵扣的数额以支付页面为准。',
  '三、退还': '订单取消或超时，已抵扣的鸽币原数退回。鸽币不能提现，也不能转让。',
}

export default {
  routes: {
    'GET my-dcoin.html': ({ user, origins }): CoinSummary => ({
      dcoin_amount: coinsOf(user),
      recharge: !user.data.ass_manager,
      rule: { type: 13, url: `${origins.web}/wap/dcoin-rule.html` },
    }),

    'GET dcoin-recharge-list.html': ({ user }) => ({ dcoin: coinsOf(user), list: packages }),

    'POST dcoin-recharge.html': ({ sample, user, form }) => {
      // Package ids start at 1, so id 1 is index 0; an id outside the list finds nothing and fails
      // with 383.
      const { amount, coins } = found(packages[form.id - 1], 383)
      const { key } = placeOrder(sample, user, {
        name: '鸽币充值',
        cents: amount * 100,
        onPaid: ({ name, out_trade_no }) => bookCoins(sample, user, coins, name, out_trade_no),
      })
      return { unique_key: key }
    },

    'GET my-dcoin-record-{kind:all|income|pay}-{page}.html': ({ user, keys }): CoinRecord[] => {
      // `filter` makes a new array, so the `reverse` below leaves the ledger's own order alone.
      const entries = ledgerOf(user).coins.filter((entry) => isOfKind(keys.kind, entry))
      return pageOf(entries.reverse(), keys.page, 20).map(({ name, amount, left, time }) => ({
        name,
        bIncome: amount > 0,
        amount: Math.abs(amount),
        create_time: time,
        left_amount: left,
      }))
    },

    'GET agreement-dcoin.html': () => ({
      content: [
        '您充值鸽币即表示同意以下内容。',
        ...Object.entries(rules).map((rule) => rule.join('\n')),
      ].join('\n\n'),
    }),
  },
  web: { 'dcoin-rule.html': documentPage('鸽币规则', '鸽币可在商城、拍卖和检测订单中抵扣现金。', rules) },
} satisfies Feature
