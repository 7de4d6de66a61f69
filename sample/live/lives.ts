/*
 * Makes the sample's lives and answers the requests for their list, detail and sync. `livesOf`
 * builds the array once and keeps it; the routes, the news and the scenes then read and change
 * those same objects, so a status or view count changed in one place shows in the others. Status
 * runs through `setLiveStatus`, which also moves the stream. The codes are 1 announced, 2 on air,
 * 3 ended, 4 banned and 5 replay. Markup holds `{static}` until a request supplies the server's
 * address.
 */
import type {
  LiveData,
  LiveListAnswer,
  LiveListItem,
  LiveStatus,
  LiveSyncData,
} from '../../src/live/live_data'
import type { NewsItem } from '../../src/news/vexa_common_news_item'
import { EMPTY_ASSOCIATION } from '../associations/units'
import { seriesNews } from '../cups/feeds'
import { kept, type Feature, type Origins, type SampleRequest, type Scene } from '../feature'
import { cycle, DAY, found, HOUR, matches, menuItem, MINUTE, pageOf, times } from '../kit'
import { sampleNews } from '../news/news'
import { championship } from '../races/plans'
import type { Sample } from '../sample'
import { clubs, lofts, organisers, picture, races } from '../world'
import { chatRoomOf, enterChatRoom } from './chat_rooms'
import { clip, type Clip } from './clips'
import { addressesOf, setStreamState, streamOf, type StreamState } from './streams'

/**
 * One live as the server holds it. `livesOf` fills in whatever an entry leaves out, and
 * `listedLive`, `liveNews` and `detail` turn it into what the app receives.
 */
export interface Live {
  key: string
  title: string
  /** The tab that lists it besides "all". */
  cate?: 'gp' | 'club'
  /** The name of the association, loft or club that it belongs to. */
  company?: string
  /** Change it with `setLiveStatus`, which its stream follows. */
  status: LiveStatus
  start: number | null
  cover: string
  /** Markup. */
  desc: string
  clip: Clip
  /** The markup that plays the replay. */
  embed?: string
  views: number
  /** The key of the linked race. */
  race?: string
  isChampionship?: boolean
  withoutChat?: boolean
  /** It may not be played. */
  isLocked?: boolean
  /** The public list leaves it out. */
  isHidden?: boolean
}

/** The lives that are there for a purpose. The first three never end by themselves. */
export const LIVES = {
  onAir: 'zb1001',
  championship: 'zb1002',
  withoutChat: 'zb1003',
  /** Starts five minutes after the lives are first asked for, runs for twenty, and is a replay five later. */
  announced: 'zb1004',
  replay: 'zb1005',
  ended: 'zb1006',
  banned: 'zb1007',
} as const

/** Markup with the address of the image server. */
export const withFiles = (markup: string, { app }: Origins) => markup.replaceAll('{static}', `${app}/static`)

/**
 * Looked up by an organiser's category. Category 1 has no tab of its own, so its lives appear only
 * in the list of all.
 */
const CATES = { 1: undefined, 2: 'gp', 3: 'club' } as const
const companies = organisers.filter(({ key }) => key !== EMPTY_ASSOCIATION)

const introOf = (title: string, seed: number) =>
  `<p>${title}，由Vexa协会直播团队在现场全程播出，裁判组同步监赛。</p><p><img src="{static}${picture('race', seed)}"></p>` +
  '<p>归巢名次以鸽钟扫描、裁判验鸽后公布的成绩为准。欢迎鸽友们在聊天室文明交流。</p>'

/** The association's lives; other features add theirs. */
export const livesOf = kept((sample): Live[] => {
  const now = sample.clock.now()
  // The start of the current minute, so that derived start times have no odd seconds.
  const minute = now - (now % MINUTE)
  const race = races[0]!
  // The order matters: keys are numbered by position from `zb1001`, and `LIVES` relies on these
  // seven being first and in this order. A new entry belongs after them.
  const named: (Partial<Live> & Pick<Live, 'title' | 'status'>)[] = [
    {
      title: `${race.name}归巢直播`,
      status: 2,
      company: race.organiserName,
      race: race.key,
    },
    {
      title: '世界信鸽锦标赛决赛现场直播',
      status: 2,
      race: championship.key,
      isChampionship: true,
      clip: 'flight',
    },
    {
      title: `${clubs[0]!.name}司放现场`,
      status: 2,
      withoutChat: true,
      desc: '',
      clip: 'release',
    },
    { title: `${lofts[0]!.name}清棚直播`, status: 1, start: now + 5 * MINUTE, views: 0 },
    { title: `${lofts[1]!.name}秋季决赛`, status: 5 },
    { title: `${clubs[1]!.name}集鸽现场`, status: 3 },
    { title: `${clubs[2]!.name}家飞训练`, status: 4 },
  ]
  // These take the keys `zb1008` to `zb1045`. Each title begins with a company's name, by which
  // the company is found again below. Indexes 6, 13, 20, 27 and 34 have ended without a replay.
  const earlier = times(38, (index): (typeof named)[number] => {
    const event = cycle(['三百公里热身赛', '预赛归巢', '决赛司放', '获奖鸽验鸽', '两百公里训放'], index)
    return { title: cycle(companies, index * 4).name + event, status: index % 7 === 6 ? 3 : 5 }
  })
  // Only the news leads to these.
  const ofNews = [...sampleNews, ...Object.values(seriesNews).flat()]
    .filter(({ type }) => type === 20)
    .map((item): (typeof named)[number] => {
      // The key is the news item's own, so that the item opens this live. An announced one starts
      // a day from now, whatever the item's date, so it still lies ahead; the others start at the
      // item's time. `image` may be one picture or a list, and `flat` covers both.
      const status = item.live_status as LiveStatus
      return {
        key: item.unique_key,
        title: item.title!,
        status,
        cover: [item.image].flat()[0] as string,
        start: status === 1 ? minute + DAY : Number(item.add_time),
        isHidden: true,
      }
    })
  const lives = [...named, ...earlier, ...ofNews].map((own, index): Live => {
    // The first company whose name begins the text wins. An entry names its `company` when its
    // title does not begin with it, as with the race in the first one.
    const company = companies.find(({ name }) => (own.company ?? own.title).startsWith(name))
    // Defaults come first and `own` last, so an entry's fields win, even an empty `desc` or zero
    // `views`. Lives on air began 25, 50 and 75 minutes ago for indexes 0, 1 and 2; index 7 began
    // 7 days and 2 hours ago. Views lie between 1200 and 37199, and index 0 gets 18600.
    const live = {
      key: `zb${1001 + index}`,
      company: company?.name,
      cate: company && CATES[company.category],
      start:
        own.status === 2 ? minute - (index + 1) * 25 * MINUTE : minute - index * DAY - (index % 5) * HOUR,
      cover: picture(cycle(['loft', 'video', 'race'], index), index),
      desc: introOf(own.title, index),
      clip: cycle<Clip>(['homing', 'release', 'flight'], index),
      views: 1200 + ((index * 7919 + 17400) % 36000),
      ...own,
    }
    // Made after the merge because it needs the final clip and cover. An `embed` that the entry
    // brings itself replaces it.
    const embed = `<video src="{static}${clip(live.clip)}" poster="{static}${live.cover}" playsinline></video>`
    return { embed, ...live }
  })
  // The steps count from the same moment as this live's `start`, five minutes ahead, so it goes on
  // air just when its record says.
  const announced = lives.find(({ key }) => key === LIVES.announced)!
  for (const [minutes, status] of [
    [5, 2],
    [25, 3],
    [30, 5],
  ] as const)
    sample.clock.after(minutes * MINUTE, () => setLiveStatus(sample, announced, status))
  return lives
})

export const liveOf = (sample: Sample, key: string) =>
  found(
    livesOf(sample).find((live) => live.key === key),
    1902,
  )

export const streamOfLive = (sample: Sample, live: Live) => streamOf(sample, live.key, live.clip)

/**
 * Status 2 turns the stream on, 3 and 5 end it, and 1 and 4 cut it. Setting `status` alone would
 * leave the stream as it was.
 */
export function setLiveStatus(sample: Sample, live: Live, status: LiveStatus) {
  live.status = status
  setStreamState(
    streamOfLive(sample, live),
    status === 2 ? 'on' : status === 3 || status === 5 ? 'ended' : 'cut',
  )
}

/** Those that may be shown, as news; one that has ended without a replay opens nothing. */
export const liveNews = (sample: Sample, isWanted: (live: Live) => boolean = () => true) =>
  livesOf(sample)
    .filter((live) => live.status !== 4 && !live.isHidden && isWanted(live))
    .map(({ key, title, status, cover, start, company }): NewsItem => ({
      type: status === 3 ? 21 : 20,
      unique_key: key,
      title,
      source: company,
      style: 4,
      video: 1,
      live_status: status,
      manual_cover: 1,
      image: [cover],
      add_time: start ?? undefined,
    }))

export const listedLive = (live: Live): LiveListItem => ({
  unique_key: live.key,
  title: live.title,
  cover: live.cover,
  manual_cover: live.status === 5 ? 0 : 1,
  is_default_cover: false,
  live_type: 1 + (live.views % 2),
  status: live.status,
  start_time: live.start,
  browses_number: live.views,
})

function detail(request: SampleRequest): LiveData {
  const { sample, keys, origins } = request
  const live = liveOf(sample, keys.key)
  // The room is shared by all viewers, so its `isOpen` is set again from the live at each visit;
  // the publish route of the chat reads it. The room is also made here if it is new, and that
  // route refuses a key without a room.
  const room = Object.assign(chatRoomOf(sample, live.key), { isOpen: !live.withoutChat })
  return {
    title: live.title,
    status: live.status,
    play_url: addressesOf(streamOfLive(sample, live), origins).src,
    cover: live.cover,
    vod_content: live.status === 5 && live.embed ? withFiles(live.embed, origins) : '',
    browses_number: ++live.views,
    is_chat: room.isOpen,
    relation_id: live.race ?? '',
    is_championship: Boolean(live.isChampionship),
    desc: withFiles(live.desc, origins),
    share_title: live.title,
    share_url: `https://m.vexa.example/live-detail-${live.key}.html`,
    share_icon: live.cover,
    ...enterChatRoom(request, room),
  }
}

/** On air, then announced, then the rest; the latest first. */
const order = (one: Live, other: Live) => {
  const place = ({ status }: Live) => (status === 2 ? 0 : status === 1 ? 1 : 2)
  // The start decides only when both have the same place; a missing start counts as 0 and goes
  // last.
  return place(one) - place(other) || (other.start ?? 0) - (one.start ?? 0)
}

function sceneOf(label: string, status: LiveStatus, state?: StreamState): Scene {
  return {
    label,
    play(sample) {
      const live = liveOf(sample, LIVES.onAir)
      setLiveStatus(sample, live, status)
      // This must follow `setLiveStatus`, which sets a stream state of its own: for a stall,
      // status 2 first gives `on`, then `stalled` replaces it.
      if (state) setStreamState(streamOfLive(sample, live), state)
      return `${live.title}：${label}`
    },
  }
}

export default {
  routes: {
    'POST live-list-{page}.html': ({ sample, keys, form }): LiveListAnswer => {
      const lives = livesOf(sample).filter(
        ({ title, cate, isHidden }) =>
          !isHidden && (!form.cate || cate === form.cate) && matches(form.keyword, title),
      )
      // `sort` changes its array, here the copy that `filter` made, so the kept list stays in its
      // own order.
      return {
        list: pageOf(lives.sort(order), keys.page, 20).map(listedLive),
        share_url: 'https://m.vexa.example/live-list.html',
        image: picture('video', 1),
      }
    },
    'GET live-detail-{key}.html': detail,
    'GET live-sync-detail-{key}.html': ({ sample, keys }): LiveSyncData => {
      const live = liveOf(sample, keys.key)
      // Each sync of a live on air adds 1 to 7 views, so the number grows unevenly: 1200 leaves 3
      // when divided by 7 and becomes 1204, which leaves 0 and becomes 1205.
      if (live.status === 2) live.views += 1 + (live.views % 7)
      return { allow: !live.isLocked, status: live.status, browses_number: live.views }
    },
  },
  home: { nav: [menuItem('视频直播', 'video', 112)] },
  scenes: {
    视频直播: {
      'live stalled': sceneOf('画面卡住', 2, 'stalled'),
      'live cut': sceneOf('推流中断', 2, 'cut'),
      'live banned': sceneOf('禁播', 4),
      'live ended': sceneOf('结束', 3),
      'live on air': sceneOf('恢复直播', 2),
    },
  },
} satisfies Feature
