/*
 * Hands the wallet, coin, card and credit pages to the tour, with the data that they need in order
 * to open. Some rows log a user in and let the page read the sample; others bring their content
 * along as extras, so they need no order or payment before them. Where the sample has to be
 * prepared first, a row gives a function, which gets the phone once it exists.
 */
import { supportedBanks as BankList } from '../../../sample/wallet/bank_cards'
import { lend } from '../../../sample/wallet/credit'
import { paymentDataOf } from '../../../sample/wallet/order_book'
import { daysFromNow, sellers } from '../../../sample/world'
import type { TestPhone } from '../phone'
import { tour } from '../tour'
import { fancier, giveCard, order, userOf } from './paying'

const as = fancier.account
/**
 * Lends to fancier, whoever is logged in, so a row that uses it has to log him in too.
 */
const owing = (phone: TestPhone) => lend(phone.sample, userOf(phone))
/**
 * Places a new order of ¥100 at each call, of which coins may pay up to ¥10. It belongs to
 * fancier, so the rows that use it log him in.
 */
const payment = (phone: TestPhone) => paymentDataOf(order(phone, { coinLimit: 1000 }))
/**
 * One debit and one credit card, so that pages which tell the two kinds apart have both to show.
 */
function withCards(phone: TestPhone) {
  giveCard(phone)
  giveCard(phone, '6225880200005678', 2)
}

/**
 * Shared by the two objects below, which describe the same payment of ¥100.
 */
const out_trade_no = '17982847001001'
/**
 * The balance is that of fancier after a top-up: 2680.50 + 100 = 2780.50. The time is worked out
 * when the module is loaded, not when a page opens.
 */
const orderInfo = { out_trade_no, pay_time: daysFromNow(0), left_amount: '2780.50', total_amount: '100.00' }
const PayOrderData = {
  pay_amount: '100.00',
  out_trade_no,
  create_time: daysFromNow(0),
  interval_times: 900,
  bank_name: '工商银行',
  card_id: '1234',
}
/**
 * Amounts are in yuan here, unlike the cents of the sample. Coins can pay 5 and the balance
 * 2680.50, so 3000 − 5 − 2680.50 = 314.50 is left for another payer.
 */
const channelInfo = {
  pay_amount: 3000,
  left_amount: 2680.5,
  dcoin_amount: 1200,
  dcoin_can_discount: 5,
  list: [
    { type: 1 },
    { type: 2 },
    { type: 4, channel: 3 },
    { type: 5, channel: 4, marketing: '随机立减' },
    { type: 3, channel: 2 },
    { type: 7, channel: 10, extra: { bank_code: '01020000', bank_name: '工商银行' } },
    { type: 8 },
    { type: 10, channel: 11 },
    { type: 9, channel: 15 },
  ],
}
/**
 * The two deductions make up ¥100: 5 in coins and 95 from the balance.
 */
const verifying = { OrderKey: 'any', CoinPayAmount: 5, BalancePayAmount: 95, Tel: fancier.phone }
const refund = { ChooseChannel: '4', ChooseAccount: '', left_amount: '2680.50' }

// The bank list is imported as BankList because the shorthand in the extras makes that name the
// key; another name would change what the pages receive.
tour([
  { page: 'my_wallet', as, optional: true },
  { page: 'wallet_balance', as, optional: true },
  { page: 'wallet_balance_disabled', as: sellers[0]!.owner },
  { page: 'wallet_balance_disabled_info' },
  { page: 'wallet/wallet_trade_list', as },
  { page: 'wallet/wallet_trade_detail', as, extras: { TradeID: 4 } },
  { page: 'wallet/exchange_money_index', as, optional: true },
  { page: 'wallet/exchange_money_suc', extras: { orderInfo } },
  { page: 'wallet/exchange_help_main', as },
  { page: 'wallet/withdrawals_index', as, extras: refund, optional: true },
  {
    page: 'wallet/withdrawals_password_verify',
    as,
    extras: { tel: fancier.phone, yuan: 80, refundsBefore: [] },
  },
  { page: 'wallet/withdrawals_success' },

  { page: 'wallet/payment_channel_list', extras: { orderKey: 'any', channelInfo }, taps: ['鸽币抵扣'] },
  { page: 'wallet/payment_password_verify', extras: verifying, taps: ['密码支付'] },
  { page: 'wallet/common_payment_success', extras: { orderInfo }, optional: true },
  {
    page: 'common_payment_main',
    as,
    before: withCards,
    // A function, because the order can't be placed before the phone and its sample exist.
    extras: (phone) => ({ Title: '支付报名费用', PaymentData: payment(phone) }),
    optional: true,
  },
  {
    page: 'payment/pay_password_verify_main',
    as,
    extras: (phone) => ({ PayData: payment(phone), AccounPay: true }),
  },

  { page: 'pigeon_coin/pigeon_coin_balance', as },
  { page: 'pigeon_coin/pigeon_coin_exchange', as },
  { page: 'pigeon_coin/pigeon_coin_exchange_agreement' },
  { page: 'pigeon_coin/pigeon_coin_record_main', as },

  { page: 'bank_payment/my_bank_card_list_main', as, before: withCards },
  { page: 'bank_payment/unbind_input_cardid_sub', extras: { unique_key: 1, name: '招商银行信用卡（5678）' } },
  { page: 'wallet/bind_new_bank_card', as },
  { page: 'wallet/bind_bank_card_select' },
  { page: 'wallet/bank_card_support' },
  { page: 'wallet/bind_bank_card_success' },
  { page: 'wallet/bank_card_payment', extras: { OrderKey: 'any', PayOrderData } },
  { page: 'wallet/bank_card_payment_fail' },
  {
    page: 'bank_payment/bind_bank_card_main',
    as,
    extras: { url: 'payment-any.html', platform: 'bank', bodyData: { channel: 10 }, BankList },
  },
  { page: 'bank_payment/select_bank_card_list_main', extras: { BankList } },
  { page: 'bank_payment/bank_card_list_main', extras: { BankList }, taps: ['信用卡'] },
  { page: 'bank_payment/bind_bank_card_fail', extras: { BankList, BindFail: true } },
  { page: 'bank_payment/bind_bank_agreement' },
  { page: 'bank_payment/bank_payment_main', extras: { unique_key: 'any', PayOrderData } },

  { page: 'credit_limit/credit_limit_receive_main', as },
  {
    page: 'credit_limit/credit_limit_receive_success',
    extras: { CreditData: { date: '2027-01-25', transfer: '5000.00', amount: '7680.50' } },
  },
  { page: 'credit_limit/credit_limit_record_main', as, before: owing },
  { page: 'credit_limit/credit_limit_repay_main', as, before: owing },
  { page: 'credit_limit/credit_limit_repay_payment', as, before: owing },
  { page: 'credit_limit/credit_limit_repay_success', as, before: owing, optional: true },
  { page: 'credit_limit/credit_limit_auto_repay_tip', extras: { TipsData: { repayment: 1000, lack: 4000 } } },
  { page: 'credit_limit/credit_limit_need_repay_tip', extras: { CreditLimitData: { balance: '4000.00' } } },
])
