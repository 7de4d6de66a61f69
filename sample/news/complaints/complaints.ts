/*
 * Serves the list, the details and the sending of complaints. Each sample starts with 23 generated
 * ones, which already have a reply; new ones go in front with an empty reply, and a clock callback
 * fills it in after REPLY_TIME. The daily limit is not stored but counted from the list on each
 * request.
 */
import type { Complaint, ComplaintDetail, ComplaintListAnswer } from '../../../src/news/complaints/complaint'
import { Failure, kept, type Feature } from '../../feature'
import { cycle, dayNumber, found, MINUTE, pageOf, times } from '../../kit'
import type { Sample } from '../../sample'
import { daysFromNow, goods, lofts, people, picture, races } from '../../world'

export const REPLY_TIME = 2 * MINUTE

/**
 * The title can come from a member's form and ends up inside markup, so its "<" is escaped.
 */
const replyTo = (title: string) =>
  `<p>尊敬的会员：</p><p>您反映的“${title.replaceAll('<', '&lt;')}”已转交有关单位核实，处理结果将在七个工作日内电话告知。</p>
  <p>如需补充材料，请致电<a href="tel:010-85550315">010-85550315</a>。感谢您对协会工作的支持。</p>`

/**
 * The third entry is the kind of picture that goes with the matter; complaintsOf hands it to
 * picture.
 */
const matters: ((index: number) => [title: string, content: string, picture: string])[] = [
  (index) => [
    `${cycle(lofts, index).name}奖金发放迟缓`,
    '规程写明决赛后十五天内发放奖金，至今已过一个月，多次致电没有明确答复，请协会协助了解。',
    'loft',
  ],
  (index) => [
    `${cycle(goods, index).name}包装破损`,
    '收到货时外包装已经破损，里面的商品受潮。联系商家后只同意补偿运费，希望能够退换。',
    'goods',
  ],
  (index) => [
    `建议${cycle(races, index).name}公开司放视频`,
    '希望开笼全程能够直播并保留回放，同时公布司放地的天气实况，让不能到场的鸽友也放心。',
    'race',
  ],
]

const complaintsOf = kept(() =>
  times(23, (index): Complaint & ComplaintDetail => {
    // Keys run down from ts123 to ts101, so the newest has the highest. The first is dated a day
    // and a half back, so none of these counts towards the limit on the day of the start. Picture
    // counts go 3, 0, 1, 2 and repeat.
    const [title, content, kind] = cycle(matters, index)(index)
    return {
      unique_key: `ts${123 - index}`,
      title,
      content,
      account: cycle(people, index + 4).account,
      create_time: daysFromNow(-1.5 - index * 2.3),
      image: times((index + 3) % 4, (number) => picture(kind, index + number)),
      reply: replyTo(title),
    }
  }),
)

/**
 * Counts by calendar day, not by the last 24 hours, so the count starts again when dayNumber
 * changes. The list is a parameter, which lets other lists of the same shape use it.
 */
export const writtenToday = (sample: Sample, written: Complaint[], account?: string) =>
  written.filter(
    (sent) => sent.account === account && dayNumber(sent.create_time) === dayNumber(sample.clock.now()),
  ).length
const sentToday = (sample: Sample, account?: string) => writtenToday(sample, complaintsOf(sample), account)

export default {
  routes: {
    'GET proposal-{page}.html': ({ sample, keys, session }): ComplaintListAnswer => ({
      haved: sentToday(sample, session.account),
      list: pageOf(complaintsOf(sample), keys.page),
    }),
    'GET proposal-detail-{key}.html': ({ sample, keys }) =>
      found(complaintsOf(sample).find(({ unique_key }) => unique_key === keys.key)),
    'POST proposal-add.html': ({ sample, user, form: { title, content, image = [] } }) => {
      const { account } = user.data
      // Comes before the checks of the fields, so a third complaint on one day gets 2335 even when
      // its title is empty.
      if (sentToday(sample, account) >= 2) throw new Failure(2335)
      if (!title) throw new Failure(2202)
      if (!content) throw new Failure(2204)
      const all = complaintsOf(sample)
      // Continues the keys of the start: 101 + 23 gives ts124. The length must be read before the
      // unshift, and entries must not be removed, or a key would come up twice.
      const unique_key = `ts${101 + all.length}`
      const complaint = {
        unique_key,
        title,
        content,
        image,
        account,
        create_time: sample.clock.now(),
        reply: '',
      }
      all.unshift(complaint)
      // The list holds this same object, so setting the reply here is enough for the detail route
      // to show it.
      sample.clock.after(REPLY_TIME, () => (complaint.reply = replyTo(title)))
    },
  },
} satisfies Feature
