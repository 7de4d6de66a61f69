/*
 * Holds the columns and their articles, and supplies the lookups and counts that the news routes
 * build on. A fixed set of first columns is copied into each sample, where profiles may change and
 * new columns are added. Articles come from three sources, joined by columnArticles: posts made in
 * the app, the common news that has a writer, and a generated archive. Likes are kept apart from
 * the articles, as strings in a set, and are joined to them by key in countsOf.
 */
import type { User } from '../../account/users'
import { kept } from '../../feature'
import { cycle, times } from '../../kit'
import type { Sample } from '../../sample'
import { daysFromNow, picture } from '../../world'
import { topics } from '../article_topics'
import { columnists, likesOf, newsArticles, readersOf, type NewsArticle } from '../articles'

/**
 * The account links a column to its user, its articles and its follows, so it has to be unique
 * among columns.
 */
export interface Column {
  account: string
  name: string
  real_icon: string
  intro: string
  culture: number
  /** Followers who have no account in the sample association. */
  fans: number
}

/**
 * Fills the columnists up to 45 columns in all.
 */
const penNames = times(
  45 - columnists.length,
  (index) =>
    cycle(['燕山', '江南', '塞北', '岭南', '齐鲁', '关中'], index) +
    cycle(['鸽痴', '放翁', '哨声', '归羽', '棚主'], index),
)
const subjects = ['训放笔记', '育种心得', '赛鸽摄影', '鸽坛旧事', '鸽病防治']

/**
 * Culture and fans follow from the position, so they are the same on every start. Index 7 gives
 * culture 1 + 8 % 3 = 3 and 12 + 2723 % 2400 = 335 fans.
 */
const firstColumns: Column[] = [
  ...columnists.map(({ account, nickname, portrait, loftName, city }) => ({
    account,
    name: nickname,
    real_icon: portrait,
    intro: `${loftName} · ${city}`,
  })),
  ...penNames.map((name, index) => ({
    account: `${10027001 + index}`,
    name,
    real_icon: picture('person', 100 + index),
    intro: `养鸽${8 + index}年，在这里写${cycle(subjects, index)}。赢过也输过，只写自己亲手试过的办法，欢迎各地鸽友来切磋。`,
  })),
].map((column, index) => ({ ...column, culture: 1 + ((index + 1) % 3), fans: 12 + ((index * 389) % 2400) }))

/**
 * Finds the column as it was at the start, without the changes made in a sample; columnOf sees
 * those.
 */
export const firstColumnOf = (account?: string) => firstColumns.find((column) => column.account === account)

/** A user's column bears the nickname that he has now. */
export const columnBy = ({ data }: User, column: Omit<Column, 'name'>): Column => ({
  ...column,
  // A getter, placed after the spread so that it replaces any name in the given column. Spreading
  // the result elsewhere turns it into a plain value that no longer follows the nickname.
  get name() {
    return data.nickname ?? data.account
  },
})

export const columnsOf = kept((sample) =>
  firstColumns.map((column) => {
    // Either branch makes a new object, so a profile edited in one sample doesn't reach
    // firstColumns or another sample.
    const user = sample.findUser(column.account)
    return user ? columnBy(user, column) : { ...column }
  }),
)
export const columnOf = (sample: Sample, account?: string) =>
  columnsOf(sample).find((column) => column.account === account)

/** What has been posted through the app, the newest first. */
export const postsOf = kept((): NewsArticle[] => [])
/**
 * New keys are this number plus the count of posts, so they stay unique as long as no post is
 * removed.
 */
export const FIRST_POST = 900001

/** Too old for the feeds: only the columns list them. */
const archiveOf = kept(() =>
  firstColumns.flatMap(({ account }, writer) =>
    times(1 + ((writer * 5 + 12) % 14), (index): NewsArticle => {
      // A writer has 1 to 14 archive articles and a range of 20 keys, so keys don't collide.
      // Writer 1 has 1 + 17 % 14 = 4 of them, 800021 to 800024.
      const [title, ...text] = cycle(topics, writer * 7 + index)
      const cover = picture('news', writer * 3 + index)
      return {
        key: `${800001 + writer * 20 + index}`,
        title,
        column: 4,
        source: '',
        writer: account,
        time: daysFromNow(-60 - index * 17 - writer),
        style: 1,
        pictures: [cover],
        text: [...text, `<img src="/static${cover}">`],
      }
    }),
  ),
)

/**
 * An article without a status counts as published; only a status other than 1 holds it back.
 */
export const isPublished = ({ item }: NewsArticle) => (item?.apply_status ?? 1) === 1

/**
 * The parts are joined, not sorted, so the order within a column rests on each part having its
 * newest first.
 */
export const columnArticles = (sample: Sample) => [
  ...postsOf(sample),
  ...newsArticles.filter(({ writer }) => writer),
  ...archiveOf(sample),
]

export const findColumnArticle = (sample: Sample, key: string) =>
  columnArticles(sample).find((article) => article.key === key)

/** `<account> <key of what is liked>` */
export const praisesOf = kept(() => new Set<string>())

/** With the likes since the start, if the association is named. */
export function countsOf(article: NewsArticle, sample?: Sample) {
  // The set holds one entry for each account and article, so liking twice counts once. An article
  // with its own readers number shows real counts: no readers and one like give 0 and 1. Others
  // add the likes to a computed figure.
  const likes = sample ? [...praisesOf(sample)].filter((like) => like.endsWith(` ${article.key}`)).length : 0
  const { readers } = article
  return readers === undefined
    ? { browse: readersOf(article), praise: likesOf(article) + likes }
    : { browse: readers, praise: likes }
}
