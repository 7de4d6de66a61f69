/*
 * Holds the data shapes and rules of a referee's registration, with no state of its own. formOf()
 * turns a server record, or else the account's own data, into a form of strings without the photo,
 * which photoAsData() can supply. checksOf() pairs conditions with messages, and bodyOf() flattens
 * the form into request fields. On the way back, the statuses of two reviews become one overall
 * state or a list of reviews with reasons.
 */
import { imageObjToBase64 } from '@/core/device'
import { getAccountInfoData } from '@/core/user_records'
import { isPhoneNumber } from '@/core/validators'
import { fetchPicture } from '@/widgets/pictures/fetch_picture'

type Code = number | string

export interface Experience {
  start_time: string
  end_time: string
  level: Code
  intro: string
}

export interface RefereeRecord {
  /** Of the provincial association that reviews it. */
  number: string
  /** A path on the image server; in the form, the photo itself. */
  image: string
  level: Code
  approval_time: string
  name: string
  /**
   * bodyOf() sends the form's keys as they are spelled here, so another spelling would change the
   * request.
   */
  birday: string
  gender: string
  cardid: string
  education: Code
  nation: string
  tel: string
  work: string
  state: Code
  city: Code
  address: string
  lang: string
  email: string
  intro: string
  resume?: Experience[] | null
}

export interface RefereeReview {
  status?: Code | null
  auditor_user?: string
  auditor_time?: number
  auditor_intro?: string
}

export interface RefereeRegistration {
  record: RefereeRecord | null
  association?: RefereeReview | null
  vexa?: RefereeReview | null
  verify?: { name?: string; end_data?: string }
}

export type RegistrationForm = RefereeRecord & { resume: Experience[] }

export const MOST_EXPERIENCES = 10

/**
 * The values are codes, not positions: 5 is followed by 7.
 */
export const educations = [
  { value: 1, text: '初中' },
  { value: 2, text: '高中' },
  { value: 3, text: '中专' },
  { value: 4, text: '专科' },
  { value: 5, text: '本科' },
  { value: 7, text: '硕士' },
  { value: 8, text: '博士' },
]

export const genders = [
  { value: 'm', text: '男' },
  { value: 'f', text: '女' },
]

/**
 * These codes are also the indexes into reviewStates, so both must keep the same order.
 */
const [REVIEWING, PASSED, REFUSED, BARRED] = [0, 1, 2, 3]
export const reviewStates = [
  { text: '审核中', color: '#346cb7', icon: 'clock' },
  { text: '已通过', color: 'var(--green)', icon: 'checked' },
  { text: '未通过', color: '#e60012', icon: 'warning' },
  { text: '永久拒绝', color: '#e60012', icon: 'clear' },
]

/**
 * Codes may come as strings, so '1' becomes 1. A missing review or status becomes NaN, which
 * matches no state: neither passed nor refused.
 */
const statusOf = (review?: RefereeReview | null) => Number(review?.status ?? NaN)
const statusesOf = ({ association, vexa }: RefereeRegistration) => [association, vexa].map(statusOf)

/**
 * One refusal among the two reviews is enough; a status of 3 alone doesn't count.
 */
export const mayRegisterAgain = (data: RefereeRegistration) => statusesOf(data).includes(REFUSED)

export function overallState(data: RefereeRegistration) {
  const statuses = statusesOf(data)
  // Both reviews must have passed. With 1 and no second status, the list is [1, NaN], and the
  // whole is still under review.
  if (statuses.every((status) => status === PASSED))
    return { ...reviewStates[PASSED]!, note: `有效时间：${data.verify?.end_data ?? '--'}` }
  // The order of the search is the order of weight: for 2 and 3 it finds 3. Neither code is 0, so
  // `worst` is truthy whenever one was found, and the dots go only to a running review.
  const worst = [BARRED, REFUSED].find((status) => statuses.includes(status))
  const state = reviewStates[worst ?? REVIEWING]!
  return { ...state, text: worst ? state.text : `${state.text}......`, note: '' }
}

/** The national review shows once it has begun. */
export function reviewsOf({ association, vexa }: RefereeRegistration) {
  // The reason may read `review!`, because a missing review has the status NaN and never gets
  // there. A refusal without a text shows a placeholder.
  const shown = (title: string, review?: RefereeReview | null) => ({
    ...review,
    title,
    state: reviewStates[statusOf(review)] ?? reviewStates[REVIEWING]!,
    reason: [REFUSED, BARRED].includes(statusOf(review)) ? review!.auditor_intro || '无' : '',
  })
  const provincial = shown('省级信鸽协会审核状态', association)
  // The provincial review must have passed, too. A national status of 0 counts as begun, null or
  // undefined doesn't.
  const hasNational = statusOf(association) === PASSED && vexa?.status != null
  return hasNational ? [provincial, shown('Vexa协会审核状态', vexa)] : [provincial]
}

export const emptyExperience = (): Experience => ({ start_time: '', end_time: '', level: '', intro: '' })

/** In the order in which they are sent. */
const FIELDS = [
  'number',
  'level',
  'approval_time',
  'name',
  'birday',
  'gender',
  'cardid',
  'nation',
  'education',
  'tel',
  'work',
  'state',
  'city',
  'region',
  'address',
  'lang',
  'email',
  'intro',
  'image',
] as const

/** What the app knows of whoever registers for the first time. */
function ownData() {
  const { name, birthday, gender, origin_cardid, tel, mail } = getAccountInfoData()
  return { name, birday: birthday, gender, cardid: origin_cardid, tel, email: mail }
}

/** Without the photo, which has to be fetched. */
export function formOf(record?: RefereeRecord | null): RegistrationForm {
  // The record's image is a path, whereas the form holds the photo's data, so the path must not
  // get into the form.
  const given: Record<string, unknown> = { ...(record ?? ownData()), image: '' }
  // Null and missing values become '', and numbers become strings: a level of 3 is '3', a city of
  // 0 is '0'.
  const texts = Object.fromEntries(FIELDS.map((key) => [key, `${given[key] ?? ''}`]))
  // The entries are copied, so that editing the form leaves the record as it was. Those beyond the
  // tenth are dropped.
  const resume = (record?.resume ?? []).slice(0, MOST_EXPERIENCES).map((entry) => ({ ...entry }))
  return {
    ...(texts as Record<(typeof FIELDS)[number], string>),
    ...(record && { gender: record.gender === 'm' ? 'm' : 'f' }),
    resume: resume.length ? resume : [emptyExperience()],
  }
}

/**
 * An entry left wholly blank is partial as well, so the one that formOf() adds has to be filled
 * in.
 */
const isPartial = ({ start_time, end_time, level, intro }: Experience) =>
  !(start_time && end_time && level && intro)

/**
 * The order matters to whoever shows the first failure: an empty phone number fails both phone
 * checks, and the one for a missing number comes first. State and city go through Number() because
 * '0' is a truthy string.
 */
export const checksOf = (form: RegistrationForm): [failed: boolean, text: string][] => [
  [form.resume.some(isPartial), '工作经历填写不完整'],
  [!form.number, '请选择注册登记协会'],
  [!form.image, '请设置头像'],
  [!form.level, '请选择现级别'],
  [!form.approval_time, '请选择批准日期'],
  [!form.name, '请输入姓名'],
  [!form.birday, '请输入出生日期'],
  [!form.gender, '请输入性别'],
  [!form.cardid, '请输入身份证号'],
  [!form.education, '请选择文化程度'],
  [!form.nation, '请输入民族'],
  [!form.tel, '请输入手机号码'],
  [!isPhoneNumber(form.tel), '手机号码格式错误'],
  [!form.work, '请输入现工作单位职务'],
  [!form.address || !Number(form.state) || !Number(form.city), '请输入现住址'],
  [!form.lang, '请输入外语程度'],
  [!form.email, '请输入电子邮件'],
  [!form.intro, '请输入个人简历'],
]

export function bodyOf(form: RegistrationForm) {
  // Each entry is spread over four indexed keys: the second one's start goes out as start_time[1].
  const entries = form.resume.flatMap(({ start_time, end_time, level, intro }, index) => [
    [`start_time[${index}]`, start_time],
    [`end_time[${index}]`, end_time],
    [`resume_level[${index}]`, level],
    [`resume_intro[${index}]`, intro],
  ])
  // The form has no region, so a fixed 0 is sent for it.
  const fields = FIELDS.map((key) => [key, key === 'region' ? 0 : form[key]])
  // Chosen pictures are upright.
  return Object.fromEntries([...fields, ['orientation', 1], ...entries]) as Record<string, Code>
}

/** A picture of the image server as it is sent; empty when it can't be loaded. */
export async function photoAsData(address: string): Promise<string> {
  try {
    const image = Object.assign(new Image(), { src: await fetchPicture(address) })
    // The picture must be decoded before it can be converted. A failure of any of the three steps
    // ends in the empty string.
    await image.decode()
    return imageObjToBase64(image)
  } catch {
    return ''
  }
}
