import { inboxOf, topicOf } from '../../../sample/follow/messages'
import { listenersOf } from '../../../sample/live/broker'
import { eventually, type TestPhone } from '../phone'

/** Has conversations of every style. */
export const FANCIER = '10026001'
export const OTHER = '10026002'

/** The receiver listens, and has stored all that waited. */
export const received = ({ sample }: TestPhone, account = FANCIER) =>
  eventually(() => [
    listenersOf(sample, topicOf(account)),
    inboxOf(sample.findUser(account)!).waiting.size,
  ]).toEqual([1, 0])

/** For a phone that is logged in: the receiver lives in the home page. */
export async function startReceiver(phone: TestPhone, account = FANCIER) {
  await phone.open('vexa_home')
  await received(phone, account)
}
