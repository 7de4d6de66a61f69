/*
 * Keeps one text message account per sender number, with the remaining quota, the signature and
 * the messages, the latest added first. Sending and resending both pass through `charge`, which
 * takes the cost off the quota, and a paid package adds to it. A message doesn't store its state:
 * `stateOf` works it out from the clock, the refusal and the recipients, so time alone carries it
 * from waiting through sending to a result.
 */
import {
  GroupSmsState,
  smsCount,
  SmsSendType,
  type GroupSmsDetail,
  type GroupSmsList,
  type SmsMember,
  type SmsPackage,
  type SmsPackageOrder,
} from '../../src/associations/sms/group_sms'
import type { User } from '../account/users'
import { Failure, kept, type Feature, type SampleRequest } from '../feature'
import { cycle, DAY, found, MINUTE, pageOf, times } from '../kit'
import type { Sample } from '../sample'
import { centsOf, yuanText } from '../wallet/ledger'
import { paymentDataOf, placeOrder } from '../wallet/order_book'
import { madeAccount, madePerson, personOf, relationsIn } from './relations'
import { managedBy } from './units'

/** The operator reviews a message for so long, and then needs as long to send it. */
export const SMS_STEP = MINUTE

const packages: SmsPackage[] = [
  { product_id: 1, duration: 500, price: '45.00' },
  { product_id: 2, duration: 2000, price: '160.00' },
  { product_id: 3, duration: 10000, price: '700.00' },
]

interface Message {
  sms_id: string
  content: string
  send_time: number
  /** `unreachable` ones fail at the first try. */
  tels: { uname: string; tel: string; unreachable: boolean }[]
  /** Why the operator has turned it down. */
  refusal?: string
}

/**
 * Whether a number fails depends on its last digit alone, so a failure can be had at will by
 * entering a number that ends in 7.
 */
const recipient = (uname: string, tel: string) => ({ uname, tel, unreachable: tel.endsWith('7') })
const senderOf = (user: User) => managedBy(user, user.data.ass_manager ? 'association' : 'gp')

/**
 * The people follow from series and index, so asking again gives the same names, and a larger
 * count only appends to them.
 */
const localMembers = (series: string, count: number): SmsMember[] =>
  times(count, (index) => {
    const { name, tel } = madePerson(madeAccount(series, index))
    return { username: name, tel }
  })

const texts = [
  '本周六14时至19时集鸽，请携带参赛卡准时到场。',
  '因司放地大雾，明日开笼时间顺延，请留意通知。',
  '秋季赛奖金已开始发放，请核对账户。',
]

const accountsOf = kept(() => new Map<string, { quota: number; signature: string; messages: Message[] }>())

/**
 * The first call for a sender creates the account with a quota of 30 and 23 past messages. Later
 * calls return the same object, which callers change in place.
 */
export function smsAccountOf(sample: Sample, user: User) {
  const { number, name } = senderOf(user)
  const accounts = accountsOf(sample)
  const signature = `【${name}】`
  // Ids fall from 23 to 1 as the index rises, matching the newest-first order. The ages are 0.6,
  // 3.8, 7 days and so on, long past both steps, so these messages already have a result. Those at
  // index 3, 11 and 19 were refused.
  const earlier = (index: number): Message => ({
    sms_id: `${23 - index}`,
    content: cycle(texts, index) + signature,
    send_time: sample.clock.now() - Math.round((0.6 + index * 3.2) * DAY),
    tels: localMembers('90', cycle([5, 12, 1, 6], index)).map(({ username, tel }) =>
      recipient(username, tel),
    ),
    refusal: index % 8 === 3 ? '短信内容未通过运营商审核' : undefined,
  })
  if (!accounts.has(number)) accounts.set(number, { quota: 30, signature, messages: times(23, earlier) })
  return accounts.get(number)!
}

/**
 * A message scheduled for later has a negative age and so counts as waiting. The refusal is tested
 * before the recipients, so a refused message has failed as a whole, whatever its numbers.
 */
function stateOf(sample: Sample, { send_time, tels, refusal }: Message) {
  const age = sample.clock.now() - send_time
  if (age < SMS_STEP) return GroupSmsState.waiting
  if (age < 2 * SMS_STEP) return GroupSmsState.sending
  if (refusal) return GroupSmsState.failed
  return tels.some(({ unreachable }) => unreachable) ? GroupSmsState.partlyFailed : GroupSmsState.sent
}

/**
 * Searches the sender's own messages only. Ids start from 1 in each account, so an id means
 * nothing without its sender.
 */
const messageOf = ({ sample, user, keys }: SampleRequest) =>
  found(
    smsAccountOf(sample, user).messages.find(({ sms_id }) => sms_id === keys.id),
    108,
  )

function charge({ sample, user }: SampleRequest, recipients: number, content: string) {
  const account = smsAccountOf(sample, user)
  // A long text counts as several messages for each recipient: one that counts as two, sent to 12
  // people, costs 24 of the first 30.
  const cost = recipients * smsCount(content.length)
  // Throws before anything is taken off, so callers must charge before they change a message or
  // the list.
  if (cost > account.quota) throw new Failure(402)
  account.quota -= cost
}

export default {
  routes: {
    'POST gp-groupSms-{page}.html': ({ sample, user, keys }): GroupSmsList => {
      const { quota, signature, messages } = smsAccountOf(sample, user)
      const list = pageOf(messages, keys.page, 20).map((message) => ({
        sms_id: message.sms_id,
        consignee: message.tels
          .slice(0, 5)
          .map(({ uname }) => uname)
          .join('、'),
        person: message.tels.length,
        send_time: message.send_time,
        content: message.content,
        state: stateOf(sample, message),
      }))
      return { sum_usable_sms_num: quota, company_name: signature, list }
    },
    'POST gp-groupSms-buy.html': ({ user }) => senderOf(user) && packages,
    'POST {cate:vexa|gp}-sms.html': ({ sample, user, keys, form }): SmsPackageOrder => {
      managedBy(user, keys.cate === 'vexa' ? 'association' : 'gp')
      const { duration, price } = found(
        packages.find(({ product_id }) => `${product_id}` === form.id),
        108,
      )
      const order = placeOrder(sample, user, {
        name: `短信套餐${duration}条`,
        cents: centsOf(price),
        // The quota grows when the order is paid, not when it is placed.
        onPaid: () => void (smsAccountOf(sample, user).quota += duration),
      })
      const { unique_key, left_amount } = paymentDataOf(order)
      return {
        unique_key,
        pay_amount: price,
        left_amount: yuanText(centsOf(left_amount)),
        out_trade_no: order.out_trade_no,
      }
    },
    'POST gp-groupSms-getMembers.html': ({ sample, user, form }): SmsMember[] => {
      const { kind, number } = senderOf(user)
      if (kind === 'gp') {
        // The clock counts seconds, `Date` wants milliseconds. This year gives 0 and 120 members,
        // last year 1 and 85; an older, future or missing year finds no entry and gives an empty
        // list.
        const yearsAgo = new Date(sample.clock.now() * 1000).getFullYear() - Number(form.year)
        return localMembers(`8${yearsAgo}`, [120, 85][yearsAgo] ?? 0)
      }
      const members = relationsIn(sample, number, 'joined')
      // Type '1' lists the real members. Other types get made-up people, as many as there are
      // members but 64 at most.
      if (form.member_type !== '1') return localMembers('90', Math.min(members.length, 64))
      return members
        .map((member) => personOf(sample, member))
        .map(({ name, tel }) => ({ username: name, tel }))
    },
    'POST gp-groupSms-add.html': (request) => {
      const { sample, user, form } = request
      const { signature, messages } = smsAccountOf(sample, user)
      const tels = Object.values<string>(form.tels ?? []).flatMap((text) => {
        // Recipients arrive as `name(number)`. The name part is greedy, so `Li(B)(1234567)` gives
        // `Li(B)` and 1234567. Text of another form is dropped, and if nothing remains the request
        // ends with 2510.
        const [, uname, tel] = /^(.*)\((\d+)\)$/.exec(text) ?? []
        return tel ? [recipient(uname!, tel)] : []
      })
      const isScheduled = Number(form.type) === SmsSendType.scheduled
      if (!tels.length) throw new Failure(2510)
      if (!isScheduled && Number(form.type) !== SmsSendType.now) throw new Failure(2511)
      if (isScheduled && !Number(form.time)) throw new Failure(2512)
      if (!form.smsContent) throw new Failure(2513)
      // The signature counts towards both the limit of 500 and the cost: with a signature of 10
      // characters, 490 are left for the text.
      const content = form.smsContent + signature
      if (content.length > 500) throw new Failure(2514)
      // Comes after the checks of the form and before the message is stored, so a refused request
      // costs nothing and an unpaid message never enters the list.
      charge(request, tels.length, content)
      const send_time = isScheduled ? Number(form.time) : sample.clock.now()
      // The first message added gets id 24. Ids taken from the length stay unique only while
      // messages are never removed.
      messages.unshift({ sms_id: `${messages.length + 1}`, content, send_time, tels })
    },
    'GET gp-groupSms-detail-{id}.html': (request): GroupSmsDetail => {
      const message = messageOf(request)
      const state = stateOf(request.sample, message)
      // While a message is waiting or being sent nobody counts as failed, not even an unreachable
      // number.
      const hasFailed = (unreachable: boolean) =>
        state === GroupSmsState.failed || (state === GroupSmsState.partlyFailed && unreachable)
      return {
        state,
        send_time: message.send_time,
        content: message.content,
        error_message: message.refusal ? [message.refusal] : [],
        tels: message.tels.map(({ uname, tel, unreachable }) => ({
          uname,
          tel,
          state: hasFailed(unreachable) ? '-1' : '1',
        })),
      }
    },
    'POST gp-gropSms-edit-{id}.html': (request) => {
      const message = messageOf(request)
      if (stateOf(request.sample, message) !== GroupSmsState.partlyFailed) throw new Failure(2510)
      // Only those who failed are charged again. They are picked before the flags are cleared,
      // since afterwards nothing would tell them apart.
      const failed = message.tels.filter(({ unreachable }) => unreachable)
      charge(request, failed.length, message.content)
      for (const one of failed) one.unreachable = false
      // The new time sends the whole message through waiting and sending once more. With no
      // unreachable number left it then ends as sent, and can't be resent.
      message.send_time = request.sample.clock.now()
    },
  },
} satisfies Feature
