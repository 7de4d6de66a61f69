import { checkCaptcha, decrypted } from '../account/account'
import { payPasswordOf } from '../account/personal'
import { Failure, keptForUser, type SampleRequest } from '../feature'
import { MINUTE } from '../kit'

const TRIES = 5
const attemptsOf = keptForUser(() => ({ wrong: 0, lockedUntil: 0 }))

/** Money leaves an account only with the SMS code or the pay password, which five wrong ones lock for a while. */
export function checkProof({ sample, session, form, user }: SampleRequest) {
  if (form.password === undefined) {
    if (!form.captcha) throw new Failure(389)
    return checkCaptcha(sample, session, form.captcha, user.data.tel, 390)
  }
  const attempts = attemptsOf(user)
  if (attempts.lockedUntil > sample.clock.now()) throw new Failure(227)
  if (decrypted(session, form.password) === payPasswordOf(user)) return void (attempts.wrong = 0)
  if (++attempts.wrong < TRIES) throw new Failure(228)
  Object.assign(attempts, { wrong: 0, lockedUntil: sample.clock.now() + 10 * MINUTE })
  throw new Failure(227)
}
