import type { ChatLine } from '../../src/widgets/chat/push_message'
import type { ChatRoomData } from '../../src/live/live_data'
import { Failure, kept, type Feature, type Visit } from '../feature'
import { cycle, found } from '../kit'
import type { Sample } from '../sample'
import { picture } from '../world'
import { notifyConfig, publish, whileListened } from './broker'

export interface ChatRoom {
  key: string
  chatTopic: string
  liveTopic: string
  /** Users may write. */
  isOpen: boolean
  /** What the sample's viewers say in turn while somebody listens; none keeps them silent. */
  talk: readonly string[]
  /** The lines so far. */
  count: number
}

const RACE_TALK = [
  '今天顺风，分速应该不低',
  '画面很清楚，主播辛苦了',
  '来了来了，天边有一小群！',
  '祝各位鸽友都有好成绩',
  '这羽落得真干脆',
  '放飞地天气怎么样？',
  '盘了两圈还不进棚，急死人',
  '河北鸽友前来报到',
  '我的那羽雨点还没影呢',
  '恭喜获奖的鸽友！',
  '今年归巢率比去年高',
]

const roomsOf = kept(() => new Map<string, ChatRoom>())

/** The room of a live, made when it is first asked for. */
export function chatRoomOf(sample: Sample, key: string): ChatRoom {
  const rooms = roomsOf(sample)
  if (!rooms.has(key))
    rooms.set(key, {
      key,
      chatTopic: `chat/${key}`,
      liveTopic: `live/${key}`,
      isOpen: true,
      talk: RACE_TALK,
      count: 0,
    })
  return rooms.get(key)!
}

/** What a live's record says of its room, with credentials for one viewer. */
export function enterChatRoom(visit: Pick<Visit, 'sample' | 'origins'>, room: ChatRoom): ChatRoomData {
  const { key, chatTopic, liveTopic } = room
  let turn = 0
  whileListened(visit.sample, chatTopic, 3, () => chatter(visit.sample, room, turn++))
  return {
    chat_key: key,
    chat_topic: chatTopic,
    live_topic: liveTopic,
    notify_config: notifyConfig(visit, [chatTopic, liveTopic]),
  }
}

/** By default the system speaks. Gives the line's key. */
export function say(sample: Sample, room: ChatRoom, content: string, sender: Partial<ChatLine> = {}) {
  const key = `${room.key}_${++room.count}`
  publish(sample, room.chatTopic, 101, { key, role: 1000, nickname: '系统消息', content, ...sender })
  return key
}

export const withdraw = (sample: Sample, room: ChatRoom, key: string) =>
  publish(sample, room.chatTopic, 102, { key })

/** One of the crowd, who is nobody with an account: the user may log in as any of those. */
export const passerBy = (turn: number) => ({
  nickname: `鸽友${3107 + ((turn * 577) % 6000)}`,
  portrait: picture('person', turn),
})

function chatter(sample: Sample, room: ChatRoom, turn: number) {
  if (!room.isOpen || !room.talk.length) return
  const viewer = { role: 1, nickname: passerBy(turn).nickname, account: `viewer${turn}` }
  if (turn % 15 === 4) return say(sample, room, '直播间严禁私下交易，请鸽友们谨防受骗。')
  if (turn % 15 !== 9) return say(sample, room, cycle(room.talk, turn), viewer)
  const key = say(sample, room, '低价出售冠军直子，要的私聊', viewer)
  sample.clock.after(4, () => withdraw(sample, room, key))
}

export default {
  routes: {
    'POST chatroom-publish-{key}.html': ({ sample, keys, form, user }) => {
      const room = found(roomsOf(sample).get(keys.key), 3504)
      const content = `${form.content ?? ''}`.trim()
      if (!room.isOpen) throw new Failure(3505)
      if (!content) throw new Failure(3502)
      if (content.length > 100) throw new Failure(3503)
      say(sample, room, content, { role: 1, nickname: user.data.nickname, account: user.data.encode_account })
    },
  },
} satisfies Feature
