/** The race-clock platforms, and the pages on which they show the birds coming home. */
import settings from '../../settings.json' with { type: 'json' }
import type { LiveHubAnswer, LiveListAnswer, RaceLiveReport } from '../../src/races/live/live_data'
import type { Feature, Origins, Page } from '../feature'
import { htmlPage } from '../html'
import { cycle, found, matches, menuItem, momentText, pageOf } from '../kit'
import { lineAdverts } from '../maps/tools'
import { picture } from '../world'
import { racePlans, stageStatus, type RacePlan, type Stage } from './plans'
import { homedCount, resultsOf } from './results'

const { LIVE_PLATFORM_KEYS: keys, LIVE_PLATFORM_NAMES: names } = settings

/**
 * platformOf picks from this list by a race's index, so a change in its order or length moves
 * races to other platforms. Names are looked up by channel, not by position. livePageOf tests for
 * the jump of 99 to choose the host.
 */
const platforms = [
  { channel: 1, key: keys[41], jump: 41, icon: 'live' },
  { channel: 3, key: keys[42], jump: 42, icon: 'video' },
  { channel: 4, key: keys[43], jump: 43, icon: 'race' },
  { channel: 5, key: keys[44], jump: 44, icon: 'map' },
  { channel: 7, key: 'guichao', jump: 99, icon: 'loft' },
].map((platform) => ({ ...platform, name: (names as Record<number, string>)[platform.channel]! }))

/**
 * The tile carries the platform's key, the same word that the list route receives as `platform`.
 */
export const platformTiles = platforms.map(({ name, icon, jump, key }) =>
  menuItem(name.slice(0, 4), icon, jump, key),
)

/**
 * Hands out the object from `platforms` itself, which lets the list route compare with ===. The
 * index belongs to the race, so all its stages share one platform.
 */
export const platformOf = (race: RacePlan) => cycle(platforms, race.index)

/** One platform publishes on the association's own web site. */
export const livePageOf = (stage: Stage, { web, outside }: Origins) =>
  `${platformOf(stage.race).jump === 99 ? `${web}/wap` : outside}/clock-${stage.key}.html`

/**
 * Sorted once, at load, with the latest release first; the filters below keep that order, so no
 * list sorts again. flatMap makes a new array, so each race's own `stages` stay in flying order.
 */
const allStages = racePlans.flatMap(({ stages }) => stages).sort((one, other) => other.release - one.release)
const releasedBy = (now: number) => allStages.filter((stage) => stageStatus(stage, now) === 2)
const titleOf = ({ race, name }: Stage) => (race.stages.length > 1 ? `${race.name} ${name}` : race.name)

/**
 * Registered for both origins below, as livePageOf sends one platform's races to `web` and the
 * others to `outside`. Before the release the results are empty, and the page shows 0 birds home.
 */
const livePage: Page = ({ keys, sample }) => {
  const stage = found(allStages.find(({ key }) => key === keys.stage))
  const results = resultsOf(stage, sample.clock.now())
  // The table stops at 100 rows, while the sentence above it counts all results. Cells are joined
  // by an opening td alone, since HTML lets its end tag be left out.
  const rows = results
    .slice(0, 100)
    .map(({ rank, entry, time, speed }) =>
      [rank, entry.entrant.name, entry.ring, momentText(time).slice(11), speed.toFixed(2)].join('<td>'),
    )
  return htmlPage(
    titleOf(stage),
    `<h1>${titleOf(stage)}</h1>
    <div class="facts"><span>${platformOf(stage.race).name}</span><span>${momentText(stage.release)} 司放</span></div>
    <p>${stage.releasePlace} · 集鸽${stage.collected}羽 · 已归巢<b>${results.length}</b>羽</p>
    <table><tr><th>名次<th>鸽主<th>足环号<th>归巢时间<th>分速${rows.map((row) => `<tr><td>${row}`).join('')}</table>`,
  )
}

export default {
  routes: {
    'GET live-matches.html': (): LiveHubAnswer => ({
      channel: platformTiles,
      tooles: [
        menuItem('赛事规程', 'race', 110),
        menuItem('赛线查询', 'map', 38),
        menuItem('足环查询', 'search', 74),
        menuItem('足环验证', 'verify', 49),
      ],
    }),
    'GET advertisement-race.html': () => ({
      line: lineAdverts(),
      verify: [
        {
          title: '足环查询',
          image: picture('banner', 57, '足环查询', '一枚足环 历年成绩'),
          width: 750,
          type: 74,
        },
      ],
      footer: racePlans.slice(4, 6).map(({ key, name, prize, index }) => ({
        title: name,
        image: picture('banner', 33 + index, name, `总奖金${prize}万元 报名进行中`),
        width: 702,
        type: 2,
        unique_key: key,
      })),
    }),

    'POST live-matches-{platform}-{category}-{page}.html': ({
      keys,
      form,
      sample,
      origins,
    }): LiveListAnswer => {
      const platform = found(platforms.find(({ key }) => key === keys.platform))
      const now = sample.clock.now()
      // Two booleans are compared for the category: `shack` keeps races of category 2, and a word
      // other than `all` keeps the rest. For `shack` and category 3, true === false drops the
      // stage. Filtering comes before pageOf, so that pages are cut from matching stages only.
      const stages = releasedBy(now).filter(
        (stage) =>
          platformOf(stage.race) === platform &&
          (keys.category === 'all' || (keys.category === 'shack') === (stage.race.category === 2)) &&
          matches(form.keyword, titleOf(stage), stage.race.organiserName),
      )
      return {
        info: {
          share_title: platform.name,
          share_url: `https://m.vexa.example/live-matches-${platform.key}.html`,
          share_image: picture('menu', platform.icon),
        },
        list: pageOf(stages, keys.page, 20).map((stage) => ({
          release_time: momentText(stage.release).slice(0, 16),
          company: stage.race.organiserName,
          name: titleOf(stage),
          distance: stage.distance.toFixed(1),
          collect_count: stage.collected,
          homing_count: homedCount(stage, now),
          channel_name: platform.name,
          share_url: livePageOf(stage, origins),
        })),
      }
    },

    'GET {cate:vexa|club|gp}{number}-racelive-{page}.html': ({ keys, sample, origins }): RaceLiveReport[] => {
      const stages = releasedBy(sample.clock.now()).filter(({ race }) => race.organiser === keys.number)
      // The channel is cut at 直播, with all that follows it; a name without that word stays whole.
      return pageOf(stages, keys.page, 20).map((stage) => ({
        name: titleOf(stage),
        release: momentText(stage.release).slice(0, 16),
        channel: platformOf(stage.race).name.replace(/直播.*/, ''),
        share_url: livePageOf(stage, origins),
      }))
    },
  },
  web: { 'clock-{stage}.html': livePage },
  outside: { 'clock-{stage}.html': livePage },
} satisfies Feature
