/** In-app notices: pop-ups reach who is connected, messages are kept until the app acknowledges them. */
import type { NoticeConfigAnswer, PopupNotice } from '../../src/follow/messages/notice_receiver'
import type { NoticeBody, NoticeSource } from '../../src/follow/messages/notice_store'
import type { InAppMessage } from '../../src/widgets/chat/push_message'
import type { User } from '../account/users'
import { keptForUser, type Feature } from '../feature'
import { cycle, found, HOUR, MINUTE, times } from '../kit'
import { notifyConfig, publish } from '../live/broker'
import { newsArticles } from '../news/articles'
import type { Sample } from '../sample'
import { daysFromNow, goods, lofts, morning, people, picture, releasePlaces } from '../world'

const ALL_TOPIC = 'notice/all'
/**
 * `notify-config.html` gives the phone this same name, so sending under any other would miss it.
 */
export const topicOf = (account: string) => `notice/${account}`

const loft = lofts[0]!
/**
 * The icon of `office` also serves for the pop-ups of `sendPopup`, whoever they are about.
 */
export const senders = {
  office: { type: 1, id: 1, name: '协会通知', icon: picture('menu', 'assoc') },
  mall: { type: 1, id: 2, name: '商城助手', icon: picture('menu', 'mall') },
  races: { type: 1, id: 3, name: '赛事播报', icon: picture('menu', 'race') },
  loft: { type: 2, id: loft.key, name: loft.name, icon: loft.logo },
} satisfies Record<string, NoticeSource>

const articleButton = { name: '阅读全文', type: 1, unique_key: newsArticles[0]!.key }
const loftButton = { name: '进入公棚', type: 19, unique_key: loft.key }

/**
 * The age may be a fraction, such as 0.5 for half an hour; `inboxOf` turns it into a
 * `create_time`.
 */
type Written = [hoursAgo: number, source: NoticeSource, message: NoticeBody]

const welcome: Written = [
  400 * 24,
  senders.office,
  { title: '欢迎使用Vexa协会', content: '协会的通知、赛事动态和订单消息都会发到这里。' },
]

/** Every style of message, and more unread ones than a badge counts. */
const firstFanciers = (): Written[] => [
  welcome,
  ...times(120, (index): Written => {
    // The index runs from the oldest to the latest: 0 falls on `morning(-30)`, and 119 on
    // `morning(-1)` plus 30 minutes, being the fourth place of that day.
    const place = cycle(Object.keys(releasePlaces), index)
    const content = `${place}站已开笼，天气晴，${cycle(['偏北风2级', '东南风3级', '无持续风向'], index)}。`
    // Four places open every morning.
    const opened = morning(-1 - Math.floor((119 - index) / 4)) + (index % 4) * 10 * MINUTE
    // The opening is a point in time, but `Written` wants an age in hours, hence the way back
    // through `daysFromNow(0)`.
    return [(daysFromNow(0) - opened) / HOUR, senders.races, { title: `第${index + 1}站开笼播报`, content }]
  }),
  [
    80,
    senders.mall,
    {
      style: 2,
      title: '您关注的商品有货了',
      content: `${goods[0]!.name}，现价<strong>￥${goods[0]!.price}</strong>。`,
      icon: goods[0]!.picture,
      btn: [{ name: '查看商品', type: 15, unique_key: goods[0]!.key }],
    },
  ],
  [
    26,
    senders.loft,
    {
      style: 1,
      title: '春季收鸽开始',
      icon: picture('banner', 44, '春季收鸽', loft.name),
      btn: [loftButton],
    },
  ],
  [
    2.1,
    senders.loft,
    { style: 2, title: '今日家飞情况', content: '上午家飞90分钟，全部按时归棚。', icon: loft.cover },
  ],
  [
    2,
    senders.loft,
    {
      title: '探视安排',
      content: '<p>本周六<strong>9:00至15:00</strong>开放探视。</p><p>请携带参赛卡，提前一天预约。</p>',
      btn: [loftButton],
    },
  ],
  [0.5, senders.office, { title: newsArticles[0]!.title, content: '详情请见正文。', btn: [articleButton] }],
]

/**
 * Only the first of `people` starts with messages; any other user's inbox begins empty. Ids count
 * from 1 in the order written.
 */
export const inboxOf = keptForUser(({ data }) => {
  const written = data.account === people[0]!.account ? firstFanciers() : []
  const sent = written.map(([hoursAgo, source, message], index): InAppMessage => ({
    id: index + 1,
    type: 1,
    create_time: daysFromNow(-hoursAgo / 24),
    source,
    message,
  }))
  // `waiting` holds the same objects as `sent`. An acknowledged message leaves `waiting` only, so
  // `message-chat` can still find its source.
  return { sent, waiting: new Set(sent) }
})

/**
 * Publishes nothing for an empty batch, as when a phone connects and no message waits.
 */
function deliver(sample: Sample, user: User, batch: InAppMessage[]) {
  if (batch.length) publish(sample, topicOf(user.data.account), 202, batch)
}

export function sendMessages(sample: Sample, user: User, source: NoticeSource, ...bodies: NoticeBody[]) {
  const { sent, waiting } = inboxOf(user)
  const now = sample.clock.now()
  // A phone keeps its messages longer than this association runs.
  const firstId = Math.max(now * 1000, (sent.at(-1)?.id ?? 0) + 1)
  // With the clock at 5000, a first batch of two gets the ids 5000000 and 5000001. Another batch
  // at the same time starts from the last id plus one, 5000002, so ids keep rising and never
  // repeat within an inbox.
  const batch = bodies.map((message, index) => ({
    id: firstId + index,
    type: 1,
    create_time: now,
    source,
    message,
  }))
  // The batch is filed before it is published: if no phone is connected, it stays in `waiting` and
  // goes out through the callback of `notify-config.html`.
  sent.push(...batch)
  for (const message of batch) waiting.add(message)
  deliver(sample, user, batch)
  return batch
}

/** To one user, or to all. */
export function sendPopup(sample: Sample, notice: Omit<PopupNotice, 'time' | 'icon'>, user?: User) {
  const topic = user ? topicOf(user.data.account) : ALL_TOPIC
  // `time` and `icon` are filled in here, which is why the parameter's type leaves them out.
  publish(sample, topic, 201, { time: sample.clock.now(), icon: senders.office.icon, ...notice })
}

const NEEDS_LOGIN = '请先登录'

export default {
  settings: () => ({ RECEIVE_NOTICES: 'true' }),
  routes: {
    'GET notify-config.html': (request): NoticeConfigAnswer => {
      const { sample, user } = request
      const user_topic = topicOf(user.data.account)
      // The callback answers to the user's own topic alone, or the shared one would set off the
      // same batch again. It reads `waiting` when it runs, so messages sent since the answer are
      // included.
      const notify_config = notifyConfig(request, [ALL_TOPIC, user_topic], (topic) => {
        if (topic === user_topic) deliver(sample, user, [...inboxOf(user).waiting])
      })
      return { notify_config, all_topic: ALL_TOPIC, user_topic }
    },
    'POST message-receive.html': ({ user, form }) => {
      const { waiting } = inboxOf(user)
      // `ids` may arrive as a list or, when its numbers don't count up from 0, as a record;
      // `Object.values` takes both. The fields are text and the ids numbers, hence `Number`.
      // Without `ids` nothing is acknowledged.
      const ids = new Set(Object.values(form.ids ?? []).map(Number))
      // A `Set` allows deleting while it is being walked through. Ids that aren't waiting are
      // passed over, so acknowledging twice does no harm.
      for (const message of waiting) if (ids.has(message.id)) waiting.delete(message)
    },
    'GET message-chat-{id}.html': ({ user, keys }) => ({
      source: found(inboxOf(user).sent.find(({ id }) => `${id}` === keys.id)).source,
    }),
  },
  scenes: {
    站内消息: {
      'notice for all': {
        label: '弹出通知',
        play(sample, user) {
          // Goes out before the check of the login because the topic for all needs no user; the
          // panel then still shows the hint.
          sendPopup(sample, { title: '协会通知', desc: newsArticles[0]!.title, jump_info: articleButton })
          if (!user) return NEEDS_LOGIN
        },
      },
      'message batch': {
        label: '两条新消息',
        play(sample, user) {
          if (!user) return NEEDS_LOGIN
          const { icon, name } = senders.loft
          // The messages come before the pop-up because it carries the id of the first one, which
          // exists only once `sendMessages` has returned.
          const [first] = sendMessages(
            sample,
            user,
            senders.loft,
            { title: '训放通知', content: '明早6:30开笼，空距80公里。' },
            { style: 2, title: '集鸽完成', content: '全部赛鸽已扫描上笼。', icon, btn: [loftButton] },
          )
          sendPopup(
            sample,
            { title: name, desc: '您有两条新消息', jump_info: { type: 147, unique_key: `${first!.id}` } },
            user,
          )
        },
      },
    },
  },
} satisfies Feature
