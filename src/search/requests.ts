/*
 * Turns a search scope into what a request needs: the fields that narrow it and the path it goes
 * to. The grouped and the paged search have separate paths, and both treat a scope without a
 * CateType as 'all'.
 */
import type { FormFields } from '@/core/exchange'
import type { SearchScope } from '@/navigation/openers/search'

/**
 * For these three, classifyPath ignores the kind and groupedPath gives nothing.
 */
export const isSeriesOfLofts = ({ CateType }: SearchScope) =>
  CateType === 'intercontinentalcup' || CateType === 'league-gp' || CateType === 'springleague-gp'

/** What tells the server which shop, unit or year is meant. */
export function scopeFields({ CateType, unique_key, Year }: SearchScope): FormFields {
  switch (CateType) {
    case 'seller':
      return { key: unique_key }
    case 'gp':
    case 'club':
    case 'association':
      // An empty key becomes undefined, not an empty number.
      return { number: unique_key || undefined }
    case 'league':
      return { year: Year }
    default:
      return {}
  }
}

/** Of the search of several kinds at once; none for a scope that has no such search. */
export function groupedPath({ CateType }: SearchScope) {
  // A CateType without a case falls through to undefined, and useGroupedSearch then sends no
  // request.
  switch (CateType || 'all') {
    case 'all':
      return 'search-aggr.html'
    case 'championships':
      return 'search-worldchampionship-aggr.html'
    case 'seller':
      return 'search-seller-aggr.html'
    case 'gp':
    case 'club':
    case 'association':
    case 'league':
      return `search-${CateType}-aggr.html`
  }
}

/** Of a page of one kind. */
export function classifyPath({ CateType }: SearchScope, kind: string | undefined, page: number) {
  // Kind and page both go into the path: 'gp', 'news' and 2 give search-gp-news-2.html.
  switch (CateType || 'all') {
    case 'all':
      return `search-${kind}-${page}.html`
    case 'championships':
      return `search-worldchampionship-${kind}-${page}.html`
    case 'seller':
      return `search-seller-${kind}-${page}.html`
    case 'league':
      return `search-league-${kind}-${page}.html`
    case 'gp':
    case 'club':
    case 'association':
      return `search-${CateType}-${kind}-${page}.html`
    case 'intercontinentalcup':
      return `intercontinentalcup-gp-${page}.html`
    case 'league-gp':
    case 'springleague-gp':
      // The CateType is the whole name here: 'league-gp' and page 2 give league-gp-2.html.
      return `${CateType}-${page}.html`
  }
}
