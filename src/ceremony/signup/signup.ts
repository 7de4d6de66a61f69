/*
 * Decides whether the signup form may open, and holds what the form then works with. `blankSignup`
 * gives its state, from which `totalOf` reckons the price, `checksOf` finds what is missing and
 * `bodyOf` makes the fields to send. The number of people isn't stored: it is the length of
 * `boarders`, so the price and the sent number agree.
 */
import { GetFromData } from '@/core/from_data'
import { addMoney, multiplyMoney, type Amount } from '@/core/money'
import { get } from '@/core/server'
import { getJsonLength } from '@/core/settings'
import { isPhoneNumber } from '@/core/validators'
import { openPage } from '@/navigation/openers/common'
import { isAtLimit, type ActivityDetail } from '@/news/activities/activity'
import type { EventName } from '@/runtime'
import { lastOrderFor } from '@/wallet/payment/last_orders'
import { refuses } from '@/widgets/answers/up_to_date'

export const OPEN = 3

export interface ConferenceDetail extends ActivityDetail {
  /** Yuan a person. */
  signup_price?: Amount
  hotel_price?: Amount
}

export interface SignupTerms {
  SignupUniqueKey: string
  SignupPrice?: Amount
  HotelPrice?: Amount
}

/** One that is unpaid counts as made: the form leads on to its order. */
export async function openSignupForm(terms: SignupTerms, made: ActivityDetail, refreshEvent: EventName) {
  const { SignupUniqueKey } = terms
  // It looks at `made` when it is called, not when it is defined, so an answer that `read` has
  // stored in the meantime counts. An order known for this key lifts the limit.
  const obstacle = () => isAtLimit(made) && !lastOrderFor(SignupUniqueKey) && '报名次数达到上限'
  async function read() {
    const path = `activity-detail-${SignupUniqueKey}.html`
    const reply = await get<ActivityDetail>(path, { expect: ['status'], waiting: false })
    // After a failed request the detail that was handed in stays in force.
    if (reply.ok) made = reply.data
    return reply.ok
  }
  if (await refuses(obstacle, read)) return
  const FromData = GetFromData('ceremony_signup', refreshEvent)
  openPage('ban_jiang/ceremony_signup_info_main', { ...terms, FromData })
}

const blankInvoice = () => ({
  invoice_title: '',
  invoice_number: '',
  invoice_contact: '',
  invoice_account: '',
  invoice_content: '会议费',
  invoice_name: '',
  invoice_tel: '',
  invoice_address: '',
})

export interface AwardSignupRecord {
  name?: string
  tel?: string
  number?: number | string
  amount?: Amount
  time?: number
  /** With it the tickets are collected. */
  code?: string
  address?: string
  hotel?: { boarder?: string }[] | null
  invoice?: Partial<ReturnType<typeof blankInvoice> & { invoice_amount: Amount }> | null
}

/**
 * A single digit in the code makes the record paid. An empty or missing code has none, and neither
 * has null, which is tested as the text 'null'.
 */
const isUnpaid = ({ code = '' }: AwardSignupRecord) => !/\d/.test(code)

/** The server names no order in its records, and the phone knows only the last one: of several it could be any. */
export const canBePaid = (
  record: AwardSignupRecord,
  all: AwardSignupRecord[],
  { SignupUniqueKey }: SignupTerms,
) => isUnpaid(record) && all.filter(isUnpaid).length === 1 && Boolean(lastOrderFor(SignupUniqueKey))

export const hasInvoice = ({ invoice }: AwardSignupRecord) => getJsonLength(invoice) > 0

/**
 * Each call builds new objects, so two forms never share their `boarders` or `invoice`.
 */
export const blankSignup = () => ({
  name: '',
  tel: '',
  state: 0,
  city: 0,
  /** A name for each person, also without lodging. */
  boarders: [''],
  lodges: true,
  wantsInvoice: false,
  invoice: blankInvoice(),
})
type Signup = ReturnType<typeof blankSignup>

export const priceOf = ({ SignupPrice, HotelPrice }: SignupTerms, lodges: boolean) =>
  addMoney(SignupPrice, lodges ? HotelPrice : 0)

/**
 * With a signup price of 100 and a hotel price of 50, two people pay 300 with lodging and 200
 * without.
 */
export const totalOf = (terms: SignupTerms, { lodges, boarders }: Signup) =>
  multiplyMoney(priceOf(terms, lodges), boarders.length)

/**
 * The boolean of a pair is true when its check fails. Names may stay empty without lodging, but
 * their number still counts for the price.
 */
export const checksOf = ({
  name,
  tel,
  city,
  boarders,
  lodges,
  wantsInvoice,
  invoice,
}: Signup): [boolean, string][] => [
  [!name, '请输入姓名'],
  [!tel, '请输入手机号'],
  [!isPhoneNumber(tel), '手机号码格式错误'],
  [!city, '请选择地区'],
  [lodges && boarders.includes(''), '请填写住宿人员名称'],
  [wantsInvoice && !invoice.invoice_title, '请输入发票抬头'],
  [wantsInvoice && !invoice.invoice_name, '请输入收件人姓名'],
  [wantsInvoice && !invoice.invoice_tel, '请输入收件人手机号'],
  [wantsInvoice && !invoice.invoice_address, '请输入收件人详细地址'],
]

/**
 * Lodging and invoice go as 1 or 0. Spreading `false` adds no fields, so the names and the
 * invoice's details are left out unless they were chosen, while `number` is sent either way.
 */
export const bodyOf = ({ name, tel, state, city, boarders, lodges, wantsInvoice, invoice }: Signup) => ({
  name,
  tel,
  number: boarders.length,
  hotel: Number(lodges),
  invoice: Number(wantsInvoice),
  state,
  city,
  region: 0,
  ...(lodges && { boarder: boarders }),
  ...(wantsInvoice && invoice),
})
