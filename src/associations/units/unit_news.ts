/*
 * Looks up the three request paths of a news column by the kind of unit and the column's name. The
 * paths name no unit: portalTabs puts its number into the form body beside them. {TIME} and {PAGE}
 * are plain text here and leave this module unfilled.
 */
import type { Unit } from './unit'

/** Of each column of news: the first page, newer items, the next page. */
const columnPaths: Record<Unit['kind'], Record<string, [string, string, string]>> = {
  association: {
    notice: [
      'association-notice.html',
      'association-prev-notice-{TIME}.html',
      'association-next-notice-{PAGE}.html',
    ],
    rule: ['association-rule.html', 'association-prev-rule-{TIME}.html', 'association-next-rule-{PAGE}.html'],
    score: [
      'association-score.html',
      'association-prev-score-{TIME}.html',
      'association-next-score-{PAGE}.html',
    ],
    album: [
      'association-album.html',
      'association-prev-album-{TIME}.html',
      'association-next-album-{PAGE}.html',
    ],
    video: [
      'association-video.html',
      'association-prev-video-{TIME}.html',
      'association-next-video-{PAGE}.html',
    ],
    policy: [
      'association-policy.html',
      'association-prev-policy-{TIME}.html',
      'association-next-policy-{PAGE}.html',
    ],
  },
  gp: {
    all: ['gp-home.html', 'gp-prev-all-{TIME}.html', 'gp-next-all-{PAGE}.html'],
    notice: ['gp-notice.html', 'gp-prev-notice-{TIME}.html', 'gp-next-notice-{PAGE}.html'],
    rule: ['gp-rule.html', 'gp-prev-rule-{TIME}.html', 'gp-next-rule-{PAGE}.html'],
    score: ['gp-score.html', 'gp-prev-score-{TIME}.html', 'gp-next-score-{PAGE}.html'],
    album: ['gp-album.html', 'gp-prev-album-{TIME}.html', 'gp-next-album-{PAGE}.html'],
    video: ['gp-video.html', 'gp-prev-video-{TIME}.html', 'gp-next-video-{PAGE}.html'],
  },
  club: {
    all: ['club-home.html', 'club-prev-all-{TIME}.html', 'club-next-all-{PAGE}.html'],
    notice: ['club-notice.html', 'club-prev-notice-{TIME}.html', 'club-next-notice-{PAGE}.html'],
    rule: ['club-rule.html', 'club-prev-rule-{TIME}.html', 'club-next-rule-{PAGE}.html'],
    score: ['club-score.html', 'club-prev-score-{TIME}.html', 'club-next-score-{PAGE}.html'],
    album: ['club-album.html', 'club-prev-album-{TIME}.html', 'club-next-album-{PAGE}.html'],
    video: ['club-video.html', 'club-prev-video-{TIME}.html', 'club-next-video-{PAGE}.html'],
  },
}

/**
 * The returned names are the keys that portalTabs spreads into a tab's extras, so renaming one
 * changes what the list receives. For gp and all they hold gp-home.html, gp-prev-all-{TIME}.html
 * and gp-next-all-{PAGE}.html.
 */
export function unitNewsPaths(kind: Unit['kind'], column: string) {
  // The column must exist for that kind, as the type of a plain string can't ensure: an
  // association has no all, and only it has policy. An unknown column gives undefined, and taking
  // that apart throws.
  const [RequestUrl, PrevRequestUrl, NextRequestUrl] = columnPaths[kind][column]!
  return { RequestUrl, PrevRequestUrl, NextRequestUrl }
}
