/** The pages of articles, gifts and show pigeons. */
import type { GiftList, GoodsDetailAnswer, ShowPigeonAnswer } from '../../src/mall/goods/goods_details'
import { lotOf, sessionStatus } from '../auction/house'
import { couponsOfLot } from '../auction/records'
import { sessions } from '../auction/sessions'
import type { Feature, SampleRequest } from '../feature'
import { found, pageOf } from '../kit'
import { clip, CLIP_SECONDS } from '../live/clips'
import type { Sample } from '../sample'
import { couponsOf, shownCoupon } from '../wallet/coupons'
import { personOf, picture, type Pigeon, type Seller } from '../world'
import {
  articleOf,
  cartOf,
  couponCovers,
  hasAllPapers,
  partnerIcon,
  showPigeons,
  statusOfArticle,
  type Article,
} from './catalogue'
import { activityFields } from './records'
import { boughtOf, expressPostage, giftCountOf, giftsOf, premisesOf, transportsOf } from './terms'

/** Its seller has pasted a description with a dead picture and with scripts. */
export const CARELESS_ARTICLE = 'sp4020'
/**
 * Each script in it sets the page title to the same word, so the title alone tells whether any of
 * them ran. The remaining parts are a picture 1600 wide, which the page has to fit in, and a
 * nested frame.
 */
const CARELESS_TEXT = `<p onclick="document.title='taken'">厂家直供</p><script>document.title='taken'</script>
  <img src="/static/gone.jpg" onerror="document.title='taken'"><img src="/static${picture('loft', 3)}" width="1600">
  <a href="javascript:document.title='taken'">更多优惠</a><iframe src="/"></iframe>`

const video = [{ url: clip('pigeon'), width: 640, height: 360, duration: CLIP_SECONDS }]
/**
 * Ends the request with 1101 when the key belongs to no article, so callers can use the result
 * without a test of their own.
 */
const articleIn = ({ sample, keys }: SampleRequest) => found(articleOf(sample, keys.key), 1101)

const sellerRecord = (seller: Seller) => ({
  unique_key: seller.key,
  name: seller.name,
  support: { image: partnerIcon(seller) },
  contact_phone: premisesOf(seller).tel,
})

/**
 * An offer that ends exactly now is already left out. The time comes from the sample's own clock,
 * not from the machine's.
 */
const couponsOfArticle = (sample: Sample, article: Article) =>
  couponsOf(sample).filter((offer) => offer.end_time > sample.clock.now() && couponCovers(offer, article))

/**
 * Serves both the article page and the show pigeon page. The key must have digits after its first
 * two characters, since the numbers of the paper pictures are worked out from them.
 */
function papersOf(key: string, bird: Pigeon) {
  const number = Number(key.slice(2))
  // Three numbers are set aside for each key, so kind has to stay within 0 to 2. Key number 4020
  // gets 12060 to 12062, and 4021 starts at 12063, so no two papers share a number.
  const paper = (kind: number, title: string) => picture('paper', number * 3 + kind, title, bird.ring)
  // The sexes are swapped in the answer: 1 becomes 2, and anything else becomes 1. The eye counts
  // from 1, so it is lowered by one for the list. Without all papers the last three fields are
  // absent, not empty.
  return {
    gender: bird.sex === 1 ? 2 : 1,
    feather: bird.plumage,
    eye: ['黄眼', '砂眼', '牛眼'][bird.eye - 1],
    bloodline: paper(1, '血统书'),
    desc: `<p><strong>血统：</strong>${bird.bloodline}。</p><p>骨架匀称，羽质柔顺，已完成免疫。</p>`,
    ...(hasAllPapers(key) && {
      video,
      dove_evaluation_image: paper(2, '测评报告'),
      dove_dna: paper(0, 'DNA身份证'),
    }),
  }
}

function birdFields(key: string, bird: Pigeon) {
  // The four named here are taken out because they go out again below under longer names; the
  // rest, such as desc and video, pass through unchanged.
  const { gender, feather, eye, bloodline, ...papers } = papersOf(key, bird)
  return {
    ...papers,
    dove_footring: bird.ring,
    dove_owner: personOf(bird.owner).name,
    dove_gender: gender,
    dove_feather: feather,
    dove_eye: eye,
    dove_bloodline: bloodline,
    bDoveScore: Boolean(papers.dove_dna),
    transport_desc: '<p>付款后七日内发鸽。收鸽时请当面核对足环，如有异常请在24小时内联系商家。</p>',
  }
}

/**
 * Answers for goods and gifts alike. A visitor who isn't signed in has no user, and then gets 0
 * for what was bought and for the cart.
 */
function detailOf(request: SampleRequest): GoodsDetailAnswer {
  const { sample, session } = request
  const article = articleIn(request)
  const { key, name, seller, pictures, bird, groupOf } = article
  const user = sample.findUser(session.account)
  // Takes the first running session of the same seller that has a live key. Sellers are compared
  // as objects, so both sides must come from the same list.
  const live = sessions.find(
    (one) => one.liveKey && one.seller === seller && sessionStatus(sample, one) === 3,
  )
  const text = `<p><strong>${name}</strong></p><p>${seller.name}发货，正品保障，七天无理由退换。</p>`
  // The order of the spreads matters. What activityFields returns wins over the plain prices above
  // it, and a bird's own desc replaces the general text. A groupOf turns the type into 1 and the
  // sale unit into 2, whatever type the article itself has.
  return {
    goods: {
      unique_key: key,
      name,
      type: groupOf ? 1 : article.type,
      status: statusOfArticle(article),
      image: pictures,
      original: pictures,
      current_price: article.price,
      show_price: article.price,
      ...activityFields(sample, article),
      sale_unit: groupOf ? 2 : 1,
      unit_count: groupOf,
      sale_total: article.total,
      saled_total: article.sold,
      buy_limit: article.limit,
      buy_num: (user && boughtOf(user).get(key)) ?? 0,
      gift_num: giftCountOf(article),
      postage_type: article.postage,
      extraction_tel: premisesOf(seller).tel,
      extraction_address: premisesOf(seller).address,
      desc: key === CARELESS_ARTICLE ? CARELESS_TEXT : text,
      ...(bird && birdFields(key, bird)),
    },
    share: `https://m.vexa.example/goods-detail-${key}.html`,
    image: pictures[0],
    live_show: live && { live_status: 2, live_key: live.liveKey!, live_icon: seller.logo },
    corner_icon: article.corners,
    attrList: article.ringRange ? [article.ringRange] : [],
    transport: transportsOf(article),
    coupon: couponsOfArticle(sample, article).map((offer) => shownCoupon(offer, user)),
    seller: sellerRecord(seller),
    cart: user ? cartOf(user).size : 0,
    bCanBuy: seller.owner !== session.account,
  }
}

/**
 * Two addresses share detailOf. For postage, a count that is missing, zero or not a number is
 * taken as 1.
 */
export default {
  routes: {
    'GET goods-detail-{key}.html': detailOf,
    'POST gift-detail-{key}.html': detailOf,

    'POST goods-gift-{key}.html': (request): GiftList => ({
      num: giftCountOf(articleIn(request)),
      list: giftsOf(request.sample, articleIn(request)).map(({ key, name, pictures, price }) => ({
        key,
        name,
        icon: pictures[0],
        price,
      })),
    }),

    'POST postage-{key}.html': ({ form }) => ({ postage: expressPostage(Number(form.count) || 1) }),

    'GET product-coupon-{key}-{page}.html': (request) => {
      const { sample, keys, session } = request
      const lot = lotOf(sample, keys.key)
      // The key may be that of a lot or of an article, and lots are tried first. A key that is
      // neither ends in articleIn with 1101.
      const offers = lot ? couponsOfLot(sample, lot) : couponsOfArticle(sample, articleIn(request))
      // The page is cut before the mapping, so only the twenty offers at most that go out are
      // matched with the user.
      return pageOf(offers, keys.page, 20).map((offer) =>
        shownCoupon(offer, sample.findUser(session.account)),
      )
    },

    'GET exhibition-dove-detail-{key}.html': ({ keys }): ShowPigeonAnswer => {
      const { key, name, bird, seller } = found(
        showPigeons.find(({ key }) => key === keys.key),
        1101,
      )
      const image = [bird.picture, bird.eyePicture, bird.wingPicture]
      // Here the papers keep their short names, while birdFields renames some of them for the
      // article page.
      return {
        info: { name, image, original: image, footring: bird.ring, ...papersOf(key, bird) },
        share: `https://m.vexa.example/exhibition-dove-detail-${key}.html`,
        image: bird.picture,
        seller: sellerRecord(seller),
      }
    },
  },
} satisfies Feature
