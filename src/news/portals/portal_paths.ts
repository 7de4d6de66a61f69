type FeedPaths = [first: string, newer: string, next: string]

/** The feeds of each portal by their kind; `all` is that of its home page. */
const portalPaths = {
  home: {
    all: ['home-home.html', 'home-prev-all-@PAGE.html', 'home-next-all-@PAGE.html'],
  },
  worldchampionship: {
    all: [
      'worldchampionship-home.html',
      'worldchampionship-prev-all-@PAGE.html',
      'worldchampionship-next-all-@PAGE.html',
    ],
    notice: [
      'worldchampionship-notice.html',
      'worldchampionship-prev-notice-@PAGE.html',
      'worldchampionship-next-notice-@PAGE.html',
    ],
    rule: [
      'worldchampionship-rule.html',
      'worldchampionship-prev-rule-@PAGE.html',
      'worldchampionship-next-rule-@PAGE.html',
    ],
    score: [
      'worldchampionship-score.html',
      'worldchampionship-prev-score-@PAGE.html',
      'worldchampionship-next-score-@PAGE.html',
    ],
  },
  chinacup: {
    all: ['chinacup-home.html', 'chinacup-prev-all-@PAGE.html', 'chinacup-next-all-@PAGE.html'],
    rule: ['chinacup-rule.html', 'chinacup-prev-rule-@PAGE.html', 'chinacup-next-rule-@PAGE.html'],
    score: ['chinacup-score.html', 'chinacup-prev-score-@PAGE.html', 'chinacup-next-score-@PAGE.html'],
    album: ['chinacup-album.html', 'chinacup-prev-album-@PAGE.html', 'chinacup-next-album-@PAGE.html'],
    video: ['chinacup-video.html', 'chinacup-prev-video-@PAGE.html', 'chinacup-next-video-@PAGE.html'],
    other: ['chinacup-other.html', 'chinacup-prev-other-@PAGE.html', 'chinacup-next-other-@PAGE.html'],
  },
  worldcup: {
    all: ['worldcup-home.html', 'worldcup-prev-all-@PAGE.html', 'worldcup-next-all-@PAGE.html'],
    rule: ['worldcup-rule.html', 'worldcup-prev-rule-@PAGE.html', 'worldcup-next-rule-@PAGE.html'],
    score: ['worldcup-score.html', 'worldcup-prev-score-@PAGE.html', 'worldcup-next-score-@PAGE.html'],
    album: ['worldcup-album.html', 'worldcup-prev-album-@PAGE.html', 'worldcup-next-album-@PAGE.html'],
    video: ['worldcup-video.html', 'worldcup-prev-video-@PAGE.html', 'worldcup-next-video-@PAGE.html'],
    other: ['worldcup-other.html', 'worldcup-prev-other-@PAGE.html', 'worldcup-next-other-@PAGE.html'],
  },
  league: {
    all: ['league-home.html', 'league-prev-all-@PAGE.html', 'league-next-all-@PAGE.html'],
    rule: ['league-rule.html', 'league-prev-rule-@PAGE.html', 'league-next-rule-@PAGE.html'],
    score: ['league-score.html', 'league-prev-score-@PAGE.html', 'league-next-score-@PAGE.html'],
  },
  springleague: {
    all: ['springleague-home.html', 'springleague-prev-all-@PAGE.html', 'springleague-next-all-@PAGE.html'],
    rule: [
      'springleague-rule.html',
      'springleague-prev-rule-@PAGE.html',
      'springleague-next-rule-@PAGE.html',
    ],
    score: [
      'springleague-score.html',
      'springleague-prev-score-@PAGE.html',
      'springleague-next-score-@PAGE.html',
    ],
  },
  intercontinentalcup: {
    all: [
      'intercontinentalcup-home.html',
      'intercontinentalcup-prev-all-@PAGE.html',
      'intercontinentalcup-next-all-@PAGE.html',
    ],
    rule: [
      'intercontinentalcup-rule.html',
      'intercontinentalcup-prev-rule-@PAGE.html',
      'intercontinentalcup-next-rule-@PAGE.html',
    ],
    score: [
      'intercontinentalcup-score.html',
      'intercontinentalcup-prev-score-@PAGE.html',
      'intercontinentalcup-next-score-@PAGE.html',
    ],
  },
} satisfies Record<string, Record<string, FeedPaths>>

/**
 * Taken from the table's keys, so a portal added there is accepted here without a second list.
 * This relies on `satisfies`, which checks the table but keeps its literal keys; an annotation
 * with `Record<string, …>` would widen this type to `string`.
 */
export type Portal = keyof typeof portalPaths

export function feedPathsOf(portal: Portal, kind: string): FeedPaths {
  // The wider type lets a plain string pick the kind, which the table's exact keys would refuse.
  const known: Record<string, FeedPaths> | undefined = portalPaths[portal]
  // An opener may name a further kind.
  return (
    known?.[kind] ?? [
      `${portal}-${kind}.html`,
      `${portal}-prev-${kind}-@PAGE.html`,
      `${portal}-next-${kind}-@PAGE.html`,
    ]
  )
}
