/*
 * Serves the exhibition pages in the app and their articles on the web. A request carries only a
 * key, from which the exhibition, the area and the exhibitor are worked out again before
 * exhibitions.ts builds the content. Stories pass through listed on their way into lists, while
 * articleOf searches all of them for the one to open. The feeds page by time, the lists of
 * exhibitors and views by page number.
 */
import type { ExpositionHome, ExpositionSellerDetail } from '../../../src/news/exhibition/exposition'
import type { Feature, Visit } from '../../feature'
import { cycle, found, menuItem, pageOf } from '../../kit'
import { picture } from '../../world'
import { articlePage } from '../article_pages'
import { detail, type Article } from '../web_news'
import {
  activityOf,
  exhibitions,
  exhibitorsOf,
  guideOf,
  interviewsOf,
  newsOf,
  onSiteOf,
  viewsOf,
  type Story,
} from './exhibitions'

/** Every key of an exhibition's begins with the exhibition's own. */
const exhibitionOf = (key = '') => found(exhibitions.find((exhibition) => key.startsWith(exhibition.key)))

/**
 * Drops the text and the seed, which serve only to build pages and are not part of a list item.
 */
const listed = ({ text: _text, seed: _seed, ...item }: Story) => item
/**
 * Used both for the first page within an exhibitor's details and for the pages after it. With
 * different sizes, items would be skipped or shown twice.
 */
const pageSizes: Record<string, number> = { exhibits: 3, photos: 6 }

function exhibitorOf(key = '') {
  // The key lf1a2s7 gives area 2 and number 7; the empty first place skips the whole match. The
  // area is a single digit, the number may have more.
  const [, area, number] = found(/a(\d)s(\d+)$/.exec(key)).map(Number) as [number, number, number]
  const exhibition = exhibitionOf(key)
  // Has to come before exhibitorsOf, which reads the area's name and would fail on one that
  // doesn't exist.
  found(exhibition.areas[area])
  return { exhibition, number, seller: found(exhibitorsOf(exhibition, area)[number]) }
}

function feedOf({ sample, keys }: Visit) {
  const exhibition = exhibitionOf(keys.key)
  // Any kind but topics, and also a route without a kind, gets the news.
  return (keys.kind === 'topics' ? interviewsOf(exhibition) : newsOf(sample, exhibition)).map(listed)
}

function articleOf({ sample, keys }: Visit): Article {
  // The routes take "lf" as fixed text, so it is put back here to give the full key.
  const key = `lf${keys.rest}`
  const exhibition = exhibitionOf(key)
  const stories = [...interviewsOf(exhibition), ...onSiteOf(exhibition), ...newsOf(sample, exhibition)]
  // The type picks the word in the page's address: 1 topics, 2 notice, 3 activity. The seed sets
  // the number of views, so an interview with seed 100 shows 600 + 3700 = 4300.
  const { type, title, text, seed, create_time } = found(stories.find(({ unique_key }) => unique_key === key))
  return {
    site: `exposition/${['', 'topics', 'notice', 'activity'][type]}-detail-`,
    key,
    title,
    text,
    column: 2,
    source: exhibition.name,
    time: create_time,
    browse: 600 + seed * 37,
    picture: picture('news', seed),
  }
}

export default {
  home: { nav: [menuItem('博览会', 'activity', 4, exhibitions[0]!.key)] },
  routes: {
    'GET exposition-{key}.html': (request): ExpositionHome => {
      const exhibition = exhibitionOf(request.keys.key)
      // Twenty consecutive stories always hold a recommended exhibitor, since every fifth is one.
      // The carousel counts on finding it here.
      const news = pageOf(feedOf(request), 1, 20)
      const slides = [interviewsOf(exhibition)[0]!, onSiteOf(exhibition)[0]!].map(listed)
      return {
        theme: picture('banner', exhibition.key, exhibition.name, '名鸽云集 好物齐聚'),
        carousel: [...slides, news.find(({ type }) => type === 4)!],
        news,
        activity: onSiteOf(exhibition).map(activityOf),
        guide: guideOf(exhibition),
      }
    },
    'GET exposition-{key}-prev-{kind:all|topics}-{time}.html': (request) => {
      // Strictly later, so the story the client already has isn't sent again. News comes back
      // whole, without paging, so that no gap is left between the new stories and the old.
      const newer = feedOf(request).filter(({ create_time }) => create_time > Number(request.keys.time))
      return { news: request.keys.kind === 'topics' ? pageOf(newer) : newer }
    },
    'GET exposition-{key}-next-{kind:all|topics}-{time}.html': (request) => {
      // The time does the paging: the client sends the time of its oldest story, so this is always
      // the first page of what remains.
      const older = feedOf(request).filter(({ create_time }) => create_time < Number(request.keys.time))
      return { news: pageOf(older, 1, request.keys.kind === 'topics' ? 10 : 20) }
    },
    'GET exposition-news-lf{rest}.html': (request) => detail(articleOf(request)),

    'GET exposition-{key}-seller-type.html': ({ keys }) => {
      const exhibition = exhibitionOf(keys.key)
      return exhibition.areas.map((name, area) => ({
        name,
        unique_key: `a${area}`,
        seller: exhibitorsOf(exhibition, area).slice(0, 4),
      }))
    },
    'GET exposition-{key}-a{area:number}-seller-{page}.html': ({ keys }) => {
      const exhibition = exhibitionOf(keys.key)
      // Checked here for the same reason as in exhibitorOf.
      found(exhibition.areas[Number(keys.area)])
      return pageOf(exhibitorsOf(exhibition, Number(keys.area)), keys.page)
    },
    'GET exposition-seller-{key}.html': ({ keys }): ExpositionSellerDetail => {
      const { exhibition, seller, number } = exhibitorOf(keys.key)
      const { name, booth, image } = seller
      // Each view keeps its key and name, but its list is cut to the first page; the view route
      // delivers the rest.
      const [exhibits, photos] = viewsOf(seller, number).map((view) => ({
        ...view,
        list: pageOf(view.list!, 1, pageSizes[view.unique_key]),
      }))
      // Chosen by the exhibitor's number, so the page shows the same interview each time. The
      // carousel uses it twice, first with the exhibitor's own picture and type 0. Exhibitors 2,
      // 5, 8 and so on have no activity.
      const interview = listed(cycle(interviewsOf(exhibition), number))
      return {
        detail: {
          name,
          booth,
          intro: `<p>${name}创办于${1996 + number}年，产品销往全国二十多个省市。本届${exhibition.name}带来多款新品，欢迎鸽友到展位交流。</p>`,
        },
        carousel: [{ ...interview, type: 0, image }, interview],
        activity: number % 3 === 2 ? [] : [activityOf(onSiteOf(exhibition)[2]!)],
        view: [exhibits, photos],
      }
    },
    'GET exposition-view-{key}-{view}-{page}.html': ({ keys }) => {
      const { seller, number } = exhibitorOf(keys.key)
      const view = found(viewsOf(seller, number).find(({ unique_key }) => unique_key === keys.view))
      return pageOf(view.list!, keys.page, pageSizes[view.unique_key])
    },
  },
  web: { 'exposition/{kind}-detail-lf{rest}.html': (visit) => articlePage(articleOf(visit)) },
} satisfies Feature
