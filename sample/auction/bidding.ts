/*
 * Takes users' bids and proxy prices, lists a lot's bids and serves the texts that explain the
 * terms. Importing it also registers an addition to the lot details, which shows each account its
 * own proxy price and credit. Judging a bid is left to `offer`; the route only makes sure that
 * there is an account and a lot.
 */
import { Failure, type Feature } from '../feature'
import { found, pageOf, paragraphs } from '../kit'
import { creditOfferOf } from '../wallet/credit'
import { yuanOf } from '../wallet/ledger'
import { lotOf } from './house'
import { detailAdditions } from './lots'
import { offer, proxyPriceOf } from './offers'
import { OWN_LADDER } from './prices'
import { bidRecords } from './records'

// Changes the given `detail` in place. Guests have no user, so for them the credit is left out.
detailAdditions.push((detail, lot, { sample, session }) => {
  const user = sample.findUser(session.account)
  const price = proxyPriceOf(sample, lot, session.account)
  detail.proxy_control = !lot.fixedPrice
  if (price) detail.proxy = { price }
  if (user && creditOfferOf(user)) detail.credit_amount = yuanOf(creditOfferOf(user))
  // Targets grow with the start price: a lot that starts at 200 has them at 600, 1000 and 4000.
  if (lot.plan.liveKey)
    detail.auction.target_info = [
      { type: 'first', target_price: lot.startPrice * 3, amount: 500 },
      { type: 'outstrip', target_price: lot.startPrice * 5, amount: 800 },
      { type: 'final', target_price: lot.startPrice * 20, amount: 2000 },
    ]
})

export default {
  routes: {
    'POST auction-{kind:offer|proxy}-{key}.html': (request) => {
      const { sample, session, keys, form } = request
      if (!session.account) throw new Failure(1131)
      // `lotOf` first lets the rivals' due bids and the close happen, so `offer` judges against
      // the lot as it is now.
      offer(sample, request.user, found(lotOf(sample, keys.key), 1130), form.amount, keys.kind === 'proxy')
    },

    'GET auction-{key}-{page}.html': (request) => {
      const { sample, keys } = request
      return pageOf(bidRecords(request, found(lotOf(sample, keys.key), 1130)), keys.page, 20)
    },

    'GET about-66e4089974a58.html': () => ({
      content: paragraphs(
        '本人自愿参加Vexa协会平台的拍卖，并承诺：',
        '一、已阅读拍卖流程和拍品介绍，了解拍品的现状。',
        '二、出价是本人的真实意愿，出价后不撤回，不与他人串通抬价。',
        '三、同意出价时按比例交纳保证金；未拍到的，保证金全额退还。',
        '四、成交后在三日内付清余款；逾期未付的，保证金不予退还。',
      ),
    }),

    'GET agreement-proxy.html': () => ({
      content: paragraphs(
        '<strong>一、什么是代理出价</strong>　您设置愿意出的最高价，系统按最小加价幅度替您出价，直到这个价格。其他用户看不到它。',
        '<strong>二、同价规则</strong>　价格相同时，代理出价优先于普通出价，先设置的代理出价优先于后设置的。',
        '<strong>三、保证金</strong>　设置时余额须够代理价的保证金，随每次出价交纳，被超过时全额退还。',
        '<strong>四、修改</strong>　代理价只能提高，不能降低或取消。',
      ),
    }),

    'GET ladder-custom-{key}.html': ({ keys }) => {
      // Only the one ladder has a page; any other key ends in `found`.
      const { name, ladder } = found(keys.key === OWN_LADDER.unique_key ? OWN_LADDER : undefined)
      return { name, desc: paragraphs('本拍品只能按下列价格出价，可以越档：', ladder.join('、')) }
    },
  },
} satisfies Feature
