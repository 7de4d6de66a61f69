/*
 * Serves one festival project: its decorated front page, the paged lists behind its tabs, and the
 * count of the cart. A single table of tabs feeds both the menu and the lists: the front page
 * sends the ids and names, and a list request brings an id back to pick the wares. The links in
 * the front page's blocks repeat those ids as text, so a change in the table has to be made there
 * too. Wares are worked out from the sample at each request.
 */
import type { GoodsPage } from '../../src/mall/browsing/lists/goods_list'
import type { MallProjectDetail } from '../../src/mall/browsing/modules/activity_module'
import { named } from '../auction/sessions'
import type { Feature } from '../feature'
import { found } from '../kit'
import type { Sample } from '../sample'
import { picture } from '../world'
import { cartOf, GOODS_TYPES } from './catalogue'
import {
  advert,
  couponBlock,
  discounted,
  goodsRows,
  halfAdvert,
  headingOn,
  lotRows,
  mixed,
  ofType,
  openPigeonLots,
  pigeonBlock,
  sessionBlock,
} from './decoration'
import { pageOfShowPigeons, pageOfWares, type Ware } from './records'

export const FESTIVAL = 'winter'

const { feed, health, tools, pigeon } = GOODS_TYPES
const heading = headingOn('dark')

/** The one without wares lists the show pigeons. */
const TABS: { id: number; name: string; wares?(sample: Sample): Ware[] }[] = [
  { id: 1, name: '鸽粮会场', wares: (sample) => ofType(sample, feed) },
  { id: 2, name: '鸽具会场', wares: (sample) => ofType(sample, tools) },
  { id: 3, name: '保健会场', wares: (sample) => ofType(sample, health) },
  { id: 4, name: '名鸽会场', wares: (sample) => mixed(ofType(sample, pigeon), openPigeonLots(sample)) },
  { id: 5, name: '名鸽欣赏' },
]

export default {
  routes: {
    'GET project-detail-{key}.html': (request): MallProjectDetail => {
      const { sample, keys } = request
      // The comparison gives a boolean, so false is turned into null for found to take it as
      // missing.
      found(keys.key === FESTIVAL || null)
      // The last argument of a link is a tab's id: '2' under the second heading opens 鸽具会场.
      return {
        info: {
          name: '冬季鸽友购物节',
          share_url: `https://m.vexa.example/project-${FESTIVAL}.html`,
          share_image: picture('menu', 'gift'),
          background_color: '#3b1d8d',
        },
        menu: TABS.map(({ id, name }) => ({ id, name })),
        item: [
          {
            top: [advert('冬季鸽友购物节', '鸽粮鸽具 低至5.7折', 5, 77, FESTIVAL, '1')],
            coupon: couponBlock(request, 'all10', 'all50', 'health15'),
          },
          {
            top: heading('爆款直降', '进入会场 ›', 77, FESTIVAL, '2'),
            ...goodsRows(sample, discounted(sample), 2),
          },
          {
            top: heading('囤粮过冬', '进入会场 ›', 77, FESTIVAL, '1'),
            ...goodsRows(sample, ofType(sample, feed), 3),
            footer: [
              halfAdvert('保健专场', '换羽育种都用得上', 33, 77, FESTIVAL, '3'),
              halfAdvert('领券中心', '满减优惠天天领', 31, 75),
            ],
          },
          {
            top: heading('名鸽竞拍', '进入会场 ›', 77, FESTIVAL, '4'),
            subject: sessionBlock(request, named.rolling),
            ...lotRows(sample, 0, 3),
            exhibition: pigeonBlock(8, 2),
          },
        ],
      }
    },

    'POST project-{key}-{id}-{page}.html': ({ sample, keys, form }): GoodsPage => {
      // Ids are numbers in the table but text in the path, so they are compared as text. With
      // another project's key no tab matches, and the request ends just as for an unknown id.
      const { wares } = found(TABS.find(({ id }) => keys.key === FESTIVAL && `${id}` === keys.id))
      // The list goes out as product or as exhibition, one of the two and not both.
      return wares
        ? { product: pageOfWares(sample, wares(sample), form, keys.page) }
        : { exhibition: pageOfShowPigeons(form, keys.page) }
    },

    'GET cart-num.html': ({ user }) => ({ count: cartOf(user).size }),
  },
} satisfies Feature
