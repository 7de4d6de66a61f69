import type { Phone } from '../../src/runtime/browser/phone'
import type { PhoneFeature } from '../phone/panel'

export default {
  scenes: {
    手机上的事: {
      离开五分钟后返回: stayAway,
      '推送：打开一篇新闻': (phone) => openPush(phone, 'news'),
      '推送：打开赛事列表': (phone) => openPush(phone, 'race'),
    },
  },
} satisfies PhoneFeature

/** The entry page measures the time in the background, so it is its clock that moves on. */
function stayAway({ windows: { list } }: Phone) {
  list.forEach((window) => window.fire('pause'))
  setTimeout(() => {
    const { Date: clock } = list[0]!.frame.contentWindow as Window & typeof globalThis
    const { now } = clock
    clock.now = () => now() + 300000
    list.forEach((window) => window.fire('resume'))
  }, 500)
}

async function openPush(phone: Phone, what: string) {
  const [title, content, target] =
    what === 'news'
      ? ['协会通知', '关于做好秋季赛事集鸽与放飞安全工作的通知', { type: 1, unique_key: '6701' }]
      : ['赛事提醒', '本周末的比赛开始集鸽', { type: 33, unique_key: '' }]
  document.title = `(1) ${document.title}`
  const { plugin } = phone.windows.list[0]!.frame.runtime!
  await plugin.displayNotification({ title, content, time: '现在', icon: '/icon.svg' })
  phone.windows.find('vexa_index')?.fire('NotificationOpened', target)
}
