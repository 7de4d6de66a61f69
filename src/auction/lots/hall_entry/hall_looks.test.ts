/*
 * Checks, from session to banner text, which live type a session gets and whether an answer about
 * the current lot fits it. An undefined text means that no banner is shown.
 */
import { expect, test } from 'vitest'
import { liveTypeOf, lookOf, type HallTopic } from './hall_looks'

test.each<[Partial<HallTopic>, number, string | undefined]>([
  [{ auction_type: 1 }, 1, '即将结拍：冠军 进入查看'],
  [{ auction_type: 1 }, 2, undefined],
  [{ auction_type: 1, increment_start: 1 }, 1, '即将结拍：冠军 进入大厅'],
  [{ auction_type: 1, increment_start: 1, seller_live_key: 'a' }, 1, '即将结拍：冠军 进入大厅'],
  [{ auction_type: 2, scene_start: 1, seller_live_key: 'a' }, 2, '进入拍卖大厅 进入直播'],
  [{ auction_type: 2, scene_start: 1 }, 2, '正在拍卖：冠军 进入直播'],
  [{ auction_type: 2, scene_start: 1, status: 4 }, 2, undefined],
  [{ auction_type: 2 }, 2, undefined],
])('the banner of %o for an answer of kind %i', (given, auction_type, text) => {
  // A row's fields override these defaults, so status 4 alone turns a session on site from type 2
  // to 0.
  const type = liveTypeOf({ unique_key: 's', auction_type: 1, status: 3, ...given })
  const look = lookOf({ unique_key: 'a', name: '冠军', auction_type }, type)
  expect(look && `${look.text} ${look.button}`).toBe(text)
})
