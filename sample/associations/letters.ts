/*
 * Holds the letters that members write to their associations, together with the replies. One list
 * serves all associations, and each letter carries the number by which the list route picks its
 * own. A new letter is stored without a reply; a clock callback later fills it in on the same
 * object, so reading the letter again shows it.
 */
import type { Complaint, ComplaintDetail, ComplaintListAnswer } from '../../src/news/complaints/complaint'
import { Failure, kept, type Feature } from '../feature'
import { cycle, DAY, found, pageOf, times } from '../kit'
import { REPLY_TIME, writtenToday } from '../news/complaints/complaints'
import type { Sample } from '../sample'
import { associations } from '../world'
import { associationBy, madeAccount, relationTo } from './relations'
import { EMPTY_ASSOCIATION } from './units'

type Letter = Complaint & ComplaintDetail & { number: string }

const matters = [
  ['明年的足环何时开始预订', '想提前安排配对，请问明年的统一足环什么时候可以预订，每人限订多少枚？'],
  ['建议增设一个集鸽点', '城北的会员到集鸽点要一个多小时，鸽子在路上很受罪，能否增设一处？'],
  ['鸽舍搬迁后如何变更坐标', '我的鸽舍上个月搬了地方，请问重新测量坐标需要办哪些手续？'],
] as const

const replyOf = (name: string) =>
  `<p>您好！来信已经收到，秘书处将在五个工作日内与您电话联系，具体安排请留意<b>协会公告</b>。</p><p>${name}</p>`

const lettersOf = kept((sample) =>
  associations
    .filter(({ number }) => number !== EMPTY_ASSOCIATION)
    .flatMap(({ number, name, ringCode }) =>
      times(12, (index): Letter => {
        const [title, content] = cycle(matters, index)
        // The index rises with age, from 1.3 days in steps of 4.1. Index 0, the newest of each
        // association, is the one still without a reply.
        return {
          number,
          title,
          content,
          unique_key: `xj${ringCode}${100 + index}`,
          account: madeAccount(ringCode, index),
          create_time: sample.clock.now() - Math.round((1.3 + index * 4.1) * DAY),
          reply: index ? replyOf(name) : '',
        }
      }),
    ),
)

/**
 * Looks through the letters to all associations, so the limit of two a day holds for the account
 * as a whole.
 */
const havedOf = (sample: Sample, account?: string) => writtenToday(sample, lettersOf(sample), account)

export default {
  routes: {
    'GET vexa{number:number}-proposal-{page}.html': ({ sample, keys, session }): ComplaintListAnswer => {
      const { number } = associationBy(keys.number)
      const letters = lettersOf(sample).filter((letter) => letter.number === number)
      return { haved: havedOf(sample, session.account), list: pageOf(letters, keys.page) }
    },
    'GET proposal-detail-{key:xj\\d+}.html': ({ sample, keys }) =>
      found(
        lettersOf(sample).find(({ unique_key }) => unique_key === keys.key),
        2200,
      ),
    'POST vexa{number:number}-proposal-add.html': ({ sample, user, keys, form: { title, content } }) => {
      const { number, name } = associationBy(keys.number)
      const { account } = user.data
      // An application isn't enough: only members may write.
      if (relationTo(sample, user, number)?.state !== 'joined') throw new Failure(2207)
      if (havedOf(sample, account) >= 2) throw new Failure(2201)
      if (!title) throw new Failure(2202)
      if (title.length > 30) throw new Failure(2203)
      if (!content) throw new Failure(2204)
      const all = lettersOf(sample)
      const create_time = sample.clock.now()
      const letter = {
        number,
        title,
        content,
        account,
        create_time,
        unique_key: `xj${all.length}`,
        reply: '',
      }
      // The key was built from the length before this insertion. New letters go to the front to
      // keep the newest first.
      all.unshift(letter)
      // The callback must change the very object in the list; with a copy stored there, the reply
      // would never show.
      sample.clock.after(REPLY_TIME, () => (letter.reply = replyOf(name)))
    },
  },
} satisfies Feature
