/*
 * Runs the conference held alongside the awards and the call for its topics, both as activities
 * whose key is a prefix plus the suffix of a ceremony. A conference form is checked, signed up and
 * given a pay order, and a map from form to order ties the two together. When an order closes, its
 * sign-up is withdrawn, and the list of a user's sign-ups looks up each order by its form. Topics
 * take the same sign-up path but cost nothing, so they have no entry in that map.
 */
import { Stage } from '../../src/ceremony/awards/award_tables'
import type { ActivityCollectDetail } from '../../src/ceremony/forum/records'
import type { AwardSignupRecord } from '../../src/ceremony/signup/signup'
import { OrderPayStatus } from '../../src/wallet/payment/payment_records'
import { woxGetAddressText } from '../../src/widgets/places/region_tables'
import { Failure, kept, type Feature, type Form, type SampleRequest } from '../feature'
import { DAY, found, seeded } from '../kit'
import { detailOf, signUp, signupsOf, withdraw, type Activity } from '../news/activities/activities'
import { yuanOf } from '../wallet/ledger'
import { cancelOrder, paymentDataOf, placeOrder, type PayOrder } from '../wallet/order_book'
import { daysFromNow, picture } from '../world'
import { ceremoniesOf } from './ceremonies'

/** Yuan a person. */
const prices = { signup_price: 380, hotel_price: 260 }
const LIMIT = 2
const FORUM_TIME = '1月10日 09:00'
const FORUM_VENUE = '颁奖盛典主会场会议中心'

const poster = (name: string, subtitle: string) =>
  `<p><img src="/static${picture('carousel', 3, name, subtitle)}"></p>`

/** The conference and the call for topics are open until their ceremony has its results. */
function activityOf({ sample, keys }: SampleRequest, prefix: string, name: string): Activity {
  // The key luntan2018 is the prefix luntan plus the suffix 2018. A key that fits no ceremony,
  // such as luntan2017, ends the request with 2300.
  const ceremony = found(
    ceremoniesOf(sample).find(({ suffix }) => prefix + suffix === keys.key),
    2300,
  )
  const closes = daysFromNow(ceremony.step === Stage.results ? -1 : 365)
  // For a ceremony with results, sign-up closed a day ago, yet the activity ends 13 days from now.
  // The name joins a number and a text, as in 2018赛鸽产业高峰论坛.
  return {
    key: keys.key!,
    type: 1,
    name: ceremony.year + name,
    limit: LIMIT,
    opens: daysFromNow(-30),
    closes,
    ends: closes + 14 * DAY,
  }
}
const conferenceOf = (request: SampleRequest) => activityOf(request, 'luntan', '赛鸽产业高峰论坛')
const topicsOf = (request: SampleRequest) => activityOf(request, 'huati', '论坛话题征集')

/** By the form of their sign-up. */
const feesOf = kept(() => new Map<Form, PayOrder>())

function recordOf(form: Form, order: PayOrder): AwardSignupRecord {
  const amount = yuanOf(order.cents)
  // The underscore keeps out the field invoice itself, which only says whether an invoice is
  // wanted.
  const invoice = Object.entries(form).filter(([name]) => name.startsWith('invoice_'))
  // The ticket code is drawn from the order's key instead of being stored, and shows only once the
  // order is paid. Invoice fields are dropped unless invoice is '1', and the amount is spread last
  // so that no field of the form can replace it.
  return {
    name: form.name,
    tel: form.tel,
    number: form.number,
    amount,
    time: order.create_time,
    code: order.status === OrderPayStatus.paid ? `${seeded(order.key).whole(100000, 999999)}` : '未支付',
    address: woxGetAddressText(1, form.state, form.city),
    hotel: form.boarder?.map((boarder: string) => ({ boarder })),
    invoice: form.invoice === '1' ? { ...Object.fromEntries(invoice), invoice_amount: amount } : {},
  }
}

export default {
  settings: () => ({ FORUM_TIME, FORUM_VENUE }),
  routes: {
    'GET activity-detail-{key:luntan\\d*}.html': (request) => {
      const conference = conferenceOf(request)
      const content = `${poster(conference.name, '共话赛鸽产业')}<p>论坛与曜翎奖颁奖盛典同期举行，凭取票码现场领票入场。</p>
        <h3>时间地点</h3><p>${FORUM_TIME}，${FORUM_VENUE}</p>
        <h3>费用</h3><p>会务费每人${prices.signup_price}元，住宿每人${prices.hotel_price}元。每位会员限报${LIMIT}次，每次最多10人。</p>`
      // Later fields win, so this content replaces any that the activity's detail brings.
      return { ...detailOf(request, conference), ...prices, content }
    },
    'POST activity-signup-{key:luntan\\d*}.html': (request) => {
      const { sample, user, form } = request
      const conference = conferenceOf(request)
      const count = Number(form.number)
      const lodges = form.hotel === '1'
      // All conditions are worked out before the first is looked at, so each must bear a form with
      // fields missing. The first fault in the list decides the code. The test !(count >= 1) also
      // catches NaN from a missing number, which count < 1 would let through.
      const faults: [unknown, number][] = [
        [user.data.ass_manager, 3205],
        [!form.name, 2301],
        [!form.tel, 2302],
        [!(count >= 1), 2308],
        [!woxGetAddressText(1, form.state, form.city), 2310],
        [lodges && form.boarder?.length !== count, 2307],
        [form.invoice === '1' && !form.invoice_title, 2314],
      ]
      for (const [fault, code] of faults) if (fault) throw new Failure(code)
      // Whoever signs up anew has given up what he hasn't paid.
      for (const earlier of signupsOf(sample, conference.key, user.data.account))
        cancelOrder(sample, feesOf(sample).get(earlier.form)!)
      // Must follow the loop above: signed up earlier, this form would be among those cancelled,
      // with no order in the map yet.
      signUp(request, conference)
      // Two people with lodging pay 100 * 2 * (380 + 260) = 128000 cents, or 1280 yuan.
      const cents = 100 * count * (prices.signup_price + (lodges ? prices.hotel_price : 0))
      const order = placeOrder(sample, user, {
        name: `${conference.name}报名费`,
        cents,
        coinLimit: 500,
        onClosed: () => withdraw(sample, form),
      })
      // The form object itself is the key, so a copy with the same fields would not find the
      // order.
      feesOf(sample).set(form, order)
      return { payment: paymentDataOf(order) }
    },
    'GET activity-exists-{key}.html': (request) => {
      const { sample, user } = request
      const signups = signupsOf(sample, conferenceOf(request).key, user.data.account)
      return signups.map(({ form }) => recordOf(form, feesOf(sample).get(form)!))
    },

    'GET activity-collect-{key}.html': (request): ActivityCollectDetail => {
      const activity = topicsOf(request)
      const { name, share, image, status, signup_num } = detailOf(request, activity)
      return {
        title: name,
        share_title: name,
        share_url: share,
        share_icon: image,
        content: `${poster(activity.name, '说出你最关心的事')}<p>赛制、检疫、拍卖还是新技术？写下你最想在论坛上听到的话题，入选的话题将由嘉宾现场解答。</p><p>每位会员可提交${LIMIT}个话题。</p>`,
        is_end: status !== 3,
        button_words: '我要提话题',
        write_title: '您最关心的论坛话题',
        write_tip: '请写下话题和理由，500字以内',
        is_enough: signup_num! >= LIMIT,
      }
    },
    'POST activity-collect-submit-{key}.html': (request) => {
      const { content = '' } = request.form
      // Blank text gives 2333, even beyond 500 characters. The length counts the spaces at both
      // ends, which the first test ignores.
      if (!content.trim() || content.length > 500) throw new Failure(content.trim() ? 2334 : 2333)
      signUp(request, topicsOf(request))
    },
  },
} satisfies Feature
