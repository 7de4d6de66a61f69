/*
 * Lets a user subscribe to a reminder of a session or a lot: the scene picks the moment and the
 * text, a mark is kept with the user for remindOffer to read, and the sample's clock sends the
 * push.
 */
import { Failure, type Feature } from '../feature'
import { found, MINUTE } from '../kit'
import type { Sample } from '../sample'
import { sendPush } from '../shell/push'
import { lotOf, remindersOf } from './house'
import { sessionOf } from './sessions'

function reminderOf(sample: Sample, scene: string, key: string) {
  if (scene === '1') {
    const { name, start, firstEnd, gap } = found(sessionOf(key), 1500)
    // Before the start it is the start; afterwards one gap before the first lot's end, where
    // topicInfo begins to report the closing.
    const at = sample.clock.now() < start ? start : firstEnd - gap
    return { at, type: 53, title: '开拍提醒', content: `您订阅的${name}开拍了` }
  }
  const { name, start, end, closed } = found(lotOf(sample, key), 1130)
  if (closed) throw new Failure(1122)
  if (scene === '2') return { at: start, type: 16, title: '开拍提醒', content: `${name}开拍了` }
  if (scene === '3')
    return { at: end - 10 * MINUTE, type: 16, title: '现场开拍提醒', content: `${name}即将现场开拍` }
  return { at: end - 20 * MINUTE, type: 16, title: '结拍提醒', content: `${name}即将结拍` }
}

export default {
  routes: {
    'POST remind-subscribe-{scene:1|2|3|4}-{key}.html': ({ sample, keys, user }) => {
      const { scene = '', key = '' } = keys
      const { at, type, ...texts } = reminderOf(sample, scene, key)
      // A second request ends here, so the push is not scheduled twice.
      if (remindersOf(user).has(`${scene} ${key}`)) return
      remindersOf(user).add(`${scene} ${key}`)
      const remind = () =>
        sendPush(sample, user.data.account, { ...texts, target: { type, unique_key: key } })
      // A moment already past becomes 5 seconds from now: scene 4 on a lot with 8 minutes left
      // would fall 12 minutes ago.
      sample.clock.at(Math.max(at, sample.clock.now() + 5), remind)
    },
  },
} satisfies Feature
