/*
 * Offers scenes for what happens to an app from outside: five minutes in the background, and push
 * messages that lead to an article or a list.
 */
import type { Phone } from '../../src/runtime/browser/phone'
import type { PhoneFeature } from '../phone/panel'
import { showPush } from '../phone/push'

export default {
  scenes: {
    手机上的事: {
      离开五分钟后返回: stayAway,
      '推送：打开一篇新闻': () =>
        showPush({
          title: '协会通知',
          content: '关于做好秋季赛事集鸽与放飞安全工作的通知',
          target: { type: 1, unique_key: '6701' },
        }),
      '推送：打开赛事列表': () =>
        showPush({
          title: '赛事提醒',
          content: '本周末的比赛开始集鸽',
          target: { type: 33, unique_key: '' },
        }),
    },
  },
} satisfies PhoneFeature

/** The entry page measures the time in the background, so it is its clock that moves on. */
function stayAway({ windows: { list } }: Phone) {
  list.forEach((window) => window.fire('pause'))
  setTimeout(() => {
    // The frame has a `Date` of its own, apart from the panel's.
    const { Date: clock } = list[0]!.frame.contentWindow as Window & typeof globalThis
    const { now } = clock
    // The old `now` was taken out first, so the new one does not call itself. Each stay adds
    // 300000 ms to the last: two make ten minutes.
    clock.now = () => now() + 300000
    list.forEach((window) => window.fire('resume'))
  }, 500)
}
