/*
 * Answers the login, phone proof, record sync and logout requests of one sample. The session
 * carries the state from request to request: the SMS routes leave a captcha in it, a password
 * login of an association leaves proving, and login sets account. A captcha must therefore be
 * requested before the route that checks it. Refusals are thrown as Failure with a numeric code.
 */
import { createDecipheriv } from 'node:crypto'
import type { LoginAnswer, UserSyncAnswer } from '../src/core/login'
import { Failure, type Routes, type Sample, type Session } from './sample'
import type { User } from './users'

/** The code of every SMS that the sample association sends. */
export const SAMPLE_CAPTCHA = '1234'

export function account(sample: Sample): Routes {
  const byName = (name = '') => sample.users.find(({ data }) => data.account === name || data.tel === name)

  function login(session: Session, user: User): LoginAnswer {
    session.account = user.data.account
    user.failedLogins = 0
    // The records that user-sync sends as activity go out under the name ticket in a login answer.
    const { activity, ...records } = recordsOf(user)
    return { ...records, ticket: activity, login_code: user.loginCode, level_control: 1 }
  }

  return {
    'POST login-sms.html': ({ form, session }) => {
      if (session.account) throw new Failure(301)
      if (!byName(form.tel)) throw new Failure(315)
      session.captcha = { code: SAMPLE_CAPTCHA, tel: form.tel! }
    },

    'POST passport-login.html': ({ form, session }) => {
      const user = byName(form.account)
      if (!user) throw new Failure(315)
      if (form.captcha !== undefined) {
        checkCaptcha(session, form.captcha, user.data.tel)
        return login(session, user)
      }
      // This stands before the password is read, so after five failures even the right password
      // gets 344. A captcha login returns earlier and sets the count back to 0.
      if (user.failedLogins >= 5) throw new Failure(344)
      const password = decrypted(session, form.password ?? '')
      if (password === user.loginCode) return login(session, user)
      if (password !== user.password) {
        // The fifth wrong password in a row raises the count from 4 to 5 and is already answered
        // with 344 instead of 316.
        user.failedLogins++
        throw new Failure(user.failedLogins >= 5 ? 344 : 316)
      }
      // An association's account proves its phone as well.
      if (user.data.ass_manager) {
        session.proving = user.data.account
        throw new Failure(235, { tel: user.data.tel })
      }
      return login(session, user)
    },

    'POST personal-tel-verify-captcha.html': ({ session }) => {
      const user = byName(session.proving)
      if (!user) throw new Failure(300)
      session.captcha = { code: SAMPLE_CAPTCHA, tel: user.data.tel }
    },

    'POST personal-tel-verify.html': ({ form, session }) => {
      const user = byName(session.proving)
      if (!user) throw new Failure(300)
      checkCaptcha(session, form.captcha, user.data.tel)
      return login(session, user)
    },

    'GET user-sync.html': ({ session }): UserSyncAnswer => recordsOf(sample.userOf(session)),

    'POST passport-logout.html': ({ session }) => {
      session.account = undefined
    },
  }
}

function recordsOf(user: User): UserSyncAnswer {
  return {
    user: user.data,
    house: user.house,
    express: {},
    order: { wait: 1, payed: 2, send: 1 },
    coupon: { allow: 3 },
    activity: { ticket: 2, prize: 1 },
    credit: { credit: 5000, repayment: 0, count: 0 },
  }
}

export function checkCaptcha(session: Session, code = '', tel?: string) {
  if (!code) throw new Failure(400)
  if (session.captcha?.code !== code || (tel && session.captcha.tel !== tel)) throw new Failure(401)
  // Cleared only on success, so a mistyped code can be entered again but a used one fails with
  // 401.
  session.captcha = undefined
}

/** Passwords travel under the key that the session was given. */
export function decrypted({ passwordKey }: Session, sealed: string): string {
  const { key, iv } = passwordKey
  try {
    // With automatic padding off, the zero bytes that fill the last block stay in the text and are
    // cut off below.
    const decipher = createDecipheriv('aes-128-cbc', key, iv).setAutoPadding(false)
    const text = Buffer.concat([decipher.update(sealed, 'base64'), decipher.final()])
    return text.toString().replace(/\0+$/, '')
  } catch {
    throw new Failure(345)
  }
}
