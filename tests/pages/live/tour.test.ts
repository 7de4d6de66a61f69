/*
 * Gives the tour the list of lives, plain, by tab and searched, and live pages in several states.
 * For the lives on air, talk fills the chat from the sample while the page is open.
 */
import { chatRoomOf, say } from '../../../sample/live/chat_rooms'
import { listenersOf } from '../../../sample/live/broker'
import { LIVES } from '../../../sample/live/lives'
import { people } from '../../../sample/world'
import { eventually, type TestPhone } from '../phone'
import { enter, tour } from '../tour'

const list = 'live_manage/vexa_live_video_paixu_main'
/**
 * An entry that spreads this may set its own name afterwards, as 'text live' does, and still keep
 * the key of the live.
 */
const room = (name: keyof typeof LIVES) =>
  ({ page: 'vexa_normal_live_play_main', name, extras: { unique_key: LIVES[name] } }) as const

async function talk({ sample }: TestPhone) {
  const chat = chatRoomOf(sample, LIVES.onAir)
  // Speaks only once the page listens to the room's topic.
  await eventually(() => listenersOf(sample, chat.liveTopic)).toBe(1)
  say(sample, chat, '第一羽赛鸽已经归巢，裁判正在验鸽。')
  say(sample, chat, '今天顺风，分速应该不低', { role: 1, nickname: '老赵爱鸽' })
  const account = sample.users[0]!.data.encode_account
  say(sample, chat, '祝各位鸽友都有好成绩', { role: 1, nickname: people[0]!.nickname, account })
}

tour([
  { page: list },
  { page: list, taps: ['公棚直播'] },
  { page: list, taps: ['俱乐部直播'] },
  { page: list, taps: ['请输入要查找的内容', enter('决赛')] },
  { ...room('onAir'), as: people[0], taps: [talk] },
  { ...room('onAir'), name: 'text live', taps: ['直播', talk] },
  { ...room('announced'), taps: ['简介'] },
  room('championship'),
  room('replay'),
  room('withoutChat'),
])
