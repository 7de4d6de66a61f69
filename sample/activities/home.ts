/*
 * Fills the home page with three advertisements, two opening raffles by their keys and one for
 * sharing, and a menu for voting, gifts and tickets.
 */
import type { Feature } from '../feature'
import { homeAdvert, menuItem } from '../kit'
import { VOTE } from './votes/votes'

export default {
  home: {
    advertisement: [
      homeAdvert('幸运大转盘', '一券一抽 好礼不断', 36, 87, 'wheel'),
      homeAdvert('好运摇摇乐', '三个相同就中奖', 39, 87, 'tiger'),
      homeAdvert('分享有礼', '邀好友加人气 赢现金', 40, 78),
    ],
    nav: [
      menuItem('活动投票', 'vote', 10, VOTE),
      menuItem('有奖竞猜', 'gift', 79),
      menuItem('抽奖券', 'ticket', 125),
    ],
  },
} satisfies Feature
