import { getLocalTime, plainTitle, timesToDateString } from '@/core/format'
import { HTTP_STATIC_URL, HTTP_VOD_COVER_URL } from '@/core/settings'
import { getHttpImageFullUrl } from '@/core/pictures'
import { STATISTICS_NEWS_CLICK, VexaStatisticsMsg } from '@/core/statistics'
import { gotoOtherView, type JumpTarget } from '@/navigation/jump'
import * as Jump from '@/navigation/jumps'

/** A news record of the server, in lists, feeds, search hits and carousels. */
export interface NewsItem extends JumpTarget {
  /** Bits: 1 notice, 2 information, 4 fan column, 8 history, 16 video, 32 rules, 64 results. */
  column?: number
  /** 1 one small picture, 4 one big picture, 2 and 3 several small ones. */
  style?: number
  /** Paths on the image server; a single one in slides and topics. */
  image?: string | Collection<string>
  video?: number
  /** 1 not started, 2 live, 3 ended, 4 banned, 5 replay. */
  live_status?: number
  /** Selects the server of a video's cover. */
  live_type?: number
  /** 1: the cover lies on the image server all the same. */
  manual_cover?: number
  /** Pictures in an album. */
  number?: number
  /** May carry the marks of a search. */
  title?: string
  original_title?: string
  share_url?: string
  share_image?: string
  /** Unix seconds. */
  add_time?: number | string
  create_time?: number | string
  /** 1: a fancier wrote it. */
  show_author?: number
  name?: string
  intro?: string
  real_icon?: string
  /** The author's level; writers from 2 on carry a badge. */
  culture?: number
  source?: string
  area?: string
  browse?: number
  praise?: number
  top?: number | string
  /** Of the user's own article: 0 under review, 1 published, 2 rejected, 3 rejected for good. */
  apply_status?: number

  /** Its place in a decorated feed. */
  fixed?: number | string
  position?: number | string

  /** A race: 1 of an association, 2 of a loft, 3 of a club. */
  race_category?: number
  signup_price?: number | string
  price?: number | string
  signup_start?: number
  signup_end?: number
  game_start_time?: number
  game_end_time?: number
  /** 1 sign-up open, 2 racing, 3 ended, 4 live. */
  status?: number
  race_status?: number
  recommend?: number
  contractor?: string

  /** A training flight, in km, and its release. */
  distance?: number | string
  time?: number
  address?: string
}

/** The server sends lists also as records with numbers for keys. */
export type Collection<Item> = Item[] | Record<string, Item>
export const membersOf = <Item>(collection?: Collection<Item | null> | null): (Item | null)[] =>
  Object.values(collection ?? {})

export const isType = (item: JumpTarget, ...types: number[]) => types.includes(Number(item.type))

export function picturesOf({ image }: NewsItem): string[] {
  const paths = typeof image === 'string' ? [image] : membersOf(image)
  return paths.filter((path): path is string => Boolean(path)).map(getHttpImageFullUrl)
}

/** The first picture; that of a video lies on the server that made it. */
export function coverOf(item: NewsItem): string {
  const [cover = ''] = picturesOf(item)
  const server = HTTP_VOD_COVER_URL[item.live_type ?? 0]
  if (!server || !isType(item, Jump.live, Jump.replay) || Number(item.manual_cover) === 1) return cover
  return cover.replace(HTTP_STATIC_URL, server)
}

/** How long ago; from a day on, the moment in that pattern. */
export function publishedText(time: number | string | undefined, pattern = 'MM-dd'): string {
  if (!Number(time)) return ''
  const age = getLocalTime() / 1000 - Number(time)
  if (age >= 86400) return timesToDateString(time, pattern)
  if (age >= 3600) return `${Math.floor(age / 3600)}小时前`
  return age >= 60 ? `${Math.floor(age / 60)}分钟前` : '刚刚'
}

/** A count up to its limit, as in "999+". */
export const upTo = (limit: number, count: number) => (count > limit ? `${limit}+` : `${count}`)

export const reviewTexts: Record<number, string> = { 0: '审核中', 2: '拒绝', 3: '永久拒绝' }

/** Splits a title at the marks that a search has put around its hits; every other tag is left out. */
export function markedParts(title = ''): { text: string; marked: boolean }[] {
  if (!/[<&]/.test(title)) return [{ text: title, marked: false }]
  let depth = 0
  return title
    .split(/(<\/?[a-z][^<>]*>)/i)
    .map((part, index) => {
      if (index % 2 === 0) return { text: plainTitle(part), marked: depth > 0 }
      if (/^<\/?(em|font|span|b|strong|mark)\b/i.test(part))
        depth = Math.max(0, depth + (part[1] === '/' ? -1 : 1))
      return { text: '', marked: false }
    })
    .filter(({ text }) => text)
}

export function openNews(item: NewsItem) {
  const { type, unique_key, url, second_key, column, share_image } = item
  void gotoOtherView(type, unique_key, url, {
    second_key,
    column,
    ShareTitle: plainTitle(item.original_title || item.title).replaceAll('"', '“'),
    ShareImage: share_image ? HTTP_STATIC_URL + share_image : null,
  })
}

/** Opens what a cell or a slide stands for, and counts what the server can't count itself. */
export function onClickNewsCell(item: NewsItem) {
  openNews(item)
  const StatisticsType = isType(item, Jump.columnArticle)
    ? 9
    : isType(item, Jump.photos, Jump.live, Jump.replay)
      ? 3
      : undefined
  if (StatisticsType)
    VexaStatisticsMsg(STATISTICS_NEWS_CLICK, { unique_key: item.unique_key, StatisticsType })
}
