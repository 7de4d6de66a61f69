/*
 * Builds the front pages of the mall and of the pigeon mall, and the support page. The mall's
 * front page has two forms, chosen by one flag that is kept with the sample. The older form sends
 * its sections in a single answer; the newer one sends the shared carousel and menu with a project
 * key, and its blocks come from a second route. Two scenes set the flag, and the next request for
 * the front page reads it.
 */
import type { FamousMallHomeData } from '../../src/mall/browsing/famous/famous_home'
import type { MallHomeData, MallSupportInfo, SectionItem } from '../../src/mall/browsing/homes/mall_home'
import type { MallProjectDetail } from '../../src/mall/browsing/modules/activity_module'
import { priceOf } from '../auction/house'
import type { Viewer } from '../auction/records'
import { named } from '../auction/sessions'
import { kept, type Feature } from '../feature'
import { menuItem } from '../kit'
import type { Sample } from '../sample'
import { picture } from '../world'
import { GOODS_TYPES, priceNow } from './catalogue'
import {
  advert,
  couponBlock,
  discounted,
  forSmallCards,
  goodsRows,
  halfAdvert,
  headingOn,
  lotRows,
  ofType,
  onSale,
  openPigeonLots,
  pigeonBlock,
  sessionBlock,
  slide,
} from './decoration'
import { FESTIVAL } from './festival'
import { isLot, listedArticle, listedWare, type Ware } from './records'

const { feed, health, tools, other, pigeon, rings } = GOODS_TYPES
const heading = headingOn('light')
/**
 * Starts with the newer home. The function makes a fresh object for each call, because the scenes
 * below change that object in place.
 */
const homeOf = kept(() => ({ isOlder: false }))

/**
 * Both forms of the home share this. It is built once, when the module loads, so nothing that
 * depends on a sample or a user may go in here.
 */
const landing = {
  carousel: [
    slide('冬季鸽友购物节', '鸽粮鸽具 低至5.7折', 5, 76, FESTIVAL),
    slide('名鸽商城', '冠军血统 协会核验', 8, 84),
    slide('新环上市', '2027年度足环预订开启', 2, 86, `${rings}`),
  ],
  menu: [
    menuItem('商品分类', 'more', 63),
    menuItem('全部商品', 'mall', 61),
    menuItem('一口价', 'order', 59),
    menuItem('澜宸', 'verify', 153),
    menuItem('拍卖商品', 'auction', 60),
    menuItem('名鸽商城', 'pigeon', 84),
    menuItem('购物节', 'gift', 76, FESTIVAL),
    menuItem('育种必备', 'activity', 56, 'breeding'),
    menuItem('品牌商家', 'club', 58),
    menuItem('联系客服', 'service', 1027),
  ],
}

/**
 * Needs no more than a viewer, so it works as a route's handler as it stands and can also be
 * called by other modules.
 */
export function homeProject(viewer: Viewer): MallProjectDetail {
  const { sample } = viewer
  // Used twice below. The slide leaves out the first four of the sale, lets forSmallCards choose
  // among the others and only then cuts to eight, so that articles it turns down don't use up
  // places. With four or fewer on sale the slide is empty.
  const sale = discounted(sample)
  return {
    info: { name: '网上商城', background_color: '#f4f5f8' },
    item: [
      { coupon: couponBlock(viewer, 'all10', 'all50', 'health15', 'auction200', 'tools30') },
      {
        top: heading('限时特惠', '更多 ›', 56, 'sale'),
        product_slide: forSmallCards(sample, sale.slice(4))
          .slice(0, 8)
          .map((article) => listedArticle(sample, article)),
        ...goodsRows(sample, sale, 2),
      },
      {
        top: heading('正在拍卖', '更多 ›', 60),
        ...lotRows(sample, 0, 2),
        subject: sessionBlock(viewer, named.parent, named.coming),
      },
      { top: heading('鸽粮精选', '更多 ›', 86, `${feed}`), ...goodsRows(sample, ofType(sample, feed), 3) },
      { top: heading('即将结拍', '更多 ›', 60), ...lotRows(sample, 6, 3) },
      lotRows(sample, 9, 4),
      {
        top: heading('鸽具保健', '更多 ›', 86, `${tools}`),
        ...goodsRows(sample, ofType(sample, tools, health), 4),
      },
      {
        top: heading('名鸽展示', '更多 ›', 81),
        exhibition: pigeonBlock(0, 4),
        middle: [
          halfAdvert('领券中心', '满减优惠天天领', 31, 75),
          halfAdvert('积分商城', '购物积分换好礼', 32, 134),
        ],
        footer: [advert('协会自营店', '足环证书 正品保障', 36, 54, 'dp301')],
      },
    ],
  }
}

/**
 * Gives a ware the shape of the older home's sections, where the name is called title and the
 * seller's name entity_name. Both are taken out of the record first, so they don't go out under
 * the old names as well.
 */
function sectionItem(sample: Sample, ware: Ware): SectionItem {
  const { name: title, seller_name: entity_name, ...listed } = listedWare(sample, ware)
  // The test also tells the compiler which kind of ware it is, so bids can be read only in the
  // first branch. A lot goes out as type 16 with its number of bids, an article as type 15 without
  // one.
  const terms = isLot(ware)
    ? { type: 16, price: priceOf(ware), offer_number: ware.bids.length }
    : { type: 15, price: priceNow(sample, ware) }
  // The terms come last, so that their type and price win over any that the listed record brings.
  return { ...listed, title, entity_name, ...terms }
}

function olderHome(viewer: Viewer): MallHomeData {
  const { sample } = viewer
  // A list shorter than the count simply gives fewer items, and an empty one an empty section.
  const first = (count: number, wares: Ware[]) =>
    wares.slice(0, count).map((ware) => sectionItem(sample, ware))
  // Shared out between two sections without repeats: auction takes the first two lots, and dove
  // begins with the third. With only two open lots, dove holds nothing but articles for sale.
  const lots = openPigeonLots(sample)
  // The names in sort are those of the fields that follow, so a section that is added or renamed
  // has to be changed in both places. The product section takes articles sold more than 3000
  // times; exactly 3000 isn't enough.
  return {
    ...landing,
    project_key: '',
    advertisement: [
      halfAdvert('领券中心', '满减优惠天天领', 31, 75),
      halfAdvert('积分商城', '购物积分换好礼', 32, 134),
    ],
    banner: [advert('协会自营店', '足环证书 正品保障', 36, 54, 'dp301')],
    sort: [
      'subject',
      'auction',
      'product',
      'footring',
      'dove',
      'drug',
      'foodstuff',
      'tool',
      'other',
      'exhibition',
    ],
    subject: sessionBlock(viewer, named.parent, named.rolling),
    auction: first(2, lots),
    product: first(
      6,
      onSale(sample, ({ sold }) => sold > 3000),
    ),
    footring: first(3, ofType(sample, rings)),
    dove: [...first(1, lots.slice(2)), ...first(3, ofType(sample, pigeon))],
    drug: first(2, ofType(sample, health)),
    foodstuff: first(2, ofType(sample, feed)),
    tool: first(2, ofType(sample, tools)),
    other: first(2, ofType(sample, other)),
    exhibition: { exhibition: pigeonBlock(0, 2) },
  }
}

/**
 * Makes both scenes, which differ only in their label and in the value they set. Playing the same
 * one twice changes nothing.
 */
const switchHome = (label: string, isOlder: boolean) => ({
  label,
  play(sample: Sample) {
    // Only the flag changes; a page that is already open stays as it is, which is why the text
    // asks the user to enter the mall again.
    homeOf(sample).isOlder = isOlder
    return '重新进入网上商城即可看到'
  },
})

/**
 * The key 'home' leads to the route project-detail-home. That path also fits the festival's
 * pattern with a key in it, which refuses any key but its own, so the fixed path has to be matched
 * first.
 */
export default {
  scenes: {
    商城: {
      olderMallHome: switchHome('旧版商城首页', true),
      decoratedMallHome: switchHome('新版商城首页', false),
    },
  },
  routes: {
    'GET market-home.html': (request): MallHomeData =>
      homeOf(request.sample).isOlder ? olderHome(request) : { ...landing, project_key: 'home' },

    'GET project-detail-home.html': homeProject,

    'GET exhibition-home.html': (request): FamousMallHomeData => ({
      share: {
        title: '名鸽商城',
        url: 'https://m.vexa.example/exhibition-home.html',
        icon: picture('menu', 'pigeon'),
        desc: '冠军血统 协会核验',
      },
      carousel: [
        slide('名家种鸽联拍', '六十羽种鸽 正在竞价', 9, 53, named.pigeons.key),
        slide('名鸽展示', '看冠军血统', 3, 81),
      ],
      menu: [
        menuItem('拍卖鸽', 'auction', 109, 'auction'),
        menuItem('定价鸽', 'pigeon', 109, 'purchase'),
        menuItem('名家鸽舍', 'loft', 109, 'seller'),
        menuItem('名鸽展示', 'hall', 81),
      ],
      item: [
        { coupon: couponBlock(request, 'auction200', 'dp306free', 'dp306paid') },
        {
          top: heading('热拍名鸽', '更多 ›', 109, 'auction'),
          subject: sessionBlock(request, named.pigeons, named.onSiteLater),
          ...lotRows(request.sample, 4, 2, 2),
        },
        {
          top: heading('一口价名鸽', '更多 ›', 109, 'purchase'),
          ...goodsRows(request.sample, ofType(request.sample, pigeon), 3),
        },
        { top: heading('镇舍之宝', '更多 ›', 81), exhibition: pigeonBlock(4, 4) },
      ],
    }),

    'GET market-support.html': (): MallSupportInfo => ({
      share_url: 'https://m.vexa.example/market-support.html',
      share_image: picture('menu', 'service'),
      icon: picture('banner', 14, '专属客服', '每天 9:00 至 21:00'),
      tel: ['13800002001', '13800002002'],
    }),
  },
} satisfies Feature
