/** The mall of certified pigeons. */
import type { CorvelHome, PartnerIntro, ReportHit, ReportShowcase } from '../../src/mall/shops/corvel/corvel'
import type { NewsItem } from '../../src/news/vexa_common_news_item'
import { topicInfo } from '../auction/records'
import { named, sessions } from '../auction/sessions'
import { pagesOfReport, testOrdersOf } from '../dna/laboratory'
import type { Feature } from '../feature'
import { found, pageOf } from '../kit'
import { clip } from '../live/clips'
import { articles } from '../news/web_news'
import { drawPicture } from '../pictures'
import type { Sample } from '../sample'
import { picture, pigeonOf } from '../world'
import { pigeonSellers } from './catalogue'
import { advert, halfAdvert, openPigeonLots, slide } from './decoration'

/**
 * The fields that the app needs to share a page, spread into the page's answer. `page` is given
 * without its ending, which is added here.
 */
const shared = (share_title: string, page: string) => ({
  share_title,
  share_url: `https://m.vexa.example/${page}.html`,
  share_image: picture('menu', 'verify'),
})

/**
 * Worked out once, on loading. `includes` compares sellers as objects, so a session must hold the
 * very object that `pigeonSellers` has; an equal copy would drop out. Sessions that belong to a
 * parent are left out.
 */
export const certifiedSessions = sessions.filter(
  ({ parent, seller, wares }) => !parent && pigeonSellers.includes(seller) && wares !== 'rings',
)

/**
 * Keeps the order of `articles`. An article without a picture gets an empty list, so `image` never
 * holds an undefined entry.
 */
export const certifiedNews = (): NewsItem[] =>
  articles
    .filter(({ site }) => site === 'gold/news-detail-')
    .map(({ key, title, time, picture }) => ({
      type: 156,
      unique_key: key,
      title,
      add_time: time,
      image: picture ? [picture] : [],
    }))

/**
 * An order with several reports gives one hit for each. The name is that of the pigeon in
 * `compare_flag`, or in `flag` where there is no such field, and one of them must lead to a known
 * pigeon, or reading its name throws. Sorting by name means that the showcase's first six are the
 * first by name, not the latest.
 */
export const certifiedReports = (sample: Sample): ReportHit[] =>
  testOrdersOf(sample)
    .filter(({ isCertified }) => isCertified)
    .flatMap(({ product, reports }) =>
      reports.map((report) => ({
        type_name: product.title.replace('信鸽', ''),
        name: `“${pigeonOf(report.compare_flag ?? report.flag!)!.name}”${report.title}`,
        flag: report.flag,
        compare_flag: report.compare_flag ?? '',
        image_list: pagesOfReport(report),
      })),
    )
    .sort((one, other) => one.name.localeCompare(other.name, 'zh'))

/**
 * The home page gathers its blocks anew for each request: `recommend` takes the first five pigeon
 * lots open at that moment and may hold fewer. The numbers after the picture seeds in `slide` and
 * `advert` are the type of the jump, followed by its key where it has one. The route under `raw`
 * answers with a picture instead of data, drawn from the same kind of path that `picture` gives
 * the pages.
 */
export default {
  routes: {
    'POST gold-home.html': ({ sample, origins }): CorvelHome => ({
      ...shared('澜宸认证鸽', 'gold-home'),
      carousel: [
        slide('澜宸认证鸽', '一鸽一证 基因可查', 8, 152),
        slide('名家种鸽联拍', '六十羽种鸽 正在竞价', 9, 53, named.pigeons.key),
      ],
      media: { url: `${origins.app}/static${clip('flight')}`, image: picture('video', 3) },
      hot: certifiedSessions.slice(0, 3).map(({ key, name, cover }) => ({
        type: 53,
        unique_key: key,
        title: name,
        image: cover,
      })),
      recommend: openPigeonLots(sample)
        .slice(0, 5)
        .map(({ key, name, pictures }) => ({ type: 16, unique_key: key, title: name, image: pictures[0]! })),
      image: [
        advert('基因报告', '热门拍品 逐羽检测', 21, 152),
        advert('读懂报告', '16个位点比对', 22, 156, '52'),
      ],
      banner: pigeonSellers
        .slice(0, 2)
        .map(({ key, name, business }, index) => halfAdvert(name, business, 40 + index, 154, key)),
      tel: { gold: '13800002003', dna: '010-88002004' },
    }),

    'GET gold-subject-{page}.html': (request) => ({
      ...shared('澜宸拍卖', 'gold-subject'),
      list: pageOf(certifiedSessions, request.keys.page).map((session) => topicInfo(request, session)),
    }),

    'POST gold-next-notice-{page}.html': ({ keys }) => ({
      ...shared('澜宸资讯', 'gold-notice'),
      news: pageOf(certifiedNews(), keys.page),
    }),

    'GET gold-gene.html': ({ sample }): ReportShowcase => ({
      ...shared('热门拍品基因展示', 'gold-gene'),
      image: picture('carousel', 6, '基因报告', '一鸽一证 真实可查'),
      list: certifiedReports(sample).slice(0, 6),
    }),

    'GET gold-seller-{key}.html': ({ keys }): PartnerIntro => {
      // Searches the certified sellers only, so the key of any other shop gives 1100 even though
      // the shop exists.
      const { key, name, business, province } = found(
        pigeonSellers.find(({ key }) => key === keys.key),
        1100,
      )
      // `content` is finished HTML, so its picture carries the `/static` prefix itself, while
      // `image` is the bare path.
      return {
        ...shared(name, `gold-seller-${key}`),
        image: picture('carousel', 3, name, business),
        title: name,
        content: `<p>${name}位于${province}，主营${business}，是澜宸的首批合作商家。</p><p><img src="/static${picture('loft', 5)}"></p><p>带“基因认证”标记的鸽子都经过基因检测，报告随鸽交付。</p>`,
      }
    },
  },
  raw: {
    'report/sheet/{seed}.svg': ({ keys, form }) => ({
      type: 'image/svg+xml',
      body: found(drawPicture(picture('sheet', keys.seed!, form.t, form.s))),
    }),
  },
} satisfies Feature
