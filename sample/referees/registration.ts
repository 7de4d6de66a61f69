/*
 * Takes a user's registration as a referee and leads it through two reviews, the association's and
 * then the national one, called `vexa`. A POST checks the form, stores the record and begins the
 * first review, which a clock job decides later. The panel's scenes reach the same `decide` and
 * can end a review before its job runs. Everything is kept in the user's registration, where
 * status 0 is under way, 1 passed, 2 refused and 3 barred.
 */
import type {
  Experience,
  RefereeRecord,
  RefereeRegistration,
} from '../../src/referees/registration/registration'
import { onGetAssocName } from '../../src/widgets/places/association_table'
import type { User } from '../account/users'
import { keptForUser, type Feature, type Form, type Scene } from '../feature'
import type { Sample } from '../sample'
import { keepDataUrl } from '../uploads'
import { refuse, REVIEW_SECONDS } from './register'

const YEAR = new Date().getFullYear()
const SHORTEST_INTRO = 20

export const registrationOf = keptForUser((): RefereeRegistration => ({
  record: null,
  verify: { name: `${YEAR}年度信鸽裁判员注册登记表`, end_data: `${YEAR + 1}-12-31` },
}))

function checked(form: Form): RefereeRecord {
  // `orientation` is taken out just to keep it from the record; the four lists leave `fields` too
  // and come back joined as `resume`.
  const {
    start_time = [],
    end_time = [],
    resume_level = [],
    resume_intro = [],
    orientation: _,
    ...fields
  } = form
  // The lists run in parallel: entry 0 takes the first item of each, and `start_time` alone sets
  // how many entries there are.
  const resume: Experience[] = start_time.map((start: string, index: number) => ({
    start_time: start,
    end_time: end_time[index],
    level: Number(resume_level[index]),
    intro: resume_intro[index],
  }))
  refuse(
    [!onGetAssocName(form.number), 2405],
    [!['1', '2', '3'].includes(form.level), 2407],
    [!form.image?.startsWith('data:image/jpeg'), 2408],
    [!form.name || form.name.length > 20, 2413],
    [!/^\d{17}[\dX]$/i.test(form.cardid), 2418],
    [!/^\S+@\S+\.\S+$/.test(form.email), 2428],
    [!form.intro || form.intro.length > 500, 2430],
    [resume.some((entry) => entry.end_time < entry.start_time), 2433],
  )
  // The picture is stored only after `refuse` has let the form through, so a refused form leaves
  // no upload behind.
  return { ...(fields as RefereeRecord), image: keepDataUrl(form.image), resume }
}

/** Ends the review that is under way; the national one follows a passed provincial one. */
function decide(sample: Sample, user: User, status: number, auditor_intro = '') {
  const registration = registrationOf(user)
  // At most one level is at 0, because the national review begins only once the association's has
  // become 1.
  const level = (['association', 'vexa'] as const).find((level) => registration[level]?.status === 0)
  if (!level) return false
  const auditor_user = level === 'vexa' ? '沈若川' : '周立新'
  // This must be a new object: the job set by `begin` recognises its review by identity.
  registration[level] = { status, auditor_user, auditor_time: sample.clock.now(), auditor_intro }
  if (level === 'association' && status === 1) begin(sample, user, 'vexa')
  return true
}

function begin(sample: Sample, user: User, level: 'association' | 'vexa') {
  const registration = registrationOf(user)
  const review = (registration[level] = { status: 0 })
  sample.clock.after(REVIEW_SECONDS, () => {
    // A scene may have ended this review, and a new submission may have begun another. Either puts
    // a different object here, so the old job must not decide anything.
    if (registration[level] !== review) return
    // Only the association's review looks at the length: 19 characters are refused, 20 pass.
    if (level === 'vexa' || registration.record!.intro.length >= SHORTEST_INTRO) decide(sample, user, 1)
    else decide(sample, user, 2, `个人简历过于简单，请补充至${SHORTEST_INTRO}字以上`)
  })
}

const decision = (label: string, status: number, reason?: string): Scene => ({
  label,
  play: (sample, user) =>
    user && decide(sample, user, status, reason)
      ? '已处理，重新打开裁判登记可见'
      : '当前账号没有审核中的裁判登记',
})

export default {
  routes: {
    'GET referee-verify.html': ({ user }) => registrationOf(user),
    'POST referee-verify.html': ({ sample, user, form }) => {
      const registration = registrationOf(user)
      const statuses = [registration.association?.status, registration.vexa?.status]
      // A review under way is tested before 2402, since its record has no status 2 either. Only a
      // refusal opens the way to another submission: 1 and 2 may send again, while 1 and 1, or a
      // lone 3, get 2402.
      refuse(
        [user.data.ass_manager, 2404],
        [statuses.includes(0), 2403],
        [registration.record && !statuses.includes(2), 2402],
      )
      // `checked` runs before anything is assigned, so a faulty form leaves the old registration
      // whole. Clearing `vexa` removes an earlier national refusal, which would otherwise stand
      // beside the new review.
      Object.assign(registration, { record: checked(form), vexa: undefined })
      begin(sample, user, 'association')
      return registration
    },
  },
  scenes: {
    裁判: {
      'referee-review-passed': decision('裁判登记：通过本级审核', 1),
      'referee-review-refused': decision('裁判登记：不通过', 2, '执裁经历与档案不符，请核对后重新提交'),
      'referee-review-barred': decision('裁判登记：永久拒绝', 3, '登记材料不实'),
    },
  },
} satisfies Feature
