/*
 * Answers the requests for a seller's shop: its home page, its lists of wares, pigeons, sessions
 * and points goods, its groups, its details and its albums. Each route first turns the request
 * into a shop, which holds the seller, the header that the pages share and functions that pick the
 * seller's things from the common lists. The plain ware lists differ only in which of these
 * functions they use, so one helper makes their handlers. Nothing is stored here; every answer is
 * worked out anew from the sample and the world.
 */
import type {
  StoreGroups,
  StoreHome,
  StoreInfo,
  StoreList,
  StoreQualification,
} from '../../src/mall/shops/store'
import type { NewsItem } from '../../src/news/vexa_common_news_item'
import { allLots } from '../auction/house'
import { topicInfo } from '../auction/records'
import { sessions } from '../auction/sessions'
import type { Feature, SampleRequest } from '../feature'
import { htmlPage } from '../html'
import { cycle, found, pageOf, times } from '../kit'
import { listedPointsGoods, pointsGoodsOf } from '../points/goods'
import { couponsOf, shownCoupon } from '../wallet/coupons'
import { daysFromNow, goods, personOf, picture, sellers, type Seller } from '../world'
import { articlesOf, partnerIcon, showPigeons, statusOfArticle } from './catalogue'
import { discounted, forSmallCards } from './decoration'
import { PAGE_SIZE, pageOfShowPigeons, pageOfWares, type Ware } from './records'
import { premisesOf } from './terms'

/**
 * The place in this list, counted from 1, is the group's id in addresses. Categories stand in the
 * order in which the goods first name them, so reordering the goods changes the ids.
 */
const GROUPS = [...new Set(goods.map(({ category }) => category)), '信鸽']
/**
 * Each seller gets one of these by its place among the sellers, so a shop keeps the same layout
 * from request to request.
 */
const BLOCK_ORDERS = [
  ['coupon', 'discount', 'recommend', 'subject', 'auction', 'purchase', 'dove'],
  ['recommend', 'coupon', 'discount', 'purchase', 'exhibition'],
  ['coupon', 'subject', 'auction', 'dove', 'discount', 'purchase'],
]

/** The shop that a request is for. */
function shopOf(request: SampleRequest) {
  const { sample, keys, form, origins } = request
  const seller = found(
    sellers.find(({ key }) => key === keys.seller),
    1100,
  )
  // Works for anything that has a seller, and compares keys rather than objects.
  const own = <Item extends { seller: Seller }>(items: Item[]) =>
    items.filter((item) => item.seller.key === seller.key)
  // Worked out at once, unlike the lists below, because the header has to say whether there are
  // any.
  const points = own(pointsGoodsOf(sample)).map(listedPointsGoods)
  const info: StoreInfo = {
    unique_key: seller.key,
    entity_name: seller.name,
    share_url: `https://m.vexa.example/store-${seller.key}.html`,
    share_icon: seller.logo,
    support: { image: partnerIcon(seller), url: `${origins.outside}/partner.html` },
    sale_dove: own(showPigeons).length > 0,
    sale_qualification: own(sessions).length > 0,
    point: points.length > 0,
    sort: cycle(BLOCK_ORDERS, sellers.indexOf(seller)),
  }
  return {
    seller,
    info,
    points,
    // Status 2 can be ordered and 5 is sold out, so sold-out articles stay visible in the shop
    // while those off sale don't. Like its neighbours this is a function, so a route pays only for
    // the lists it uses.
    articles: () => own(articlesOf(sample)).filter((article) => [2, 5].includes(statusOfArticle(article))),
    reduced: () => own(discounted(sample)),
    lots: () => own(allLots(sample)).filter(({ closed }) => !closed),
    // Applies the request's own filters, sorting and page number to whatever wares it is given.
    page: (wares: Ware[]) => pageOfWares(sample, wares, form, keys.page),
    pigeons: () => pageOfShowPigeons(form, keys.page, own(showPigeons)),
    topics: () => pageOf(own(sessions), keys.page, PAGE_SIZE).map((session) => topicInfo(request, session)),
  }
}

/**
 * Takes the choice of wares and returns the handler. The keys are passed on for the route that
 * also needs the group from its address.
 */
const wareList =
  (wares: (shop: ReturnType<typeof shopOf>, keys: Record<string, string>) => Ware[]) =>
  (request: SampleRequest): StoreList => {
    const shop = shopOf(request)
    return { info: shop.info, product: shop.page(wares(shop, request.keys)) }
  }

export default {
  outside: {
    'partner.html': htmlPage(
      '合作伙伴计划',
      '<h1>合作伙伴计划</h1><p>带有此标志的商家已通过协会的年度审核。</p>',
    ),
  },
  routes: {
    'GET store-{seller}.html': (request): StoreHome => {
      // The home page's address has no page number, so the paging functions get none. Wares are
      // cut to their few before they are paged. The recommended ones are the last two articles and
      // the purchase block the first six, so with seven articles the sixth appears in both.
      const { seller, info, articles, reduced, lots, page, pigeons, topics } = shopOf(request)
      const { sample, session } = request
      const user = sample.findUser(session.account)
      return {
        info,
        coupon: couponsOf(sample)
          .filter(({ seller_key }) => seller_key === seller.key)
          .map((offer) => shownCoupon(offer, user)),
        discount: page(forSmallCards(sample, reduced()).slice(0, 6)),
        subject: topics().slice(0, 2),
        auction: page(lots().slice(0, 4)),
        recommend: page(articles().slice(-2)),
        purchase: page(articles().slice(0, 6)),
        exhibition: pigeons().slice(0, 4),
      }
    },

    'POST store-{seller}-purchase-{page}.html': wareList((shop) => shop.articles()),
    'POST store-{seller}-auction-{page}.html': wareList((shop) => shop.lots()),
    'POST store-{seller}-discount-{page}.html': wareList((shop) => shop.reduced()),
    'POST store-{seller}-{group:number}-{page}.html': wareList((shop, { group }) =>
      shop.articles().filter(({ category }) => category === GROUPS[Number(group) - 1]),
    ),

    'POST store-{seller}-{kind:exhibition|subject|point}-{page}.html': (request): StoreList => {
      const { info, pigeons, topics, points } = shopOf(request)
      const { kind, page } = request.keys
      // The points goods come from the shop as a whole list and are paged here, whereas sessions
      // and pigeons arrive as pages.
      if (kind === 'point') return { info, point: pageOf(points, page, PAGE_SIZE) }
      return kind === 'subject' ? { info, subject: topics() } : { info, exhibition: pigeons() }
    },

    'GET store-{seller}-group.html': (request): StoreGroups => {
      const articles = shopOf(request).articles()
      // Counts the same articles that the group's list shows, sold-out ones included.
      const count = (name: string) => articles.filter(({ category }) => category === name).length
      const image = [picture('loft', 12)]
      // Ids are given before empty groups are dropped. If the second group is empty, the ids run
      // 1, 3, 4, and the group route still finds the right name by subtracting 1.
      return {
        list: GROUPS.map((name, index) => ({ id: index + 1, name, number: count(name) })).filter(
          ({ number }) => number,
        ),
        advert: [{ type: 56, unique_key: 'breeding', style: 4, title: '配对季育种必备', image }],
      }
    },

    'GET store-{seller}-info.html': (request): StoreQualification => {
      const { seller } = shopOf(request)
      return {
        image: seller.logo,
        entity_name: seller.name,
        area: seller.province,
        linkman: personOf(seller.owner).name,
        ...premisesOf(seller),
        content: `<p>${seller.name}主营${seller.business}，已通过Vexa协会的经营资质审核，并缴纳消费者保障金。</p>`,
      }
    },

    'GET store-{seller}-album-{page}.html': (request): NewsItem[] => {
      const { seller } = shopOf(request)
      // Only sellers with a partner icon have albums, and the others get an empty page. The three
      // are dated 9, 18 and 27 days back, so the latest comes first.
      const albums = times(partnerIcon(seller) ? 3 : 0, (index) => ({
        type: 18,
        unique_key: `${seller.key}x${index}`,
        title: seller.name + cycle(['门店实景', '参展留影', '鸽友到访'], index),
        style: 4,
        number: 6,
        image: [picture('loft', index + 4)],
        add_time: daysFromNow(-9 * (index + 1)),
      }))
      return pageOf(albums, request.keys.page)
    },
  },
} satisfies Feature
