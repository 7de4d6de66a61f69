/*
 * Takes a user through applying to run lives: uploads, a code by SMS, the application and its
 * verdict. The state is one record per user from `applicantOf`, which goes from no review to
 * pending and then to passed or refused; the scenes give the verdict. `checkAccepted` lets other
 * code demand a passed review.
 */
import type { LiveApplyReview } from '../../../src/live/manage/apply/pages'
import { checkCaptcha, sendCaptcha } from '../../account/account'
import type { User } from '../../account/users'
import { Failure, keptForUser, type Feature, type Form, type Scene } from '../../feature'
import { found, menuItem } from '../../kit'
import { findUpload, keepDataUrl } from '../../uploads'
import { lofts } from '../../world'

/** Has been accepted from the start, and has run many lives. */
export const ORGANISER = lofts[0]!.manager

const [PENDING, PASSED, REFUSED] = [0, 1, 2] as const

export const applicantOf = keptForUser((user): { review?: LiveApplyReview; form?: Form } =>
  user.data.account === ORGANISER ? { review: { review: true, status: PASSED } } : {},
)

export function checkAccepted(user: User) {
  // No application and a refused one both end with 1924; a pending one ends with 1923.
  const { status } = found(applicantOf(user).review, 1924)
  if (status !== PASSED) throw new Failure(status === PENDING ? 1923 : 1924)
}

/** Ends the request with the code of the first check that fails. */
export function refuseFirst(...checks: [failed: unknown, code: number][]) {
  // The arguments are all evaluated before the call, so an earlier failure does not shield a later
  // check: hence `form.team_name?.length`. Their order decides which code the user gets.
  const failure = checks.find(([failed]) => failed)
  if (failure) throw new Failure(failure[1])
}

const isPhoneNumber = (tel: string) => /^1[3-9]\d{9}$/.test(tel)
const isUploaded = (address = '') => Boolean(findUpload(address.split('/static/uploads/')[1] ?? ''))

const verdict = (label: string, status: 1 | 2, opinion = ''): Scene => ({
  label,
  play(_sample, user) {
    const review = user && applicantOf(user).review
    // Only a pending review takes a verdict, so a decided one cannot be overturned here.
    if (review?.status !== PENDING) return '当前账号没有待审核的直播申请'
    Object.assign(review, { status, opinion })
    return `直播申请：${label}`
  },
})

export default {
  routes: {
    'GET live-examine.html': ({ user }): LiveApplyReview => {
      const review = found(applicantOf(user).review, 1924)
      // The copy is taken before `review` is updated. After a pass, the first answer still has
      // `review` false and the next has it true; swapping the lines would lose that first answer.
      const answer = { ...review }
      review.review = review.status === PASSED
      return answer
    },
    'POST live-upload-{kind:logo|hold|front|back|cover}.html': ({ sample, session, form }) => {
      sample.userOf(session)
      return { url: keepDataUrl(found(form.myfile, 108)) }
    },
    'POST live-open-sms.html': ({ sample, session, form }) => {
      refuseFirst([!session.account, 300], [!isPhoneNumber(form.tel), 1926])
      sendCaptcha(sample, session, form.tel)
    },
    'POST live-open.html': ({ sample, session, user, form }) => {
      const applicant = applicantOf(user)
      // A refused applicant gets past the first two checks and may apply again.
      refuseFirst(
        [applicant.review?.status === PENDING, 1923],
        [applicant.review?.status === PASSED, 1933],
        [!form.name, 1925],
        [!form.team_name, 1905],
        [form.team_name?.length > 30, 1906],
        [!/^\d+$/.test(form.people_num), 1927],
        [!isPhoneNumber(form.tel), 1926],
        [!form.introduce, 1928],
        [!isUploaded(form.hold), 1930],
        [!isUploaded(form.front) || !isUploaded(form.back), 1932],
      )
      checkCaptcha(sample, session, form.captcha, form.tel)
      // A new object replaces the old review, so the opinion from an earlier refusal goes with it.
      applicant.review = { review: false, status: PENDING }
      applicant.form = form
    },
  },
  home: { nav: [menuItem('我要直播', 'live', 1080)] },
  scenes: {
    直播申请: {
      'live application passed': verdict('审核通过', PASSED),
      'live application refused': verdict('审核不通过', REFUSED, '身份证照片不清晰，请重新拍摄后提交。'),
    },
  },
} satisfies Feature
