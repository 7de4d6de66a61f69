/*
 * Builds the blocks of the home page from a fixed set and merges in what the features bring. An
 * item with a known title takes the place of the one shown, and others are added at the end of
 * their block.
 */
import type { HomePageDecoration } from '../../src/shell/home/HomeDecoration.vue'
import { CEREMONY } from '../ceremony/ceremonies'
import { homeAdvert, menuItem } from '../kit'
import type { Sample } from '../sample'
import { lofts, picture, races } from '../world'

type Item = { title?: string }

/** What the association shows around the news of the home page, with the items that the features bring. */
export function decoration({ features }: Sample): HomePageDecoration {
  // The spread copies just the outer record, and the lists in it are changed below. That works
  // because `ownDecoration` makes new lists at every call.
  const blocks = { ...ownDecoration() } as Record<string, Item[]>
  for (const [block, items] of features.flatMap(({ home = {} }) => Object.entries<Item[]>({ ...home }))) {
    for (const item of items) {
      // Items without a title never match, so they are always added.
      const isReplaced = ({ title }: Item) => title !== undefined && title === item.title
      // A block that the fixed set does not have starts as an empty list.
      const shown = (blocks[block] ??= [])
      const place = shown.findIndex(isReplaced)
      // `findIndex` gives -1 for a new title, and writing at the length appends: in a list of four
      // the item lands at index 4. Of two features with the same title, the later one wins.
      shown[place < 0 ? shown.length : place] = item
    }
  }
  return blocks
}

function ownDecoration(): HomePageDecoration {
  const today = races[0]!
  // The cast promises two races of status 1; with fewer, reading `next.name` below would throw.
  const [open, next] = races.filter(({ status }) => status === 1) as [(typeof races)[0], (typeof races)[0]]
  const loft = lofts[0]!
  // Title and subtitle are drawn into the picture. A slide that leads to a list rather than to one
  // thing leaves the key out.
  const slide = (title: string, subtitle: string, seed: number, type: number, unique_key?: string) => ({
    title,
    image: picture('carousel', seed, title, subtitle),
    type,
    unique_key,
  })
  return {
    carousel: [
      slide('全国公棚秋季联赛', '百座公棚 同场竞翔', 11, 33),
      slide(today.name, `${today.releasePlace} ${Math.round(today.distance)}公里`, 4, 2, today.key),
      slide('Vexa协会年度颁奖盛典', '曜翎奖 为最快的翅膀加冕', 7, 23, CEREMONY),
      slide('新环上市', '2027年度足环预订开启', 2, 17),
    ],
    menu: [
      menuItem('赛事直播', 'live', 50),
      menuItem('足环验证', 'ring', 49),
      menuItem('赛事规程', 'race', 110),
      menuItem('网上商城', 'mall', 17),
      menuItem('拍卖专场', 'auction', 51),
      menuItem('协会中心', 'assoc', 46),
      menuItem('公棚中心', 'loft', 47),
      menuItem('俱乐部', 'club', 48),
      menuItem('赛线查询', 'map', 38),
      menuItem('信鸽检测', 'dna', 123),
    ],
    support: [
      { image: picture('banner', 21, '鸽王名人堂', '看冠军血统 听名家故事'), type: 88 },
      { image: picture('banner', 22, '裁判员在线练习', '一天十题 执裁不慌'), type: 126 },
    ],
    advertisement: [
      homeAdvert('领券中心', '满减优惠天天领', 31, 75),
      homeAdvert('积分商城', '购物积分换好礼', 32, 134),
      homeAdvert(open.name, '报名火热进行中', 33, 2, open.key),
      homeAdvert(next.name, '规程已公布', 34, 2, next.key),
    ],
    nav: [
      menuItem('世界杯', 'cup', 102),
      menuItem('排位赛', 'rank', 33),
      menuItem('铭鸽馆', 'hall', 88),
      menuItem('裁判练习', 'referee', 126),
    ],
    banner: [
      {
        title: loft.name,
        image: [picture('banner', 41, loft.name, '2027年春季收鸽公告')],
        type: 19,
        unique_key: loft.key,
      },
    ],
  }
}
