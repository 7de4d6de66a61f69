/*
 * Serves two paged lists from the referee register: a searchable one, and a short one of level 1
 * referees. Both filter first, then cut the page, then reduce the referees to the fields that
 * listed lets through, so account and telephone stay out of the answer.
 */
import type { RefereeMember } from '../../src/referees/directory/directory'
import type { Feature } from '../feature'
import { matches, pageOf } from '../kit'
import { refereesOf, type Referee } from './register'

const listed = ({ name, level, state, city, icon }: Referee): RefereeMember => ({
  name,
  level,
  state,
  city,
  portrait: icon,
})
/**
 * A filter that is missing, zero or not a number lets everything pass. Otherwise both sides are
 * compared as numbers, so '3' fits 3.
 */
const fits = (wanted: string | undefined, value: number | string) =>
  !Number(wanted) || Number(wanted) === Number(value)

export default {
  routes: {
    'POST about-referee-list-{page}.html': ({ sample, keys, form }) => {
      const chosen = refereesOf(sample).filter(
        ({ name, state, city, level, association }) =>
          matches(form.keyword, name, association.name) &&
          fits(form.state, state) &&
          fits(form.city, city) &&
          fits(form.level, level) &&
          fits(form.association, association.number),
      )
      return pageOf(chosen, keys.page, 8).map(listed)
    },
    'GET about-referee-international-{page}.html': ({ sample, keys }) =>
      pageOf(
        refereesOf(sample)
          .filter(({ level }) => level === 1)
          .slice(0, 7),
        keys.page,
      ).map(listed),
  },
} satisfies Feature
