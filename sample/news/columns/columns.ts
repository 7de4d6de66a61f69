/*
 * Answers the requests about fanciers' columns: opening one, editing its profile, reading it,
 * searching and posting. The columns and posts live in writers.ts, one list per sample, and the
 * handlers change those lists in place. A post enters the list unpublished and is published by a
 * clock callback after REVIEW_TIME; until then only its own writer sees it here. Each column goes
 * out through shown, which adds the counts.
 */
import type { ColumnAuthorPage, ColumnWriter } from '../../../src/news/columns/column'
import { Failure, type Feature, type Form } from '../../feature'
import { found, matches, MINUTE, pageOf } from '../../kit'
import type { Sample } from '../../sample'
import { keepDataUrl } from '../../uploads'
import type { NewsArticle } from '../articles'
import { authorFollowsOf, listed } from '../news'
import { picturesIn } from '../web_news'
import {
  columnArticles,
  columnBy,
  columnOf,
  columnsOf,
  FIRST_POST,
  isPublished,
  postsOf,
  type Column,
} from './writers'

export const REVIEW_TIME = MINUTE

const articlesOf = (sample: Sample, account: string) =>
  columnArticles(sample).filter(({ writer }) => writer === account)

/**
 * The rest pattern reads the name getter, so the answer carries the name as it is at this moment.
 * It also keeps fans out of the answer, where it counts only as part of follow_number: 12 fans and
 * 2 follows in the app give 14.
 */
function shown(sample: Sample, { fans, ...column }: Column): ColumnWriter {
  // Follows are stored as "follower author". The leading space makes the whole author account
  // match, not just its last digits.
  const follows = [...authorFollowsOf(sample)].filter((follow) => follow.endsWith(` ${column.account}`))
  return {
    ...column,
    article_number: articlesOf(sample, column.account).filter(isPublished).length,
    follow_number: fans + follows.length,
  }
}

/**
 * Without an intro in the form the old one is cleared, whereas without an icon the old picture
 * stays.
 */
function setProfile(column: Column, { intro = '', icon }: Form) {
  column.intro = intro
  if (icon) column.real_icon = keepDataUrl(icon)
}

export default {
  records: ({ data }, sample) => ({ user: { culture: columnOf(sample, data.account)?.culture ?? 0 } }),
  routes: {
    'POST culture-apply.html': ({ sample, user, form }) => {
      const { account, icon: real_icon = '' } = user.data
      // Applying again adds no second column and only rewrites the profile. The push must come
      // before setProfile, which relies on the column being there.
      if (!columnOf(sample, account))
        columnsOf(sample).push(columnBy(user, { account, real_icon, intro: '', culture: 1, fans: 0 }))
      setProfile(columnOf(sample, account)!, form)
    },
    'POST culture-info.html': ({ sample, user, form }) =>
      setProfile(found(columnOf(sample, user.data.account), 351), form),

    'GET culture-author-detail-{account}-{page}.html': ({ sample, keys, session }): ColumnAuthorPage => {
      const column = found(columnOf(sample, keys.account), 352)
      const self = session.account === column.account
      // The detail page takes the count as number, while the lists keep article_number. Both leave
      // out posts that await publication, even when the writer himself is looking.
      const { article_number: number, ...writer } = shown(sample, column)
      const follow = authorFollowsOf(sample).has(`${session.account} ${column.account}`)
      const articles = articlesOf(sample, column.account).filter((article) => self || isPublished(article))
      return {
        self,
        info: keys.page === '1' ? { ...writer, number, follow } : null,
        news: pageOf(articles, keys.page).map((article) => ({
          ...listed(article, column, sample),
          show_author: 0,
        })),
      }
    },
    'POST culture-article.html': ({ sample, user, form: { title, content, flag } }) => {
      const { account } = found(columnOf(sample, user.data.account), 351)
      if (!title) throw new Failure(201)
      if (title.length > 50) throw new Failure(202)
      if (!content) throw new Failure(203)
      // The form sends flag as text, so it is compared with strings.
      if (!['2', '4'].includes(flag)) throw new Failure(205)
      // At most three pictures are kept, and their count picks the style: none gives 0, one or two
      // give 1, three give 3.
      const pictures = picturesIn(`${content}`).slice(0, 3)
      const post: NewsArticle = {
        key: `${FIRST_POST + postsOf(sample).length}`,
        title,
        column: 4,
        source: '',
        writer: account,
        time: sample.clock.now(),
        style: [0, 1, 1, 3][pictures.length]!,
        pictures,
        text: [content],
        readers: 0,
        item: { apply_status: 0 },
      }
      // The key was taken from the length before this insertion: the first post gets 900001, the
      // next 900002. Putting the post in front keeps the newest first.
      postsOf(sample).unshift(post)
      // The callback changes the very object in the list. Its time moves to the moment of
      // publication, so a client asking for news later than its last item still gets it.
      sample.clock.after(REVIEW_TIME, () =>
        Object.assign(post, { time: sample.clock.now(), item: { apply_status: 1 } }),
      )
    },

    'POST culture-author-{page}.html': ({ sample, keys, form }) => {
      const hits = columnsOf(sample).filter(({ name }) => matches(form.keyword, name))
      return pageOf(hits, keys.page, 20).map((column) => shown(sample, column))
    },
    'GET culture-author-recommend.html': ({ sample }) =>
      columnsOf(sample)
        .toSorted((one, other) => other.fans - one.fans)
        .slice(0, 6)
        .map((column) => shown(sample, column)),
  },
} satisfies Feature
