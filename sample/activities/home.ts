import type { Feature } from '../feature'
import { menuItem } from '../kit'
import { picture } from '../world'
import { VOTE } from './votes/votes'

const advert = (title: string, subtitle: string, seed: number, type: number, unique_key = '') => ({
  title,
  image: [picture('banner', seed, title, subtitle)],
  type,
  unique_key,
})

export default {
  home: {
    advertisement: [
      advert('幸运大转盘', '一券一抽 好礼不断', 36, 87, 'wheel'),
      advert('好运摇摇乐', '三个相同就中奖', 39, 87, 'tiger'),
      advert('分享有礼', '邀好友加人气 赢现金', 40, 78),
    ],
    nav: [
      menuItem('活动投票', 'vote', 10, VOTE),
      menuItem('有奖竞猜', 'gift', 79),
      menuItem('抽奖券', 'ticket', 125),
    ],
  },
} satisfies Feature
