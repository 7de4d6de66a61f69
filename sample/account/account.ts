/*
 * Handles the life of an account: login, registration, real name, new password or phone,
 * cancelling, and recovery of a lost password. Most flows take several requests and keep their
 * progress in the session, as captcha, proving or recovery, so the sending route has to come
 * before the verifying one. Handlers check the whole form first and change the user last, because
 * a thrown Failure undoes nothing. Login and registration both end in login, which answers with
 * the records that the features contribute.
 */
import { createDecipheriv, randomUUID } from 'node:crypto'
import type { Prize, RegistrationAnswer } from '../../src/account/login/registration'
import type { FindPasswordAnswer } from '../../src/account/recovery/password_recovery'
import type { LoginAnswer, UserSyncAnswer } from '../../src/core/login'
import { Failure, kept, type Feature, type Form } from '../feature'
import { mainOf, relate } from '../associations/relations'
import type { Sample, Session } from '../sample'
import { hasPast, type User } from './users'
import { giftCoupons, shownCoupon } from '../wallet/coupons'
import { takeCreditTip } from '../wallet/credit'
import { associations, checkDigit } from '../world'

/** Every code that the sample association sends by SMS or e-mail. */
export const SAMPLE_CAPTCHA = '1234'
const CAPTCHA_MINUTES = 5

/** Every fancier of old has answered the security questions 1, 4 and 7 with these. */
export const SAMPLE_ANSWERS = ['周秀兰', '昌平', '小灰']

/**
 * Cancelled users stay in sample.users and are merely marked here. Their phone numbers therefore
 * still count as taken in freeNumber.
 */
const cancelledOf = kept(() => new Set<User>())

const byName = (sample: Sample, name = '') =>
  sample.users.find(({ data }) => data.account === name || data.tel === name)

/**
 * Entry point for names typed by a visitor: 315 if nobody has the account or phone number, 222 if
 * the user has cancelled.
 */
export function knownUser(sample: Sample, name?: string): User {
  const user = byName(sample, name)
  if (!user) throw new Failure(315)
  if (cancelledOf(sample).has(user)) throw new Failure(222)
  return user
}

/**
 * Shared end of password, captcha and phone proof logins and of registration. It resets the failed
 * logins, so the limit of five counts failures since the last success.
 */
export function login(sample: Sample, session: Session, user: User): LoginAnswer {
  session.account = user.data.account
  user.failedLogins = 0
  const { activity, ...records } = recordsOf(sample, user)
  return {
    ...records,
    ticket: activity,
    login_code: user.loginCode,
    level_control: 1,
    credit_tip: takeCreditTip(user),
  }
}

/**
 * Builds the user without adding it to the sample; the caller does that. Without a password
 * argument the user gets a random one that no answer reveals, which leaves the SMS code, the login
 * code or a recovery as the ways in.
 */
export function newUser(sample: Sample, tel: string, password: string = randomUUID()): User {
  // With 12 users the next account is 10027013. New numbers stay distinct only while users are
  // added before the next call and nobody is taken out of the list.
  const account = String(10027001 + sample.users.length)
  return {
    data: { account, tel, nickname: `会员${tel.slice(-4)}`, level: { level: 0, title: '青铜会员' } },
    house: {},
    password,
    loginCode: `code-${account}`,
    failedLogins: 0,
  }
}

/** A phone number that no account has. */
function freeNumber(sample: Sample, tel = ''): string {
  // Eleven digits, the first a 1 and the second from 3 to 9. The form is checked before the
  // lookup, so a malformed number gets 314 and never 312.
  if (!/^1[3-9]\d{9}$/.test(tel)) throw new Failure(314)
  if (byName(sample, tel)) throw new Failure(312)
  return tel
}

function setRealName(sample: Sample, { data }: User, { name, cardid = '', gender, birthday }: Form) {
  // A form with both gender and birthday is taken as a permit of 8 to 11 letters or digits. Any
  // other must bring an 18-character identity number, from which both values are read.
  const isPermit = Boolean(gender && birthday)
  if (!name) throw new Failure(305)
  if (!(isPermit ? /^[a-z\d]{8,11}$/i : /^\d{17}[\dx]$/i).test(cardid)) throw new Failure(328)
  // The pattern above admits a small x at the end, hence the upper case before comparing it with
  // the check digit.
  if (!isPermit && checkDigit(cardid) !== cardid[17]!.toUpperCase()) throw new Failure(328)
  // The user's own data is left out, so authenticating again with the same number isn't refused as
  // a duplicate.
  if (sample.users.some((other) => other.data !== data && other.data.origin_cardid === cardid))
    throw new Failure(329)
  // Reached after all checks, so a refused form leaves the data as it was. In an identity number,
  // characters 7 to 14 are the birthday (19900307 becomes 1990-03-07) and an odd 17th digit gives
  // 'm'. The masked cardid keeps the first four and last two characters.
  Object.assign(data, {
    name,
    origin_cardid: cardid,
    cardid: cardid.replace(/^(.{4}).*(.{2})$/, '$1******$2'),
    gender: isPermit ? gender : Number(cardid[16]) % 2 ? 'm' : 'f',
    birthday: isPermit ? birthday : cardid.replace(/^.{6}(.{4})(..)(..).*/, '$1-$2-$3'),
  })
}

/** The user who has named the account at the start of the recovery. */
function recovering(sample: Sample, { recovery }: Session): User {
  const user = byName(sample, recovery?.account)
  if (!user) throw new Failure(343)
  return user
}

export default {
  routes: {
    'POST login-sms.html': ({ sample, form, session }) => {
      if (session.account) throw new Failure(301)
      // The code goes to the phone number on record, not to what was typed, so an account name
      // works in this field too.
      sendCaptcha(sample, session, knownUser(sample, form.tel).data.tel)
    },

    'POST passport-login.html': ({ sample, form, session }) => {
      const user = knownUser(sample, form.account)
      // The mere presence of the field chooses this way; an empty captcha ends in 400 and doesn't
      // fall back to the password. Neither failedLogins nor its limit matters here.
      if (form.captcha !== undefined) {
        checkCaptcha(sample, session, form.captcha, user.data.tel)
        return login(sample, session, user)
      }
      // The limit is tested before decrypting, so from the fifth failure on the right password is
      // refused as well, until a captcha login or a recovery resets the count.
      if (user.failedLogins >= 5) throw new Failure(344)
      const password = decrypted(session, form.password ?? '')
      if (password === user.loginCode) return login(sample, session, user)
      if (password !== user.password) {
        user.failedLogins++
        throw new Failure(user.failedLogins >= 5 ? 344 : 316)
      }
      // An association's account proves its phone as well.
      if (user.data.ass_manager) {
        // The session isn't logged in yet. It just remembers whose phone is to be proved, and the
        // two personal-tel-verify routes go on from there.
        session.proving = user.data.account
        throw new Failure(235, { tel: user.data.tel })
      }
      return login(sample, session, user)
    },

    'POST personal-tel-verify-captcha.html': ({ sample, session }) => {
      const user = byName(sample, session.proving)
      if (!user) throw new Failure(300)
      sendCaptcha(sample, session, user.data.tel)
    },

    'POST personal-tel-verify.html': ({ sample, form, session }) => {
      const user = byName(sample, session.proving)
      if (!user) throw new Failure(300)
      checkCaptcha(sample, session, form.captcha, user.data.tel)
      return login(sample, session, user)
    },

    'GET user-sync.html': ({ sample, user }): UserSyncAnswer => recordsOf(sample, user),

    'POST passport-logout.html': ({ session }) => {
      session.account = undefined
    },

    'POST passport-sms.html': ({ sample, form, session }) =>
      sendCaptcha(sample, session, freeNumber(sample, form.tel)),

    'POST passport-register.html': ({ sample, form, session }): RegistrationAnswer => {
      const tel = freeNumber(sample, form.tel)
      // A quick registration brings neither password nor real name, so newUser makes up a
      // password.
      const user = newUser(sample, tel, form.quick === '1' ? undefined : newPassword(session, form))
      if (form.quick !== '1') setRealName(sample, user, form)
      // Checked last because success uses the code up: a form refused for its password or identity
      // can be sent again with the same code.
      checkCaptcha(sample, session, form.captcha, tel)
      sample.users.push(user)
      // The identity number's leading digits choose the home association. Without a cardid or a
      // matching region there is none, and haveAssociation stays undefined.
      const home = associations.find(({ regionCode }) => form.cardid?.startsWith(regionCode))
      if (home) {
        relate(sample, home.number, user.data.account, 'joined')
        mainOf(user).number = home.number
      }
      return { ...login(sample, session, user), haveAssociation: home?.name, prize: giftPackage() }
    },

    'POST member-authen.html': ({ sample, form, user }) => setRealName(sample, user, form),

    'POST reset.html': ({ form, session, user }) => {
      if (decrypted(session, form.oldpassword ?? '') !== user.password) throw new Failure(346)
      const password = newPassword(session, form)
      // The new password is compared in plain text after it has passed the rules of newPassword,
      // so a malformed one gets 309 or 310 before 347 can arise.
      if (password === user.password) throw new Failure(347)
      user.password = password
      session.account = undefined
    },

    'POST user-bindsms.html': ({ sample, form, session }) => {
      sample.userOf(session)
      sendCaptcha(sample, session, freeNumber(sample, form.tel))
    },

    'POST user-bindtel.html': ({ sample, form, session, user }) => {
      // Tested again although user-bindsms did so, since somebody may have taken the number after
      // the code was sent. The code must also have gone to this very number.
      const tel = freeNumber(sample, form.tel)
      checkCaptcha(sample, session, form.captcha, tel)
      user.data.tel = tel
      session.account = undefined
    },

    'POST user-off.html': ({ sample, session, user }) => {
      cancelledOf(sample).add(user)
      session.account = undefined
      sample.endLogins(user.data.account)
    },

    'POST user-findpwd.html': ({ sample, form, session }): FindPasswordAnswer => {
      const user = knownUser(sample, form.account)
      const { account, tel, mail } = user.data
      // Starting over replaces the earlier recovery, so proof given for one account doesn't carry
      // over to another.
      session.recovery = { account, proven: false }
      // Users without a past have no security questions to offer. The phone number is shown with
      // its fourth to seventh digits starred, and the mail address with two characters before the
      // stars and its domain.
      return {
        question: hasPast(user) ? { question1: '1', question2: '4', question3: '7' } : {},
        tel: tel.replace(/^(\d{3})\d{4}/, '$1****'),
        mail: mail?.replace(/^(.{2})[^@]*/, '$1***'),
      }
    },

    'POST user-findverify-question.html': ({ sample, form, session }) => {
      recovering(sample, session)
      // Answers arrive as answer1 to answer3 and must all match exactly, in the order of
      // SAMPLE_ANSWERS.
      if (SAMPLE_ANSWERS.some((answer, index) => form[`answer${index + 1}`] !== answer))
        throw new Failure(337)
      session.recovery!.proven = true
    },

    'POST user-findsms.html': ({ sample, session }) =>
      sendCaptcha(sample, session, recovering(sample, session).data.tel),
    'POST user-findverify-tel.html': ({ sample, form, session }) => {
      // The argument recovering(...) is evaluated first, so a session without a recovery fails
      // with 343 before the code loses a try.
      checkCaptcha(sample, session, form.captcha, recovering(sample, session).data.tel)
      session.recovery!.proven = true
    },

    'POST user-findmail.html': ({ sample, session }) =>
      sendCaptcha(sample, session, recovering(sample, session).data.mail!),
    'POST user-findverify-mail.html': ({ sample, form, session }) => {
      // A wrong or expired mail code is reported as 342 instead of the default 401; an empty one
      // still gives 400.
      checkCaptcha(sample, session, form.captcha, recovering(sample, session).data.mail, 342)
      session.recovery!.proven = true
    },

    'POST user-findreset.html': ({ sample, form, session }) => {
      const user = recovering(sample, session)
      if (!session.recovery!.proven) throw new Failure(343)
      // A refused password throws here and leaves the proof in place for another attempt. After
      // success the recovery is dropped, so one proof sets one password.
      user.password = newPassword(session, form)
      user.failedLogins = 0
      session.recovery = undefined
    },
  },
} satisfies Feature

/** The user's records, with what the features add to them. */
function recordsOf(sample: Sample, user: User): UserSyncAnswer {
  const records: UserSyncAnswer = {
    user: user.data,
    house: user.house,
    express: {},
  }
  // Features are merged one level deep: two that both add to order share one object, and for the
  // same field the later feature wins. The spread makes a new object, so additions to user don't
  // end up in user.data.
  for (const added of sample.features.map((feature) => feature.records?.(user, sample) ?? {}))
    for (const name of Object.keys(added) as (keyof UserSyncAnswer)[])
      Object.assign(records, { [name]: { ...records[name], ...added[name] } })
  return records
}

const giftPackage = (): Prize[] => giftCoupons.map((offer) => ({ type: 1, ...shownCoupon(offer) }))

export function sendCaptcha(sample: Sample, session: Session, receiver: string) {
  // The clock counts in seconds, so a code lasts 300 of them.
  const expires = sample.clock.now() + CAPTCHA_MINUTES * 60
  // A session holds one code at a time. Sending another replaces the receiver and restores the
  // five tries.
  session.captcha = { code: SAMPLE_CAPTCHA, receiver, expires, triesLeft: 5 }
}

/** A code is good for one use, a few minutes and a few tries. */
export function checkCaptcha(sample: Sample, session: Session, code = '', receiver?: string, failure = 401) {
  const { captcha } = session
  if (!code) throw new Failure(400)
  // A wrong receiver or an expired code costs no try. At the exact second of expiry the code still
  // works.
  if (!captcha || captcha.receiver !== receiver || captcha.expires < sample.clock.now())
    throw new Failure(failure)
  // The count is compared before it drops: tries one to five see 5 down to 1 and are judged by
  // their code, while the sixth sees 0 and fails even with the right one.
  if (captcha.triesLeft-- <= 0 || captcha.code !== code) throw new Failure(failure)
  session.captcha = undefined
}

/** The password that a form sets. */
function newPassword(session: Session, form: Form): string {
  const password = decrypted(session, form.password ?? '')
  // Accepts 8 to 20 printable ASCII characters without spaces. The rule applies to the decrypted
  // text, and so does the comparison with the repetition below.
  if (!/^[!-~]{8,20}$/.test(password)) throw new Failure(309)
  if (decrypted(session, form.repassword ?? '') !== password) throw new Failure(310)
  return password
}

/** Passwords travel under the key that the session was given with its first answer. */
export function decrypted({ passwordKey, hasKey }: Session, sealed: string): string {
  // As long as the session has no key, the text is taken as it came.
  if (!hasKey) return sealed
  const { key, iv } = passwordKey
  try {
    const decipher = createDecipheriv('aes-128-cbc', key, iv).setAutoPadding(false)
    // Without automatic padding, final throws if the data doesn't fill whole 16-byte blocks, which
    // the catch turns into 345.
    const text = Buffer.concat([decipher.update(sealed, 'base64'), decipher.final()])
    return text.toString().replace(/\0+$/, '')
  } catch {
    throw new Failure(345)
  }
}
