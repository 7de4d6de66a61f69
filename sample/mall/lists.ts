/*
 * Answers the listing pages: all wares, collections, categories, sellers and the lists of the
 * pigeon mall. The tables are built once at loading and hold functions instead of wares, so each
 * request works out its list from its own sample. A tile of a category carries a key that a later
 * request looks up among the collections, so the two tables must agree on keys. Wares then go
 * through one shared paging with the request's form, and show pigeons through another.
 */
import type { MallCategory } from '../../src/mall/browsing/categories/pages'
import type { FamousListPageData, GoodsPage } from '../../src/mall/browsing/lists/goods_list'
import type { MallSeller } from '../../src/mall/cards/vexa_mall_common'
import { named } from '../auction/sessions'
import type { Feature } from '../feature'
import { found, pageOf } from '../kit'
import type { Sample } from '../sample'
import { goods, pigeons, sellers } from '../world'
import { articlesOf, GOODS_TYPES, mallLots, pigeonSellers } from './catalogue'
import { advert, discounted, mixed, onSale, openLots } from './decoration'
import { FESTIVAL } from './festival'
import { listedSeller, PAGE_SIZE, pageOfShowPigeons, pageOfWares, type Ware } from './records'

interface Collection {
  title: string
  /** Without them it holds the show pigeons. */
  wares?(sample: Sample): Ware[]
}

/**
 * A set keeps the order of first appearance, and the position becomes part of a key: the third
 * category met among the goods is kind2. A change in the order of the goods can therefore move
 * these keys.
 */
const KINDS = [...new Set(goods.map(({ category }) => category))]
const ofKinds = (sample: Sample, ...kinds: string[]) =>
  onSale(sample, ({ category }) => kinds.includes(category))

/** What the mall's operators have put together, by key. */
const COLLECTIONS: Record<string, Collection> = {
  sale: { title: '限时特惠', wares: discounted },
  breeding: {
    title: '育种必备',
    // The lots are cut to twelve before the mixing, so the articles are not shortened by it.
    wares: (sample) => mixed(ofKinds(sample, '巢盆', '营养品', '保健砂'), openLots(sample).slice(0, 12)),
  },
  champions: { title: '冠军风采' },
  ...Object.fromEntries(
    KINDS.map((title, index) => [
      `kind${index}`,
      { title, wares: (sample: Sample) => ofKinds(sample, title) },
    ]),
  ),
}

/**
 * Each title must be the category of at least one ware, since the tile borrows the first such
 * ware's picture. A title without wares stops the module from loading.
 */
const kindItems = (...kinds: string[]) =>
  kinds.map((title) => ({
    title,
    image: goods.find(({ category }) => category === title)!.picture,
    type: 56,
    unique_key: `kind${KINDS.indexOf(title)}`,
  }))

/**
 * Pictures are given out by position, so there must be at least as many pigeons as items here.
 */
const pigeonItems = [
  { title: '拍卖鸽', type: 109, unique_key: 'auction' },
  { title: '定价鸽', type: 109, unique_key: 'purchase' },
  { title: '冠军风采', type: 56, unique_key: 'champions' },
].map((item, index) => ({ ...item, image: pigeons[index]!.picture }))

/**
 * The last category has a name and nothing else, so whoever shows these must cope with missing
 * rows.
 */
const CATEGORIES: MallCategory[] = [
  {
    name: '热门推荐',
    top: [advert('冬季鸽友购物节', '低至5.7折', 5, 76, FESTIVAL)],
    middle: kindItems(...KINDS.slice(0, 9)),
    footer: [advert('育种必备', '配对季一站备齐', 12, 56, 'breeding')],
  },
  {
    name: '鸽粮保健',
    top: [advert('五谷丰翼鸽粮铺', '赛鸽专用粮', 1, 54, 'dp302')],
    middle: kindItems('鸽粮', '营养品', '保健砂'),
  },
  { name: '鸽舍用具', middle: kindItems('鸽笼', '饮水器', '食槽', '巢盆', '消毒清洁') },
  { name: '赛事用品', middle: kindItems('足环', '计时钟', 'DNA检测', '图书') },
  { name: '信鸽', top: [advert('名鸽商城', '冠军血统 协会核验', 8, 84)], middle: pigeonItems },
  {
    name: '品牌商家',
    middle: sellers.map(({ key, name, logo }) => ({ title: name, image: logo, type: 54, unique_key: key })),
  },
  { name: '鸽友文创' },
]

const famousTop = [advert('名家种鸽联拍', '六十羽种鸽 正在竞价', 9, 53, named.pigeons.key)]

export default {
  routes: {
    'POST market-{cate:all|purchase|auction}-{page}.html': ({ sample, keys, form }): GoodsPage => {
      // Each of the two narrower choices empties the other's list, and 'all' leaves both filled,
      // so one mixing serves the three cases.
      const articles = keys.cate === 'auction' ? [] : articlesOf(sample)
      const lots = keys.cate === 'purchase' ? [] : mallLots(sample)
      return { product: pageOfWares(sample, mixed(articles, lots), form, keys.page) }
    },

    'GET market-category.html': () => CATEGORIES,

    'POST category-detail-{key}-{page}.html': ({ sample, keys, form }): GoodsPage => {
      // An unknown key finds no collection and ends the request.
      const { title, wares } = found(COLLECTIONS[keys.key!])
      return {
        advert: [advert(title, '购物节同步优惠中', 12, 76, FESTIVAL)],
        ...(wares
          ? { product: pageOfWares(sample, wares(sample), form, keys.page) }
          : { exhibition: pageOfShowPigeons(form, keys.page) }),
      }
    },

    'GET market-seller-{page}.html': ({ keys }) => pageOf(sellers, keys.page, PAGE_SIZE).map(listedSeller),

    'POST exhibition-seller-{page}.html': ({ keys }): FamousListPageData<MallSeller> => ({
      top: famousTop,
      list: pageOf(pigeonSellers, keys.page, PAGE_SIZE).map(listedSeller),
    }),

    'POST exhibition-exhibition-{page}.html': ({ keys, form }): FamousListPageData => ({
      top: [advert('名鸽商城', '冠军血统 协会核验', 8, 84)],
      list: pageOfShowPigeons(form, keys.page),
    }),

    'POST exhibition-{cate:auction|purchase}-{page}.html': ({ sample, keys, form }): FamousListPageData => {
      const wares = keys.cate === 'auction' ? mallLots(sample) : articlesOf(sample)
      // The product type stands after the form's fields, so it overrides whatever type the form
      // asks for; the form's other choices still count.
      return {
        top: famousTop,
        list: pageOfWares(sample, wares, { ...form, product: GOODS_TYPES.pigeon }, keys.page),
      }
    },
  },
} satisfies Feature
